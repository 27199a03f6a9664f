import { fClass } from '#src/framework';
import type { WorldGridOptionGui, WorldOptionLayerGui } from '#src/gen/gui/World';
import { UI_EVENT } from '#src/uikit';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';

/** These pictures are large, and are drawn at half size. */
const BOX_ICONS = ['Item_GoldBox', 'Item_GoldBox_Open', 'Item_SilverBox', 'Item_SilverBox_Open'];
const BOX_SIDE = 140;
const ICON_SIDE = 64;
const MIN_LIST_HEIGHT = 104;

/** The panel that lists what can be done in one room of a building or a maze. */
@fClass('WorldOptionLayerBase')
export class WorldOptionLayerBase<Option extends { OptionIcon: string; IsSpeOption: number }> {
  protected aOptList: Option[] = [];

  /** `id` is the building's or the maze's. */
  constructor(
    protected id: number,
    protected readonly optUI: WorldOptionLayerGui,
  ) {
    const { m_list } = optUI;
    m_list.scrollPane.touchEffect = false;
    m_list.itemRenderer = (i, row) => this.itemRenderOptionBtn(i, row);
    m_list.off(UI_EVENT.CLICK_ITEM);
    m_list.onClickItem(i => this.onClickItem(m_list.getChildAt(i) as WorldGridOptionGui));
  }

  protected itemRenderOptionBtn(index: number, { m_compIcon }: WorldGridOptionGui): void {
    const { OptionIcon, IsSpeOption } = this.aOptList[index]!;
    const { m_icon, m_iconBg } = m_compIcon.m_signIcon;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.World, 'S_ty_toux_01', m_iconBg);
    m_compIcon.m_hasIconState.selectedPage = yesNo(OptionIcon);
    m_compIcon.m_isBoss.selectedPage = yesNo(IsSpeOption);
    if (!OptionIcon) return;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, OptionIcon, m_icon);
    const isBox = BOX_ICONS.includes(OptionIcon);
    const side = isBox ? BOX_SIDE : ICON_SIDE;
    m_icon.setSize(side, side);
    m_icon.setXY((m_iconBg.width - side) / 2, (m_iconBg.height - side) / 2);
    m_icon.setScale(isBox ? 0.5 : 1);
  }

  /** The list can't be dragged, so the panel grows upwards to hold its rows. */
  protected fitRows(): void {
    const { optUI } = this;
    const { m_list } = optUI;
    const growth = Math.max(m_list.scrollPane.contentHeight, MIN_LIST_HEIGHT) - m_list.height;
    optUI.height += growth;
  }

  showOptByGridId(_gridId: number): void {}

  showUI(visible: boolean): void {
    this.optUI.visible = visible;
  }

  protected onClickItem(_row: WorldGridOptionGui): void {}
}
