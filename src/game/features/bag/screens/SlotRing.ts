/*
 * Arranges item slots in a circle around a centre object and offers helpers to empty, fill and
 * explain them. `layOut` builds slots as they are needed, keeps them for later layouts, and leaves
 * those in use in `slots`, emptied. The owner then fills them with `fillSlot`, which must come
 * after `layOut`, since that clears them again.
 */
import { mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TreasureMergeItemGui } from '#src/gen/gui/Bag';
import type { UiComponent, UiObject } from '#src/uikit';
import type { ItemExtData } from '../BagConst';

const SLOT_SCALE = 0.8;
/** The rows of `equipment_text` behind the help buttons. */
export const RING_HELP = { FORGE: 3, MAP: 4 } as const;

/** The material slots of the merge and evolution panels: the first above the centre, the others clockwise. */
export class SlotRing {
  /** Those in use. */
  slots: TreasureMergeItemGui[] = [];
  /**
   * All slots ever made, used or hidden; it grows and never shrinks.
   */
  private readonly built: TreasureMergeItemGui[] = [];

  constructor(
    private readonly panel: UiComponent,
    private readonly centre: UiObject,
    private readonly radius: number,
    private readonly onCreate?: (slot: TreasureMergeItemGui, index: number) => void,
  ) {}

  /** Places that many empty slots. */
  layOut(count: number): void {
    // `onCreate` therefore runs once for each slot, not at each layout. Going from five slots to
    // three hides two, and going back shows them again.
    while (this.built.length < count) this.built.push(this.create(this.built.length));
    this.built.forEach((slot, i) => (slot.visible = i < count));
    this.slots = this.built.slice(0, count);
    // Whole degrees in radians: five slots stand 72 degrees apart. Seven stand 51 apart, which
    // leaves 54 between the last and the first.
    const step = (Math.round(360 / count) * Math.PI) / 180;
    this.slots.forEach((slot, i) => {
      // y grows downwards, so the cosine is subtracted. The first slot is straight above by the
      // radius; of four, the second is straight to the right.
      slot.setXY(this.centre.x + this.radius * Math.sin(i * step), this.centre.y - this.radius * Math.cos(i * step));
      emptySlot(slot);
    });
  }

  private create(index: number): TreasureMergeItemGui {
    const slot = this.panel.addChild(TreasureMergeItemGui.createInstance());
    slot.name = slot.node.name = `mergeItem_${index}`;
    // Makes the slot scale about its middle.
    slot.setPivot(0.5, 0.5);
    slot.setScale(SLOT_SCALE);
    // Keeps the slot in its place relative to the centre when a change of layout moves the centre.
    slot.addRelation(this.centre, 'center-center', 'middle-middle');
    this.onCreate?.(slot, index);
    return slot;
  }
}

/**
 * Slots are reused, so each sign of the former item has to be put back by hand: animation,
 * preview, icon, states and the coloured ground.
 */
export function emptySlot({ m_CompBtn: item, m_3dAnim }: TreasureMergeItemGui): void {
  m_3dAnim.visible = false;
  item.alpha = 1;
  item.closeItemPreview();
  item.m_specialType.selectedIndex = item.m_fragState.selectedIndex = 0;
  item.m_loader_icon.visible = false;
  for (const state of [item.m_equipState, item.m_levelState, item.m_numState, item.m_numBgState])
    state.selectedPage = 'no';
  mitemUtil.setItemQualityBg(item.m_bg, mcommonConst.QUALITY.WHITE);
}

/** Without `count` none is shown. */
export function fillSlot(slot: TreasureMergeItemGui, itemId: number, count?: string, extData?: ItemExtData): void {
  slot.m_emptyState.selectedPage = 'no';
  mitemUtil.setItemInfo(slot.m_CompBtn, itemId, count, false, !count, extData);
}

export function showRingHelp(textId: number): void {
  // If the text row is missing, the help window still opens, with an empty text.
  const content = [KnightEquipCfg.getEquipTexTCfg(textId)?.Text ?? ''];
  mmodule.showGuiModule(ModuleName.CommonHelperModule, { content });
}
