// The ways between the guild and the rest of the game.
import { expect, test } from 'vitest';
import { passPrologue, setLevel, setRoadNode } from '#server/base/character';
import { allGuilds, guildOf, joinGuild, leaveGuild, setPost } from '#server/base/guilds';
import { recordOf } from '#server/features/junto/records';
import { grantPacket } from '#server/features/junto/redPackets';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { PacketID as P } from '#src/game/net/PacketID';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { ChatSysItemFullGui } from '#src/gen/gui/Chat';
import type { CompBtnRedItemGui } from '#src/gen/gui/Common';
import type { JuntoMainBtnGui } from '#src/gen/gui/Junto';
import type { LobbyMainUIGui } from '#src/gen/gui/Lobby';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

/**
 * Paths start with the screen and go down by the names of its parts; the tests below extend these
 * three with further parts or a row's index.
 */
const TOWN_BUTTON = 'MainSceneModule.m_bottom.m_btnJunto';
const MAP = 'JuntoMainModule.m_bg';
const CHAT = 'ChatFullUIModule';
const count = (itemId: number) => BagLogic.instance.getItemNumById(itemId);

/**
 * Gathers the handlers of one kind of link from the rows of the guild channel and presses the last
 * one in the list. Rows without a label or without that link add nothing. If no row has it, the
 * call on undefined throws, so a missing link fails the test here.
 */
async function followLink(game: PlayedGame, functionId: number): Promise<void> {
  const rows = game.find<UiList>(`${CHAT}.m_juntoListMsg`).children as ChatSysItemFullGui[];
  const links = rows.flatMap(row => row.m_lblContent.label?.handlers.get(`func_${functionId}`) ?? []);
  links.at(-1)!('');
  await game.run(1);
}

test('a newcomer is kept out until guilds open, then joins from the chat, donates and reads the guild channel', async () => {
  const game = await PlayedGame.as('newcomer', passPrologue);
  const early = await game.join('early', 'newcomer');
  // This second player has neither the road node nor the level that the first one gets below, so
  // the server itself must refuse.
  expect(() => early.send(P.WS_MSG_JUNTO_JOIN, { gangIds: [0] })).toThrow();
  setRoadNode(game.player, 16);
  setLevel(game.player, 12);
  game.player.give([{ itemId: ITEM_ID.SILVER, num: 5000 }]);
  // The node, level and silver were set on the server's player; the client learns of them by
  // logging in again.
  await game.reconnect();
  await game.arrive();

  await game.open(CHAT);
  await game.tap(`${CHAT}.m_btnGang`);
  await game.tap(`${CHAT}.m_joinTip.m_join`);
  expect(JuntoLogic.instance.beInviteList).toHaveLength(2);
  await game.tap('创建帮派');
  game.type('JuntoCreateModule.m_inputName', '小灶');
  await game.tap('挂匾开张');
  // The founding has to stop in the client: no request goes out, and the player is still free to
  // apply below.
  expect(game.sent).not.toContain(P.WS_MSG_JUNTO_CREATE_GANG);
  await game.dismiss('JuntoCreateModule');
  await game.tap('一键申请');
  await game.dismiss('JuntoAnnounCementModule');
  await game.tap(`${MAP}.m_layer2.m_btnGold`);
  await game.tap('捐献');
  expect(count(ITEM_ID.JUNTO_DONATE)).toBeGreaterThan(0);
  await game.dismiss('JuntoDonateModule');
  await game.tap('成就');
  await game.dismiss('AchievementModule', 'JuntoMainModule');
  // The chat was opened before the joining and has not been dismissed since, so it must have taken
  // up the news and dropped its invitation to join by itself.
  expect(game.texts(CHAT).join()).toContain(`${game.player.name}来了`);
  expect(game.find(`${CHAT}.m_joinTip`).onStage).toBe(false);
});

test("the chat's links send a packet, draw from it once, and show its draws", async () => {
  const game = await PlayedGame.as('veteran');
  // Taken before the packet is granted, so the differences below hold whatever handing it out did
  // to the ingots.
  const before = count(ITEM_ID.INGOT);
  grantPacket(game.player, 50, '见者有份');
  await game.open(CHAT);
  await game.tap(`${CHAT}.m_btnGang`);
  await followLink(game, 4038);
  await game.tap('JuntoHallModule.m_list.1');
  game.type('JuntoHandPacketModule.m_mstext', '5');
  await game.tap('撒出去');
  await game.dismiss('JuntoGrabRedModule', 'JuntoHallModule');

  await followLink(game, 4040);
  await game.tap('JuntoGrabRedModule.m_bg');
  await game.dismiss('PropModule');
  await game.run(1);
  // The reward was dismissed once; it must not come back for the same draw.
  expect(game.screens).not.toContain('PropModule');
  await game.dismiss('JuntoRedPacketModule');
  const drawn = count(ITEM_ID.INGOT) - before;
  expect(drawn).toBeGreaterThan(0);

  await game.skip(60);
  await game.run(1);
  await followLink(game, 4041);
  // The packet was handed out in 5 shares. The player took one, so 5/5 means that others have
  // drawn the remaining four.
  expect(game.texts('JuntoRedPacketModule')).toContain('红包数量:5/5');
  // The third link only shows the draws: the ingots stay at the amount drawn before, and no reward
  // appears.
  expect([count(ITEM_ID.INGOT) - before, game.screens.includes('PropModule')]).toEqual([drawn, false]);
});

