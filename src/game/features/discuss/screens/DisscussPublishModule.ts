/*
 * Lets the player write a comment or a reply, shows how many characters are left and sends the
 * text. What is typed is kept as a draft under a key made from the thread and the comment replied
 * to, and is put back when the panel opens for the same target. Sending closes the panel at once;
 * the answer is handled elsewhere.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mdrafts } from '#src/game/player/drafts';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { DisscussPublishUIGui } from '#src/gen/gui/Disscuss';
import { UI_EVENT } from '#src/uikit';
import { mdisscussConst } from '../DisscussConst';
import { DisscussLogic } from '../DisscussLogic';
import { mdisscusseProto } from '../DisscussProto';

/** Takes the text of a comment or a reply. */
@fClass('DisscussPublishModule')
export class DisscussPublishModule extends CompPanelUIBase<DisscussPublishUIGui, OpenData<'DisscussPublishModule'>> {
  override guiCls = DisscussPublishUIGui;
  override binderCls = DisscussPublishBinder;
  override langKey = mdisscussConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('DisscussPublishBinder')
class DisscussPublishBinder extends FViewBinder<DisscussPublishModule> {
  override initViews(): void {
    this.guiComp.m_inputName.valign = 'top';
    // updateTip reads this limit back from the field, so it has to be set before the first update.
    this.guiComp.m_inputName.maxLength = CommonCfg.getGlobalNumber(GLOBAL_ID.DISCUSS_MAX_CHAR);
  }

  override addEvents(): void {
    // Saved at each change, so closing the panel without sending loses nothing.
    this.guiComp.m_inputName.on(UI_EVENT.TEXT_CHANGED, () => {
      mdrafts.keep(this.draft, this.guiComp.m_inputName.text);
      this.updateTip();
    });
    this.guiComp.m_sendBtn.onClick(() => this.send());
  }

  /**
   * Each target has its own draft. With functionId 1 and configId 1020101, a reply to comment 77
   * is kept under `comment 1 1020101 77`, and a new comment under the same key without the 77.
   */
  private get draft(): string {
    const { configId, functionId, uid = '' } = this.moduleData;
    return `comment ${functionId} ${configId} ${uid}`;
  }

  override update(): void {
    this.guiComp.m_inputName.text = mdrafts.get(this.draft) ?? '';
    this.updateTip();
  }

  private updateTip(): void {
    const { m_inputName: field, m_tipLabel } = this.guiComp;
    // With a limit of 100 and 30 characters typed, the tip says 70.
    m_tipLabel.text = mstring.replaceString(this.mLang.INPUT_TIP, field.maxLength - field.text.length);
  }

  private send(): void {
    const { configId, functionId, uid } = this.moduleData;
    const { text } = this.guiComp.m_inputName;
    // Noted before the request goes out, so DisscussLogic knows which draft the answer belongs to.
    // The draft itself is not removed here.
    DisscussLogic.instance.sentDraft = this.draft;
    if (uid) mdisscusseProto.sendAudiReq(configId, functionId, uid, text);
    else mdisscusseProto.sendDisscussReq(configId, functionId, text);
    this.module.hide();
  }
}
