/*
 * Leads a new player through the film and the comic and then opens the next module. `onShow`
 * starts the film or, if it has been started before, goes straight to `onVideoDone`, which sets up
 * the comic's pages. From there `playStep`, `advance` and `nextPage` hand over to each other until
 * no page is left and `leave` runs. One timer, `wait`, drives whatever is in progress, so starting
 * a new wait cancels the one before. `pageIndex` and `stepIndex` together name the current step,
 * and callbacks of sounds compare them to find out whether they come too late.
 */
import { engine } from '#src/engine';
import { AudioManager, fClass, FViewBinder, type JTimer, mload, mmodule } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { FirstCartoonUIGui } from '#src/gen/gui/Prop';
import { UiTween } from '#src/uikit';
import { mcommonEventConst } from '../../CommonEventConst';

const { CHANGE_MODULE_TIME } = mcommonConst;
const { FIRST_CARTOON_ANI_NAME } = mcommonEventConst;
/** In the player's own store: "1" once the film has started. */
const { FIRST_VIDEO_PLAYED } = UserInfoConst;
/** The same for the comic, once it has ended. */
const COMIC_SEEN = 'firstComicSeen';
/** Seconds after which a film that has not started, or not ended, is passed over. */
const FILM_PATIENCE = { START: 6, END: 30 };
/** A step whose clip does not start, as with the sound off, ends after this many seconds. */
const SILENT_STEP_SECONDS = 3.5;
const PAGE_PAUSE = 1;

/** A new player's first minute: the film, then the comic, then on to the opening's choices. */
@fClass('FirstCartoonModule')
export class FirstCartoonModule extends CompPanelUIBase<FirstCartoonUIGui> {
  override guiCls = FirstCartoonUIGui;
  override binderCls = FirstCartoonBinder;
  override bundles = [{ bundleName: BundleName.Comics }];
  override defData: PanelOptions = { showMask: false, showChatBtn: false, noShowAni: true, noHideAni: true };
}

@fClass('FirstCartoonBinder')
class FirstCartoonBinder extends FViewBinder<FirstCartoonModule> {
  private pages: string[] = [];
  private pageIndex = -1;
  private stepIndex = 0;
  private isVideoDone = false;
  private clipId: number | null = null;
  /** Ends the film, the step or the pause after a page, whichever is running. */
  private wait: JTimer | null = null;

  /**
   * Empty before the first page and after the last one, which makes `advance` ignore taps there.
   */
  private get steps(): readonly string[] {
    return FIRST_CARTOON_ANI_NAME[this.pages[this.pageIndex] ?? ''] ?? [];
  }

  override initViews(): void {
    muiUtil.hideLoading();
  }

  override addEvents(): void {
    // Taps do nothing during the film; in the comic a tap moves on to the next step without
    // waiting for the clip.
    this.guiComp.onClick(() => this.isVideoDone && this.advance());
  }

  override update(): void {
    const { m_cartoonBg, m_changeModuleBg, m_cartoonLoader, m_arrow } = this.guiComp;
    this.isVideoDone = m_cartoonBg.visible = m_changeModuleBg.visible = m_arrow.visible = false;
    m_cartoonLoader.clear();
  }

  override onShow(): void {
    const store = muser.myData.localStorage;
    if (String(store?.getItem(FIRST_VIDEO_PLAYED) ?? '0') === '1') return this.onVideoDone();
    const done = () => this.onVideoDone();
    // Replaced by the longer wait once the film reports its start. Both waits and the film's own
    // end lead to `onVideoDone`, where the first to arrive wins.
    this.after(FILM_PATIENCE.START, done);
    muiUtil.showVideo(BundleName.Comics, 'video/fistVideo', false, null, done, () => {
      // It came too late, and the comic or another screen is showing.
      if (this.isVideoDone || !this.module?.isShow()) return muiUtil.removeVideo();
      store?.setItem(FIRST_VIDEO_PLAYED, '1');
      this.after(FILM_PATIENCE.END, done);
    });
  }

  override onHide(): void {
    this.stopClip();
    muiUtil.removeVideo();
  }

