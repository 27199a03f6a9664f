/** What a line-up tells of a hero. */
export interface HeroFields {
  roleId: number;
  /** 0 for those who are not the player's; other players' heroes come without. */
  roleUId?: string | number;
  breakLv: number;
  potential: number;
  level: number;
  quality: number;
}

/** A hero in one place of a line-up, as it was when it was put there. */
export interface TeamPosInfo extends HeroFields {
  /** 1 to 7. */
  pos: number;
}

/** The teams that meet in one fight. */
export interface FightTeamsInfo {
  /** The teams whose heroes are known, by index. */
  teamIdxList: number[];
  teams: { infos: TeamPosInfo[]; power: number }[];
}
