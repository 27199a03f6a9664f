/*
 * Fills the panel that shows a piece of equipment before and after a new star or an evolution. The
 * module class only sets options and names its binder; the binder's update picks one of two
 * drawing paths by data.isStar. Each path draws the piece, its stars and its effect lines, and
 * returns rows of finished texts. Update then puts those rows into the attribute list and places
 * the effect group under it, so the list must be filled and resized before the group's position is
 * worked out.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { drawPiece } from '#src/game/bases/heroes/equipViews';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { growthPage } from '#src/game/widgets/growthPage';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { attrGain, attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type KnightEffectTxtItemGui, KnightEquipUpStarSuccessUIGui, type StarItemGui } from '#src/gen/gui/Knight';
import type { EquipInfo, EvolEquipSC, UpStarEquipSC } from '#src/gen/messages';
import type { UiList } from '#src/uikit';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic, toPiece } from '../../KnightEquipLogic';
import { listedAttrs } from '../drawing';
import { pieceAttr } from './growth';

const { EQUIP_QUELITY_ICON, EQUIP_QUELITY_INDEX: TIER, QUIP_QUELITY_SECTION } = mknightEquipConst;
const SECTION_GAP = 24;

/**
 * Holds display texts, not numbers, so growthPage compares strings such as "0" and "15%".
 */
type Comparison = [name: string, before: string, after: string];

/**
 * Keeps the rows tied to an evolution level and to no star level; rows that carry both are left
 * out.
 */
const evolutionEffects = (equipId: number): Row<'equipment_effect'>[] =>
  KnightEquipCfg.getEffects(KnightEquipCfg.getEquipmentCfg(equipId)).filter(row => row.EvolutionLv && !row.StarLv);

/** What a new star or an evolution has changed. */
@fClass('EquipUpStarSuccessModule')
export class EquipUpStarSuccessModule extends CompPanelUIBase<
  KnightEquipUpStarSuccessUIGui,
  OpenData<'EquipUpStarSuccessModule'>
> {
  override guiCls = KnightEquipUpStarSuccessUIGui;
  /**
   * Field initialisers run when an instance is made, so this may name a class declared further
   * down; a static field would read it too early.
   */
  override binderCls = EquipUpStarSuccessBinder;
  override isMoment = true;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.9 };
}

@fClass('EquipUpStarSuccessBinder')
class EquipUpStarSuccessBinder extends FViewBinder<EquipUpStarSuccessModule> {
  override update(data: OpenData<'EquipUpStarSuccessModule'>): void {
    const view = this.guiComp;
    const { m_attrList } = view;
    view.m_isStar.selectedPage = yesNo(data.isStar);
    const rows = data.isStar ? this.drawStar(data.upInfo) : this.drawEvolution(data.upInfo);
    m_attrList.itemRenderer = (i, row) => {
      // The inner assignment writes the three texts into the row and yields the whole tuple, from
      // which the outer pattern takes the last two.
      const [, before, after] = ([row.m_attrName.text, row.m_attrValue1.text, row.m_attrValue2.text] = rows[i]!);
      row.m_noState.selectedPage = growthPage(before, after);
    };
    m_attrList.numItems = rows.length;
    m_attrList.resizeToFit();
    // Height is read after resizeToFit, so the group follows the real number of rows: a list at y
    // 300 with height 120 puts it at 444.
    view.m_groupEffect.y = m_attrList.y + m_attrList.height + SECTION_GAP;
    playHeading(view.m_iconEffect, view.m_bg_title);
  }

  /**
   * Both sides are computed from the one piece held by KnightEquipLogic, which must still be there
   * when the reply is drawn.
   */
  private drawStar({ roleUId, equipUId, oStar, star }: UpStarEquipSC): Comparison[] {
    const { m_equipItem, m_oldStar, m_newStar } = this.guiComp;
    const piece = KnightEquipLogic.instance.getEquipInfo(roleUId, equipUId)!;
    const equip = KnightEquipCfg.getEquipmentCfg(piece.equipId)!;
    const gained = KnightEquipCfg.getEffects(equip).filter(row => row.StarLv === star);
    // The config lookup signals a missing entry with -1. That case and zero stars both give a bare
    // "0", while a Rate of 15 gives "15%".
    const bonusAt = (stars: number) => {
      const bonus = KnightEquipCfg.getEquipStarCfg(equip.EquipLv, equip, stars);
      return stars && bonus !== -1 ? `${bonus.Rate}%` : '0';
    };
    drawPiece(m_equipItem, piece);
    mitemUtil.getStarLv(star - 1, m_oldStar, m_newStar);
    // Each gained row yields one line, from its first attribute; a row without attributes yields
    // none instead of failing on the destructuring.
    this.drawEffects(
      gained.flatMap(row => listedAttrs(row.EffectAttr).slice(0, 1)).map(([id, value]) => attrGain(id, value)),
      [],
    );
    AudioLogic.instance.playById(SoundId.PUB_SUCC);
    return [
      ['基础效果', bonusAt(star - 1), bonusAt(star)],
      ...listedAttrs(equip.OriginAttr).map(([id]): Comparison => {
        // Overriding the star count makes the result independent of whether the stored piece has
        // the new star yet; its level stays as it is.
        const at = (stars: number) => attrValue(id, pieceAttr(piece, id, { star: stars }));
        return [attrName(id), at(oStar), at(star)];
      }),
    ];
  }

