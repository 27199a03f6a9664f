// The star challenge: levels with three targets each, chapter boxes, quick wins, clear records.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { filterRoleListByLimit } from '#src/game/features/wuji/starRule';
import {
  ALL_BOXES,
  CHAPTER_CHANGE,
  CHAPTER_STARS,
  LEVEL_STARS,
  QUICK_WIN_STARS,
} from '#src/game/features/wuji/WujiConst';
import { PacketID } from '#src/game/net/PacketID';
import { reportScore } from '../base/boards';
import { announce } from '../base/chat';
import { clearDetail, clearRecords, noteClear, type Stage } from '../base/fights/clearRecords';
import { challengeMission } from '../base/fights/fight';
import { requireFunction } from '../base/functions';
import type { Feature } from '../core/Feature';
import { type Goods, rewardGoods, rollReward } from '../core/goods';
import type { Player } from '../core/Player';
import { isReached, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { nearest, PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

type Chapter = Row<'starchallenge_chapters'>;
type Level = Row<'starchallenge_level'>;

const FUNCTION = 2111;
const BOARD = mrankConst.RANK_ID.WUJI;
const FULL_CHAPTER_MESSAGE = 1104;

/**
 * The last argument brings a saved chapter count back between 1 and the number of rows, for
 * instance when the table has become shorter. The code below relies on it, as it takes the last
 * opened chapter without checking that there is one.
 */
export const stars = new PlayerState(
  'wuji',
  () => ({
    /** By level id, the positions of the targets met. A level is cleared with its first star. */
    met: {} as Partial<Record<number, number[]>>,
    /** The first so many chapters are open. */
    chapters: 1,
    claimed: [] as number[],
    /** Today's quick wins. */
    fastNum: 0,
  }),
  saved => void (saved.chapters = nearest(saved.chapters, 1, tables.rows('starchallenge_chapters').length)),
);

/**
 * A battle stores its stars through setStars and answers by itself. Chapters that this unlocks are
 * found in afterRequest, so their message follows the battle's reply.
 */
export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_WUJI_CHAPTER_INFO]: player => {
      // Opening first puts new chapters into this reply. The call in afterRequest then finds
      // nothing new, and they are not pushed a second time.
      openChapters(player);
      const chapterList = openedChapters(player).map(row => chapterInfo(player, row));
      const { chapterId: curChapterId, curLevelId } = chapterList.at(-1)!;
      return { ...totals(player), chapterList, curChapterId, curLevelId, fastNum: stars.of(player).fastNum };
    },

    [PacketID.WS_MSG_WUJI_BATTLE]: (player, { chapterId, levelId }) => {
      requireFunction(player, FUNCTION);
      const chapter = openedChapter(player, chapterId);
      // The level must be among the open ones of the given chapter, so a level id from another
      // chapter is refused here as well.
      if (!openedLevels(player, chapter).includes(levelId)) refuse('先过前一关');
      const level = levelRow(levelId);
      const before = metOf(player, levelId);
      if (before.length >= level.Target.length) refuse('这一关的星已经摘完了');
      const fight = challengeMission(player, FIGHT_TYPE.WUJI, level.MissionID);
      const roles = fight.bouts.flatMap(bout => bout.a).map(({ role }) => role);
      // A lost fight meets no targets, whoever took part in it.
      const now = fight.won ? targetsMet(player, level, roles) : [];
      // Stars add up over several fights: positions 0 and 2 from before and 1 and 2 now make 0, 1,
      // 2. A weaker fight takes none away. The compare function is there because a plain sort
      // would order numbers as text.
      const limitIds = [...new Set([...before, ...now])].sort((a, b) => a - b);
      let rewardList: Goods[] = [];
      // A won fight that meets no target changes nothing: no first reward, no clear record, and
      // the level stays uncleared.
      if (now.length) {
        // The first reward hangs on the stars held before this fight, so it is given once for each
        // level.
        if (!before.length) rewardList = player.give(rollReward(player.random, level.FirstRewards));
        setStars(player, levelId, limitIds);
        noteClear(player, stageOf(level), fight);
      }
      // The reply goes first: the client counts the stars gained against what it had.
      player.push(PacketID.WS_MSG_WUJI_BATTLE, { chapterId, levelId, limitIds, fightResult: fight.info, rewardList });
      // Without a new star the chapter looks the same to the client. The reply has already been
      // pushed, so nothing is returned on any path.
      if (limitIds.length === before.length) return;
      pushChapter(player, chapter, CHAPTER_CHANGE.UPDATED);
      // Reached only after a gain. As stars are not lost again, the total comes to the full number
      // once, and the announcement goes out once for each chapter.
      if (starsIn(player, chapter.LevelID) === CHAPTER_STARS)
        announce(player.game, FULL_CHAPTER_MESSAGE, { values: [player.name, chapterId] });
    },

    [PacketID.WS_MSG_WUJI_GET_REWARD_BOX]: (player, { chapterId, rewardId }) => {
      const chapter = openedChapter(player, chapterId);
      const { claimed } = stars.of(player);
      // ProgressRewards and UnlockStars are matched by position, so they must be of equal length.
      // The claimed ids of all chapters share one list, and an id used in two chapters would count
      // as opened in both.
      const due = chapter.ProgressRewards.filter(
        (id, i) => starsIn(player, chapter.LevelID) >= chapter.UnlockStars[i]! && !claimed.includes(id),
      ).filter(id => rewardId === ALL_BOXES || id === rewardId);
      if (!due.length) refuse('没有可开的箱子');
      // Has to come before the reply is built, because chapterInfo reads the claimed list to tell
      // which boxes are open.
      claimed.push(...due);
      const rewardList = player.give(due.flatMap(rewardGoods), mwinTypeConst.REWARD_TYPE_WUJI_BOX_REWARD);
      return { chapterId, drawRewards: chapterInfo(player, chapter).drawRewards, rewardList };
    },

    [PacketID.WS_MSG_WUJI_QUICK_WINS]: player => {
      const own = stars.of(player);
      const { totalStar } = totals(player);
      if (totalStar < QUICK_WIN_STARS) refuse('先摘三颗星');
      // Negative while free wins remain, afterwards the position in the price list. With 2 free
      // and 3 paid wins, the second win of the day gives -1 and costs nothing, the third gives 0
      // and costs the first price, and the sixth gives 3 and is refused.
      const paid = own.fastNum - Number(globalValue('FreeNum'));
      if (paid >= Number(globalValue('PayNum'))) refuse('今天的速胜次数用完了');
      if (paid >= 0) player.spend([{ itemId: ITEM_ID.INGOT, num: Number(globalValue('GoldPrice').split(',')[paid]) }]);
      own.fastNum++;
      const boxes = tables.rows('starchallenge_box');
      // Takes the first row whose upper end reaches the total, so the rows must be in rising
      // order. With upper ends of 30 and 60, 31 stars lead to the second row, and 75 fall back to
      // the last.
      const { RandomBox } = boxes.find(row => row.StarRange[1]! >= totalStar) ?? boxes.at(-1)!;
      const goods = rollReward(player.random, player.random.pick(RandomBox));
      return { fastNum: own.fastNum, rewardList: player.give(goods, mwinTypeConst.REWARD_TYPE_WUJI_QUICK_WINS_REWARD) };
    },

    // Records can be read for any level in the table, opened or not. The chapter id is sent back
    // as it came, while an unknown level is refused by levelRow.
    [PacketID.WS_MSG_WUJI_PASS_RECORD]: ({ game }, { chapterId, levelId }) => ({
      chapterId,
      levelId,
      recordList: clearRecords(game, stageOf(levelRow(levelId))),
    }),

    [PacketID.WS_MSG_WUJI_LEVEL_RECORD]: ({ game }, { chapterId, levelId, recordId }) => ({
      chapterId,
      levelId,
      ...clearDetail(game, stageOf(levelRow(levelId)), recordId),
    }),
  },

  /** A chapter opens by a fight, or later by the level that it waited for. */
  afterRequest(player) {
    // openChapters moves the count forward before it returns, so each newly opened chapter is
    // pushed once.
    for (const chapter of openChapters(player)) pushChapter(player, chapter, CHAPTER_CHANGE.OPENED);
  },

  measures: {
    [PROGRESS.STARS]: player => totals(player).totalStar,
    [PROGRESS.STAR_LEVELS]: player => clearedLevels(player).length,
    [PROGRESS.STAR_LEVELS_PERFECT]: player =>
      clearedLevels(player).filter(id => metOf(player, id).length >= LEVEL_STARS).length,
  },

  // Only the quick wins are daily; stars, chapters and claimed boxes stay.
  onNewDay: player => void (stars.of(player).fastNum = 0),

  veteran(player) {
    const counts = [3, 3, 3, 3, 2, 3, 3, 1, 3, 2, 3, 3, 2, 3];
    const levels = tables.rows('starchallenge_level');
    // The number of stars becomes the first so many positions: a count of 2 is stored as 0 and 1.
    // The level table needs at least as many rows as there are counts.
    for (const [i, count] of counts.entries()) setStars(player, levels[i]!.LevelID, [0, 1, 2].slice(0, count));
    stars.of(player).claimed = tables.rows('starchallenge_chapters')[0]!.ProgressRewards.slice(0, 1);
    // The stars were set without playing, so the chapters they unlock have to be opened here.
    // Several may open in this one call.
    openChapters(player);
  },
};

