/*
 * Shows one configured text as a list of lines and fits the panel around them. The opening data
 * chooses the text, the table it is read from and the position of the panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { WorldMazeTreasureHelperUIGui } from '#src/gen/gui/World';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

type Data = OpenData<'WorldMazeTreasuerHelperModule'>;

/**
 * Added to the height of every row, the last one included.
 */
const LINE_GAP = 20;

/** The lines of one configured text. */
@fClass('WorldMazeTreasuerHelperModule')
export class WorldMazeTreasuerHelperModule extends CompPanelUIBase<WorldMazeTreasureHelperUIGui, Data> {
  override guiCls = WorldMazeTreasureHelperUIGui;
  override binderCls = WorldMazeTreasuerHelperBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('WorldMazeTreasuerHelperBinder')
class WorldMazeTreasuerHelperBinder extends FViewBinder<WorldMazeTreasuerHelperModule> {
  override update({ textId = mworldConst.WORLD_MAZE_TREASURE_HELPER_CONTENT_ID, isTop, isWorld }: Data): void {
    const { m_list, m_bg, m_posState } = this.guiComp;
    const text = isWorld ? WorldCfg.getWorldTextCfg(textId)?.Text : WorldCfg.getMazeTreasureHelperContent(textId);
    // The tables store a line break as a backslash and "n".
    const lines = text ? text.split('\\n') : [];
    // Measured before the list is resized. With a background of 300 and a list of 220 the frame is
    // 80; three rows of 30 make the list 150 and the background 230. The difference is still 80,
    // so a repeated update does not make the panel drift.
    const frame = m_bg.height - m_list.height;
    m_list.itemRenderer = (i, row) => void (row.m_lblContent.text = lines[i]!);
    m_list.numItems = lines.length;
    // Sums the real heights of the rows, so the texts must have been rendered by the line before.
    m_list.height = m_list.children.reduce((sum, row) => sum + row.height + LINE_GAP, 0);
    m_bg.height = m_list.height + frame;
    m_posState.selectedIndex = isTop ? 1 : 0;
  }
}
