/*
 * Holds the pieces that each hero wears, as the server last told them, and works out from these
 * records and the bag what can be put on, strengthened, starred or evolved. Server messages come
 * in through the handlers, which change a hero's record first and dispatch an event afterwards, so
 * that listeners read the new state. `setRoleEquipInfo` has to come first for a hero, because the
 * other handlers only change a record that exists. Lookups by slot go through `posMap` to a unique
 * id and from there through `map` to the piece, while candidates are stacks of the bag.
 */
import { fClass, fSingle, FSingleBase, mmodule, mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muser } from '#src/game/player/UserData';
import type * as M from '#src/gen/messages';
import { KnightEquipCfg } from './KnightEquipCfg';
import { EQUIP_SLOTS, mknightEquipConst } from './KnightEquipConst';
import { byGrowth } from './grownPieces';

const { POS_TYPE, WEAPON_TYPE, RESONATE_TYPE } = mknightEquipConst;
const EVENT = mknightEvent.KNIGHT_EQUIP_EVENT;

export type WornEquip = M.EquipInfo & { posId: number };

/**
 * What counts as worn is decided by `posMap`, not by `map`. `list` is derived from `posMap` and
 * has to be rebuilt after each change to it.
 */
export interface RoleEquip {
  sLvReso: number;
  starReso: number;
  /** Also holds pieces that others have replaced. */
  map: Record<string, WornEquip>;
  /** Slot to the unique id of its piece. */
  posMap: Record<number, string>;
  /** Unique ids in slot order. */
  list: string[];
}

/** A stack of the bag in the shape of a worn piece. */
export function toPiece({ uuid, itemId, extData }: Pick<BagStack, 'uuid' | 'itemId' | 'extData'>): M.EquipInfo {
  // A missing `extData`, a missing key and a text that is no number all end as 0, because `Number`
  // gives NaN for them and NaN is falsy.
  const read = (key: string) => Number(extData?.[key]) || 0;
  return {
    equipUId: uuid,
    equipId: itemId,
    sLv: read('slv'),
    exp: read('sExp'),
    star: read('star'),
    fight: read('fight'),
    upStarRate: 0,
  };
}

/**
 * The stack's own fight value, which grows with the piece, as against that of a new piece from
 * `getEquipFightByEquipID`.
 */
const fightOf = ({ extData }: BagStack): number => Number(extData.fight);

/** The equipment that the player's heroes wear, and the candidates in the bag. */
@fSingle
@fClass('KnightEquipLogic')
export class KnightEquipLogic extends FSingleBase {
  /**
   * By the hero's unique id. A missing entry means that the details have not arrived, which
   * differs from a hero who wears nothing.
   */
  private readonly equips = new Map<string, RoleEquip>();

  static override get instance(): KnightEquipLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setRoleEquipInfo(info: M.EquipInfoSC): void {
    const { roleUId, equipList, sLvReso, starReso } = info;
    // A fresh record drops whatever the hero wore before. It has to be stored before the next
    // call, which returns at once when it finds no record.
    this.equips.set(roleUId, { sLvReso, starReso, map: {}, posMap: {}, list: [] });
    this.updateToEquipList(roleUId, equipList);
    this.dispatchEventWith(EVENT.UPDATE_EQUIP_LIST, info);
  }

  /**
   * Merges pieces into the record without removing others. The slot comes from the configuration,
   * and a piece without one is skipped. If slot 1 holds "a" and "b" arrives for the same slot,
   * `posMap[1]` and `list` name only "b", while `map` keeps both.
   */
  updateToEquipList(roleUId: string, pieces: readonly M.EquipInfo[]): void {
    const record = this.equips.get(roleUId);
    if (!record) return;
    for (const piece of pieces) {
      const posId = KnightEquipCfg.getEquipmentCfg(piece.equipId)?.EquipPosition;
      if (!posId) continue;
      // This is a new object, so a piece that a caller fetched earlier no longer follows the
      // record.
      record.map[piece.equipUId] = { ...piece, posId };
      record.posMap[posId] = piece.equipUId;
    }
    // JavaScript lists integer keys in ascending order whatever the order of insertion, so slots
    // filled as 3, 1 still come out as 1, 3.
    record.list = Object.values(record.posMap);
  }

