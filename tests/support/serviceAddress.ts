// Every test process talks to a service of its own: many run at once on one machine.
process.env.EXPO_PUBLIC_API_URL = `http://127.0.0.1:${20_000 + (process.pid % 10_000)}`;
