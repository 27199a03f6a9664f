/*
 * Shows two bonuses that a hero gets from the whole set of equipment, one for strengthening and
 * one for stars, each at its present and its next level. update reads both levels and calls
 * drawSection twice with the same layout. What differs between the two is passed in as a function,
 * which words a level's demand and counts the pieces that meet it.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightEquipResonateUIGui, type KnightResonateItemMaskGui } from '#src/gen/gui/Knight';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic } from '../../KnightEquipLogic';

const { STRONG, UP_STAR } = mknightEquipConst.RESONATE_TYPE;

type Resonance = Row<'equipment_resonate'>;

/** What a hero's equipment adds as a whole, now and at the next level. */
@fClass('EquipResonateModule')
export class EquipResonateModule extends CompPanelUIBase<KnightEquipResonateUIGui, OpenData<'EquipResonateModule'>> {
  override guiCls = KnightEquipResonateUIGui;
  override binderCls = EquipResonateBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('EquipResonateBinder')
class EquipResonateBinder extends FViewBinder<EquipResonateModule> {
  /**
   * Only the virtual mode is set here; drawSection gives each list its renderer on every update.
   */
  override initViews(): void {
    for (const { m_list } of [this.guiComp.m_strongItem, this.guiComp.m_upstarItem]) m_list.setVirtual();
  }

  override update({ roleUId }: OpenData<'EquipResonateModule'>): void {
    const { m_strongItem, m_upstarItem } = this.guiComp;
    const logic = KnightEquipLogic.instance;
    // A hero without equipment data counts as level 0 in both.
    const { sLvReso = 0, starReso = 0 } = logic.getRoleEquip(roleUId) ?? {};
    m_strongItem.m_title.text = `强化共鸣·${sLvReso}`;
    m_upstarItem.m_title.text = `升星共鸣·${starReso}`;
    // The function uses the ResonateLV of the row it is given, not the hero's level. So the line
    // for the next level counts the pieces that already meet the next demand.
    drawSection(m_strongItem, STRONG, sLvReso, ({ StrongLv, ResonateLV }) => [
      `全身装备强化${StrongLv}级`,
      logic.getStrongNums(roleUId, ResonateLV),
    ]);
    drawSection(m_upstarItem, UP_STAR, starReso, ({ StarLv, ResonateLV }) => [
      `全身装备升星${StarLv}星`,
      logic.getUpStarNums(roleUId, ResonateLV),
    ]);
  }
}

/** `demand` tells what a level asks of each piece, and how many meet it. */
function drawSection(
  { m_tips1, m_tips2, m_list }: KnightResonateItemMaskGui,
  type: number,
  level: number,
  demand: (row: Resonance) => readonly [text: string, met: number],
): void {
  const rows = KnightEquipCfg.getEquipResonateCfg(type) ?? [];
  // At level 3 this finds the rows of levels 3 and 4, wherever they stand in the table. A level
  // without a row gives undefined: no `now` means no bonus yet, no `next` means the top is
  // reached.
  const [now, next] = [level, level + 1].map(wanted => rows.find(row => row.ResonateLV === wanted));
  const line = (row: Resonance) => {
    const [text, met] = demand(row);
    // With four of six positions far enough, the text ends in (4/6).
    return `${text}(${met}/${row.ActivePosition.length})`;
  };
  m_tips1.visible = !!now;
  m_tips1.text = now ? line(now) : '';
  m_tips2.text = next ? line(next) : '已达最高等级';
  // The renderer closes over both rows of this call, so it has to be replaced whenever the level
  // changes. Attributes are paired by index, which requires neighbouring levels to list them in
  // the same order.
  m_list.itemRenderer = (i, row) => {
    const [before, after] = [now?.ResonateAttr[i], next?.ResonateAttr[i]];
    // One of the two exists, because the row count is the longer of both lists.
    const id = (before ?? after)![0];
    // Shades every second row, beginning with the first.
    row.m_bgMask.visible = i % 2 === 0;
    row.m_attrName.text = attrName(id);
    row.m_attrValue1.text = before ? attrValue(id, before.at(-1)!) : '';
    row.m_attrValue2.text = after ? attrValue(id, after.at(-1)!) : '';
    row.m_noNextState.selectedPage = yesNo(!after);
  };
  // Set after the renderer, which the rows need. If the present level has two attributes and the
  // next has three, three rows appear, and the last has only its right-hand value.
  m_list.numItems = Math.max(now?.ResonateAttr.length ?? 0, next?.ResonateAttr.length ?? 0);
}
