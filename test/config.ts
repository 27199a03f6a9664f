import { onTestFinished } from 'vitest';
import { mclass, mtrace } from '#src/framework';
import { fillConfigs } from '#src/game/config/reading/fillConfigs';
import { formatTable } from '#src/game/config/reading/formatTable';
import { GameCfg, type TableDict } from '#src/game/config/GameCfg';

/**
 * Puts rows of a test's own in the place of whole tables until the test ends; other tables stay as they are. Gives
 * the faults found in them.
 */
export function useTables(tables: Record<string, unknown>): string[] {
  const all = GameCfg.allCfgs as Record<string, unknown>;
  const kept = Object.keys(tables).map(name => [name, all[name]] as const);
  for (const [name] of kept) delete all[name];
  refill(
    Object.fromEntries(Object.entries(tables).map(([name, rows]) => [name, formatTable(name, structuredClone(rows))!])),
  );
  const faults = mtrace.takeFaults().filter(line => !line.includes('can not find json cfg!!!!'));
  onTestFinished(() => {
    for (const [name, record] of kept)
      if (record) all[name] = record;
      else delete all[name];
    refill({});
    if (!GameCfg.isAllInited) setFormated(false);
    mtrace.takeFaults();
  });
  return faults;
}

/** Only what is missing is filled; all that accessors derive is derived anew. */
function refill(tables: TableDict): void {
  setFormated(false);
  fillConfigs(tables);
}

const setFormated = (flag: boolean): void =>
  mclass.runOnTagCls(mclass.TAG.CONFIG, [{ propName: 'bFormated', type: mclass.PROP_TYPE.PROP, v: flag }]);
