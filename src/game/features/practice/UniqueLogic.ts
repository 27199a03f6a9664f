import { fClass, fSingle, FSingleBase, mlang, mtime } from '#src/framework';
import type { ComprehendSingleInfo, PushComprehendSingleSC } from '#src/gen/messages';
import { muser } from '#src/game/player/UserData';
import { muniqueConst, type PracticeRoomStatus } from './UniqueConst';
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

  getUnqiueStatus({ roleUId, endTime }: { buildId: number; roleUId: string; endTime: number }): PracticeRoomStatus {
    const { UNIQUE_NORMAL, UNIQUE_ING, UNIQUE_COMPLETE } = muniqueConst.UNIQUE_BUILD_STATUS;
    const texts = mlang.text('UNIQUE');
    if (!endTime) return { str: texts.NOT_NORMAL_TPI, roleId: 0, state: UNIQUE_NORMAL };
    const roleId = muser.myData.getRoleInfoByRoleUId(roleUId)?.roleId ?? 0;
    return endTime <= mtime.getTime()
      ? { str: texts.NOT_COMPLETE_TPI, roleId, state: UNIQUE_COMPLETE }
      : { str: texts.NOT_ING_TPI, roleId, state: UNIQUE_ING };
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
