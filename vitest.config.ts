import { defineConfig } from 'vitest/config';

const built = (folder: string) => ({
  find: new RegExp(`^#${folder}/(.*)`),
  replacement: `${import.meta.dirname}/.build/${folder}/$1.mjs`,
});
const floors = {
  find: /^#src\/(engine|uikit|framework)$/,
  replacement: `${import.meta.dirname}/.build/src/$1/index.mjs`,
};

/** Tests import only what is made of these, so a change there runs all watched ones again. */
const sources = ['assets', 'art', 'server', 'src/!(gen)', 'test'].map(
  folder => `${import.meta.dirname}/${folder}/**/!(*.test).*`,
);

export default defineConfig({
  server: { watch: { ignored: ['**/.build/**'] } },
  resolve: { alias: [floors, ...['src', 'server', 'test'].map(built)] },
  test: {
    include: ['{src,server,test,tools}/**/*.test.{ts,mjs}'],
    // One set of modules for all files of a worker: importing everything for each would take most of the time.
    isolate: false,
    maxWorkers: process.env.TEST_WORKERS ? Number(process.env.TEST_WORKERS) : undefined,
    // Tests move time by hand, so this only ends one that hangs; a busy machine must not reach it.
    testTimeout: 1_800_000,
    hookTimeout: 1_800_000,
    globalSetup: ['tools/testSetup.mjs'],
    setupFiles: ['test/setup.ts'],
    forceRerunTriggers: ['**/vitest.config.ts', ...sources],
    server: { deps: { external: [/\.build\//] } },
  },
});
