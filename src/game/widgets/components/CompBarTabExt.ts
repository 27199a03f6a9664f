import { fClass } from '#src/framework';
import { CompBarTabGui } from '#src/gen/gui/Common';
import { CompLockRedBase } from './CompLockRedBase';

/** A tab of the bottom bar. */
@fClass('CompBarTabExt')
export class CompBarTabExt extends CompLockRedBase(CompBarTabGui) {}
