/*
 * Keeps the status of each hero's fetter orders as the server reports it and derives the hero's
 * red dot from it. A full list replaces what was known of a hero, while activation replies and
 * pushes change single orders. On either path the status is stored and the dot refreshed before
 * the event goes out, so listeners already read the new state. Apart from that it groups the
 * config rows by fetter and tests conditions against the current skills, equipment and heroes;
 * those tests never write a status.
 */
import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { muser } from '#src/game/player/UserData';
import type { PushFetterInfoSC, RoleFetterActivitySC, RoleFetterListSC, UpdateFetterInfo } from '#src/gen/messages';
import { mknightEvent } from './KnightEvent';
import { mknightFetterConst } from './KnightFetterConst';
import { RoleCfg } from './RoleCfg';

const { KNIGHT_FETTER_CON_TYPE: CONDITION, KNIGHT_FETTER_STATUS } = mknightFetterConst;
const { FETTER_EVENT } = mknightEvent;

type FetterRow = Row<'role_fetter'>;
type Entry = FetterRow['ConditionParam'][number];

/**
 * `orderIdList` keeps the order of the config rows. The keys of `orderIdCfg` cannot do that, since
 * integer keys are enumerated ascending: rows 3 and 1 give the list [3, 1] but the keys 1, 3.
 */
export interface FetterSet {
  orderIdList: number[];
  orderIdCfg: Record<number, FetterRow>;
}

/** The heroes' fetters. Their status is the server's; the tests here only mark single conditions as met. */
@fSingle
@fClass('KnightFetterLogic')
export class KnightFetterLogic extends FSingleBase {
  /**
   * Filled on demand by `getFetterCfgInfo` and not emptied afterwards.
   */
  private readonly sets = new Map<number, FetterSet>();
  /** By hero and order id. */
  private readonly statuses = new Map<string, Map<number, number>>();
  /**
   * Keyed by the row's `ConditionType`. Nothing is cached, so an answer follows the stores as soon
   * as a skill or a piece of equipment changes.
   */
  private readonly tests: Readonly<Record<number, (roleUId: string, entry: readonly number[]) => boolean>> = {
    [CONDITION.SKILL]: (roleUId, [id]) => this.getSkillIds(roleUId).includes(id!),
    [CONDITION.EQUIP]: (roleUId, [id]) => this.getEquipIds(roleUId).includes(id!),
    [CONDITION.KNIGHT]: (_, [id]) => this.getKnightIds().includes(id!),
    // An entry [3, 4] asks for quality 4 or better in slot 3. An empty slot counts as -1 and so
    // fails any limit from 0 up.
    [CONDITION.EQUIP_QUALITY]: (roleUId, [slot, least]) => wornQuality(roleUId, slot!) >= least!,
  };

  static override get instance(): KnightFetterLogic {
    return this.single();
  }

  /**
   * Callers share the cached object and must not change it. An id without rows gives an empty set,
   * which is cached as well, so the table has to be loaded before the first call.
   */
  getFetterCfgInfo(fetterId: number): FetterSet {
    if (!this.sets.has(fetterId)) {
      const rows = RoleCfg.getFetterCfg()?.[fetterId] ?? [];
      this.sets.set(fetterId, {
        orderIdList: rows.map(row => row.OrderID),
        orderIdCfg: Object.fromEntries(rows.map(row => [row.OrderID, row])),
      });
    }
    return this.sets.get(fetterId)!;
  }

  /**
   * Statuses are kept by order id alone, so order ids must not repeat across the fetters of one
   * hero. An order the server has not mentioned counts as `NOT`.
   */
  getFetterOrderStatus(roleUId: string, _fetterId: number, orderId: number): number {
    return this.statuses.get(roleUId)?.get(orderId) ?? KNIGHT_FETTER_STATUS.NOT;
  }

  /** The row's conditions that the hero meets now. */
  getOkParamsByCfg(roleUId: string, { ConditionType, ConditionParam }: FetterRow): Entry[] {
    // A condition type without a test is logged and gives an empty list, as if no condition were
    // met.
    const test = this.tests[ConditionType];
    if (!test) mtrace.error('not find type func!!!', ConditionType);
    return ConditionParam.filter(entry => test?.(roleUId, entry));
  }

  getSkillIds(roleUId: string): number[] {
    return KnightSkillLogic.instance.getRoleSkill(roleUId).list;
  }
  getEquipIds(roleUId: string): number[] {
    const worn = KnightEquipLogic.instance.getRoleEquip(roleUId);
    // Each id in `list` needs its entry in `map`. A hero without stored equipment gives an empty
    // list.
    return worn?.list.map(equipUId => worn.map[equipUId]!.equipId) ?? [];
  }
  getKnightIds(): number[] {
    return muser.myData.roleIdList;
  }

  // ---- what the server tells ----

  onGetFetterList(reply: RoleFetterListSC): void {
    // A new map rather than a merge: orders absent from the reply fall back to `NOT`.
    this.statuses.set(reply.roleUId, new Map(reply.fetterList.map(({ orderId, status }) => [orderId, status])));
    this.refreshRedFlag(reply.roleUId);
    this.dispatchEventWith(FETTER_EVENT.GET_FETTER_LIST, reply);
  }

  onActiveFetter(reply: RoleFetterActivitySC): void {
    this.store(reply.roleFetterInfo);
    this.dispatchEventWith(FETTER_EVENT.ACTIVE_FETTER, reply);
  }

  onUpdateFetterInfo({ roleFetterList }: PushFetterInfoSC): void {
    for (const entry of roleFetterList) this.store(entry);
    // If the push names a hero twice, with orders 4 and 7, only 7 is left here though both were
    // stored above. `getFetterOrderStatus` has them all.
    const byHero = Object.fromEntries(roleFetterList.map(entry => [entry.roleUId, entry]));
    this.dispatchEventWith(FETTER_EVENT.UPDATE_FETTER_INFO, byHero);
  }

  /**
   * Creates the hero's map if a single entry arrives before his list.
   */
  private store({ roleUId, fetterInfo: { orderId, status } }: UpdateFetterInfo): void {
    this.statuses.set(roleUId, (this.statuses.get(roleUId) ?? new Map<number, number>()).set(orderId, status));
    this.refreshRedFlag(roleUId);
  }

  /**
   * The hero must already have a map in `statuses`, which both callers see to. The old flag has to
   * be read before it is overwritten, or no change could be noticed.
   */
  private refreshRedFlag(roleUId: string): void {
    const before = muser.myData.hasFetterCanAct(roleUId);
    const canActivate = [...this.statuses.get(roleUId)!.values()].includes(KNIGHT_FETTER_STATUS.CAN_ACTIVE);
    muser.myData.setFetterCanAct(roleUId, canActivate);
    if (canActivate !== before) this.dispatchEventWith(FETTER_EVENT.RED_DOT_CHANGE, { roleUId });
  }
}

/** -1 for an empty slot. */
function wornQuality(roleUId: string, slot: number): number {
  const worn = KnightEquipLogic.instance.getRoleEquip(roleUId);
  // `posMap` leads from the slot to the equipment's own id, and `map` from there to the piece.
  const piece = worn?.map[worn.posMap[slot] ?? ''];
  return (piece && KnightEquipCfg.getEquipmentCfg(piece.equipId)?.EquipQuality) ?? -1;
}
