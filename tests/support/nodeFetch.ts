/** Expo's own fetch needs a phone. Requests under test are real ones: they go through Node's. */
const node = globalThis as unknown as { originalfetch: typeof fetch };
globalThis.fetch = node.originalfetch;
