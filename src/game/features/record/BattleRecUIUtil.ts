import { type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { showAnswer } from '#src/game/shell/showAnswer';
import { playThenIdle } from '#src/game/widgets/motion/playHeading';
import type { FightSC } from '#src/gen/messages';
import type { UiSkeleton } from '#src/uikit';

/** What the battle entry needs to play a finished fight again. */
export const replayOf = (
  fightInfo: FightSC,
  fightType: number = mbattleConst.FIGHT_TYPE.NORMAL,
): BattlePrepareData => ({
  fightType,
  fid: -1,
  subFid: mcommonConst.DEF_SUB_FID,
  fightMode: mbattleConst.FIGHT_MODE.SERVER_PUSH,
  fightInfo,
  missionId: fightInfo.missionId,
  isRecord: true,
});

export const mbattleRecUIUtil = {
  /** For the answer with the statistics of a stored fight. */
  showBattleRecord: (data: OpenData<'BattleRecordModule'>): void =>
    void showAnswer(ModuleName.BattleRecordModule, data),

  /** For the answer with a stored fight. No result follows it; the screen below shows again. */
  showBattleByReplay(fight: FightSC): void {
    if (!GameProxy.instance.isAskerOnTop) return;
    BattleLogic.instance.doBattle(replayOf(fight), { battleResultFunc: () => BattleLogic.instance.disposeBattle() });
  },

  /** The title of a victory, of a fight for points or of a defeat: its entrance, then its loop. */
  playResultTitle(holder: UiSkeleton, win: boolean, isForPoints = false): void {
    const victory = isForPoints ? 'Spine/Win/zhanji_fx' : 'Spine/Win/wansheng_fx';
    const path = win ? victory : 'Spine/Fail/shibai_fx';
    playThenIdle(BundleName.Battle, path, holder, undefined, 'Idle');
  },
};
