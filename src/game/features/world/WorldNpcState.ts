/*
 * Keeps what the client knows about characters: short infos from map and unlock messages, full
 * data for characters whose data has arrived, and the offers behind the red dots. Server replies
 * come in through the init, set and update methods, are written into maps keyed by character id or
 * place, and most of them then raise an event, after which screens read back through the getters.
 * The two stores are separate, so a character can have a short info and no full data. Replies
 * about dealings patch the full data in place and are dropped where none is held, so initNpcData
 * has to come first.
 */
import { fClass, FSingleBase, mmodule } from '#src/framework';
import type * as msg from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { WorldCfg } from './WorldCfg';
import { mworldConst } from './WorldConst';
import { mworldEvent } from './WorldEvent';
import type { NpcExchangeRatio } from './WorldType';

const { NPC_EVT_RET } = mworldConst;
/** Of a change: there is something new. */
const ADDED = 1;

interface HeldNpc {
  npcData: msg.NPCDataSC;
  /** Of the level at which the data arrived. */
  intimacyCfg: Row<'world_intimacy'> | null;
}

/** The part of `WorldLogic` that knows the people of the world. As a base class, it imports nothing of the shell. */
@fClass('WorldNpcState')
export class WorldNpcState extends FSingleBase {
  /** What characters offer, by place. */
  private readonly _redDotData = new Map<string, msg.ActiveNPCOption>();
  /**
   * Character ids by map id. The infos themselves sit in _mNpcShortInfo, keyed by character alone.
   */
  private readonly _mMapNpcList = new Map<number, number[]>();
  private readonly _mNpcShortInfo = new Map<number, msg.NPCInfo>();
  private _npcListInfo: msg.RndNPCMapInfo[] = [];
  private readonly _mWorldNpcData = new Map<number, HeldNpc>();
  /**
   * Replaced as a whole by updateNpcBattle with deep copies, so later patches to the current data
   * don't reach it.
   */
  private _mOldWorldNpcData = new Map<number, HeldNpc>();
  /**
   * Filled on the first read of npcGivingCfg and kept from then on.
   */
  private _npcExchangeCfg: NpcExchangeRatio | null = null;

  // ---- where they stand ----

  /** Those who wander about. */
  initNpcListInfo({ rndNPCMaps }: msg.AllRndNPCSC): void {
    this._npcListInfo = rndNPCMaps;
  }
  updateUnlockNpc({ npcOpens }: msg.NPCOptOpenSC): void {
    this.setNpcShortInfos(npcOpens.map(({ npcInfo }) => npcInfo));
  }
  /**
   * The id list of the map is replaced, while the short infos are merged into the shared map. A
   * character who drops out of the list therefore keeps the last short info. Object keys are
   * strings, hence the conversion to numbers.
   */
  protected setMapNpcs(mapId: number, npcMap: msg.DivineLandMapInfoSC['npcMap']): void {
    this._mMapNpcList.set(mapId, Object.keys(npcMap).map(Number));
    this.setNpcShortInfos(Object.values(npcMap));
  }
  protected setNpcShortInfos(npcs: readonly msg.NPCInfo[]): void {
    for (const npc of npcs) this._mNpcShortInfo.set(npc.npcId, npc);
  }

  getNpcListInfo(): readonly msg.RndNPCMapInfo[] {
    return this._npcListInfo;
  }
  getMapNpcList(mapId: number): readonly number[] | undefined {
    return this._mMapNpcList.get(mapId);
  }
  getNpcShortInfo(npcId: number): msg.NPCInfo | undefined {
    return this._mNpcShortInfo.get(npcId);
  }
  /**
   * The map id is ignored, because short infos are stored by character alone. An unknown character
   * counts as locked.
   */
  isUnlockNpc(_mapId: number, npcId: number): boolean {
    return this.getNpcShortInfo(npcId)?.isUnlock === 1;
  }
  isUnlockNpcAffair(_mapId: number, npcId: number): boolean {
    return this.getNpcShortInfo(npcId)?.isOpen === 1;
  }
  /** The id of the event that the character has for the player, or 0. */
  isHasNpcAffair(_mapId: number, npcId: number): number {
    return this.getNpcShortInfo(npcId)?.evtId ?? 0;
  }

  /** The screen asks for the character's data anew. */
  showNpcModule(
    npcId: number,
    mapId: number,
    buildId: number,
    gridId: number,
    optId: number,
    closeCallback?: () => void,
  ): void {
    // Once deleted, getNpcDataByNpcId gives undefined until initNpcData stores a fresh reply, so
    // old values can't be taken for current ones. Patches that arrive in between are dropped.
    this._mWorldNpcData.delete(npcId);
    mmodule.showGuiModule(ModuleName.WorldNpcChatModule, { npcId, buildId, gridId, mapId, optId, closeCallback });
  }

