import { defineConfig } from 'vite';
import { bootPage } from './tools/bootPage.mjs';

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
    chunkSizeWarningLimit: 2000,
    // The page names what its first code needs. The bundles of code are never preloaded: a failure would be remembered.
    modulePreload: { polyfill: false, resolveDependencies: (_, files, { hostType }) => (hostType === 'html' ? files : []) },
  },
});
