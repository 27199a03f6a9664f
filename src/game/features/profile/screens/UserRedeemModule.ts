/*
 * Sends the text of an input field to the server as gift codes. The binder checks the text first
 * and answers an empty one, or one with too many lines, with a toast instead of a request. What
 * was sent is remembered, so that the event of the reward empties the field only while it still
 * holds that same text.
 */
import { fClass, FViewBinder } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UserRedeemUIGui } from '#src/gen/gui/Lobby';
import { muserInfoEvent } from '../UserInfoEvent';
import { UserInfoLogic } from '../UserInfoLogic';
import { muserInfoProto } from '../UserInfoProto';

/** Redeems gift codes, one a line. */
@fClass('UserRedeemModule')
export class UserRedeemModule extends CompPanelUIBase<UserRedeemUIGui> {
  override guiCls = UserRedeemUIGui;
  override binderCls = UserRedeemBinder;
  override langKey = 'USER_INFO' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('UserRedeemBinder')
class UserRedeemBinder extends FViewBinder<UserRedeemModule> {
  /**
   * The text of the last request. It is set in the argument of the call that sends it, so it
   * already stands when the answer comes.
   */
  private sent = '';

  override initViews(): void {
    this.guiComp.m_inputRedeem.prompt = String(CommonCfg.getGlobalId(GLOBAL_ID.CDKEY_INPUT_TIP)?.Value[0] ?? '');
  }

  override addEvents(): void {
    const { m_btnExchange, m_inputRedeem } = this.guiComp;
    m_btnExchange.onClick(() => this.redeem(m_inputRedeem.text));
    this.listen(UserInfoLogic.instance, muserInfoEvent.GET_CDKEY_REWARD, () => {
      if (m_inputRedeem.text === this.sent) m_inputRedeem.text = ''; // else the next codes are being written
    });
  }

  private redeem(text: string): void {
    // Without a configured value the limit is Infinity and no number of lines is refused. Blank
    // lines count too: under a limit of 2, two codes followed by a line break split into three and
    // are refused.
    const limit = Number(CommonCfg.getGlobalId(GLOBAL_ID.CDKEY_INPUT_LIMIT_TIP)?.Value[0] ?? Infinity);
    if (!text) mpopupUtil.toast(this.mLang.CDKEY_UNUSE_TIP);
    else if (text.split('\n').length > limit) mpopupUtil.toast(this.mLang.CDKEY_MAX_LIMIT);
    else muserInfoProto.toGetCdKeyRewardReq((this.sent = text));
  }
}
