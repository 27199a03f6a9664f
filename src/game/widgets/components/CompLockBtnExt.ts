import { fClass } from '#src/framework';
import { CompLockBtnGui } from '#src/gen/gui/Common';
import { CompLockRedBase } from './CompLockRedBase';

/** A feature's entrance button; its locked state shows the same picture. */
@fClass('CompLockBtnExt')
export class CompLockBtnExt extends CompLockRedBase(CompLockBtnGui) {
  override get icon(): string {
    return super.icon;
  }
  override set icon(value: string) {
    super.icon = value;
    if (this.m_blockIcon) this.m_blockIcon.icon = value;
  }
}
