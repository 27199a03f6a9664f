// What the effects of treasures add up to. Shared by the screens and the local server.
import type { Rows } from '#src/gen/tables';

type Row<Name extends keyof Rows> = Readonly<Rows[Name]>;

interface Treasure {
  modelId: number;
  lv: number;
  star: number;
  awaken: number;
}

/** The same tables are read in another way on each side. */
export interface TreasureTables {
  treasure(treasureId: number): Row<'treasure_base'>;
  resonances(): readonly Row<'treasure_resonance'>[];
  talents(): readonly Row<'treasure_talent'>[];
  effect(effectId: number, level: number): Row<'treasure_effect'> | undefined;
  entry(entryId: number, level: number): Row<'treasure_effect_entry'> | undefined;
}

/** Of activated treasures, of resonances, and of the talents up to the last one learned. */
export function entriesInForce(
  active: readonly Treasure[],
  lastTalent: number,
  tables: TreasureTables,
): Row<'treasure_effect_entry'>[] {
  const ofTreasures = active.flatMap(own => {
    const { BaseEffectID, EffectID, AwakeEffectID } = tables.treasure(own.modelId);
    return [
      { EffectID: BaseEffectID, EffectLv: own.lv },
      { EffectID, EffectLv: own.star },
      { EffectID: AwakeEffectID, EffectLv: own.awaken },
    ];
  });
  const isAwake = (treasureId: number) => active.some(own => own.modelId === treasureId && own.awaken);
  const resonances = tables.resonances().filter(row => row.Treasure_List.every(isAwake));
  const talents = tables.talents().filter(row => row.Talent_ID <= lastTalent);
  return [...ofTreasures, ...resonances, ...talents]
    .flatMap(({ EffectID, EffectLv }) => (EffectID && tables.effect(EffectID, EffectLv)?.EffectEntryList) || [])
    .flatMap(([entryId, level]) => tables.entry(entryId, level) ?? []);
}

/** The factor on the income of an item: idle copper, or the score of draws. */
export const incomeFactor = (
  entries: readonly Pick<Row<'treasure_effect_entry'>, 'ItemID' | 'Value'>[],
  itemId: number,
): number => 1 + entries.reduce((sum, entry) => sum + (entry.ItemID === itemId ? entry.Value : 0), 0) / 10_000;
