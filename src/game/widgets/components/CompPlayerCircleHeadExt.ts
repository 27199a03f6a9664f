import { fClass, mmodule, mobject, mtrace } from '#src/framework';
import { CompCircleHeadGui } from '#src/gen/gui/Common';
import type { UiEvent } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import type { PlayerLook } from '#src/game/features/profile/UserInfoConst';

/** A player's head; a tap opens the player's profile. */
@fClass('CompPlayerCircleHeadExt')
export class CompPlayerCircleHeadExt extends CompCircleHeadGui {
  private _mInfo: PlayerLook = { formationId: mcommonConst.FORMATION_FID.TRAVEL };
  private _bCanPreview = true;
  private _bStopPropagetion = false;

  /** Fields that the new record lacks keep their old values, except those that identify the player. */
  setPlayerInfo(info: PlayerLook): void {
    this._mInfo.playerId = info.playerId;
    mobject.copyProps(this._mInfo, info);
    this.setClick(this.onTap, this);
  }

  closePreview(): void {
    this._bCanPreview = false;
  }

  /** Whether the tap also reaches the ancestors. */
  stopPropagation(flag = false): void {
    this._bStopPropagetion = flag;
  }

  private onTap(event: UiEvent): void {
    if (!this._bCanPreview) return;
    if (this._bStopPropagetion) event.stop();
    const { playerId, serverId, formationId } = this._mInfo;
    if (playerId && serverId) mmodule.showGuiModule(ModuleName.UserInfoModule, { playerId, serverId, formationId });
    else mtrace.error('not set playerId or not set serverId!!!!');
  }
}
