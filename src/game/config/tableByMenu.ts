import { GameCfg, type Id } from './GameCfg';

/** Long ids name their table by the first digit, those of eight digits by the first two; short ones lie in `base`. */
export function tableByMenu(menu: 'reward_menu' | 'monster_menu', base: string, id: Id): string {
  const n = Number(id);
  if (n < 1000000) return base;
  const row = GameCfg.getCfgByNameAndKey(menu, 'ID', String(id).slice(0, n < 10000000 ? 1 : 2));
  return row ? row.Name : base;
}
