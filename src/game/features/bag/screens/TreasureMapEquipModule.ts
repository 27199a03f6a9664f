/*
 * Shows a piece of equipment beside what it evolves into, collects the pieces to be spent on a
 * ring of slots, and asks the server for the evolution. Each `update` looks up the evolution row
 * first, since the ring and the costs are drawn from it. A tap on a slot opens the chooser, whose
 * answer fills both the ring and `consume`, the list that the confirm button sends. The reply is
 * kept while the materials fly to the centre; hiding the panel, by the end of the animation or by
 * a tap, then opens the success screen.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import type { Pairs } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { askForGrown } from '#src/game/features/equip/grownPieces';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { mknightEquipProto } from '#src/game/features/equip/KnightEquipProto';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { GameProxy } from '#src/game/net/GameProxy';
import { showAnswer } from '#src/game/shell/showAnswer';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TreasureMapEquipUIGui } from '#src/gen/gui/Bag';
import type { ConsumeInfo, EvolEquipSC } from '#src/gen/messages';
import { type UiSkeleton, UiTween } from '#src/uikit';
import { mbagConst } from '../BagConst';
import { BAG_EVENT } from '../BagEvent';
import { BagLogic } from '../BagLogic';
import { followGoods } from '../followGoods';
import { ItemCfg } from '../ItemCfg';
import { emptySlot, fillSlot, RING_HELP, showRingHelp, SlotRing } from './SlotRing';

const { UPDATE_STRENG_EVOLEQUIP, BAG_UPDATE_STRENG_EVOLEQUIP } = mknightEvent.KNIGHT_EQUIP_EVENT;
const { FIGHT } = mknightConst.ATTR_ID;
const RADIUS = 228;
/** How long a material takes to the centre, in seconds; just under the animation "play1". */
const ABSORB_TIME = 0.7;

/**
 * Used where a piece has no evolution row: the ring is laid out for 0 slots and the cost group
 * hides, with no null check at each reader.
 */
const NO_EVOLUTION = { Props: [], numables: 0 };

type Piece = { equipId: number; sLv: number; star: number; fight: number };

/** Evolves a piece of equipment, in the bag or worn, at the price of other pieces. */
@fClass('TreasureMapEquipModule')
export class TreasureMapEquipModule extends CompPanelUIBase<TreasureMapEquipUIGui, OpenData<'TreasureMapEquipModule'>> {
  override guiCls = TreasureMapEquipUIGui;
  override binderCls = TreasureMapEquipBinder;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { showChatBtn: false, emptyClose: true };
}

@fClass('TreasureMapEquipBinder')
class TreasureMapEquipBinder extends FViewBinder<TreasureMapEquipModule> {
  private ring!: SlotRing;
  private equipLvMaxCfg: Row<'equipment_lv'> | null = null;
  private _EvolutionCfg: { Props: Pairs; numables: number } = NO_EVOLUTION;
  private attrRows: [name: string, before: string, after: string][] = [];
  /**
   * What `confirm` sends: one entry per chosen stack. `update` empties it, so a choice made for
   * one piece is not spent on the next.
   */
  private consume: ConsumeInfo[] = [];
  /** The chooser's own map, which must be empty when it is next opened for another piece. */
  private _selectData: Map<string, number> | null = null;
  /** The reply, for as long as its animation runs. */
  private _StarEquip: EvolEquipSC | null = null;

  private get _isSkePlay(): boolean {
    return !!this._StarEquip;
  }

  /**
   * With a `roleUId` the piece is worn and comes from that role's equipment; without one it is a
   * bag stack, whose `extData` fields go through `Number` so that `drawComparison` can do sums
   * with `fight`. A stack that is not found gives undefined; `update` relies on the piece being
   * there.
   */
  private get equipInfo(): Piece | undefined {
    const { roleUId, equipUId } = this.moduleData;
    if (roleUId) return KnightEquipLogic.instance.getEquipInfo(roleUId, equipUId);
    const stack = KnightEquipLogic.instance.getUuidByEquipPos(equipUId);
    if (!stack) return undefined;
    const { slv, star, fight } = stack.extData;
    return { equipId: stack.itemId, sLv: Number(slv), star: Number(star), fight: Number(fight) };
  }

  override initViews(): void {
    const { m_mergeItem, m_list2 } = this.guiComp;
    this.ring = new SlotRing(this.guiComp, m_mergeItem, RADIUS, (slot, i) => slot.onClick(() => this.choose(i)));
    m_list2.itemRenderer = (i, row) => {
      [row.m_attrName.text, row.m_attrValue1.text, row.m_attrValue2.text] = this.attrRows[i]!;
    };
  }

