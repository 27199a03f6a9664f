// Writes down a player's days: how far, how strong, what stopped him, what was new, what lies idle.
import { character, levelOf, roadEnd } from '#server/base/character';
import { isFunctionOpen } from '#server/base/functions';
import { heroesOf, heroPower, powerOf } from '#server/base/heroes';
import type { Feature } from '#server/core/Feature';
import type { SavedGame } from '#server/core/GameServer';
import { tables } from '#server/core/Tables';
import { LADDER, tierOf } from '#server/features/arena/ladder';
import { climbOf } from '#server/features/tower';
import { isUnlocked, trialOf } from '#server/features/trial';
import { stars } from '#server/features/wuji';
import { world } from '#server/features/world/places';
import { placeOf } from '#server/base/boards';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { wantedBy } from './chores/buying';
import { Regular } from './Regular';

const { POPULARITY, MORAL, HEALTH, VIP_EXP, SCORE_DAY, SCORE_WEEK, GREAT_WAY } = ITEM_ID;
const { BP_DAILY, BP_MAZE, BP_ARENA, BP_CLUB, COMBAT_SCORE, JUNTO_FUND } = ITEM_ID;
/** They count something and can't be spent. */
const POINTS: readonly number[] = [
  ...[POPULARITY, MORAL, HEALTH, VIP_EXP, SCORE_DAY, SCORE_WEEK, GREAT_WAY],
  ...[BP_DAILY, BP_MAZE, BP_ARENA, BP_CLUB, COMBAT_SCORE, JUNTO_FUND],
];
/** Of income. A currency that holds more has too little use. */
const IDLE_DAYS = 3;

/**
 * The columns stand in the order of the array that live() joins; a change to one needs the same
 * change to the other.
 */
export const HEAD =
  'day | road | stopped by | level | power | arena | tower, trials | heroes | team | its next stages lack | new | idle for days';

/**
 * What a later diary needs to go on. The incomes aren't part of it, so after a resume the idle
 * currencies are judged only by the days played since.
 */
export interface Saved {
  day: number;
  power: number;
  known: string[];
  world: SavedGame;
}

/**
 * Regular plays the days, and the diary reads the player afterwards. Only the incomes are gathered
 * during play, through an observer. Call live() once for each day, since every call plays one and
 * moves the counters on.
 */
export class Diary {
  /** By currency, the income of each of the last days. */
  private incomes = new Map<number, number[]>();
  /**
   * Everything that has once been reported as new.
   */
  private known = new Set<string>();
  private day = 0;
  /**
   * The day on which this diary took over; no full day's income is known up to and including it.
   */
  private firstDay = 0;
  private power = 0;
  private regular: Regular;

  constructor(seed: number, saved?: Saved) {
    // Given to the game as a feature, so that it hears of each gain as it happens.
    const observer: Feature = {
      on: {
        gained: (_player, { itemId, num }) => {
          // Indexed by day: gains on day 3 add up in days[3], and days without any leave a hole
          // that idle() reads as 0.
          const days = this.incomes.get(itemId) ?? [];
          days[this.day] = (days[this.day] ?? 0) + num;
          this.incomes.set(itemId, days);
        },
      },
    };
    // Has to come before Regular is made, so that gains while the world starts are filed under the
    // saved day, which idle() leaves out.
    if (saved) [this.day, this.power, this.known] = [saved.day, saved.power, new Set(saved.known)];
    this.firstDay = this.day;
    this.regular = new Regular(seed, observer, saved?.world);
  }

  /** To go on from here with other rows. */
  save(): Saved {
    // The set goes out as an array, and the constructor turns it back into a set.
    return { day: this.day, power: this.power, known: [...this.known], world: this.regular.player.game.save() };
  }

