import { marray } from '#src/framework';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { WujiCfg } from './WujiCfg';

const TARGET_TYPE = { FACTION: 1, LOCATION: 2 };

export const mwujiUtil = {
  /** The heroes that a level's star targets ask for, and the others that they allow, the strongest first. */
  selectLimitRole<Hero extends LineupHero>(
    levelId: number,
    roles: readonly Hero[],
  ): { selectRoleList: Hero[]; waitSelectRoleList: Hero[] } {
    const { faction, location } = mroleUtil.classifyRoleByC_F_L_L(roles);
    const groupsByType = { [TARGET_TYPE.FACTION]: faction, [TARGET_TYPE.LOCATION]: location };
    let selected: Hero[] = [];
    for (const id of WujiCfg.getLevelCfg(levelId)?.Target ?? []) {
      const target = WujiCfg.getStarLimitCfg(id);
      const groups = target && groupsByType[target.TargetLimitType];
      if (groups) selected = mroleUtil.filterRoleListByLimit(selected, target, groups);
    }
    const allowed = new Set(Object.values(location).flat());
    const waiting = Object.values(faction).flatMap(group => group.filter(hero => allowed.has(hero)));
    if (waiting.length > 1) marray.quickSortBigWithP(waiting, 0, waiting.length - 1, 'fight');
    return { selectRoleList: [...new Set(selected)], waitSelectRoleList: waiting };
  },
};
