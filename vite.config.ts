import { defineConfig } from 'vite';

/** The page goes to dist, beside the assets that the publisher put there; `--mode gallery` builds the gallery's page elsewhere. */
export default defineConfig(({ mode }) => {
  const gallery = mode === 'gallery';
  return {
    root: import.meta.dirname,
    publicDir: false,
    resolve: { alias: { '#src': `${import.meta.dirname}/src` } },
    build: {
      target: 'es2022',
      outDir: gallery ? '.build/page' : 'dist',
      emptyOutDir: gallery,
      assetsDir: 'code',
      sourcemap: gallery,
      chunkSizeWarningLimit: 2000,
      rolldownOptions: {
        input: gallery ? 'e2e/gallery/index.html' : 'index.html',
        output: {
          // What seldom changes keeps its file, and with it its place in the browser's cache.
          codeSplitting: { groups: [{ name: 'libraries', test: /node_modules/ }, { name: 'engine', test: /src\/(engine|uikit|framework)\// }] },
        },
      },
    },
  };
});
