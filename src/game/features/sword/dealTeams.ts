interface Candidate {
  roleId: number;
  breakLv: number;
  fight?: number;
}

/**
 * Fills a group's teams one after the other with the strongest heroes of its stage or above. In each team the lowest
 * location, the defenders, takes the first places. Only the last team may be short.
 */
export function dealTeams<Hero extends Candidate>(
  heroes: readonly Hero[],
  { TeamNum, RoleNum, LayerID }: { TeamNum: number; RoleNum: number; LayerID: number },
  locationOf: (roleId: number) => number,
): { pos: number; hero: Hero }[][] {
  const ranked = heroes.filter(hero => hero.breakLv >= LayerID).sort((a, b) => (b.fight ?? 0) - (a.fight ?? 0));
  return Array.from({ length: Math.min(TeamNum, Math.ceil(ranked.length / RoleNum)) }, (_, team) =>
    ranked
      .slice(team * RoleNum, (team + 1) * RoleNum)
      .sort((a, b) => locationOf(a.roleId) - locationOf(b.roleId))
      .map((hero, i) => ({ pos: i + 1, hero })),
  );
}
