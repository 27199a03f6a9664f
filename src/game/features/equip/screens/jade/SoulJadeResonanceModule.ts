/*
 * Lists the resonances open to a hero and marks those that are active. The rows come from config
 * by the hero's location, and their progress is worked out from the role info in the open data.
 * Nothing is read from the current player's own data here, which is what lets the panel serve
 * another player's hero.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSoulJadeResonanceAttrUIGui } from '#src/gen/gui/Knight';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { JADE_SLOTS } from '../../KnightSoulJadeConst';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { bonusText, drawWornJades } from './jadeDrawing';

/** What the levels of a hero's jades add together. The hero may be another player's. */
@fClass('SoulJadeResonanceModule')
export class SoulJadeResonanceModule extends CompPanelUIBase<
  KnightSoulJadeResonanceAttrUIGui,
  OpenData<'SoulJadeResonanceModule'>
> {
  override guiCls = KnightSoulJadeResonanceAttrUIGui;
  override binderCls = SoulJadeResonanceBinder;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SoulJadeResonanceBinder')
class SoulJadeResonanceBinder extends FViewBinder<SoulJadeResonanceModule> {
  override update({ roleInfo }: OpenData<'SoulJadeResonanceModule'>): void {
    const { m_listResonanceAttr: list } = this.guiComp;
    const { RESONANCE_ATTR, RESONANCE_ATTR_ACTIVE } = this.mLang.SOUL_JADE;
    // A location without resonances gives an empty list, but the role itself must exist in config.
    const rows =
      KnightSoulJadeCfg.getKnightSoulJadeResonanceArrayByLocation(RoleCfg.getRole(roleInfo.roleId)!.RoleLocation) ?? [];
    // Keyed by ResonateID. The renderer relies on an entry for each row, including those not yet
    // active.
    const states = KnightSoulJadeLogic.instance.getRoleSoulJadeResonanceDic(roleInfo.roleId, roleInfo.exquisiteList);
    drawWornJades(this.guiComp, roleInfo);
    list.itemRenderer = (i, { m_richAttr }) => {
      const { ResonateID, Desc, ResonateAttr } = rows[i]!;
      const { isActive, resonanceNum } = states[ResonateID]!;
      // The wording depends on the state, while the numbers are filled in alike: with 3 jades
      // counted, the row receives 3 and the number of slots.
      m_richAttr.text = mstring.replaceString(
        isActive ? RESONANCE_ATTR_ACTIVE : RESONANCE_ATTR,
        Desc,
        resonanceNum,
        JADE_SLOTS.length,
        bonusText(ResonateAttr),
      );
    };
    list.numItems = rows.length;
  }
}
