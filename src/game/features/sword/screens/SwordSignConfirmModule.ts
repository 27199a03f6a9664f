/*
 * Asks for a last confirmation before the player enters the group handed over as `cfg`, and sends
 * the request from the sure button. The tap itself closes nothing: SwordLogic's events do, one for
 * a completed sign-up and one for the end of the sign-up period. The request and the closing are
 * therefore linked only through SwordLogic.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { TapRun } from '#src/game/shell/TapRun';
import { muiUtil } from '#src/game/shell/UIUtil';
import { SwordSignConfirmUIGui } from '#src/gen/gui/Sword';
import { mswordConst } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordProto } from '../SwordProto';

type Data = OpenData<'SwordSignConfirmModule'>;

/** Sends the sign-up, and stays until the server has taken it. */
@fClass('SwordSignConfirmModule')
export class SwordSignConfirmModule extends CompPanelUIBase<SwordSignConfirmUIGui, Data> {
  override guiCls = SwordSignConfirmUIGui;
  override binderCls = SwordSignConfirmBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
}

@fClass('SwordSignConfirmBinder')
class SwordSignConfirmBinder extends FViewBinder<SwordSignConfirmModule> {
  override addEvents(): void {
    const { m_btnCancel, m_btnSure } = this.guiComp;
    this.module.leaveBy(m_btnCancel);
    // The group is read at the tap, so the request names the one the panel shows then.
    const sign = () => mswordProto.toSginReq({ groupId: this.moduleData.cfg.GroupID });
    // `agreed` gives back a function, which the last brackets call; without them the tap would do
    // nothing more.
    m_btnSure.onClick(() => TapRun.instance.agreed(sign)());
    const { SWORD_SIGN_COMPLETE, SIGN_OVER } = mswordEvent;
    this.listen(SwordLogic.instance, SWORD_SIGN_COMPLETE, () => this.module.hide());
    // When the period runs out first, this closes a panel whose sign-up was never completed.
    this.listen(SwordLogic.instance, SIGN_OVER, () => this.module.hide());
  }

  override update({ cfg }: Data): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_btnSure);
    this.guiComp.m_lblContent.text = mstring.replaceString(this.mLang.SIGN.SIGN_TIP, cfg.GroupName);
  }
}
