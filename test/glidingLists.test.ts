/*
 * Flings a list with the finger, lets news for it arrive while it is still moving, and checks that
 * it keeps moving. Three cases cause the news on the server, the other two by a request from the
 * client.
 */
import { expect, test } from 'vitest';
import { speak } from '#server/base/chat';
import { guildOf } from '#server/base/guilds';
import { sendMail } from '#server/base/mail';
import { noteDonation } from '#server/features/junto/growth';
import { ChatChannel } from '#src/game/features/chat/ChatConst';
import { mauctionProto } from '#src/game/features/auction/AuctionProto';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mrankProto } from '#src/game/features/rank/RankProto';
import type { UiList } from '#src/uikit';
import { PlayedGame } from './playedGame';
import { finger } from './touch';

const talk = ({ server }: PlayedGame) => speak(server.bots[0]!, ChatChannel.Local, '有人吗？');
const write = ({ player }: PlayedGame) => sendMail(player, { sender: '阿盏', title: '在吗', content: '在就回一声。' });
const donate = ({ player, server }: PlayedGame) => noteDonation(server.bots[0]!, guildOf(player)!);

test.each([
  ['AuctionMainModule', 'm_list', () => mauctionProto.auctionUpdateReq({ type: 1 })],
  [
    'SwordMainModule',
    'm_compChildPanel.0.m_listRank',
    () => mrankProto.toRankIdListReq(mrankConst.RANK_ID.SWORD, 1, 24, 1),
  ],
  ['ChatFullUIModule', 'm_localListMsg', talk],
  ['MailModule', 'm_listItem', write],
  ['JuntoDonateModule', 'm_listLog', donate],
])('the list of %s glides on when its news comes', async (screen, path, ask) => {
  const game = await PlayedGame.as('veteran');
  // Thirty lines of chat, mail and donations each, so that these lists are longer than their
  // windows.
  for (let i = 0; i < 30; i++) for (const news of [talk, write, donate]) news(game);
  await game.open(screen, { index: 1 });
  await game.run(1);
  const list = game.find<UiList>(`${screen}.${path}`);
  // Starting halfway leaves room to glide.
  list.scrollPane.posY = list.scrollPane.contentHeight / 2;
  finger.down({ x: 100, y: 650 });
  // Steps of 30, 40 and 50 in equal times: the finger is still speeding up when it lets go.
  for (const y of [680, 720, 770]) {
    finger.move({ x: 100, y });
    await game.run(0.02);
  }
  finger.up();
  ask(game);
  await game.run(0.2);
  // Measured only after the news has had 0.2 seconds to arrive. The finger went down, so gliding
  // on means that posY falls.
  const { posY } = list.scrollPane;
  await game.run(0.3);
  expect(posY - list.scrollPane.posY).toBeGreaterThan(20);
});
