import { fClass, fSingle, FSingleBase, type FViewModule, mmodule, mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityGoldShopLogic } from '#src/game/features/activity/ActivityGoldShopLogic';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { heroFigures, playHero } from '#src/game/widgets/heroes/heroFigures';
import type { RealizedAddSC, SetWishRoleSC, SummonRole, SummonTimesSC, WishRoleSC } from '#src/gen/messages';
import type { UiSkeleton } from '#src/uikit';
import { RecruitCfg } from './RecruitCfg';
import { mrecruitConst, MX_CAMP_KEY } from './RecruitConst';
import { mRecruitEventEvent } from './RecruitEvent';

const { RECRUIT_NUM, RECRUIT_TYPE, PRIVILEGE_PRICE, WISH } = mrecruitConst;
const { ALL, JUSTICE, EVIL } = mrecruitConst.RECRUIT_CAMP_TYPE;
const { WISH_ROLE_NO_PEOPLE: NOBODY } = mrecruitConst.WISH_COMMON_DEF;
const { UPDATE_RECRUIT_WISH_ROLES, UPDATE_RECRUIT_WISH_COMPLETED_ROLES } = mRecruitEventEvent.RECRUIT_EVENT_ID;

const DEFAULT_WISH_SLOTS = 4;

/** What draws cost, and how many of the item the player can pay, spare ingots included. */
export interface DrawCost {
  itemId: number;
  num: number;
  consumeNum: number;
}

export interface Chance extends ItemNum {
  probability: number;
}

/** Hero ids by slot, indexed by camp; index 0 is unused. */
type WishLists = (number[] | undefined)[];

const campOf = (roleId: number): number => RoleCfg.getRoleFactionByRoleId(roleId)?.CampID ?? ALL;

/** Draw counters, prices, the prayer target and the wish lists. */
@fSingle
@fClass('RecruitLogic')
export class RecruitLogic extends FSingleBase {
  /** The draw counters; none until the server has told them. */
  bdData: SummonTimesSC | null = null;
  /** The prayer target; 0 for none. */
  jhlRoleId = 0;
  /** What draws gave besides heroes since the result screen was last left, by item id. */
  readonly itemData = new Map<number, ItemNum>();
  /** Draws towards the exchange reward, by pool. */
  recruitScore: Record<number, number> = {};
  /** As the server confirmed them. */
  recruitWishRoleInfo: WishLists = [];
  recruitWishCompletedRoles: number[] = [];
  /** Keeps the main screen from replaying its entrance while a draw is being paid. */
  Set_zmAnim = false;
  /** The pool of the last draw that was sent; the player may look at another one when the reply comes. */
  drawnPool = 0;
  /** The state of the main screen's skip box. */
  SetSkipAni = false;

  /** The editor's working copy. */
  private tempWishRoleInfoData: WishLists = [];
  private curWishClickIndex = -1;
  private _wishRefreshTime = 0;

  static override get instance(): RecruitLogic {
    return this.single();
  }

  // ---- counters, camps, prayer target ----

  updateBdData(record: SummonTimesSC): void {
    this.bdData = record;
    mtrace.log('updateBdData', record);
  }

  get noviceDrawsLeft(): number {
    return Math.max(0, CommonCfg.getGlobalNumber(GLOBAL_ID.XIAKE_DISAPPEARED) - (this.bdData?.commTotalTimes ?? 0));
  }

  /** Famous-knight draws made, and how many unlock the wish lists. */
  get wishUnlock(): { done: number; needed: number; isUnlocked: boolean } {
    const [done, needed] = [this.bdData?.moneyTotalTimes ?? 0, CommonCfg.getGlobalNumber(GLOBAL_ID.XiaKeUnlockWish)];
    return { done, needed, isUnlocked: done >= needed };
  }

  /** The player's own camp. */
  getWishRoleDefaultCamp(): typeof JUSTICE | typeof EVIL {
    return muser.myData.isHonest ? JUSTICE : EVIL;
  }

