// Every test file talks to a service of its own: many run at once on one machine, and what the file before in the same
// process has left running still asks at the old address.
const ofProcess = (process.pid % 1_000) * 10;
const ofFile = Math.floor(Date.now() / 1_000) % 10;
process.env.EXPO_PUBLIC_API_URL = `http://127.0.0.1:${20_000 + ofProcess + ofFile}`;
