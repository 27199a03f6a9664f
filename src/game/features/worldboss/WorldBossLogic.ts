/*
 * Holds the latest server replies about the world boss and answers questions about its difficulty
 * and its time window. The protocol handlers write here first and then fire events on this same
 * instance, so a listener can read the new state at once. Getters hand out the stored objects
 * themselves, not copies. The time checks combine the held event id with the local activity table
 * and the framework's clock.
 */
import { fClass, fSingle, FSingleBase, mlang, mtime } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type {
  AddLogInfoSC,
  AttackLootTargetSC,
  AttackWorldBossSC,
  FreshLootInfosSC,
  GetBoxAwardSC,
  LootInfo,
  LootInfoListSC,
  WorldBossInfoSC,
} from '#src/gen/messages';
import { WorldBossCfg } from './WorldBossCfg';
import { difficultyOn, mworldBossConst } from './WorldBossConst';

/** The world boss. The replies of the last fights are kept for the result screens. */
@fSingle
@fClass('WorldBossLogic')
export class WorldBossLogic extends FSingleBase {
  private _worldBossInfoDic: WorldBossInfoSC | null = null;
  private _snatchPlayerArray: LootInfo[] = [];
  private _curWorldBossBattleInfo: AttackWorldBossSC | null = null;
  private _curSnatchPlayerBattleInfo: AttackLootTargetSC | null = null;

  static override get instance(): WorldBossLogic {
    return this.single();
  }

  setWorldBossInfo(reply: WorldBossInfoSC): void {
    this._worldBossInfoDic = reply;
  }
  getWorldBossInfo(): WorldBossInfoSC | null {
    return this._worldBossInfoDic;
  }
  setWorldBossBoxReward({ getAwardCount }: GetBoxAwardSC): void {
    // The reply brings just the count, so it is written into the held info; with no info held yet
    // it is dropped.
    if (this._worldBossInfoDic) this._worldBossInfoDic.actInfo.getAwardCount = getAwardCount;
  }
  setWorldBossFightLogAdd({ logs }: AddLogInfoSC): void {
    this._worldBossInfoDic?.logs.push(...logs);
  }

  setWorldBossSnatchList({ infos }: LootInfoListSC): void {
    this._snatchPlayerArray = infos;
  }
  /** The stored array itself, which later refreshes change in place. */
  getWorldBossSnatchList(): LootInfo[] {
    return this._snatchPlayerArray;
  }
  updateWorldBossSnatchPlayer({ infos }: FreshLootInfosSC): void {
    const list = this._snatchPlayerArray;
    // Replaces entries in place, so order and length stay: A, B, C refreshed with a new B gives A,
    // new B, C. Players missing from the reply keep their old entry, and players not in the list
    // are ignored.
    for (const [i, old] of list.entries()) list[i] = infos.find(({ playerId }) => playerId === old.playerId) ?? old;
  }

  setWorldBossBattleInfo(info: AttackWorldBossSC): void {
    this._curWorldBossBattleInfo = info;
  }
  getWorldBossBattleInfo(): AttackWorldBossSC | null {
    return this._curWorldBossBattleInfo;
  }

  setWorldBossSnatchBattleInfo(info: AttackLootTargetSC): void {
    this._curSnatchPlayerBattleInfo = info;
  }
  getWorldBossSnatchBattleInfo(): AttackLootTargetSC | null {
    return this._curSnatchPlayerBattleInfo;
  }

  getCurBossCfg(bossId: number, openDays: number): Row<'world_boss_difficulty'> | undefined {
    // With rows for days 3 and 7, day 5 gets the row of day 7, and so does day 9. A boss without
    // rows gives undefined.
    return difficultyOn(WorldBossCfg.getWorldBossDiffById(bossId) ?? [], openDays);
  }

  /** On the server's present day, in milliseconds. */
  getWindow(activityId: number, phase: 'OpenTime' | 'SignTime' = 'OpenTime'): { start: number; end: number } {
    const times = ActivityLimitCfg.getActivityLimitCfg(activityId)?.[phase] ?? [];
    // Wrapping and flattening accepts a single time as well as a list of them. Without dates both
    // ends become 0, which the check below reads as long over.
    const { startDate, endDate } = mtime.timesToDate([times].flat()) ?? {};
    return { start: startDate?.getTime() ?? 0, end: endDate?.getTime() ?? 0 };
  }

  /** True outside the fight window, whose ends count as inside, and while the event is not known yet. */
  checkWorldBossEnd(showToast = true): boolean {
    // Leaves without a toast, even when one is wanted, because the window cannot be told without
    // the event id.
    if (!this._worldBossInfoDic) return true;
    const { start, end } = this.getWindow(this._worldBossInfoDic.actInfo.actId);
    const now = mtime.getTime();
    if (start <= now && now <= end) return false;
    const { WORLD_BOSS_START, WORLD_BOSS_END } = mlang.text(mworldBossConst.LANG_KEY);
    if (showToast) mpopupUtil.toast(now < start ? WORLD_BOSS_START : WORLD_BOSS_END);
    return true;
  }
}
