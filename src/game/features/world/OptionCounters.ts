import type { DivineLandNodeInfo } from '#src/gen/messages';
import { WorldCfg } from './WorldCfg';
import { mworldConst } from './WorldConst';

type Counts = Partial<Record<number, number>>;

/** For each option: how often it was done, and how often other options added or removed it. */
export class OptionCounters {
  readonly optOver: Counts = {};
  readonly refresh: Counts = {};
  readonly del: Counts = {};

  /** Takes the server's counts of these rooms, then counts the whole building again. */
  update(buildId: number, rooms: readonly DivineLandNodeInfo[]): void {
    for (const { optId, times } of rooms.flatMap(room => room.affairList)) this.optOver[optId] = times;
    const [refresh, del]: [Counts, Counts] = [{}, {}];
    const roomIds = WorldCfg.getWorldBuildCfg(buildId)?.Room ?? [];
    for (const optId of roomIds.flatMap(id => WorldCfg.getWorldRoomCfg(id)?.OptionID ?? [])) {
      const option = WorldCfg.getWorldOptCfg(optId);
      const times = this.optOver[optId] ?? 0;
      for (const id of option?.OptionRemove ?? []) del[id] = (del[id] ?? 0) + times;
      for (const id of option?.OptionRefresh ?? []) refresh[id] = (refresh[id] ?? appearancesAtStart(id)) + times;
    }
    Object.assign(this.refresh, refresh);
    Object.assign(this.del, del);
  }

  isRefreshed(optId: number): boolean {
    return (this.refresh[optId] ?? 0) > (this.del[optId] ?? 0);
  }
  isRemoved(optId: number): boolean {
    return !!this.del[optId] && !this.isRefreshed(optId);
  }
}

const appearancesAtStart = (optId: number): number =>
  WorldCfg.getWorldOptCfg(optId)?.Initial === mworldConst.WORLD_INITIAL.DEFAULT ? 1 : 0;
