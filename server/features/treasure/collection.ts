// The treasures that a player has activated, and what they add to heroes and income.
import {
  entriesInForce,
  incomeFactor as incomeFactorOf,
  type TreasureTables,
} from '#src/game/features/treasure/effectsInForce';
import type { JewelleryInfo } from '#src/gen/fields';
import { type Attrs, attrsFrom, sumAttrs } from '../../base/attributes';
import type { Hero } from '../../base/heroes';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

export interface Treasure {
  modelId: number;
  lv: number;
  star: number;
  awaken: number;
  /** The stars whose challenge was won. */
  challenges: number[];
}

/** Fight power for each step, times the quality. */
const POWER = { ACTIVE: 10, LEVEL: 2, STAR: 10, AWAKE: 40 };

/**
 * The last argument passes a test that holds for treasures with a row in `treasure_base`. `rowOf`
 * looks that row up by `modelId` with no branch for a missing one, and the power, star and hero
 * sums below all go through it.
 */
export const treasures = new PlayerState(
  'treasures',
  () => ({
    active: [] as Treasure[],
    /** The last talent learned. */
    talentId: 0,
  }),
  ({ active }, _player, sift) => sift(active, ({ modelId }) => !!tables.find('treasure_base', 'TreasureID', modelId)),
);

export const rowOf = ({ modelId }: Treasure): Row<'treasure_base'> =>
  tables.row('treasure_base', 'TreasureID', modelId);

export const findTreasure = (player: Player, treasureId: number): Treasure | undefined =>
  treasures.of(player).active.find(one => one.modelId === treasureId);

export const treasureOf = (player: Player, treasureId: number): Treasure =>
  findTreasure(player, treasureId) ?? refuse('这件珍宝还没激活');

export const isTreasureActive = (player: Player, treasureId: number): boolean => !!findTreasure(player, treasureId);

/**
 * Stars count from 0 and `treasure_star` has one row for each star of a quality, the zero star
 * included. Six rows therefore mean that star 5 is full.
 */
export const isFullStar = (own: Treasure): boolean =>
  own.star >= tables.where('treasure_star', 'Quality', rowOf(own).Quality).length - 1;

/**
 * Quality multiplies the whole sum, so a step is worth more on a better treasure. Quality 3 at
 * level 20, star 4 and awakened once gives 3 * (10 + 40 + 40 + 40) = 390.
 */
export const treasurePower = (own: Treasure): number =>
  rowOf(own).Quality * (POWER.ACTIVE + POWER.LEVEL * own.lv + POWER.STAR * own.star + POWER.AWAKE * own.awaken);

export const infoOf = (own: Treasure): JewelleryInfo => ({ ...own, power: treasurePower(own) });

/**
 * One number is enough to tell what was learned, because talents are learned in the order of their
 * ids. A `talentId` of 2 gives the rows 1 and 2, and 0 stands for none if ids start at 1.
 */
export const learnedTalents = (player: Player): Row<'treasure_talent'>[] =>
  tables.rows('treasure_talent').filter(row => row.Talent_ID <= treasures.of(player).talentId);

const effectTables: TreasureTables = {
  treasure: id => tables.row('treasure_base', 'TreasureID', id),
  resonances: () => tables.rows('treasure_resonance'),
  talents: () => tables.rows('treasure_talent'),
  effect: (id, level) => tables.where('treasure_effect', 'EffectID', id).find(row => row.EffectLv === level),
  // The level is a position among the rows of the entry here, counted from 0, while `effect` above
  // compares it with a column. The order of the rows in `treasure_effect_entry` therefore matters.
  entry: (id, level) => tables.where('treasure_effect_entry', 'EntryID', id)[level],
};

function entriesOf(player: Player) {
  const { active, talentId } = treasures.of(player);
  return entriesInForce(active, talentId, effectTables);
}

/** The base attributes go to heroes of their weapon, the effects to all. */
export function treasureShare(player: Player, hero: Hero): Attrs {
  const { active } = treasures.of(player);
  // Without a treasure the share is empty, whatever `talentId` says, and the hero's role is not
  // looked up.
  if (!active.length) return new Map();
  const { SeriesID } = tables.row('role', 'RoleID', hero.roleId);
  const base = active.flatMap(own => {
    // The level serves as the index, so level 0 takes the first row. A level beyond the rows gives
    // `undefined`, which the next line turns into no attributes.
    const row = tables.where('treasure_att', 'InspireType', rowOf(own).InspireType)[own.lv];
    return row?.WeaponType === SeriesID ? [attrsFrom(row.AttList)] : [];
  });
  // Entries without an `AttrID` add nothing to a hero. `incomeFactor` hands over the whole list,
  // unfiltered.
  const effects = entriesOf(player).filter(({ AttrID }) => AttrID);
  return sumAttrs([...base, attrsFrom(effects.map(({ AttrID, Value }) => [AttrID, Value]))]);
}

export const incomeFactor = (player: Player, itemId: number): number => incomeFactorOf(entriesOf(player), itemId);
