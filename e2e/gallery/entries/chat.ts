/*
 * Builds the gallery entries for the chat window and the chat strip of the main scene. Steps
 * choose the channel or open the input panel, and play functions then type, share or flood it with
 * messages. Messages are spoken on the server side, by the player or by bots, and reach the screen
 * from there.
 */
import { announce, speak } from '#server/base/chat';
import { leaveGuild } from '#server/base/guilds';
import type { Player } from '#server/core/Player';
import { ChatChannel } from '#src/game/features/chat/ChatConst';
import type { ServedGame } from '#test/ServedGame';
import { LONGEST_NAME, picture } from '../GalleryEntry';

const CHAT = 'ChatFullUIModule';
const INPUT = `${CHAT}.m_input`;
const PANEL = [CHAT, `${INPUT}.m_btnOpen`];
const { World, Gang, Local } = ChatChannel;

/**
 * Expects the input panel to be open already, which the PANEL steps of its entry see to. The text
 * is typed first and the item added after it, so both go out in one message.
 */
async function shareItem(game: ServedGame): Promise<void> {
  game.type(`${INPUT}.m_inputMsg`, '刚捡的，谁丢了 ');
  await game.tap('物品');
  await game.run(1);
  await game.tap(`${INPUT}.m_itemList.m_list_ItemInfo.1`);
  await game.tap('发送');
}

/**
 * The name is set before speaking so that the messages go with the longest name. The size tag in
 * the text shows how markup typed by a player is displayed.
 */
function longest(player: Player): void {
  player.data.name = LONGEST_NAME;
  speak(player, Gang, '<size=90>[寒铁剑]</size>今天的会饮谁也不许迟到，迟到的洗碗，洗到明年 $11');
  speak(player, Gang, '$30');
}

/**
 * Drags the list 400 down to move it off its newest line before the flood, so that the new
 * messages count as unread. Of the 120 messages, those at 0, 10, 20 and so on go to Local, making
 * 12 there and 108 to World.
 */
async function flood(game: ServedGame): Promise<void> {
  for (const bot of game.server.bots.slice(0, 4)) speak(bot, Local, '今天的茶不错 $20');
  await game.run(1);
  await game.drag({ x: 680, y: 400 }, { x: 680, y: 800 });
  for (let i = 0; i < 120; i++) speak(game.server.bots[3]!, i % 10 ? World : Local, '有人吗？');
}

export const entries = [
  picture('ChatFullUIModule', { steps: PANEL, play: shareItem }),
  picture('ChatFullUIModule tall', { tall: true, steps: [CHAT, '跨服'] }),
  picture('ChatFullUIModule system', { steps: [CHAT, '系统'] }),
  picture('ChatFullUIModule guild', { arrange: longest, steps: [CHAT, `${CHAT}.m_btnGang`] }),
  picture('ChatFullUIModule no guild', { arrange: leaveGuild, steps: [CHAT, `${CHAT}.m_btnGang`] }),
  picture('ChatFullUIModule unread', { steps: [CHAT], play: flood }),
  picture('ChatFullUIModule emojis', { steps: PANEL }),
  picture('ChatFullUIModule heroes', { steps: [...PANEL, `${INPUT}.m_btnKnight`] }),
  picture('ChatFullUIModule items', { steps: [...PANEL, '物品'], tall: true }),
  picture('MainSceneModule chat strip', {
    play: game => announce(game.server, 1101, { values: [game.server.bots[0]!.name, 40], marquee: true }),
    wait: 3,
  }),
  picture('MainSceneModule chat hint', { play: game => game.tap('MainSceneModule.1.m_compWin.m_listChat'), wait: 1.2 }),
];
