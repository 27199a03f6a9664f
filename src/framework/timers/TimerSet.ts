import { JTimer } from '../core/FSingleBase';

/** The timers of an owner that have not stopped yet. */
export class TimerSet {
  private timers = new Set<JTimer>();

  make(): JTimer {
    const timer = new JTimer();
    this.timers.add(timer);
    timer.onStop = () => this.timers.delete(timer);
    return timer;
  }

  stopAll(): void {
    for (const timer of [...this.timers]) timer.stop();
  }
}
