import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_Chat } from '#src/game/config/JsonCfg';

/** What a player says when sharing something in the chat. */
@fConfig
@fClass('ShareCfg')
export class ShareCfg extends GameCfg {
  static override preloadCfg = [JSON_Chat];

  static getMessage = this.by('share_message', 'ShareID');
}
