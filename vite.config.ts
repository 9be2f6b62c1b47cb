import { defineConfig } from 'vitest/config';

export default defineConfig({
  // Relative addresses, since a phone loads the app from its own files.
  base: './',
  build: {
    outDir: 'dist/app',
    target: 'es2023',
    modulePreload: { polyfill: false },
    rolldownOptions: {
      input: { app: 'index.html', simulator: 'simulator/index.html', maps: 'simulator/maps.ts' },
      output: {
        entryFileNames: ({ name }) => (name === 'maps' ? 'maps/script.js' : 'assets/[name]-[hash].js'),
      },
    },
  },
  test: { environment: 'happy-dom', include: ['test/unit/**/*.test.ts'] },
});
