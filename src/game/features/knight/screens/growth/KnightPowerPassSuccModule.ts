/*
 * Shows a hero's head with two levels, one before and one after a change. The pair comes from the
 * opening data if the opener passes one, and otherwise from the hero's last stored change.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightPowerPassSuccUIGui } from '#src/gen/gui/Knight';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { beforeAndAfter, drawHead } from '../drawing';

/** A hero's level before and under the power pass. */
@fClass('KnightPowerPassSuccModule')
export class KnightPowerPassSuccModule extends CompPanelUIBase<
  KnightPowerPassSuccUIGui,
  OpenData<'KnightPowerPassSuccModule'>
> {
  override guiCls = KnightPowerPassSuccUIGui;
  override binderCls = KnightPowerPassSuccBinder;
  override isMoment = true;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightPowerPassSuccBinder')
class KnightPowerPassSuccBinder extends FViewBinder<KnightPowerPassSuccModule> {
  override beforeShow(): void {
    const { m_roleItem, m_lblAttr1, m_lblAttr2 } = this.guiComp;
    // The default is worked out only when no change was passed. It uses roleUId, which therefore
    // has to be unpacked before it.
    const { roleUId, change = beforeAndAfter(roleUId) } = this.moduleData;
    const [before, after] = change;
    // The head carries the later state, so its level agrees with the second label.
    drawHead(m_roleItem, after);
    m_lblAttr1.text = String(before.level);
    m_lblAttr2.text = String(after.level);
  }
}
