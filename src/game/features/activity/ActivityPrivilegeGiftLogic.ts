/*
 * Keeps the last known record of each privilege gift, keyed by privilege id. ActivityProto hands
 * in the server's lists, the setter merges them and dispatches one event, and readers then look
 * gifts up by id.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { PrivilegeGiftInfo } from '#src/gen/messages';
import { mactivityConst } from './ActivityConst';
import { ActiviyEvent } from './ActiviyEvent';

const { BATTLE_SKIP } = mactivityConst.PRIVILEGE_GIFT_TYPE;

/** Privileges that are bought one by one. */
@fSingle
@fClass('ActivityPrivilegeGiftLogic')
export class ActivityPrivilegeGiftLogic extends FSingleBase {
  private readonly gifts = new Map<number, PrivilegeGiftInfo>();

  static override get instance(): ActivityPrivilegeGiftLogic {
    return this.single();
  }

  setPrivilegeGiftdata(infos: readonly PrivilegeGiftInfo[]): void {
    // Merges by id: a gift absent from the new list keeps its earlier record.
    for (const info of infos) this.gifts.set(info.privilegeId, info);
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE);
  }
  getPrivilegeGiftData(): ReadonlyMap<number, PrivilegeGiftInfo> {
    return this.gifts;
  }
  getPrivilegeGiftDataByPrivilegeId(privilegeId: number): PrivilegeGiftInfo | undefined {
    return this.gifts.get(privilegeId);
  }

  /** An expired gift still counts. */
  checkHasFightSkip(): boolean {
    // A missing record and status 0 both give false.
    return !!this.gifts.get(BATTLE_SKIP)?.status;
  }
}
