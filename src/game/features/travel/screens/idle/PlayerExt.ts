import { fClass } from '#src/framework';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { CompTravelPlayerGui } from '#src/gen/gui/Travel';
import { mtravelConst } from '../../TravelConst';
import { WalkerBase } from './WalkerBase';

/** The player's figure on the road. It blends from one animation to the next. */
@fClass('PlayerExt')
export class PlayerExt extends WalkerBase(CompTravelPlayerGui, mtravelConst.PLAYER_SCALE, (holder, name) =>
  mspineUtil.changeSpineAni(holder, name),
) {}
