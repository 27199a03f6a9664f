/*
 * Shows the suit bonuses of a hero in two blocks, pink and red, with the progress of each. The
 * states are worked out once from the role info in the open data, so another player's hero works
 * too. Each block then takes its rows from config by the hero's location and quality, and finds
 * their state by suit id.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSoulJadeSuitAttrUIGui, type KnightSoulJadeSuitItemGui } from '#src/gen/gui/Knight';
import type { SuitDic } from '../../jadeBonuses';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { bonusText, drawWornJades } from './jadeDrawing';

const { QUALITY, QUALITY_COLOR_HEX, QULITY_NAME } = mcommonConst;

/** What the qualities of a hero's jades add together. The hero may be another player's. */
@fClass('SoulJadeSuitModule')
export class SoulJadeSuitModule extends CompPanelUIBase<KnightSoulJadeSuitAttrUIGui, OpenData<'SoulJadeSuitModule'>> {
  override guiCls = KnightSoulJadeSuitAttrUIGui;
  override binderCls = SoulJadeSuitBinder;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SoulJadeSuitBinder')
class SoulJadeSuitBinder extends FViewBinder<SoulJadeSuitModule> {
  override update({ roleInfo }: OpenData<'SoulJadeSuitModule'>): void {
    const states = KnightSoulJadeLogic.instance.getRoleSoulJadeSuitDic(roleInfo.roleId, roleInfo.exquisiteList);
    drawWornJades(this.guiComp, roleInfo);
    this.drawBlock(this.guiComp.m_attrSuit1, QUALITY.PINK, states);
    this.drawBlock(this.guiComp.m_attrSuit2, QUALITY.RED, states);
  }

  /**
   * Fills one block. It relies on a state for each row it draws, and on the role being present in
   * config.
   */
  private drawBlock(block: KnightSoulJadeSuitItemGui, quality: number, states: SuitDic): void {
    const { SUIT_TITTLE, SUIT_ATTR, SUIT_ATTR_ACTIVE, SUIT_SURPASSED } = this.mLang.SOUL_JADE;
    const { RoleLocation } = RoleCfg.getRole(this.moduleData.roleInfo.roleId)!;
    const rows = KnightSoulJadeCfg.getKnightSoulJadeSuitByLocationAndQuality(RoleLocation, quality) ?? [];
    block.m_richTittle.text = mstring.replaceString(SUIT_TITTLE, QUALITY_COLOR_HEX[quality], QULITY_NAME[quality]);
    // The block has three fixed lines and not a list: unused lines are hidden, and a fourth config
    // row would not be shown.
    [block.m_richAttr1, block.m_richAttr2, block.m_richAttr3].forEach((line, i) => {
      const row = rows[i];
      line.visible = !!row;
      if (!row) return;
      const { isActive, SuitNum } = states[row.SuitID]!;
      const need = row.ExquisiteNum;
      // Enough jades, yet not active. With 5 jades for a suit of 4 that isn't active, the line
      // shows 4 of 4 in the inactive wording and adds the surpassed note, so the full count
      // doesn't look like a contradiction.
      const isSurpassed = !isActive && SuitNum >= need;
      line.m_richAttr.text = mstring.replaceString(
        isActive ? SUIT_ATTR_ACTIVE : SUIT_ATTR,
        row.Desc,
        Math.min(SuitNum, need),
        need,
        ` ${bonusText(row.EffectAttr)}` + (isSurpassed ? SUIT_SURPASSED : ''),
      );
    });
  }
}
