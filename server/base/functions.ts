// Which functions of the game are open. One that has opened stays open.
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { PacketID } from '#src/game/net/PacketID';
import type { FunctionInfo } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

const { UNLOCKED, REWARD_GETED } = mfunctionUnlockConst.UNLOCK_STATUS;

/** The `UNLOCK_STATUS` of each function that the client has been told of. */
export const functions = new PlayerState('functions', () => ({ status: {} as Record<number, number> }));

const isMet = (player: Player, row: Row<'scene_function'>): boolean =>
  isReached(player, row.UnlockType, row.UnlockProgress);

/** An id without a row is open, as in the client. */
export function isFunctionOpen(player: Player, functionId: number): boolean {
  const row = tables.find('scene_function', 'FunctionID', functionId);
  return !row || functionId in functions.of(player).status || isMet(player, row);
}

export function requireFunction(player: Player, functionId: number): void {
  if (!isFunctionOpen(player, functionId))
    refuse(`${tables.row('scene_function', 'FunctionID', functionId).FunctionName}还没有开放`);
}

export const isRewardTaken = (player: Player, functionId: number): boolean =>
  functions.of(player).status[functionId] === REWARD_GETED;

/** Records and returns those that have opened since the last call. */
function openNew(player: Player): FunctionInfo[] {
  const { status } = functions.of(player);
  const fresh = tables.rows('scene_function').filter(row => !(row.FunctionID in status) && isMet(player, row));
  for (const { FunctionID } of fresh) status[FunctionID] = UNLOCKED;
  return fresh.map(row => ({ functionId: row.FunctionID, status: UNLOCKED }));
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GUIDE_INFO]: player => {
      openNew(player);
      const all = Object.entries(functions.of(player).status);
      return { functionList: all.map(([id, status]) => ({ functionId: Number(id), status })) };
    },
  },
  atLogin: player => void openNew(player),
  afterRequest(player) {
    const functionInfo = openNew(player);
    if (functionInfo.length) player.push(PacketID.WS_MSG_GUIDE_UPDATE_INFO, { functionInfo });
  },
};
