/*
 * Turns a dialogue line into a battle request and reports the outcome to analytics. The event that
 * opened the line supplies the place names of the report and, in a world maze, the difficulty that
 * picks the mission.
 */
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import type { CommonEventOpenData } from '../../CommonEventConst';

const { EVT_FROM_TYPE, EVT_FROM_TYPE_NAME } = mcommonConst;
const { FIGHT_TYPE, FIGHT_TYPE_2_FID, FIGHT_MODE } = mbattleConst;

/** Opens the line-up editor for the fight of a line. `send` runs when the line-up is confirmed, `onLeft` when the screen is left. */
export function startEventFight(
  { fromType = 0, sourceType, mainNode = '', subNode = '' }: CommonEventOpenData,
  line: Row<'affair_dialogue'>,
  send: () => void,
  onLeft: () => void,
): void {
  const maze = fromType === EVT_FROM_TYPE.WORLD_MAZE ? WorldMazeLogic.instance.getMazeDetail(Number(mainNode)) : null;
  const missions = TravelCfg.getAffairMissionCfg(line.DialogueOrder)?.[0]?.MissionID ?? [];
  // Difficulty counts from 1, and a missing one or 0 counts as 1. With missions [501, 502, 503],
  // difficulty 2 gives 502, and 5 falls back to the first, 501. An empty list gives 0.
  const missionId = missions[(maze?.info.difficult || 1) - 1] ?? missions[0] ?? 0;
  const record = {
    battle_type: EVT_FROM_TYPE_NAME[fromType] ?? '',
    stage_chapter: String(mainNode),
    stage_id: String(subNode),
    mission_id: missionId,
  };
  // The result goes only into the report; `onLeft` is not told whether the fight was won.
  const battleEndFunc = (win: boolean) => {
    mthinkUtil.battleFinish({ ...record, result: win ? 'win' : 'lose' });
    onLeft();
  };
  const fightType = FIGHT_TYPE.EVENT;
  BattleLogic.instance.doBattle(
    { fightType, fid: FIGHT_TYPE_2_FID[fightType], fightMode: FIGHT_MODE.EDITOR, subFid: 0, missionId },
    { battleReqFunc: send, battleEndFunc },
    sourceType,
  );
}