  // ---- the player's dealings with them ----

  initNpcData(npcData: msg.NPCDataSC): void {
    // A character without a table row falls back to group 0. The row found here stays with the
    // data: later patches change npcData but don't look up intimacyCfg again.
    const group = WorldCfg.getWorldNpcCfg(npcData.npcId)?.IntimacyId ?? 0;
    const intimacyCfg = WorldCfg.getWorldIntimacyCfgByIntimacyLevel(group, npcData.favLv);
    this._mWorldNpcData.set(npcData.npcId, { npcData, intimacyCfg });
    this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_DATA);
  }

  updateNpcAffair({ npcId, drawNum, evtRet }: msg.NPCEvtSC): void {
    const short = this.getNpcShortInfo(npcId);
    // The short info is changed even when no full data is held, so isHasNpcAffair gives 0 from
    // here on. The event below depends on the full data alone.
    if (short && evtRet === NPC_EVT_RET.SUCC) short.evtId = 0;
    if (this.patchNpc(npcId, { drawNum })) this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_TURNTABLE_NUM);
  }

  /** The callback gets the draws gained, and the challenge's layer and progress from before. */
  updateNpcBattle(
    { npcId, chNum, chDegree, drawNum, chOver }: msg.NPCChallengeSC,
    callback?: (hasGained: boolean, gained: number, chNum: number, chDegree: number) => void,
  ): void {
    // Without held data there is nothing to compare with, so neither the event nor the callback
    // fires. This check also makes the non-null assertion below hold.
    if (!this._mWorldNpcData.has(npcId)) return;
    // The copy must come before patchNpc, which overwrites the same objects. It covers all held
    // characters, not just the challenged one.
    this._mOldWorldNpcData = new Map([...this._mWorldNpcData].map(([id, npc]) => [id, copyOf(npc)]));
    const before = this._mOldWorldNpcData.get(npcId)!.npcData;
    this.patchNpc(npcId, { chNum, chDegree, drawNum, chOver });
    this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_TURNTABLE_NUM);
    // The reply carries the new total, not the gain. With 2 draws before and 3 in the reply, the
    // callback gets true and 1; with an unchanged total it gets false and 0.
    const gained = drawNum - before.drawNum;
    callback?.(gained > 0, gained, before.chNum, before.chDegree);
  }

  updateTurn(reply: msg.NPCDrawSC): void {
    // Both fields are patched before the two events, so a listener to either one already reads the
    // new draw count and box progress.
    if (!this.patchNpc(reply.npcId, { drawNum: reply.drawNum, drawBoxPro: reply.drawBoxPro })) return;
    this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_TURN, reply);
    this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_TURNTABLE_NUM);
  }
  updatePick({ npcId, drawBoxPro }: msg.NPCPickBoxSC): void {
    if (this.patchNpc(npcId, { drawBoxPro })) this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_PICK);
  }
  onNpcExchange({ npcId, exchangeNum }: msg.NPCExchangeSC): void {
    if (this.patchNpc(npcId, { exchangeNum })) this.dispatchEventWith(mworldEvent.UPDATE_NPC_EXCHANGE_NUM);
  }

  /** False where no data is held. */
  private patchNpc(npcId: number, fields: Partial<msg.NPCDataSC>): boolean {
    const held = this.getNpcDataByNpcId(npcId);
    // Writes into the held object itself, so whoever got it from getNpcDataByNpcId sees the change
    // too. The fields are replaced whole, not merged deeply.
    if (held) Object.assign(held, fields);
    return !!held;
  }

  getNpcDataByNpcId(npcId: number): msg.NPCDataSC | undefined {
    return this._mWorldNpcData.get(npcId)?.npcData;
  }
  getNpcIntimacyCfg(npcId: number): Row<'world_intimacy'> | null {
    return this._mWorldNpcData.get(npcId)?.intimacyCfg ?? null;
  }
  getNpcShopData(npcId: number): msg.NPCDataSC['shop'] | undefined {
    return this.getNpcDataByNpcId(npcId)?.shop;
  }
  /** As it was before the last challenge. */
  get oldNpcData(): ReadonlyMap<number, HeldNpc> {
    return this._mOldWorldNpcData;
  }
  get npcGivingCfg(): NpcExchangeRatio {
    if (this._npcExchangeCfg) return this._npcExchangeCfg;
    // The first value is the exchange count, the second the giving count. Values of 3 and 5 give {
    // exchange: 3, giving: 5 }; a missing row gives zeros, and those are cached as well.
    const [exchange = 0, giving = 0] =
      CommonCfg.getGlobalId(GLOBAL_ID.WORLD_NPC_FAVOR_EXCHANGE)?.Value.map(Number) ?? [];
    return (this._npcExchangeCfg = { exchange, giving });
  }

  getNpcIntimacyMaxLevel(npcId: number): { level: number; name: string } {
    // The leading 0 keeps the result at 0 when the group has no rows, where Math.max without
    // arguments would give -Infinity. Level 0 has an empty name.
    const level = Math.max(0, ...favourRows(npcId).map(row => row.IntimacyLevel));
    return { level, name: (level && WorldCfg.getNpcIntimacyLevelName(level)) || '' };
  }
  isNpcIntimacyMaxLevel(npcId: number): boolean {
    const held = this.getNpcDataByNpcId(npcId);
    return !!held && held.favLv >= this.getNpcIntimacyMaxLevel(npcId).level;
  }
  /** At the highest level, that level's row. */
  getNpcNextLevelCfg(npcId: number): Row<'world_intimacy'> | undefined {
    const level = this.getNpcDataByNpcId(npcId)?.favLv ?? 0;
    const rows = favourRows(npcId);
    // Takes the first row above the current level, so it relies on the rows being in ascending
    // order. With levels 1, 2 and 3, a character at 2 gets row 3, and one at 3 finds none and gets
    // the last row, 3 again. Without held data the level counts as 0.
    return rows.find(row => row.IntimacyLevel > level) ?? rows.at(-1);
  }

  /** Those, among the given or among all who wander, who reach every number; as many as the limit, -1 for all. */
  checkNpcIdsByPropOk(
    npcIds: readonly number[] | null | undefined,
    props: readonly { key: string; num: number }[],
    limit = -1,
  ): number[] {
    // Only null or undefined falls back to the wanderers; an empty list stays empty.
    const ids = npcIds ?? this._npcListInfo.map(({ npcId }) => npcId);
    const reaches = (npcId: number) => {
      const npc = this.getNpcDataByNpcId(npcId) as Record<string, unknown> | undefined;
      // Characters without held data never qualify. A key that the data lacks becomes NaN, which
      // fails the comparison, while an empty list of props lets each held character through.
      return !!npc && props.every(({ key, num }) => Number(npc[key]) >= num);
    };
    return ids.filter(reaches).slice(0, limit < 0 ? undefined : limit);
  }

  // ---- red dots ----

  initNPCRedDotInfo({ activeNPCList }: msg.ActiveNPCOptionSC): void {
    // The list is a full replacement, so offers that are gone from it must not survive. No event
    // is raised here, unlike in updateNPCRedDotInfo.
    this._redDotData.clear();
    for (const offer of activeNPCList) this.getNPCRedDotData(ADDED, offer);
  }
  updateNPCRedDotInfo({ changeType, activeNPC }: msg.ActiveNPCUpdateSC): void {
    this.getNPCRedDotData(changeType, activeNPC);
    this.dispatchEventWith(mworldEvent.UPDATE_NPC_RED_DOT, activeNPC);
  }
  /** Adds an offer, or removes it. */
  getNPCRedDotData(changeType: number, offer: msg.ActiveNPCOption): void {
    // The four ids together name an offer, as in "1,2,3,4". The same place and option therefore
    // overwrite rather than duplicate, and a removal needs just these ids to match.
    const key = [offer.mapId, offer.buildId, offer.roomId, offer.optId].join();
    if (changeType === ADDED) this._redDotData.set(key, offer);
    else this._redDotData.delete(key);
  }

  /** Somebody offers something: anywhere, or on a map, in its building, in its room. */
  isRedDot(mapId?: number, buildId?: number, roomId?: number): boolean {
    // An argument that is 0 or left out doesn't narrow the search, so isRedDot(2) finds offers in
    // any building of map 2.
    const isThere = (offer: msg.ActiveNPCOption) =>
      (!mapId || offer.mapId === mapId) &&
      (!buildId || offer.buildId === buildId) &&
      (!roomId || offer.roomId === roomId);
    return [...this._redDotData.values()].some(isThere);
  }
}

/**
 * Gives an empty list when the character or the group is unknown, which lets the level methods do
 * without null checks.
 */
const favourRows = (npcId: number): readonly Row<'world_intimacy'>[] =>
  WorldCfg.getWorldIntimacyCfg(WorldCfg.getWorldNpcCfg(npcId)?.IntimacyId ?? 0) ?? [];

/**
 * The JSON round trip makes nested parts of the data independent of the original. The table row is
 * shared, as nothing here writes to it.
 */
const copyOf = ({ npcData, intimacyCfg }: HeldNpc): HeldNpc => ({
  npcData: JSON.parse(JSON.stringify(npcData)) as msg.NPCDataSC,
  intimacyCfg,
});
