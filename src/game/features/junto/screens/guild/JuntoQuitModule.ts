import { HtmlTextParser } from '#src/engine';
import { fClass, FViewBinder, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { JuntoQuitUIGui } from '#src/gen/gui/Junto';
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
  }

  override beforeShow(): void {
    const { m_richCtx, m_lblTip } = this.guiComp;
    const name = JuntoLogic.instance.getMyJuntoInfo()?.baseInfo.name ?? '';
    m_richCtx.text = mstring.replaceString(this.mLang.JUYI.QUIT_JUNTO_TIP, HtmlTextParser.escape(name));
    m_lblTip.text = String(CommonCfg.getGlobalId(GLOBAL_ID.JUNTO_QUIT_CONDITION)?.Value[3] ?? '');
  }
}
