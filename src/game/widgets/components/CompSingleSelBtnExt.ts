import { fClass } from '#src/framework';
import { CompSingleSelBtnGui } from '#src/gen/gui/Common';
import { CompLockRedBase } from './CompLockRedBase';

/** One of several to choose from; its locked face shows the same picture. */
@fClass('CompSingleSelBtnExt')
export class CompSingleSelBtnExt extends CompLockRedBase(CompSingleSelBtnGui) {
  override get icon(): string {
    return super.icon;
  }
  override set icon(value: string) {
    super.icon = value;
    if (this.m_blockIcon) this.m_blockIcon.icon = value;
  }
}
