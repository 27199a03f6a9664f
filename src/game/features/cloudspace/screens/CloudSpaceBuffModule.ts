/*
 * Shows one row per entry of `LINES`, each with an icon, the current buff value and its configured
 * upper limit. The binder installs the row renderer once and sets the row count before showing,
 * which is when values are read from `CloudSpaceLogic`. No listener is registered here, so a buff
 * that changes while the panel is open does not redraw it by itself.
 */
import { fClass, FViewBinder } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type CloudSpaceAttrtItemGui, CloudSpaceBuffUIGui } from '#src/gen/gui/CloudSpace';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { CloudSpacePanel } from './CloudSpacePanel';

const { BUFF_TYPE, G_ID } = mcloudSpaceConst;
/**
 * Array order is row order. `attr` keys both the buff record and the value formatter, while
 * `label` must exist in the `BUFF_TYPE` texts.
 */
const LINES = [
  { attr: BUFF_TYPE.Att, label: 'ATT', capId: G_ID.ATTCK_BUFF_MAX, icon: 'Z_hd_gongj' },
  { attr: BUFF_TYPE.CritRate, label: 'CRITRATE', capId: G_ID.ATTACK_CRIT_MAX, icon: 'Z_hd_baoj' },
  { attr: BUFF_TYPE.AssimilateHpRate, label: 'ASSIMILATEHHRATE', capId: G_ID.SUCK_HP_MAX, icon: 'Z_hd_xix' },
] as const;

/** The buffs gathered in this cycle, with their caps. */
@fClass('CloudSpaceBuffModule')
export class CloudSpaceBuffModule extends CloudSpacePanel<CloudSpaceBuffUIGui> {
  override guiCls = CloudSpaceBuffUIGui;
  /**
   * Evaluated when a panel is constructed, by which time the class declared further down exists; a
   * static field would read it too early.
   */
  override binderCls = CloudSpaceBuffBinder;
  override defData: PanelOptions = { emptyClose: true, showMask: false };
}

@fClass('CloudSpaceBuffBinder')
class CloudSpaceBuffBinder extends FViewBinder<CloudSpaceBuffModule> {
  override initViews(): void {
    this.guiComp.m_attributePanel.m_listAtrribute.itemRenderer = (i, cell) => this.drawLine(cell, LINES[i]!);
  }

  override beforeShow(): void {
    this.guiComp.m_attributePanel.m_listAtrribute.numItems = LINES.length;
  }

  private drawLine(cell: CloudSpaceAttrtItemGui, { attr, label, capId, icon }: (typeof LINES)[number]): void {
    // Without loaded data, or without an entry for this attribute, the row shows a zero buff.
    const value = CloudSpaceLogic.instance.cloudSpaceAllData?.buff[attr] ?? 0;
    cell.m_richText.text =
      `<color=#c5c5c5>${this.mLang.BUFF_TYPE[label]}</color>` +
      `<color=#91d885>${RoleCfg.getRoleFightPowerPropertyShowText(attr, value)}</color>` +
      `<color=#c5c5c5>(上限${CloudSpaceCfg.getConstant(capId)}%)</color>`;
    cell.m_iconAtt.src = `ui://${PkgBundleName.CloudSpace}/${icon}`;
  }
}
