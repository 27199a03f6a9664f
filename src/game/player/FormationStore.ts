import { mtrace } from '#src/framework';
import type { FightFormation } from '#src/gen/messages';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import type { FormationTeamsInfo } from '#src/game/lineup/FormationTeamsInfo';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';

type FindRole = (roleUId: string) => Omit<TeamPosInfo, 'pos'> | undefined;
/** Line-ups by their number of teams, in the order of first saving. */
type Division = Map<number, FormationTeamsInfo>;

/** The player's saved line-ups: by formation, by the mode's own division, by number of teams. */
export class FormationStore {
  private formations = new Map<number, Map<number, Division>>();

  constructor(private findRole: FindRole) {}

  clear(): void {
    this.formations.clear();
  }

  save(info: FightFormation): void {
    const posList = info.teamList.map(team => team.posList.flatMap(({ pos, roleUId }) => this.place(pos, roleUId)));
    const teams = { info, posList, teamIdxs: posList.map((_, i) => i), teamMap: { ...posList } };
    const divisions = this.formations.get(info.id) ?? new Map<number, Division>();
    const division: Division = divisions.get(info.subId) ?? new Map();
    this.formations.set(info.id, divisions.set(info.subId, division.set(info.teamCount, teams)));
  }

  get(id: number, subId: number, teamCount: number): FormationTeamsInfo | undefined {
    const division = this.formations.get(id)?.get(subId);
    if (!division) mtrace.warn('not find formation info###', id, subId, teamCount);
    return division?.get(teamCount);
  }

  /** Whether the hero stands in any team, under one division or, where none is given, under any. */
  has(roleUId: string, id: number, subId?: number): boolean {
    const divisions = this.formations.get(id);
    const among =
      subId === undefined
        ? [...(divisions?.values() ?? [])]
        : [divisions?.get(subId) ?? new Map<number, FormationTeamsInfo>()];
    return among.some(division =>
      [...division.values()].some(({ posList }) => posList.flat().some(place => place.roleUId === roleUId)),
    );
  }

  /** Skips heroes that the player does not own; a numeric id is a mission's assistant. */
  private place(pos: number, roleUId: string): TeamPosInfo | [] {
    const role = this.findRole(roleUId);
    if (role) return mforTeamUtil.createRoleTeamPosByRolePosInfo(role, pos)!;
    if (!Number(roleUId)) mtrace.error('set formation not find role info!!!', roleUId, pos);
    return [];
  }
}
