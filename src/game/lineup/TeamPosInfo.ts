/** A hero in one place of a line-up, as it was when it was put there. */
export interface TeamPosInfo {
  /** 1 to 7. */
  pos: number;
  roleId: number;
  /** 0 for those who are not the player's. */
  roleUId: string | number;
  breakLv: number;
  potential: number;
  level: number;
  quality: number;
}

/** The teams that meet in one fight. */
export interface FightTeamsInfo {
  teamIdxList: number[];
  teams: { infos: TeamPosInfo[]; power: number }[];
}
