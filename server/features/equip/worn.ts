// What heroes wear. A piece is either here or in the bag, under the same id.
import { CERTAIN, mknightEquipConst } from '#src/game/features/equip/KnightEquipConst';
import type { EquipInfo, EquipInfoSC } from '#src/gen/fields';
import { ATTR, type Attrs, attrsFrom, sumAttrs } from '../../base/attributes';
import { type Equip, equipRow, fromExtData, type Piece, rowsFor, toExtData } from '../../base/gear';
import type { Hero } from '../../base/heroes';
import { addPiece, takeFromStack } from '../../base/stacks';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const { POS_TYPE, WEAPON_TYPE, RESONATE_TYPE } = mknightEquipConst;

/**
 * equipUId is the id the piece also has in the bag, so it stays the same through dressing and
 * undressing.
 */
export type Worn = Piece & { equipUId: string };

/** The first star is certain. Each star lowers the chance of the next, and each failure raises it. */
const CHANCE = { PER_STAR: 1500, LEAST: 2500, PER_FAIL: 500 };
/** The column `EffectActive`: the column of a hero's row that `ActiveParam` must list. */
const ACTIVE_BY: Readonly<Record<number, 'SeriesID' | 'RoleID'>> = { 1: 'SeriesID', 2: 'RoleID' };

/**
 * Pieces are kept by the hero's roleUId. The third argument passes each list to sift with a test
 * that holds only for pieces the equipment table knows.
 */
const outfits = new PlayerState(
  'equipment',
  () => ({ byHero: {} as Record<string, Worn[]> }),
  ({ byHero }, _player, sift) => {
    for (const pieces of Object.values(byHero)) sift(pieces, one => !!tables.find('equipment', 'EquipID', one.equipId));
  },
);

/**
 * A hero who has worn nothing has no list, and the empty one returned here is not stored. Changes
 * go through takeOff and wear.
 */
export const wornBy = (player: Player, hero: Hero): readonly Worn[] => outfits.of(player).byHero[hero.roleUId] ?? [];

export const wornPiece = (player: Player, hero: Hero, equipUId: string): Worn =>
  wornBy(player, hero).find(piece => piece.equipUId === equipUId) ?? refuse('侠客没有穿着这件装备');

const slotOf = ({ equipId }: Piece): number => equipRow(equipId).EquipPosition;
const roleOf = (hero: Hero): Row<'role'> => tables.row('role', 'RoleID', hero.roleId);

/**
 * Limits depend on level, position and quality together; the table must have a row for the three.
 */
export const limitsOf = ({ EquipLv, EquipPosition, EquipQuality }: Equip): Row<'equipment_lv'> =>
  tables
    .where('equipment_lv', 'EquipLv', EquipLv)
    .find(row => row.EquipPosition === EquipPosition && row.EquipQuality === EquipQuality)!;

export function suits({ EquipPosition, WeaponType }: Equip, hero: Hero): boolean {
  const { SeriesID, RoleLocation } = roleOf(hero);
  // A weapon must match the hero's series. Other pieces fit anyone if normal, or else must match
  // the hero's location.
  return EquipPosition === POS_TYPE.WEAPON
    ? WeaponType === SeriesID
    : WeaponType === WEAPON_TYPE.NORMAL || WeaponType === RoleLocation;
}

export const isReadyFor = (equip: Equip, hero: Hero): boolean => hero.breakLv >= limitsOf(equip).role_lv;

export function takeOff(player: Player, hero: Hero, pieces: readonly Worn[]): void {
  // Stores a new list even when no pieces are given, which wear relies on. Pieces are compared by
  // identity, so they must come from wornBy.
  outfits.of(player).byHero[hero.roleUId] = wornBy(player, hero).filter(piece => !pieces.includes(piece));
  for (const piece of pieces) addPiece(player, piece.equipId, toExtData(piece), piece.equipUId);
}

/** What the slot held goes to the bag. */
export function wear(player: Player, hero: Hero, piece: Worn): Worn {
  // Keeps one piece to a slot, and also creates the hero's list if there was none, so the push
  // below has something to add to.
  takeOff(
    player,
    hero,
    wornBy(player, hero).filter(one => slotOf(one) === slotOf(piece)),
  );
  outfits.of(player).byHero[hero.roleUId]!.push(piece);
  return piece;
}

/**
 * Neither suits nor isReadyFor is asked here or in wear, so a caller that needs those limits must
 * ask them first.
 */
