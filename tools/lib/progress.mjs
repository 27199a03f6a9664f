// Tells what a build is making and how far it is. A build that ends within a few seconds stays silent.
const REPORT_EVERY_MS = 3000;

/** By kind of job: {done, total}. The total grows as jobs are found. */
const counts = new Map();
let reported = 0;

export async function withProgress(kind, job) {
  if (!counts.size) reported = performance.now();
  if (!counts.has(kind)) counts.set(kind, { done: 0, total: 0 });
  const count = counts.get(kind);
  count.total++;
  try {
    return await job();
  } finally {
    count.done++;
    report();
  }
}

function report() {
  const open = [...counts].filter(([, { done, total }]) => done < total);
  if (!open.length) return counts.clear();
  if (performance.now() - reported < REPORT_EVERY_MS) return;
  reported = performance.now();
  console.log(`  making ${open.map(([kind, { done, total }]) => `${kind} ${done}/${total}`).join(', ')}`);
}
