/*
 * Shows what one more level costs a hero and what it brings in fight power and skills. beforeShow
 * compares the hero with a raised state one level higher, and keeps the costs for both the list
 * and the yes button. The level-up itself isn't done here: once the bag holds enough, the panel
 * hides and runs the caller's callback.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightUpLevelPreviewUIGui } from '#src/gen/gui/Knight';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { KnightUIUtil } from '../../KnightUIUtil';
import { RoleCfg } from '../../RoleCfg';
import { type SkillGain, skillGains } from '../../ownSkills';
import { drawGain, heroOf } from '../drawing';

/** What the step over a break level costs and brings. */
@fClass('KnightUpLevelPreviewModule')
export class KnightUpLevelPreviewModule extends CompPanelUIBase<
  KnightUpLevelPreviewUIGui,
  OpenData<'KnightUpLevelPreviewModule'>
> {
  override guiCls = KnightUpLevelPreviewUIGui;
  override binderCls = KnightUpLevelPreviewBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightUpLevelPreviewBinder')
class KnightUpLevelPreviewBinder extends FViewBinder<KnightUpLevelPreviewModule> {
  private costs: ItemNum[] = [];

  override addEvents(): void {
    const { m_listUpCost, m_btnYes } = this.guiComp;
    m_listUpCost.itemRenderer = (i, item) => KnightUIUtil.setKinghtCost(item, this.costs[i]!);
    followGoods(this, () => m_listUpCost.refresh());
    m_btnYes.onClick(() => {
      // If the goods fall short the panel stays open and the callback doesn't run.
      if (!BagLogic.instance.checkItemArrayEnough(this.costs, true)) return;
      this.module.hide();
      this.moduleData.levelUpCallback();
    });
  }

  override beforeShow(): void {
    const { m_listUpCost, m_power1, m_power2 } = this.guiComp;
    const hero = heroOf(this.moduleData.roleUId);
    const { roleId, level, breakLv, fight } = hero;
    // The level rises while the break level stays, say from 20 to 21 at the same stage. Gains that
    // need the next stage therefore don't appear here.
    const raised = { breakLv, level: level + 1 };
    this.costs = RoleCfg.getUpLevelCostItem(roleId, level);
    fillCentred(m_listUpCost, this.costs.length);
    m_power1.text = mstring.numFormat(fight);
    // The gain is added before the number is formatted: a power of 12000 and a gain of 300 go in
    // as 12300.
    m_power2.text = mstring.numFormat(fight + RoleCfg.getPowerGain(roleId, hero, raised));
    this.drawSkills(skillGains(roleId, hero, raised));
  }

  override onBeVisible(): void {
    this.beforeShow();
  }

  /** One skill as it is and as it will be; two as they will be. */
  private drawSkills([gain, second]: readonly SkillGain[]): void {
    const { m_upSkillState, m_itemSkill1, m_itemSkill2, m_arrow } = this.guiComp;
    m_upSkillState.selectedPage = yesNo(gain);
    if (!gain) return;
    // The arrow stands for a change within one skill. With two gains the items show two different
    // skills, so it is hidden.
    m_arrow.visible = !second;
    // A single gain fills both items. If it goes from 2 to 3, the left item gets a copy with
    // reached set to 2 and the right one shows 3. A third gain would not be drawn.
    drawGain(m_itemSkill1, second ? gain : { ...gain, reached: gain.from });
    drawGain(m_itemSkill2, second ?? gain);
  }
}
