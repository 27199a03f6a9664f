import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_Mail } from '#src/game/config/JsonCfg';

/** Mail templates, for screens that preview what a reward mail will hold. */
@fConfig
@fClass('MailCfg')
export class MailCfg extends GameCfg {
  static override preloadCfg = [JSON_Mail];

  static getMailCfg = this.by('mail', 'MailID');
}
