import { type BattleCallbackData, type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE_2_FID } from '#src/game/features/battle/FightConst';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';

export interface LadderFight {
  /** The mode's name in analytics. */
  mode: string;
  /** Of the tower or boss. Each has a line-up of its own. */
  id: number;
  tier: number;
  missionId: number;
  choices: { isAutoNext(id: number): boolean; autoNextChange(id: number, on: boolean): void };
  prepare: Pick<BattlePrepareData, 'fightType' | 'limitFaction' | 'autoFight' | 'nextFunc' | 'hasNext'>;
  callbacks: BattleCallbackData;
  /** The level privilege that unlocks skipping. */
  from?: number;
}

/** Opens the battle screen for a tower's floor or a trial's tier, with auto-next and analytics. */
export function startLadderFight({ mode, id, tier, missionId, choices, prepare, callbacks, from }: LadderFight): void {
  const record = { battle_type: mode, stage_chapter: `${id}`, stage_id: `${tier}`, mission_id: `${missionId}` };
  mthinkUtil.battleStart(record);
  BattleLogic.instance.doBattle(
    {
      ...prepare,
      fid: FIGHT_TYPE_2_FID[prepare.fightType],
      subFid: id,
      fightMode: mbattleConst.FIGHT_MODE.EDITOR,
      missionId,
      selAutoNext: choices.isAutoNext(id),
      showAutoNext: true,
      nextChange: on => choices.autoNextChange(id, on),
    },
    {
      ...callbacks,
      battleEndFunc(win, isBack) {
        callbacks.battleEndFunc?.(win, isBack);
        mthinkUtil.battleFinish({ ...record, result: win ? 'win' : 'lose' });
      },
    },
    from,
  );
}
