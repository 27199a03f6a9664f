// Checks what players say and share. A share is rebuilt from what the player owns, never passed on as sent.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ChatChannel, ShareMsgType } from '#src/game/features/chat/ChatConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ChatShareInfo } from '#src/gen/messages';
import { heroCardOf } from '../base/cards';
import { announce, type Share, speak } from '../base/chat';
import { allGuilds, guildOf, membersOf } from '../base/guilds';
import { heroesOf } from '../base/heroes';
import { stacksOf } from '../base/stacks';
import { requireWriting, writtenText } from '../base/written';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { recruitment } from './recruit/recruit';

/**
 * Handles one published chat line and fills a new world with bot chatter. A request first passes
 * the checks on channel, writing right, guild and content, then its text is checked, its share
 * rebuilt by type, and the speaking interval applied before `speak` sends it. The order matters,
 * because sharing a ten-draw uses it up. The one state kept here is the time of the player's last
 * line on each of two clocks. `world` skips these checks and calls `announce` and `speak`
 * directly.
 */
const { World, Gang, Local } = ChatChannel;
/** Milliseconds by which two lines may arrive closer together than they were sent. */
const JITTER = 1000;

/** When the player last spoke. */
const spoke = new PlayerState('chat', () => ({ world: 0, guild: 0 }));

/**
 * A plain number array, the same shape that `heroBytes` returns, so every kind of share carries
 * its data alike.
 */
const jsonBytes = (value: object): number[] => [...new TextEncoder().encode(JSON.stringify(value))];

/**
 * Spreading the parsed value turns `null` or a bare number into an empty object, so a later read
 * of `cfgId` or `str` gives undefined instead of throwing.
 */
function readPayload(data: Uint8Array): Record<string, unknown> {
  try {
    return { ...(JSON.parse(new TextDecoder().decode(data)) as object) };
  } catch {
    return refuse('这样东西没法分享');
  }
}

const heroBytes = (player: Player, roleId: number): number[] => [
  ...player.game.protocol.encode('LookPlayerRoleSC', heroCardOf(player, roleId)),
];

/** The request names no stack: of several pieces of equipment the strongest is shown. */
function itemBytes(player: Player, cfgId: unknown): number[] {
  // Strict equality on an untyped value: an id sent as a string matches no stack and ends in the
  // refusal below.
  const stacks = stacksOf(player).filter(({ itemId }) => itemId === cfgId);
  // `filter` has made a new array, so sorting in place leaves the player's own order alone. A
  // stack without `fight` counts as 0.
  stacks.sort((a, b) => Number(b.extData?.fight ?? 0) - Number(a.extData?.fight ?? 0));
  const { extData } = stacks[0] ?? refuse('行囊里没有这件东西');
  // An item without `extData` leaves `piece` undefined, which spreads to nothing, so its share
  // holds `cfgId` alone.
  const piece = extData && { fight: Number(extData.fight), lv: Number(extData.slv), star: Number(extData.star) };
  return jsonBytes({ cfgId, ...piece });
}

/** The last ten-draw, once. */
function recruitBytes(player: Player, { str }: Record<string, unknown>): number[] {
  const own = recruitment.of(player);
  const draw = own.unshared;
  // `str` goes out to other players, so it must equal a `HyperlinkCon` text of the table exactly.
  if (!draw || !tables.rows('share_message').some(row => row.HyperlinkCon === str)) return refuse('这次招募没法分享');
  // Cleared only after both checks, so a refused attempt keeps the draw. The caller skips the
  // interval for this type, so `takeTurn` cannot refuse once the draw is gone.
  own.unshared = null;
  return jsonBytes({ str, ...draw });
}

function checkedShare(player: Player, { startIdx, len, type, data }: ChatShareInfo): Share {
  const payload = readPayload(data);
  if (type === ShareMsgType.Item) return { startIdx, len, type, data: itemBytes(player, payload.cfgId) };
  if (type === ShareMsgType.Knight) return { startIdx, len, type, data: heroBytes(player, Number(payload.cfgId)) };
  if (type === ShareMsgType.Recruit) return { startIdx, len, type, data: recruitBytes(player, payload) };
  return refuse('这样东西没法分享');
}

