import { fClass, fSingle, FSingleBase, mlang, mmodule, mstring, mtrace } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { showAnswer } from '#src/game/shell/showAnswer';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type {
  FightRoleInfo,
  ItemListInfo,
  SingledOutAllSC,
  SingledOutBuySC,
  SingledOutCallShopSC,
  SingledOutChooseGridSC,
  SingledOutChooseRoleSC,
  SingledOutFightSC,
  SingledOutNextFloorSC,
  SingledOutPickRewardSC,
  SingledOutUseItemForMySelfSC,
  SoGrid,
  SoMonster,
  SoShopItem,
} from '#src/gen/messages';
import { CloudSpaceCfg } from './CloudSpaceCfg';
import { type CloudLocalKey, mcloudSpaceConst } from './CloudSpaceConst';
import { mcloudSpaceEvent } from './CloudSpaceEvent';
import { mcloudSpaceProto } from './CloudSpaceProto';

const {
  AFFAIR_ID,
  AFFAIR_TYPE,
  BATTLE_RESULT,
  DEATH_TYPE,
  GRID_STATE,
  LOCAL_KEY,
  MONSTER_STATE,
  RECEIVESTATE_PAGE,
  SERTOCLI,
  UNLOCK_NAME,
} = mcloudSpaceConst;
const GRANTED_TYPES: readonly unknown[] = [AFFAIR_TYPE.BUFF, AFFAIR_TYPE.POTION, AFFAIR_TYPE.POISON];

/** Purchases of poison make an entry without a `ShopID`. */
export type CloudShopEntry = Pick<SoShopItem, 'uuid' | 'buyTimes'> & Partial<SoShopItem>;

/** The goods of the mystery shop and of every visit of the trader. */
interface CloudShop {
  uuidMap: Record<number, CloudShopEntry>;
  list: number[];
}

/** A wheel that the player spins is told as rows of its table, all else as items. */
const gainsOf = ({ itemList, allItemList }: SingledOutChooseGridSC): ItemNum[] =>
  allItemList.length ? itemList.map(({ itemId }) => CloudSpaceCfg.getWheelPrize(itemId)) : itemList;

export const isStanding = ({ state }: SoMonster): boolean => state === MONSTER_STATE.LIFE;

/** The dungeon above the clouds. */
@fSingle
@fClass('CloudSpaceLogic')
export class CloudSpaceLogic extends FSingleBase {
  /** As the server last told all of it; later replies change it in place. */
  cloudSpaceAllData: SingledOutAllSC | null = null;
  readonly cloudSpaceGridMap: Record<number, SoGrid> = {};
  readonly cloudSpaceMonsterMap: Record<number, SoMonster> = {};
  private knightIndex = 0;
  private shop: CloudShop | null = null;
  /** A fight's result that is not applied yet, because the fight is being replayed. */
  private pending: SingledOutFightSC | null = null;
  /** Wheels that the server has spun for it. */
  private pendingSpins: SingledOutChooseGridSC[] = [];

  static override get instance(): CloudSpaceLogic {
    return this.single();
  }

  // ---- floors ----

  get monsters(): SoMonster[] {
    return this.cloudSpaceAllData?.monsterList ?? [];
  }

