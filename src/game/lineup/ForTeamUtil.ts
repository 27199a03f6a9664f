import { mtrace } from '../../framework';
import type { TeamPosInfo } from './TeamPosInfo';

export const mforTeamUtil = {
  /** The place of a line-up with what it tells of its hero. */
  createRoleTeamPosByRolePosInfo(role: Omit<TeamPosInfo, 'pos'> | null, pos: number): TeamPosInfo | null {
    if (!role) {
      mtrace.error('create team pos rolePosInfo should not be null!!!');
      return null;
    }
    const { roleId, roleUId, breakLv, potential, level, quality } = role;
    return { pos, roleId, roleUId, breakLv, potential, level, quality };
  },
};
