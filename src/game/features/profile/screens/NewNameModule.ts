/*
 * Runs the panel that asks for a name, suggesting random ones until the player settles on a text.
 * Opening it or pressing the random button requests a suggestion, and the reply fills the input
 * unless the player has typed or confirmed something since. A confirmed name must pass the length
 * and character checks, then goes either to the opener's callback or to the server. In the server
 * case, the name update event of the matching type runs the completion callback and hides the
 * panel.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { NAME_LIMIT } from '#src/game/config/SharedConst';
import { mloginConst } from '#src/game/features/login/LoginConst';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { NewNameGui } from '#src/gen/gui/Lobby';
import type { PlayerNameSC } from '#src/gen/messages';
import { UI_EVENT } from '#src/uikit';
import { NameLogic } from '../NameLogic';
import { mnewNameConst } from '../NewNameConst';
import { NAME_EVENT, USER_INFO_EVENT } from '../UserInfoEvent';
import { UserInfoLogic } from '../UserInfoLogic';

/** Asks for the player's first name. It closes only when the server has accepted one. */
@fClass('NewNameModule')
export class NewNameModule extends CompPanelUIBase<NewNameGui, OpenData<'NewNameModule'>> {
  override guiCls = NewNameGui;
  override binderCls = NewNameBinder;
  override depLogic = NameLogic;
  override langKey = 'NEW_NAME' as const;
}

@fClass('NewNameBinder')
class NewNameBinder extends FViewBinder<NewNameModule> {
  /** A suggestion that comes late does not replace what the player has written or confirmed meanwhile. */
  private hasChosen = false;

  override addEvents(): void {
    const { m_btnRandom, m_btnConfirm, m_inputName } = this.guiComp;
    m_btnRandom.onClick(() => this.suggest());
    m_inputName.on(UI_EVENT.TEXT_CHANGED, () => {
      // Emptying the input counts as no choice, so a suggestion still under way may fill it again.
      this.hasChosen = !!m_inputName.text;
      this.markWrong();
    });
    m_btnConfirm.onClick(() => this.confirm(m_inputName.text));
    m_inputName.on(UI_EVENT.SUBMIT, () => this.confirm(m_inputName.text));
    this.listen(NameLogic.instance, NAME_EVENT.RANDOM_NAME, name => {
      if (!this.hasChosen) m_inputName.text = name;
      // Run even when the suggestion was ignored; it only judges the text that now stands in the
      // input.
      this.markWrong();
    });
    this.listen(UserInfoLogic.instance, USER_INFO_EVENT.UPDATE_USER_NAME, this.onNamed);
  }

  override updateLang(): void {
    const { m_lblDesc, m_inputName, m_lblLimit } = this.guiComp;
    m_lblDesc.text = this.mLang.DESC;
    m_inputName.prompt = this.mLang.INPUT_PROMPT;
    m_lblLimit.text = this.limit;
  }

  private get limit(): string {
    return mstring.replaceString(this.mLang.NAME_LIMIT, NAME_LIMIT.MIN, NAME_LIMIT.MAX);
  }

  private markWrong(): void {
    const { text } = this.guiComp.m_inputName;
    // An empty input is not marked as wrong, though confirm would still refuse it with the limit
    // toast.
    this.guiComp.m_isWrong.selectedPage = yesNo(text && !(hasLength(text) && mstring.isAllChinese(text)));
  }

  override beforeShow(): void {
    this.suggest();
  }

  private suggest(): void {
    // Asking for a suggestion gives up the present text: without this reset, the reply would be
    // ignored once the player had typed something.
    this.hasChosen = false;
    mloginProto.randomNameReq();
  }

  private confirm(name: string): void {
    // Set before the checks, so a late suggestion cannot overwrite even a name that is refused
    // below and that the player may want to correct.
    this.hasChosen = !!name;
    const { newNameModuleType, sendData } = this.moduleData;
    if (!hasLength(name)) mpopupUtil.toast(this.limit);
    else if (!mstring.isAllChinese(name)) mpopupUtil.toast(this.mLang.NAME_CHINESE);
    else if (newNameModuleType === mnewNameConst.NEW_NAME_TYPE.TRAVEL_EVENT) sendData?.(name);
    else mloginProto.playerNameReq(name, true);
  }

  private onNamed({ type }: PlayerNameSC): void {
    // The same event also reports other kinds of renaming, which must not complete this panel.
    if (type !== mloginConst.NAME_CS_TYPE.TASK) return;
    this.moduleData.completeCallback?.();
    this.module.hide();
  }
}

/**
 * Both bounds are inclusive. As a constant it exists only once the module has loaded, which
 * suffices because the binder calls it from handlers.
 */
const hasLength = ({ length }: string): boolean => length >= NAME_LIMIT.MIN && length <= NAME_LIMIT.MAX;
