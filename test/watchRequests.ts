import type { GameServer } from '#server/core/GameServer';
import { Player } from '#server/core/Player';
import { ANSWERS_TO, PacketID } from '#src/game/net/PacketID';

type Answer = (player: Player, asked: object) => unknown;

/** What happens to a player only because he asked for it, as the server names it. */
const COUNTS = ['spent', 'gained', 'fought', 'recharged'];
/** What it gives was due whether or not the player asked; and the tester's commands. */
const EXEMPT: readonly number[] = [PacketID.WS_MSG_ARENA_PLAY_INFO, PacketID.WS_MSG_GM];

/** The deeds of the request that is being answered. */
let deeds: string[] | null = null;
const { did } = Player.prototype;
Player.prototype.did = function (this: Player, ...deed: Parameters<typeof did>) {
  deeds?.push(deed[0]);
  did.apply(this, deed);
} as typeof did;

/**
 * Reports a request that spends, gives or fights and is not marked so in the packet table, and one that does so twice
 * because an equal one came before the first answer had arrived.
 */
export function watchRequests(server: GameServer, report: (fault: string) => void): void {
  const { answers } = server as unknown as { answers: Map<number, Answer> };
  /** When the last answer to each request that did something arrives. */
  const under = new Map<string, number>();
  for (const [id, answer] of answers)
    answers.set(id, (player, asked) => {
      const before = deeds;
      const own = (deeds = []);
      try {
        return answer(player, asked);
      } finally {
        deeds = before;
        const done = COUNTS.filter(name => (own as string[]).includes(name)).join(' and ');
        if (done && !EXEMPT.includes(id)) {
          const key = `${player.id} ${id} ${JSON.stringify(asked)}`;
          const now = server.clock.now();
          if (!ANSWERS_TO[id]) report(`packet ${id} ${done}, but is not marked "once" in packets.json`);
          if (now < (under.get(key) ?? 0)) report(`packet ${id} ${done} twice before its first answer: ${key}`);
          under.set(key, now + server.trouble.late * 1000);
        }
      }
    });
}