  /** The camp whose heroes the player may not pick. */
  getBarredCamp(): number {
    return muser.myData.isHonest ? EVIL : JUSTICE;
  }

  /** The camp chosen for famous-knight draws; 0 before the first choice. */
  getMxCamp(): number {
    return Number(muser.myData.localStorage?.getItem(MX_CAMP_KEY) ?? ALL);
  }

  updateJHLRoleId(roleId: number): void {
    this.jhlRoleId = roleId;
  }

  /** A target is set and may be prayed for. */
  isJhltCamp(): boolean {
    return !!this.jhlRoleId && campOf(this.jhlRoleId) !== this.getBarredCamp();
  }

  /** What a pool gives, in hundredths of a percent. Famous knights come from one side, which shares out each quality. */
  getChances(poolType: number): Chance[] {
    const rows = RecruitCfg.getSummonShowCfg(poolType) ?? [];
    const listed = rows.map(({ Reward: [itemId = 0, num = 1], probability }) => ({ itemId, num, probability }));
    if (poolType !== RECRUIT_TYPE.RECRUIT_MX) return listed;
    const camps = this.getWishRoleCampList(this.getMxCamp() || this.getWishRoleDefaultCamp());
    const comes = ({ itemId }: Chance) => camps.includes(campOf(ItemCfg.getItemCfgById(itemId)?.Param1 ?? 0));
    const qualityOf = ({ itemId }: Chance) => ItemCfg.getItemCfgById(itemId)?.ItemQuality;
    const sum = (chances: Chance[]) => chances.reduce((total, one) => total + one.probability, 0);
    return listed.filter(comes).map(chance => {
      const peers = listed.filter(one => qualityOf(one) === qualityOf(chance));
      return { ...chance, probability: (chance.probability * sum(peers)) / sum(peers.filter(comes)) };
    });
  }

  // ---- one draw at a time ----

  /**
   * A draw of any kind has no answer yet, or its cards are on their way to the screen. Draw buttons ignore taps meanwhile:
   * one result would take another's place.
   */
  get isDrawPending(): boolean {
    const { WS_MSG_RECRUIT_ROLE, WS_MSG_RECRUIT_JHL, WS_MSG_RECRUIT_REQ_SCORE_RECRUIT } = PacketID;
    if ([ModuleName.RecruitAniModule, ModuleName.RecruitResultModule].some(mmodule.isModuleOpenIng)) return true;
    return GameProxy.instance.isWaitingFor(WS_MSG_RECRUIT_ROLE, WS_MSG_RECRUIT_JHL, WS_MSG_RECRUIT_REQ_SCORE_RECRUIT);
  }

  // ---- costs and materials ----

  /** For one draw and for ten: the first price that can be paid or, where none can, the last. */
  getRecruitData(poolType: number): { once: DrawCost; ten: DrawCost } {
    const costs = RecruitCfg.getSummonBaseCfg(poolType)?.Cast ?? [];
    const pick = (draws: number): DrawCost => {
      const options = costs.map(([itemId, price]) => {
        const isCheaper = draws > 1 && itemId === ITEM_ID.INGOT && this.hasDiscount(poolType);
        return this.getCfgData(itemId, Math.round(price * draws * (isCheaper ? PRIVILEGE_PRICE : 1)));
      });
      return (
        options.find(({ num, consumeNum }) => num >= consumeNum) ??
        options.at(-1) ?? { itemId: 0, num: 0, consumeNum: 0 }
      );
    };
    return { once: pick(RECRUIT_NUM.RECRUIT_ONCE), ten: pick(RECRUIT_NUM.RECRUIT_TEN) };
  }

  getDrawCost(poolType: number, draws: number): DrawCost {
    return this.getRecruitData(poolType)[draws === RECRUIT_NUM.RECRUIT_ONCE ? 'once' : 'ten'];
  }

  getCfgData(itemId: number, consumeNum: number): DrawCost {
    return { num: BagLogic.instance.getPayableNum(itemId), itemId, consumeNum };
  }

