import { defineConfig } from 'vite';
import { bootPage } from './tools/bootPage.mjs';

/** The page goes to dist, beside the assets that the publisher put there; `--mode gallery` builds the gallery's page elsewhere. */
export default defineConfig(({ mode }) => {
  const gallery = mode === 'gallery';
  return {
    root: import.meta.dirname,
    base: './',
    publicDir: false,
    resolve: { alias: { '#src': `${import.meta.dirname}/src` } },
    plugins: [bootPage()],
    build: {
      target: 'es2022',
      outDir: gallery ? '.build/page' : 'dist',
      emptyOutDir: gallery,
      assetsDir: 'code',
      sourcemap: gallery,
      chunkSizeWarningLimit: 2000,
      // The page names what its first code needs. Nothing is preloaded for the bundles of code: a failure would be remembered.
      modulePreload: { polyfill: false, resolveDependencies: (_, files, { hostType }) => (hostType === 'html' ? files : []) },
      rolldownOptions: {
        input: gallery ? 'e2e/gallery/index.html' : 'index.html',
      },
    },
  };
});
