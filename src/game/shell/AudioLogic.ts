import { type AudioClip, engine } from '#src/engine';
import { AudioManager, fClass, fSingle, FSingleBase, type JTimer, mtrace, mview } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GameCfg } from '#src/game/config/GameCfg';
import { SoundId } from '#src/game/config/SoundConst';
import { CompUIBase } from './CompUIBase';

const CLICK = 'common/common_click';
/** A fade goes down to this share of the music's volume, in these steps. */
const FADE = { LEAST: 0.3, STEP: 0.1, SECONDS: 0.1 };

type OnPlayed = (audioId: number, clip: AudioClip) => void;
/** One start of a sound. It has an audio id once its file is there. */
interface Start {
  audioId?: number;
  isStopped?: boolean;
}

/** Plays the game's sounds by id, with one music and one hero voice at a time, and sets the standard screen sounds. */
@fSingle
@fClass('AudioLogic')
export class AudioLogic extends FSingleBase {
  private musicPath = '';
  private roleVoice: number | null = null;
  /** The last start of each sound, until it ends. */
  private playing = new Map<number, Start>();
  private fadeVolume: number | null = null;
  private fadeTimer: JTimer | null = null;

  constructor() {
    super();
    mview.setClickHook(owner => this.onClickHook(owner));
    CompUIBase.clickCloseHook = () => this.playById(SoundId.CLOSE);
    CompUIBase.showHook = screen => this.showViewHook(screen);
  }

  static override get instance(): AudioLogic {
    return this.single();
  }

  override dispose(): void {
    mview.setClickHook(null);
    CompUIBase.clickCloseHook = CompUIBase.showHook = null;
    super.dispose();
  }

  /** An object with its own sound plays no click sound. */
  private onClickHook(owner: unknown): void {
    if (!(owner as { sound?: boolean } | null)?.sound) this.playByFile(CLICK);
  }

  private showViewHook({ soundId }: CompUIBase): void {
    if (soundId) this.playById(soundId);
  }

  /** A new voice stops the previous one or, with the skip flag, is dropped. */
  playById(
    soundId: number,
    isMusic = false,
    fadeOutFirst = false,
    isRoleVoice = false,
    skipIfVoicePlaying = false,
  ): void {
    const path = (GameCfg.isAllInited && CommonCfg.getSoundCfg()?.[soundId]?.FileName) || '';
    if (soundId && !path && GameCfg.isAllInited) mtrace.warn('no sound with the id', soundId);
    if (isRoleVoice) {
      if (!path || !AudioManager.instance.effectSwitch) return;
      if (this.roleVoice === soundId || (skipIfVoicePlaying && this.roleVoice)) return;
      if (this.roleVoice) this.stopBySoundId(this.roleVoice);
      this.roleVoice = soundId;
    }
    const start: Start = {};
    if (path && !isMusic) this.playing.set(soundId, start);
    const onPlayed: OnPlayed = (audioId, clip) => this.onPlayed(soundId, start, audioId, clip);
    this.playByFile(path, isMusic, fadeOutFirst, onPlayed, () => this.onEnded(soundId, start));
  }

  private onPlayed(soundId: number, start: Start, audioId: number, clip: AudioClip): void {
    if (start.isStopped) return AudioManager.instance.stop(audioId);
    start.audioId = audioId;
    clip.addRef();
    engine.audio.onFinished(audioId, () => {
      clip.decRef();
      this.onEnded(soundId, start);
    });
  }

  private onEnded(soundId: number, start: Start): void {
    if (this.playing.get(soundId) !== start) return; // the sound was started again meanwhile
    this.playing.delete(soundId);
    if (this.roleVoice === soundId) this.roleVoice = null;
  }

  /** A path of the bundle "Sound". Music that plays already goes on. */
  playByFile(path: string, isMusic = false, fadeOutFirst = false, onPlayed?: OnPlayed, onFail?: () => void): void {
    if (!path) return;
    mtrace.log('play sound', path);
    const manager = AudioManager.instance;
    if (!isMusic) return manager.playEffect(path, false, BundleName.Sound, onPlayed, onFail);
    if (path === this.musicPath) return;
    this.musicPath = path;
    const forget = () => void (path === this.musicPath && (this.musicPath = '')); // the next request tries again
    const play = () => manager.playMusic(path, BundleName.Sound, undefined, forget);
    if (fadeOutFirst && engine.audio.isMusicPlaying()) this.stopBMusicAnim(play);
    else play();
  }

  /** Also one whose file is still on its way. */
  stopBySoundId(soundId: number, clearVoice = false): void {
    const start = this.playing.get(soundId);
    if (start) {
      this.playing.delete(soundId);
      start.isStopped = true;
      if (start.audioId !== undefined) AudioManager.instance.stop(start.audioId);
    }
    if (clearVoice && this.roleVoice === soundId) this.roleVoice = null;
  }

  /** What plays now; `playByFile` returns to it. */
  get music(): string {
    return this.musicPath;
  }

  /** Fades the music out and ends it, unless another has begun meanwhile. */
  endMusic(): void {
    this.musicPath = '';
    this.stopBMusicAnim(() => this.musicPath || AudioManager.instance.stopMusic());
  }

  /** Fades the music out, restores the volume, and calls `done`, which starts the next music. */
  stopBMusicAnim(done?: () => void): void {
    const volume = AudioManager.instance.musicVolume;
    this.fadeVolume ??= volume;
    this.fadeTimer?.stop();
    this.fadeTimer = null;
    if (volume > 0 && this.fadeVolume > FADE.LEAST * volume + 1e-6) {
      this.fadeVolume -= FADE.STEP * volume;
      engine.audio.setMusicVolume(this.fadeVolume);
      this.fadeTimer = this.timer.timeOut(this, FADE.SECONDS, () => this.stopBMusicAnim(done));
      return;
    }
    this.fadeVolume = null;
    engine.audio.setMusicVolume(volume);
    done?.();
  }

  playPageSound(soundId?: number): void {
    this.playById(soundId || SoundId.PAGE);
  }
}
