import { RoleCfg } from '#src/game/features/knight/RoleCfg';

/** The display name of an attribute; empty for an unknown id. */
export const attrName = (attrId = 0): string => RoleCfg.getRoleFightPower(attrId)?.PropertyName ?? '';

/** The value as it is shown: many attributes are percentages. */
export const attrValue = (attrId: number, value: number): string =>
  RoleCfg.getRoleFightPowerPropertyShowText(attrId, value);

export const attrGain = (attrId: number, value: number): string => `${attrName(attrId)}+${attrValue(attrId, value)}`;