  putOnEquip(reply: M.PutOnEquipSC): void {
    if (!this.equips.has(reply.roleUId)) return;
    this.updateToEquipList(reply.roleUId, reply.equipInfos);
    this.dispatchEventWith(EVENT.PUT_ON_EQUIP, reply);
  }

  takeOffEquip(reply: M.TackOffEquipSC): void {
    const record = this.equips.get(reply.roleUId);
    if (!record) return mtrace.warn('not find role equip info ', reply.roleUId);
    for (const equipUId of reply.equipUIds) {
      // The slot is known only through the piece, so it must be read before the piece leaves
      // `map`. Ids that the record does not hold are passed over.
      const piece = record.map[equipUId];
      if (piece) delete record.posMap[piece.posId];
      delete record.map[equipUId];
    }
    record.list = Object.values(record.posMap);
    this.dispatchEventWith(EVENT.TAKE_OFF_EQUIP, reply);
  }

  onEquipStrength(reply: M.StrengthEquipSC): void {
    const { roleUId, equipUId, sLv, exp, fight } = reply;
    const piece = this.getEquipInfo(roleUId, equipUId);
    if (!piece) return;
    // Changed in place: `posMap` and `list` hold only ids and need no rebuilding.
    Object.assign(piece, { sLv, exp, fight });
    this.dispatchEventWith(EVENT.UPDATE_STRENG_SUCCESS, reply);
  }

  onEquipUpStar(reply: M.UpStarEquipSC): void {
    const { roleUId, equipUId, star, fight, upStarRate } = reply;
    const piece = this.getEquipInfo(roleUId, equipUId);
    if (!piece) return;
    // Kept here, since the screen may have closed before the reply.
    if (upStarRate) piece.upStarRate = upStarRate;
    // Must be compared before the new count is stored. With 4 stars held, a reply of 4 is a
    // failure and a reply of 5 a success.
    const hasFailed = star === piece.star;
    if (hasFailed) mtrace.log('升星失败');
    else Object.assign(piece, { star, fight });
    // `UPSTAR_SUCCESS_RISING` goes out for a failed attempt, `UPSTAR_SUCCESS_UPDATE` for a gained
    // star.
    this.dispatchEventWith(hasFailed ? EVENT.UPSTAR_SUCCESS_RISING : EVENT.UPSTAR_SUCCESS_UPDATE, reply);
    if (!hasFailed && !mmodule.isModuleOpened(ModuleName.EquipUpStarModule))
      showAnswer(ModuleName.EquipUpStarSuccessModule, { upInfo: reply, isStar: true });
  }

  /** A piece in the bag changes by the bag's own push. */
  onEvolEquip(reply: M.EvolEquipSC): void {
    const piece = this.getEquipInfo(reply.roleUId, reply.equipUId);
    // Evolution keeps the unique id but changes the configuration id, so the slot is derived
    // again. Level, experience and stars are carried over from the old piece.
    if (piece) this.updateToEquipList(reply.roleUId, [{ ...piece, equipId: reply.nEquipId, fight: reply.fight }]);
    this.dispatchEventWith(piece ? EVENT.UPDATE_STRENG_EVOLEQUIP : EVENT.BAG_UPDATE_STRENG_EVOLEQUIP, reply);
    if (!mmodule.isModuleOpened(ModuleName.TreasureMapEquipModule))
      showAnswer(ModuleName.EquipUpStarSuccessModule, { upInfo: reply, isStar: false });
  }

  onEquipResonate(push: M.ResonateUpdateSC): void {
    const record = this.equips.get(push.roleUId);
    if (!record) return;
    Object.assign(record, { sLvReso: push.sLvReso, starReso: push.starReso });
    this.dispatchEventWith(EVENT.RESONATE_UPDATE, push);
  }

  /**
   * Afterwards every hero counts as not yet arrived, until `setRoleEquipInfo` runs again.
   */
  cleanEquip(): void {
    this.equips.clear();
  }

  // ---- what is worn ----

  /** None until the hero's details have arrived. */
  getRoleEquip(roleUId: string): RoleEquip | undefined {
    return this.equips.get(roleUId);
  }

  /**
   * Also finds replaced pieces, since `map` keeps them. For what a slot holds now, use
   * `getEquipInSlot`.
   */
  getEquipInfo(roleUId: string, equipUId: string): WornEquip | undefined {
    return this.equips.get(roleUId)?.map[equipUId];
  }

