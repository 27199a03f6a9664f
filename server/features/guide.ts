// Guides, and the rewards of functions that have opened.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { CLAIM_ALL, MISSION_CONDITION } from '#src/game/features/guide/GuideConst';
import { PacketID } from '#src/game/net/PacketID';
import { functions, isFunctionOpen, isRewardTaken } from '../base/functions';
import type { Feature } from '../core/Feature';
import { rewardGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

const { UNLOCKED, REWARD_GETED } = mfunctionUnlockConst.UNLOCK_STATUS;
/** The veteran has left the rewards of this many functions unclaimed. */
const VETERAN_UNCLAIMED = 2;

export const guides = new PlayerState('guides', () => ({ triggered: [] as number[], done: [] as number[] }));

/** Guides without a condition, and those of a mission, are triggered by the client. */
function isDue(player: Player, { UnlockCondition, UnlockProgress, ClentOnly }: Row<'functionguide'>): boolean {
  if (ClentOnly || !UnlockCondition[0] || UnlockCondition[0] === MISSION_CONDITION) return false;
  return UnlockCondition.every((type, i) => isReached(player, type, UnlockProgress[i]!));
}

/** Records and returns the guides that have become due since the last call. */
function triggerNew(player: Player): number[] {
  const { triggered, done } = guides.of(player);
  const fresh = tables
    .rows('functionguide')
    .filter(row => !triggered.includes(row.GuideID) && !done.includes(row.GuideID) && isDue(player, row))
    .map(row => row.GuideID);
  triggered.push(...fresh);
  return fresh;
}

/** The announced functions that are open, in the order of their opening. */
const openPreviews = (player: Player) =>
  tables
    .rows('scene_function')
    .filter(row => row.FunctionPreview && isFunctionOpen(player, row.FunctionID))
    .toSorted((a, b) => a.ShowOrder - b.ShowOrder);

const unclaimed = (player: Player) =>
  openPreviews(player).filter(row => row.RewardID && !isRewardTaken(player, row.FunctionID));

const rewardList = (player: Player) => ({
  functionRewardList: unclaimed(player).map(row => ({ functionId: row.FunctionID, status: UNLOCKED })),
  lastFunctionId: openPreviews(player).at(-1)?.FunctionID ?? 0,
});

function markClaimed(player: Player, rows: readonly Row<'scene_function'>[]): void {
  for (const { FunctionID } of rows) functions.of(player).status[FunctionID] = REWARD_GETED;
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GUID_REWARD_INFO]: rewardList,
    [PacketID.WS_MSG_GUIDE_GET_REWARD]: (player, { funcType, functionId }) => {
      const rows = unclaimed(player).filter(row => funcType === CLAIM_ALL || row.FunctionID === functionId);
      if (!rows.length) refuse('暂无可领取');
      markClaimed(player, rows);
      const goods = rows.flatMap(row => rewardGoods(row.RewardID));
      const received = player.give(goods, mwinTypeConst.REWARD_TYPE_FUNC_UNLOCK);
      player.push(PacketID.WS_MSG_GUID_REWARD_INFO, rewardList(player));
      return { funcType, FunctionId: functionId, rewardList: received };
    },

    [PacketID.WS_MSG_GUIDE_LIST]: player => {
      const { triggered, done } = guides.of(player);
      return { infos: triggered.filter(id => !done.includes(id)).map(guideId => ({ guideId, nodeId: 0 })) };
    },
    /** A key step ends a guide too: guides restart from their first step, which may not be possible twice. */
    [PacketID.WS_MSG_GUIDE_COM]: (player, { guideId, nodeId }) => {
      if (!tables.find('functionguide', 'GuideID', guideId)?.Script.includes(nodeId)) refuse('没有这一步引导');
      const { done } = guides.of(player);
      if (!done.includes(guideId)) done.push(guideId);
    },
  },
  atLogin: player => void triggerNew(player),
  afterRequest(player) {
    for (const guideId of triggerNew(player)) player.push(PacketID.WS_MSG_GUIDE_UPDATE, { guideId });
  },
  veteran(player) {
    guides.of(player).done = tables.rows('functionguide').map(row => row.GuideID);
    markClaimed(player, unclaimed(player).slice(0, -VETERAN_UNCLAIMED));
  },
};