  private onVideoDone(): void {
    if (this.isVideoDone || !this.module?.isShow()) return;
    const { m_cartoonBg, m_arrow, m_ani } = this.guiComp;
    this.isVideoDone = m_cartoonBg.visible = m_arrow.visible = true;
    muiUtil.removeVideo();
    m_ani.play();
    mload.loadBundle(BundleName.Travel);
    AudioLogic.instance.playById(SoundId.BGM_FIST_CARTOOM, true, true);
    const names = CommonCfg.getGlobalId(GLOBAL_ID.FIST_CARTOON)?.Value.map(String) ?? [];
    // Whoever lost the line over the choices comes back to them.
    const isSeen = muser.myData.localStorage?.getItem(COMIC_SEEN) === '1';
    // A name without animations must not get in: its step list would be empty, `advance` would
    // return at once, and the comic would stand still on that page. An empty `pages` makes
    // `nextPage` leave immediately.
    this.pages = isSeen ? [] : names.filter(name => FIRST_CARTOON_ANI_NAME[name]);
    this.pageIndex = -1;
    this.nextPage();
  }

  private nextPage(): void {
    const page = this.pages[++this.pageIndex];
    if (!page) return this.leave();
    this.stepIndex = 0;
    this.playStep();
    mthinkUtil.plot(page);
  }

  private playStep(): void {
    const { pageIndex, stepIndex } = this;
    // The indices are copied above, so this closure keeps asking about the step it was made for,
    // even after a tap has moved on.
    const isCurrent = () => this.module?.isShow() && this.pageIndex === pageIndex && this.stepIndex === stepIndex;
    const path = `ani/${this.pages[pageIndex]}`;
    mspineUtil.updateSpine(BundleName.Comics, path, this.guiComp.m_cartoonLoader, this.steps[stepIndex], false);
    // Set before the sound is asked for, so the comic goes on even if the callback below never
    // comes. When the clip does start, it stops this wait and its own end takes over.
    this.after(SILENT_STEP_SECONDS, () => this.advance());
    // The file is numbered from 1 by the place in `pages` and in the step list: page index 1 and
    // step index 2 give `sound_p2_k3_1`.
    AudioLogic.instance.playByFile(`cartoon/sound_p${pageIndex + 1}_k${stepIndex + 1}_1`, false, false, audioId => {
      if (!isCurrent()) return AudioManager.instance.stop(audioId);
      // After a tap the clip of the step before may still be sounding; it is cut here, when the
      // new one starts.
      this.stopClip();
      this.wait?.stop();
      this.clipId = audioId;
      engine.audio.onFinished(audioId, () => isCurrent() && this.advance());
    });
  }

  private advance(): void {
    const { length } = this.steps;
    // Once the last step is over, `stepIndex` equals the length. Further taps during the pause end
    // here and neither shorten it nor turn two pages.
    if (this.stepIndex >= length) return;
    if (++this.stepIndex < length) this.playStep();
    else this.after(PAGE_PAUSE, () => this.nextPage());
  }

  private leave(): void {
    const { m_changeModuleBg } = this.guiComp;
    this.stopClip();
    muser.myData.localStorage?.setItem(COMIC_SEEN, '1');
    m_changeModuleBg.visible = true;
    m_changeModuleBg.alpha = 0;
    UiTween.to(0, 1, CHANGE_MODULE_TIME).setTarget(m_changeModuleBg, 'alpha');
    // The cover is opaque after one `CHANGE_MODULE_TIME` and stays so for another before the next
    // module opens.
    this.after(2 * CHANGE_MODULE_TIME, () => mmodule.showGuiModule(ModuleName.AccompanyGiftModule));
  }

  private after(seconds: number, then: () => void): void {
    this.wait?.stop();
    this.wait = this.module.timer.scheduleOnce(this, then, seconds);
  }

  private stopClip(): void {
    if (this.clipId !== null) AudioManager.instanceJustGet()?.stop(this.clipId);
    // Forgotten even if there was no manager to ask, so the same id is not stopped twice.
    this.clipId = null;
  }
}
