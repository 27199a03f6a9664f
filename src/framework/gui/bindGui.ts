import { type UiClass, UiPackage } from '#src/uikit';
import { mclass } from '../core/mclass';

/** Address of a component, its generated class, and the registered name of the class that gives it behaviour. */
export type GuiEntry = [url: string, gui: UiClass, ext?: string];

/** Tells the toolkit once which class to build for each component of a package. */
export function bindGui(binder: { _binded: boolean }, entries: readonly GuiEntry[]): void {
  if (binder._binded) return;
  binder._binded = true;
  for (const [url, gui, ext] of entries)
    UiPackage.extend(url, ext && mclass.hasClass(ext) ? (mclass.getClassByName(ext) as unknown as UiClass) : gui);
}
