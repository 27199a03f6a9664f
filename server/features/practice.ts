// Practice rooms: a hero sits with a main material and comprehends a skill book.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { mknightFetterConst } from '#src/game/features/knight/KnightFetterConst';
import { aimedBook, heroFits, supplementaryBooks, totalOf } from '#src/game/features/practice/comprehension';
import { MIND_IDS } from '#src/game/features/practice/UniqueConst';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Attrs } from '../base/attributes';
import { attrsOf, type Hero, heroesOf, heroOf } from '../base/heroes';
import { HOUR, MINUTE, SECOND } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { type Goods, merged } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { activeFetters } from './knight/fetters';
import { buildingInfo, mapInfo, ownBuilding } from './world';
import { type Building, buildingOf, world } from './world/places';

/**
 * Settles the book and its chance when a hero sits down, and rolls that chance when the room is
 * claimed. A start spends the goods and stores a room under the building's id, speeding up moves
 * `endTime` back, and the claim sets it to 0. A nonzero `endTime` therefore marks a room as busy,
 * also after its time has come, until the claim. These steps end in `announce`, and so does the
 * alarm, which watches the end times of online players.
 */
const { PRACTICE } = mworldConst.BUILD_TYPE;
const { SKILL_COMPREHEND_PERCENT } = mknightFetterConst.KNIGHT_GAIN_TYPE;
/** Rates are in hundredths of a percent. */
const CERTAIN = 10_000;
/**
 * The sitting time grows with the main material's quality: quality 4 takes 4 × 30 minutes, so two
 * hours.
 */
const TIME_A_QUALITY = 30 * MINUTE;
/** The client offers the claim in the last second already. */
const GRACE = 2 * SECOND;
/**
 * The claim sends these as `itemType`: 0 when the aimed book came up, 1 when the book came from
 * the supplementary ones.
 */
const [MAIN_BOOK, OTHER_BOOK] = [0, 1];

/** After the claim all but the end stays, for the client's quick fill. */
interface Room {
  /**
   * Still needed at the claim, which finds the supplementary books through this material's row.
   */
  materialId: number;
  itemList: Goods[];
  roleUId: string;
  /**
   * 0 once claimed. A time that has passed means done but not yet claimed, and the room still
   * counts as busy.
   */
  endTime: number;
  /** The book aimed at, or 0, and its chance. */
  book: number;
  /**
   * Fixed by `aim` at the start, so bonuses gained while the hero sits do not change it. 3_500
   * stands for 35 percent.
   */
  rate: number;
}

/**
 * The test accepts a room while its material has a row in `comprehend_item`, because the claim
 * looks that row up again.
 */
export const practice = new PlayerState(
  'practice',
  () => ({ rooms: {} as Partial<Record<number, Room>> }),
  ({ rooms }, _player, sift) => sift(rooms, room => !!tables.find('comprehend_item', 'Id', room!.materialId)),
);

const roomOf = (player: Player, buildId: number): Room | undefined => practice.of(player).rooms[buildId];
/**
 * Includes rooms whose time has come but which are unclaimed, so their heroes cannot be seated
 * elsewhere yet.
 */
const busyRooms = (player: Player): Room[] =>
  Object.values(practice.of(player).rooms).filter(room => !!room?.endTime) as Room[];
/**
 * Takes the first map that lists the building. An id that no map lists would throw here, so pass
 * ids of placed buildings.
 */
const mapOf = (buildId: number): number => tables.rows('world_map').find(map => map.Build.includes(buildId))!.MapID;
const openRooms = (player: Player): number[] =>
  world.of(player).buildings.filter(id => buildingOf(id).BuildType === PRACTICE);

/**
 * Requests that name a room come through here, directly or by way of `busyRoom`. The building is
 * looked up by `ownBuilding` first, then its type is checked.
 */
function ownRoom(player: Player, { mapId, buildId }: { mapId: number; buildId: number }): Building {
  const { building } = ownBuilding(player, buildId, mapId);
  return building.BuildType === PRACTICE ? building : refuse('这里不是练功的地方');
}

/**
 * A claimed room has `endTime` 0 and is refused, which is what stops a second claim or a speed-up
 * of an empty room.
 */
function busyRoom(player: Player, asked: { mapId: number; buildId: number }): Room {
  const room = roomOf(player, ownRoom(player, asked).BuildID);
  return room?.endTime ? room : refuse('屋里没有人');
}

/** The client judges a room once, by a clock that may lag. So an end that has come is told as clearly past. */
function toldEnd(player: Player, room: Room | undefined): number {
  // With the clock at 100 s, an end at 99.5 s is told as 98 s, one at 90 s stays 90 s, and one at
  // 130 s stays 130 s. A missing or claimed room gives 0.
  const [now, endTime] = [player.game.clock.now(), room?.endTime ?? 0];
  return endTime <= now ? Math.min(endTime, now - GRACE) : endTime;
}

