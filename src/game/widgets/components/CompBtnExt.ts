import { fClass } from '#src/framework';
import { CompBtnGui } from '#src/gen/gui/Loading';
import { CompLockRedBase } from './CompLockRedBase';

/** Every button with a title. */
@fClass('CompBtnExt')
export class CompBtnExt extends CompLockRedBase(CompBtnGui) {}
