/*
 * Shows a piece of equipment in three sections: basic attributes, star effects and evolution
 * effects. comUpDate() stores its inputs, binds the renderers, looks up the piece and collects the
 * lines; then the sections are filled and stacked, and the surrounding panel is fitted after a
 * short delay. The renderers read the collected arrays by index, so those must be complete before
 * a list gets its count. The last fitted height outlives a call, since the next fit works with the
 * difference to it.
 */
import { fClass, JTimer } from '#src/framework';
import type { CompAttrtItemGui, CompEqEffectItemGui, CompEquipDetailGui } from '#src/gen/gui/Common';
import type { UiController, UiObject } from '#src/uikit';
import type { Row } from '#src/game/config/GameCfg';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { muiUtil } from '#src/game/shell/UIUtil';
import { attrGain, attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { yesNo } from '#src/game/widgets/yesNo';

type Effect = Row<'equipment_effect'>;
/** The attribute's id, a value that is not shown, the amount. */
type Attr = readonly number[];

/** A worn piece calls its strengthening level `sLv`; stacks and shares call it `slv`, and may give texts. */
interface PieceState {
  star?: number | string;
  slv?: number | string;
  sLv?: number | string;
}

export interface EquipDetailData {
  itemId: number;
  extData?: PieceState | null;
  equipInfo?: PieceState | null;
  /** Knows who wears the piece: some effects work only for some heroes. */
  that?: { roleCfg?: Row<'role'> | null };
}

/** The panel around the list; all but `m_centerNode` are optional. */
interface Host {
  m_centerNode?: UiObject;
  m_listNode?: UiObject;
  m_bg?: UiObject;
  m_observeState?: UiController;
}

export const EQUIP_DETAIL_TYPE = { WORN: 1, PREVIEW: 2 } as const;

/** The column `EffectActive`: whose ids `ActiveParam` lists. */
const ACTIVE_BY = { SERIES: 1, HERO: 2 };
const SECTION_GAP = 14;
/** A longer detail scrolls. */
const MAX_HEIGHT = 520;
/** The row of buttons, which is hidden for another player's piece. */
const BUTTONS_HEIGHT = 77;
const FIT_DELAY = 0.016;

/**
 * Drops the fight power, which is not shown as an attribute line.
 */
const withoutFight = (attrs: readonly Attr[]): Attr[] => attrs.filter(([id]) => id !== mknightConst.ATTR_ID.FIGHT);
const attrText = ([id = 0, , amount = 0]: Attr): string => attrGain(id, amount);
const effectsOf = (equip: Row<'equipment'> | null): readonly Effect[] => KnightEquipCfg.getEffects(equip);

/** Draws the attributes and effects of a piece of equipment into the one row of a list, and fits the panel around it. */
@fClass('EquipDetailModel')
export class EquipDetailModel {
  type: number = EQUIP_DETAIL_TYPE.PREVIEW;
  equipCfg: Row<'equipment'> | null = null;
  /** The height that the panel was last fitted to. */
  initHeight = 0;

  private _detailUI!: CompEquipDetailGui;
  private _moduleData!: EquipDetailData;
  private _list: UiObject | null = null;
  private _equipInfo: PieceState | null = null;
  private _aAttrList: Attr[] = [];
  private _aEffectList_1: Effect[] = [];
  /** One row for each line; the first lines show `_sjEctListAtrr` instead of their row's text. */
  private _sjEctList: Effect[] = [];
  private _sjEctListAtrr: Attr[] = [];
  private nextEffects: readonly Effect[] = [];

  comUpDate(detail: CompEquipDetailGui, data: EquipDetailData, list: UiObject | null, type: number): void {
    this._detailUI = detail;
    this._moduleData = data;
    this._list = list;
    this.type = type;
    this._init();
  }

  private get star(): number {
    return Number(this._equipInfo?.star) || 0;
  }

  private _init(): void {
    // Taken from the list on the first call only. Later calls keep the height that fitPanel()
    // stored, or the growth would be counted from the wrong base.
    this.initHeight ||= this._list?.height ?? 0;
    this.listItemRenderer();
    this.updateByEquipUId();
  }

  private listItemRenderer(): void {
    const { m_list0, m_list2, m_list3 } = this._detailUI;
    m_list0.itemRenderer = (i, cell) => this.attrItemRenderer(i, cell);
    m_list2.itemRenderer = (i, cell) => this.effectItemRenderer1(i, cell);
    m_list3.itemRenderer = (i, cell) => this.effectSJRenderer(i, cell);
  }

  updateByEquipUId(): void {
    const { itemId, extData, equipInfo } = this._moduleData;
    // extData wins over equipInfo. With neither, star and level count as 0 and the bare piece is
    // shown.
    this._equipInfo = extData ?? equipInfo ?? null;
    this.equipCfg = KnightEquipCfg.getEquipmentCfg(itemId);
    this.initEquipBaseInfo();
  }

  private initEquipBaseInfo(): void {
    const { equipCfg: equip } = this;
    const effects = effectsOf(equip);
    this._aAttrList = withoutFight(equip?.OriginAttr ?? []);
    // Star effects have a StarLv and no EvolutionLv; evolution effects are the reverse. A row with
    // both or neither is not listed.
    this._aEffectList_1 = effects.filter(row => row.StarLv && !row.EvolutionLv);
    this.collectEvolution(effects);
    // A piece without effects passes null, which hides the rate line.
    this.drawStarRate(effects.length ? equip : null);
    const height = this.stackSections();
    const list = this._list;
    // Deferred, so that it does not run while the list is rendering.
    if (list) JTimer.callLater(list, () => this.fitPanel(list, Math.min(height, MAX_HEIGHT)), FIT_DELAY);
  }

  /**
   * An evolution row gives one line per non-zero attribute, then its own description, then that of
   * the effect at the same place in the next piece. With amounts 30 and 0 and both descriptions
   * present, that makes three lines: the attribute, the row's text and the next piece's text.
   */
  private collectEvolution(effects: readonly Effect[]): void {
    const nextId = this.equipCfg?.EvolutionEquipID;
    this.nextEffects = nextId ? effectsOf(KnightEquipCfg.getEquipmentCfg(nextId)) : [];
    this._sjEctListAtrr = [];
    this._sjEctList = effects.flatMap((row, place) => {
      if (!row.EvolutionLv || row.StarLv) return [];
      this._sjEctListAtrr = withoutFight(row.EffectAttr).filter(([, , amount]) => amount);
      // Effects without a description are dropped here, so that they leave no blank line.
      const described = [row, this.nextEffects[place]].filter((one): one is Effect => !!one?.Desc);
      return [...this._sjEctListAtrr.map(() => row), ...described];
    });
  }

  private drawStarRate(equip: Row<'equipment'> | null): void {
    const { m_sxlabel, m_isColor } = this._detailUI;
    // -1 stands for "no rate", both from the lookup and for a missing piece, and hides the label.
    const rate = equip ? KnightEquipCfg.getEquipStarCfg(equip.EquipLv, equip, this.star) : -1;
    m_sxlabel.visible = rate !== -1;
    m_isColor.selectedPage = yesNo(this.star > 0);
    if (rate !== -1) m_sxlabel.text = `装备基础属性增加${rate.Rate}%`;
  }

  /** Fills the sections that have lines and puts one below the other; gives their height. */
  private stackSections(): number {
    const ui = this._detailUI;
    const sections = [
      [ui.m_attrMask0, ui.m_list0, this._aAttrList.length],
      [ui.m_attrMask2, ui.m_list2, this._aEffectList_1.length],
      [ui.m_attrMask3, ui.m_list3, this._sjEctList.length],
    ] as const;
    // Lower edge of the last filled section, or 0 while there is none.
    let bottom = 0;
    for (const [section, list, count] of sections) {
      // Empty sections still get a count of 0, which removes the rows of the piece shown before;
      // they are then skipped and take up no space.
      section.visible = count > 0;
      list.numItems = count;
      list.resizeToFit();
      if (!count) continue;
      // The first filled section starts at 0 without a gap. If it ends at 120, the next one starts
      // at 134.
      section.y = bottom && bottom + SECTION_GAP;
      bottom = list.y + list.height;
    }
    return (ui.height = bottom);
  }

  private fitPanel(list: UiObject, height: number): void {
    // The list may have been disposed during the delay.
    if (list.disposed) return;
    // A list without a parent gives an empty host, so only the list itself is resized.
    const { m_centerNode, m_listNode, m_bg, m_observeState } = (list.parent ?? {}) as Host;
    const isWatched = this.type === EQUIP_DETAIL_TYPE.WORN && m_observeState?.selectedPage === 'yes';
    const fitted = height - (isWatched ? BUTTONS_HEIGHT : 0);
    // From a height of 400 to 520 with the buttons hidden: fitted is 520 - 77 = 443, so the centre
    // node and background grow by 43. A shorter detail gives a negative growth and shrinks them.
    const growth = fitted - this.initHeight;
    this.initHeight = fitted;
    // Read first: some of them may follow the centre node by themselves.
    const bgHeight = (m_bg?.height ?? 0) + growth;
    // The list node grows by the change in the list's own height, without the buttons. It needs
    // the old list height, so the list is resized last.
    const nodeHeight = (m_listNode?.height ?? 0) + height - list.height;
    if (m_centerNode) muiUtil.popCenterNodeMiddle(m_centerNode, m_centerNode.height + growth);
    if (m_bg) m_bg.height = bgHeight;
    if (m_listNode) m_listNode.height = nodeHeight;
    list.height = height;
  }

  private attrItemRenderer(index: number, cell: CompAttrtItemGui): void {
    cell.m_richText.text = this.getEquipBaseAttrAdd(index);
  }

  /**
   * Base and star bonus are added up, and the level bonus follows apart. Base 100, star 20 and
   * level 15 give 120 in orange and +15 in green; without a star bonus the sum stays uncoloured,
   * and a level bonus of 0 is left out.
   */
  getEquipBaseAttrAdd(index: number): string {
    const [id = 0, , base = 0] = this._aAttrList[index]!;
    const { itemId } = this._moduleData;
    const byStar = KnightEquipCfg.getUpStarAttr(this.star, id, itemId);
    // Either spelling of the level is accepted, also as text; anything that is not a number counts
    // as 0.
    const byLevel = KnightEquipCfg.getStrongAttr(Number(this._equipInfo?.slv ?? this._equipInfo?.sLv) || 0, id, itemId);
    const shown = attrValue(id, base + byStar);
    const value = byStar ? `<color=#FF7500>${shown}</color>` : shown;
    return `${attrName(id)}  ${value}${byLevel ? `<color=#307647>  +${attrValue(id, byLevel)}</color>` : ''}`;
  }

  private effectItemRenderer1(index: number, cell: CompEqEffectItemGui): void {
    const effect = this._aEffectList_1[index]!;
    // Only the first attribute apart from fight power is shown before the description.
    const [attr] = withoutFight(effect.EffectAttr);
    // Lit only if both the star level and the wearer fit: an effect with StarLv 5 stays dim at 3
    // stars.
    cell.m_isColor.selectedPage = yesNo(this.star >= effect.StarLv && this.suitsWearer(effect));
    cell.m_richText.text = attr ? `${attrText(attr)}  ${effect.Desc}` : effect.Desc;
  }

  private suitsWearer({ EffectActive, ActiveParam }: Effect): boolean {
    // Effects of any other kind work for everyone, so no wearer is needed.
    if (EffectActive !== ACTIVE_BY.SERIES && EffectActive !== ACTIVE_BY.HERO) return true;
    // If the wearer is unknown, an effect that is bound to a series or hero counts as not working.
    // ActiveParam may be one id or a list, as text or number, hence the flattening and conversion
    // below.
    const hero = this._moduleData.that?.roleCfg;
    return (
      !!hero &&
      [ActiveParam]
        .flat()
        .map(Number)
        .includes(EffectActive === ACTIVE_BY.SERIES ? hero.SeriesID : hero.RoleID)
    );
  }

  private effectSJRenderer(index: number, cell: CompEqEffectItemGui): void {
    const { Desc } = this._sjEctList[index]!;
    // The attribute lines come first, so an index beyond them finds none and the row's description
    // is shown.
    const attr = this._sjEctListAtrr[index];
    // The last line belongs to the next evolution if that piece has effects; it is drawn dim with
    // a suffix saying that it is not active yet.
    const isToCome = this.nextEffects.length > 0 && index === this._sjEctList.length - 1;
    cell.width = this._detailUI.m_list3.width;
    cell.m_isColor.selectedPage = isToCome ? 'no' : 'yes';
    if (isToCome) cell.m_richText.text = `${Desc}(未激活)`;
    else cell.m_richText.text = attr ? attrText(attr) : Desc;
  }
}
