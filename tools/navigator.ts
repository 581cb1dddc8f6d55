/** PixiJS asks for a browser as soon as it loads. */
Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'node' }, configurable: true });
