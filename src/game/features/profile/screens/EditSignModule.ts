/*
 * Runs the panel for editing a signature, with a draft that outlives the panel. Every text change
 * stores the draft and redraws the counter, and update puts the draft back into the input.
 * Cancelling drops the draft, while confirming leaves it in place here and only sends the request.
 */
import { fClass, FViewBinder, mlang } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mloginConst } from '#src/game/features/login/LoginConst';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { mdrafts } from '#src/game/player/drafts';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { EditSignatureUIGui } from '#src/gen/gui/Lobby';
import { UI_EVENT } from '#src/uikit';

const { SIGN_DRAFT } = mloginConst;
/**
 * Read from the configuration at each use, so the input limit, the counter and the check in
 * confirm share one source.
 */
const maxLength = (): number => CommonCfg.getGlobalNumber(GLOBAL_ID.SIGN_MAX_NUM);

/** Asks for a new signature. The server's reply closes the panel. */
@fClass('EditSignModule')
export class EditSignModule extends CompPanelUIBase<EditSignatureUIGui> {
  override guiCls = EditSignatureUIGui;
  override binderCls = EditSignBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('EditSignBinder')
class EditSignBinder extends FViewBinder<EditSignModule> {
  override addEvents(): void {
    const { m_btnCancle, m_btnSure, m_imputSign } = this.guiComp;
    m_imputSign.on(UI_EVENT.TEXT_CHANGED, () => {
      mdrafts.keep(SIGN_DRAFT, m_imputSign.text);
      this.drawCount();
    });
    m_btnSure.onClick(() => this.confirm(m_imputSign.text));
    m_btnCancle.onClick(() => {
      // Drop the draft before hiding, or the cancelled text would come back at the next update.
      mdrafts.drop(SIGN_DRAFT);
      this.module.hide();
    });
  }

  override update(): void {
    const { m_imputSign } = this.guiComp;
    m_imputSign.maxLength = maxLength();
    m_imputSign.text = mdrafts.get(SIGN_DRAFT) ?? '';
    // Draws the count for the restored draft, so that it does not depend on a change event from
    // the input.
    this.drawCount();
  }

  private drawCount(): void {
    this.guiComp.m_textCount.text = `${this.guiComp.m_imputSign.text.length}/${maxLength()}`;
  }

  private confirm(sign: string): void {
    // The trim serves only this test. The signature is sent with its outer spaces, and they count
    // towards the length.
    if (!sign.trim()) mpopupUtil.toast('请先编辑您的签名');
    else if (sign.length > maxLength()) mpopupUtil.toast(mlang.text('SIGN').SIGN_OUT_OF_LENGTH);
    else mloginProto.playerSignReq(sign);
  }
}
