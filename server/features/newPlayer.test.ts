/*
 * Starts one game, enters it as a new player and checks two things: which lobby entries call that
 * player, and that a function becomes unlocked once the server pushes it. Both tests use the
 * single `game` made in beforeAll, so their order counts: the first reads the lobby as it is after
 * entering, and the second pushes a packet that changes what is open. The checks go through client
 * singletons, which is why nothing may be asked before the game has entered. At the end the game
 * is closed.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PlayedGame } from '#test/playedGame';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { ArenaRedLogic } from '#src/game/features/arena/ArenaRedLogic';
import { AuctionLogic } from '#src/game/features/auction/AuctionLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { CrossServerLogic } from '#src/game/features/crossserver/CrossServerLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { KnightRPUtil } from '#src/game/features/knight/KnightRPUtil';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { RecruitLogic } from '#src/game/features/recruit/RecruitLogic';
import { PacketID } from '#src/game/net/PacketID';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { mswordRPUtil } from '#src/game/features/sword/SwordRPUtil';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { TreasureRedDotLogic } from '#src/game/features/treasure/TreasureRedDotLogic';
import { KnightTrialLogic } from '#src/game/features/trial/KnightTrialLogic';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { WelfareLogic } from '#src/game/features/welfare/WelfareLogic';
import { WorldRPUtil } from '#src/game/features/world/WorldRPUtil';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';

let game: PlayedGame;
// The steps build on each other: the game must exist before a player can enter, and the first
// module must be open before the game runs on. The tests read what this run has left behind.
beforeAll(async () => {
  game = await PlayedGame.start();
  await game.enter('newcomer');
  await game.opens('FirstCartoonModule');
  await game.run(1);
});
// Returning the result of close lets vitest wait for it if it is a promise.
afterAll(() => game.close());

/** What calls a player in the lobby. */
const DOTS: Record<string, () => boolean> = {
  // Each entry is a function, not a value, because this table is built when the module loads,
  // before beforeAll has started a game. The order of the keys is also the order of names in the
  // first test's result.
  bag: () => BagLogic.instance.hasRed(),
  heroes: () => KnightRPUtil.checkKnightEntryRP(),
  mail: () => MailLogic.instance.showRed(-1),
  task: () => TaskLogic.instance.showRed(),
  chat: () => ChatLogic.instance.getTotalUnReadMsg().length > 0,
  guild: () => JuntoLogic.instance.checkAllRedPoint(),
  bounty: () => JuntoLogic.instance.checkJuntoOfferRedPoint(),
  world: () => WorldRPUtil.isMainEntryRed(),
  // One pool with something to collect is enough, and `some` stops at the first.
  recruit: () => [1, 2, 3, 4].some(pool => RecruitLogic.instance.integrateAndExchangeRedDot(pool)),
  rank: () => RankLogic.instance.hasRed,
  auction: () => AuctionLogic.instance.showRed(0),
  tower: () => TowerLogic.instance.hasOneTowerRed(),
  trial: () => KnightTrialLogic.instance.checkAllTrialRed(),
  arena: () => ArenaRedLogic.instance.getTicketRed() || ArenaRedLogic.instance.getAttackedRed(),
  crossServer: () => CrossServerLogic.instance.getCrossOpen(),
  stars: () =>
    WujiLogic.instance.getAllChapterRewardRedDot() ||
    WujiLogic.instance.getQuickWinsRedDot() ||
    WujiLogic.instance.getRankRedDot(),
  shop: () => StoreLogic.instance.isRedDot(),
  titleShop: () => StoreLogic.instance.tianjiRedDot(),
  vip: () => VipLogic.instance.cheakRed(),
  offers: () => ActivityLogic.instance.updateBtnShopNumRed(),
  welfare: () => WelfareLogic.instance.checkWelfarePositionRed(),
  treasures: () => TreasureRedDotLogic.instance.hasRootDot(),
  draws: () => [1, 2, 3].some(kind => TreasureRedDotLogic.instance.getDrawRed(kind)),
  sword: () => mswordRPUtil.entryRed(),
  achievements: () => Object.values(AHIEVEMENT_TYPE).some(type => AchievementLogic.instance.achieventDot(type)),
  // This counts as a call as soon as the list has an entry, whatever the entry is.
  hours: () => ActivityLimitLogic.instance.getLobbyActivityLimit().length > 0,
};

test('a new player is called by what is really there', () => {
  // The whole list is compared, so a dot that wrongly lights fails the test just as a missing one
  // does. The filter keeps the key order of DOTS, so a new entry that is lit for a newcomer must
  // be added here at the matching place.
  expect(Object.keys(DOTS).filter(name => DOTS[name]!())).toEqual(['heroes', 'mail', 'vip', 'offers', 'welfare']);
  expect(game.world.faults).toEqual([]);
  expect(game.local.log).toEqual([]);
});

test('a function opens when the server says so', async () => {
  const unlock = UnlockLogic.instance;
  // A function, so that the same three names can be asked before and after the push. The answer
  // keeps the order of this list, which is why TaskMainModule later turns up in the middle.
  const canOpen = () => ['MailModule', 'TaskMainModule', 'MainSceneModule'].filter(name => unlock.isUnlockModule(name));
  expect(canOpen()).toEqual(['MailModule', 'MainSceneModule']);
  await game.run(2); // others may have been said before
  expect(game.data.ToastModule).toMatchObject({ msg: '完成游历1-5解锁' });
  // The packet is pushed from the server's side without a request from the client, to the same
  // name that entered in beforeAll.
  game.local.server.game.players
    .get('newcomer')!
    .push(PacketID.WS_MSG_GUIDE_UPDATE_INFO, { functionInfo: [{ functionId: 2001, status: 0 }] });
  // The client has to run on before it can have handled the packet.
  await game.run(0.2);
  expect(canOpen()).toEqual(['MailModule', 'TaskMainModule', 'MainSceneModule']);
});
