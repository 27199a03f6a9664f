import { SwordCfg } from './SwordCfg';
import { mswordConst } from './SwordConst';
import { SwordLogic } from './SwordLogic';

const { OVER, GETED } = mswordConst.TASK_STATE;

export const mswordRPUtil = {
  hasSignRed(): boolean {
    const sword = SwordLogic.instance;
    return !!sword.swordScenceInfo && !sword.swordScenceInfo.groupId && sword.isSignTime();
  },

  /** A task is done, or all of a kind are and their reward waits. */
  taskRed(): boolean {
    const sword = SwordLogic.instance;
    return Object.values(SwordCfg.getSwordAttemdCfg() ?? {}).some(({ TaskType }) => {
      const states = sword.getTasks(TaskType).map(({ state }) => state);
      return (
        states.includes(OVER) ||
        (states.length > 0 && states.every(state => state === GETED) && !sword.hasAttendanceReward(TaskType))
      );
    });
  },

  entryRed: (): boolean => SwordLogic.instance.isOpen() && (mswordRPUtil.hasSignRed() || mswordRPUtil.taskRed()),
};
