// A free player who comes every day and leaves nothing undone. Has no screens, and no time to read.
import { levelOf, roadEnd } from '#server/base/character';
import { type Hero, heroesOf, heroPower } from '#server/base/heroes';
import type { Team } from '#server/base/lineups';
import { dayStart, SECOND, timeOfDay } from '#server/core/calendar';
import type { Feature } from '#server/core/Feature';
import type { SavedGame } from '#server/core/GameServer';
import { tables } from '#server/core/Tables';
import { PacketID, type PacketId, type Reply } from '#src/game/net/PacketID';
import { serverFeatures } from '#src/gen/serverFeatures';
import { RoadWalker } from '../fights/RoadWalker';
import { Guest } from '../Guest';
import { buy, buyMaterials, openBoxes, recruitMore } from './chores/buying';
import { claimActivities, claimAll } from './chores/claiming';
import { fightAll } from './chores/fighting';
import { raiseTeam } from './chores/growing';
import { livesInGuild, playEvents } from './chores/guildLife';
import { travelWorld } from './chores/travelling';

/** Of each day but the first, whose only sitting is the evening's. The guild's banquet falls into the last one. */
const SITTINGS = ['08:00', '12:30', '19:30'];
const TEAM = 7;
/** Rounds of one sitting: what one brings is used in the next. */
const MOST_ROUNDS = 12;
const MOST_WINS = 50;
/** So much stronger the team tries again on the same day. */
const WORTH_A_TRY = 1.05;

export class Regular extends RoadWalker {
  /** Why the road went no further, as the screens would tell. */
  stop = '';
  /** The node at which the first sitting ended. */
  firstStop = 0;
  isEvening = false;
  sitting = 0;
  /** The strongest heroes, who get everything first. */
  team: Hero[] = [];
  private day = 0;
  private tried = new Set<string>();
  private defeats = new Map<string, { power: number; day: number }>();

  constructor(seed: number, observer: Feature, saved?: SavedGame) {
    super(seed, TEAM, { ...serverFeatures, observer }, saved);
    if (saved) this.day = 1;
    else this.waitUntil(SITTINGS.at(-1)!);
  }

  playDay(): void {
    for (const time of this.day++ ? SITTINGS : SITTINGS.slice(-1)) {
      this.waitUntil(time);
      this.isEvening = time === SITTINGS.at(-1);
      this.sit();
    }
    this.guest.leave();
    this.clock.advance((dayStart(this.now, 1) - this.now) / SECOND - 1);
  }

  get now(): number {
    return this.player.game.clock.now();
  }

  /** Repeats a request for as long as the server agrees. */
  repeat(ask: () => void, most = 99): void {
    for (let i = 0; i < most && this.attempt(ask); i++);
  }

  waitUntil(time: string): void {
    const seconds = (timeOfDay(this.now, time) - this.now) / SECOND;
    if (seconds > 0) this.clock.advance(seconds);
  }

  isBefore(time: string): boolean {
    return this.now < timeOfDay(this.now, time);
  }

  wait(seconds: number): void {
    this.clock.advance(seconds);
  }

  /** What has arrived under this id in this sitting. */
  got<Id extends PacketId>(id: Id): Reply<Id>[] {
    return this.guest.got(id);
  }

  /** The strongest first. */
  get ranked(): Hero[] {
    return heroesOf(this.player)
      .map(hero => ({ hero, power: heroPower(this.player, hero) }))
      .sort((a, b) => b.power - a.power)
      .map(({ hero }) => hero);
  }

  get teamPlaces(): Team {
    return this.team.map((hero, i) => ({ pos: i + 1, hero }));
  }

  /** True from the second question on. */
  hasTried(what: string): boolean {
    const { size } = this.tried;
    return this.tried.add(what).size === size;
  }

  /** Repeats a fight while it is won; after a defeat it waits until the team has grown. */
  tryOn(what: string, team: Team, fight: () => boolean): void {
    const power = team.reduce((sum, { hero }) => sum + heroPower(this.player, hero), 0);
    const last = this.defeats.get(what);
    if (last?.day === this.day && power < last.power * WORTH_A_TRY) return;
    for (let i = 0; i < MOST_WINS && fight(); i++);
    this.defeats.set(what, { power, day: this.day });
  }

  private sit(): void {
    this.sitting++;
    const { game, data } = this.player;
    this.guest.leave();
    this.guest = Guest.logIn(game, data.account, '');
    for (let round = 0, before = ''; round < MOST_ROUNDS; round++) {
      this.collect();
      if (this.state() === before) break;
      before = this.state();
      this.walk();
      if (!this.firstStop) this.firstStop = this.node;
      travelWorld(this);
      fightAll(this);
      livesInGuild(this);
    }
    if (this.isEvening) playEvents(this);
    claimActivities(this);
    recruitMore(this);
    if (this.isEvening) buyMaterials(this);
    this.collect();
    this.walk();
  }

  private state = (): string => [this.node, levelOf(this.player), this.team.map(hero => hero.breakLv)].join();

  /** Takes what is due, and turns it into strength. */
  private collect(): void {
    this.team = this.ranked.slice(0, TEAM);
    claimAll(this);
    this.claimRoad();
    openBoxes(this);
    this.recruit();
    buy(this);
    raiseTeam(this);
    this.lineUp();
  }

  private walk(): void {
    this.stop = '';
    while (!this.stop && this.node < roadEnd()) {
      const { TravelID, LevelRequire } = tables.row('travel', 'TravelID', this.node);
      if (levelOf(this.player) < LevelRequire) this.stop = `level ${LevelRequire}`;
      else if (!this.attempt(() => (this.stop = this.walkNode() ? '' : `lost ${TravelID}`))) this.stop = 'stamina';
      if (this.stop) return;
      this.claimRoad();
      this.ask(PacketID.WS_MSG_GET_HANGUP_REWARD, { rewardType: 1 });
      this.grow();
    }
  }
}
