/*
 * Answers for buttons of the lobby whether a red dot is due, one function without arguments for
 * each. The functions keep no state: a call reads the logic instances at that moment, so a caller
 * has to ask again when the data has changed. Several of them also count an achievement of their
 * own system through `hasAchieved`. The `satisfies` at the end makes the compiler demand a boolean
 * from each entry while the exact keys stay known to callers.
 */
import { machievementConst } from '../achievement/AchievementConst';
import { AchievementLogic } from '../achievement/AchievementLogic';
import { ArenaRedNode } from '../arena/ArenaConst';
import { ArenaRedLogic } from '../arena/ArenaRedLogic';
import { AuctionLogic } from '../auction/AuctionLogic';
import { mauctionConst } from '../auction/AuctionConst';
import { CloudSpaceLogic } from '../cloudspace/CloudSpaceLogic';
import { ITEM_ID } from '../config/ItemId';
import { ModuleName } from '../config/ModuleName';
import { mfunctionUnlockConst } from '../guide/FunctionUnlockConst';
import { mguideConst } from '../guide/GuideConst';
import { UnlockLogic } from '../guide/UnlockLogic';
import { KnightRPUtil } from '../knight/KnightRPUtil';
import { mmailConst } from '../mail/MailConst';
import { MailLogic } from '../mail/MailLogic';
import { mrecruitConst } from '../recruit/RecruitConst';
import { RecruitLogic } from '../recruit/RecruitLogic';
import { mswordRPUtil } from '../sword/SwordRPUtil';
import { TowerLogic } from '../tower/TowerLogic';
import { mtravelConst } from '../travel/TravelConst';
import { TravelLogic } from '../travel/TravelLogic';
import { TreasureRedDotLogic } from '../treasure/TreasureRedDotLogic';
import { KnightTrialLogic } from '../trial/KnightTrialLogic';
import { WujiLogic } from '../wuji/WujiLogic';

const { RECRUIT_XS, RECRUIT_MX, RECRUIT_XK, RECRUIT_JHL } = mrecruitConst.RECRUIT_TYPE;
const { TRAVEL, COME, WUJI, KNIGHT, ARENA, KNIGHT_TRIAL, TOWER, TREASURE_EQUIP } = machievementConst.AHIEVEMENT_TYPE;
const TREASURE_POOLS = [1, 2, 3];

const hasAchieved = (system: number): boolean => AchievementLogic.instance.achieventDot(system);

/** Whether something waits behind a button of the lobby. What has not arrived yet calls nobody. */
export const lobbyRedDots = {
  mail: () => MailLogic.instance.showRed(mmailConst.MAIL_MOLD.ALL),
  auction: () => AuctionLogic.instance.showRed(mauctionConst.AUCTION_TYPE.AUCTION_BP),
  // `some` stops at the first pool with a dot, so pools 2 and 3 are not asked once pool 1 says
  // yes.
  treasureDraw: () => TREASURE_POOLS.some(pool => TreasureRedDotLogic.instance.getDrawRed(pool, true)),

  /** Ten draws are paid in tickets, or a score is full. */
  recruit: () =>
    [RECRUIT_XS, RECRUIT_MX, RECRUIT_XK, RECRUIT_JHL].some(pool => {
      const { ten } = RecruitLogic.instance.getRecruitData(pool);
      // With a `consumeNum` of 10, 9 tickets give no dot and 10 do. Where ten draws cost ingots,
      // the amount owned doesn't count and only the score can light the dot.
      return (ten.itemId !== ITEM_ID.INGOT && ten.num >= ten.consumeNum) || RecruitLogic.instance.integrateAndExchangeRedDot(pool);
    }),

  travel() {
    const info = TravelLogic.instance.hangUpInfo;
    // Without hang-up data the answer is no, even where an achievement of TRAVEL or COME is
    // waiting.
    if (!info) return false;
    // A missing entry 1 counts as holding 0 items.
    const isFull = (info.HangUpList[1]?.itemList.length ?? 0) >= mtravelConst.PROP_MAX;
    const isQuickFree = info.freeNumber > 0 && UnlockLogic.instance.isUnlockByFunctionId(mguideConst.GUIDE_UNLOCK_ID.UNLOCK_ID_4006);
    return isFull || isQuickFree || hasAchieved(TRAVEL) || hasAchieved(COME);
  },

  cloudSpace() {
    const all = CloudSpaceLogic.instance.cloudSpaceAllData;
    // All four conditions must hold: one role in `roleList` is enough to put the dot out, whatever
    // `quickFight` says.
    return !!all && !all.roleList.length && all.quickFight === 1 && UnlockLogic.instance.isUnlockByFunctionId(mfunctionUnlockConst.FUNC_ID.CLOUD_SAPCE);
  },

  wuji() {
    const logic = WujiLogic.instance;
    // The lock is asked first, so rewards, wins and ranks light nothing while the module is
    // closed.
    if (!UnlockLogic.instance.isUnlockModule(ModuleName.WujiMainModule, false)) return false;
    return logic.getAllChapterRewardRedDot() || hasAchieved(WUJI) || logic.getQuickWinsRedDot() || logic.getRankRedDot();
  },

  knight: () => hasAchieved(KNIGHT) || KnightRPUtil.checkKnightEntryRP(),
  // Checked from left to right up to the first yes, so the later calls may not run at all.
  arena: () => ArenaRedLogic.instance.getTicketRed() || mswordRPUtil.entryRed() || ArenaRedLogic.instance.getAttackedRed(ArenaRedNode.Lobby) || hasAchieved(ARENA),
  knightTrial: () => KnightTrialLogic.instance.checkAllTrialRed() || hasAchieved(KNIGHT_TRIAL),
  tower: () => TowerLogic.instance.hasOneTowerRed() || hasAchieved(TOWER),
  treasure: () => TreasureRedDotLogic.instance.hasRootDot() || hasAchieved(TREASURE_EQUIP),
} satisfies Record<string, () => boolean>;
