import { mcommonConst } from '#src/game/config/CommonConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

export const MARK_PICTURE = 'T_icon_jiacheng_bg';
/**
 * How the marks around a faction's sign are drawn: the number of its empty ring among the pictures, those of the first
 * mark among pictures and animations, and how many there are.
 */
export const MARKS = { ring: 2, picture: 3, play: 1, most: 3 };
export const LONER_MARKS = { ring: 6, picture: 7, play: 4, most: 7 };

export interface FactionBonus {
  factionName: string;
  propertyName: string;
  factionAttr: string;
  /** The number of heroes needed; for heroes without a faction, the exact number. */
  num: number;
  icon: string;
  factionId: number;
  hasNum: number;
}

/** By `FactionsAttributeID`, with no hero counted yet. */
export function readBonuses(): Record<string, FactionBonus> {
  const bonus = ({
    FactionsID,
    FactionsName,
    Num,
    PositionAttribute1: [attr = 0, value = 0],
  }: NonNullable<ReturnType<typeof RoleCfg.getAllFactionConfig>>[string]): FactionBonus => ({
    factionName: FactionsName,
    propertyName: RoleCfg.getRoleFightPower(attr)?.PropertyName ?? '',
    factionAttr: RoleCfg.getRoleFightPowerPropertyShowText(attr, value),
    num: Num,
    icon: RoleCfg.getRoleFactionById(FactionsID)?.JFactionsIcon ?? '',
    factionId: FactionsID,
    hasNum: 0,
  });
  return Object.fromEntries(Object.entries(RoleCfg.getAllFactionConfig() ?? {}).map(([key, row]) => [key, bonus(row)]));
}

export const isLoner = (bonus: FactionBonus): boolean => bonus.factionId === mcommonConst.ROLE_FACTION_ID.SAN_REN;
export const isActive = (bonus: FactionBonus): boolean =>
  isLoner(bonus) ? bonus.hasNum === bonus.num : bonus.hasNum >= bonus.num;
