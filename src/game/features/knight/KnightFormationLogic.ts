/*
 * Holds the player's preset line-ups and shows a saved one before the server has confirmed it. A
 * save goes into the presets at once and is noted in `saves`, and the answer is taken only if
 * `saves` lets it through. A refusal drops the notes and asks for the whole list again, which then
 * replaces the local presets. Each change to the presets fires the same event without data, so
 * listeners read the line-ups anew.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { OpenSaves } from '#src/game/player/OpenSaves';
import type { Formation, RolePosInfo } from '#src/gen/messages';
import { mknightEvent } from './KnightEvent';

const { BATTLE_FORMATION_UPDATE } = mknightEvent.FORMATION_EVENT;

/** The preset line-ups, by their number from 1. */
@fSingle
@fClass('KnightFormationLogic')
export class KnightFormationLogic extends FSingleBase {
  private readonly presets = new Map<number, Formation>();
  private readonly saves = new OpenSaves();

  constructor() {
    super();
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      // Refusals of other messages arrive here too and do not concern the presets.
      if (id !== PacketID.WS_MSG_SET_FORMATION) return;
      this.saves.clear();
      // The refused line-up already stands in `presets`; the fresh list puts the server's version
      // back.
      GameProxy.sendMessage(PacketID.WS_MSG_FORMATION_LIST);
    });
  }

  static override get instance(): KnightFormationLogic {
    return this.single();
  }

  /** The function that unlocks each slot; the first is that of preset 1. */
  get slotFunctionIds(): number[] {
    // The setting holds the first and last id of a range: 101 and 105 give the five ids 101 to
    // 105. Without the setting, 0 and -1 give a length of 0 and so an empty list.
    const [first = 0, last = -1] = (CommonCfg.getGlobalId(GLOBAL_ID.FORMATION_LIST)?.Value ?? []).map(Number);
    return Array.from({ length: last - first + 1 }, (_, i) => first + i);
  }

  setFormationList(list: readonly Formation[]): void {
    // Cleared first, so that presets missing from the new list do not linger.
    this.presets.clear();
    for (const preset of list) this.presets.set(preset.fid, preset);
    this.dispatchEventWith(BATTLE_FORMATION_UPDATE);
  }

  /** What the player saves counts at once; `setFormationInfo` follows with the answer. */
  saveFormation(preset: Formation): void {
    this.saves.sent(String(preset.fid));
    this.presets.set(preset.fid, preset);
    this.dispatchEventWith(BATTLE_FORMATION_UPDATE);
  }

  setFormationInfo(preset: Formation): void {
    // When `answered` returns false, the local preset stays as it is and no event is fired.
    if (!this.saves.answered(String(preset.fid))) return;
    this.presets.set(preset.fid, preset);
    this.dispatchEventWith(BATTLE_FORMATION_UPDATE);
  }

  getBattleFormationByFid(fid: number): Formation | undefined {
    return this.presets.get(fid);
  }

  getFormationPosRoleUId(fid: number, pos: number): RolePosInfo | undefined {
    return this.presets.get(fid)?.posMap.find(place => place.pos === pos);
  }

  checkBattleFormationHeroFid(fid: number): boolean {
    return !!this.presets.get(fid)?.posMap.length;
  }
}
