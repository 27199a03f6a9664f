/*
 * Sets up the guild map as a scrolling screen and asks the server for the guild each time it is
 * shown. Drawing is left to the binder, which reacts to the guild update, while coming back to the
 * screen redraws the doors and the banquet sign from data already held.
 */
import { fClass } from '#src/framework';
import { MainBgMoveModel } from '#src/game/bases/world/MainBgMoveModel';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { JuntoMainUIGui } from '#src/gen/gui/Junto';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoMemberScreen } from '../juntoScreens';
import { JuntoMainBinder } from './JuntoMainBinder';

/** How far from its left end the map opens. */
const START_OFFSET = 550;

/** The guild's map, with a door in each building. */
@fClass('JuntoMainModule')
export class JuntoMainModule extends JuntoMemberScreen<JuntoMainUIGui> {
  override guiCls = JuntoMainUIGui;
  override binderCls = JuntoMainBinder;
  override defData: FullScreenOptions = { showBack: true, showChatBtn: false, showChatWin: true, showRedBtn: true };

  private bgMoveModel: MainBgMoveModel | null = null;

  protected override initViews(): void {
    const { m_bg } = this.guiComp;
    // The door buttons of the third layer sit in a layer of their own. Copying x keeps them over
    // their buildings as the map moves.
    this.bgMoveModel = new MainBgMoveModel(m_bg, () => (m_bg.m_layer3Btn.x = m_bg.m_layer3.x));
  }

  /** The chat strip goes below the screen's own buttons. */
  protected override addToParent(): void {
    super.addToParent();
    this.putChatAt(this.guiComp.m_btnRule);
  }

  protected override onEnable(): void {
    super.onEnable();
    // With no guild data held yet there is nothing to redraw; showJuntoInfo draws the doors when
    // the update comes.
    if (!JuntoLogic.instance.getMyJuntoInfo()) return;
    this.binder?.redPointGather();
    this.binder?.onJuntoHYT();
  }

  protected override beforeShow(): void {
    super.beforeShow();
    this.bgMoveModel?.checkNeedShowArrow();
    this.bgMoveModel?.setScrollViewOffset(START_OFFSET);
    mjuntoProto.getGangInfoReq();
  }
}