/**
 * A building never used yields just its ids and an end of 0. `endTime` must come after the spread,
 * or the stored value would replace the adjusted one.
 */
function recordOf(player: Player, buildId: number) {
  const room = roomOf(player, buildId);
  return { mapId: mapOf(buildId), buildId, ...room, endTime: toldEnd(player, room) };
}

/**
 * Change the room before calling this, since the record sent is read from the stored state.
 */
function announce(player: Player, buildId: number): void {
  const mapId = mapOf(buildId);
  const comprehendInfo = buildingInfo(player, buildingOf(buildId));
  player.push(PacketID.WS_MSG_UNIQUE_ROOM_STATE_CHAGNE, { comperhendInfo: recordOf(player, buildId) });
  player.push(PacketID.WS_MSG_WORLD_PUSH_COMPREHEND_BUILD, { mapId, comprehendInfo });
  player.push(PacketID.WS_MSG_WORLD_PUSH_COMPREHEND_MAP, { comprehendMapInfo: mapInfo(player, mapId) });
}

/** Every hero is strong in one mind attribute and fair in another. */
function temperOf({ roleId }: Hero): Attrs {
  // The result depends on the hero's table row alone. A quality of 4 gives 8 in the attribute
  // chosen by the series and 4 in the one chosen by role id plus series; the modulo keeps both
  // indexes inside `MIND_IDS`.
  const { Quality, SeriesID } = tables.row('role', 'RoleID', roleId);
  const mind = (n: number) => MIND_IDS[n % MIND_IDS.length]!;
  return new Map([
    [mind(roleId + SeriesID), Quality],
    [mind(SeriesID), 2 * Quality],
  ]);
}

/** The book that the combination aims at, and its chance with the bonuses of the building and the hero's fetters. */
function aim(player: Player, building: Building, materialId: number, hero: Hero, itemList: readonly Goods[]) {
  const material = tables.row('comprehend_item', 'Id', materialId);
  const attrs = attrsOf(player, hero);
  // `Param1` serves as the attribute's id and `Param2` as the amount per piece: two pieces with 30
  // each add 60.
  const added = itemList.map(({ itemId, num }) => {
    const { Param1, Param2 } = tables.row('item', 'ItemID', itemId);
    return [Number(Param1), Number(Param2) * num];
  });
  // The sources are merely strung together, so one attribute id may occur several times in the
  // list.
  const minds = [
    ...material.Attribute,
    ...building.Attribute,
    ...added,
    ...MIND_IDS.map(id => [id, attrs.get(id) ?? 0]),
  ];
  const rangesOf = (id: number) => tables.find('comprehend_attribute', 'TargetSkill', id) ?? null;
  const book = aimedBook(material, minds, rangesOf);
  const gains = activeFetters(player, hero).flatMap(row => (row.GainType === SKILL_COMPREHEND_PERCENT ? row.Gain : []));
  // With no book aimed at, `book` is 0 and the rate becomes 0 too. Otherwise the book's own rate
  // is raised by what the building and the fetters add for that book.
  return { book, rate: book && rangesOf(book)!.ComprehendRate + totalOf([...building.ComprehendRate, ...gains], book) };
}

/**
 * Checks and spends nothing, so callers must do that first. It replaces the building's former room
 * as a whole and returns the stored object, which lets `veteran` shift its end afterwards.
 */
