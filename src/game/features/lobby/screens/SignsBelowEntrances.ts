import type { LobbyMainUIGui } from '#src/gen/gui/Lobby';
import { UI_EVENT, type UiObject } from '#src/uikit';
import { TagBtnExt } from './TagBtnExt';

/** From this distance on a sign begins to fade. */
const NEAR = 30;
const FAINT = 0.12;

/** Fades the building signs that are dragged under the side entrances, so that the entrances stay readable. */
export class SignsBelowEntrances {
  private readonly signs: TagBtnExt[];

  constructor(private readonly gui: LobbyMainUIGui) {
    const { m_layer1, m_layer2, m_layer3 } = gui.m_bg;
    this.signs = [m_layer1, m_layer2, m_layer3].flatMap(layer =>
      layer.children.filter(child => child instanceof TagBtnExt),
    );
    for (const side of [gui.m_left, gui.m_right]) side.on(UI_EVENT.SIZE_CHANGED, this.update, this);
  }

  update(): void {
    const { m_left, m_right } = this.gui;
    const entrances = [m_left, m_right].filter(side => side.height > 0).map(boxOf);
    for (const sign of this.signs) {
      const box = boxOf(sign);
      const room = Math.min(NEAR, ...entrances.map(entrance => gap(box, entrance)));
      sign.alpha = FAINT + (1 - FAINT) * Math.max(0, room / NEAR);
    }
  }
}

const boxOf = (object: UiObject) => object.rectTo(null);
type Box = ReturnType<typeof boxOf>;

/** How far two boxes stand apart, along the axis on which they do; below 0 where they overlap. */
function gap(a: Box, b: Box): number {
  const along = (at: 'x' | 'y', size: 'width' | 'height') => Math.max(a[at] - b[at] - b[size], b[at] - a[at] - a[size]);
  return Math.max(along('x', 'width'), along('y', 'height'));
}
