import type { GameServer } from '#server/core/GameServer';
import type { Goods } from '#server/core/goods';
import { Player } from '#server/core/Player';
import { engine } from '#src/engine';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { Deed } from '#src/game/net/GameProxy';
import { ANSWERS_TO, MAY_COME_UNASKED, PacketID } from '#src/game/net/PacketID';
import { TapRun } from '#src/game/shell/TapRun';
import { uiTouch } from '#src/uikit';

type Answer = (player: Player, asked: object) => unknown;

/** What happens to a player only because he asked for it, as the server names it. */
const COUNTS = ['spent', 'gained', 'fought', 'recharged'];
/** What it gives was due whether or not the player asked. */
const EXEMPT: readonly number[] = [PacketID.WS_MSG_ARENA_PLAY_INFO];

/** The deeds of the request that is being answered. */
let deeds: string[] | null = null;
const { did } = Player.prototype;
Player.prototype.did = function (this: Player, ...deed: Parameters<typeof did>) {
  deeds?.push(deed[0]);
  if (deed[0] === 'spent' && (deed[1] as Goods).itemId === ITEM_ID.INGOT) deeds?.push('ingots');
  did.apply(this, deed);
} as typeof did;

/** The client's requests that a tap has sent without naming a price. */
const unpriced = new Set<number>();
const tapRun = TapRun.prototype as unknown as { order: unknown; admits(deed: Deed, send: () => void): boolean };
const { admits } = tapRun;
tapRun.admits = function (deed, send) {
  const isTapped = uiTouch.last.time === engine.frame.seenTime;
  unpriced[isTapped && !this.order ? 'add' : 'delete'](deed.packetId);
  return admits.call(this, deed, send);
};

/**
 * Reports a request
 * - that spends, gives or fights and is not marked so in the packet table,
 * - that does so twice, or is refused, because an equal one came before the first answer had arrived,
 * - that is marked, but gets none of the answers that the table names: its button would stand still for long,
 * - that spends ingots, though no `costOrConvert` has sent it: a tap that goes on would pay again,
 * - whose answer is also sent without it, and the table does not say so: it would pass for the answer.
 */
export function watchRequests(server: GameServer, report: (fault: string) => void): void {
  const { answers } = server as unknown as { answers: Map<number, Answer> };
  const { send } = server;
  /** What has been sent since the last request came, and to whom. */
  let told: [Player, number][] = [];
  /** Who asked, and what answers it. */
  let asker: Player | null = null;
  let due: readonly number[] = [];
  server.send = (player, packetId, fields) => {
    told.push([player, packetId]);
    const isUnasked = player !== asker || !due.includes(packetId);
    if (isUnasked && ANSWERS_TO[packetId]?.includes(packetId) && !MAY_COME_UNASKED.has(packetId))
      report(`packet ${packetId} is sent unasked, but is not marked "pushed" in packets.json`);
    send.call(server, player, packetId, fields);
  };
  /** When the last answer to each request arrives. */
  const under = new Map<string, number>();
  for (const [id, answer] of answers)
    answers.set(id, (player, asked) => {
      const before = deeds;
      const own: string[] = (deeds = []);
      const key = `${player.id} ${id} ${JSON.stringify(asked)}`;
      const now = server.clock.now();
      const isRepeat = now < (under.get(key) ?? 0);
      told = [];
      [asker, due] = [player, ANSWERS_TO[id] ?? []];
      let reply: unknown;
      try {
        reply = answer(player, asked);
      } catch (error) {
        if (isRepeat) report(`packet ${id} is refused, since it came twice before its first answer: ${key}`);
        throw error;
      } finally {
        deeds = before;
        asker = null;
      }
      if (unpriced.delete(id) && own.includes('ingots')) report(`packet ${id} spent ingots past costOrConvert`);
      under.set(key, now + server.trouble.late * 1000);
      const done = COUNTS.filter(name => own.includes(name)).join(' and ');
      if (done && !EXEMPT.includes(id)) {
        if (!ANSWERS_TO[id]) report(`packet ${id} ${done}, but is not marked "once" in packets.json`);
        if (isRepeat) report(`packet ${id} ${done} twice before its first answer: ${key}`);
      }
      if (reply) told.push([player, id]);
      const named = ANSWERS_TO[id];
      if (named && !told.some(([to, sent]) => to === player && named.includes(sent)))
        report(`packet ${id} gets none of the answers that packets.json names`);
      return reply;
    });
}
