/*
 * Turns touches and selection into the look of a button: a page of its `button` controller, an
 * icon and a scale. Touch events set the pressed state, while a click changes the selection or,
 * for a `push` button, the linked page. Selection can also come from code or from the linked
 * controller. Each real change of either state ends in `refreshState`, which picks the page and
 * then the icon. The base label holds what is displayed; this class keeps the wanted values beside
 * it.
 */
import type { ButtonData, ButtonPage, ChildData, ComponentData } from '../packages/PackageData';
import type { UiController } from '../layout/UiController';
import { soundOnce } from '../slots';
import { UI_EVENT, UiEvent } from '../UiEvent';
import { UiLabel } from './UiLabel';
import { uiTouch } from '../touch/UiTouch';

/** What to show where the layout has no page for a state. */
const NEAREST: Record<ButtonPage, ButtonPage[]> = {
  up: ['up'],
  down: ['down', 'up'],
  on: ['on', 'down', 'up'],
  onDown: ['onDown', 'on', 'down', 'up'],
  off: ['off', 'up'],
};

/** Prices and counts may change. */
const NUMBERS = /[\p{N}\p{P}\p{S}\s万亿]/gu;

/**
 * A pressable label. A `check` button toggles; a `tab` stays selected until another tab is chosen. Fires
 * `statusChanged` when the player toggles it, before the click event.
 */
export class UiButton extends UiLabel {
  /**
   * Stays `push` unless `setup` finds button data with another mode.
   */
  mode: ButtonData['mode'] | 'push' = 'push';
  /** Scale while pressed, around the middle. */
  pressScale = 1;

  #selected = false;
  #pressed = false;
  /**
   * The normal icon as set from outside. The label's own icon may be the selected one at the
   * moment, so it cannot serve as the store.
   */
  #icon = '';
  #selectedIcon = '';
  #page: { controller: UiController; index: number } | null = null;

