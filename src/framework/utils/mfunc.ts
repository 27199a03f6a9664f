type Step = (next: () => void) => void;

/** Runs the installer only the first time for that object and tag. */
function checkBeforeInject(obj: object, installer: () => void, tag = ''): void {
  const mark = `__injected__${tag}`;
  if (Object.hasOwn(obj, mark)) return;
  (obj as Record<string, boolean>)[mark] = true;
  installer();
}

/** In series each step starts when the one before calls `next`; in parallel all start at once. */
function pipe(serial: boolean, onDone: () => void, steps: Step[]): void {
  if (serial) {
    const run = (i: number): void => (i < steps.length ? steps[i]!(() => run(i + 1)) : onDone());
    return run(0);
  }
  let left = steps.length;
  for (const step of steps) step(() => void (--left || onDone()));
}

export const mfunc = { checkBeforeInject, pipe };
