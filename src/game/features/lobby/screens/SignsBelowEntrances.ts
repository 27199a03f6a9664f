import type { LobbyMainUIGui } from '#src/gen/gui/Lobby';
import { UI_EVENT, type UiObject } from '#src/uikit';
import { TagBtnExt } from './TagBtnExt';

/** How far a sign steps aside, and the way on which it fades after that. */
const ASIDE = 80;
const FADE = 12;
/** Room for its red dot. */
const GAP = 12;
/** Nothing is drawn at the lower end of an entrance. */
const BLANK = 26;

/** Signs of buildings that are dragged under the entrances step out beside them; where that is too far, they fade. */
export class SignsBelowEntrances {
  private readonly signs: { sign: TagBtnExt; home: number }[];

  /** `button` is another one that lies over the town. */
  constructor(
    private readonly gui: LobbyMainUIGui,
    private readonly button: () => UiObject | undefined = () => undefined,
  ) {
    const { m_layer1, m_layer2, m_layer3 } = gui.m_bg;
    this.signs = [m_layer1, m_layer2, m_layer3]
      .flatMap(layer => layer.children.filter(child => child instanceof TagBtnExt))
      .map(sign => ({ sign, home: sign.x }));
    const { m_left, m_right, m_rightTop } = gui;
    for (const part of [gui, m_left, m_right, m_rightTop.m_optionList2])
      part.on(UI_EVENT.SIZE_CHANGED, this.update, this);
    m_rightTop.m_showAll.on(UI_EVENT.STATUS_CHANGED, this.update, this);
  }

  update(): void {
    const { gui } = this;
    const { m_optionList2: secondRow, m_showAll } = gui.m_rightTop;
    const entrances = [gui.m_left, gui.m_right, m_showAll.selectedPage === 'yes' ? secondRow : null, this.button()]
      .filter(part => !!part?.visible && part.height > 0)
      .map(part => part!.rectTo(gui));
    for (const { sign, home } of this.signs) {
      sign.x = home;
      const { x, y, width, height } = sign.rectTo(gui);
      let aside = 0;
      for (const over of entrances) {
        const toLeft = over.x - x - width - GAP;
        const toRight = over.x + over.width - x + GAP;
        const isCovered = toLeft < aside && aside < toRight && y + BLANK < over.y + over.height && over.y < y + height;
        if (isCovered) aside = over.x + over.width / 2 > gui.width / 2 ? toLeft : toRight;
      }
      sign.x = home + Math.max(-ASIDE, Math.min(ASIDE, aside));
      sign.alpha = Math.min(1, Math.max(0, 1 - (Math.abs(aside) - ASIDE) / FADE));
    }
  }
}