  private hasDiscount(poolType: number): boolean {
    const { RECRUIT } = mactivityConst.PRIVILEGE_GIFT_TYPE;
    return (
      poolType === RECRUIT_TYPE.RECRUIT_XK &&
      ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(RECRUIT)?.status === 1
    );
  }

  updateDisItem(items: readonly ItemNum[]): void {
    for (const { itemId, num } of items)
      this.itemData.set(itemId, { itemId, num: num + (this.itemData.get(itemId)?.num ?? 0) });
  }
  clearItemData(): void {
    this.itemData.clear();
  }

  /** The new heroes of a draw, as the items that a list of rewards shows. */
  getNewHeroItems(heroes: readonly SummonRole[]): ItemNum[] {
    const heroItems = ItemCfg.getTypeItemCfgByItemType(ITEM_TYPE.ITEM_ROLE) ?? [];
    const rows = heroes.flatMap(({ roleId, isNew }) => (isNew && heroItems.find(row => row.Param1 === roleId)) || []);
    return rows.map(({ ItemID }) => ({ itemId: ItemID, num: 1 }));
  }

  // ---- score recruitment and exchange reward ----

  /** None where the pool has no score recruitment. */
  getScoreCost(poolType: number): DrawCost | null {
    const row = RecruitCfg.getScoreExchangeCfg(poolType);
    if (!row?.RechargeNum) return null;
    const [itemId = 0, price = 0] = row.CostScore;
    return this.getCfgData(itemId, price);
  }

  integrateRedDot(poolType: number): boolean {
    const cost = this.getScoreCost(poolType);
    if (!cost || cost.num < cost.consumeNum) return false;
    return ActivityGoldShopLogic.instance.getChargeData() >= RecruitCfg.getScoreExchangeCfg(poolType)!.RechargeNum;
  }

  exchangeRedDot(poolType: number): boolean {
    const needed = RecruitCfg.getScoreExchangeCfg(poolType)?.SummonNum ?? 0;
    return needed > 0 && (this.recruitScore[poolType] ?? 0) >= needed;
  }

  integrateAndExchangeRedDot(poolType: number): boolean {
    return this.integrateRedDot(poolType) || this.exchangeRedDot(poolType);
  }

  // ---- wish lists as confirmed ----

  /** Server time in milliseconds of the next reset. */
  get wishRefreshTime(): number {
    return this._wishRefreshTime;
  }

  setWishRoles(message: WishRoleSC): void {
    this.recruitWishCompletedRoles = [...message.realizedRoles];
    this._wishRefreshTime = message.wishRefreshTime;
    this.updateWishRoles(message, false);
    this.resetWishRoleInfo();
  }

  updateWishRoles({ justRoles, villainRoles, neutralRoles }: SetWishRoleSC, report = true): void {
    this.recruitWishRoleInfo = [undefined, [...justRoles], [...villainRoles], [...neutralRoles]];
    this.dispatchEventWith(UPDATE_RECRUIT_WISH_ROLES);
    const [first, second, third] = this.recruitWishRoleInfo[this.getWishRoleDefaultCamp()]!;
    if (report) mthinkUtil.wishList(first, second, third);
  }

  addWishCompletedRoles({ roleId }: RealizedAddSC): void {
    this.recruitWishCompletedRoles.push(roleId);
    this.dispatchEventWith(UPDATE_RECRUIT_WISH_COMPLETED_ROLES);
  }

  hasWishRole(camp: number): boolean {
    return !!this.recruitWishRoleInfo[camp]?.some(roleId => roleId !== NOBODY);
  }

  isWishRoleCompleted(roleId: number): boolean {
    return this.recruitWishCompletedRoles.includes(roleId);
  }

  /** None for a hero whom the player does not own. */
  getOwnBreakLv(roleId: number): number | undefined {
    const { myData } = muser;
    return myData.hasRoleByRoleId(roleId) ? myData.getRoleInfoByRoleId(roleId)?.breakLv : undefined;
  }

