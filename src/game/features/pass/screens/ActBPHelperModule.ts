/*
 * Shows the explaining text of a track in a list whose height follows the text.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { ActivityBPHelperGui } from '#src/gen/gui/Activity';

const ROOM_BELOW = 20;

/** Explains a track. */
@fClass('ActBPHelperModule')
export class ActBPHelperModule extends CompPanelUIBase<ActivityBPHelperGui, OpenData<'ActBPHelperModule'>> {
  override guiCls = ActivityBPHelperGui;
  override binderCls = ActBPHelperBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActBPHelperBinder')
class ActBPHelperBinder extends FViewBinder<ActBPHelperModule> {
  override update(): void {
    const { m_list, m_posState } = this.guiComp;
    const { textArr } = this.moduleData;
    // Must be set before numItems, which makes the list draw its rows.
    m_list.itemRenderer = (i, row) => {
      row.m_lblContent.text = textArr[i]!;
      row.height = row.m_lblContent.height;
      // The list takes the height of the row drawn last, which suits the single text that
      // ActBPBinder passes.
      m_list.height = row.height + ROOM_BELOW;
    };
    m_list.numItems = textArr.length;
    m_posState.selectedIndex = 1;
  }
}
