import { mtrace } from '#src/framework';
import type { DeedsBaseInfo } from '#src/gen/messages';
import { WorldCfg } from './WorldCfg';
import { mworldConst } from './WorldConst';

/** Ids of deeds in progress and of finished ones. */
export interface DeedLists {
  ing: number[];
  over: number[];
}

export interface WorldTaskMap extends DeedLists {
  /** By map id. */
  map: Partial<Record<number, DeedLists>>;
  /** The maps that have deeds. */
  list: number[];
  taskMap: Partial<Record<number, DeedsBaseInfo>>;
}

/** A deed belongs to the map of its first event; one without a map is in no list. */
export function indexDeeds(deeds: readonly DeedsBaseInfo[]): WorldTaskMap {
  const index: WorldTaskMap = { ing: [], over: [], map: {}, list: [], taskMap: {} };
  for (const deed of deeds) {
    const { taskId } = deed;
    const isOver = deed.status === mworldConst.WORLD_TASK_STATUS.COMPLETE;
    if (index.taskMap[taskId]) mtrace.error('tasklist taskid repeat!!!', taskId);
    if (isOver) deed.affairList = [...(WorldCfg.getWorldTaskCfg(taskId)?.TaskAffair ?? [])];
    index.taskMap[taskId] = deed;
    const mapId = WorldCfg.getMapByTaskId(taskId);
    if (!mapId) continue;
    if (!index.list.includes(mapId)) index.list.push(mapId);
    for (const lists of [index, (index.map[mapId] ??= { ing: [], over: [] })])
      lists[isOver ? 'over' : 'ing'].push(taskId);
  }
  return index;
}
