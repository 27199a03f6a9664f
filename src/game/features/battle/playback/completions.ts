export type Done = () => void;
export type Task = (done: Done) => void;

/** Returns a function that calls `done` on its `count`th call. With a count of 0, `done` is called at once. */
export function after(count: number, done: Done): Done {
  if (!count) done();
  return () => void (--count === 0 && done());
}

/** Starts all tasks at once and calls `done` when the last has ended. */
export function together(tasks: readonly Task[], done: Done): void {
  const oneDone = after(tasks.length, done);
  for (const task of tasks) task(oneDone);
}

/** Starts each task when the one before has ended. */
export function inTurn([first, ...rest]: readonly Task[], done: Done): void {
  if (first) first(() => inTurn(rest, done));
  else done();
}
