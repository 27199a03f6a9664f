/*
 * Celebrates a finished awakening on a full screen. All texts and icons are filled in first, from
 * the hero's stored states before and after the change, and then hidden again. The ascent plays
 * next, followed by the layers one after another and the rows of the list. Closing by a tap is
 * allowed only when that chain has run to its end.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { KnightAwakeUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { beforeAndAfter, compareAttrs, drawComparisons } from '../drawing';
import { flyInRows, playAscent } from './ascent';

/** An awakening: the hero above the clouds, then what has grown. No tap closes it before that. */
@fClass('KnightAwakeSuccModule')
export class KnightAwakeSuccModule extends CompFullUIBase<KnightAwakeUIGui, OpenData<'KnightAwakeSuccModule'>> {
  override guiCls = KnightAwakeUIGui;
  override binderCls = KnightAwakenBinder;
  override isMoment = true;
  override defData: FullScreenOptions = { showChatBtn: false };
}

@fClass('KnightAwakenBinder')
class KnightAwakenBinder extends FViewBinder<KnightAwakeSuccModule> {
  override beforeShow(): void {
    const { m_infoState, m_attr } = this.guiComp;
    const [before, after] = beforeAndAfter(this.moduleData.roleUId);
    // A finished run leaves this true, so it is set back before the next one starts.
    this.module.defData.emptyClose = false;
    m_infoState.selectedPage = 'attr';
    mroleUtil.setRoleQualityIcon(m_attr.m_q1.m_icon, before.breakLv);
    mroleUtil.setRoleQualityIcon(m_attr.m_q2.m_icon, after.breakLv);
    drawComparisons(m_attr.m_attr.m_attrList, compareAttrs(mknightConst.AWAKE_ATTR_ID, before, after));
    // The fight power is a row here, and the stages stand in its place.
    m_attr.m_attr.m_groupFight.visible = false;
    this.animate(after.roleId);
  }

  private animate(roleId: number): void {
    const view = this.guiComp;
    const list = view.m_attr.m_attr.m_attrList;
    // Ordered from the outermost layer to the innermost, which is the order in which they appear.
    const layers = [view, view.m_attr, view.m_attr.m_attr];
    // Each layer starts the next when its animation is done. Indexes 0 to 2 play a layer, and
    // index 3 finds none, so the rows fly in and closing is allowed.
    const reveal = (index: number): void => {
      const layer = layers[index];
      if (layer) layer.m_showAnim.play({ done: () => reveal(index + 1) });
      else flyInRows(list, view.m_tips, () => void (this.module.defData.emptyClose = true));
    };
    // Everything is hidden before the ascent begins, or the result would be seen too early.
    for (const layer of layers) layer.m_hideAnim.play();
    list.alpha = 0;
    playAscent(view.m_roleAnim, roleId, () => reveal(0));
  }
}
