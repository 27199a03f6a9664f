// Who is offered for a duel: players and bots of a like score, and the guards of the tier.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import type { TargetInfo } from '#src/gen/fields';
import { standings } from '../../base/boards';
import { cardOf, lineupPower } from '../../base/cards';
import type { Player } from '../../core/Player';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { LADDER, scoreOf, tierAt, tierOf } from './ladder';

const { HEAD, HEADBOX } = UserInfoConst.PersonalSetType;
const GUARDS_OF_A_TIER = 2;
/** Opponents are drawn from this many with the nearest scores. */
const NEIGHBOURS = 12;

export interface Offer {
  /** A player's id, or a guard's `RobotID`. */
  id: string;
  isGuard: boolean;
  /** As it was when the offer was made, so that a win pays what the list showed. */
  tier: number;
  isBeaten: boolean;
}

export const offers = new PlayerState(
  'arenaOffers',
  () => ({ list: [] as Offer[], forTier: 0 }),
  ({ list }, { game }, sift) =>
    sift(list, ({ id, isGuard }) => !!(isGuard ? tables.find('robot_cfg', 'RobotID', id) : game.playerById(id))),
);

export function drawOffers(player: Player): void {
  const { game, random } = player;
  const [score, tier] = [scoreOf(player), tierOf(player).RankID];
  const count = tables.globalNumber(GLOBAL_ID.ARENA_COMBAT_PK_TOTAL);
  const near = standings(game, LADDER)
    .filter(({ id }) => id !== player.id)
    .sort((a, b) => Math.abs(a.score - score) - Math.abs(b.score - score))
    .slice(0, NEIGHBOURS);
  // People come before bots, so that two who play at once meet.
  const isBot = (id: string) => Number(game.playerById(id)!.isBot);
  const others = random.shuffled(near).sort((a, b) => isBot(a.id) - isBot(b.id));
  const ofTier = tables.rows('robot_cfg').filter(({ RobotID }) => Math.ceil(RobotID / GUARDS_OF_A_TIER) === tier);
  const guards = tier === 1 ? ofTier : random.shuffled(ofTier).slice(0, 1);
  const list = [
    ...others
      .slice(0, count - guards.length)
      .map(one => ({ id: one.id, isGuard: false, tier: tierAt(one.score).RankID })),
    ...guards.map(({ RobotID }) => ({ id: String(RobotID), isGuard: true, tier })),
  ];
  Object.assign(offers.of(player), { forTier: tier, list: list.map(one => ({ ...one, isBeaten: false })) });
}

/** A new list comes with a new tier, and when all are beaten. */
export function targetsOf(player: Player): TargetInfo[] {
  const own = offers.of(player);
  if (own.forTier !== tierOf(player).RankID || own.list.every(({ isBeaten }) => isBeaten)) drawOffers(player);
  return own.list.map(({ id, isGuard, tier, isBeaten }) => ({
    ...(isGuard ? guardCard(id) : defenderCard(player.game.playerById(id)!)),
    targetId: id,
    rankId: tier,
    robot: Number(isGuard),
    win: Number(isBeaten),
  }));
}

const defenderCard = (other: Player) => ({ ...cardOf(other), power: lineupPower(other, FORMATION_FID.ARENA_DEFEND) });

export function guardCard(robotId: string) {
  const { MissionID } = tables.row('robot_cfg', 'RobotID', robotId);
  const { Name, EnemyConfigID } = tables.row('mission', 'MissionID', MissionID);
  const powerOf = (id: number) =>
    tables.row(tables.byMenu('monster_menu', 'monster_base', id), 'ConfigID', id).FightPower;
  const heads = tables.rows('personal_head');
  return {
    playerId: robotId,
    missionId: MissionID,
    name: Name,
    personal: { [HEAD]: heads[Number(robotId) % heads.length]!.HeadID, [HEADBOX]: 1 },
    title: 0,
    camp: 0,
    power: EnemyConfigID.reduce((sum, id) => sum + powerOf(id), 0),
  };
}
