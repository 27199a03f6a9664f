import { AudioLogic } from '#src/game/shell/AudioLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

/** The voice of the hero that a screen shows. */
export class HeroVoice {
  /** The id of the sound last chosen. */
  private _curPlayRole = 0;

  /** Replaces the hero voice that is playing. With `politely`, stays silent instead. */
  play(roleId: number, politely = false): void {
    const voices = (RoleCfg.getRoleCfg(roleId)?.RoleVoice ?? []).map(Number).filter(Boolean);
    const soundId = voices[Math.floor(Math.random() * voices.length)];
    if (!soundId) return;
    this._curPlayRole = soundId;
    AudioLogic.instance.playById(soundId, false, false, true, politely);
  }

  stop(): void {
    if (this._curPlayRole) AudioLogic.instance.stopBySoundId(this._curPlayRole, true);
  }
}
