// The needs of a bounty as the dispatch screen shows them.
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { NEED_KINDS, type NeedKind } from '../../bountyNeeds';

/**
 * Both parts are optional, because a key that the configuration doesn't know still has to yield a
 * need with its count.
 */
interface Sign {
  icon?: string;
  tip?: string;
}

export interface Need extends Sign {
  kind: NeedKind;
  /**
   * An id whose meaning depends on `kind`: a faction, a location or a knight stage.
   */
  key: number;
  count: number;
}

const SIGNS: Record<NeedKind, (key: number) => Sign> = {
  RoleFaction: id => ({ icon: mcommonConst.ROLE_FACTION_ICON[id], tip: RoleCfg.getCampByFaction(id)?.FactionsName }),
  RoleLocation: id => ({ icon: mknightConst.KNIGHT_LOCATION_ICON[id], tip: RoleCfg.getRoleText(id)?.Text }),
  // The stage itself has no sign; its quality picks both icon and text.
  RoleLayerID(id) {
    const quality = KnightStageCfg.getKnightStageCfg(id)?.Quality;
    return quality ? { icon: mknightConst.KNIGHT_QUELITY_ICON[quality], tip: RoleCfg.getRoleText(quality)?.Text } : {};
  },
};

/**
 * One entry for each pair, in the order of `NEED_KINDS`: `RoleFaction` [[2, 1], [3, 2]] gives key
 * 2 with count 1, then key 3 with count 2.
 */
export const needsOf = (task: Row<'task_info'>): Need[] =>
  NEED_KINDS.flatMap(kind => task[kind].map(([key = 0, count = 0]) => ({ kind, key, count, ...SIGNS[kind](key) })));
