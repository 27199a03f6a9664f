/** Runs jobs side by side, but no more than so many at once: each holds a lot of memory while it lasts. */
export function few(most) {
  const waiting = [];
  let running = 0;
  return async job => {
    if (running < most) running++;
    else await new Promise(resolve => waiting.push(resolve)); // takes over the slot of the job that finishes
    try {
      return await job();
    } finally {
      const next = waiting.shift();
      if (next) next();
      else running--;
    }
  };
}