  getEquipInSlot(roleUId: string, slot: number): WornEquip | undefined {
    return this.getEquipInfo(roleUId, this.equips.get(roleUId)?.posMap[slot] ?? '');
  }

  /** How many worn pieces are strengthened as far as that level of the resonance asks. */
  getStrongNums(roleUId: string, level: number): number {
    const row = KnightEquipCfg.getEquipResoByTypeLv(RESONATE_TYPE.STRONG, level);
    // If the row asks for level 20 and the worn pieces are at 25, 20 and 18, the result is 2. A
    // level without a row gives 0.
    return row ? this.countWorn(roleUId, ({ sLv }) => sLv >= row.StrongLv) : 0;
  }

  getUpStarNums(roleUId: string, level: number): number {
    const row = KnightEquipCfg.getEquipResoByTypeLv(RESONATE_TYPE.UP_STAR, level);
    return row ? this.countWorn(roleUId, ({ star }) => star >= row.StarLv) : 0;
  }

  private countWorn(roleUId: string, counts: (piece: WornEquip) => boolean): number {
    const record = this.equips.get(roleUId);
    // Counts over `list` so that replaced pieces stay out. Its ids come from `posMap`, and
    // `updateToEquipList` enters each of them in `map` too.
    return record?.list.filter(equipUId => counts(record.map[equipUId]!)).length ?? 0;
  }

  // ---- what the bag offers ----

  /** The equipment stack in the bag with that uuid. */
  getUuidByEquipPos(uuid: string): BagStack | null {
    const stack = BagLogic.instance.getItemInfoByUuid(uuid);
    return stack?.type === ITEM_TYPE.EQUIP ? stack : null;
  }

  /** What suits the hero in that slot, whatever stage it asks for. */
  getItemByEquipPosTypeFromBag(roleId: number, slot: number): BagStack[] {
    const role = RoleCfg.getRole(roleId);
    if (!role) return [];
    // A weapon must be of the hero's own series. Other slots go by location: a hero of location
    // 102 takes the kinds 0 and 102, but not 101.
    return BagLogic.instance.goodListBack(ITEM_TYPE.EQUIP).filter(({ itemId, cfg }) => {
      if (cfg.Param1 !== slot) return false;
      if (slot === POS_TYPE.WEAPON) return cfg.Param2 === role.SeriesID;
      const kind = KnightEquipCfg.getEquipmentCfg(itemId)?.WeaponType;
      return kind === WEAPON_TYPE.NORMAL || kind === role.RoleLocation;
    });
  }

  /** By the fight value of a new piece, then by its own. With a stage, only what can be worn at it. */
  getPutonItemList(roleId: number, slot: number, breakLv = Infinity): BagStack[] {
    const baseFight = ({ itemId }: BagStack) => KnightEquipCfg.getEquipFightByEquipID(itemId);
    // `filter` returns a new array, so sorting in place does not reorder the bag's list. A piece
    // whose new value is 500 comes before one of 300, even if the latter has grown further.
    return this.getItemByEquipPosTypeFromBag(roleId, slot)
      .filter(({ itemId }) => this.getStageToWear(itemId) <= breakLv)
      .sort((a, b) => baseFight(b) - baseFight(a) || fightOf(b) - fightOf(a));
  }

  /**
   * 0 when the piece or its row is not configured, so that no stage holds it back.
   */
  getStageToWear(equipId: number): number {
    const equip = KnightEquipCfg.getEquipmentCfg(equipId);
    return (
      (equip && KnightEquipCfg.getEquipPosLvCfg(equip.EquipPosition, equip.EquipLv, equip.EquipQuality)?.role_lv) ?? 0
    );
  }

