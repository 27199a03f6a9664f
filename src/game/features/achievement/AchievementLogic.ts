import { fClass, fSingle, FSingleBase, mevent } from '#src/framework';
import type { AchieveGiftInfoSC, AchieveGiftUpdateSC, AchievesInfoSC, AchievesUpdateSC } from '#src/gen/messages';
import { AchievementCfg } from './AchievementCfg';
import { machievementConst } from './AchievementConst';
import { machievementEvent } from './AchievementEvent';

const { ALREADY_GET, NOT_GET, WAIT_GET } = machievementConst.AHIEVEMENT_STATUS;
const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;

interface AchievementRecord {
  id: number;
  progress: number;
  totalProgress: number;
  status: number;
  /** What counts towards it, within its system. */
  achieveType?: number;
}
/** System to id to record. */
type Records = Map<number, Map<number, AchievementRecord>>;

/** How far the player has come in what each system of the game counts. */
@fSingle
@fClass('AchievementLogic')
export class AchievementLogic extends FSingleBase {
  private achieveMap: Records = new Map();
  private giftMap: Records = new Map();

  static override get instance(): AchievementLogic {
    return this.single();
  }

  initAllRewardData({ achievesMap, canPickList }: AchievesInfoSC): void {
    for (const [type, rows] of Object.entries(AchievementCfg.getAchieveCfgBySysType() ?? {})) {
      const records = rows.map(({ ID: id, AchieveSysType: achieveType, ProgressParam }) => ({
        ...newRecord(id, achievesMap[achieveType], ProgressParam, canPickList[achieveType]?.canPickList),
        achieveType,
      }));
      this.achieveMap.set(Number(type), byId(records));
    }
  }

  initAllGiftData({ giftMap, canPickList }: AchieveGiftInfoSC): void {
    for (const [type, rows] of Object.entries(AchievementCfg.getAchieveGiftCfgBySysType() ?? {})) {
      const records = rows.map(({ ID, ProgressParam }) =>
        newRecord(ID, giftMap[Number(type)], ProgressParam, canPickList[Number(type)]?.canPickList),
      );
      this.giftMap.set(Number(type), byId(records));
    }
  }

  updateRewardData({ sysType, achieveType, progress, canPickList }: AchievesUpdateSC): void {
    for (const record of this.achieveMap.get(sysType)?.values() ?? [])
      if (record.achieveType === achieveType) advance(record, progress, canPickList);
    mevent.dispatchFEventWith(UPDATE_CHIEVEN_DATA);
  }

  updateGiftData({ sysType, progress, canPickList }: AchieveGiftUpdateSC): void {
    for (const record of this.giftMap.get(sysType)?.values() ?? []) advance(record, progress, canPickList);
    mevent.dispatchFEventWith(UPDATE_GIFT_DATA);
  }

  updateRewardDataGetStatus(achieveId: number): void {
    take(this.achieveMap, AchievementCfg.getAchieveCfg(achieveId)?.SysType, achieveId);
    mevent.dispatchFEventWith(UPDATE_CHIEVEN_DATA);
  }

  updateGiftDataGetStatus(giftId: number): void {
    take(this.giftMap, AchievementCfg.getAchieveGiftCfg(giftId)?.SysType, giftId);
    mevent.dispatchFEventWith(UPDATE_GIFT_DATA);
  }

  /** Something of that system waits to be claimed. */
  achieventDot(sysType: number): boolean {
    return [this.achieveMap, this.giftMap].some(all =>
      [...(all.get(sysType)?.values() ?? [])].some(({ status }) => status === WAIT_GET),
    );
  }
}

const byId = (records: AchievementRecord[]) => new Map(records.map(record => [record.id, record]));

/** Reached, but no more to be claimed: it has been. */
function newRecord(id: number, count = 0, totalProgress: number, canPick: readonly number[] = []): AchievementRecord {
  if (!count || count < totalProgress) return { id, progress: count, totalProgress, status: NOT_GET };
  return { id, progress: totalProgress, totalProgress, status: canPick.includes(id) ? WAIT_GET : ALREADY_GET };
}

function advance(record: AchievementRecord, progress: number, canPick: readonly number[]): void {
  record.progress = Math.min(progress, record.totalProgress);
  if (progress >= record.totalProgress && canPick.includes(record.id)) record.status = WAIT_GET;
}

function take(records: Records, sysType: number | undefined, id: number): void {
  const record = sysType === undefined ? undefined : records.get(sysType)?.get(id);
  if (record) record.status = ALREADY_GET;
}
