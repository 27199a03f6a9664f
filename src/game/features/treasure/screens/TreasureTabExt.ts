import { fClass } from '#src/framework';
import { CompLockRedBase } from '#src/game/widgets/components/CompLockRedBase';
import { CompAtlasBtnGui } from '#src/gen/gui/TreasureEquip';

/** A tab of the bottom bar, with a lock and a red dot. */
@fClass('TreasureTabExt')
export class TreasureTabExt extends CompLockRedBase(CompAtlasBtnGui) {}
