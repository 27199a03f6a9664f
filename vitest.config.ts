import { defineConfig } from 'vitest/config';

const built = (folder: string) => ({
  find: new RegExp(`^#${folder}/(.*)`),
  replacement: `${import.meta.dirname}/.build/${folder}/$1.mjs`,
});
const floors = {
  find: /^#src\/(engine|uikit|framework)$/,
  replacement: `${import.meta.dirname}/.build/src/$1/index.mjs`,
};

export default defineConfig({
  resolve: { alias: [floors, ...['src', 'server', 'test'].map(built)] },
  test: {
    include: ['{src,server,test,tools}/**/*.test.{ts,mjs}'],
    // One set of modules for all files of a worker: importing everything for each would take most of the time.
    isolate: false,
    maxWorkers: process.env.TEST_WORKERS ? Number(process.env.TEST_WORKERS) : undefined,
    // Tests move time by hand, so this only ends one that hangs; a busy machine must not reach it.
    testTimeout: 1_800_000,
    hookTimeout: 1_800_000,
    setupFiles: ['test/setup.ts'],
    server: { deps: { external: [/\.build\//] } },
  },
});
