/*
 * Announces what has just happened to a treasure, with its card, its stars, the matching effect
 * lines and a sound. The page number in the opening data steers all of it: which layout is shown,
 * which lines linesOf fetches, whether a heading plays and which sound is heard. The go button
 * leads on to the main treasure screen, closing the growth panel on the way if it is open.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { TreasureEquipActiveGui } from '#src/gen/gui/TreasureEquip';
import { mtreasureEquipConst } from '../../TreasureEquipConst';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { TreasureFragmentLogic } from '../../TreasureFragmentLogic';
import { drawLines } from '../drawing';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { TreasurePanelBase } from '../TreasurePanelBase';

const { ACTIVE, STAR, AWAKE, GET } = mtreasureEquipConst.TREASURE_ACTIVE_PAGES;
const LINE_COLOR = '#cccac3';

/** A treasure has been activated, starred or awakened. */
@fClass('TreasureEquipActivePreviewModule')
export class TreasureEquipActivePreviewModule extends TreasurePanelBase<
  TreasureEquipActiveGui,
  OpenData<'TreasureEquipActivePreviewModule'>
> {
  override guiCls = TreasureEquipActiveGui;
  override binderCls = TreasureEquipActivePreviewBinder;
  override isMoment = true;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false, bgAlpha: 0.88 };
}

@fClass('TreasureEquipActivePreviewBinder')
class TreasureEquipActivePreviewBinder extends FViewBinder<TreasureEquipActivePreviewModule> {
  override addEvents(): void {
    this.guiComp.m_btnGo.onClick(() => {
      const { treasureId } = this.moduleData;
      // Types count from 1 and the tabs from 0, so a treasure of type 2 opens tab 1.
      const selectIndex = TreasureEquipLogic.instance.getTreasureType(treasureId) - 1;
      // Left open, the growth panel would wait behind the shelves and come up over the town.
      if (mmodule.isModuleShow(ModuleName.TreasureEquipUpgradeModule))
        mmodule.hideModule(ModuleName.TreasureEquipUpgradeModule);
      mmodule.showGuiModule(ModuleName.TreasureEquipMainModule, { selectIndex, showTreasure: false, treasureId });
      // The fragment logic is stopped as well, since the player leaves for another screen here
      // instead of just closing the panel.
      TreasureFragmentLogic.instance.stop();
      this.module.hide();
    });
  }

  override update({ treasureId, subPageIndex: page }: OpenData<'TreasureEquipActivePreviewModule'>): void {
    // Without a page there is nothing to choose a layout by, so the panel stays as it is and no
    // sound plays.
    if (page === undefined) return;
    const { m_type, m_item, m_listEffects, m_listStars, m_imgTitle, m_aniNode } = this.guiComp;
    m_type.selectedIndex = page;
    const card = TreasureEquipItemModel.draw(m_item, treasureId);
    // The card's own stars are set to 0 because the panel shows the star count in m_listStars.
    card.updateStarLev(0);
    if (page === AWAKE) card.playActivation();
    drawLines(m_listEffects, this.linesOf(page, treasureId), 'ink');
    // A treasure the player has no data for counts as having no stars.
    fillCentred(m_listStars, TreasureEquipLogic.instance.getTreasureEquipData(treasureId)?.star ?? 0);
    // Hidden on each update, and on the GET page it stays so, because no heading is played there.
    m_imgTitle.visible = false;
    m_aniNode.visible = page !== GET;
    if (page !== GET) playHeading(m_aniNode, m_imgTitle);
    // Awakening has a sound of its own; the other pages share one.
    AudioLogic.instance.playById(page === AWAKE ? SoundId.KNIGHT_AWAKE : SoundId.KNIGHT_LAYER_UP);
  }

  /**
   * The lines are the base attributes, the star effects or the awakening effects. Other pages, GET
   * among them, give an empty array, which sets the effect list to no lines.
   */
  private linesOf(page: number, treasureId: number): string[] {
    const logic = TreasureEquipLogic.instance;
    if (page === ACTIVE) return logic.getTreasureBaseAttr(treasureId, LINE_COLOR);
    if (page === STAR) return logic.getTreasureStarEffectStrings(treasureId, LINE_COLOR, false);
    return page === AWAKE ? logic.getTreasureAwakeEffectStrings(treasureId, LINE_COLOR, false) : [];
  }
}
