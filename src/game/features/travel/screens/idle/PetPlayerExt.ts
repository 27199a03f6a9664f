/*
 * Makes the pet's walking figure. Its animation changes by setting the name on the holder, with no
 * blending.
 */
import { fClass } from '#src/framework';
import { CompTravelDogGui } from '#src/gen/gui/Travel';
import { mtravelConst } from '../../TravelConst';
import { WalkerBase } from './WalkerBase';

/** A pet's figure on the road. */
@fClass('PetPlayerExt')
export class PetPlayerExt extends WalkerBase(CompTravelDogGui, mtravelConst.PET_SCALE, (holder, name) => {
  holder.animationName = name;
}) {}
