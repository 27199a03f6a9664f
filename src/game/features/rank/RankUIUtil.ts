/*
 * Opens the screen of a board and turns a score into the text shown for it. The tower and trial
 * openers translate their id into a board and go through `showRankByRankId`, so the unlock check
 * applies to them too.
 */
import { mlang, mmodule, mstring } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mknightTrialUtil } from '#src/game/features/trial/KnightTrialUtil';
import { RankCfg } from './RankCfg';
import { mrankConst, TOWER_BOARDS } from './RankConst';

const FIRST_TOWER = 100801;

export const mrankUIUtil = {
  /** A locked board tells what opens it instead. */
  showRankByRankId(rankId: number, noPreNext = false): void {
    const row = RankCfg.getRankCfgById(rankId);
    if (row && UnlockLogic.instance.isUnlockByCfg(row, true))
      mmodule.showGuiModule(ModuleName.RankSingleListModule, { rankId, noPreNext });
  },

  showRankByTowerId(towerId: number): void {
    // Tower ids follow the order of `TOWER_BOARDS`: 100801 gives index 0, the main tower, and
    // 100803 gives index 2. An id outside the range finds no board and opens nothing.
    const rankId = TOWER_BOARDS[towerId - FIRST_TOWER];
    if (rankId) mrankUIUtil.showRankByRankId(rankId, true);
  },

  showRankByKnightTrailId(trialId: number): void {
    const rankId = mknightTrialUtil.TRIALID_2_RANKID[trialId];
    if (rankId) mrankUIUtil.showRankByRankId(rankId, true);
  },

  getDescByRankId(rankId: number, score: number): string {
    const key = mrankConst.RANK_TXT_DESC[rankId];
    // A board without a text key shows its score as a plain formatted number.
    if (!key) return mstring.numFormat(score);
    if (key === 'STARS') return '';
    const text = mlang.text(mrankConst.LANG_KEY)[key];
    if (key !== 'TRAVEL_NODE') return mstring.replaceString(text, score);
    // Node 0 would be read as the player's own position.
    if (!score) return '';
    const { section = 0, travelIndex } = TravelLogic.instance.getTravelProgress(score);
    return mstring.replaceString(text, section, travelIndex);
  },
};
