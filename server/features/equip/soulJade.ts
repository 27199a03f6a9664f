// Soul jades. A jade is either in a hero's record or in the bag. Attributes are pushed after a reply, since the reply
// replaces the client's old copy of the hero, by which it measures their rise.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { resonanceStates, suitStates } from '#src/game/features/equip/jadeBonuses';
import { ALL_SLOTS, JADE_SLOTS, MOST_SMELTED } from '#src/game/features/equip/KnightSoulJadeConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ExquisiteInfo } from '#src/gen/fields';
import { type Attrs, attrsFrom } from '../../base/attributes';
import { jadeFight, jadeLevelRow } from '../../base/gear';
import { type Hero, heroesOf, heroOf, refreshHero } from '../../base/heroes';
import { addJades, newUuid, stackOf, takeFromStack } from '../../base/stacks';
import type { Feature } from '../../core/Feature';
import { globalGoods, type Goods, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { type Row, tables } from '../../core/Tables';

/**
 * Item and level are enough to price, refund or check a jade, so bag jades and worn ones go
 * through the same helpers.
 */
type Jade = Pick<ExquisiteInfo, 'itemId' | 'slv'>;

const jadesOf = (hero: Hero): ExquisiteInfo[] => hero.exquisiteList ?? [];
/**
 * Refuses on an empty slot, so callers always go on with a real jade. It is the object in the
 * hero's own list, and changes to it change the record.
 */
const jadeIn = (hero: Hero, slot?: number): ExquisiteInfo =>
  jadesOf(hero).find(({ pos }) => pos === slot) ?? refuse('这一格还空着');
const configOf = (itemId: number): Row<'exquisite_config'> =>
  tables.find('exquisite_config', 'ExquisiteID', itemId) ?? refuse('这不是玲珑');
const qualityOf = ({ itemId }: Jade): number => tables.row('item', 'ItemID', itemId).ItemQuality;
const locationOf = (hero: Hero): number => tables.row('role', 'RoleID', hero.roleId).RoleLocation;
/**
 * Slots count from 1 and the column's array from 0, so slot 1 reads index 0.
 */
const typeOfSlot = (hero: Hero, slot: number) =>
  tables.row('exquisite_match', 'RoleLocation', locationOf(hero)).ExquisiteType[slot - 1];
/**
 * A slot without a row gets Infinity as its level, so it never counts as open.
 */
const isOpen = (hero: Hero, slot: number): boolean =>
  hero.level >= (tables.find('exquisite_position', 'PositionID', slot)?.OpenLv ?? Infinity);
/**
 * The refund hangs on the level the jade has at the moment of the call, so it must be worked out
 * before the level is set back.
 */
const refundOf = ({ itemId, slv }: Jade): Goods[] => toGoods(jadeLevelRow(itemId, slv).ResetRatio);
const listOf = (hero: Hero) => ({ roleUId: hero.roleUId, exquisiteList: jadesOf(hero) });

function checkFit(hero: Hero, slot: number, { itemId }: Jade): void {
  if (!isOpen(hero, slot)) refuse('这一格还没有解锁');
  if (configOf(itemId).ExquisiteType !== typeOfSlot(hero, slot)) refuse('这枚玲珑放不进这一格');
}

/** One jade for each entry; a stack may be named as often as it has jades. */
function inBag(player: Player, uuids: readonly string[]): Jade[] {
  if (!uuids.length) refuse('还没有选择玲珑');
  return uuids.map(uuid => {
    const { itemId, num, extData } = stackOf(player, uuid);
    // Counts the uuid over the whole request: named twice with one jade in the stack gives 2 > 1,
    // a refusal. Nothing is taken here; callers follow up with one takeFromStack for each entry.
    if (uuids.filter(one => one === uuid).length > num) refuse('数目不对');
    // configOf refuses items that are no jades. A stack without a stored level counts as level 1.
    return { itemId: configOf(itemId).ExquisiteID, slv: Number(extData?.slv ?? 1) };
  });
}

function remove(hero: Hero, jades: readonly ExquisiteInfo[]): void {
  // Compares by identity, so the jades passed in must come from this hero's list; an equal copy
  // would stay on.
  hero.exquisiteList = jadesOf(hero).filter(jade => !jades.includes(jade));
}

function takeOff(player: Player, hero: Hero, jades: readonly ExquisiteInfo[]): void {
  remove(hero, jades);
  // Only item and level go back to the bag. The uuid a jade had on the hero is not handed over.
  for (const { itemId, slv } of jades) addJades(player, itemId, slv);
}

/** What the slot held goes to the bag. */
function setJade(player: Player, hero: Hero, pos: number, { itemId, slv }: Jade, uuid = newUuid(player)): void {
  // Clearing the slot first keeps one jade to a position. A jade that is to move elsewhere must
  // already be out of the list, or it lands in the bag as well.
  takeOff(
    player,
    hero,
    jadesOf(hero).filter(jade => jade.pos === pos),
  );
  const jade = { roleUId: hero.roleUId, uuid, itemId, slv, pos, fight: jadeFight(itemId, slv) };
  // Kept in slot order, so the first entry is the jade of the lowest filled slot.
  hero.exquisiteList = [...jadesOf(hero), jade].sort((a, b) => a.pos - b.pos);
}

function undress(player: Player, hero: Hero, jades: readonly ExquisiteInfo[]): void {
  takeOff(player, hero, jades);
  // The list is pushed before the refresh, so the client still has its old hero to measure against
  // when the attributes come.
  player.push(PacketID.WS_MSG_SOUL_JADE_DRESS_OFF, listOf(hero));
  refreshHero(player, hero);
}

/**
 * Changes the jade in place and returns it, so a worn jade is updated in the hero's record. Fight
 * is worked out again along with the level to keep the two in step.
 */
const setLevel = (jade: ExquisiteInfo, slv: number): ExquisiteInfo =>
  Object.assign(jade, { slv, fight: jadeFight(jade.itemId, slv) });

function payReset(player: Player, jades: readonly Jade[]): void {
  // One level 1 jade refuses the whole batch, before anything is spent.
  if (jades.some(({ slv }) => slv <= 1)) refuse('一级的玲珑不用重置');
  // The global value pairs qualities with prices.
  const prices = new Map(globalGoods(GLOBAL_ID.SOUL_JADE_RESET_COST).map(({ itemId, num }) => [itemId, num]));
  // Each jade adds an entry of its own, priced by its quality: three jades make three entries in a
  // single spend. A quality without a price refuses before that spend.
  player.spend(
    jades.map(jade => ({ itemId: ITEM_ID.INGOT, num: prices.get(qualityOf(jade)) ?? refuse('这枚玲珑不能重置') })),
  );
}

function jadeAttrs(_player: Player, hero: Hero): Attrs {
  const jades = jadesOf(hero);
  if (!jades.length) return new Map();
  const suits = tables.where('exquisite_suit', 'RoleLocation', locationOf(hero));
  const resonances = tables.where('exquisite_resonate', 'RoleLocation', locationOf(hero));
  // Suits are judged by the qualities of the worn jades, resonances by the jades themselves. Both
  // look only at rows for the hero's location, and rows that are not active add nothing below.
  const suitDic = suitStates(suits, jades.map(qualityOf));
  const resonanceDic = resonanceStates(resonances, jades);
  return attrsFrom([
    ...jades.flatMap(({ itemId, slv }) => jadeLevelRow(itemId, slv).StrengthAttr),
    ...suits.flatMap(row => (suitDic[row.SuitID]!.isActive ? row.EffectAttr : [])),
    ...resonances.flatMap(row => (resonanceDic[row.ResonateID]!.isActive ? row.ResonateAttr : [])),
  ]);
}

/** New jades of one quality in those of the slots that are open. */
export function fillSlots(player: Player, hero: Hero, slots: readonly number[], quality: number, slv: number): void {
  // Closed slots are skipped without a refusal, so callers may name slots that the hero's level
  // has not opened yet.
  for (const slot of slots.filter(one => isOpen(hero, one))) {
    // Takes the first jade of the slot's type with the wanted quality that lists the hero's
    // location. The tables must have one, or the destructuring throws.
    const { ExquisiteID: itemId } = tables
      .where('exquisite_config', 'ExquisiteType', typeOfSlot(hero, slot)!)
      .find(
        row => qualityOf({ itemId: row.ExquisiteID, slv }) === quality && row.RoleLocation.includes(locationOf(hero)),
      )!;
    setJade(player, hero, slot, { itemId, slv });
  }
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_SOUL_JADE_DRESS_ON]: (player, { roleUId = '', putOnMap = {} }) => {
      const hero = heroOf(player, roleUId);
      // Keys and values of one object come in the same order, so slots[i] belongs to uuids[i].
      const [slots, uuids] = [Object.keys(putOnMap).map(Number), Object.values(putOnMap)];
      // Every jade is read and checked against its slot before the first one leaves the bag. The
      // entries keep item and level, so the slots can still be filled once the stacks have been
      // drawn down.
      const jades = inBag(player, uuids);
      slots.forEach((slot, i) => checkFit(hero, slot, jades[i]!));
      for (const uuid of uuids) takeFromStack(player, uuid);
      slots.forEach((slot, i) => setJade(player, hero, slot, jades[i]!));
      player.push(PacketID.WS_MSG_SOUL_JADE_DRESS_ON, listOf(hero));
      refreshHero(player, hero);
    },

    /** The giver gets what the receiver wore, if that fits the slot. */
    [PacketID.WS_MSG_SOUL_JADE_EXCHANGE]: (player, { roleUId = '', pos = 0, roleUIdSrc = '', posSrc = 0 }) => {
      const [hero, giver] = [heroOf(player, roleUId), heroOf(player, roleUIdSrc)];
      if (hero === giver) refuse('这枚玲珑已经在身上了');
      const jade = jadeIn(giver, posSrc);
      checkFit(hero, pos, jade);
      // Looked up before either list changes, since it decides what the giver gets back.
      const former = jadesOf(hero).find(one => one.pos === pos);
      // Must come before the giver's slot is filled: setJade would otherwise send this jade to the
      // bag while the receiver wears it too.
      remove(giver, [jade]);
      // When the types differ, the former jade stays where it is, and the setJade for the receiver
      // puts it in the bag. When they match it is removed first, so that it moves to the giver
      // alone. Both moves keep the jade's uuid.
      if (former && typeOfSlot(giver, posSrc) === typeOfSlot(hero, pos)) {
        remove(hero, [former]);
        setJade(player, giver, posSrc, former, former.uuid);
      }
      setJade(player, hero, pos, jade, jade.uuid);
      player.push(PacketID.WS_MSG_SOUL_JADE_EXCHANGE, {
        ...listOf(hero),
        roleUIdSrc,
        exquisiteSrcList: jadesOf(giver),
      });
      refreshHero(player, giver);
      refreshHero(player, hero);
    },

    [PacketID.WS_MSG_SOUL_JADE_DRESS_OFF]: (player, { roleUId = '', pos }) => {
      const hero = heroOf(player, roleUId);
      // ALL_SLOTS strips the hero; for any other value the slot must hold a jade.
      undress(player, hero, pos === ALL_SLOTS ? jadesOf(hero) : [jadeIn(hero, pos)]);
    },

    [PacketID.WS_MSG_SOUL_JADE_UP_LEVEL]: (player, { roleUId = '', pos }) => {
      const hero = heroOf(player, roleUId);
      const jade = jadeIn(hero, pos);
      // The row of the present level has the price of the next one. An empty price marks the top
      // level.
      const cost = toGoods(jadeLevelRow(jade.itemId, jade.slv).StrengthCost);
      if (!cost.length) refuse('已经是最高等级');
      player.spend(cost);
      player.push(PacketID.WS_MSG_SOUL_JADE_UP_LEVEL, { roleUId, exquisite: setLevel(jade, jade.slv + 1) });
      refreshHero(player, hero);
    },

    [PacketID.WS_MSG_SOUL_JADE_SMELT]: (player, { meltingList = [] }) => {
      if (meltingList.length > MOST_SMELTED) refuse(`一炉最多熔${MOST_SMELTED}枚`);
      // Smelting returns the jade's own yield plus what its level refunds. The goods are worked
      // out before the stacks are taken.
      const goods = inBag(player, meltingList).flatMap(jade => [
        ...toGoods(configOf(jade.itemId).ResolveReturn),
        ...refundOf(jade),
      ]);
      for (const uuid of meltingList) takeFromStack(player, uuid);
      return { meltingRwList: player.give(goods) };
    },

    /** The reply has no body, so what comes back is pushed. */
    [PacketID.WS_MSG_SOUL_JADE_RESET_BAG]: (player, { resetList = [] }) => {
      const jades = inBag(player, resetList);
      payReset(player, jades);
      for (const uuid of resetList) takeFromStack(player, uuid);
      // The same jades return at level 1, while the refund below still reads the old levels from
      // the entries that inBag made.
      for (const { itemId } of jades) addJades(player, itemId, 1);
      player.give(jades.flatMap(refundOf), mwinTypeConst.REWARD_BAG_TYPE);
      player.push(PacketID.WS_MSG_SOUL_JADE_RESET_BAG, null);
    },

    [PacketID.WS_MSG_SOUL_JADE_RESET_DRESS]: (player, { roleUId = '', pos }) => {
      const hero = heroOf(player, roleUId);
      const jade = jadeIn(hero, pos);
      payReset(player, [jade]);
      // The refund has to come before setLevel, which changes this very jade: afterwards it would
      // be that of level 1.
      const resetRwList = player.give(refundOf(jade));
      player.push(PacketID.WS_MSG_SOUL_JADE_RESET_DRESS, { roleUId, exquisite: setLevel(jade, 1), resetRwList });
      refreshHero(player, hero);
    },
  },

  heroShare: { of: jadeAttrs },

  /** A hero whose level fell hands back the jades of the slots that closed. */
  afterRequest(player) {
    for (const hero of heroesOf(player)) {
      // Looks at every hero after each request, whatever lowered the level, and sends nothing when
      // all the jades are in open slots.
      const jades = jadesOf(hero).filter(({ pos }) => !isOpen(hero, pos));
      if (!jades.length) continue;
      undress(player, hero, jades);
      player.toast(`${tables.row('role', 'RoleID', hero.roleId).RoleName}戴不了的玲珑，已收回行囊`);
    }
  },

  veteran(player) {
    const [first, , third] = heroesOf(player);
    fillSlots(player, first!, [1, 2, 6], 6, 3);
    fillSlots(player, first!, [4], 5, 2);
    fillSlots(player, third!, [1, 3], 5, 2);
    // A spare for the bag: the item in the third hero's lowest filled slot, at level 4.
    addJades(player, jadesOf(third!)[0]!.itemId, 4);
  },
  bot(bot) {
    const hero = heroesOf(bot)[0]!;
    // Level 45 gives quality 5 at jade level 3, since 45 / 20 rounds up; level 20 gives quality 4
    // at level 1.
    fillSlots(bot, hero, JADE_SLOTS, hero.level >= 40 ? 5 : 4, Math.ceil(hero.level / 20));
  },
};
