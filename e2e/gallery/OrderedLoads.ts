/** Waits until all settled promises have run their callbacks. */
const nextTask = () =>
  new Promise<void>(done => {
    const { port1, port2 } = new MessageChannel();
    port1.addEventListener('message', () => done(port1.close()));
    port1.start();
    port2.postMessage(null);
  });

/** Holds back the results of real I/O and hands them to the game between frames, in the order they were asked for. */
export class OrderedLoads {
  private queue: (() => Promise<void>)[] = [];

  add<T>(load: Promise<T>): Promise<T> {
    load.catch(() => {}); // reported in its turn
    return new Promise((resolve, reject) => this.queue.push(() => load.then(resolve, reject)));
  }

  /** Hands over all results, also of what these ask for in turn. */
  async flush(): Promise<void> {
    do {
      for (const deliver of this.queue.splice(0)) await deliver();
      await nextTask();
    } while (this.queue.length);
  }
}