  /** The day's row. */
  live(): string {
    const { regular } = this;
    // Raised before the day is played, because the observer files gains under this number.
    this.day++;
    regular.playDay();
    const { player } = regular;
    const power = powerOf(player);
    // From 2000 to 2150 gives " +7.5%". On the first day the former power is 0 and the growth is
    // left out, which also avoids dividing by it.
    const growth = this.power ? ` +${((100 * power) / this.power - 100).toFixed(1)}%` : '';
    this.power = power;
    // Only the very first day tells how far the first sitting went; a resumed diary is past it.
    const sitting = this.day === 1 ? ` (first sitting ${this.road(regular.firstStop)})` : '';
    const trials = tables.rows('herochallenge_global').map(({ ChallengeID }) => trialOf(player, ChallengeID).num);
    const team = regular.team.reduce((sum, hero) => sum + heroPower(player, hero), 0);
    return [
      this.day,
      this.road(regular.node) + sitting,
      regular.stop || '–',
      levelOf(player),
      power + growth,
      `${placeOf(player.game, LADDER, player.id) || '–'}, tier ${tierOf(player).RankID}`,
      `${climbOf(player, mtowerConst.TOWER_ID.MAIN).floor}, ${trials.join('/')}`,
      heroesOf(player).length,
      `${team}: ${regular.team.map(hero => `${hero.level}/${hero.breakLv}`).join(' ')}`,
      this.lacking().join(' ') || '–',
      this.news().join(' ') || '–',
      this.idle().join(' ') || '–',
    ].join(' | ');
  }

  /** The chapter and the node being played in it. */
  private road(node: number): string {
    const row = tables.find('travel', 'TravelID', node);
    if (node >= roadEnd() || !row) return 'end';
    // With a chapter whose first node is 13, node 15 becomes 15 - 13 + 1 = 3, the third of its
    // chapter. This needs ids without gaps and the first node in the chapter's first row.
    return `${row.Section}-${node - tables.where('travel', 'Section', row.Section)[0]!.TravelID + 1}`;
  }

  private lacking(): string[] {
    return [...wantedBy(this.regular)].map(([id, num]) => `${tables.row('item', 'ItemID', id).ItemName} ${num}`);
  }

  private news(): string[] {
    const { player } = this.regular;
    // Only the highest stage among the heroes is news, so a second hero reaching it isn't
    // reported.
    const bestStage = Math.max(...heroesOf(player).map(hero => hero.breakLv));
    // Lists all that the player has at present, not what changed. The words before the numbers
    // keep kinds apart: title 3 and tier 3 are different news.
    const all = [
      ...tables
        .rows('scene_function')
        .flatMap(({ FunctionID, FunctionName }) => (isFunctionOpen(player, FunctionID) ? FunctionName : [])),
      ...world.of(player).maps.map(id => tables.row('world_map', 'MapID', id).MapName),
      ...tables
        .rows('herochallenge_global')
        .flatMap(({ BossName, ...row }) => (isUnlocked(player, row) ? `试炼${BossName}` : [])),
      `星图${stars.of(player).chapters}`,
      ...heroesOf(player).map(({ roleId }) => tables.row('role', 'RoleID', roleId).RoleName),
      tables.row('role_layer', 'LayerID', bestStage).LayerName,
      `title${character.of(player).title}`,
      `tier${tierOf(player).RankID}`,
    ];
    // The set drops names that occur twice today, the filter those of earlier days. Since known
    // grows here, a second call on the same day would return nothing, and a tier lost and regained
    // isn't news again.
    const news = [...new Set(all)].filter(one => !this.known.has(one));
    for (const one of news) this.known.add(one);
    return news;
  }

  private idle(): string[] {
    const { player } = this.regular;
    return tables.where('item', 'ItemType', ITEM_TYPE.CURRENCY).flatMap(({ ItemID, ItemName }) => {
      // Points count as 0 held, so they drop out at the comparison below.
      const held = POINTS.includes(ItemID) ? 0 : player.count(ItemID);
      const gained = this.incomes.get(ItemID) ?? [];
      // On day 5 these are days 5, 4 and 3; on day 1 only day 1. The list is never empty, because
      // live() has already raised the day above firstDay, so the average below has something to
      // divide by.
      const days = Array.from({ length: IDLE_DAYS }, (_, i) => this.day - i).filter(day => day > this.firstDay);
      const income = days.reduce((sum, day) => sum + (gained[day] ?? 0), 0) / days.length;
      // With an income of 40 a day, 120 are accepted and 121 are listed. A currency without income
      // is listed as soon as any is held.
      if (held <= IDLE_DAYS * income) return [];
      // The scores of the draws are saved for their one exchange.
      const price = tables.rows('treasure_draw_exchange').find(({ Cost }) => Cost[0] === ItemID)?.Cost[1] ?? 0;
      // Holding 300 towards an exchange of 500 is explained by the price. Without such an exchange
      // the price is 0, and the income is given instead.
      const why = held < price ? `${price} buy the next exchange` : `${Math.round(income)} a day`;
      return `${ItemName} ${held} (${why})`;
    });
  }
}
