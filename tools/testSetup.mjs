// The tests import what lies in .build. Whoever starts them, an editor too, here it is made anew if a source has changed.
import { spawnSync } from 'node:child_process';
import { publisherOptions } from './lib/publisherOptions.mjs';

/** @param {import('vitest/node').TestProject} project */
export default function setup(project) {
  refresh();
  project.onTestsRerun(refresh);
}

function refresh() {
  const { execArgv, env } = publisherOptions;
  const run = `${import.meta.dirname}/run.mjs`;
  const { status, stderr } = spawnSync(process.execPath, [...execArgv, run, 'refresh'], {
    env,
    encoding: 'utf8',
    stdio: ['ignore', 'inherit', 'pipe'],
  });
  // An error thrown here would end a watch, so test/setup.ts throws it in each test file.
  process.env.BUILD_FAULT = status === 0 ? '' : `No test runs, because the sources can't be built:\n${stderr}`;
}
