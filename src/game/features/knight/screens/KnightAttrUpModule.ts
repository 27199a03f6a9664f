/*
 * Announces a change in a hero's fight power, with a row for each attribute passed in. The row
 * renderer is set once, and every update then fills the title, starts the animations and sets the
 * row count. The rows read the opening data by index, while the fight power comes from the stored
 * states before and after the change. The end of the fight power animation hides the popup.
 */
import { fClass, FViewBinder, mmodule, mtrace, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { KnightAttrUpUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../KnightConst';
import { RoleCfg } from '../RoleCfg';
import { beforeAndAfter } from './drawing';

/** Seconds between two rows. */
const ROW_DELAY = 0.05;

/**
 * Zero gets a plus as well, so 0 gives +0 and -5 stays -5.
 */
const signed = (value: number): string => (value < 0 ? String(value) : `+${value}`);

/** What has just risen. It takes no taps and closes itself. */
@fClass('KnightAttrUpModule')
export class KnightAttrUpModule extends CompPanelUIBase<KnightAttrUpUIGui, OpenData<'KnightAttrUpModule'>> {
  override guiCls = KnightAttrUpUIGui;
  override binderCls = KnightAttrUpBinder;
  override defData: PanelOptions = { ...OVERLAY, disableHide: true };
}

@fClass('KnightAttrUpBinder')
class KnightAttrUpBinder extends FViewBinder<KnightAttrUpModule> {
  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, { m_ctx, m_shuxingAni }) => {
      const { attrId, val } = this.moduleData.attrs[i]!;
      m_ctx.m_attrName.text = attrName(attrId);
      m_ctx.m_attrValue.text = `+${attrValue(attrId, val)}`;
      // A row starts unseen and its own animation starts late: the third row, index 2, waits 0.1
      // seconds.
      m_ctx.alpha = 0;
      m_shuxingAni.play({ delay: i * ROW_DELAY });
    };
    m_list.setVirtual();
  }

  override update({ roleUId, attrs, isBreak }: OpenData<'KnightAttrUpModule'>): void {
    const { m_tit, m_list, m_groupBreak, m_zhandouliAni, m_breakAni, m_place } = this.guiComp;
    const [before, after] = beforeAndAfter(roleUId);
    // An unchanged fight power is only logged, and the popup goes on to show +0.
    if (after.fight === before.fight) mtrace.error('should not occured this!!!');
    // Over the forge it leaves the piece's new level free, over the fetters the row that was activated.
    const { EquipStrongModule, KnightFetterModule } = ModuleName;
    // The forge is asked first, so it decides the place when both screens are showing.
    if (mmodule.isShowByModule(EquipStrongModule)) m_place.selectedPage = 'materials';
    else m_place.selectedPage = mmodule.isShowByModule(KnightFetterModule) ? 'scenery' : 'hero';
    // A late reply may arrive over another hero, so the popup says whose rise it is.
    m_tit.m_roleName.text = RoleCfg.getRoleCfg(after.roleId)?.RoleName + attrName(mknightConst.ATTR_ID.FIGHT);
    m_tit.m_fight.text = String(before.fight);
    // A rise from 1200 to 1350 shows 1200 with +150 beside it.
    m_tit.m_fightAdd.text = signed(after.fight - before.fight);
    // This animation alone sets how long the popup stays; the stage animation below has no say in
    // it.
    m_zhandouliAni.play({ done: () => this.module.hide() });
    m_list.numItems = attrs.length;
    m_groupBreak.visible = isBreak;
    if (isBreak) m_breakAni.play();
  }

  override onHide(): void {
    // The popup can be hidden before the animation ends, and its done callback would call hide
    // again.
    this.guiComp.m_zhandouliAni.stop();
  }
}
