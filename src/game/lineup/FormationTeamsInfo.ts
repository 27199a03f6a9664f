import type { FightFormation } from '#src/gen/messages';
import type { TeamPosInfo } from './TeamPosInfo';

/** A saved line-up of one or more teams. */
export interface FormationTeamsInfo {
  /** As the server sent it. */
  info: FightFormation;
  /** The heroes of each team, in the teams' order. */
  posList: TeamPosInfo[][];
  teamIdxs: number[];
  teamMap: Record<number, TeamPosInfo[]>;
}
