// The reports that players keep of fights between them, in the modes that have an attack and a defence list.
import type { FightRecordInfo, FightSC } from '#src/gen/fields';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { cardOf, otherPlayer } from './cards';
import type { Fight } from './fights/fight';
import { storedFight, storeFight } from './fights/replays';

export const DUEL = { ATTACK: 1, DEFEND: 2 } as const;
/** Of each type. */
const MOST_KEPT = 20;

type Report = FightRecordInfo & { type: number; targetId: string };

/** One mode's reports. Bots keep none. */
export class DuelBook {
  private readonly state: PlayerState<{ reports: Report[] }>;

  constructor(mode: string) {
    this.state = new PlayerState(`${mode}Reports`, () => ({ reports: [] as Report[] }));
  }

  /** Stores the fight and gives both a report. `gain` is the challenger's change of score, `loss` the defender's. */
  file(challenger: Player, defender: Player, fight: Fight, { gain, loss }: { gain: number; loss: number }): void {
    const uuid = storeFight(challenger.game, fight.info);
    this.add(challenger, defender, { uuid, type: DUEL.ATTACK, addSocre: gain, win: Number(fight.won) });
    this.add(defender, challenger, { uuid, type: DUEL.DEFEND, addSocre: loss, win: Number(!fight.won) });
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
    return report.win ? refuse('这场是你赢了') : otherPlayer(player, report.targetId);
  }

  clear(player: Player): void {
    this.state.of(player).reports = [];
  }

  private add(player: Player, other: Player, outcome: Pick<Report, 'uuid' | 'type' | 'addSocre' | 'win'>): void {
    if (player.isBot) return;
    const { name: nickName, personal, title, camp, serverId } = cardOf(other);
    const { reports } = this.state.of(player);
    const time = player.game.clock.now();
    reports.unshift({ ...outcome, nickName, personal, title, camp, serverId, targetId: other.id, time });
    const oldest = this.reports(player, outcome.type)[MOST_KEPT];
    if (oldest) reports.splice(reports.indexOf(oldest), 1);
  }
}
