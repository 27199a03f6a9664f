/*
 * Decides which soul jades a hero can wear, which are better, and which suits and resonances they
 * switch on. It keeps no jades itself but reads them from the heroes' records and the bag on each
 * call, so those have to be updated before it is asked. Candidates for a slot are found by type,
 * compared with the worn jade, and used both for the red dots and for dressing all slots at once.
 * New bonuses are found by comparing the hero with an older copy.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { pageRedPoints } from '#src/game/features/knight/KnightPages';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muser } from '#src/game/player/UserData';
import type { ExquisiteInfo, RoleInfoSC } from '#src/gen/messages';
import { type ResonanceDic, resonanceStates, type SuitDic, suitStates } from './jadeBonuses';
import { KnightSoulJadeCfg } from './KnightSoulJadeCfg';
import { ANY_TYPE, JADE_SLOTS, mknightSoulJadeConst, type NewBonuses } from './KnightSoulJadeConst';
import { bestFirst, KnightSoulJadeUtil, type SoulJade, strongestFirst } from './KnightSoulJadeUtil';

const { SOUL_JADE_TYPE, TYPE_MAX_QULITY } = mknightSoulJadeConst;

type Wearer = Pick<RoleInfoSC, 'exquisiteList'>;

/**
 * 0 for an unknown hero.
 */
const locationOf = (roleId: number): number => RoleCfg.getRole(roleId)?.RoleLocation ?? 0;
const configOf = ({ itemId }: SoulJade) => KnightSoulJadeCfg.getKnightSoulJadeById(itemId);
/**
 * The level must lie strictly above the bound: with 0 a jade of level 1 passes, with 1 it does
 * not.
 */
const matches = (type: number, aboveLevel: number) => (jade: SoulJade) =>
  (type === ANY_TYPE || configOf(jade)?.ExquisiteType === type) &&
  KnightSoulJadeUtil.getSoulJadeLevel(jade) > aboveLevel;

/** The rules of soul jades, and the source of `KNIGHT_SOUL_JADE_EVENT`. The jades are in the heroes' records and the bag. */
@fSingle
@fClass('KnightSoulJadeLogic')
export class KnightSoulJadeLogic extends FSingleBase {
  static override get instance(): KnightSoulJadeLogic {
    return this.single();
  }

  // ---- finding jades ----

  getRoleSoulJadeByIndex(hero: Wearer, slot: number): ExquisiteInfo | null {
    return hero.exquisiteList.find(({ pos }) => pos === slot) ?? null;
  }

  getRoleSoulJadeFight(hero: Wearer): number {
    return hero.exquisiteList.reduce((sum, { fight }) => sum + fight, 0);
  }

  getBagSoulJadeArrayByType(type: number, aboveLevel = 0, sorted = false): BagStack[] {
    const jades = BagLogic.instance.goodListBack(ITEM_TYPE.SOUL_JADE).filter(matches(type, aboveLevel));
    // `filter` has already made a new array, so sorting it leaves the bag's list as it was.
    return sorted ? jades.sort(bestFirst) : jades;
  }

  getBagSoulJadeArrayByTypeAndQuality(type: number, quality: number): BagStack[] {
    return this.getBagSoulJadeArrayByType(type).filter(({ ItemQuality }) => ItemQuality === quality);
  }

  /** Those that heroes wear. */
  getRoleSoulJadeArrayByType(type: number, exceptRoleUId?: string, aboveLevel = 0): ExquisiteInfo[] {
    return muser.myData.roleInfoList
      .flatMap(hero => (hero.roleUId === exceptRoleUId ? [] : hero.exquisiteList))
      .filter(matches(type, aboveLevel));
  }

  getSoulJadeItemIdByRoleType(roleId: number, type: number): number {
    const best = TYPE_MAX_QULITY[type] ?? 0;
    // Types 1 to 5 have a single id. For type 6 a hero of location 103 gets 3230706, one of 101 or
    // 102 gets 3230707, and an unknown location 0.
    return typeof best === 'number' ? best : (best[locationOf(roleId)] ?? 0);
  }

  // ---- suits and resonances ----

  getRoleSoulJadeSuitDic(roleId: number, jades: readonly ExquisiteInfo[]): SuitDic {
    const rows = KnightSoulJadeCfg.getKnightSoulJadeSuitArrayByLocation(locationOf(roleId)) ?? [];
    return suitStates(rows, jades.map(KnightSoulJadeUtil.getSoulJadeQuality));
  }

  getRoleSoulJadeResonanceDic(roleId: number, jades: readonly ExquisiteInfo[]): ResonanceDic {
    return resonanceStates(
      KnightSoulJadeCfg.getKnightSoulJadeResonanceArrayByLocation(locationOf(roleId)) ?? [],
      jades,
    );
  }