export function wearFromBag(player: Player, hero: Hero, equipUId: string): Worn {
  const { itemId, extData } = takeFromStack(player, equipUId);
  return wear(player, hero, { ...fromExtData(itemId, extData), equipUId });
}

export const strengthAttr = ({ equipId, sLv }: Piece) =>
  rowsFor('equipment_strength', equipId).find(row => row.StrongLv === sLv)?.StrengthAttr ?? [];

export const starAttr = ({ equipId, star }: Piece) =>
  rowsFor('equipment_star', equipId).find(row => row.StarLv === star)?.StarAttr ?? [];

/**
 * The floor applies before failures are added: a piece at the floor with 4 failures has 2500 + 4 *
 * 500 = 4500. CERTAIN caps the sum.
 */
export const starChance = ({ star, fails }: Piece): number =>
  Math.min(CERTAIN, Math.max(CHANCE.LEAST, CERTAIN - CHANCE.PER_STAR * star) + CHANCE.PER_FAIL * fails);

export function toEquipInfo(piece: Worn): EquipInfo {
  const { equipUId, equipId, sLv, exp, star, fight } = piece;
  return { equipUId, equipId, sLv, exp, star, fight, upStarRate: starChance(piece) };
}

/** The highest row that all its slots meet. */
function resonance(pieces: readonly Piece[], type: number): Row<'equipment_resonate'> | undefined {
  // The last matching row wins, so the rows must be in rising order. Each slot listed needs a
  // single piece that meets both the strength level and the stars.
  return tables
    .where('equipment_resonate', 'ResonateType', type)
    .findLast(({ ActivePosition, StrongLv, StarLv }) =>
      ActivePosition.every(slot =>
        pieces.some(one => slotOf(one) === slot && one.sLv >= StrongLv && one.star >= StarLv),
      ),
    );
}

export function resonanceLevels(player: Player, hero: Hero): Omit<EquipInfoSC, 'equipList'> {
  // 0 stands for no resonance reached.
  const level = (type: number) => resonance(wornBy(player, hero), type)?.ResonateLV ?? 0;
  return { roleUId: hero.roleUId, sLvReso: level(RESONATE_TYPE.STRONG), starReso: level(RESONATE_TYPE.UP_STAR) };
}

export const equipInfoOf = (player: Player, hero: Hero): EquipInfoSC => ({
  ...resonanceLevels(player, hero),
  equipList: wornBy(player, hero).map(toEquipInfo),
});

/** A piece's own fight value covers its level, stars and evolution; the other effects add theirs. */
function pieceAttrs(piece: Piece, hero: Hero): Attrs {
  const { OriginAttr, EffectSuit } = equipRow(piece.equipId);
  const effects = tables
    .where('equipment_effect', 'EffectSuit', EffectSuit)
    .filter(({ StarLv, EffectActive, ActiveParam }) => {
      // An EffectActive other than 1 or 2 has no column and so applies to any hero. ActiveParam
      // may be a single value or a list, hence the flat and the conversion to numbers.
      const column = ACTIVE_BY[EffectActive];
      return StarLv <= piece.star && (!column || [ActiveParam].flat().map(Number).includes(roleOf(hero)[column]));
    });
  // Splits the effects by whether the row has an evolution level, so that each effect counts once.
  const added = (byEvolution: boolean) =>
    effects.flatMap(row => (!!row.EvolutionLv === byEvolution ? row.EffectAttr : []));
  const own = attrsFrom([...OriginAttr, ...strengthAttr(piece), ...starAttr(piece), ...added(true)]);
  // set replaces whatever fight value the piece's own attributes gave, since piece.fight covers
  // them already. The other effects are summed in only after that, so theirs is added on top.
  return sumAttrs([own.set(ATTR.FIGHT, piece.fight), attrsFrom(added(false))]);
}

export function outfitAttrs(player: Player, hero: Hero): Attrs {
  const pieces = wornBy(player, hero);
  if (!pieces.length) return new Map();
  // Each resonance type gives the bonus of one row at most, judged over the whole outfit, so it is
  // added once and not for each piece.
  const bonuses = Object.values(RESONATE_TYPE).flatMap(type => resonance(pieces, type)?.ResonateAttr ?? []);
  return sumAttrs([...pieces.map(piece => pieceAttrs(piece, hero)), attrsFrom(bonuses)]);
}
