import { fClass } from '../../framework';
import { CompBtnGui } from '../../gen/gui/Loading';
import { CompLockRedBase } from './CompLockRedBase';

/** Every button with a title. */
@fClass('CompBtnExt')
export class CompBtnExt extends CompLockRedBase(CompBtnGui) {}
