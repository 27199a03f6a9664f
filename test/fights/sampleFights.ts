// Fights and reports for the tests and pictures of results and records. Also runs in the gallery's page.
import { challengeMission, fight } from '#server/base/fights/fight';
import { playerSide } from '#server/base/fights/sides';
import { strongestTeams } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import type * as fields from '#src/gen/fields';
import type { FightSC } from '#src/gen/messages';

/** As the client receives it, with every default filled in. */
export const received = ({ game: { protocol } }: Player, info: fields.FightSC): FightSC =>
  protocol.decode('FightSC', protocol.encode('FightSC', info)) as FightSC;

/** The player wins the first mission. */
export const easyFight = (player: Player, more: Partial<fields.FightSC> = {}): FightSC =>
  received(player, { ...challengeMission(player, FIGHT_TYPE.NORMAL, 1).info, ...more });

/** The player challenges a bot in as many bouts as `wins` has entries, and wins those that it says. */
export function duel(player: Player, wins: readonly boolean[], more: Partial<fields.FightSC> = {}): FightSC {
  const [own, foe] = [player, player.game.bots[8]!].map(one => playerSide(one, strongestTeams(one, wins.length)));
  wins.forEach((won, i) => {
    const [winners, losers] = (won ? [own!, foe!] : [foe!, own!]).map(side => side.teams[i]!);
    const { attrs } = winners![0]!;
    for (const winner of winners!) winner.attrs = attrs;
    for (const loser of losers!) loser.attrs = new Map([...attrs].map(([id, value]) => [id, value / 2]));
  });
  return received(player, {
    ...fight(own!, foe!, { type: FIGHT_TYPE.ARENA_COMBAT, seed: 3, missionId: 1 }).info,
    ...more,
  });
}

/** The player challenges a bot for too few rounds, so that heroes of both sides are left. */
export function unfinishedFight(player: Player): FightSC {
  const [own, foe] = [player, player.game.bots[8]!].map(one => playerSide(one, strongestTeams(one, 1)));
  return received(player, fight(own!, foe!, { type: FIGHT_TYPE.NORMAL, seed: 3, maxRounds: 1 }).info);
}
