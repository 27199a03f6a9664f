import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { JSON_AccompanyGift } from '#src/game/config/JsonCfg';

/** From this id on choices follow others. */
const LATER = 200;

/** The choices of the opening story. */
@fConfig
@fClass('AccompanyGiftCfg')
export class AccompanyGiftCfg extends GameCfg {
  static override preloadCfg = [JSON_AccompanyGift];

  static gettAccompanyGiftCfgById = this.by('beforehand', 'OptionID');

  static getFristPageData(): Row<'beforehand'>[] {
    const rows = Object.values(this.gettAccompanyGiftCfgById() ?? {});
    return rows.filter(row => row.OptionID < LATER).sort((a, b) => a.OptionID - b.OptionID);
  }
}
