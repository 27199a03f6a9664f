import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_Chat } from '#src/game/config/JsonCfg';

/** What the game itself says in the chat. */
@fConfig
@fClass('ChatCfg')
export class ChatCfg extends GameCfg {
  static override preloadCfg = [JSON_Chat];

  static getMessage = this.by('system_message', 'MessageID');
}
