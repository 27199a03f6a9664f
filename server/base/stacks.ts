// The stacks in a player's bag.
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { mtreasureEquipConst } from '#src/game/features/treasure/TreasureEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { freeId, PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { freshPiece, jadeFight, toExtData } from './gear';

export interface Stack {
  uuid: string;
  itemId: number;
  num: number;
  type: number;
  /** Of equipment: `slv`, `sExp`, `star`, `fight` and `tExp`. Of a soul jade: `slv` and `fight`. */
  extData?: Record<string, string>;
}

const BAG_SIZE = 999;
/** Nothing in the game takes these. */
const IDLE = new Set<number>([
  ...mtreasureEquipConst.TREASURE_EQUIP_FRAGMENT_NORMAL_URL,
  ITEM_ID.BLUE_WUDANGPAI_XINWU,
  ITEM_ID.BLUE_TIANSHABANG_XINWU,
  ITEM_ID.BLUE_HEISHUIMEN_XINWU,
  ITEM_ID.BLUE_TIANJIGONG_XINWU,
  ITEM_ID.BLUE_SHUMIBIEYUAN_XINWU,
  ITEM_ID.BLUE_EERHUNBU_XINWU,
  ITEM_ID.TEST_1,
  ITEM_ID.TEST_2,
  ITEM_ID.TEST_3,
  ITEM_ID.TEST_4,
  ITEM_ID.SPECIAL_PROPS_3,
  ITEM_ID.SPECIAL_PROPS_4,
  ITEM_ID.SPECIAL_PROPS_5,
  ITEM_ID.SPECIAL_PROPS_6,
  ITEM_ID.SPECIAL_PROPS_7,
  ITEM_ID.SPECIAL_PROPS_8,
  ITEM_ID.SPECIAL_PROPS_9,
  ITEM_ID.SPECIAL_PROPS_10,
]);

const bag = new PlayerState(
  'stacks',
  () => ({ nextId: 1, stacks: [] as Stack[] }),
  (saved, player, sift) => {
    sift(saved.stacks, ({ itemId }) => !!tables.find('item', 'ItemID', itemId));
    saved.nextId = freeId(
      saved.nextId,
      saved.stacks.map(({ uuid }) => uuid),
    );
    for (const stack of saved.stacks) stack.uuid ||= newUuid(player);
  },
);

export const stacksOf = (player: Player): readonly Stack[] => bag.of(player).stacks;

/** Refuses where the player has no such stack. */
export const stackOf = (player: Player, uuid: string): Stack =>
  stacksOf(player).find(stack => stack.uuid === uuid) ?? refuse('包袱里没有这样东西');

/** Tells the client of stacks that were changed in place. */
export function pushStacks(player: Player, stacks: readonly Stack[]): void {
  player.push(PacketID.WS_MSG_PACKAGE_UPDATE_PUSH, { itemlList: [...stacks] });
}

/** Puts in one piece with a state of its own, such as equipment that was taken off. */
export function addPiece(player: Player, itemId: number, extData: Record<string, string>, uuid?: string): Stack {
  const stack = Object.assign(newStack(player, itemId, uuid), { num: 1, extData });
  pushStacks(player, [stack]);
  return stack;
}

/** Jades of one kind and level share a stack. It announces nothing. */
export function addJades(player: Player, itemId: number, level: number, num = 1): void {
  const slv = String(level);
  const stack =
    stacksOf(player).find(one => one.itemId === itemId && one.extData?.slv === slv) ?? newStack(player, itemId);
  Object.assign(stack, { num: stack.num + num, extData: { slv, fight: String(jadeFight(itemId, level)) } });
  pushStacks(player, [stack]);
}

/** Takes from one particular stack, or refuses. Unlike `player.spend` it announces nothing. */
export function takeFromStack(player: Player, uuid: string, num = 1): Stack {
  const stack = stackOf(player, uuid);
  if (!Number.isInteger(num) || num < 1 || num > stack.num) refuse('数目不对');
  stack.num -= num;
  const { stacks } = bag.of(player);
  if (!stack.num) stacks.splice(stacks.indexOf(stack), 1);
  pushStacks(player, [stack]);
  return { ...stack, num };
}

/** Also for a piece that leaves its stack. */
export const newUuid = (player: Player): string => `${player.id}_s${bag.of(player).nextId++}`;

function newStack(player: Player, itemId: number, uuid = newUuid(player)): Stack {
  const type = tables.row('item', 'ItemID', itemId).ItemType;
  const stack = { uuid, itemId, num: 0, type };
  bag.of(player).stacks.push(stack);
  return stack;
}

function add(player: Player, itemId: number, num: number): void {
  const { ItemType } = tables.row('item', 'ItemID', itemId);
  if (ItemType === ITEM_TYPE.SOUL_JADE) return addJades(player, itemId, 1, num);
  if (ItemType === ITEM_TYPE.EQUIP) {
    for (let i = 0; i < num; i++) addPiece(player, itemId, toExtData(freshPiece(itemId)));
    return;
  }
  const stack = stacksOf(player).find(one => one.itemId === itemId && !one.extData) ?? newStack(player, itemId);
  stack.num += num;
  pushStacks(player, [stack]);
}

/** For equipment, the least upgraded pieces are taken first. */
function take(player: Player, itemId: number, num: number): void {
  const worth = (stack: Stack) => Number(stack.extData?.fight ?? 0);
  const stacks = stacksOf(player).filter(stack => stack.itemId === itemId);
  for (const stack of stacks.sort((a, b) => worth(a) - worth(b)))
    if (num) num -= takeFromStack(player, stack.uuid, Math.min(num, stack.num)).num;
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GET_PACKAGE_LIST]: player => ({
      itemlList: [...stacksOf(player)],
      minBagSize: 0,
      maxBagSize: BAG_SIZE,
    }),
  },
  keeper: {
    count: (player, itemId) =>
      stacksOf(player).reduce((sum, stack) => sum + (stack.itemId === itemId ? stack.num : 0), 0),
    change: (player, itemId, by) => (by > 0 ? add(player, itemId, by) : take(player, itemId, -by)),
  },
  /** Some of everything that lies in a bag and is good for something. */
  veteran(player) {
    for (const { ItemID, ItemType, BagType } of tables.rows('item')) {
      if (!BagType || BagType === mbagConst.PROP_TYPE.Role || ItemID === mbagConst.COMMON_HERO_SIGN || IDLE.has(ItemID))
        continue;
      const isLook = ItemType >= ITEM_TYPE.PERSONAL_TITLE && ItemType <= ITEM_TYPE.PERSONAL_IMAGE;
      const isPiece = ItemType === ITEM_TYPE.EQUIP || ItemType === ITEM_TYPE.SOUL_JADE;
      player.give([{ itemId: ItemID, num: isLook ? 1 : isPiece ? 2 : 100 + ((ItemID * 7) % 61) }]);
    }
  },
};
