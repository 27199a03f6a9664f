/*
 * Shows a treasure by its id, whether or not the player has it: item texts, icon, description and
 * effect sections. update() stores the sections that have lines, and the row renderer reads them
 * by index, so they must be set before the list gets its number of items. Sizes settle from the
 * inside out: each row fits its lines, the list fits its rows, and the ground fits the list.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TreasurePreviewGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import type { EffectSection } from '../../treasureTexts';
import { drawLines } from '../drawing';
import { TreasurePanelBase } from '../TreasurePanelBase';

/** The room below the last section. */
const FOOT = 44;

/** Any treasure as an item, with the effects of its top level and star. */
@fClass('TreasurePreviewModule')
export class TreasurePreviewModule extends TreasurePanelBase<TreasurePreviewGui, OpenData<'TreasurePreviewModule'>> {
  override guiCls = TreasurePreviewGui;
  override binderCls = TreasurePreviewBinder;
}

@fClass('TreasurePreviewBinder')
class TreasurePreviewBinder extends FViewBinder<TreasurePreviewModule> {
  private sections: EffectSection[] = [];

  override initViews(): void {
    this.guiComp.m_effectList.itemRenderer = (i, row) => {
      row.m_title.text = this.sections[i]!.title;
      drawLines(row.m_effectList, this.sections[i]!.attr, 'ink');
      // Repeats the gap above the lines below them: lines at y 30 that are 100 high give a row of
      // 160. The lines must be drawn first, as their height counts.
      row.height = row.m_effectList.y * 2 + row.m_effectList.height;
    };
  }

  override update({ treasureId }: OpenData<'TreasurePreviewModule'>): void {
    const view = this.guiComp;
    const item = ItemCfg.getItemCfgById(treasureId);
    // The item and the treasure are looked up separately, so either may be absent. Without an item
    // these texts keep their former content.
    if (item) {
      view.m_itemName.text = item.ItemName;
      view.m_itemName.color = mcommonConst.QUALITY_COLOR[item.ItemQuality]!;
      view.m_itemType.text = item.ItemTypeName;
      view.m_lblSource.text = item.UseDescribe;
    }
    const row = TreasureEquipCfg.getBaseConfig(treasureId);
    if (!row) return;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, row.Icon, view.m_itemIcon.m_loader_icon);
    mspriteUtil.setSpriteFrameFromPkg(
      PkgBundleName.TreasureEquip,
      TreasureEquipCfg.getQualityConfig(row.Quality)?.Base,
      view.m_itemBg,
    );
    view.m_lblDesc.text = row.TreasureDesc;
    this.sections = TreasureEquipLogic.instance
      .getAllEffects(treasureId, '#FFFFFF', true, true)
      .filter(({ attr }) => attr.length);
    view.m_effectList.numItems = this.sections.length;
    view.m_effectList.resizeToFit();
    // Lets the ground end FOOT below the list: a list at y 300 that is 200 high, over a ground at
    // y 20, gives 300 + 200 + 44 - 20 = 524.
    view.m_ground.height = view.m_effectList.y + view.m_effectList.height + FOOT - view.m_ground.y;
  }
}
