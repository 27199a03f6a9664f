import { RoleCfg } from '#src/game/features/knight/RoleCfg';

/** The display name of an attribute; empty for an unknown id. */
export const attrName = (attrId = 0): string => RoleCfg.getRoleFightPower(attrId)?.PropertyName ?? '';
