/*
 * Names the member in a question and, on yes, sends the expulsion request and closes at once
 * without waiting for the answer.
 */
import { HtmlTextParser } from '#src/engine';
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { JuntoDriveOutMemUIGui } from '#src/gen/gui/Junto';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';

/** Asks before a member is expelled. */
@fClass('JuntoDriveOutMemModule')
export class JuntoDriveOutMemModule extends JuntoPanel<JuntoDriveOutMemUIGui, OpenData<'JuntoDriveOutMemModule'>> {
  override guiCls = JuntoDriveOutMemUIGui;
  override binderCls = JuntoDriveOutMemBinder;
  override defData: PanelOptions = {};
}

@fClass('JuntoDriveOutMemBinder')
class JuntoDriveOutMemBinder extends FViewBinder<JuntoDriveOutMemModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnNo);
    this.guiComp.m_btnYes.onClick(() => {
      // The player is read at the click, not when the handler is set up, so one handler serves
      // whichever member the view was opened with.
      mjuntoProto.toGangFireOutReq(this.moduleData.playerInfo.playerId);
      this.module.hide();
    });
  }

  override beforeShow(): void {
    // Escaped because the text is rich: markup in a player's name would otherwise change how the
    // question looks.
    const name = HtmlTextParser.escape(this.moduleData.playerInfo.name);
    this.guiComp.m_richCtx.text = mstring.replaceString(this.mLang.JUYI.DRIVE_OUT_MEM, name);
  }
}