  get selected(): boolean {
    return this.#selected;
  }
  /** A button linked to a page also switches its controller. */
  set selected(value: boolean) {
    // Also stops the round trip with a linked controller: the state is stored before the
    // controller is switched, so a `followPage` from there finds nothing to change.
    if (value === this.#selected) return;
    this.#selected = value;
    this.refreshState();
    if (!this.#page) return;
    const { controller, index } = this.#page;
    // Turning off leaves the page only for a `check` button whose page is still shown: from index
    // 2 it goes to 0, from index 0 to 1. A `tab` turned off by code leaves the controller alone.
    if (value) controller.selectedIndex = index;
    else if (this.mode === 'check' && controller.selectedIndex === index) controller.selectedIndex = index ? 0 : 1;
  }

  override get title(): string {
    return super.title;
  }
  override set title(value: string) {
    // Read before the title changes, to compare the wording without numbers: "Buy 10" to "Buy 20"
    // is no change, "Start" to "Stop" is one. A title that had no words before is not reported
    // either.
    const { words } = this;
    super.title = value;
    if (words && words !== this.words && uiTouch.wasTouched(this)) uiTouch.changed(this);
  }

  override get icon(): string {
    return this.#icon;
  }
  override set icon(value: string) {
    this.#icon = value;
    this.refreshIcon();
  }

  /** Shown instead of the icon while selected. */
  get selectedIcon(): string {
    return this.#selectedIcon;
  }
  set selectedIcon(value: string) {
    this.#selectedIcon = value;
    this.refreshIcon();
  }

  override setup(data: ComponentData): void {
    super.setup(data);
    this.mode = data.button?.mode ?? 'push';
    this.pressScale = data.button?.press ?? 1;
    // Must read the label's icon, since this class's getter returns the stored field. Without this
    // line the next refresh would replace the layout's icon.
    this.#icon = super.icon;
  }

  override setupChild(data: ChildData): void {
    super.setupChild(data);
    if (data.selectedIcon) this.selectedIcon = data.selectedIcon;
    // Goes through the setter, so page and icon follow, but `statusChanged` is not fired.
    if (data.selected) this.selected = true;
  }

  /** Pressing the button selects this page, and the page turns the button on. */
  standFor(controller: UiController, index: number): void {
    this.#page = { controller, index };
    controller.buttons.push(this);
    // Takes over the page already selected, so that the button does not wait for the next switch.
    this.followPage();
  }

  followPage(): void {
    const on = this.#page?.controller.selectedIndex === this.#page?.index;
    if (this.mode === 'push' || on === this.#selected) return;
    // Sets the field and not the property: the controller has already switched and must not be set
    // again from here. No event is fired.
    this.#selected = on;
    this.refreshState();
  }

  override get takesClicks(): boolean {
    return true;
  }

  override receive(event: UiEvent): void {
    if (event.type === UI_EVENT.TOUCH_BEGIN) {
      event.capture(this);
      this.press(true);
    } else if (event.type === UI_EVENT.TOUCH_MOVE) {
      // A finger that came from elsewhere only passes over it.
      const isOwn = uiTouch.willClick(event.touchId) && uiTouch.downTargets(event.touchId).includes(this);
      const p = this.globalToLocal(event.x, event.y);
      // Sliding off releases the button and sliding back presses it again, as long as the touch
      // began here and can still click.
      this.press(isOwn && this.covers(p.x, p.y));
    } else if (event.type === UI_EVENT.TOUCH_END) this.press(false);
    if (event.type !== UI_EVENT.CLICK) return super.receive(event);
    // Comes before the base class handles the click, so that click listeners see the new
    // selection. The sound follows even where `turn` changed nothing, as on a selected tab.
    this.turn();
    super.receive(event);
    if (this.mode !== 'push') soundOnce(event, this);
  }

  override get words(): string {
    return this.title.replace(NUMBERS, '');
  }

  override onNodeActive(active: boolean): void {
    // A button deactivated under the finger may get no touch end and would come back pressed.
    if (!active) this.press(false);
    super.onNodeActive(active);
  }

  private turn(): void {
    if (this.mode === 'push') {
      // A `push` button only switches the page; its own `selected` stays as it is.
      if (this.#page) this.#page.controller.selectedIndex = this.#page.index;
      return;
    }
    if (this.mode === 'tab' && this.#selected) return;
    // The setter runs first, so listeners of the event find the selection and the linked page up
    // to date.
    this.selected = !this.#selected;
    this.emit(UI_EVENT.STATUS_CHANGED, new UiEvent(UI_EVENT.STATUS_CHANGED, this));
  }

  private press(pressed: boolean): void {
    // Moves arrive repeatedly during a touch; only a real change may redraw.
    if (pressed === this.#pressed) return;
    this.#pressed = pressed;
    this.refreshState();
    if (this.pressScale !== 1) this.placeContainer();
  }

  private refreshState(): void {
    // A layout without this controller still gets its icon refreshed below.
    const controller = this.getController('button');
    if (controller) {
      const state: ButtonPage = this.grayed
        ? 'off'
        : this.#selected
          ? this.#pressed
            ? 'onDown'
            : 'on'
          : this.#pressed
            ? 'down'
            : 'up';
      // Takes the first page the layout has. Selected and pressed with only `up` and `down` gives
      // `down`, by way of `onDown` and `on`. Where none fits, the page stays.
      controller.selectedPage = NEAREST[state].find(page => controller.hasPage(page)) ?? controller.selectedPage;
    }
    this.refreshIcon();
  }

  private refreshIcon(): void {
    // Without a selected icon the normal one is shown in both states.
    const shown = (this.#selected && this.#selectedIcon) || this.#icon;
    if (super.icon !== shown) super.icon = shown;
  }

  protected override refreshLook(): void {
    super.refreshLook();
    // Without an `off` page the look of a grayed button would fall back to `up`, so the current
    // page is left.
    if (this.getController('button')?.hasPage('off')) this.refreshState();
  }

  override placeContainer(): void {
    // Sets the position afresh each time, so the shift below does not add up over several presses.
    super.placeContainer();
    const scale = this.#pressed ? this.pressScale : 1;
    const { container, width, height } = this;
    // Needed at scale 1 too, to undo the press.
    container.setScale(scale);
    // Half of the lost size on each axis keeps the middle in place: 100 by 40 at scale 0.9 shifts
    // x by +5 and y by -2.
    if (scale !== 1)
      container.setPosition(container.x + (width * (1 - scale)) / 2, container.y - (height * (1 - scale)) / 2);
  }
}
