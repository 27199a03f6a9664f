import { fClass, fSingle, FSingleBase } from '#src/framework';
import type {
  DivineLandStageInfoSC,
  InfiniteTowerInfo,
  InfiniteTowerSC,
  RequstRewardSC,
  RequstStageRewardListSC,
} from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { TowerCfg } from './TowerCfg';
import { mtowerConst } from './TowerConst';
import { mtowerEvent } from './TowerEvent';

const { TOWER_ID } = mtowerConst;

/** How high the player has climbed. */
@fSingle
@fClass('TowerLogic')
export class TowerLogic extends FSingleBase {
  private readonly towers = new Map<number, InfiniteTowerInfo>();
  /** Tower to the floors whose rewards were claimed. */
  private readonly claimed = new Map<number, readonly number[]>();

  static override get instance(): TowerLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setAllInfo({ towerListInfo, stageRewardList }: DivineLandStageInfoSC): void {
    for (const stages of stageRewardList) this.setPeriodRewGeted(stages);
    this.dispatchEventWith(mtowerEvent.TOWER_GIFT_INFO);
    this.setTowerInfo(towerListInfo);
  }

  setTowerInfo({ towerList }: InfiniteTowerSC): void {
    this.towers.clear();
    for (const tower of towerList) this.towers.set(tower.towerId, tower);
    this.dispatchEventWith(mtowerEvent.TOWER_INFO);
  }

  setPeriodRewGeted(message: RequstStageRewardListSC): void {
    this.claimed.set(message.towerId, message.stageRewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_PERIOD_REWGETED, message);
  }

  setPeriodGetRew(message: RequstRewardSC): void {
    this.claimed.set(message.towerId, message.stageRewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_PERIOD_GETREW, message);
  }

  // ---- how far ----

  getMainTowerTier(): number {
    return this.towers.get(TOWER_ID.MAIN)?.currLayer ?? 0;
  }
  isTowerOpen(towerId: number): boolean {
    return this.towers.get(towerId)?.unlockStatus === 0;
  }
  /** One of the four beside the main tower. */
  hasSubOpen(): boolean {
    return Object.values(TOWER_ID).some(id => id !== TOWER_ID.MAIN && this.isTowerOpen(id));
  }

  /** A floor that was reached and whose reward waits. */
  hasPeriodRew(towerId: number): Row<'subone_tower'> | undefined {
    const floor = this.towers.get(towerId)?.currLayer ?? 0;
    const claimed = this.claimed.get(towerId) ?? [];
    return TowerCfg.getTowerPeriodRewCfg(towerId).find(
      ({ TierNumber }) => TierNumber <= floor && !claimed.includes(TierNumber),
    );
  }

  // ---- red dots ----

  showRedByTowerId(towerId: number): boolean {
    if (!this.isTowerOpen(towerId)) return false;
    const { freeTimes, currLayer } = this.towers.get(towerId)!;
    const onBoard = towerId === TOWER_ID.MAIN && RankLogic.instance.getRankHasRed(mrankConst.RANK_ID.TOWER_MAIN);
    return onBoard || !!this.hasPeriodRew(towerId) || (freeTimes > 0 && currLayer > 0);
  }
  hasOneTowerRed(): boolean {
    return Object.values(TOWER_ID).some(id => this.showRedByTowerId(id));
  }
}
