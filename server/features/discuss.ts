// Comment threads. A text passes its audit by waiting; bots fill a thread when it is first opened.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { PacketID } from '#src/game/net/PacketID';
import type { AuditInfo, CommentInfo } from '#src/gen/fields';
import { cardOf } from '../base/cards';
import { requireWriting, writtenText } from '../base/written';
import type { Feature } from '../core/Feature';
import type { GameServer } from '../core/GameServer';
import type { Player } from '../core/Player';
import { Random } from '../core/Random';
import { refuse } from '../core/Refusal';
import { freeId, SharedState } from '../core/State';
import { tables } from '../core/Tables';
import { MINUTE } from '../core/calendar';

const { DISSCUSS_FUNCTION_ID: KIND, COMPONENT_SORT_TYPE, GOOT_TYPE } = mdisscussConst;
const PAGE_SIZE = 10;
const AUDIT_TIME = MINUTE;
const MOST_REPLIES = 50;

/**
 * What comments, replies and waiting texts have in common. The time is that of sending and isn't
 * changed when the text is published.
 */
interface Text {
  playerId: string;
  content: string;
  time: number;
}
interface Comment extends Text {
  /**
   * Unique over all threads, as the ids come from one counter on the board.
   */
  uid: string;
  likedBy: string[];
  replies: Text[];
}
interface Thread {
  comments: Comment[];
  /** Oldest first. With `replyTo` it is a reply to that comment. */
  waiting: (Text & { replyTo?: string })[];
}
interface ThreadKey {
  functionId: number;
  configId: number;
}

const board = new SharedState(
  'discuss',
  () => ({ nextId: 1, threads: {} as Record<string, Thread> }),
  (saved, game, sift) => {
    // infoOf looks up each author without a check for absence, so texts whose author no longer
    // exists have to leave the saved threads here, from comments, replies and waiting texts alike.
    const hasAuthor = ({ playerId }: Text) => !!game.playerById(playerId);
    const threads = Object.values(saved.threads);
    for (const { comments, waiting } of threads)
      for (const texts of [comments, waiting, ...comments.map(({ replies }) => replies)]) sift<Text>(texts, hasAuthor);
    // The counter must not hand out a uid that a saved comment bears, or commentOf would find the
    // wrong one.
    saved.nextId = freeId(
      saved.nextId,
      threads.flatMap(({ comments }) => comments.map(({ uid }) => uid)),
    );
  },
);

/**
 * Tells whether the object a thread is about exists. A kind that isn't listed here has no threads,
 * and neither has an id without a row.
 */
const ROW_OF: Readonly<Partial<Record<number, (id: number) => unknown>>> = {
  [KIND.TREASURE]: id => tables.find('treasure_base', 'TreasureID', id),
  [KIND.ITEM]: id => tables.find('item', 'ItemID', id),
  [KIND.SKILL]: id => tables.find('skill_main', 'SkillID', id),
  [KIND.MAZE]: id => tables.find('maze', 'MazeID', id),
  [KIND.KNIGHT]: id => tables.find('role', 'RoleID', id),
  [KIND.TRIAL]: id => tables.find('herochallenge_global', 'ChallengeID', id),
  [KIND.EQUIP]: id => tables.find('equipment', 'EquipID', id),
  [KIND.BUNDLE]: id => tables.find('world_build', 'BuildID', id),
};

const ON_HEROES = [
  '请了三回才来。来了就没下过阵。',
  '别看话不多，挨打的时候总在前面。',
  '升到珍品以后像换了个人，饭量也是。',
  '和同门放在一起最好，他们自己会商量。',
  '绝技出得慢，等到了就赢了。',
  '我是看了传记才练的。练了也不后悔。',
  '演武场遇见过一回，现在还记得。',
  '放后排。放前排的那位，医药费结一下。',
  '新掌柜先别急着换人，前几章够用了。',
];
const ON_ANYTHING = [
  '路过，留个名。',
  '阿盏说账上还有钱，我就又试了一回。',
  '头一回没看懂，第二回觉得挺好。',
  '比我想的好，比隔壁说的差一点。',
  '楼上的，你还欠我三文钱。',
];
const REPLIES = [
  '说得在理。',
  '我试了，是真的。',
  '你上回不是这么说的。',
  '记下了，回头请你喝茶。',
  '同问，等一个明白人。',
];

function addComment(game: GameServer, thread: Thread, text: Text): Comment {
  // The text is copied, and the comment starts with its own empty lists, so nothing is shared with
  // the object that waited.
  const comment = { ...text, uid: String(board.of(game).nextId++), likedBy: [], replies: [] };
  thread.comments.push(comment);
  return comment;
}

/** A hero's thread fills more than a page; of the others some stay empty. */
function botThread(game: GameServer, { functionId, configId }: ThreadKey): Thread {
  // Seeded by the object's id and apart from any player's random numbers, so the bots' part
  // doesn't depend on who opens the thread first.
  const random = new Random({ seed: configId });
  // For anything but a hero the remainder sets the number of comments: id 23 gets 3 and id 20 gets
  // none.
  const texts = functionId === KIND.KNIGHT ? [...ON_HEROES, ...ON_ANYTHING] : ON_ANYTHING.slice(0, configId % 5);
  const thread: Thread = { comments: [], waiting: [] };
  const byBot = (content: string, time: number) => ({ playerId: random.pick(game.bots).id, content, time });
  random.shuffled(texts).forEach((content, i) => {
    // The times go back as far as about four days, so the thread doesn't look as if it was written
    // in one moment.
    const comment = addComment(game, thread, byBot(content, game.clock.now() - random.int(5, 6000) * MINUTE));
    // The fixed part falls from 40 to 31, 22, 13 and 4, and is 0 from the sixth comment on, with a
    // random part on top. Taking bots from the front of the list means that none likes the same
    // comment twice.
    comment.likedBy = game.bots.slice(0, random.int(0, 8) + Math.max(0, 40 - i * 9)).map(({ id }) => id);
    // By position: the first comment gets all the replies, the third one, the sixth two, and the
    // others none.
    const replies = random.shuffled(REPLIES).slice(0, [REPLIES.length, 0, 1, 0, 0, 2][i] ?? 0);
    comment.replies = replies.map(reply => byBot(reply, comment.time));
  });
  return thread;
}

