// The reports that players keep of fights between them, in the modes that have an attack and a defence list.
import type { FightRecordInfo, FightSC } from '#src/gen/fields';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import type { PlayerState } from '../../core/State';
import { cardOf, otherPlayer, SERVER } from '../cards';
import type { Fight } from './fight';
import { storedFight, storeFight } from './replays';

export const DUEL = { ATTACK: 1, DEFEND: 2 } as const;
/** Of each type. */
const MOST_KEPT = 20;

type Report = FightRecordInfo & { type: number; targetId: string; isGuard?: boolean };
type Outcome = Pick<Report, 'uuid' | 'type' | 'addSocre' | 'win' | 'time' | 'isGuard'>;
type Opponent = Pick<ReturnType<typeof cardOf>, 'playerId' | 'name' | 'personal' | 'title' | 'camp'>;

export const noReports = () => ({ reports: [] as Report[] });

/** One mode's reports. Bots keep none. */
export class DuelBook {
  constructor(private state: PlayerState<ReturnType<typeof noReports>>) {}

  /** Stores the fight and gives both a report. `gain` is the challenger's change of score, `loss` the defender's. */
  file(
    challenger: Player,
    defender: Player,
    fight: Fight,
    { gain, loss, time = challenger.game.clock.now() }: { gain: number; loss: number; time?: number },
  ): void {
    const uuid = storeFight(challenger.game, fight.info);
    this.add(challenger, cardOf(defender), { uuid, time, type: DUEL.ATTACK, addSocre: gain, win: Number(fight.won) });
    this.add(defender, cardOf(challenger), { uuid, time, type: DUEL.DEFEND, addSocre: loss, win: Number(!fight.won) });
  }

  /** The same for a fight against a mission's team that stands in for a player. */
  fileAgainstGuard(challenger: Player, guard: Opponent, fight: Fight, gain: number): void {
    const { game } = challenger;
    const outcome = { type: DUEL.ATTACK, addSocre: gain, win: Number(fight.won), isGuard: true };
    this.add(challenger, guard, { ...outcome, uuid: storeFight(game, fight.info), time: game.clock.now() });
  }

  /** The latest first. */
  reports(player: Player, type: number): Report[] {
    return this.state.of(player).reports.filter(report => report.type === type);
  }

  /** Refuses a fight in which the player had no part. */
  fightOf(player: Player, uuid: string): FightSC {
    if (!this.state.of(player).reports.some(report => report.uuid === uuid)) refuse('这场的记录找不到了');
    return storedFight(player.game, uuid);
  }

  /** Who beat the player in that fight; refuses any other report. */
  grudge(player: Player, type: number, uuid: string): Player {
    const report = this.reports(player, type).find(one => one.uuid === uuid) ?? refuse('这场的记录找不到了');
    if (report.isGuard) refuse('守卫不接受复仇');
    return report.win ? refuse('这场是你赢了') : otherPlayer(player, report.targetId);
  }

  /** Removes a defeat that has been avenged, so that it can't be avenged twice. */
  settle(player: Player, uuid: string): void {
    const state = this.state.of(player);
    state.reports = state.reports.filter(report => report.uuid !== uuid);
  }

  clear(player: Player): void {
    this.state.of(player).reports = [];
  }

  private add(player: Player, other: Opponent, outcome: Outcome): void {
    if (player.isBot) return;
    const { playerId: targetId, name: nickName, personal, title, camp } = other;
    const { reports } = this.state.of(player);
    reports.unshift({ ...outcome, nickName, personal, title, camp, serverId: SERVER.serverId, targetId });
    const oldest = this.reports(player, outcome.type)[MOST_KEPT];
    if (oldest) reports.splice(reports.indexOf(oldest), 1);
  }
}
