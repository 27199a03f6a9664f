// The places that pay for won fights: towers, trials, stars, the arena, the cloud space, the tournament.
import type { Hero } from '#server/base/heroes';
import { PLACES, strongestTeams, type Team } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { cloud } from '#server/features/cloudspace/run';
import { dealtTeams, isFull } from '#server/features/sword/teams';
import { climbOf } from '#server/features/tower';
import { targetsMet } from '#server/features/wuji';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { ALL_TOWERS, SUB_TOWERS } from '#src/game/features/tower/TowerConst';
import { ALL_STAGES } from '#src/game/features/trial/KnightTrialConst';
import { ALL_BOXES, LEVEL_STARS } from '#src/game/features/wuji/WujiConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Regular } from '../Regular';

/**
 * Takes the team through the places that pay for won fights, in the fixed order of fightAll.
 * Regular calls that in each round of a sitting, so the fights need brakes: towers and trials go
 * through tryOn, which holds back after a defeat until the team is stronger, and stars are tried
 * once a sitting. Where a line-up is sent, it goes to the server before the fight that uses it.
 * Sweeps and the tournament wait for the evening, after the day's other fights.
 */
const [BY_FIGHTS, BY_SWEEP] = [1, 0];
const FREE_SWEEPS = 2;
/** As many of a kind as a star may ask for. */
const MEMBERS = [0, 1, 2, 3];
const { G_ID } = mcloudSpaceConst;
const { UNRECEVIE } = mcloudSpaceConst.GRID_STATE;

export function fightAll(regular: Regular): void {
  climbTowers(regular);
  passTrials(regular);
  pickStars(regular);
  duel(regular);
  riseAboveClouds(regular);
  playTournament(regular);
}

/**
 * The order of teams is kept in the request, and subId tells apart line-ups under one id, such as
 * those of the towers. A refusal is not reported to the caller.
 */
export function lineUp(regular: Regular, id: number, teams: readonly Team[], subId = 0): void {
  const teamList = teams.map(team => ({ posList: team.map(({ pos, hero }) => ({ pos, roleUId: hero.roleUId })) }));
  const formation = { id, subId, teamCount: teams.length, teamList };
  regular.attempt(() => regular.ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation }));
}

function climbTowers(regular: Regular): void {
  const { player } = regular;
  for (const { TowerID: towerId, FactionID } of tables.rows('tower_global')) {
    // A tower with an empty faction list admits everyone.
    const admits = (roleId: number) =>
      !FactionID.length || FactionID.includes(tables.row('role', 'RoleID', roleId).FactionID);
    const [team] = strongestTeams(player, 1, ({ roleId }) => admits(roleId));
    if (!team?.length) continue;
    // The line-up is sent inside the callback, so nothing is sent for a tower that tryOn holds
    // back. Each tower has its own key, and a defeat in one does not block the others.
    regular.tryOn(`tower ${towerId}`, team, () => {
      lineUp(regular, FORMATION_FID.TOWER, [team], towerId);
      return regular.attempt(() => regular.ask(PacketID.WS_MSG_TOWER_MOPUP, { towerId, challenge: BY_FIGHTS }));
    });
    regular.attempt(() => regular.ask(PacketID.WS_MSG_TOWER_GET_PERIOD_REW, { towerId, currLayer: 0, status: 1 }));
  }
  // The lowest of the sub-towers decides: if it stands at floor 9, the reward for 9 is asked for
  // and the one for 10 is not.
  for (const { TierNumber: id } of tables.rows('subtower_progress'))
    if (SUB_TOWERS.every(towerId => climbOf(player, towerId).floor >= id))
      regular.attempt(() => regular.ask(PacketID.WS_MSG_TOWER_SUB_PROGRESS_REW_GET, { id }));
  if (!regular.isEvening) return; // after the last floor of the day
  for (const towerId of ALL_TOWERS)
    while (
      climbOf(player, towerId).sweepsToday < FREE_SWEEPS &&
      regular.attempt(() => regular.ask(PacketID.WS_MSG_TOWER_MOPUP, { towerId, challenge: BY_SWEEP }))
    );
}

