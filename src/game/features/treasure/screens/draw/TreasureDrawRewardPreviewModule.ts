/*
 * Lists what the draw pools can give, one area at a time, as groups of cards under their quality
 * and its chance. The draw table is grouped once, by area and then by quality, and the page of
 * m_areaState picks the groups to list. Both the opening data and a change of page end in
 * showArea, which sets the count of the outer list. Its renderer draws a group, which in turn
 * fills an inner list with cards. Areas count from 1 in the data and from 0 in the controller.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import {
  DrawRewardPreviewGui,
  type DrawRewardPreviewItemGui,
  type TreasureEquipItemGui,
} from '#src/gen/gui/TreasureEquip';
import { UI_EVENT } from '#src/uikit';
import { TreasureEquipCfg, type TreasureRow } from '../../TreasureEquipCfg';
import { showPreview } from '../drawing';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';

const SHELF = { COLUMNS: 3, HEIGHT: 250 };

/**
 * One quality within one area: its treasures in the order of the table and the sum of their
 * chances.
 */
interface Group {
  quality: number;
  treasures: TreasureRow[];
  /** In hundredths of a percent. */
  probability: number;
}

/** By area, the highest quality first. */
function groupsByArea(): Map<number, Group[]> {
  const areas = new Map<number, Group[]>();
  for (const { Item, Quality, probability } of TreasureEquipCfg.getDrawItemShow()) {
    // The table names fragments, so a row is resolved to its treasure first. A row without one is
    // skipped, and its chance is then in no sum.
    const treasure = TreasureEquipCfg.getBaseConfigByFragId(Item);
    if (!treasure) continue;
    const groups = areas.get(treasure.TreasureType) ?? [];
    let group = groups.find(({ quality }) => quality === Quality);
    if (!group) groups.push((group = { quality: Quality, treasures: [], probability: 0 }));
    group.treasures.push(treasure);
    group.probability += probability;
    // The sort is in place and returns the same array, so this stores a new area's array and also
    // keeps the order after each row. Qualities 4, 6, 5 arriving in turn end as 6, 5, 4.
    areas.set(
      treasure.TreasureType,
      groups.sort((a, b) => b.quality - a.quality),
    );
  }
  return areas;
}

/** The treasures that each area's pool can give, fully grown, with the chance of each quality. */
@fClass('TreasureDrawRewardPreviewModule')
export class TreasureDrawRewardPreviewModule extends CompFullUIBase<
  DrawRewardPreviewGui,
  OpenData<'TreasureDrawRewardPreviewModule'>
> {
  override guiCls = DrawRewardPreviewGui;
  override binderCls = TreasureDrawRewardPreviewBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('TreasureDrawRewardPreviewBinder')
class TreasureDrawRewardPreviewBinder extends FViewBinder<TreasureDrawRewardPreviewModule> {
  private readonly areas = groupsByArea();

  private get groups(): Group[] {
    return this.areas.get(this.guiComp.m_areaState.selectedIndex + 1) ?? [];
  }

  override initViews(): void {
    const { m_list } = this.guiComp;
    // The groups are looked up while drawing, so one renderer serves whichever area is selected.
    m_list.itemRenderer = (i, row) => drawGroup(row, this.groups[i]!);
    m_list.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_areaState.on(UI_EVENT.STATUS_CHANGED, () => this.showArea());
  }

  override update({ areaType }: OpenData<'TreasureDrawRewardPreviewModule'>): void {
    const { m_areaState } = this.guiComp;
    // A change of page draws through the STATUS_CHANGED listener. When the page already matches,
    // as with areaType 1 on page 0, nothing changes, so the list is drawn directly.
    if (m_areaState.selectedIndex === areaType - 1) this.showArea();
    else m_areaState.selectedIndex = areaType - 1;
  }

  private showArea(): void {
    this.guiComp.m_list.reset();
    this.guiComp.m_list.numItems = this.groups.length;
  }
}

function drawGroup(row: DrawRewardPreviewItemGui, { quality, treasures, probability }: Group): void {
  const { m_imgTitle, m_lblProp, m_list } = row;
  const titles: Readonly<Record<number, string>> = mknightConst.KNIGHT_QUELITY_ICON;
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, titles[quality], m_imgTitle);
  m_lblProp.text = `${probability / 100}%`;
  // The inner list is made as high as its shelves: 7 treasures in 3 columns take 3 shelves, so
  // 750, and the row then grows to fit below its heading.
  m_list.height = SHELF.HEIGHT * Math.ceil(treasures.length / SHELF.COLUMNS);
  m_list.scrollPane.touchEffect = false;
  m_list.itemRenderer = (i, { m_item }) => drawGrown(m_item, treasures[i]!);
  m_list.numItems = treasures.length;
  row.height = m_list.y + m_list.height;
}

function drawGrown(card: TreasureEquipItemGui, { TreasureID, TreasureName, Quality }: TreasureRow): void {
  const model = new TreasureEquipItemModel(card);
  model.itemId = TreasureID;
  model.setActive(1);
  model.updateName(TreasureName, true);
  model.updateAwakeState(Number(TreasureEquipCfg.checkAwakeQuality(Quality)));
  model.showAwakeBase();
  // Stars come from the quality's maximum in the tables, not from the player's own treasure; a
  // quality without a config shows 0.
  model.updateStarLev(TreasureEquipCfg.getQualityConfig(Quality)?.StarMAX ?? 0);
  card.setClick(() => showPreview(TreasureID));
}