/** `limitIds` holds at least one position. */
export function setStars(player: Player, levelId: number, limitIds: number[]): void {
  // Replaces what was stored, so the caller must have merged the earlier positions in. An empty
  // list would still make the level count as cleared, since clearedLevels goes by the keys.
  stars.of(player).met[levelId] = limitIds;
  const { totalStar, overLevelId } = totals(player);
  reportScore(player.game, BOARD, player.id, totalStar, { level: overLevelId });
}

const globalValue = (name: string): string => String(tables.row('starchallenge_global', 'Name', name).Value);
const levelRow = (levelId: number): Level =>
  tables.find('starchallenge_level', 'LevelID', levelId) ?? refuse('没有这一关');
const metOf = (player: Player, levelId: number): number[] => stars.of(player).met[levelId] ?? [];
const clearedLevels = (player: Player): number[] => Object.keys(stars.of(player).met).map(Number);
const starsIn = (player: Player, levelIds: readonly number[]): number =>
  levelIds.reduce((sum, id) => sum + metOf(player, id).length, 0);

function totals(player: Player) {
  const cleared = clearedLevels(player);
  // The 0 covers a player without any cleared level, for whom Math.max would otherwise give
  // -Infinity. The level is the one with the highest id, not the one cleared last.
  return { totalStar: starsIn(player, cleared), overLevelId: Math.max(0, ...cleared) };
}

