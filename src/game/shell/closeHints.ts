/*
 * Shows the closing hint of the last visible masked panel and makes those of the others
 * transparent. It works on all open panels at once, so it has to run again whenever one opens or
 * closes.
 */
import { GameLayer, ModuleManager } from '#src/framework';
import { CompEmptyCloseTxtGui } from '#src/gen/gui/Common';
import { UiComponent, type UiObject } from '#src/uikit';
import { CompPanelUIBase } from './CompPanelUIBase';

/**
 * Null means searched and none found, undefined not searched yet. Weak keys let a discarded panel
 * go.
 */
const hints = new WeakMap<UiComponent, UiObject | null>();

/** Of panels that lie over each other only the top one says how it is closed: the dimmed text would shine through. */
export function drawCloseHints(): void {
  const panels = Object.values(GameLayer)
    .flatMap(layer => ModuleManager.instance.getLayerModule(layer) ?? [])
    .filter(screen => screen instanceof CompPanelUIBase && screen.defData.showMask && screen.isShow());
  panels.forEach(({ guiComp }, i) => {
    const hint = guiComp && hintOf(guiComp);
    // A top panel without a hint still counts, so those below it stay hidden.
    if (hint) hint.alpha = i === panels.length - 1 ? 1 : 0;
  });
}

function hintOf(gui: UiComponent): UiObject | null {
  let hint = hints.get(gui);
  if (hint === undefined) hints.set(gui, (hint = find(gui)));
  return hint;
}

function find(parent: UiComponent): UiObject | null {
  for (const child of parent.children) {
    if (child.name === 'closeHint' || child instanceof CompEmptyCloseTxtGui) return child;
    const inner = child instanceof UiComponent ? find(child) : null;
    if (inner) return inner;
  }
  return null;
}