  onCloudSpaceAllDataUpdate(message: SingledOutAllSC): void {
    this.cloudSpaceAllData = message;
    this.pending = null; // the record tells of that fight too, or belongs to the next cycle
    this.pendingSpins = [];
    this.indexMonsters(message.monsterList);
    this.shop = { uuidMap: {}, list: [] };
    for (const entry of Object.values(message.shop)) this._updateShopOneData(entry);
    this.dispatchEventWith(mcloudSpaceEvent.GET_SHOP_INFO);
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA);
  }

  /** The floor screen asks for the new record as it opens. */
  onChooseRoleUpdate({ rewardList }: SingledOutChooseRoleSC): void {
    mmodule.hideModule(ModuleName.CloudSpaceSelRoleModule); // opened again before the answer
    if (!showAnswer(ModuleName.CloudSpaceMainModule)) {
      mcloudSpaceProto.toGetCloudSpaceAllDataReq();
      muiUtil.showReward(rewardList);
    } else if (rewardList.length) mmodule.showGuiModule(ModuleName.CloudSpaceSDRewModule, { itemList: rewardList });
  }

  onNextFloor({ curFloor, monsterList, quickFight, itemList }: SingledOutNextFloorSC): void {
    const all = this.cloudSpaceAllData;
    if (!all) return;
    Object.assign(all, { curFloor, monsterList, quickFight, topFloor: Math.max(all.topFloor, curFloor) });
    this.indexMonsters(monsterList);
    this.updateItemList(itemList);
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA);
  }

  private indexMonsters(monsters: readonly SoMonster[]): void {
    for (const monster of monsters) {
      this.cloudSpaceMonsterMap[monster.id] = monster;
      for (const grid of monster.gridList) this.cloudSpaceGridMap[grid.id] = grid;
    }
  }

  /** Every guard is beaten and the boss stands. */
  isOnlyBoss(): boolean {
    return this.monsters.every(monster => isStanding(monster) === !!monster.isBoss);
  }

  isMonsterAllDied(): boolean {
    return !this.monsters.some(isStanding);
  }

  /** The record tells how it was when the player came to the floor. */
  offersQuickFight(): boolean {
    return this.cloudSpaceAllData?.quickFight === 1 && !this.isMonsterAllDied() && this.hasLivingKnight();
  }

  /** The monster's place among those of the floor, from 0. It also decides the colour of its head, hence the name. */
  getMonsterQuality(id: number): number | undefined {
    const slot = this.monsters.findIndex(monster => monster.id === id);
    return slot < 0 ? undefined : slot;
  }

  // ---- the roster ----

  get roster(): FightRoleInfo[] {
    return this.cloudSpaceAllData?.roleList ?? [];
  }

  /** The active hero's position in the roster; -1 when all have fallen. */
  get batKnightIndex(): number {
    return this.knightIndex;
  }

  setBatKnightIndex(index: number): void {
    this.knightIndex = index;
  }

  resetBatKnight(): number {
    return (this.knightIndex = this.roster.findIndex(({ hp }) => hp > 0));
  }

  checkBatKnightIsLife(): boolean {
    return this.isAlive(this.knightIndex);
  }

  hasLivingKnight(): boolean {
    return this.roster.some(({ hp }) => hp > 0);
  }

  isAlive(index: number): boolean {
    return (this.roster[index]?.hp ?? 0) > 0;
  }

  // ---- fights ----

  /** The pre-battle panel may start a replay; the result is then applied at its end, otherwise at once. */
  onBattleRes(result: SingledOutFightSC): void {
    // One that is still being replayed goes first, or it would undo this one.
    if (this.pending) this.onBattleEnd(this.pending);
    this.pending = result;
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_SPACE_BATTLE_RES, result);
    const { fightInfo } = result;
    const isReplayed = fightInfo && BattleLogic.instanceJustGet()?.prepareData?.fightInfo === fightInfo;
    if (!isReplayed) this.onBattleEnd(result);
  }

  /** Applies each result once. */
  onBattleEnd(result: SingledOutFightSC): void {
    const all = this.cloudSpaceAllData;
    if (!all || result !== this.pending) return;
    this.pending = null;
    const { roleList, buff, killBossNum, killMonsterNum, monsterList } = result;
    Object.assign(all, { roleList, buff, killBossNum, killMonsterNum });
    all.monsterList = all.monsterList.map(old => monsterList.find(({ id }) => id === old.id) ?? old);
    this.indexMonsters(all.monsterList);
    if (result.result === BATTLE_RESULT.SUCCESS) {
      this.showBuffTips(monsterList);
      // A quick fight shows its rewards in a window.
      if (result.fightInfo || result.deathType === DEATH_TYPE.POISON)
        for (const { id } of monsterList)
          for (const { itemId, num } of this.rewardsOf(id)) this.showSpacePropTips(itemId, num);
    }
    this.updateItemList(result.itemList);
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_SPACE_BATTLE_END, result);
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_GRID_UPDATE, undefined);
    this.dispatchEventWith(mcloudSpaceEvent.GET_REWARD, result);
    for (const spin of this.pendingSpins.splice(0)) this.onGetEvtReward(spin);
  }

  /** What a monster pays when it falls. */
  rewardsOf(id: number): ItemNum[] {
    const missionId = CloudSpaceCfg.getSingleoutMissCfg(id)?.MissionID ?? 0;
    const rewardId = MissionCfg.getMissionCfg(missionId)?.RewardID ?? 0;
    return toItemNums(RewardCfg.getSingledoutRewardCfg(rewardId)?.RewardList1);
  }

  showBuffTips(monsters: readonly SoMonster[]): void {
    for (const { eventId } of monsters.flatMap(monster => monster.gridList)) {
      const affair = eventId ? CloudSpaceCfg.getSingleoutAffairCfg(eventId) : null;
      if (affair?.Type === AFFAIR_TYPE.BUFF) this.showSpacePropTipsByStr(affair.TypeDes);
    }
  }

  // ---- cells ----

  onGetEvtReward(message: SingledOutChooseGridSC): void {
    if (this.pending && message.serToCli === SERTOCLI.YES) return void this.pendingSpins.push(message);
    for (const grid of message.gridList) this.updateGridData(grid);
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_EVT_REWARD, message);
    // The player may have left the floor, which shows the gains, before the answer.
    if (!mmodule.isShowByModule(ModuleName.CloudSpaceMainModule))
      for (const { itemId, num } of gainsOf(message)) this.showSpacePropTips(itemId, num);
  }

  updateGridData(grid: SoGrid): void {
    this.cloudSpaceGridMap[grid.id] = grid;
    for (const { gridList } of this.monsters) {
      const index = gridList.findIndex(({ id }) => id === grid.id);
      if (index >= 0) gridList[index] = grid;
    }
  }

  /** Whether the server grants the event without a tap. A wheel's state tells: the player may have switched since. */
  isAutoRecevie(affairId: number, state: number): boolean {
    if (!affairId) return false;
    if (GRANTED_TYPES.includes(CloudSpaceCfg.getSingleoutAffairCfg(affairId)?.Type)) return true;
    return affairId === AFFAIR_ID.TURNTABLE && state === GRID_STATE.RECEVIE;
  }

  // ---- items ----

  private stacksOf(itemId: number): ItemListInfo[] {
    return this.cloudSpaceAllData?.itemList.filter(stack => stack.itemId === itemId) ?? [];
  }

  getItemCnt(itemId: number): number {
    return this.stacksOf(itemId).at(-1)?.num ?? 0;
  }

  /** `limitId` is the constant that holds the item's uses in a cycle. */
  getUsesLeft(itemId: number, limitId: number): number {
    return CloudSpaceCfg.getConstant(limitId) - Number(this.stacksOf(itemId).at(-1)?.extData[itemId] ?? 0);
  }

  updateItemList(items: readonly ItemListInfo[]): void {
    for (const item of items) {
      const [stack] = this.stacksOf(item.itemId);
      const gain = item.num - (stack?.num ?? 0);
      if (stack) Object.assign(stack, { num: item.num, extData: item.extData });
      else this.cloudSpaceAllData?.itemList.push(item);
      if (gain > 0) this.showSpacePropTips(item.itemId, gain);
    }
  }

  showSpacePropTips(itemId: number, itemNum: number): void {
    mpopupUtil.propToast({ itemData: { itemId, itemNum } });
  }

  showSpacePropTipsByStr(msg: string): void {
    mpopupUtil.propToast({ msg });
  }

  onUseItemForMySelf({ itemId, useNum }: SingledOutUseItemForMySelfSC): void {
    for (const stack of this.stacksOf(itemId)) {
      stack.num--;
      stack.extData = { ...stack.extData, [itemId]: String(useNum) };
    }
    this.dispatchEventWith(mcloudSpaceEvent.UPDATE_ITEM);
    this.dispatchEventWith(mcloudSpaceEvent.UPDATE_HERO_HP);
  }

  // ---- shops ----

  getShopData(): CloudShop | null {
    return this.shop;
  }

  private _updateShopOneData(entry: CloudShopEntry): void {
    const { shop } = this;
    if (!shop || !entry.uuid) return mtrace.error('_updateShopOneData error!!!');
    if (shop.list.includes(entry.uuid)) return void (shop.uuidMap[entry.uuid]!.buyTimes = entry.buyTimes);
    shop.uuidMap[entry.uuid] = entry;
    shop.list.push(entry.uuid);
  }

  onGetDisShopData(message: SingledOutCallShopSC): void {
    for (const stack of this.stacksOf(message.itemId)) stack.num = message.itemNum;
    if (message.grid) this.updateGridData(message.grid);
    for (const entry of message.itemList) this._updateShopOneData(entry);
    this.dispatchEventWith(mcloudSpaceEvent.GET_DISSHOP_INFO, message);
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_GRID_UPDATE, message.grid);
  }

  onBuyData({ id, num, lastNum }: SingledOutBuySC): void {
    this._updateShopOneData({ uuid: id, buyTimes: num });
    const entry = this.shop?.uuidMap[id];
    if (!entry) return mtrace.error('not find buy shop item!!!');
    this.dispatchEventWith(mcloudSpaceEvent.GET_SHOP_BUY, entry);
    if (id !== ITEM_ID.SANXIAODUANCHANGSAN) return;
    this.cloudSpaceAllData!.toxicPotionBuyTimes = entry.buyTimes;
    const stacks = this.stacksOf(id);
    for (const stack of stacks) stack.num = lastNum;
    // The record may list only what has been held before.
    if (!stacks.length)
      this.cloudSpaceAllData!.itemList.push({ uuid: '', itemId: id, num: lastNum, type: 0, privile: 0, extData: {} });
    this.dispatchEventWith(mcloudSpaceEvent.UPDATE_ITEM);
  }

  // ---- kill tasks ----

  /** Guards and bosses of this cycle. */
  get kills(): number {
    const all = this.cloudSpaceAllData;
    return all ? all.killMonsterNum + all.killBossNum : 0;
  }

  onGetRewardResp(message: SingledOutPickRewardSC): void {
    this.cloudSpaceAllData?.gotList.push(...message.gotList);
    this.dispatchEventWith(mcloudSpaceEvent.GET_REWARD, message);
  }

  getTaskState(taskId: number): (typeof RECEIVESTATE_PAGE)[keyof typeof RECEIVESTATE_PAGE] {
    const need = CloudSpaceCfg.getSingleoutTaskCfg(taskId)?.UnlockProgress ?? Infinity;
    if (this.kills < need) return RECEIVESTATE_PAGE.CANNOT_RECEIVE;
    return this.cloudSpaceAllData?.gotList.includes(taskId)
      ? RECEIVESTATE_PAGE.RECEIVED
      : RECEIVESTATE_PAGE.CAN_RECEIVE;
  }

  hasRewardCanBeClaimed(): boolean {
    const states = Array.from({ length: mcloudSpaceConst.MAX_TASK }, (_, i) => this.getTaskState(i + 1));
    return states.includes(RECEIVESTATE_PAGE.CAN_RECEIVE);
  }

  // ---- toggles ----

  getLocalSetByKey(key: CloudLocalKey): boolean {
    return keptJson(key) === true;
  }

  setLocalSetByKey(key: CloudLocalKey, isOn: boolean): void {
    muser.myData.localStorage?.setItem(key, JSON.stringify(isOn));
  }

  /** By an `UNLOCK_NAME`. */
  isUnlocked(name: string): boolean {
    const row = CloudSpaceCfg.getSingleoutUnlockCfg(name);
    return !!row && UnlockLogic.instance.isUnlockByCfg(row);
  }

  isAutoFightGuard(): boolean {
    return this.isUnlocked(UNLOCK_NAME.FIGHT_BOSS_UNLOCK) && this.getLocalSetByKey(LOCAL_KEY.SET_QUICK_FIGHT_BOSS);
  }

  isShowTogggleById(constantId: number): boolean {
    return !!this.cloudSpaceAllData && this.cloudSpaceAllData.topFloor >= CloudSpaceCfg.getConstant(constantId);
  }

  getBtnUnlockTips(type: number, progress: number): string {
    if (type !== UNLOCK_TYPE.CLOUDSAPCE_MAX_LAYER) return '';
    return mstring.replaceString(mlang.text('CLOUDSPACE').UNLOCK_TIP, progress);
  }
}
