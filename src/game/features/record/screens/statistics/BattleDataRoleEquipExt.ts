/*
 * Draws one side as a row: the player block first, then a cell for each hero of the chosen team in
 * place order, and last the row's height from the filled list.
 */
import { fClass } from '#src/framework';
import { BattleRDHurtRoleEquipGui } from '#src/gen/gui/Lobby';
import type { FightRecordBaseInfo } from '#src/gen/messages';
import { byPlace, fillRow, showPlayer } from './sideRows';

/** The side on the hero information page. */
@fClass('BattleDataRoleEquipExt')
export class BattleDataRoleEquipExt extends BattleRDHurtRoleEquipGui {
  setInfo(mBaseInfo: FightRecordBaseInfo, nTeamIdx: number): void {
    showPlayer(this.m_compRole, mBaseInfo);
    const heroes = byPlace(mBaseInfo.teamKnightInfo[nTeamIdx]?.roleListInfo);
    this.m_listEquip.itemRenderer = (i, row) => row.setInfo(heroes[i]!);
    fillRow(this, this.m_listEquip, heroes.length);
  }
}
