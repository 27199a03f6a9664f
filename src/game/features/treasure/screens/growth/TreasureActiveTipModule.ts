/*
 * Shows up to three treasures that can be activated, with a text that tells how many more there
 * are. update keeps the shown ids in a field, from which the list's renderer and the go button
 * both read. The button opens the main treasure screen at the area of the first id and closes the
 * tip.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CompTreasureActiveTipGui } from '#src/gen/gui/TreasureEquip';
import { mtreasureEquipConst } from '../../TreasureEquipConst';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { TreasurePanelBase } from '../TreasurePanelBase';

const MOST_SHOWN = 3;
const LIGHT_SCALE = 0.65;

/** Tells that treasures can now be activated, and leads to the first. */
@fClass('TreasureActiveTipModule')
export class TreasureActiveTipModule extends TreasurePanelBase<
  CompTreasureActiveTipGui,
  OpenData<'TreasureActiveTipModule'>
> {
  override guiCls = CompTreasureActiveTipGui;
  override binderCls = TreasureActiveTipBinder;
  override soundId = SoundId.KNIGHT_CARD_YELLOW;
}

@fClass('TreasureActiveTipBinder')
class TreasureActiveTipBinder extends FViewBinder<TreasureActiveTipModule> {
  /**
   * Has to be set before the list is filled, since the renderer takes its ids from here.
   */
  private treasureIds: number[] = [];

  override initViews(): void {
    this.guiComp.m_list.itemRenderer = (i, { m_item }) => {
      const model = new TreasureEquipItemModel(m_item);
      model.itemId = this.treasureIds[i]!;
      model.setActive(1);
      model.playActivation(mtreasureEquipConst.TREASURE_EQUIP_QUALITY_TYPE.YELLOW, LIGHT_SCALE);
    };
  }

  override addEvents(): void {
    this.guiComp.m_btnGo.onClick(() => {
      const treasureId = this.treasureIds[0]!;
      // Treasure types count from 1, the tabs of the main screen from 0.
      const selectIndex = TreasureEquipLogic.instance.getTreasureType(treasureId) - 1;
      // Dropped before hide(), so that no callback meant for the closing of this tip is left in
      // the data when the player goes on to the main screen.
      this.moduleData.closeCallback = undefined;
      mmodule.showGuiModule(ModuleName.TreasureEquipMainModule, {
        selectIndex,
        showPage: 0,
        showTreasure: false,
        treasureId,
      });
      this.module.hide();
    });
  }

  override update({ treasureIds }: OpenData<'TreasureActiveTipModule'>): void {
    const { m_list, m_lblTip } = this.guiComp;
    const { FRAGMENTS_COMPLETE, MORE_COMPLETE } = this.mLang;
    // The data may hold one id or an array of them; wrapping and flattening gives an array in both
    // cases.
    const all = [treasureIds].flat();
    // With 5 ids, three cards are shown and the text speaks of 2 more. With 3 or fewer this is 0
    // or negative, and the plain text is used.
    const more = all.length - MOST_SHOWN;
    this.treasureIds = all.slice(0, MOST_SHOWN);
    fillCentred(m_list, this.treasureIds.length);
    m_lblTip.text = more > 0 ? mstring.replaceString(MORE_COMPLETE, more) : FRAGMENTS_COMPLETE;
  }
}