  isRoleFullLevel(roleId: number): boolean {
    const breakLv = this.getOwnBreakLv(roleId);
    if (breakLv === undefined) return false;
    return breakLv >= (CommonCfg.getRoleMaxLevelByPosition(RoleCfg.getRole(roleId)!.Position) ?? Infinity);
  }

  getWishRoleMaxLength(camp: number = JUSTICE): number {
    return RecruitCfg.getWishCfg(camp)?.WishNum ?? 0;
  }

  getWishRoleCampList(camp: number = JUSTICE): readonly number[] {
    return RecruitCfg.getWishCfg(camp)?.CampList ?? [];
  }

  /** The heroes that the camp's list may hold, each once. */
  getWishRolesPool(camp: number): { roleId: number }[] {
    const { SUMMON_TYPE, POOL_TYPE } = WISH.WISH_CONFIG_TYPE;
    const minQuality = RecruitCfg.getWishCfg(camp)?.WishRoleQuality ?? 0;
    const camps = this.getWishRoleCampList(camp);
    const ids = RoleCfg.getWishRoleConfigByQuality(minQuality, SUMMON_TYPE, POOL_TYPE).map(({ roleId }) => roleId);
    return [...new Set(ids)].filter(id => !camps.length || camps.includes(campOf(id))).map(roleId => ({ roleId }));
  }

  // ---- the working copy of the wish lists ----

  resetWishRoleInfo(): void {
    this.tempWishRoleInfoData = this.recruitWishRoleInfo.map(list => list && [...list]);
  }
  clearWishTempData(): void {
    this.tempWishRoleInfoData = [];
  }

  setCurWishClickIndex(index: number): void {
    this.curWishClickIndex = index;
  }
  getCurWishClickIndex(): number {
    return this.curWishClickIndex;
  }
  clearWishClickIndex(): void {
    this.curWishClickIndex = -1;
  }

  /** A camp without a list gets one of empty slots. */
  getWishRoleInfoByIndex(index: number, camp: number): number | undefined {
    return (this.tempWishRoleInfoData[camp] ??= Array<number>(DEFAULT_WISH_SLOTS).fill(NOBODY))[index];
  }
  setWishRoleInfoByIndex(index: number, camp: number, roleId: number): void {
    (this.tempWishRoleInfoData[camp] ??= [])[index] = roleId;
  }
  getRecruitWishRoleInfoByIndex(index: number, camp: number): number | undefined {
    return this.tempWishRoleInfoData[camp]?.[index];
  }

  getWishRoleInfoIndex(camp: number, roleId: number): number {
    return this.tempWishRoleInfoData[camp]?.indexOf(roleId) ?? -1;
  }
  getWishRoleInfoEmptyIndex(camp: number): number {
    return this.getWishRoleInfoIndex(camp, NOBODY);
  }
  isWishRoleFull(camp: number): boolean {
    return this.getWishRoleInfoEmptyIndex(camp) < 0;
  }

  /** Without holes, as it is sent. */
  getRolesInWishList(camp: number): number[] {
    return Array.from(this.tempWishRoleInfoData[camp] ?? [], roleId => roleId || NOBODY);
  }

  isAlreadyInWishRoles(roleId: number, camp: number = ALL): boolean {
    if (camp !== ALL) return this.getWishRoleInfoIndex(camp, roleId) >= 0;
    return this.tempWishRoleInfoData.some(list => list?.includes(roleId));
  }

  // ---- figure ----

  /** Shows the hero as a column of the display row places them, times `scale`. Returns the scale used. */
  updateSpine(
    screen: Pick<FViewModule, 'isActive'>,
    roleId: number,
    loader: UiSkeleton,
    column: 'QifuBody' | 'FightBody',
    scale = 1,
  ): number {
    const [size = 1, x = 0, y = 0, shows] = (RoleCfg.getRoleDisplay(roleId)?.[column] ?? []).map(Number);
    playHero(loader, roleId, [size * scale, x, y], () => {
      if (shows === mknightConst.KNIGHT_PLAY_SHOW.YES) heroFigures.randomShowRoleAni(screen, loader);
    });
    return size * scale;
  }
}
