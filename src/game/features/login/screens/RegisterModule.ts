/*
 * Takes an account name and a password typed twice, checks them and asks mloginApi to register the
 * account. The button and the submit key in each field lead to the same register method. Once that
 * has worked, LoginMainModule is shown and this screen hidden; after a failed check it stays open
 * with its fields unchanged.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { RegisterGui } from '#src/gen/gui/Login';
import { UI_EVENT } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mloginApi } from '../LoginApi';

/** Registers an account with the game's own account service. */
@fClass('RegisterModule')
export class RegisterModule extends CompFullUIBase<RegisterGui, OpenData<'RegisterModule'>> {
  override guiCls = RegisterGui;
  override binderCls = RegisterBinder;
  override langKey = 'LOGIN' as const;
  override defData: FullScreenOptions = { showBack: true, showChatBtn: false };

  protected override onClickBack(): void {
    this.dispose();
  }
}

@fClass('RegisterBinder')
class RegisterBinder extends FViewBinder<RegisterModule> {
  override addEvents(): void {
    const { m_btnReg, m_inputAccount, m_inputPwd, m_inputPwd1 } = this.guiComp;
    m_btnReg.onClick(() => this.register());
    for (const input of [m_inputAccount, m_inputPwd, m_inputPwd1]) input.on(UI_EVENT.SUBMIT, () => this.register());
  }

  override updateLang(): void {
    const { m_btnReg, m_inputAccount, m_inputPwd, m_inputPwd1 } = this.guiComp;
    const { BTN_REG, INPUT_ACC, INPUT_PWD, COMFIRM_PWD } = this.mLang;
    m_btnReg.title = BTN_REG;
    m_inputAccount.prompt = INPUT_ACC;
    m_inputPwd.prompt = INPUT_PWD;
    m_inputPwd1.prompt = COMFIRM_PWD;
    m_inputAccount.autofill = 'username';
    m_inputPwd.autofill = m_inputPwd1.autofill = 'new-password';
  }

  /**
   * Either field may be missing, but the object itself may not, since undefined cannot be taken
   * apart here. LoginMainModule passes {} when it has nothing to hand over.
   */
  override update({ account = '', password = '' }: OpenData<'RegisterModule'>): void {
    const { m_inputAccount, m_inputPwd, m_inputPwd1 } = this.guiComp;
    m_inputAccount.text = account;
    m_inputPwd.text = password;
    // Left blank even if a password came along, so the player has to confirm it by typing.
    m_inputPwd1.text = '';
  }

  private register(): void {
    const [account, password, again] = [
      this.guiComp.m_inputAccount.text,
      this.guiComp.m_inputPwd.text,
      this.guiComp.m_inputPwd1.text,
    ];
    const { INPUT_ACC, INPUT_PWD, COMFIRM_PWD, PWD_NOT_EQUAL } = this.mLang;
    // Finds the first thing wrong in the order of the fields, so one message shows at a time: with
    // account and password both missing, only INPUT_ACC appears. The comparison comes last, when
    // both passwords are known to be filled.
    const lack = !account
      ? INPUT_ACC
      : !password
        ? INPUT_PWD
        : !again
          ? COMFIRM_PWD
          : password !== again
            ? PWD_NOT_EQUAL
            : '';
    if (lack) return mpopupUtil.toast(lack);
    mloginApi.register(account, password, () => {
      mmodule.showGuiModule(ModuleName.LoginMainModule);
      mmodule.hideModule(ModuleName.RegisterModule);
    });
  }
}