  override addEvents(): void {
    const { m_btnYes, m_btn_sigh, m_itemIcon } = this.guiComp;
    m_btnYes.onClick(() => this.confirm());
    m_btn_sigh.onClick(() => showRingHelp(RING_HELP.FORGE));
    m_itemIcon.onClick(() =>
      mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId: this._EvolutionCfg.Props[0]![0] }),
    );
    this.listen(KnightEquipLogic.instance, [UPDATE_STRENG_EVOLEQUIP, BAG_UPDATE_STRENG_EVOLEQUIP], this.absorb);
    this.listen(BagLogic.instance, BAG_EVENT.COMPOSE_ITEM, () => this.module.hide());
    followGoods(this, () => this.drawCosts());
  }

  override update(): void {
    const { m_isAscension, m_Effect, m_mergetTarget1, m_mergetTarget2 } = this.guiComp;
    const piece = this.equipInfo!;
    const equip = KnightEquipCfg.getEquipmentCfg(piece.equipId)!;
    const state = { sLv: piece.sLv, star: piece.star };
    m_isAscension.selectedPage = 'yes';
    m_Effect.visible = false;
    this.consume = [];
    this._EvolutionCfg = KnightEquipCfg.getEquipEvolution(equip.EquipLv, equip) ?? NO_EVOLUTION;
    this.equipLvMaxCfg = KnightEquipCfg.getEquipLvMaxCfg(equip.EquipID);
    fillSlot(m_mergetTarget1, equip.EquipID, undefined, state);
    if (equip.EvolutionEquipID) {
      m_mergetTarget2.m_CompBtn.openItemPreview();
      fillSlot(m_mergetTarget2, equip.EvolutionEquipID, undefined, state);
    } else emptySlot(m_mergetTarget2);
    this.emptyRing();
    this.drawCosts();
    this.drawComparison(equip, piece.fight);
  }

  /** Also reached by a tap outside while the animation runs, which must not cost the player the success screen. */
  override onHide(): void {
    // Taken out and cleared before anything is opened, so one reply leads to one success screen,
    // and a later hide without a reply ends early.
    const upInfo = this._StarEquip;
    this._StarEquip = null;
    this.module.isMoment = false;
    this._selectData?.clear();
    for (const slot of this.ring.slots) UiTween.killOf(slot);
    if (!upInfo) return;
    const { roleUId, equipUId } = upInfo;
    if (roleUId) mmodule.showGuiModule(ModuleName.EquipDetailModule, { equipUId, roleUId });
    mmodule.showGuiModule(ModuleName.EquipUpStarSuccessModule, { upInfo, isStar: false });
    AudioLogic.instance.playById(SoundId.PUB_SUCC);
  }

  private emptyRing(): void {
    this.ring.layOut(this._EvolutionCfg.numables);
    for (const slot of this.ring.slots) slot.m_emptyState.selectedPage = 'yes';
  }

  private drawCosts(): void {
    const { m_groupCostGold, m_itemIcon, m_costGold, m_lblMoreCost } = this.guiComp;
    const { ENOUGH, LESS } = mcommonConst.PROP_NUM_COLOR;
    // The first price gets the icon and its own label; the remaining ones are joined into one line
    // of names and amounts, coloured by whether the bag holds enough. Three prices thus give one
    // icon and a line with two entries.
    const [first, ...more] = this._EvolutionCfg.Props;
    m_groupCostGold.visible = !!first;
    if (!first) return;
    mitemUtil.setItemIcon(first[0], m_itemIcon);
    m_costGold.text = mitemUtil.getRichCostItemText(...first);
    const others = more.map(([itemId, num]) => {
      const color = BagLogic.instance.checkItemEnough(itemId, num) ? ENOUGH : LESS;
      return `${ItemCfg.getItemCfgById(itemId)?.ItemName} <color=${color}>${mstring.numFormat(num)}</color>`;
    });
    m_lblMoreCost.text = others.length ? `另需${others.join('、')}` : '';
  }

  private drawComparison(equip: Row<'equipment'>, fight: number): void {
    const { m_attrValue1, m_attrValue2, m_list2, m_groupFight, m_zdtext1, m_zdtext2 } = this.guiComp;
    const target = equip.EvolutionEquipID ? KnightEquipCfg.getEquipmentCfg(equip.EvolutionEquipID) : null;
    m_attrValue1.text = `+${this.equipLvMaxCfg?.StrongLvMax ?? 0}`;
    m_attrValue2.text = target ? `+${KnightEquipCfg.getEquipLvMaxCfg(target.EquipID)?.StrongLvMax ?? 0}` : '';
    const before = evolutionEffect(equip);
    const after = evolutionEffect(target);
    // The comparison needs an evolution effect on both sides; with no target, or no such effect,
    // the group hides and the list gets 0 rows.
    m_groupFight.visible = !!before && !!after;
    this.attrRows = [];
    if (before && after) {
      m_zdtext1.text = String(fight);
      // Swaps the present effect's share of `fight` for the target's: 1000 in all, with 200 before
      // and 350 after, shows 1150.
      m_zdtext2.text = String(fight - before.fight + after.fight);
      // Rows pair by position, not by attribute id: the second one before is set against the
      // second one after. Where the target has fewer, the old value is repeated.
      this.attrRows = before.attributes.map(([id, , value], i) => [
        attrName(id),
        attrValue(id, value),
        attrValue(id, after.attributes[i]?.[2] ?? value),
      ]);
    }
    m_list2.numItems = this.attrRows.length;
  }

  // ---- materials ----

  private choose(clickIndex: number): void {
    // No new choice while the animation runs or a request is pending, as the ring would then show
    // other pieces than those sent.
    if (this._isSkePlay || GameProxy.instance.isWaiting) return;
    const { roleUId, equipUId, isAscension } = this.moduleData;
    mmodule.showGuiModule(ModuleName.EquipUpSelectModule, {
      clickIndex,
      itemQuality: this.equipLvMaxCfg?.EquipLv ?? 0,
      isAscension,
      itemNums: this.ring.slots.length,
      callback: (_quality, selection, _exp, tapped, itemIds) => this.onChosen(selection, tapped, itemIds),
      roleUId,
      equipUId,
      isBag: roleUId ? undefined : true,
    });
  }

  private onChosen(selection: Map<string, number>, tapped: number, itemIds: ReadonlyMap<string, number>): void {
    const count = this.ring.slots.length;
    this._selectData = selection;
    this.consume = [...selection].map(([equipUId, num]) => ({ num, equipUId }));
    this.emptyRing();
    // A choice with as many stacks as slots starts at slot 0, a smaller one at the tapped slot,
    // wrapping round. On 4 slots with slot 3 tapped, two single pieces land in 3 and 0; a stack
    // with `num` 2 takes two slots by itself.
    let next = selection.size === count ? 0 : tapped;
    for (const [uuid, num] of selection) {
      const state = BagLogic.instance.getItemInfoByUuid(uuid)?.extData;
      for (let i = 0; i < num; i++) fillSlot(this.ring.slots[next++ % count]!, itemIds.get(uuid)!, undefined, state);
    }
  }

  private confirm(): void {
    if (this._isSkePlay) return;
    const { roleUId, equipUId } = this.moduleData;
    const { consume } = this;
    if (!consume.length) return mpopupUtil.toast('请选择装备');
    const pieces = consume.flatMap(one => BagLogic.instance.getItemInfoByUuid(one.equipUId) ?? []);
    // Holds the list as it was at the tap, even if `this.consume` is replaced while a question is
    // open.
    const forge = () => mknightEquipProto.EvolEquipReq(roleUId, equipUId, consume);
    // A truthy result means that `forge` is left to `askForGrown`; otherwise the request goes out
    // at once.
    if (!askForGrown(pieces, forge)) forge();
  }

  // ---- success ----

  private absorb(reply: EvolEquipSC): void {
    if (reply.equipUId !== this.moduleData.equipUId)
      return void showAnswer(ModuleName.EquipUpStarSuccessModule, { upInfo: reply, isStar: false });
    const { m_Effect, m_mergeItem: centre } = this.guiComp;
    const flash = () => playOnce(m_Effect, 'play2', () => this.module.hide());
    this._StarEquip = reply;
    this.module.isMoment = true;
    for (const slot of this.ring.slots) {
      // The start point is fixed before the tween, since each step moves the slot itself. From x
      // 100 to a centre at 300, a share of 0.5 gives x 200 and alpha 0.875.
      const { x, y } = slot;
      // Just the last slot carries the callback, so the flash starts once and not per slot.
      playOnce(slot.m_3dAnim, 'play1', slot === this.ring.slots.at(-1) ? flash : null);
      UiTween.to(0, 1, ABSORB_TIME)
        .setTarget(slot, (share: number) => {
          slot.setXY(x + (centre.x - x) * share, y + (centre.y - y) * share);
          slot.m_CompBtn.alpha = 1 - share ** 3;
        })
        .setEase('quadIn');
    }
  }
}

/** What the suit of a piece adds by evolution alone. */
function evolutionEffect(equip: Row<'equipment'> | null) {
  const effects = equip?.EffectSuit ? KnightEquipCfg.getEquipEffectCfg(equip.EffectSuit) : null;
  const all = effects?.find(({ EvolutionLv, StarLv }) => EvolutionLv && !StarLv)?.EffectAttr;
  // Fight is split off because it is shown as a total, not as an attribute row. Entries hold the
  // value at index 2; without a fight entry it counts as 0.
  return all && { fight: all.find(([id]) => id === FIGHT)?.[2] ?? 0, attributes: all.filter(([id]) => id !== FIGHT) };
}

function playOnce(holder: UiSkeleton, animation: string, onComplete: (() => void) | null): void {
  holder.visible = true;
  holder.loop = false;
  holder.animationName = animation;
  holder.content.onComplete = onComplete;
}
