import { defineConfig } from 'vite';

/** The page goes to dist, beside the assets that the publisher put there. */
export default defineConfig({
  root: import.meta.dirname,
  publicDir: false,
  resolve: { alias: { '#src': `${import.meta.dirname}/src` } },
  build: {
    target: 'es2022',
    outDir: 'dist',
    emptyOutDir: false,
    assetsDir: 'code',
    sourcemap: false,
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      output: {
        // What seldom changes keeps its file, and with it its place in the browser's cache.
        codeSplitting: { groups: [{ name: 'libraries', test: /node_modules/ }, { name: 'engine', test: /src\/(engine|uikit|framework)\// }] },
      },
    },
  },
});