/** Nothing for an object that has no row. Publishes the texts whose audit is over. */
function findThread(game: GameServer, key: ThreadKey): Thread | undefined {
  // Checked before the thread is made, so that made-up ids don't fill the saved state.
  if (!ROW_OF[key.functionId]?.(key.configId)) return undefined;
  // Bots write only when the key has no thread yet. A thread that was left empty is stored as well
  // and isn't filled again.
  const thread = (board.of(game).threads[`${key.functionId}_${key.configId}`] ??= botThread(game, key));
  // The oldest stands first, so the loop can stop at the first text that has waited less than a
  // minute. Nothing runs on a timer: a text gets published when someone next opens the thread.
  while (thread.waiting[0] && thread.waiting[0].time + AUDIT_TIME <= game.clock.now()) {
    // replyTo is taken off here, so it doesn't end up in the published comment or reply.
    const { replyTo, ...text } = thread.waiting.shift()!;
    if (replyTo) commentOf(thread, replyTo).replies.push(text);
    else addComment(game, thread, text);
  }
  return thread;
}

/**
 * For writing and liking, where a missing object is an error. The list handler calls findThread
 * itself and shows an empty page instead.
 */
const threadOf = ({ game }: Player, key: ThreadKey): Thread => findThread(game, key) ?? refuse('这里不能留言');

const commentOf = ({ comments }: Thread, uid: string): Comment =>
  comments.find(comment => comment.uid === uid) ?? refuse('这条留言已经不在了');

function submit(player: Player, thread: Thread, written: string, replyTo?: string): { auditInfo: AuditInfo } {
  const content = writtenText(written, GLOBAL_ID.DISCUSS_MAX_CHAR).trim();
  // Tested after the trim, so a text of nothing but spaces is refused.
  if (!content) refuse('先写点什么再发');
  // One waiting text for each player in a thread, with comments and replies counted together.
  // Other threads aren't looked at.
  if (thread.waiting.some(({ playerId }) => playerId === player.id)) refuse('上一条还在审核');
  // Without a replyTo the spread adds no such key, and findThread then publishes the text as a
  // comment.
  const text = { playerId: player.id, content, time: player.game.clock.now(), ...(replyTo && { replyTo }) };
  thread.waiting.push(text);
  return { auditInfo: text };
}

/**
 * The reader matters only for iLike. The rest is the same for everyone.
 */
function infoOf(reader: Player, { uid, playerId, content, time, likedBy, replies }: Comment): CommentInfo {
  const author = (id: string) => reader.game.playerById(id)!;
  return {
    ...cardOf(author(playerId)),
    uid,
    content,
    time,
    like: likedBy.length,
    iLike: likedBy.includes(reader.id) ? GOOT_TYPE.YES : 0,
    noteInfos: replies.map(reply => ({ playerName: author(reply.playerId).name, content: reply.content })),
  };
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_DISSCUSS_LIST]: (player, { functionId, configId, sortType, page: asked }) => {
      const { comments = [], waiting = [] } = findThread(player.game, { functionId, configId }) ?? {};
      // For any other order the likes count as 0 for all, so the time alone decides, newest first.
      const likes = (comment: Comment) => (sortType === COMPONENT_SORT_TYPE.GOOD ? comment.likedBy.length : 0);
      // Sorted on a copy, because sort works in place and would reorder the saved thread.
      const sorted = [...comments].sort((a, b) => likes(b) - likes(a) || b.time - a.time);
      // A page below 1 is read as the first. Page 2 then takes the entries from 10 up to 19, and a
      // page past the end is empty.
      const page = Math.max(asked, 1);
      const infos = sorted.slice((page - 1) * PAGE_SIZE, page * PAGE_SIZE).map(comment => infoOf(player, comment));
      // A player's own waiting text is shown to them alone, and only with the first page.
      const auditInfo = page === 1 && waiting.find(({ playerId }) => playerId === player.id);
      return { functionId, configId, sortType, page, pageSize: PAGE_SIZE, infos, ...(auditInfo && { auditInfo }) };
    },

    [PacketID.WS_MSG_DISSCUSS_SEND]: (player, asked) => {
      requireWriting(player, GLOBAL_ID.DISCUSS_UNLOCK, 3);
      return submit(player, threadOf(player, asked), asked.content);
    },

    // Replies are open to players who may not comment yet.
    [PacketID.WS_MSG_DISSCUSS_REPLAY_SEND]: (player, asked) => {
      // This first publishes the replies whose wait is over, so they count towards the limit
      // below.
      const thread = threadOf(player, asked);
      if (commentOf(thread, asked.uid).replies.length >= MOST_REPLIES) refuse('这条留言下面写满了');
      return submit(player, thread, asked.content, asked.uid);
    },

    [PacketID.WS_MSG_DISSCUSS_LIKE]: (player, asked) => {
      const { uid, playerId, likedBy } = commentOf(threadOf(player, asked), asked.uid);
      if (playerId === player.id) refuse('自己夸自己不算数');
      // A second like changes nothing, and the reply still carries the right count.
      if (!likedBy.includes(player.id)) likedBy.push(player.id);
      return { uid, like: likedBy.length };
    },
  },
};
