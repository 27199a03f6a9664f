/*
 * Gives typed access to the config tables for faction levels, moral bands and titles. Single
 * titles and `title_pre` rows are looked up by level, with `miss` handling an absent row, and a
 * title's name also depends on the side.
 */
import { fClass, fConfig } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { owned } from '#src/game/config/owned';

const { HONEST, EVIL } = mcommonConst.ROLE_CAMPID;

/** The player's levels, good and evil, and titles. */
@fConfig
@fClass('FactionCfg')
export class FactionCfg extends GameCfg {
  static getFactionCfg = this.by('faction_upgrade', 'Level');

  static getFactionsCfg() {
    return this.getFactionCfg();
  }

  /** Bands of moral values. */
  static getJustvalGainCfg() {
    return this.getCfgByNameAndKey('justval_gain', 'Order');
  }

  /** In the order in which they are tried and listed. */
  static getJustvalGainList(): Row<'justval_gain'>[] {
    // `Object.values` visits integer keys in ascending order, so keying the table by `Order` is
    // what sorts it: rows 3, 1, 2 come out as 1, 2, 3.
    return Object.values(this.getJustvalGainCfg() ?? {}).filter(row => !!row);
  }

  static getRoleTitleCfg() {
    return this.getCfgByNameAndKey('title_config', 'TitleLevel');
  }

  static getRoleTitlebyTitleLevel(titleLevel: Id): Row<'title_config'> | null {
    return this.getRoleTitleCfg()?.[titleLevel] ?? miss('not find cfg from title_config!!!', titleLevel);
  }

  /** Without a side, as the player is. */
  static getRoleTitleNameByLevel(titleLevel: number, side: number = owned.isHonest() ? HONEST : EVIL): string {
    // Level 0 means no title, so it skips the lookup and ends as an empty name without reaching
    // `miss`.
    const title = titleLevel ? this.getRoleTitlebyTitleLevel(titleLevel) : null;
    return (side === HONEST ? title?.TitleNameGood : title?.TitleNameEvil) ?? '';
  }

  static getTitlePreCfg() {
    return this.getCfgByNameAndKey('title_pre', 'Level');
  }

  static getTitlePrebyLevel(level: Id): Row<'title_pre'> | null {
    return this.getTitlePreCfg()?.[level] ?? miss('not find cfg from title_pre!!!', level);
  }
}
