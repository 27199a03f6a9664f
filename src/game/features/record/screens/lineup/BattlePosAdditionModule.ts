/*
 * Shows one title per configured place and, for the selected one, a text line for each attribute
 * bonus in its config row. Selecting a title first rebuilds the lines and then sets the attribute
 * list's item count, whose renderer reads those lines by index. Opening the panel takes the same
 * selection path as a tap, starting from the entry whose id equals the given formation id.
 */
import { Color } from '#src/engine';
import { fClass, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { BattlePosAdditionUIGui, type BattlePosAttrItemGui, type BattlePosItemGui } from '#src/gen/gui/Battle';

const UNSELECTED_ALPHA = 0.4;

/** Lists what each place adds to its hero, at first for the given formation. */
@fClass('BattlePosAdditionModule')
export class BattlePosAdditionModule extends CompPanelUIBase<
  BattlePosAdditionUIGui,
  OpenData<'BattlePosAdditionModule'>
> {
  override guiCls = BattlePosAdditionUIGui;
  override soundId = SoundId.CLICK;
  override defData: PanelOptions = { emptyClose: true };

  private readonly positions = RoleCfg.getAllPosConfig();
  private lines: string[] = [];

  protected override initViews(): void {
    const { m_posTitle, m_posAtt } = this.guiComp;
    m_posTitle.itemRenderer = (i, title) => this._titleRender(i, title);
    m_posTitle.onClickItem(i => this._onclickItem(i));
    m_posAtt.itemRenderer = (i, line) => this._attrRender(i, line);
    m_posTitle.numItems = this.positions.length;
  }

  protected override updateUIData(): void {
    super.updateUIData();
    const { formationId } = this.moduleData;
    const index = this.positions.findIndex(({ positionId }) => positionId === formationId);
    // An unknown formation id gives -1, which Math.max turns into the first entry. With no entries
    // nothing is selected, because _onclickItem reads positions[index] without a check.
    if (this.positions.length) this._onclickItem(Math.max(0, index));
  }

  private _titleRender(index: number, title: BattlePosItemGui): void {
    const { positionId, positionName } = this.positions[index]!;
    title.m_name.text = positionName;
    title.name = String(positionId);
  }

  private _onclickItem(index: number): void {
    const { m_posTitle, m_posAtt } = this.guiComp;
    this.unSelectAll();
    markTitle(m_posTitle.getChildAt(index) as BattlePosItemGui, true);
    const columns = Object.entries(RoleCfg.getPosConfigById(this.positions[index]!.positionId) ?? {});
    this.lines = columns.flatMap(([column, cell]) => {
      // Only columns whose name contains PositionAttribute are read, as a pair of id and value:
      // [3, 50] gives id 3 and value 50, and [3] gives value 0. A missing or zero id adds no line.
      const [id, value = 0] = column.includes('PositionAttribute') ? (cell as readonly number[]) : [];
      if (!id) return [];
      return `侠客${RoleCfg.getRoleFightPower(id)?.PropertyName ?? ''}<color=#336d45>+${this.dealAttr(id, value)}</c>`;
    });
    m_posAtt.numItems = this.lines.length;
  }

  private unSelectAll(): void {
    // Every title is reset, so the previously selected index need not be remembered.
    for (const title of this.guiComp.m_posTitle.children) markTitle(title as BattlePosItemGui, false);
  }

  private dealAttr(propertyId: number, value: number): string {
    return RoleCfg.getRoleFightPowerPropertyShowText(propertyId, value);
  }

  private _attrRender(index: number, line: BattlePosAttrItemGui): void {
    line.m_content.text = `阵位${index + 1}: ${this.lines[index]}`;
  }
}

function markTitle(title: BattlePosItemGui, isSelected: boolean): void {
  title.m_select.selectedPage = yesNo(isSelected);
  title.m_name.color = isSelected ? Color.WHITE : Color.BLACK;
  title.alpha = isSelected ? 1 : UNSELECTED_ALPHA;
}
