/*
 * Draws one side's row of statistics: the player block, three column titles and a cell per hero
 * with three amounts and bars. The caller supplies the scales together with the side, so bars in
 * different rows can be compared. setInfo keeps them, and drawHero reads them back for each cell.
 */
import { fClass, mlang } from '#src/framework';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { type BattleRDHurtItemGui, BattleRDHurtRoleHurtGui } from '#src/gen/gui/Lobby';
import type { FightRecordBaseInfo, RecountDataInfo } from '#src/gen/messages';
import { mbattleRecordConst } from '../../BattleRecordConst';
import { byPlace, fillRow, showPlayer, winPage } from './sideRows';

/** What a full bar stands for: damage dealt, healing and damage taken. */
export interface Scales {
  nMaxHurt: number;
  nMaxTreat: number;
  nMaxLife: number;
}

/** One side on the statistics page. */
@fClass('BattleDataRoleHurtExt')
export class BattleDataRoleHurtExt extends BattleRDHurtRoleHurtGui {
  /**
   * Must be set before the hero list is filled, because drawHero takes the side and the scales
   * from here.
   */
  private mInfo!: Scales & { mBaseInfo: FightRecordBaseInfo; nTeamIdx: number };

  setInfo(info: BattleDataRoleHurtExt['mInfo']): void {
    this.mInfo = info;
    const { mBaseInfo, nTeamIdx } = info;
    const { m_compTit, m_listHurt } = this;
    const { HURT, TREAT, LIFE } = mlang.text(mbattleRecordConst.LANG_KEY);
    showPlayer(this.m_compRole, mBaseInfo);
    m_compTit.m_compHurt.title = HURT;
    m_compTit.m_compTreat.title = TREAT;
    m_compTit.m_compLife.title = LIFE;
    for (const part of [m_compTit, m_compTit.m_compHurt, m_compTit.m_compTreat, m_compTit.m_compLife])
      part.m_winState.selectedPage = winPage(mBaseInfo);
    // A team index that this side lacks gives an empty list, and the row then has no hero cells.
    const heroes = byPlace(mBaseInfo.teamRecountDataList[nTeamIdx]?.recountDataList);
    m_listHurt.itemRenderer = (i, cell) => this.drawHero(cell, heroes[i]!);
    fillRow(this, m_listHurt, heroes.length);
  }

  private drawHero(cell: BattleRDHurtItemGui, hero: RecountDataInfo): void {
    const { mBaseInfo, nMaxHurt, nMaxTreat, nMaxLife } = this.mInfo;
    mroleUtil.setRoleHeadInfo(cell.m_compHead, hero.roleCfgId, hero.level, false, hero.breakLv, false);
    cell.m_winState.selectedPage = winPage(mBaseInfo);
    const columns = [
      [cell.m_compHurt, 'hurt', hero.hurt, nMaxHurt],
      [cell.m_compTreat, 'treat', hero.cure, nMaxTreat],
      [cell.m_compLife, 'life', hero.damage, nMaxLife],
    ] as const;
    for (const [label, page, amount, scale] of columns) {
      label.title = String(amount);
      label.m_winState.selectedPage = winPage(mBaseInfo);
      label.m_bar.m_barState.selectedPage = page;
      // A bar runs from 0 to 100: 50 on a scale of 200 gives 25. A scale of 0 is passed on as 0,
      // which avoids 0 / 0 and a NaN bar.
      label.m_bar.value = scale && (amount / scale) * 100;
    }
  }
}
