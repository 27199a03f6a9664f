/*
 * Feeds the statistics list with one row per side. update only stores the sides; showTeam sets the
 * team and then the row count, and the renderer combines both with the scales.
 */
import type { BattleRDUIGui } from '#src/gen/gui/Lobby';
import type { FightRecordBaseInfo } from '#src/gen/messages';
import type { Scales } from './BattleDataRoleHurtExt';

/** The statistics page: both sides of one team, on common scales. */
export class BattleDataRoleHurtModel {
  private sides: readonly FightRecordBaseInfo[] = [];
  private nTeamIdx = 0;

  constructor(private readonly list: BattleRDUIGui['m_listRoleHurt']) {
    list.itemRenderer = (i, row) =>
      row.setInfo({ mBaseInfo: this.sides[i]!, nTeamIdx: this.nTeamIdx, ...this.scales() });
    list.setVirtual();
  }

  update(sides: readonly FightRecordBaseInfo[]): void {
    this.list.reset();
    this.sides = sides;
  }

  showTeam(index: number): void {
    this.nTeamIdx = index;
    this.list.reset();
    this.list.numItems = this.sides.length;
  }

  private scales(): Scales {
    const heroes = this.sides.flatMap(side => side.teamRecountDataList[this.nTeamIdx]?.recountDataList ?? []);
    // The largest value over both sides: 30 and 80 against 120 gives 120. The leading 0 keeps the
    // result from being -Infinity when the team has no heroes.
    const most = (key: 'hurt' | 'cure' | 'damage') => Math.max(0, ...heroes.map(hero => hero[key]));
    return { nMaxHurt: most('hurt'), nMaxTreat: most('cure'), nMaxLife: most('damage') };
  }
}