  private drawEvolution(reply: EvolEquipSC): Comparison[] {
    const { m_equipItem, m_leftstr, m_rightstr, m_oldStar, m_newStar } = this.guiComp;
    const ids = [reply.oEquipId, reply.nEquipId];
    const [before, after] = ids.map(id => KnightEquipCfg.getEquipLvMaxCfg(id));
    // Only the first evolution effect of each tier is compared.
    const [sjAtrr, newsjAtrr] = ids.map(id => listedAttrs(evolutionEffects(id)[0]?.EffectAttr));
    mmodule.hideModule(ModuleName.EquipUpStarModule);
    drawPiece(m_equipItem, evolvedPiece(reply));
    m_leftstr.text = `+${before?.StrongLvMax}`;
    m_rightstr.text = `+${after?.StrongLvMax}`;
    drawStarLimit(m_oldStar, before?.StarLvMax ?? 0, false);
    drawStarLimit(m_newStar, after?.StarLvMax ?? 0, true);
    this.drawEffects(
      [],
      evolutionEffects(reply.nEquipId).map(row => row.Desc),
    );
    // Old and new values are paired by position, not by id, so both tiers must list their
    // attributes in the same order. If the new tier has no entry at that place, the old value
    // stands on both sides: 50 against nothing gives 50 and 50. Attributes found only in the new
    // tier get no row.
    return sjAtrr!.map(([id, value], i) => [
      attrName(id),
      attrValue(id, value),
      attrValue(id, newsjAtrr![i]?.[1] ?? value),
    ]);
  }

  /**
   * Both lists are filled on every call, so the path not taken passes an empty array, which clears
   * its list and sets its page.
   */
  private drawEffects(byStar: readonly string[], byEvolution: readonly string[]): void {
    const { m_effectState, m_isSJ, m_equipEffectList, m_equipEffectList1 } = this.guiComp;
    m_effectState.selectedPage = yesNo(byStar.length);
    m_isSJ.selectedPage = yesNo(byEvolution.length);
    fillLines(m_equipEffectList, byStar);
    fillLines(m_equipEffectList1, byEvolution);
  }
}

function fillLines(list: UiList<KnightEffectTxtItemGui>, lines: readonly string[]): void {
  list.itemRenderer = (i, row) => (row.m_effectTxt.text = lines[i]!);
  list.numItems = lines.length;
  list.resizeToFit();
}

/**
 * Looks for the piece on the hero first. If it is not found there, one is built from the new
 * equipment id and the extra data stored under the same uid, or empty data if there is none.
 */
function evolvedPiece({ roleUId, equipUId, nEquipId }: EvolEquipSC): EquipInfo {
  const logic = KnightEquipLogic.instance;
  const extData = logic.getUuidByEquipPos(equipUId)?.extData ?? {};
  return logic.getEquipInfo(roleUId, equipUId) ?? toPiece({ uuid: equipUId, itemId: nEquipId, extData });
}

/** Five stars in the colour of the last tier that can be filled. The new side may show the red one. */
function drawStarLimit(row: StarItemGui, most: number, isNew: boolean): void {
  const section = QUIP_QUELITY_SECTION[most];
  // A missing or zero section passes through as it is and hides all five stars. Otherwise the tier
  // is one below the section but no lower than GREEN; only the new side keeps RED undiminished.
  const tier = isNew && section === TIER.RED ? section : section && Math.max(TIER.GREEN, section - 1);
  for (const place of [1, 2, 3, 4, 5] as const) {
    const star = row[`m_starIcon_${place}`];
    star.visible = !!tier;
    if (tier) showIcon(EQUIP_QUELITY_ICON[tier], star);
  }
}
