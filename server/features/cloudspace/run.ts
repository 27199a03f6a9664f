// A player's way through the dungeon in one cycle, and how the client is told of it.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import type { ItemListInfo, SoGrid, SoShopItem } from '#src/gen/fields';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { nearest, PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

export const SALVE = ITEM_ID.HEIYUDUANXUGAO;
export const POISON = ITEM_ID.SANXIAODUANCHANGSAN;
export const DRUM = mcloudSpaceConst.TRADER_ITEMID;
const DUNGEON_ITEMS: readonly number[] = [SALVE, POISON, DRUM];

export interface Walker {
  roleUId: string;
  /** Kept for a hero who leaves the player during the cycle. */
  roleId: number;
  /** From 0 to 1, so that wounds keep their weight when the hero grows. */
  health: number;
}

export interface Foe {
  /** Its row of `singledout_mission`. */
  id: number;
  isBoss: boolean;
  health: number;
  cells: Required<SoGrid>[];
}

export const newRun = () => ({
  /** 0 until the first cycle begins. */
  endTime: 0,
  floor: 1,
  roster: [] as Walker[],
  foes: [] as Foe[],
  /** By attribute id, in hundredths of a percent. */
  buffs: {} as Record<number, number>,
  /** By item id. */
  uses: {} as Record<number, number>,
  shop: [] as SoShopItem[],
  claimed: [] as number[],
  guardsBeaten: 0,
  bossesBeaten: 0,
  poisonsBought: 0,
  quickFights: 0,
});

/** Each floor has its own guards, and the boss after them. */
export const foeId = (floor: number, slot: number): number => 10 * floor + slot + 1;

export const cloud = new PlayerState(
  'cloudspace',
  () => ({ ...newRun(), topFloor: 0, spinsByItself: false }),
  (saved, _player, sift) => {
    sift(saved.roster, ({ roleId }) => !!tables.find('role', 'RoleID', roleId));
    sift(saved.shop, ({ ShopID }) => !!tables.find('singledout_shop', 'ShopID', ShopID));
    saved.shop.forEach((entry, place) => (entry.uuid = place + 1));
    const last = tables.rows('singledout_floor').at(-1)!.Floor;
    saved.topFloor = nearest(saved.topFloor, 0, last);
    saved.floor = nearest(saved.floor, 1, last);
    saved.foes.forEach((foe, slot) => (foe.id = foeId(saved.floor, slot)));
  },
);

export type Run = ReturnType<typeof cloud.of>;

export const constantValue = (id: number) => tables.row('singledout_constant', 'Id', id).Value;
export const constant = (id: number): number => Number(constantValue(id)[0]![0]);

export function startedRun(player: Player): Run {
  const run = cloud.of(player);
  return run.roster.length ? run : refuse('先挑好上云的侠客');
}

/** They lie in the bag like other items; the dungeon counts their uses. */
export const isDungeonItem = ({ itemId }: { itemId: number }): boolean => DUNGEON_ITEMS.includes(itemId);

export function itemsOf(player: Player): ItemListInfo[] {
  const { uses } = cloud.of(player);
  return DUNGEON_ITEMS.map(itemId => ({
    itemId,
    num: player.count(itemId),
    extData: { [itemId]: String(uses[itemId] ?? 0) },
  }));
}

/** Spends one, within the cycle's limit. Returns how often it has been used now. */
export function useItem(player: Player, itemId: number, limitId: number): number {
  const { uses } = cloud.of(player);
  const used = uses[itemId] ?? 0;
  if (used >= constant(limitId)) refuse('这一轮的使用次数用完了');
  player.spend([{ itemId, num: 1 }]);
  return (uses[itemId] = used + 1);
}
