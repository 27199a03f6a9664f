/*
 * Wires the settings page: a column of buttons, two sound switches and two volume sliders. Changes
 * go straight to the audio manager, and the page is redrawn from what the manager then holds, so
 * the page keeps no copy of its own. Call init before updateUI, because init gives the bars the
 * maximum by which updateUI turns a volume into a knob position.
 */
import { AudioManager, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { Platform } from '#src/game/platform/Platform';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mnodeUtil } from '#src/game/widgets/NodeUtil';
import type { CompUserSetGui, UserInfoAudioProgressGui } from '#src/gen/gui/Lobby';

/** How far a knob moves, and the maximum of its bar. */
const KNOB_RANGE = 400;

/** The settings page of the profile. The audio manager stores what is set here. */
export class UserSetModel {
  constructor(private readonly gui: CompUserSetGui) {}

  private get _musicControl() {
    return this.gui.m_musicSwitch;
  }
  private get _effectControl() {
    return this.gui.m_effectSwitch;
  }

  init(): void {
    const { gui } = this;
    // The const assertion keeps each row a tuple. Without it the loop would get a union of button,
    // text and handler for each of the three.
    const buttons = [
      [gui.m_btnSwitchAccount, '切换账号', this._onClickOther],
      [gui.m_btnServer, '服务器', this._onClickOther],
      [gui.m_btnGiftBag, '礼包码', this._onClickRedeem],
      [gui.m_btnQaBack, '问题反馈', this._onClickOther],
      [gui.m_btnCustomer, '客服', this._onClickOther],
      [gui.m_btnPricavyProt, '隐私协议', this._onClickOther],
      [gui.m_btnUserProt, '用户协议', this._onClickOther],
      [gui.m_btnUserCenter, '用户中心', this._onClickUserCenter],
    ] as const;
    for (const [button, title, handler] of buttons) {
      button.m_titleTxt.text = title;
      button.onClick(handler, this);
    }
    // Both handlers call initAudioVolume through this, which a bare method reference loses, hence
    // the second argument.
    gui.m_musicSwitchBg.onClick(this._onclickMusic, this);
    gui.m_effectSwitchBg.onClick(this._onclickEffect, this);
    this.bindVolume(gui.m_musicProgress, 'musicVolume');
    this.bindVolume(gui.m_effectProgress, 'effectVolume');
  }

  updateUI(): void {
    this.initAudioVolume();
  }

  private bindVolume(bar: UserInfoAudioProgressGui, volume: 'musicVolume' | 'effectVolume'): void {
    bar.max = KNOB_RANGE;
    mnodeUtil.registerFollowTouch(bar.m_audioSliderBtn, {
      type: mnodeUtil.NODE_FOLLOW_TYPE.H,
      min: 0,
      max: KNOB_RANGE,
      moveCallBack: share => {
        // A share of 0.25 becomes the volume as it is and puts the bar at 0.25 * 400 = 100.
        AudioManager.instance[volume] = share;
        bar.value = share * bar.max;
      },
    });
  }

  private initAudioVolume(): void {
    const { m_musicProgress: music, m_effectProgress: effect } = this.gui;
    const audio = AudioManager.instance;
    // One number serves the knob and the bar, as both run to the same maximum: a volume of 0.5
    // puts both at 200.
    music.value = music.m_audioSliderBtn.x = audio.musicVolume * music.max;
    effect.value = effect.m_audioSliderBtn.x = audio.effectVolume * effect.max;
    this._musicControl.selectedPage = audio.musicSwitch ? 'on' : 'off';
    this._effectControl.selectedPage = audio.effectSwitch ? 'on' : 'off';
  }

  private _onclickMusic(): void {
    // Flips what the audio manager holds, not what the page shows, and the redraw reads the result
    // back.
    AudioManager.instance.switchMusic(!AudioManager.instance.musicSwitch);
    this.initAudioVolume();
  }

  private _onclickEffect(): void {
    AudioManager.instance.switchEffect(!AudioManager.instance.effectSwitch);
    this.initAudioVolume();
  }

  private _onClickOther(): void {
    mpopupUtil.toast('暂未开放');
  }

  private _onClickRedeem(): void {
    mmodule.showGuiModule(ModuleName.UserRedeemModule);
  }

  private _onClickUserCenter(): void {
    Platform.showUserCenter();
  }
}