function seat(player: Player, buildId: number, materialId: number, hero: Hero, itemList: Goods[] = []): Room {
  const endTime = player.game.clock.now() + tables.row('item', 'ItemID', materialId).ItemQuality * TIME_A_QUALITY;
  const aimed = aim(player, buildingOf(buildId), materialId, hero, itemList);
  return (practice.of(player).rooms[buildId] = { materialId, itemList, roleUId: hero.roleUId, endTime, ...aimed });
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_UNIQUE_GETALLROOM]: player => ({
      comperhendList: openRooms(player).map(id => recordOf(player, id)),
    }),

    [PacketID.WS_MSG_UNIQUE_COMPREHAND_SKILL]: (player, asked) => ({
      comperhendInfo: recordOf(player, ownRoom(player, asked).BuildID),
    }),

    // The checks stand before `spend`, so a refused start costs nothing and leaves the room as it
    // was.
    [PacketID.WS_MSG_UNIQUE_COMPREHAND]: (player, { materialId, roleUId, itemList, ...asked }) => {
      const { BuildID } = ownRoom(player, asked);
      // A finished but unclaimed room also counts as occupied; otherwise a new start would
      // overwrite its pending book.
      if (roomOf(player, BuildID)?.endTime) refuse('屋里已经有人了');
      const material = tables.find('comprehend_item', 'Id', materialId) ?? refuse('这个当不了主材');
      const hero = heroOf(player, roleUId);
      if (!heroFits(material, hero.breakLv, tables.row('role', 'RoleID', hero.roleId).SeriesID))
        refuse('这本主材不认这位侠客');
      if (busyRooms(player).some(room => room.roleUId === roleUId)) refuse('这位侠客正在别处想事');
      // The count must be positive, since a negative one would lower the sum checked below and
      // enter the spending.
      const isAuxiliary = ({ itemId, num }: Goods) =>
        num > 0 && tables.find('item', 'ItemID', itemId)?.ItemType === ITEM_TYPE.VICE_MATERIAL;
      if (!itemList.every(isAuxiliary)) refuse('这个当不了辅材');
      // The limit is on pieces, not kinds: two of one item and one of another make 3. An empty
      // list passes with 0.
      if (itemList.reduce((sum, { num }) => sum + num, 0) > material.SupplyNum) refuse('辅材放多了');
      player.spend([{ itemId: materialId, num: 1 }, ...itemList]);
      seat(player, BuildID, materialId, hero, merged(itemList));
      announce(player, BuildID);
      return { comperhendInfo: recordOf(player, BuildID) };
    },

    // Works in two ways: with an `itemId` it spends speed-up items, without one it finishes the
    // last stretch for free.
    [PacketID.WS_MSG_UNIQUE_REDUCETIME]: (player, { itemId, num, ...asked }) => {
      const room = busyRoom(player, asked);
      const left = room.endTime - player.game.clock.now();
      if (left <= 0) refuse('已经想通了');
      if (itemId) {
        const item = tables.find('item', 'ItemID', itemId);
        if (item?.ItemType !== ITEM_TYPE.UNIQUE_SPEED || num < 1) return refuse('这个催不动');
        player.spend([{ itemId, num }]);
        // `Param1` is in seconds per piece. Two pieces of 3600 with 5400 s left take off just 5400
        // s, so the end does not move before now; the surplus is lost although both pieces are
        // spent.
        room.endTime -= Math.min(left, Number(item.Param1) * num * SECOND);
      } else {
        // Finishing for free is open when the time left is within the configured seconds, plus the
        // grace for a client that is slightly ahead.
        if (left > tables.globalNumber(GLOBAL_ID.COMP_UNIQUE_MIN_TIME) * SECOND + GRACE) refuse('还早着呢');
        room.endTime -= left;
      }
      announce(player, asked.buildId);
      return { ...asked, endTime: toldEnd(player, room) };
    },

    [PacketID.WS_MSG_UNIQUE_GETREWARD]: (player, asked) => {
      const room = busyRoom(player, asked);
      // Accepts a claim up to two seconds before the end, to match what the client already offers.
      if (room.endTime > player.game.clock.now() + GRACE) refuse('还没想通，再等等');
      const { SupplySkills } = tables.row('comprehend_item', 'Id', room.materialId);
      const others = supplementaryBooks(tables.row('comprehend_skill', 'LibraryID', SupplySkills).SkillItem, 1);
      // A rate of 3_500 becomes a chance of 0.35, and one of 10_000 becomes 1.
      const isMain = player.random.chance(room.rate / CERTAIN);
      const itemId = isMain ? room.book : player.random.pick(others, book => book.share).itemId;
      // Frees the room and the hero; the other fields stay in place.
      room.endTime = 0;
      const itemList = player.give([{ itemId, num: 1 }]);
      announce(player, asked.buildId);
      return { ...asked, retCode: 0, itemList, itemType: isMain ? MAIN_BOOK : OTHER_BOOK };
    },
  },

  heroShare: { of: (_player, hero) => temperOf(hero) },

  practiceIn(player, buildId) {
    const room = roomOf(player, buildId);
    return room?.endTime ? { roleUId: room.roleUId, endTime: toldEnd(player, room) } : undefined;
  },

  alarms: [
    {
      // `Math.min` of no values is Infinity, which means nothing is due. The strict comparison
      // leaves out ends at or before `after`, so an unclaimed room does not set off the same alarm
      // again.
      next: (game, after) =>
        Math.min(
          ...game.online.flatMap(player => busyRooms(player).map(room => room.endTime)).filter(time => time > after),
        ),
      ring(game) {
        for (const player of game.online)
          for (const buildId of openRooms(player)) {
            // Claimed rooms have an end of 0 and are passed over. A finished room is announced at
            // each ring until it is claimed.
            const endTime = roomOf(player, buildId)?.endTime;
            if (endTime && endTime <= game.clock.now()) announce(player, buildId);
          }
      },
    },
  ],

  veteran(player) {
    // Skips the first two heroes, so a veteran needs at least four by the time this runs.
    const [first, second] = heroesOf(player).slice(2);
    // Shifting the end back makes it look as if the hero had already sat for five hours.
    seat(player, 1202, 3110001, first!, [{ itemId: 3111006, num: 2 }]).endTime -= 5 * HOUR;
    seat(player, 1102, 3110001, second!, [
      { itemId: 3111002, num: 1 },
      { itemId: 3111005, num: 2 },
    ]).endTime -= 25 * MINUTE;
  },
};
