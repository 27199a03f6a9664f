// Who has cleared a floor, tier or level, and with what fight. Each stage keeps the few clears with the least power.
import type { FightRecordBaseInfo, RecordInfo } from '#src/gen/fields';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { SharedState } from '../../core/State';
import { ATTR } from '../attributes';
import { standings } from '../boards';
import { cardOf } from '../cards';
import { type Fight, fight } from './fight';
import { storedFight, storeFight } from './replays';
import { missionSide, playerSide } from './sides';
import type { Hero } from '../heroes';
import { strongestTeams } from '../lineups';

export interface Stage {
  /** Also identifies the stage's records. */
  missionId: number;
  /** A `FIGHT_TYPE`. */
  type: number;
  /** Bots with at least `score` on this board have come past the stage. */
  board: number;
  score: number;
  /** Which heroes may fight here; all by default. */
  admits?(hero: Hero): boolean;
}

interface Clear {
  playerId: string;
  power: number;
  /** From 1 to `KEPT`. A clear that is pushed out hands on its id, and with it its place among the replays. */
  recordId: number;
}

const KEPT = 4;
const MOST_BOT_CLEARS = 3;
const MOST_BOT_TRIES = 8;

const clears = new SharedState(
  'clearRecords',
  () => ({
    /** By mission, least power first. */
    stages: {} as Partial<Record<number, Clear[]>>,
    /** The missions that the bots have fought. */
    triedByBots: [] as number[],
  }),
  ({ stages }, game, sift) => {
    for (const list of Object.values(stages)) sift(list!, ({ playerId }) => !!game.playerById(playerId));
  },
);

const fightIdOf = ({ missionId }: Stage, recordId: number): string => `clear-${missionId}-${recordId}`;

/** Call it for a won fight. A player has one record a stage. */
export function noteClear(player: Player, stage: Stage, { info, bouts }: Fight): void {
  const list = (clears.of(player.game).stages[stage.missionId] ??= []);
  const power = bouts.flatMap(bout => bout.a).reduce((sum, { fighter }) => sum + fighter.attrs.get(ATTR.FIGHT)!, 0);
  const rival = list.find(clear => clear.playerId === player.id) ?? list[KEPT - 1];
  if (rival && rival.power <= power) return;
  const recordId = rival?.recordId ?? list.length + 1;
  if (rival) list.splice(list.indexOf(rival), 1);
  list.push({ playerId: player.id, power, recordId });
  list.sort((a, b) => a.power - b.power);
  storeFight(player.game, info, fightIdOf(stage, recordId));
}

export function clearRecords(game: GameServer, stage: Stage): RecordInfo[] {
  letBotsTry(game, stage);
  return (clears.of(game).stages[stage.missionId] ?? []).map(({ playerId, power, recordId }) => ({
    ...cardOf(game.playerById(playerId)!),
    fight: power,
    fightId: fightIdOf(stage, recordId),
    recordId,
  }));
}

/** The statistics of one record. Refuses where there is none. */
export function clearDetail(
  game: GameServer,
  stage: Stage,
  recordId: number,
): { fightId: string; dataList: FightRecordBaseInfo[] } {
  if (!clears.of(game).stages[stage.missionId]?.some(clear => clear.recordId === recordId)) refuse('没有这条记录');
  const fightId = fightIdOf(stage, recordId);
  return { fightId, dataList: storedFight(game, fightId).fightRecordList ?? [] };
}

/** The bots' fights are played when a stage is first looked at, since most stages never are. */
function letBotsTry(game: GameServer, stage: Stage): void {
  const { missionId, type, board, score, admits } = stage;
  const { triedByBots } = clears.of(game);
  if (triedByBots.includes(missionId)) return;
  triedByBots.push(missionId);
  const past = standings(game, board).flatMap(
    entry => game.bots.find(bot => bot.id === entry.id && entry.score >= score) ?? [],
  );
  // From the weakest to the strongest, spread evenly.
  const step = Math.ceil(past.length / MOST_BOT_TRIES);
  let wins = 0;
  for (const bot of past.filter((_, i) => i % step === 0).reverse()) {
    const foe = missionSide(missionId);
    const own = playerSide(bot, strongestTeams(bot, foe.teams.length, admits));
    const result = fight(own, foe, { type, missionId, seed: missionId + wins });
    if (!result.won) continue;
    noteClear(bot, stage, result);
    if (++wins === MOST_BOT_CLEARS) return;
  }
}