test("a leaderboard's row leads to its guild, its members, and an application", async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  await game.open('RankMainModule');
  await game.tap('RankMainModule.m_btnJunto');
  await game.tap('RankMainModule.m_listCtx.0');
  const ROW = 'RankSingleListModule.m_listCtx.m_listRank.0';
  await game.tap(ROW);
  // The detail's title must be among the texts of the row that was tapped, which proves that the
  // row opened its own guild and not another.
  expect(game.texts(ROW)).toContain(game.texts('JuntoDetailModule.m_lblTitle')[0]);
  await game.tap('看看成员');
  await game.tap('JuntoMemberListModule.m_listPeople.0');
  await game.dismiss('UserInfoModule', 'JuntoMemberListModule');
  await game.tap('申请加入');
  await game.until('the guild', () => !!JuntoLogic.instance.getMyJuntoInfo());
});

test('the shop sells nothing until it is built, and more with each level', async () => {
  const game = await PlayedGame.as(
    'veteran',
    player => void delete recordOf(player.game, guildOf(player)!).buildings[2],
  );
  const other = await game.join('other');
  // Returns a function, as toThrow needs one to call. The packet goes past the shop's screen, so a
  // refusal comes from the server's own check.
  const buy = (ShopID: number) => () => other.send(P.WS_MSG_STOP_PAY, { ShopID, num: 1 });
  // Counts the goods by way of the map and closes the shop again, so that the map is free for the
  // next step. The map must be open already.
  const shelf = async () => {
    await game.tap(`${MAP}.m_layer1.m_btnStore`);
    const { numItems } = game.find<UiList>('StoreMainModule.m_itemList');
    await game.dismiss('StoreMainModule');
    return numItems;
  };
  expect(buy(301001)).toThrow('不在架上');
  await game.tap(TOWN_BUTTON);
  await game.dismiss('JuntoAnnounCementModule');
  mjuntoProto.toGangUnlockBuildingReq(2);
  await game.dismiss('JuntoBuildUpSuccessModule');
  expect(await shelf()).toBe(2);
  expect(buy(301001)).not.toThrow();
  expect(buy(301003)).toThrow('不在架上');
  mjuntoProto.toGangLvUpBuildingReq(2);
  await game.dismiss('JuntoBuildUpSuccessModule');
  expect(await shelf()).toBe(4);
});

test("the town's dot and packet button follow the membership while the town is shown", async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  const host = await game.join('host');
  const guild = guildOf(host.player)!;
  setPost(guild, host.player.id, 1);
  const town = game.find<LobbyMainUIGui>('MainSceneModule');
  // The dot on the town's guild button, then the packet button of the full screen around the town.
  // Both are read anew at each call.
  const marks = () => [
    town.m_bottom.m_btnJunto.m_redState.selectedPage === 'yes',
    ((town.parent as CompFullUIBase).compRedBtn as CompBtnRedItemGui).m_btn.visible,
  ];
  expect(marks()).toEqual([true, false]); // invitations
  mjuntoProto.joinReq(guild.id);
  await game.run(0.5);
  host.send(P.WS_MSG_JUNTO_PASS_REQ, { playerIds: [game.player.id] });
  await game.run(0.5);
  expect(marks()).toEqual([true, true]);
  host.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: game.player.id });
  await game.run(0.5);
  // Both marks go with the membership, and the invitations from the start do not light the dot
  // again.
  expect(marks()).toEqual([false, false]);
});

test('the guild’s bounty board has a lock and no dot until bounties open to the player', async () => {
  // The guild is picked for having its bounty board built, so the lock can only come from the
  // player. Level 17 is one short: the same board opens at 18.
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 16);
    setLevel(player, 17);
    joinGuild(
      player,
      allGuilds(player.game).find(guild => recordOf(player.game, guild).buildings[BUILD_ID.OFFER])!,
    );
  });
  await game.open('JuntoMainModule');
  await game.run(1);
  const marks = () => {
    const { m_isDefUnlock, m_imgRed } = game.find<JuntoMainBtnGui>(`${MAP}.m_layer2.m_btnBounty`);
    return [m_isDefUnlock.selectedPage, m_imgRed.visible];
  };
  const before = marks();
  setLevel(game.player, 18);
  mjuntoProto.toGangLogInfoReq(); // any request has the server tell what has opened
  await game.run(1);
  expect([before, marks()]).toEqual([
    ['no', false],
    ['yes', true],
  ]);
});
