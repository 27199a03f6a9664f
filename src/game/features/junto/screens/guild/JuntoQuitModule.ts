/*
 * Asks whether the player really wants to leave the guild, and sends the request when the answer
 * is yes. The binder keeps no state of its own: it reads the player's post and the heir from
 * JuntoLogic when the panel is about to show, and again at each of the four member events it
 * listens to. So the wording follows the posts of the moment.
 */
import { HtmlTextParser } from '#src/engine';
import { fClass, FViewBinder, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { JuntoQuitUIGui } from '#src/gen/gui/Junto';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';

/** Asks before the player leaves the guild. It stays open for a refusal. */
@fClass('JuntoQuitModule')
export class JuntoQuitModule extends JuntoPanel<JuntoQuitUIGui> {
  override guiCls = JuntoQuitUIGui;
  override binderCls = JuntoQuitBinder;
  override defData: PanelOptions = {};
}

@fClass('JuntoQuitBinder')
class JuntoQuitBinder extends FViewBinder<JuntoQuitModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnNo);
    this.guiComp.m_btnYes.onClick(() => mjuntoProto.toGangQuitReq());
    const { DRIVE_OUT_PLAYER, MEMBER_JOIN, MEMBER_LEAVE, PLAYER_OCCUP_UPDATE } = mjuntoEvent.JUYI_EVENT;
    this.listen(JuntoLogic.instance, [DRIVE_OUT_PLAYER, MEMBER_JOIN, MEMBER_LEAVE, PLAYER_OCCUP_UPDATE], this.ask);
  }

  override beforeShow(): void {
    // The condition is the fourth entry of the configured row. The label stays blank if there is
    // no such row or entry.
    this.guiComp.m_lblTip.text = String(CommonCfg.getGlobalId(GLOBAL_ID.JUNTO_QUIT_CONDITION)?.Value[3] ?? '');
    this.ask();
  }

  /** What leaving means changes with the posts, also while the question is open. */
  private ask(): void {
    const { selGangInfo: me, heir } = JuntoLogic.instance;
    const { DISSOLVE_JUNTO_TIP, QUIT_JUNTO_TIP, QUIT_LEADER_TIP } = this.mLang.JUYI;
    const isLeader = me?.occup === mjuntoConst.POST.BANG_ZHU;
    // The heir is tested first: without one the question is about dissolving the guild, whatever
    // the player's post. Only with an heir does it matter whether the player leads.
    const question = !heir ? DISSOLVE_JUNTO_TIP : isLeader ? QUIT_LEADER_TIP : QUIT_JUNTO_TIP;
    const names = [JuntoLogic.instance.getMyJuntoInfo()?.baseInfo.name ?? '', heir?.name ?? ''];
    // The names go into rich text, so they are escaped; a name containing a tag would otherwise be
    // read as markup.
    this.guiComp.m_richCtx.text = mstring.replaceString(question, ...names.map(HtmlTextParser.escape));
    this.guiComp.m_btnYes.stake = this.guiComp.m_richCtx.text;
  }
}
