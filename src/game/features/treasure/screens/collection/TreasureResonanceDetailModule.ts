/*
 * Shows one resonance with its name, effect text, progress and a centred shelf of treasure cards.
 * The binder's update reads the resonance's config row, keeps its treasure ids and sizes the list;
 * the card renderer and the click handler both look a card up by its index in those ids. When a
 * treasure of this resonance awakens, the same update runs again with the opening data.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { ResonanceDetailGui, type TreasureEquipItemGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { TreasurePavilionLogic } from '../../TreasurePavilionLogic';
import { showPreview } from '../drawing';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { TreasurePanelBase } from '../TreasurePanelBase';

const SHELF = { CARDS: 3, CARD_WIDTH: 232 };

/** One resonance: its effect, and which of its treasures are awakened. */
@fClass('TreasureResonanceDetailModule')
export class TreasureResonanceDetailModule extends TreasurePanelBase<
  ResonanceDetailGui,
  OpenData<'TreasureResonanceDetailModule'>
> {
  override guiCls = ResonanceDetailGui;
  override binderCls = TreasureResonanceDetailBinder;
}

@fClass('TreasureResonanceDetailBinder')
class TreasureResonanceDetailBinder extends FViewBinder<TreasureResonanceDetailModule> {
  private treasureIds: readonly number[] = [];

  override initViews(): void {
    this.guiComp.m_list.itemRenderer = (i, card) => this.drawCard(card, this.treasureIds[i]!);
  }

  override addEvents(): void {
    this.guiComp.m_list.onClickItem(i => showPreview(this.treasureIds[i]!));
    this.listen(
      TreasureEquipLogic.instance,
      mtreasureEquipEvent.TREASURE_EQUIP_EVENT.TREASURE_EQUIP_AWAKE,
      ({ modelId }) => {
        // The awakening of a treasure outside this resonance changes nothing here and is ignored.
        if (this.treasureIds.includes(modelId)) this.update(this.moduleData);
      },
    );
  }

  override update({ resonanceId }: OpenData<'TreasureResonanceDetailModule'>): void {
    const { m_lblName, m_effectText, m_lblProgress, m_list, m_shelves } = this.guiComp;
    const logic = TreasurePavilionLogic.instance;
    const row = TreasureEquipCfg.getResonanceConfig(resonanceId);
    const progress = logic.getResonanceProgress(resonanceId);
    m_lblName.text = row?.Resonance_Name ?? '';
    m_effectText.text = logic.getResonanceEffect(resonanceId);
    m_lblProgress.text = mstring.replaceString(this.mLang.PAVILION.RESONANCE_DETAIL_PREGRESS, ...progress);
    // Set before numItems below, because the renderer indexes this list. A resonance without a
    // config row gives an empty one.
    this.treasureIds = row?.Treasure_List ?? [];
    const count = this.treasureIds.length;
    // Up to three cards stand on one shelf; more are split over two, the first taking the odd
    // card. Three cards give 3 columns on one shelf, four give 2 on two shelves, and five give 3
    // on two shelves with a list 3 * 232 = 696 wide.
    const columns = count > SHELF.CARDS ? Math.ceil(count / 2) : count;
    m_shelves.selectedPage = columns < count ? 'two' : 'one';
    m_list.width = columns * SHELF.CARD_WIDTH;
    // Centres the list on the progress label, so the width has to be set first.
    m_list.x = m_lblProgress.x + (m_lblProgress.width - m_list.width) / 2;
    // An empty resonance has 0 columns, but the arrangement is given at least one.
    m_list.arrange({ columns: Math.max(1, columns) });
    m_list.numItems = count;
  }

  private drawCard(card: TreasureEquipItemGui, treasureId: number): void {
    const model = TreasureEquipItemModel.draw(card, treasureId);
    // The card is first drawn in full and then toned down, so an awakened treasure keeps what draw
    // gave it and the others lose their lights and awakening marks.
    if (TreasureEquipLogic.instance.isTreasureAwaken(treasureId)) return;
    model.clearLights();
    card.m_active.selectedPage = 'normal';
    card.m_awaking.selectedPage = 'no';
  }
}