/** The positions of the targets that the heroes who fought meet, by the rule with which the editor marks them. */
export function targetsMet(player: Player, { Target }: Level, roles: readonly Row<'role'>[]): number[] {
  // Maps each value of the column to the heroes that share it: factions 1, 1 and 2 give two heroes
  // under 1 and one under 2.
  const groupsBy = (column: 'FactionID' | 'RoleLocation') =>
    Object.fromEntries(roles.map(role => [role[column], roles.filter(other => other[column] === role[column])]));
  const groups = { faction: groupsBy('FactionID'), location: groupsBy('RoleLocation') };
  const isHonest = player.count(ITEM_ID.MORAL) >= 0;
  // Returns positions within Target, not limit ids, already in rising order. An empty result means
  // that no star was earned.
  return Target.flatMap((id, i) =>
    filterRoleListByLimit(tables.row('starchallenge_limit', 'LimitID', id), groups, isHonest) ? [i] : [],
  );
}

/**
 * The score is the number of stars a player has when this level and all rows before it are full:
 * at three stars a level, the fifth row gives 15. indexOf compares by identity, so the level must
 * be the table's own row; a copy would not be found and would score 0.
 */
const stageOf = (level: Level): Stage => ({
  missionId: level.MissionID,
  type: FIGHT_TYPE.WUJI,
  board: BOARD,
  score: (tables.rows('starchallenge_level').indexOf(level) + 1) * LEVEL_STARS,
});

// ---- chapters ----

const openedChapters = (player: Player): Chapter[] =>
  tables.rows('starchallenge_chapters').slice(0, stars.of(player).chapters);

/**
 * A chapter id that does not exist is refused in the same way as one that is still closed.
 */
const openedChapter = (player: Player, chapterId: number): Chapter =>
  openedChapters(player).find(row => row.ChapterID === chapterId) ?? refuse('这一章还没有开');

/** The cleared ones and the next. */
const openedLevels = (player: Player, { LevelID }: Chapter): number[] =>
  LevelID.filter((_, i) => !i || metOf(player, LevelID[i - 1]!).length);

/** Returns those that have opened since the last call. */
function openChapters(player: Player): Chapter[] {
  const own = stars.of(player);
  const rows = tables.rows('starchallenge_chapters');
  const before = own.chapters;
  const mayOpen = (previous: Chapter, next?: Chapter) =>
    metOf(player, previous.LevelID.at(-1)!).length &&
    next?.UnlockType.every((type, i) => isReached(player, type, next.UnlockProgress[i]!));
  // The next chapter needs the last level of the one before it cleared and all its own conditions
  // reached. After the last row there is no next, so mayOpen gives undefined and the loop ends.
  while (mayOpen(rows[own.chapters - 1]!, rows[own.chapters])) own.chapters++;
  return rows.slice(before, own.chapters);
}

function chapterInfo(player: Player, chapter: Chapter) {
  const levelIds = openedLevels(player, chapter);
  const hasStarsLeft = (levelId: number) => metOf(player, levelId).length < LEVEL_STARS;
  // There is a last one because the first level of a chapter is open without condition. If it is
  // full, the first open level with stars left is chosen, and if all are full, the last one again.
  const last = levelIds.at(-1)!;
  return {
    chapterId: chapter.ChapterID,
    star: starsIn(player, levelIds),
    drawRewards: chapter.ProgressRewards.filter(id => stars.of(player).claimed.includes(id)),
    // Players are sent there for more stars.
    curLevelId: hasStarsLeft(last) ? last : (levelIds.find(hasStarsLeft) ?? last),
    levels: levelIds.map(levelId => ({ levelId, limitIds: metOf(player, levelId) })),
  };
}

function pushChapter(player: Player, chapter: Chapter, type: number): void {
  // The totals go along because a star gained in one chapter also changes the player's overall
  // count. They are read at this moment, so new stars must be stored before the call.
  player.push(PacketID.WS_MSG_WUJI_CHAPTER_UPDATE, { ...totals(player), type, chapter: chapterInfo(player, chapter) });
}
