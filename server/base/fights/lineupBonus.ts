/*
 * Works out what a hero gains from its place in the line-up and from its team's factions. The rows
 * that the team fulfils are joined with the attribute of the place, and percentages then become
 * amounts.
 */
import { formationIdOf } from '#src/game/features/battle/FightConst';
import { type Row, tables } from '../../core/Tables';
import { type Attrs, attrsFrom, BASICS } from '../attributes';
import { PLACES } from '../lineups';
import type { Fighter } from './sides';

/** The bonus of heroes without a faction needs their exact number. */
const SAN_REN = 13;

export function factionBonuses(team: readonly Fighter[]): Row<'role_factionsattribute'>[] {
  const factions = team.map(({ roleId }) => tables.row('role', 'RoleID', roleId).FactionID);
  // Rows add up: four heroes of one faction fulfil both a row for 2 and a row for 4, except for
  // SAN_REN.
  return tables.rows('role_factionsattribute').filter(({ FactionsID, Num }) => {
    const count = factions.filter(id => id === FactionsID).length;
    return FactionsID === SAN_REN ? count === Num : count >= Num;
  });
}

/** What a hero gains from its place and from the factions of its team. */
export function lineupBonus(fighter: Fighter, team: readonly Fighter[], fightType: number): Attrs {
  const formation = tables.row('role_positionattribute', 'PositionId', formationIdOf(fightType));
  const ofPlace = formation[`PositionAttribute${PLACES[fighter.pos - 1]!}`];
  const bonus = attrsFrom([ofPlace, ...factionBonuses(team).map(row => row.PositionAttribute1)]);
  // Percentages count in ten-thousandths of the hero's own value: 2000 with 500 adds 100.
  for (const [id, , percent] of BASICS) {
    const share = ((fighter.attrs.get(id) ?? 0) * (bonus.get(percent) ?? 0)) / 10_000;
    if (share) bonus.set(id, (bonus.get(id) ?? 0) + share);
  }
  return bonus;
}