function passTrials(regular: Regular): void {
  const [team] = strongestTeams(regular.player, 1);
  const { challengeList = [] } = regular.ask(PacketID.WS_MSG_KNIGHTTRIAL_INFO)!;
  for (const { challengeId = 0, sweepNum = 0 } of challengeList) {
    regular.tryOn(`trial ${challengeId}`, team!, () => {
      // An accepted request does not show that the fight was won, so the tier before and after is
      // compared. Without a higher tier tryOn stops.
      const before = trialTier(regular, challengeId);
      regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHTTRIAL_FIGHT, { challengeId }));
      return trialTier(regular, challengeId) > before;
    });
    regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD, { challengeId, num: ALL_STAGES }));
    const { FreeNum } = tables.row('herochallenge_global', 'ChallengeID', challengeId);
    // Only the free sweeps that are left are used: with FreeNum 3 and 1 already swept, 2 requests
    // go out. At zero or below there are none.
    if (regular.isEvening)
      regular.repeat(() => regular.ask(PacketID.WS_MSG_KNIGHTTRIAL_MOPUP, { challengeId }), FreeNum - sweepNum);
  }
}

/**
 * A challenge that is not in the list counts as tier 0.
 */
const trialTier = (regular: Regular, id: number): number =>
  regular.ask(PacketID.WS_MSG_KNIGHTTRIAL_INFO)!.challengeList?.find(one => one.challengeId === id)?.num ?? 0;

/** The strongest, with so many of one faction or duty as an open target of the level asks for. */
function partyFor(player: Player, ranked: readonly Hero[], levelId: number, done: readonly number[]): readonly Hero[] {
  const level = tables.row('starchallenge_level', 'LevelID', levelId);
  const roleOf = ({ roleId }: Hero) => tables.row('role', 'RoleID', roleId);
  // Builds four parties for each faction and each duty among the heroes, led by 0 to 3 of its
  // strongest members.
  const parties = (['FactionID', 'RoleLocation'] as const).flatMap(column =>
    [...new Set(ranked.map(hero => roleOf(hero)[column]))].flatMap(group => {
      const members = ranked.filter(hero => roleOf(hero)[column] === group);
      const others = ranked.filter(hero => !members.includes(hero));
      // A count of 2 puts the two strongest members first and then fills up with the strongest
      // outsiders. Further members are not used, so with few outsiders the party stays short.
      return MEMBERS.map(count => [...members.slice(0, count), ...others].slice(0, PLACES.length));
    }),
  );
  // A party is useful if it meets at least one target that is not yet done.
  const isUseful = (party: readonly Hero[]) =>
    targetsMet(player, level, party.map(roleOf)).some(target => !done.includes(target));
  // The plain strongest party comes first, so a weaker mix is taken only if that one meets no open
  // target. An empty result tells pickStars to leave the level.
  return [ranked.slice(0, PLACES.length), ...parties].find(isUseful) ?? [];
}

function pickStars(regular: Regular): void {
  const { player, ranked } = regular;
  for (const { chapterId = 0, levels = [] } of regular.ask(PacketID.WS_MSG_WUJI_CHAPTER_INFO)!.chapterList ?? []) {
    for (const { levelId = 0, limitIds = [] } of levels) {
      // The sitting is part of the key, so each level gets one go per sitting, however many rounds
      // that has. Levels with all stars are skipped without using it up.
      if (limitIds.length >= LEVEL_STARS || regular.hasTried(`star ${levelId} ${regular.sitting}`)) continue;
      let won = limitIds;
      // Goes on while battles bring new stars, each time with a party for the targets still open.
      // If LEVEL_STARS is 3 and the list grows from one to two, another party is sought; at three
      // the level is finished.
      for (let isNew = true; isNew;) {
        const party = partyFor(player, ranked, levelId, won);
        // Cleared before the battle, so that a refused request also ends the loop.
        isNew = false;
        if (!party.length) break;
        lineUp(
          regular,
          FORMATION_FID.WUJI,
          strongestTeams(player, 1, hero => party.includes(hero)),
        );
        regular.attempt(() => {
          const { limitIds: now = [] } = regular.ask(PacketID.WS_MSG_WUJI_BATTLE, { chapterId, levelId })!;
          isNew = now.length > won.length && now.length < LEVEL_STARS;
          won = now;
        });
      }
    }
    regular.attempt(() => regular.ask(PacketID.WS_MSG_WUJI_GET_REWARD_BOX, { chapterId, rewardId: ALL_BOXES }));
  }
  const free = Number(tables.row('starchallenge_global', 'Name', 'FreeNum').Value);
  // Asked again after the battles, so the count of quick wins used today is current.
  const { fastNum } = regular.ask(PacketID.WS_MSG_WUJI_CHAPTER_INFO)!;
  if (regular.isEvening) regular.repeat(() => regular.ask(PacketID.WS_MSG_WUJI_QUICK_WINS), free - fastNum);
}

