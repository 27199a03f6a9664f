import { fClass } from '#src/framework';
import { AlertModule } from '../alerts/AlertModule';

// The same dialog under names of its own: the popup queue knows popups by name, and one may stand beside an alert.

/** Leaving an invitation declines it. */
class InvitationTip extends AlertModule {
  override leave = (): void => {
    this.moduleData.hideAct = 'no';
    this.hide();
  };
}

@fClass('WorldBossActLimitTip')
export class WorldBossActLimitTip extends InvitationTip {}

@fClass('JuntoDinnerActLimitTip')
export class JuntoDinnerActLimitTip extends InvitationTip {}

@fClass('AuctionActLimitTip')
export class AuctionActLimitTip extends InvitationTip {}

@fClass('PeakActLimitTip')
export class PeakActLimitTip extends InvitationTip {}

@fClass('TravelHangUpRwTip')
export class TravelHangUpRwTip extends AlertModule {}
