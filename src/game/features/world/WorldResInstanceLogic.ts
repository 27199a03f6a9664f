/*
 * Holds the server's latest list of resource missions and keeps it current between full lists.
 * Messages reach it through the on... methods, which change resData and then raise events for the
 * screen and the red dot; the getters read the same object. Lookups in the config tables are
 * separate and work before any list has arrived.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import type * as msg from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { WorldCfg } from './WorldCfg';
import { mworldEvent } from './WorldEvent';

/** Resource missions: errands that bring in supplies, by type. */
@fSingle
@fClass('WorldResInstanceLogic')
export class WorldResInstanceLogic extends FSingleBase {
  /** None before the first list. */
  resData: msg.ResourceMissionSC | null = null;

  static override get instance(): WorldResInstanceLogic {
    return this.single();
  }

  onEventList(reply: msg.ResourceMissionSC): void {
    this.resData = reply;
    this.dispatchEventWith(mworldEvent.RES_EVENT_LIST, reply);
    this.dispatchEventWith(mworldEvent.UPDATE_RES_INSTANCE_RED_DOT);
  }

  /** The server's list follows. Until then the finished event's row would play the one after it. */
  onEventDone({ missionType, index }: msg.ResourceMissionAffairSC): void {
    const known = this.getMissionInfo(missionType);
    if (!known) return;
    // Builds a new array instead of splicing, so a list handed out earlier keeps its entries.
    // Removing index 1 from three events leaves the first and the third, and the later one moves
    // up a position.
    known.infos = known.infos.filter((_, i) => i !== index);
    // Sends the shortened list through the same path as a server list, so both events fire.
    // resData can't be null here, because the mission was found in it.
    this.onEventList(this.resData!);
  }

  /** An open screen keeps its lists. */
  onEventAdd({ infos }: msg.AddResourceMissionSC): void {
    if (!this.resData) return;
    // Events of a listed type go to the end of its list. A type not listed yet is added whole, and
    // from then on resIsUnlock is true for it.
    for (const info of infos) {
      const known = this.getMissionInfo(info.missionType);
      if (known) known.infos = [...known.infos, ...info.infos];
      else this.resData.infos = [...this.resData.infos, info];
    }
    this.dispatchEventWith(mworldEvent.UPDATE_RES_INSTANCE_RED_DOT);
  }

  onAffairBuy(reply: msg.ResourceMissionAffairBuySC): void {
    const known = this.getMissionInfo(reply.type);
    // Updates the purchase counter alone; the list of events is left as it is.
    if (known) known.buyCountInfo = reply.buyCountInfo;
    this.dispatchEventWith(mworldEvent.AFFAIR_BUY, reply);
  }

  onFastPass(reply: msg.ResourceMissionFastPassSC): void {
    const known = this.getMissionInfo(reply.info.missionType);
    // The reply holds what is left of the type, so it replaces the list rather than being
    // subtracted from it.
    if (known) known.infos = reply.info.infos;
    this.dispatchEventWith(mworldEvent.FAST_BATTLE, reply);
    this.dispatchEventWith(mworldEvent.UPDATE_RES_INSTANCE_RED_DOT);
  }

  getMissionInfo(missionType: number): msg.ResourceMissionInfo | undefined {
    return this.resData?.infos.find(info => info.missionType === missionType);
  }
  /** A type is open exactly when the server lists it. */
  resIsUnlock(missionType: number): boolean {
    return !!this.getMissionInfo(missionType);
  }
  /**
   * A locked type and a list that hasn't arrived both give an empty array.
   */
  getResInstanceInfoById(missionType: number): readonly msg.MissionAffairInfo[] {
    return this.getMissionInfo(missionType)?.infos ?? [];
  }
  getEventCount(): number {
    // Sums over the types: three events of one and two of another give 5.
    return this.resData?.infos.reduce((sum, { infos }) => sum + infos.length, 0) ?? 0;
  }

  // ---- tables ----

  /** All types, open or not, in ascending order. */
  getResInstanceMission(): number[] {
    return Object.keys(WorldCfg.getResInfo() ?? {}).map(Number);
  }
  getResInstance(missionType: number): Row<'resource_mission'> | undefined {
    return WorldCfg.getResInfo()?.[missionType];
  }
  getResEventById(affairId: number): Row<'resource_missionaffair'> | undefined {
    return WorldCfg.getResEvent()?.[affairId];
  }
  getResEventByBatch(missionType: number, batch: number): Row<'resource_missionaffair'> | null {
    return WorldCfg.getResEventByBatch(missionType, batch);
  }
}