/** The weakest of those who are offered, while there are tickets. */
function duel(regular: Regular): void {
  const { player } = regular;
  // The arena's state is requested before the tickets are counted, in each round anew.
  while (regular.attempt(() => regular.ask(PacketID.WS_MSG_ARENA_PLAY_INFO)) && player.count(marenaConst.TicketID)) {
    const { targets = [] } = regular.ask(PacketID.WS_MSG_ARENA_CHALLENGE_INFO)!;
    // Opponents already beaten are left out. If nobody remains, the duels end even with tickets in
    // hand.
    const [target] = targets.filter(one => !one.win).sort((a, b) => a.power! - b.power!);
    if (!target || !regular.attempt(() => regular.ask(PacketID.WS_MSG_ARENA_FIGHT, { targetId: target.targetId! })))
      return;
  }
}

/** With the strongest at first, until nobody is left standing. */
function riseAboveClouds(regular: Regular): void {
  const { player } = regular;
  // The loop below reads foes and health from this object after each request, and so relies on the
  // server changing it in place.
  const run = cloud.of(player);
  // A roster is chosen only for a new run; otherwise the earlier one goes on with the health it
  // has left.
  if (!run.roster.length) {
    const most = Number(tables.row('singledout_constant', 'Id', G_ID.ROLE_MAX).Value[0]![0]);
    const roleUIdList = regular.ranked.slice(0, most).map(({ roleUId }) => roleUId);
    if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_CLOUD_CHOOSE_ROLE, { roleUIdList }))) return;
  }
  for (;;) {
    // The boss comes last, after all others on the floor have no health left.
    const foe = run.foes.find(one => one.health && !one.isBoss) ?? run.foes.find(one => one.health);
    if (!foe) {
      // With the floor cleared, its unclaimed cells are taken before the climb, because the next
      // floor brings other foes. If the climb is refused, the run is over for now.
      const left = run.foes.flatMap(({ cells }) => cells.filter(({ state }) => state === UNRECEVIE));
      for (const { id: gridId } of left)
        regular.attempt(() => regular.ask(PacketID.WS_MSG_CLOUD_CHOOSE_GRID, { gridId }));
      if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR))) break;
      continue;
    }
    const fighter = run.roster.find(({ health }) => health > 0);
    const asked = { monsterId: foe.id, roleUId: fighter?.roleUId ?? '' };
    const wounds = fighter && fighter.health + foe.health;
    if (!fighter || !regular.attempt(() => regular.ask(PacketID.WS_MSG_CLOUD_SPACE_FSTART, asked))) break;
    // If the fight changed nobody's health, another would not either, and the loop would never
    // end. From 80 + 100 = 180 a fall to 90 lets it go on; still 180 stops it.
    if (fighter.health + foe.health === wounds) break;
  }
  // Asked for however the climb ended, so a run that stopped halfway also gets what is due.
  regular.attempt(() => regular.ask(PacketID.WS_MSG_CLOUD_GET_REWARD, { id: 0 }));
}

function playTournament(regular: Regular): void {
  const { player } = regular;
  // Takes the last group of the table that the player's heroes can fill completely. Without one
  // there is no tournament.
  const group = tables.rows('swordfight_group').findLast(row => isFull(dealtTeams(player, row), row));
  if (!group || !regular.isEvening) return;
  // The line-up must stand before signing up, as the matches that follow are fought with it.
  lineUp(regular, FORMATION_FID.SWORD_ATTACK, dealtTeams(player, group), group.GroupID);
  regular.attempt(() => regular.ask(PacketID.WS_MSG_SWORD_SIGN, { groupId: group.GroupID }));
  // Each match found is fought at once, and a refusal of either request ends the series. The task
  // rewards come afterwards, so that these fights count for them.
  while (regular.attempt(() => regular.ask(PacketID.WS_MSG_SWORD_FIGHT_MATCH)))
    if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_SWORD_FIGHT_REQ))) break;
  for (const { TaskID: taskId } of tables.rows('swordfight_task'))
    regular.attempt(() => regular.ask(PacketID.WS_MSG_SWORD_TASK_REWARD, { taskId }));
  for (const taskType of Object.values(mswordConst.TASK_TYPE))
    regular.attempt(() => regular.ask(PacketID.WS_MSG_SWORD_TASK_ATTENDANCEREWARD, { taskType }));
}
