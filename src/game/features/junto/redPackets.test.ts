/*
 * Follows red packets from the hall's list through giving, drawing, expiry and refund, on the
 * screens and on the server. Most tests tap their way to a packet and then compare the change in
 * the client's bag with what the screens and the server report. Some set the server's or the
 * client's state directly, to reach a daily limit or an expiry without playing up to it. The
 * shares are random, so the checks rest on sums, the highest share and measured differences rather
 * than on fixed amounts.
 */
import { expect, test } from 'vitest';
import { allGuilds, foundGuild, joinGuild } from '#server/base/guilds';
import { mailbox } from '#server/features/mail';
import { drawn, makePacket, redPackets, takeShare } from '#server/features/junto/redPackets';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { PacketID as P } from '#src/game/net/PacketID';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { CompBtnRedItemGui } from '#src/gen/gui/Common';
import type { JuntoHallItemGui } from '#src/gen/gui/Junto';
import type { UiInput } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const HOUR = 3600;
const ingots = () => BagLogic.instance.getItemNumById(ITEM_ID.INGOT);
const sum = (numbers: number[]) => numbers.reduce((all, one) => all + one, 0);

test('a given packet is sent, drawn from once by each, and its shares add up', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const before = ingots();
  await game.open('JuntoHallModule', { isMy: true });
  // A little under eight hours remain at the start; once they are over, a given packet sends
  // itself, as a later test shows.
  expect(game.texts('JuntoHallModule.m_list.0').at(-1)).toMatch(/^07:59:\d\d$/);
  await game.tap('JuntoHallModule.m_list.0');
  const shares = game.find<UiInput>('JuntoHandPacketModule.m_mstext');
  // Too many becomes the upper limit of 30, a fraction is cut off, and text that is no number
  // falls back to 5.
  for (const [typed, corrected] of [
    ['31', '30'],
    ['7.9', '7'],
    ['几', '5'],
  ] as const) {
    shares.edit(typed);
    expect(shares.text).toBe(corrected);
  }
  // The count stands at 5, its lower limit, so this tap changes nothing and the next one makes it
  // 6. Without the limit the two taps would cancel out and leave 5.
  await game.tap('JuntoHandPacketModule.m_cut');
  await game.tap('JuntoHandPacketModule.m_add');
  await game.tap('撒出去');
  await game.tap('JuntoGrabRedModule.m_bg');
  await game.shown('PropModule');
  const mine = ingots() - before;
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: ITEM_ID.INGOT, num: mine }] });
  expect(game.texts('JuntoRedPacketModule')).toContain('红包数量:1/6');
  await game.dismiss('PropModule');
  await game.run(30); // bots draw, and leave the other player a share
  expect(game.texts('JuntoRedPacketModule')).toContain('红包数量:5/6');
  const { redId } = JuntoLogic.instance.redPackets.sortRedPacketdata(true)[0]!;
  const { info, drawNum } = other.ask(P.WS_MSG_JUNTO_DRAWREDPACKET, { redId });
  const amounts = info.drawInfos.map(draw => draw.drawNum);
  expect([amounts.length, sum(amounts), amounts[0], amounts[5]]).toEqual([6, 200, mine, drawNum]);
  // Exactly one draw may be marked as best, even if two should share the highest amount.
  expect(info.drawInfos.filter(({ best }) => best).map(draw => draw.drawNum)).toEqual([Math.max(...amounts)]);
  // Drawing again is not an error: the answer comes, but its state is 0.
  expect(other.ask(P.WS_MSG_JUNTO_DRAWREDPACKET, { redId }).state).toBe(0);
  expect(() => other.ask(P.WS_MSG_JUNTO_POSTPACKET, { redId, num: 5 })).toThrow('已经发出去了');
  // Once in another guild, the player can no longer reach the packet.
  joinGuild(other.player, allGuilds(game.server)[1]!);
  expect(() => other.ask(P.WS_MSG_JUNTO_GETREDPACKET, { redId })).toThrow('不在了');

  // The tight cases come first: 30 for 30 people leaves exactly 1 each, and 31 leaves a single one
  // to spare. No share may fall below 1, and the last must use up the rest.
  for (const [amount, shareCount] of [
    [30, 30],
    [31, 30],
    [1200, 5],
  ] as const) {
    const packet = Object.assign(makePacket(game.player, amount, ''), { shares: shareCount });
    const drawn = game.server.bots.slice(0, shareCount).map(bot => takeShare(bot, packet));
    expect([sum(drawn), Math.min(...drawn) >= 1]).toEqual([amount, true]);
  }
});

test('a share that comes after the player has gone on is told all the same', async () => {
  const game = await PlayedGame.as('veteran');
  const before = ingots();
  await game.open('JuntoHallModule', { isMy: true });
  await game.tap('JuntoHallModule.m_list.0');
  await game.tap('撒出去');
  game.server.trouble.late = 1;
  // Runs only 0.1 seconds of the one-second delay, so the bag is opened before the share arrives.
  // The reward must still be shown, but the packet's own screen must not push itself in front.
  await game.tap('JuntoGrabRedModule.m_bg', 0.1);
  await game.open('BagMainModule');
  await game.shown('PropModule');
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: ITEM_ID.INGOT, num: ingots() - before }] });
  expect(game.screens).not.toContain('JuntoRedPacketModule');
});

