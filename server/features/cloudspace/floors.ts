// Floors: what their cells hide, and what a beaten monster gives up.
import { gridIdOf, mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import type { SingledOutChooseGridSC, SoGrid } from '#src/gen/fields';
import { reportScore } from '../../base/boards';
import { type Goods, merged, rewardGoods, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { type Row, tables } from '../../core/Tables';
import { cloud, constant, DRUM, type Foe, foeId, isDungeonItem, POISON, type Run, SALVE } from './run';

const { AFFAIR_ID, BUFF_TYPE, G_ID, GRID_STATE, SERTOCLI } = mcloudSpaceConst;
/** Of a floor's cells, the share that hides something. */
const EVENT_SHARE = 0.6;
/** Every floor has each event once; its other events are drawn from these. */
const COMMON_EVENTS = [AFFAIR_ID.ATTCK_BUFF, AFFAIR_ID.ATTCK_CRIT, AFFAIR_ID.LOW_BOX, AFFAIR_ID.LOW_BOX];

const BUFFS: Readonly<Record<number, { attr: number; percent: number; capId: number }>> = {
  [AFFAIR_ID.ATTCK_BUFF]: { attr: BUFF_TYPE.Att, percent: 4, capId: G_ID.ATTCK_BUFF_MAX },
  [AFFAIR_ID.ATTCK_CRIT]: { attr: BUFF_TYPE.CritRate, percent: 2, capId: G_ID.ATTACK_CRIT_MAX },
  [AFFAIR_ID.SUCK_HP]: { attr: BUFF_TYPE.AssimilateHpRate, percent: 3, capId: G_ID.SUCK_HP_MAX },
};
const FINDS: Readonly<Record<number, number>> = { [AFFAIR_ID.POTION]: SALVE, [AFFAIR_ID.POISON]: POISON };
/** Rows of `reward_singledout`. */
const BOXES: Readonly<Record<number, number>> = { [AFFAIR_ID.LOW_BOX]: 12000001, [AFFAIR_ID.HIGH_BOX]: 12000002 };

export const floorRow = (floor: number) => tables.row('singledout_floor', 'Floor', floor);
export const layoutOf = (floor: number) => tables.row('singledout_mode', 'ModeId', floorRow(floor).Mode);

export const missionOf = ({ id }: Foe): Row<'mission'> =>
  tables.row('mission', 'MissionID', tables.row('singledout_mission', 'Id', id).MissionID);

/** Deals the floor's events by the player's chance. */
export function enterFloor(player: Player, floor: number): void {
  const { random } = player;
  const run = cloud.of(player);
  const { LowerAxis1, LowerAxis2 } = layoutOf(floor);
  const guarded = [...LowerAxis1, LowerAxis2];
  const size = guarded.flat().length;
  const count = Math.min(constant(G_ID.AFFAIR_NUM_MAX), Math.round(size * EVENT_SHARE));
  const kinds = random.shuffled<number>(Object.values(AFFAIR_ID));
  const deck = random.shuffled(
    Array.from({ length: size }, (_, i) => (i < count ? (kinds[i] ?? random.pick(COMMON_EVENTS)) : 0)),
  );
  run.floor = floor;
  run.foes = guarded.map((cells, slot) => ({
    id: foeId(floor, slot),
    isBoss: slot === LowerAxis1.length,
    health: 1,
    cells: cells.map(cell => ({ id: gridIdOf(cell), state: GRID_STATE.LOCK, eventId: deck.pop()! })),
  }));
  if (floor > run.topFloor) setTopFloor(player, floor);
}

export function setTopFloor(player: Player, floor: number): void {
  cloud.of(player).topFloor = floor;
  reportScore(player.game, mrankConst.RANK_ID.CLOUD_SPACE, player.id, floor);
}

/** A monster that may be fought or poisoned now. */
export function targetOf({ foes }: Run, id: number | undefined): Foe {
  const foe = foes.find(one => one.id === id && one.health) ?? refuse('这里已经没有人守着了');
  return foe.isBoss && foes.some(one => !one.isBoss && one.health) ? refuse('守卫都倒了，才轮到层主') : foe;
}

/** Pays the monster's reward, reveals its cells and grants what needs no tap. `spins` are pushes for after the result. */
export function beat(player: Player, foe: Foe): { reward: Goods[]; spins: SingledOutChooseGridSC[] } {
  const run = cloud.of(player);
  foe.health = 0;
  run[foe.isBoss ? 'bossesBeaten' : 'guardsBeaten']++;
  const spins: SingledOutChooseGridSC[] = [];
  for (const cell of foe.cells) {
    const [buff, itemId] = [BUFFS[cell.eventId], FINDS[cell.eventId]];
    cell.state = GRID_STATE.RECEVIE;
    if (buff) {
      const { attr, percent, capId } = buff;
      run.buffs[attr] = Math.min((run.buffs[attr] ?? 0) + percent * 100, constant(capId) * 100);
    } else if (itemId) player.give([{ itemId, num: 1 }]);
    else if (cell.eventId === AFFAIR_ID.TURNTABLE && run.spinsByItself) {
      // The result of the fight already tells of dungeon items.
      const itemList = spin(player).goods.filter(goods => !isDungeonItem(goods));
      spins.push({ itemList, gridList: [cell], serToCli: SERTOCLI.YES });
    } else if (cell.eventId) cell.state = GRID_STATE.UNRECEVIE;
  }
  return { reward: player.give(rewardGoods(missionOf(foe).RewardID)), spins };
}

function drawPrize(player: Player): { row: Row<'singledout_turntable'>; prize: Goods[] } {
  const row = player.random.pick(tables.rows('singledout_turntable'), ({ IsShow }) => (IsShow ? 1 : 2));
  return { row, prize: toGoods([row.Item as [number, number]]) };
}

function spin(player: Player): { row: Row<'singledout_turntable'>; goods: Goods[] } {
  const { row, prize } = drawPrize(player);
  return { row, goods: player.give(prize) };
}

/**
 * What lies in the boxes and on the wheels that the player leaves behind, revealed and not taken. A drum calls the
 * trader whom he has passed by.
 */
export function leftBehind(player: Player): Goods[] {
  const events = cloud
    .of(player)
    .foes.flatMap(({ cells }) =>
      cells.flatMap(({ state, eventId }) => (state === GRID_STATE.UNRECEVIE ? eventId : [])),
    );
  return merged(
    events.flatMap(eventId => {
      const box = BOXES[eventId];
      if (box) return rewardGoods(box);
      if (eventId === AFFAIR_ID.TRADER) return { itemId: DRUM, num: 1 };
      return eventId === AFFAIR_ID.TURNTABLE ? drawPrize(player).prize : [];
    }),
  );
}

/** Marks a revealed cell with one of these events as taken. */
export function takeCell({ foes }: Run, gridId: number, eventIds: readonly number[]): Required<SoGrid> {
  const cell = foes.flatMap(foe => foe.cells).find(({ id }) => id === gridId);
  if (cell?.state !== GRID_STATE.UNRECEVIE || !eventIds.includes(cell.eventId)) return refuse('这朵云上没有东西');
  cell.state = GRID_STATE.RECEVIE;
  return cell;
}

/** A box or a wheel. A wheel that the player spins is told as rows of its table, all else as items. */
export function openCell(player: Player, run: Run, gridId: number): { reply: SingledOutChooseGridSC; goods: Goods[] } {
  const cell = takeCell(run, gridId, [AFFAIR_ID.TURNTABLE, AFFAIR_ID.LOW_BOX, AFFAIR_ID.HIGH_BOX]);
  const box = BOXES[cell.eventId];
  const { row, goods } = box ? { row: null, goods: player.give(rewardGoods(box)) } : spin(player);
  const reply = { gridList: [cell], serToCli: SERTOCLI.NO, itemList: goods };
  if (!row || run.spinsByItself) return { reply, goods };
  const entry = ({ ID }: Row<'singledout_turntable'>) => ({ itemId: ID, num: 1 });
  const allItemList = tables.rows('singledout_turntable').map(entry);
  return { reply: { ...reply, itemList: [entry(row)], allItemList }, goods };
}
