/*
 * Tells for each lobby button whether its red dot is lit. The entries take no arguments and ask
 * the logic singletons afresh at each call, so nothing is cached here and the caller decides when
 * to ask again. Several join a feature's own checks with the achievement dot of the same system.
 * Others first weigh locks or data that may be missing, and end early without a dot.
 */
import { machievementConst } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { ArenaRedNode } from '#src/game/features/arena/ArenaConst';
import { ArenaRedLogic } from '#src/game/features/arena/ArenaRedLogic';
import { AuctionLogic } from '#src/game/features/auction/AuctionLogic';
import { mauctionConst } from '#src/game/features/auction/AuctionConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mguideConst } from '#src/game/features/guide/GuideConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { KnightRPUtil } from '#src/game/features/knight/KnightRPUtil';
import { mmailConst } from '#src/game/features/mail/MailConst';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { lockText } from '#src/game/features/recruit/lockText';
import { RecruitLogic } from '#src/game/features/recruit/RecruitLogic';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { mswordRPUtil } from '#src/game/features/sword/SwordRPUtil';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { TreasureRedDotLogic } from '#src/game/features/treasure/TreasureRedDotLogic';
import { KnightTrialLogic } from '#src/game/features/trial/KnightTrialLogic';
import { WorldResInstanceLogic } from '#src/game/features/world/WorldResInstanceLogic';
import { WorldRPUtil } from '#src/game/features/world/WorldRPUtil';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';

const { RECRUIT_XS, RECRUIT_MX, RECRUIT_XK, RECRUIT_JHL } = mrecruitConst.RECRUIT_TYPE;
const { TRAVEL, COME, WUJI, KNIGHT, ARENA, KNIGHT_TRIAL, TOWER, TREASURE_EQUIP } = machievementConst.AHIEVEMENT_TYPE;
const TREASURE_POOLS = [1, 2, 3];

/**
 * Each caller passes its own achievement type; travel asks for two, since both belong to its
 * button.
 */
const hasAchieved = (system: number): boolean => AchievementLogic.instance.achieventDot(system);

/** The red dot of each lobby button. Data that has not arrived yet gives no dot. */
export const lobbyRedDots = {
  mail: () => MailLogic.instance.showRed(mmailConst.MAIL_MOLD.ALL),
  auction: () => AuctionLogic.instance.showRed(mauctionConst.AUCTION_TYPE.AUCTION_BP),
  bag: () => BagLogic.instance.hasRed(),
  // `hasRed` is read as a property, so the arrow function matters: storing the value itself would
  // freeze it at the moment this object is built.
  boards: () => RankLogic.instance.hasRed,
  bounties: () => JuntoLogic.instance.checkJuntoOfferRedPoint(),
  // A waiting invitation lights the dot by itself, even when the other check finds nothing.
  guild: () => JuntoLogic.instance.checkAllRedPoint() || JuntoLogic.instance.beInviteList.length > 0,
  resources: () => WorldResInstanceLogic.instance.getEventCount() > 0,
  shop: () => StoreLogic.instance.isRedDot(),
  tasks: () => TaskLogic.instance.showRed(),
  titleShop: () => StoreLogic.instance.tianjiRedDot(),
  world: () => WorldRPUtil.isMainEntryRed(),
  treasureDraw: () => TREASURE_POOLS.some(pool => TreasureRedDotLogic.instance.getDrawRed(pool, true)),

  /** Ten draws are paid in tickets, or a score is full. */
  recruit: () =>
    [RECRUIT_XS, RECRUIT_MX, RECRUIT_XK, RECRUIT_JHL].some(pool => {
      // Any lock text means that the pool is still closed. It is skipped before its data is read,
      // so tickets already held for it light nothing.
      if (lockText(pool)) return false;
      const { ten } = RecruitLogic.instance.getRecruitData(pool);
      // Ingots don't count, however many there are. At a price of 10 tickets, 10 in hand light the
      // dot and 9 don't; at a price in ingots only the score can light it.
      return (
        (ten.itemId !== ITEM_ID.INGOT && ten.num >= ten.consumeNum) ||
        RecruitLogic.instance.integrateAndExchangeRedDot(pool)
      );
    }),

  // Missing info ends the check at once, so even an achievement shows no dot until the idle income
  // has arrived.
  travel() {
    const info = TravelLogic.instance.hangUpInfo;
    if (!info) return false;
    // Counts the entries of the list, not the amounts in them. A missing list counts as 0 entries.
    const isFull = (info.HangUpList[1]?.itemList.length ?? 0) >= mtravelConst.PROP_MAX;
    // A free quick run counts only once its function is unlocked, or the dot would point to
    // something that the player can't use yet.
    const isQuickFree =
      info.freeNumber > 0 && UnlockLogic.instance.isUnlockByFunctionId(mguideConst.GUIDE_UNLOCK_ID.UNLOCK_ID_4006);
    return isFull || isQuickFree || hasAchieved(TRAVEL) || hasAchieved(COME);
  },

  // All the conditions must hold together: the data is there, no role is in the list, `quickFight`
  // is exactly 1 and the function is unlocked. A single role in the list keeps the dot out
  // whatever the rest says.
  cloudSpace() {
    const all = CloudSpaceLogic.instance.cloudSpaceAllData;
    return (
      !!all &&
      !all.roleList.length &&
      all.quickFight === 1 &&
      UnlockLogic.instance.isUnlockByFunctionId(mfunctionUnlockConst.FUNC_ID.CLOUD_SAPCE)
    );
  },

  wuji() {
    const logic = WujiLogic.instance;
    // The lock outranks everything below it: rewards, achievements and rank are not even asked for
    // while the module is closed.
    if (!UnlockLogic.instance.isUnlockModule(ModuleName.WujiMainModule, false)) return false;
    return (
      logic.getAllChapterRewardRedDot() || hasAchieved(WUJI) || logic.getQuickWinsRedDot() || logic.getRankRedDot()
    );
  },

  knight: () => hasAchieved(KNIGHT) || KnightRPUtil.checkKnightEntryRP(),
  // The sword entry has no key of its own here, so its dot shows on the arena button along with
  // the arena's tickets, attacks and achievements.
  arena: () =>
    ArenaRedLogic.instance.getTicketRed() ||
    mswordRPUtil.entryRed() ||
    ArenaRedLogic.instance.getAttackedRed(ArenaRedNode.Lobby) ||
    hasAchieved(ARENA),
  knightTrial: () => KnightTrialLogic.instance.checkAllTrialRed() || hasAchieved(KNIGHT_TRIAL),
  tower: () => TowerLogic.instance.hasOneTowerRed() || hasAchieved(TOWER),
  treasure: () => TreasureRedDotLogic.instance.hasRootDot() || hasAchieved(TREASURE_EQUIP),
} satisfies Record<string, () => boolean>;
