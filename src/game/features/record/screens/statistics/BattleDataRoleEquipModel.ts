import type { BattleRDUIGui } from '#src/gen/gui/Lobby';
import type { FightRecordBaseInfo } from '#src/gen/messages';

/** The hero information page: equipment and skills of the first side that has any hero. */
export class BattleDataRoleEquipModel {
  private side: FightRecordBaseInfo | undefined;
  private nTeamIdx = 0;

  constructor(private readonly list: BattleRDUIGui['m_listRoleEquip']) {
    list.itemRenderer = (_, row) => row.setInfo(this.side!, this.nTeamIdx);
    list.setVirtual();
  }

  update(sides: readonly FightRecordBaseInfo[]): void {
    this.list.reset();
    this.side = sides.find(side => side.teamKnightInfo.some(team => team.roleListInfo.length)) ?? sides[0];
  }

  showTeam(index: number): void {
    this.nTeamIdx = index;
    this.list.reset();
    this.list.numItems = this.side ? 1 : 0;
  }
}