  /** What works now and did not for the hero's old copy. */
  getSuitOrResonanceActive(roleUId: string): NewBonuses {
    const hero = muser.myData.getRoleInfoByRoleUId(roleUId);
    // Receives the methods below detached from their object, so neither of them may use `this`.
    const gained = (statesOf: (roleId: number, jades: ExquisiteInfo[]) => SuitDic | ResonanceDic): number[] => {
      if (!hero) return [];
      // Without an old copy the hero is compared with itself, and nothing counts as new.
      const before = statesOf(hero.roleId, (muser.myData.getRoleOldInfoByRoleUId(roleUId) ?? hero).exquisiteList);
      const now = statesOf(hero.roleId, hero.exquisiteList);
      // Integer keys are listed in ascending order, which gives the order that `NewBonuses`
      // promises.
      return Object.keys(now)
        .map(Number)
        .filter(id => now[id]!.isActive && !before[id]?.isActive);
    };
    return {
      newSuitArray: gained(this.getRoleSoulJadeSuitDic),
      newResonanceArray: gained(this.getRoleSoulJadeResonanceDic),
    };
  }

  checkNewSuitOrResonanceActive(roleUId: string): void {
    const newSuitOrResonanceDic = this.getSuitOrResonanceActive(roleUId);
    if (newSuitOrResonanceDic.newSuitArray.length || newSuitOrResonanceDic.newResonanceArray.length)
      showAnswer(ModuleName.SoulJadeActiveModule, { roleUId, newSuitOrResonanceDic });
  }

  // ---- better jades ----

  /** Between equals, a spirit jade is better where it alone suits the hero's location. */
  checkSoulJadeBetter(candidate: SoulJade, compared: SoulJade, roleId: number): boolean {
    const order = strongestFirst(candidate, compared);
    // A negative order means that the candidate is stronger. Any difference decides at once; on a
    // tie, jades of other types are not better, so an equal jade never replaces the worn one.
    if (order || configOf(candidate)?.ExquisiteType !== SOUL_JADE_TYPE.LING) return order < 0;
    const suits = (jade: SoulJade) => !!configOf(jade)?.RoleLocation.includes(locationOf(roleId));
    return suits(candidate) && !suits(compared);
  }

  checkSoulJadeCanDressByIndex(roleUId: string, slot: number): boolean {
    const hero = muser.myData.getRoleInfoByRoleUId(roleUId);
    if (!hero) return false;
    const worn = this.getRoleSoulJadeByIndex(hero, slot);
    // An empty slot accepts any jade on offer.
    return this.offersFor(hero, slot).some(jade => !worn || this.checkSoulJadeBetter(jade, worn, hero.roleId));
  }

  checkSoulJadeOneKeyDress(roleUId: string): boolean {
    return JADE_SLOTS.some(slot => this.checkSoulJadeCanDressByIndex(roleUId, slot));
  }

  /** The best improvement for each slot, as stack uuids. No stack fills more slots than it has jades. */
  getOneKeyDressMap(hero: RoleInfoSC): Record<number, string> {
    const picks: Record<number, string> = {};
    for (const slot of JADE_SLOTS) {
      // Taken before this slot has a pick, so it holds only the choices of earlier slots. A stack
      // of 1 chosen for slot 1 is skipped for slot 2, while a stack of 2 can serve both.
      const reserved = Object.values(picks);
      let toBeat: SoulJade | null = this.getRoleSoulJadeByIndex(hero, slot);
      // The loop goes on after the first hit, because a later jade of equal strength may still win
      // by suiting the hero's location. `toBeat` rises with each pick, so the last one stands.
      for (const jade of this.offersFor(hero, slot).sort(strongestFirst)) {
        if (jade.num <= reserved.filter(uuid => uuid === jade.uuid).length) continue;
        if (toBeat && !this.checkSoulJadeBetter(jade, toBeat, hero.roleId)) continue;
        toBeat = jade;
        picks[slot] = jade.uuid;
      }
    }
    return picks;
  }

  private offersFor({ level, roleId }: RoleInfoSC, slot: number): BagStack[] {
    // A slot still locked at the hero's level offers nothing, which keeps it out of both the red
    // dots and the dressing map.
    if (!KnightSoulJadeUtil.checkSoulJadeSlotUnlock(level, slot)) return [];
    return this.getBagSoulJadeArrayByType(KnightSoulJadeCfg.getRoleSoulJadeTypeByIndex(roleId, slot));
  }
}

// Hands the check to the red dots of the hero pages as this module loads; the instance is fetched
// only when the check runs.
pageRedPoints.checkSoulJadeOneKeyDress = roleUId => KnightSoulJadeLogic.instance.checkSoulJadeOneKeyDress(roleUId);
