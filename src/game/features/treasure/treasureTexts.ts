// The rich-text lines that describe a treasure's attributes and effects.
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { TreasureEquipCfg, type TreasureRow } from './TreasureEquipCfg';

export interface EffectEntry {
  EntryDesc: string;
  EntryUPDesc: string;
  ActiviteDesc: string;
  /** 0 until the entry is in force. */
  level: number;
}

export interface EffectSection {
  title: string;
  attr: string[];
}

export interface LineStyle {
  color?: string;
  /** Also lists the entries that are not in force; true unless set. */
  showInactive?: boolean;
  /** For a dark ground. */
  light?: boolean;
}

export const NOTE_COLOR = '#336d45';
export const BONUS_COLOR = '#91d885';
export const INACTIVE_COLOR = '#575757';

export const colored = (color: string, text: string): string => `<color=${color}>${text}</color>`;

/**
 * A zero InspireType or a missing row gives no lines. The weapon name is shared by every line, and
 * AttAddShow is matched to AttList by index, so both lists must keep the same order; a missing
 * note becomes empty text.
 */
export function attrLines({ InspireType }: TreasureRow, level: number): string[] {
  const row = InspireType ? TreasureEquipCfg.getInsprieAttrConfig(InspireType, level) : undefined;
  if (!row) return [];
  const weapon = TreasureEquipCfg.getWeaponTypeConfig(row.WeaponType)?.TypeName ?? '';
  return row.AttList.map(([attrId, , value], i) => {
    const name = RoleCfg.getRoleFightPower(attrId!)?.PropertyName ?? '';
    const shown = RoleCfg.getRoleFightPowerPropertyShowText(attrId!, value!);
    return `• ${weapon}${name}+${shown} ${colored(NOTE_COLOR, row.AttAddShow[i] ?? '')}`;
  });
}

/**
 * Turns the [id, level] pairs of an effect row into entries. With levelled false, each text is
 * looked up at level 0 and the entry carries 0, so effectLines draws it inactive. Pairs without a
 * config entry are dropped, and an effectId of 0 gives an empty list.
 */
export function effectEntries(effectId: number, effectLv: number, levelled: boolean): EffectEntry[] {
  const row = effectId ? TreasureEquipCfg.getEffectConfig(effectId, effectLv) : undefined;
  return (row?.EffectEntryList ?? []).flatMap(([entryId, entryLv]) => {
    const level = levelled ? entryLv : 0;
    const entry = TreasureEquipCfg.getEffectEntry(entryId, level);
    return entry ? { ...entry, level } : [];
  });
}

/** From the first entry that is not levelled, all are drawn inactive. */
export function effectLines(entries: readonly EffectEntry[], active: boolean, style: LineStyle = {}): string[] {
  const { color = '#000000', showInactive = true, light = false } = style;
  const grey = light ? '#FFFFFF' : INACTIVE_COLOR;
  return entries.flatMap(({ EntryDesc, EntryUPDesc, ActiviteDesc, level }) => {
    // The parameter itself is overwritten, so a false result carries over to later entries: with
    // levels 1, 0, 2 the third line is inactive although its level is 2.
    active &&= level > 0;
    if (!active && !showInactive) return [];
    const condition = colored(grey, active ? '' : ActiviteDesc);
    return `• ${condition}${colored(active ? color : grey, EntryDesc)}${colored(BONUS_COLOR, active ? EntryUPDesc : '')}`;
  });
}
