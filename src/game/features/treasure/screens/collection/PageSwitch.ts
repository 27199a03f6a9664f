import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { UI_EVENT, UiComboBox, type UiController } from '#src/uikit';
import type { TreasureTabExt } from '../TreasureTabExt';

interface Page {
  /** The function that must be unlocked, and the tab that shows whether it is. */
  unlock?: { id: number; tab: TreasureTabExt };
  refresh(): void;
}

/** The pages of a screen: each is refreshed as it is chosen, and a locked one gives way to the page before. */
export class PageSwitch {
  private isGoingBack = false;
  /** The pages whose sub-control has been set once. */
  private readonly visited = new Set<number>();

  constructor(
    private readonly controller: UiController,
    private readonly pages: readonly Page[],
    private readonly subPageIndex: () => number | undefined,
  ) {
    controller.selectedIndex = -1;
    controller.on(UI_EVENT.STATUS_CHANGED, () => this.onChange());
  }

  /** Also refreshes a page that is shown already. */
  show(index: number): void {
    if (this.controller.selectedIndex === index) this.onChange();
    else this.controller.selectedIndex = index;
  }

  /** Sets the shown page's tabs or sort box: as the open data says, else to 0 at the first visit. Some have fewer tabs. */
  applySubPage(control: UiController | UiComboBox): void {
    const page = this.controller.selectedIndex;
    const index = this.subPageIndex() ?? (this.visited.has(page) ? undefined : 0);
    this.visited.add(page);
    const count = control instanceof UiComboBox ? control.items.length : control.pages.length;
    if (index !== undefined && index < count) control.selectedIndex = index;
  }

  private onChange(): void {
    const page = this.pages[this.controller.selectedIndex];
    if (!page || this.isGoingBack) return;
    for (const { unlock } of this.pages) if (unlock) UnlockLogic.instance.drawLock(unlock.tab, unlock.id);
    if (!page.unlock || UnlockLogic.instance.isUnlockByFunctionId(page.unlock.id, true)) return page.refresh();
    this.isGoingBack = true;
    this.controller.selectedIndex = this.controller.previousIndex;
    this.isGoingBack = false;
  }
}
