import { fClass } from '#src/framework';
import { Http } from '#src/framework/network/Http';

/** The battle's HTTP client. Fights travel over the game socket, so it has no requests. */
@fClass('BattleHttp')
export class BattleHttp extends Http {}
