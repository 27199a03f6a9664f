// Who or what a draw brings, by the weights of the tables.
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import type { Goods } from '../../core/goods';
import type { Random } from '../../core/Random';
import { type Row, tables } from '../../core/Tables';

const { RECRUIT_JHL } = mrecruitConst.RECRUIT_TYPE;
const { SUMMON_TYPE, POOL_TYPE } = mrecruitConst.WISH.WISH_CONFIG_TYPE;

/** From this quality on a hero resets the pity counter. */
export const RARE = 5;
/** How much likelier a wished hero is than others of the same quality. */
const WISH_WEIGHT = 4;
/** The prayer pool's group that gives goods; its other group gives the target. */
const PRAYER_GOODS = 0;

type Entry = Row<'summon_pool_advance'>;

/** From a column that holds one item id and its count. */
export const goodsOf = ([itemId = 0, num = 0]: readonly number[]): Goods[] => [{ itemId, num }];

export const campOfHero = (roleId: number): number =>
  tables.row('role_factions', 'FactionsID', tables.row('role', 'RoleID', roleId).FactionID).CampID;

const belongsTo = (camp: number, roleId: number): boolean =>
  tables.row('summon_wish', 'Camp', camp).CampList.includes(campOfHero(roleId));

/** Each hero of the pool with its share of all draws. */
export function chancesOf(type: number): { entry: Entry; chance: number }[] {
  const sum = (rows: readonly { Weight: number }[]) => rows.reduce((total, row) => total + row.Weight, 0);
  const groups = tables.where('summon_pool', 'SummonType', type);
  return groups.flatMap(group => {
    const entries = tables.where('summon_pool_advance', 'SummonType', type).filter(e => e.PoolType === group.PoolType);
    return entries.map(entry => ({ entry, chance: (group.Weight / sum(groups)) * (entry.Weight / sum(entries)) }));
  });
}

export interface DrawRules {
  onlyRare?: boolean;
  /** A row of `summon_wish`; only its heroes come. */
  camp?: number;
  wishes?: readonly number[];
  /** Multiplies the weight of the rare heroes. */
  luck?: number;
}

/** Camp and wishes decide only who comes of the quality drawn, so each quality keeps the chance that the help shows. */
export function drawHero(random: Random, type: number, rules: DrawRules = {}): Entry {
  const { onlyRare, camp, wishes = [], luck = 1 } = rules;
  const all = chancesOf(type).filter(({ entry }) => !onlyRare || entry.RoleQuality >= RARE);
  const drawn = random.pick(all, ({ entry, chance }) => chance * (entry.RoleQuality >= RARE ? luck : 1)).entry;
  if (!camp) return drawn;
  const peers = all.filter(({ entry }) => entry.RoleQuality === drawn.RoleQuality && belongsTo(camp, entry.RoleID));
  return random.pick(peers, ({ entry, chance }) => chance * (wishes.includes(entry.RoleID) ? WISH_WEIGHT : 1)).entry;
}

/** Goods, or null for the prayer's target. */
export function drawPrayer(random: Random): Goods[] | null {
  const group = random.pick(tables.where('summon_pool', 'SummonType', RECRUIT_JHL), row => row.Weight);
  if (group.PoolType !== PRAYER_GOODS) return null;
  return goodsOf(random.pick(tables.where('jianghu_pool', 'Type', PRAYER_GOODS), row => row.Weight).Reward);
}

export function wishableHeroes(camp: number): number[] {
  const { WishRoleQuality } = tables.row('summon_wish', 'Camp', camp);
  return tables
    .where('summon_pool_advance', 'SummonType', SUMMON_TYPE)
    .filter(row => row.PoolType === POOL_TYPE && row.RoleQuality >= WishRoleQuality && belongsTo(camp, row.RoleID))
    .map(row => row.RoleID);
}
