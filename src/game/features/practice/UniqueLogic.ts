import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import type { ComprehendSingleInfo, PushComprehendSingleSC } from '#src/gen/messages';
import { muniqueEvent } from './UniqueEvent';

const { UPDATE_ALL_ROOMS, UPDATE_ONE_ROOM } = muniqueEvent.UNIQUE_EVENT_ID;

/** The practice rooms of the world, and who practises there. */
@fSingle
@fClass('UniqueLogic')
export class UniqueLogic extends FSingleBase {
  /** By building. */
  private readonly rooms = new Map<number, ComprehendSingleInfo>();

  static override get instance(): UniqueLogic {
    return this.single();
  }

  setAllRooms(rooms: readonly ComprehendSingleInfo[]): void {
    this.rooms.clear();
    for (const room of rooms) this.rooms.set(room.buildId, room);
    this.dispatchEventWith(UPDATE_ALL_ROOMS);
  }

  updateOneRoom(message: PushComprehendSingleSC): void {
    this.rooms.set(message.comperhendInfo.buildId, message.comperhendInfo);
    this.dispatchEventWith(UPDATE_ONE_ROOM, message);
  }

  /** Somebody is done there. */
  isPracticeOver(buildId: number): boolean {
    const end = this.rooms.get(buildId)?.endTime;
    return !!end && end <= mtime.getTime();
  }
  hasPracticeOver(): boolean {
    return [...this.rooms.keys()].some(id => this.isPracticeOver(id));
  }
}
