import { fClass } from '#src/framework';
import { AlertModule } from '../alerts/AlertModule';

// The same dialog under names of its own: the popup queue knows popups by name, and one may stand beside an alert.

@fClass('WorldBossActLimitTip')
export class WorldBossActLimitTip extends AlertModule {}

@fClass('JuntoDinnerActLimitTip')
export class JuntoDinnerActLimitTip extends AlertModule {}

@fClass('AuctionActLimitTip')
export class AuctionActLimitTip extends AlertModule {}

@fClass('PeakActLimitTip')
export class PeakActLimitTip extends AlertModule {}

@fClass('TravelHangUpRwTip')
export class TravelHangUpRwTip extends AlertModule {}
