import type { Component } from '../Component';
import { engine } from '../engine';

/** Waiting, for code that builds texts by hand. */
export const SDFUtils = {
  /** Fonts come with their bundle, so there is nothing to wait for. */
  load: (): Promise<void> => Promise.resolve(),

  /** Resolves once the component has run for so long; never after it was destroyed. */
  waitCmpt(component: Component, seconds: number): Promise<void> {
    let left = seconds;
    return new Promise(resolve => {
      const tick = (dt: number) => {
        if (component.running) left -= dt;
        if (left > 0 && !component.destroyed) return;
        engine.frame.update.remove(tick);
        if (!component.destroyed) resolve();
      };
      engine.frame.update.add(tick);
    });
  },
};
