/*
 * Plays music and effects by path and keeps the player's volumes and switches in local storage.
 * The constructor reads the stored settings and passes them through the same setters and methods
 * that callers use, so the engine gets them at once. A request loads its clip first and plays it
 * in a callback, by which time a later music may have been requested or the music switched off.
 * One reference is held on the current music's clip, taken when it arrives and given back on the
 * next request or on `dispose`.
 */
import { AudioClip, engine } from '#src/engine';
import { fClass, fSingle } from '../core/decorators';
import { FSingleBase } from '../core/FSingleBase';
import { mfGlobal } from '../core/mfGlobal';
import { mload } from '../load/mload';
import { mtrace } from '../log/mtrace';

export const AudioType = { MUSIC: 0, EFFECT: 1 } as const;

type OnPlay = (id: number, clip: AudioClip) => void;
interface Music {
  url: string;
  bundleName?: string;
  clip: AudioClip;
}

const KEYS = {
  musicVolume: 'musicVolume',
  effectVolume: 'effectVolume',
  music: 'audio_music_cache',
  effect: 'audio_effect_cache',
} as const;

/**
 * NaN fails both comparisons and is refused like a number out of range.
 */
const isVolume = (value: number) => value >= 0 && value <= 1;

/** One looping music and any number of effects, with the player's switches and volumes. */
@fSingle
@fClass('AudioManager')
export class AudioManager extends FSingleBase {
  private volumes = { music: 1, effect: 1 };
  private switches = { music: true, effect: true };
  private music: Music | null = null;
  /** Counts music requests, so that a clip overtaken by a later one is not played. */
  private request = 0;
  /** Out of sight no music begins: what comes meanwhile is kept for `resumeMusic`. */
  isBackGround = false;

  constructor() {
    super();
    const store = mfGlobal.localStorage;
    // Without a store this is `Number(undefined)`, which is NaN; the setter refuses it and the
    // volume stays at 1.
    this.musicVolume = Number(store?.getItem(KEYS.musicVolume, 1));
    this.effectVolume = Number(store?.getItem(KEYS.effectVolume, 1));
    this.switchMusic(readSwitch(KEYS.music));
    this.switchEffect(readSwitch(KEYS.effect));
  }

  static override get instance(): AudioManager {
    return this.single();
  }

  get musicVolume(): number {
    return this.volumes.music;
  }
  set musicVolume(value: number) {
    // A refused value leaves the field as it was, and the old volume is applied and stored again:
    // after 0.8, setting 1.5 keeps 0.8.
    if (isVolume(value)) this.volumes.music = value;
    engine.audio.setMusicVolume(this.volumes.music);
    mfGlobal.localStorage?.setItem(KEYS.musicVolume, this.volumes.music);
  }

  get effectVolume(): number {
    return this.volumes.effect;
  }
  set effectVolume(value: number) {
    if (isVolume(value)) this.volumes.effect = value;
    engine.audio.setEffectsVolume(this.volumes.effect);
    mfGlobal.localStorage?.setItem(KEYS.effectVolume, this.volumes.effect);
  }

  get musicSwitch(): boolean {
    return this.switches.music;
  }
  get effectSwitch(): boolean {
    return this.switches.effect;
  }

  switchMusic(on: boolean): void {
    this.switches.music = on;
    // The clip stays in `music`, so switching on again can play it without loading.
    if (!on) engine.audio.stopMusic();
    else if (this.music) engine.audio.playMusic(this.music.clip, true);
    mfGlobal.localStorage?.setItem(KEYS.music, JSON.stringify({ switch: on }));
  }

  switchEffect(on: boolean): void {
    this.switches.effect = on;
    if (!on) engine.audio.stopAllEffects();
    mfGlobal.localStorage?.setItem(KEYS.effect, JSON.stringify({ switch: on }));
  }

  /** `onFail` runs if the file can't be loaded; likewise below. */
  playMusic(url: string, bundleName?: string, onPlay?: OnPlay, onFail?: () => void): void {
    this.music?.clip.decRef();
    this.music = null;
    // Each call takes the next number. If `a` gets 1 and `b` gets 2, the clip of `a` fails the
    // comparison with 2 even when it arrives last.
    const request = ++this.request;
    this.loadAudioClip(
      url,
      clip => {
        if (!this.isValid || request !== this.request) return;
        // Recorded before the switch and the background are looked at, so that `switchMusic` finds
        // it later. `onPlay` is not called for music that is only kept.
        this.music = { url, bundleName, clip: clip.addRef() };
        if (!this.switches.music || this.isBackGround) return;
        const id = engine.audio.playMusic(clip, true);
        onPlay?.(id, clip);
      },
      bundleName,
      onFail,
    );
  }

  /** The caller owns the sound's id, and any reference on the clip. */
  playEffect(url: string, loop = false, bundleName?: string, onPlay?: OnPlay, onFail?: () => void): void {
    // With effects switched off nothing is loaded, and neither callback runs.
    if (!this.switches.effect) return;
    this.loadAudioClip(
      url,
      clip => {
        if (!this.isValid) return;
        const id = engine.audio.playEffect(clip, loop);
        onPlay?.(id, clip);
      },
      bundleName,
      onFail,
    );
  }

  stop(id: number): void {
    engine.audio.stop(id);
  }
  stopAllEffects(): void {
    engine.audio.stopAllEffects();
  }
  stopMusic(): void {
    engine.audio.stopMusic();
  }
  stopAll(): void {
    engine.audio.stopAll();
  }
  pauseAll(): void {
    engine.audio.pauseAll();
  }
  resumeAll(): void {
    engine.audio.resumeAll();
  }

  /** The path of the current music, for `resumeMusic`. */
  pauseMusic(): string | null {
    engine.audio.pauseMusic();
    return this.music?.url ?? null;
  }

  /** With a path, that music starts again from its beginning. */
  resumeMusic(url?: string | null, bundleName?: string): void {
    engine.audio.resumeMusic();
    if (url) this.playMusic(url, bundleName);
  }

  loadAudioClip(url: string, onLoaded: (clip: AudioClip) => void, bundleName?: string, onFail?: () => void): void {
    // Shared by both ways of loading, so a failure is logged before `onFail` runs.
    const failed = (error: unknown) => {
      mtrace.error('audio load error!!!', url, error);
      onFail?.();
    };
    if (bundleName) mload.loadFromBundle(bundleName, url, AudioClip, onLoaded, failed);
    else mload.loadAudio(url, onLoaded, failed);
  }

  override dispose(): void {
    this.music?.clip.decRef();
    this.music = null;
    super.dispose();
  }
}

function readSwitch(key: string): boolean {
  try {
    // Only an explicit `false` switches off; an object without `switch` counts as on. Without a
    // store the text is `undefined`, which is not JSON, so parsing throws and the default applies.
    return (
      (JSON.parse(String(mfGlobal.localStorage?.getItem(key, '{"switch":true}'))) as { switch?: boolean }).switch !==
      false
    );
  } catch {
    return true; // an unreadable setting falls back to the default
  }
}
