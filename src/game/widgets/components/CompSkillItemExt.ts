/*
 * Keeps the values of one skill and hands them to the skill preview on a tap.
 */
import { fClass } from '#src/framework';
import { CompSkillItemGui } from '#src/gen/gui/Common';
import { muiUtil } from '#src/game/shell/UIUtil';

/** A skill icon. Once its skill is set, a tap previews the skill. */
@fClass('CompSkillItemExt')
export class CompSkillItemExt extends CompSkillItemGui {
  private _nSkillId: number | string = 0;
  private _nBreakLv = 0;
  private _nLv = 0;
  private _bNoPreview = false;

  setSkillId(skillId: number | string, breakLv: number, lv: number): void {
    this._nSkillId = skillId;
    this._nBreakLv = breakLv;
    this._nLv = lv;
    // Taken off before it is added, so an icon that is given one skill after another still opens
    // one preview a tap.
    this.offClick(this.onTap, this);
    this.onClick(this.onTap, this);
  }

  /** Cannot be undone. */
  closeItemPreview(): void {
    this._bNoPreview = true;
  }

  private onTap(): void {
    // A level or break level of 0 is previewed as 1.
    if (!this._bNoPreview) muiUtil.showSkillPreview(Number(this._nSkillId), this._nLv || 1, this._nBreakLv || 1);
  }
}
