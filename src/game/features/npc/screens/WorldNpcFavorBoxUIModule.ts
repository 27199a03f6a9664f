/*
 * Lists a character's favour levels with their descriptions and marks those already reached. The
 * levels come from config and the current level from WorldLogic, both read once per update and
 * held by the row renderer.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { WorldNpcFavorBoxUIGui } from '#src/gen/gui/World';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { mworldUtil } from '#src/game/features/world/WorldUtil';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { favourTrack, npcRow, worldText } from './npcViews';

/** A character's favour levels. Nothing is claimed here: a level's chest comes when it is reached. */
@fClass('WorldNpcFavorBoxUIModule')
export class WorldNpcFavorBoxUIModule extends CompFullUIBase<
  WorldNpcFavorBoxUIGui,
  OpenData<'WorldNpcFavorBoxUIModule'>
> {
  override guiCls = WorldNpcFavorBoxUIGui;
  override binderCls = WorldNpcFavorBoxUIBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('WorldNpcFavorBoxUIBinder')
class WorldNpcFavorBoxUIBinder extends FViewBinder<WorldNpcFavorBoxUIModule> {
  override update({ npcId }: OpenData<'WorldNpcFavorBoxUIModule'>): void {
    const { m_list, m_roleAni } = this.guiComp;
    const levels = favourTrack(npcId);
    // Without server data the level counts as 0. At level 3, rows up to and including 3 are marked
    // as reached.
    const reached = WorldLogic.instance.getNpcDataByNpcId(npcId)?.favLv ?? 0;
    // Set before the item count, since drawing the rows depends on it.
    m_list.itemRenderer = (i, row) => {
      row.m_lblContent.text = worldText(levels[i]!.IntimacyDes);
      row.m_achieveState.selectedPage = yesNo(levels[i]!.IntimacyLevel <= reached);
    };
    m_list.numItems = levels.length;
    mworldUtil.updateSpine(false, npcRow(npcId).RoleId, m_roleAni, 'RoleHalfBody');
  }
}
