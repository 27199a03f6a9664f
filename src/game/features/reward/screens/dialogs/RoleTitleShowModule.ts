/*
 * Lists the ranges of titles, each with its good and evil icon, and marks the one that holds the
 * player's title. beforeShow() sets only the number of rows; the renderer bound in initViews()
 * looks up each range and compares it with the player's title as the row is drawn.
 */
import { fClass, FViewBinder } from '#src/framework';
import { CompRoleTitlesShowUIGui, type RoleTitlePreItemGui } from '#src/gen/gui/Common';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';

/** All ranges of titles, upright and evil, with the player's own marked. */
@fClass('RoleTitleShowModule')
export class RoleTitleShowModule extends CompPanelUIBase<CompRoleTitlesShowUIGui> {
  override guiCls = CompRoleTitlesShowUIGui;
  override binderCls = RoleTitleShowBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RoleTitleShowBinder')
class RoleTitleShowBinder extends FViewBinder<RoleTitleShowModule> {
  override initViews(): void {
    this.guiComp.m_list1.itemRenderer = (i, row) => this._renderList1Item(i, row);
  }

  override beforeShow(): void {
    this._initTitlesList();
  }

  private _initTitlesList(): void {
    this.guiComp.m_list1.numItems = Object.keys(FactionCfg.getTitlePreCfg() ?? {}).length;
  }

  private _renderList1Item(index: number, row: RoleTitlePreItemGui): void {
    // Rows count from 0 and levels from 1. A level that has no range leaves its row unfilled.
    const range = FactionCfg.getTitlePrebyLevel(index + 1);
    if (!range) return;
    const { attrInfo, isHonest } = muser.myData;
    const [lowest = 0, highest = 0] = range.TitleLevel;
    // Both ends belong to the range: [4, 6] marks titles 4, 5 and 6 but not 7. A missing end
    // counts as 0.
    const isOwn = attrInfo.title >= lowest && attrInfo.title <= highest;
    showIcon(range.TitleResouceGood, row.m_titlePreGood.m_icon1);
    showIcon(range.TitleResouceEvil, row.m_titlePreEvil.m_icon1);
    // Page '0' is for a range that is not the player's, '1' for the player's own when honest, '2'
    // for it otherwise.
    row.m_statu.selectedPage = !isOwn ? '0' : isHonest ? '1' : '2';
    if (isOwn) mplayerUtil.setPlayerTitle(isHonest ? row.m_userTitleGood : row.m_userTitleEvil);
  }
}
