import type { UiController } from '#src/uikit';
import { yesNo } from './yesNo';

/** Lights the red dot of a button, tab or cell, or puts it out. */
export function setRed(owner: { m_redState: UiController<'yes' | 'no'> }, isRed: unknown): void {
  owner.m_redState.selectedPage = yesNo(isRed);
}
