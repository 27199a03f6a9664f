import type { UiController } from '#src/uikit';
import { yesNo } from './yesNo';

/** Lights the red dot of a tab or cell, or puts it out. Buttons that can be locked have a `setRed` of their own. */
export function setRed(owner: { m_redState: UiController<'yes' | 'no'>; setRed?: never }, isRed: unknown): void {
  owner.m_redState.selectedPage = yesNo(isRed);
}