function takeTurn(player: Player, clock: 'world' | 'guild'): void {
  // Entry 0 serves the world clock and entry 1 the guild clock; the part after the underscore is
  // read as seconds.
  const entry = String(tables.global(GLOBAL_ID.CHAT_INTERVAL_TIME)[clock === 'guild' ? 1 : 0]);
  const now = player.game.clock.now();
  // With an interval of 10 seconds and a last line at 100000, a line at 108999 is refused and one
  // at 109000 passes.
  if (now + JITTER < spoke.of(player)[clock] + Number(entry.split('_')[1]) * 1000) refuse('说得太快了，歇一歇');
  // Stored only on success, so refused attempts do not lengthen the wait.
  spoke.of(player)[clock] = now;
}

/**
 * The position picks the speaking bot, so inserting a line shifts the speakers of all lines after
 * it.
 */
const TALK: readonly (readonly [channel: number, text: string])[] = [
  [World, '隔壁服的朋友，你们那儿屋顶也漏吗？'],
  [World, '漏。我们改养鱼了 $02'],
  [World, '巅峰会见。输了别说认识我 $09'],
  [Local, '谁有三文钱，下个月还，这次是真的。'],
  [Local, '上个月你也是这么说的 $12'],
  [Local, '有人少了一封信吗？我多了一封。信封上只写了“你知道我是谁”。'],
];
const GUILD_TALK = ['今天的悬赏谁还没做？灶上给你留着饭。', '来了来了，鞋还没穿好 $07'];

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_CHAT_PUBLISH]: (player, { channelId, msg, shareInfoList }) => {
      if (![World, Gang, Local].some(channel => channel === channelId)) refuse('这里只能看，不能说');
      requireWriting(player, GLOBAL_ID.CHAT_UNLOCK, 2);
      if (channelId === Gang && !guildOf(player)) refuse('先加入一个帮派');
      if (!msg && !shareInfoList.length) refuse('先写点什么再发');
      if (shareInfoList.length > 1) refuse('一句话只能分享一样');
      const text = writtenText(msg, GLOBAL_ID.CHAT_CHAR_LIMIT);
      // Comes after the text check, so a line refused for its text does not use up a ten-draw.
      const shares = shareInfoList.map(share => checkedShare(player, share));
      // A ten-draw is shared from its own screen, which knows of no interval.
      if (shares[0]?.type !== ShareMsgType.Recruit) takeTurn(player, channelId === Gang ? 'guild' : 'world');
      speak(player, channelId, text, shares);
    },
  },

  world(game) {
    // The same number gives the same bot, which is how the share below fits its speaker. With 20
    // bots, 1 gives index 7 and 3 wraps to index 1. At least one bot must exist.
    const bot = (i: number) => game.bots[(i * 7) % game.bots.length]!;
    announce(game, 9002);
    announce(game, 1101, { values: [bot(1).name, 40] });
    announce(game, 1103, { values: [bot(2).name, 7] });
    announce(game, 1002, { values: [bot(3).name, 10] });
    for (const guild of allGuilds(game)) {
      const members = membersOf(game, guild);
      announce(game, 2002, { values: [members.at(-1)!.name], guildId: guild.id });
      // Each line goes to a different member, and a guild with fewer members than lines drops the
      // rest.
      members.slice(0, GUILD_TALK.length).forEach((member, i) => speak(member, Gang, GUILD_TALK[i]!));
    }
    TALK.forEach(([channel, text], i) => speak(bot(i), channel, text));
    announce(game, 1003, { values: [bot(6).name, '迟钟', '珍品'], channel: Local });
    const { roleId } = heroesOf(bot(6))[0]!;
    const len = tables.row('role', 'RoleID', roleId).RoleName.length + 2;
    speak(bot(6), Local, '全靠，我只负责喊 $01', [
      { startIdx: 2, len, type: ShareMsgType.Knight, data: heroBytes(bot(6), roleId) },
    ]);
    speak(bot(7), Local, '演武场三缺一，速来！');
  },
};
