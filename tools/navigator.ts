/** PixiJS needs a browser's navigator when it is loaded. */
Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'node' }, configurable: true });
