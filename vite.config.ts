import { defineConfig } from 'vite';
import { bootPage, MAIN } from './tools/bootPage.mjs';

/** The page goes to dist, beside the assets that the publisher put there. */
export default defineConfig({
  root: import.meta.dirname,
  base: './',
  publicDir: false,
  resolve: { alias: { '#src': `${import.meta.dirname}/src` } },
  plugins: [bootPage()],
  build: {
    target: 'es2022',
    outDir: 'dist',
    emptyOutDir: false,
    assetsDir: 'code',
    sourcemap: false,
    chunkSizeWarningLimit: 3000,
    // A preload that fails is remembered; the page fetches its code by itself.
    modulePreload: false,
    rolldownOptions: { input: ['index.html', MAIN] },
  },
});
