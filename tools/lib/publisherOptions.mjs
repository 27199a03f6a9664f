import { availableParallelism } from 'node:os';

/** For a process that publishes: arguments of Node.js itself, and variables. */
export const publisherOptions = {
  // The recipes make a lot that is soon thrown away: with more room for it, far less time goes into freeing memory.
  execArgv: ['--max-semi-space-size=64'],
  // Pictures are drawn and packed in Node's own threads, of which there are four unless told otherwise.
  env: { ...process.env, UV_THREADPOOL_SIZE: String(Math.max(4, availableParallelism())) },
};
