/*
 * Shows a hero's attributes in two virtual lists that share one way of drawing a row. A subclass
 * calls show() with the special ids and draws each row in _attachModeAttr, which gets an attribute
 * id and looks up the value itself.
 */
import { FViewBinder } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import type { KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';

/** Fills the sheet of all of a hero's attributes: the basic ones, then the special ones. */
export abstract class AttrSheetBinder<Sheet extends CompPanelUIBase<KnightAttrUIGui>> extends FViewBinder<Sheet> {
  private specialIds: readonly number[] = [];

  /**
   * Called again whenever a row is reused, so it must set everything that the row shows.
   */
  protected abstract _attachModeAttr(row: KnightAttrItemGui, attrId: number): void;

  override initViews(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    m_baseAttrList.itemRenderer = (i, row) => this.initbaseAttrList(i, row);
    m_specialAttrList.itemRenderer = (i, row) => this.initspecialAttrList(i, row);
    m_baseAttrList.setVirtual();
    m_specialAttrList.setVirtual();
  }

  protected show(specialIds: readonly number[]): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    // Stored before numItems is set, because the row renderer looks its ids up here. The basic ids
    // come from RoleCfg and are the same for every hero.
    this.specialIds = specialIds;
    m_baseAttrList.numItems = RoleCfg.baseAttrInfo.length;
    m_specialAttrList.reset();
    m_specialAttrList.numItems = specialIds.length;
  }

  private initbaseAttrList(index: number, row: KnightAttrItemGui): void {
    this._attachModeAttr(row, RoleCfg.baseAttrInfo[index]!);
  }

  private initspecialAttrList(index: number, row: KnightAttrItemGui): void {
    this._attachModeAttr(row, this.specialIds[index]!);
  }
}
