import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { ActivityCfg } from './ActivityCfg';
import { mactivityConst } from './ActivityConst';
import { ActivityLogic } from './ActivityLogic';

const { ACTIVITY_1801 } = mactivityConst.ACTIVITY_TYPE;
/** In the player's own store: when the winners were last asked for. */
const TOP3_NOT_OPEN_AGAIN = 'TOP3_NOT_OPEN_AGAIN';

/** Races up the leaderboards in a server's first days. */
@fSingle
@fClass('ActSpurtLogic')
export class ActSpurtLogic extends FSingleBase {
  static override get instance(): ActSpurtLogic {
    return this.single();
  }

  /** Once a day, while a race's winners are still talked of. */
  showTop3(): void {
    const store = muser.myData.localStorage;
    if (!mtime.isDiffDayNow(Number(store?.getItem(TOP3_NOT_OPEN_AGAIN) ?? 0))) return;
    store?.setItem(TOP3_NOT_OPEN_AGAIN, mtime.getTime());
    const day = DayDataUpLogic.instance.getServerStartDay();
    const activity = ActivityLogic.instance.getActivityInfoByBusinessId(ACTIVITY_1801);
    const sprintId = this.getTop3SpurtId(day);
    if (day > (ActivityCfg.getActivityCfg(ACTIVITY_1801, 1)?.ActivityDay ?? 0) || !activity || !sprintId) return;
    GameProxy.sendMessage(PacketID.WS_MSG_ACTIVITY_SPRINT_TOP3, { actId: activity.id, sprintId });
  }

  /** From a race's last day on; of several, the latest. */
  private getTop3SpurtId(day: number): number | undefined {
    const isShown = ({ OpenDay, SprintDays, ShowDays }: { OpenDay: number; SprintDays: number; ShowDays: number }) =>
      OpenDay + SprintDays - 1 <= day && day <= OpenDay + SprintDays + ShowDays - 1;
    return ActivityCfg.getSpurtRank().findLast(isShown)?.SprintID;
  }
}
