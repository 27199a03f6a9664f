// The bots' days: their heroes gain levels and practice, now and then somebody joins them, and the road goes on.
import { ATTR, BASICS, exactPower } from './attributes';
import { character, levelOf, roadEnd, setLevel, setRoadNode, topLevel } from './character';
import { findHero, grownHero, heroesOf, recruitable, refreshPower } from './heroes';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { PlayerState } from '../core/State';

/** A day's practice of the keenest, as a share of a hero's own strength. It stands for skills, meridians, jades and treasures. */
const PRACTICE = 0.045;
/** From this hero level on, levels come at half the speed. */
const SLOW_FROM = 50;
/** Of a keen bot's day. */
const CHANCE = { LEVEL: 0.8, HERO: 0.3, REPUTATION: 0.2, ROAD: 0.6 };

const training = new PlayerState('botTraining', () => ({ practice: 0 }));

/** From 0.5 to 1, in no order of strength: the ranks change by themselves. */
export const zealOf = (bot: Player): number => 0.5 + ((7 * bot.game.bots.indexOf(bot)) % 13) / 24;

function liveDay(bot: Player): void {
  const { random } = bot;
  const zeal = zealOf(bot);
  const heroes = heroesOf(bot);
  training.of(bot).practice += PRACTICE * zeal;
  for (const { roleId, level } of heroes)
    if (random.chance(CHANCE.LEVEL * zeal)) grownHero(bot, roleId, level + (level < SLOW_FROM ? 2 : 1));
  const others = recruitable().filter(roleId => !findHero(bot, roleId));
  if (others.length && random.chance(CHANCE.HERO * zeal))
    grownHero(bot, random.pick(others), Math.min(...heroes.map(hero => hero.level)));
  if (levelOf(bot) < topLevel() && random.chance(CHANCE.REPUTATION * zeal)) setLevel(bot, levelOf(bot) + 1);
  const { travelId } = character.of(bot);
  if (travelId < roadEnd() && random.chance(CHANCE.ROAD * zeal)) setRoadNode(bot, travelId + 1);
  refreshPower(bot);
}

export const feature: Feature = {
  heroShare: {
    of(player, hero) {
      const practice = player.isBot ? training.of(player).practice : 0;
      if (!practice) return [];
      const percent = Math.round(practice * 10_000);
      const power = Math.floor((exactPower(hero) / 100) * practice);
      return [
        [ATTR.FIGHT, power],
        ...BASICS.flatMap(([id, , pct]) => (id === ATTR.SPEED ? [] : [[pct, percent] as const])),
      ];
    },
  },
  onWorldsNewDay: game => game.bots.forEach(liveDay),
};
