import { fClass } from '#src/framework';
import { CompLockRedBase } from '#src/game/widgets/components/CompLockRedBase';
import { RankTabGui } from '#src/gen/gui/Rank';

/** A tab that can be locked and carry a red dot. */
@fClass('RankTabExt')
export class RankTabExt extends CompLockRedBase(RankTabGui) {}