  /** For each slot but the exclusive one, the strongest candidate that beats what is worn. */
  getOneKeyEquip(roleUId: string): string[] {
    const hero = muser.myData.getRoleInfoByRoleUId(roleUId);
    if (!hero || !this.equips.has(roleUId)) {
      mtrace.error('未获取到角色装备信息：roleUId = ', roleUId);
      return [];
    }
    return EQUIP_SLOTS.filter(slot => slot !== POS_TYPE.EXCLUSIVE).flatMap(slot => {
      // An empty slot counts as 0 here, so a candidate needs a fight value above 0.
      const worn = this.getEquipInSlot(roleUId, slot)?.fight ?? 0;
      // Sorted again, because `getPutonItemList` ranks by the value of a new piece first, while
      // here only the present value matters.
      const [best] = this.getPutonItemList(hero.roleId, slot, hero.breakLv).sort((a, b) => fightOf(b) - fightOf(a));
      return best && fightOf(best) > worn ? best.uuid : [];
    });
  }

  /** Materials first, then equipment; the least of each first. */
  getStongCostList(onlyMaterials = false): BagStack[] {
    const types = onlyMaterials ? [ITEM_TYPE.EQUIP_STRONG] : [ITEM_TYPE.EQUIP_STRONG, ITEM_TYPE.EQUIP];
    // The array is copied because `sort` works in place and would reorder the bag's list.
    return types.flatMap(type =>
      [...BagLogic.instance.goodListBack(type)].sort((a, b) => a.ItemQuality - b.ItemQuality || byGrowth(a, b)),
    );
  }

  // ---- red dots and gates ----

  hasEquipCanWearOrReplace(roleUId: string, roleId: number, slot: number): boolean {
    // An empty slot counts as -1, so even a candidate with a fight value of 0 lights the dot.
    return (
      this.equips.has(roleUId) && this.hasHighFightEquip(roleId, slot, this.getEquipInSlot(roleUId, slot)?.fight ?? -1)
    );
  }

  /** Whether the hero can wear something stronger. */
  hasHighFightEquip(roleId: number, slot: number, fight: number): boolean {
    // For a hero who is not found this is undefined, and `getPutonItemList` then falls back to
    // Infinity, which means no limit by stage.
    const breakLv = muser.myData.getRoleInfoByRoleId(roleId)?.breakLv;
    return this.getPutonItemList(roleId, slot, breakLv).some(stack => fightOf(stack) > fight);
  }

  /** Whether the materials alone pay a whole level, and the silver suffices. */
  equipCanStrongUp(roleUId: string, equipUId: string): boolean {
    const piece = this.getEquipInfo(roleUId, equipUId);
    // Without a configured maximum the limit is 0, which every piece has reached, so the answer is
    // no.
    if (!piece || piece.sLv >= (KnightEquipCfg.getEquipLvMaxCfg(piece.equipId)?.StrongLvMax ?? 0)) return false;
    const need = KnightEquipCfg.strongRow(piece.equipId, piece.sLv + 1)?.StrengthExp;
    // Two materials worth 100 each and one worth 150 add up to 350, which pays a level of 300. The
    // silver is then reckoned from the 300 needed, not from the 350 held.
    const held = this.getStongCostList(true).reduce(
      (sum, { itemId, num }) => sum + ItemCfg.getItemExpByItemId(itemId) * num,
      0,
    );
    if (!need || held < need) return false;
    return BagLogic.instance.checkItemEnough(
      ITEM_ID.SILVER,
      need * CommonCfg.getGlobalNumber(GLOBAL_ID.STRENG_EXO_COIN),
    );
  }

  equipCanStarUp(roleUId: string, equipUId: string): boolean {
    const piece = this.getEquipInfo(roleUId, equipUId);
    if (!piece || piece.star >= (KnightEquipCfg.getEquipLvMaxCfg(piece.equipId)?.StarLvMax ?? 0)) return false;
    // The cost stands in the row of the star to be reached, so a piece with 4 stars looks up row
    // 5.
    const next = KnightEquipCfg.starRow(piece.equipId, piece.star + 1);
    return !!next && BagLogic.instance.checkCfgCostEnough(next.Props);
  }

  /** Whether the player's level allows evolution. Where it does not, the label says what does. */
  isEquipLv(label?: { text: string }): boolean {
    const gate = CommonCfg.getGlobalId(GLOBAL_ID.EQIUP_LV)?.Value[0];
    // Negated on purpose of the missing case: without a gate, `Number` gives NaN, the comparison
    // is false and evolution is open. With a gate of 30, level 29 is refused and level 30 allowed.
    if (!(Number(gate) > muser.myData.attrInfo.level)) return true;
    if (label) label.text = `声望等级达到${gate}解锁`;
    return false;
  }
}