test('each row of the hall opens its packet without drawing; a row expires by the clock', async () => {
  const game = await PlayedGame.as('veteran');
  const before = ingots();
  await game.open('JuntoHallModule');
  // Row 0 is left out because it can still be drawn; these three only open to be read.
  for (const [row, text] of [
    [1, '猫找到了。'],
    [2, '欠的饭钱，一起还了。'],
    [3, '昨天的，凉了。'],
  ] as const) {
    await game.tap(`JuntoHallModule.m_list.${row}`);
    expect(game.texts('JuntoRedPacketModule')).toContain(text);
    mmodule.hideModule('JuntoRedPacketModule');
    await game.run(0.5);
  }
  expect([ingots(), game.wanted.includes('PropModule')]).toEqual([before, false]);

  // Moves the expiry on the client to 3000 milliseconds from now, so the four seconds run below
  // pass it.
  JuntoLogic.instance.redPackets.getScreenRedPack[0]!.overdueTime = game.server.clock.now() + 3000;
  await game.tap('JuntoHallModule.m_bp');
  const stamp = () => game.find<JuntoHallItemGui>('JuntoHallModule.m_list.0').m_isxn.selectedPage;
  expect(stamp()).toBe('hide');
  await game.run(4);
  expect(stamp()).toBe('3');
});

test("the town's button offers the open packet and goes with it", async () => {
  const game = await PlayedGame.as('veteran');
  // Looked up anew at each call, since the button belongs to the parent of the town's screen and
  // its visibility changes.
  const button = () => ((game.find('MainSceneModule').parent as CompFullUIBase).compRedBtn as CompBtnRedItemGui).m_btn;
  await game.tap(button());
  await game.tap('JuntoGrabRedModule.m_bg');
  expect(game.texts('JuntoRedPacketModule')).toContain('红包数量:6/6');
  expect([button().visible, JuntoLogic.instance.redPackets.drawCount]).toEqual([false, 1]);
});

test('a paid packet costs its amount, and what nobody draws comes back; a given one sends itself', async () => {
  // A guild of one: nobody else can draw, so the whole amount must come back.
  const game = await PlayedGame.as('veteran', player => void foundGuild(player, '一个人', 1));
  const before = ingots();
  await game.open('JuntoHallModule');
  mjuntoProto.toFitRedPacketReq();
  await game.tap('JuntoHandPacketModule.m_list.1');
  const amount = Number(game.texts('JuntoHandPacketModule.m_num')[0]);
  await game.tap('撒出去');
  expect(ingots()).toBe(before - amount);
  expect(JuntoLogic.instance.redPackets.getScreenRedPack).toMatchObject([
    { rewardNum: amount, desc: '都有，别挤。', mine: 1 },
  ]);
  mjuntoProto.toDrivingPacketReq({ quota: 7, num: 5, desc: '' });
  await game.until('the refusal', () => game.toasts.includes('没有这么大的红包'));

  // After eight hours the given packet has gone out by itself and joins the paid one.
  await game.skip(8 * HOUR);
  expect(JuntoLogic.instance.redPackets.getScreenRedPack).toHaveLength(2);
  await game.skip(25 * HOUR);
  // Both packets have expired, but a single letter comes, for the paid one; the given one cost
  // nothing and returns nothing.
  const refunds = mailbox.of(game.player).letters.filter(({ title }) => title === '红包退回');
  expect(refunds.map(({ goods }) => goods)).toEqual([[{ itemId: ITEM_ID.INGOT, num: amount }]]);
  await game.skip(25 * HOUR);
  expect(redPackets.of(game.server).all.filter(({ ownerId }) => ownerId === game.player.id)).toEqual([]);
});

test('past the daily limit an open packet lights nothing, and a tap only shows who drew', async () => {
  const game = await PlayedGame.as('veteran');
  const { redPackets: store } = JuntoLogic.instance;
  const first = () => game.find<JuntoHallItemGui>('JuntoHallModule.m_list.0').m_title.selectedPage;
  await game.open('JuntoHallModule');
  const seen = [store.checkRedPacketPoint(2), first()];
  // Sets the player's draws to the daily limit on the server; the request after it fetches the new
  // count for the client.
  drawn.of(game.player).drawCount = 20;
  mjuntoProto.toPlayerPacketReq();
  await game.run(0.5);
  expect([...seen, store.checkRedPacketPoint(2), first()]).toEqual([true, 'qiang', false, 'cha']);
  await game.tap('JuntoHallModule.m_list.0');
  // Still five of six, so the tap has taken no share.
  expect(game.texts('JuntoRedPacketModule')).toContain('红包数量:5/6');
  await game.dismiss('JuntoRedPacketModule');
  mjuntoProto.toGetPacketNumReq(store.getScreenRedPack[0]!.redId); // a link in the chat
  await game.run(0.5);
  expect(game.texts('JuntoRedPacketModule')).toContain('红包数量:5/6');
  await game.dismiss('JuntoRedPacketModule');

  await game.tap('我的红包');
  await game.tap('JuntoHallModule.m_list.0');
  await game.tap('撒出去');
  expect(store.getScreenRedPack).toHaveLength(2);
  // Past the limit, sending one's own packet leads back to the hall instead of offering it to be
  // drawn.
  expect(game.screens.at(-1)).toBe('JuntoHallModule');
});
