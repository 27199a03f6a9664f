import { Emitter, errorOnce } from '#src/engine';
import type { UiButton } from '../objects/UiButton';
import type { UiComponent } from '../objects/UiComponent';
import { UI_EVENT } from '../UiEvent';

/**
 * A component's set of pages, one of them selected; the page controls the children's visibility and properties. Every
 * page change fires `statusChanged` synchronously, after the children are updated.
 */
export class UiController<Page extends string = string> extends Emitter {
  /** Buttons that stand for one of the pages. */
  readonly buttons: UiButton[] = [];

  #index = 0;
  #previous = -1;

  constructor(
    readonly owner: UiComponent,
    readonly name: string,
    readonly pages: readonly Page[],
  ) {
    super();
  }

  /** -1 for none. */
  get selectedIndex(): number {
    return this.#index;
  }
  set selectedIndex(index: number) {
    if (index === this.#index) return;
    if (!Number.isInteger(index) || index < -1 || index >= this.pages.length) {
      errorOnce(`${this.owner.item?.name ?? this.owner.name}: ${this.name} has no page ${index}`);
      return;
    }
    this.#previous = this.#index;
    this.#index = index;
    this.owner.applyPages(this);
    for (const button of this.buttons) button.followPage();
    this.emit(UI_EVENT.STATUS_CHANGED, this);
  }

  /** Empty for none. */
  get selectedPage(): Page | '' {
    return this.pages[this.#index] ?? '';
  }
  set selectedPage(page: Page | '') {
    const index = page ? this.pages.indexOf(page) : -1;
    if (page && index < 0) errorOnce(`${this.owner.item?.name ?? this.owner.name}: ${this.name} has no page ${page}`);
    else this.selectedIndex = index;
  }

  get previousIndex(): number {
    return this.#previous;
  }

  hasPage(page: string): page is Page {
    return (this.pages as readonly string[]).includes(page);
  }
}
