// Runs before jest-expo's own set-up, which replaces Node's fetch by a stub that never answers.
globalThis.__node = { fetch: globalThis.fetch, WebSocket: globalThis.WebSocket };
