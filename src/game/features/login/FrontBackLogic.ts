/*
 * Follows the engine's show and hide signals, passes them on as its own events and pauses or
 * resumes the music. Hiding remembers the clip and whether it was playing, and showing uses that
 * to decide whether music is due.
 */
import { engine } from '#src/engine';
import { AudioManager, fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { muiUtil } from '#src/game/shell/UIUtil';

/** Whether the game is in the foreground. Music pauses in the background. */
@fSingle
@fClass('FrontBackLogic')
export class FrontBackLogic extends FSingleBase {
  /** Fired here, without data. */
  static readonly EVENT_SHOW = 'show';
  static readonly EVENT_HIDE = 'hide';

  private _isBackGround = false;
  private _curMusicClipUrl: string | null = null;
  private wasMusicPlaying = false;

  constructor() {
    super();
    engine.input.on('show', this.onGameShow, this).on('hide', this.onGameHide, this);
  }

  static override get instance(): FrontBackLogic {
    return this.single();
  }

  get isBackGround(): boolean {
    return this._isBackGround;
  }

  /**
   * Removes both listeners by their owner; `isBackGround` then no longer changes.
   */
  offEvent(): void {
    engine.input.offAll(this);
  }

  override dispose(): void {
    this.offEvent();
    super.dispose();
  }

  private onGameHide(): void {
    this._isBackGround = true;
    mtrace.log('########应用切后台###########');
    this.dispatchEventWith(FrontBackLogic.EVENT_HIDE);
    // `||=` keeps the answer of the first hide, since at a second one the music is already paused.
    this.wasMusicPlaying ||= engine.audio.isMusicPlaying(); // a host may tell twice
    this._curMusicClipUrl = AudioManager.instance.pauseMusic();
    AudioManager.instance.isBackGround = true;
  }

  private onGameShow(): void {
    const isReturn = this._isBackGround;
    this._isBackGround = false;
    mtrace.log('########应用回前台###########');
    // Listeners hear of a repeated show too; only the music below is guarded.
    this.dispatchEventWith(FrontBackLogic.EVENT_SHOW);
    if (!isReturn) return; // a host may tell twice
    AudioManager.instance.isBackGround = false;
    // Pausing again also returns the current clip. If the game was silent on leaving, the same
    // clip stays silent and a different one is started.
    const music = AudioManager.instance.pauseMusic();
    // Other music may have come meanwhile.
    const isDue = this.wasMusicPlaying || music !== this._curMusicClipUrl;
    this.wasMusicPlaying = false;
    if (isDue && !muiUtil.isVideoPlaying()) AudioManager.instance.resumeMusic(music, BundleName.Sound);
  }
}
