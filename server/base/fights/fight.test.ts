/*
 * Plays whole fights and checks their records, their winners and their storage. The shared
 * checker, faultsOf, walks a FightSC event by event, keeps its own hit points, buffs and deaths,
 * and returns the rules that the record broke. Tests that use it first send the records through
 * the protocol's encoding and back, so it judges what arrives and not what the server holds. They
 * expect an empty set of faults, so a failure lists the broken rules by name.
 */
import { expect, test } from 'vitest';
import { ATTR } from '#server/base/attributes';
import { challenge, challengeMission, fight } from '#server/base/fights/fight';
import { storeFight } from '#server/base/fights/replays';
import { foeTeam, missionSide, plainFighter, playerSide, type Side } from '#server/base/fights/sides';
import { teamsOf } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { FIGHT_EVENT, FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { PacketID as P } from '#src/game/net/PacketID';
import type { FightEvent, FightSC } from '#src/gen/messages';
import { customGame } from '#test/customGame';
import { randomFight } from '#test/fights/randomFight';

const { ARENA_COMBAT, EVENT } = FIGHT_TYPE;
const sideOf = (player: Player, teams = 1) => playerSide(player, teamsOf(player, 107, 0, teams));

const { USE_SKILL, DROP_BLOOD, WEAPON_BLOOD, EXTRA_DROP_BLOOD, ATTRIBUTE_CHANGE, DYING, DIE } = FIGHT_EVENT;
const { GET_BUFF, SYNC_BUFF, REMOVE_BUFF } = FIGHT_EVENT;
/** The events that set hit points, in the order in which the replay shows a step. */
const BLOOD_ORDER: readonly number[] = [DROP_BLOOD, WEAPON_BLOOD, EXTRA_DROP_BLOOD, DYING, DIE];

/** Follows a record as the replay does, and names what it could not rely on. */
function faultsOf({ processList, fightRecordList }: FightSC): string[] {
  const faults: string[] = [];
  // Collects instead of throwing, so that one run names all broken rules. The condition is worked
  // out before the call, so the add and delete inside some conditions take effect as well.
  const need = (holds: unknown, what: string) => void (holds || faults.push(what));
  need(processList.length, 'a bout');
  processList.forEach(({ rolesA, rolesB, roleHeartList, roundList }, i) => {
    // Copies, so that following the events changes no hit points in the record itself.
    const roles = new Map([...rolesA, ...rolesB].map(role => [role.roleUId, { ...role, buffs: new Set<string>() }]));
    // An id used twice would have overwritten its first entry: three heroes a side with one id in
    // common give a map of 5, not 6.
    need(roles.size === rolesA.length + rolesB.length, 'unique ids');
    for (const side of [rolesA, rolesB])
      need(
        new Set(side.filter(r => r.roleId && r.pos >= 1 && r.pos <= 7).map(r => r.pos)).size === side.length,
        'places',
      );
    // Heart skills work before the first round. Their third parameter is the new number of hit
    // points, or 0 where another attribute changes, and then the old number stays.
    for (const { attId, evtId, paramList } of roleHeartList.flatMap(heart => heart.roleHeartEvents))
      if (evtId === ATTRIBUTE_CHANGE) roles.get(attId)!.hp = Number(paramList[2]) || roles.get(attId)!.hp;

    const dead = new Set<string>();
    function follow({ evtId, attId, paramList }: FightEvent, cast: FightEvent | undefined): void {
      const role = roles.get(attId)!;
      const p = paramList.map(Number);
      need(!dead.has(attId), 'nothing after a death');
      // The hero joins the dead only if its hit points are 0; add returns the set, which counts as
      // true.
      if (evtId === DIE) need(role.hp === 0 && dead.add(attId), 'death at 0');
      if (evtId === DYING) role.hp = p[0]!;
      if (evtId === GET_BUFF) role.buffs.add(paramList[0]!);
      if (evtId === SYNC_BUFF) need(role.buffs.has(paramList[0]!), 'a held buff');
      if (evtId === REMOVE_BUFF) need(role.buffs.delete(paramList[0]!), 'a held buff');
      // A wound names its source: a skill at 4, which must be the one cast in this step, or else a
      // buff at 5.
      if (evtId === DROP_BLOOD) need(p[4] ? paramList[4] === cast?.paramList[0] : p[5], "the step's skill or a buff");
      if (evtId === WEAPON_BLOOD) need(paramList[3] === cast?.paramList[0], "the step's skill");
      if (evtId !== DROP_BLOOD && evtId !== WEAPON_BLOOD && evtId !== EXTRA_DROP_BLOOD) return;
      // The remaining hit points stand at 2 in DROP_BLOOD and at 1 in the other two events.
      const left = p[evtId === DROP_BLOOD ? 2 : 1]!;
      // The change at 0 has a sign: from 100 hit points, a change of -30 must leave 70.
      need(left === role.hp + p[0]! && left <= role.hpMax, 'hit points that add up');
      // Taken over even after a mismatch, so that later sums are judged from the record's own
      // figure.
      role.hp = left;
    }
    for (const { roleUId, fightEvents } of roundList.flatMap(round => round.attackInfo)) {
      need(roles.has(roleUId) && !dead.has(roleUId), 'a living actor');
      // Steps count from 1 within each action. The set keeps the order of first appearance, so 1,
      // 2, 4 fails at its third step.
      [...new Set(fightEvents.map(event => event.stepId))].forEach((stepId, k) => {
        need(stepId === k + 1, 'steps without gaps');
        const events = fightEvents.filter(event => event.stepId === stepId);
        const casts = events.filter(event => event.evtId === USE_SKILL);
        need(casts.length <= 1, 'one skill a step');
        // Events outside the list get -1 and come first, in their old order because sorting is
        // stable; buffs are thus followed before wounds. The filter made a new array, so the
        // record keeps its own order.
        events.sort((a, b) => BLOOD_ORDER.indexOf(a.evtId) - BLOOD_ORDER.indexOf(b.evtId));
        for (const event of events) follow(event, casts[0]);
      });
    }
    for (const { roleUId, hp } of roles.values()) need(hp || dead.has(roleUId), 'a death for the fallen');
    // A bout stopped by the round limit with a defender still alive is a defeat for the
    // challenger.
    const won = rolesB.every(role => dead.has(role.roleUId)) && rolesA.some(role => !dead.has(role.roleUId));
    need((fightRecordList[0]!.teamWins[i] === 1) === won, 'the right winner');
  });
  return faults;
}

test('random fights can be replayed, and together use every hero, skill, buff and event', () => {
  const { protocol } = customGame().game;
  const fights = Array.from(
    { length: 40 },
    (_, i) => protocol.decode('FightSC', protocol.encode('FightSC', randomFight(i + 1).info)) as FightSC,
  );
  expect(new Set(fights.flatMap(faultsOf))).toEqual(new Set());

  const bouts = fights.flatMap(info => info.processList);
  const hearts = bouts.flatMap(bout => bout.roleHeartList);
  // Heart skills are recorded apart from the rounds. Without them here, their skills and events
  // could be reported as unused.
  const events = [
    ...hearts.flatMap(heart => heart.roleHeartEvents),
    ...bouts.flatMap(bout => bout.roundList.flatMap(round => round.attackInfo.flatMap(action => action.fightEvents))),
  ];
  // GET_BUFF has the id from the table at 1, while its value at 0 is the key by which later events
  // refer to the held buff.
  const params = (evtId: number, at: number) => events.filter(e => e.evtId === evtId).map(e => Number(e.paramList[at]));
  const unused = (all: number[], used: number[]) => all.filter(id => !used.includes(id));
  const heroes = bouts.flatMap(bout => [...bout.rolesA, ...bout.rolesB]).map(role => role.roleId);
  const skills = [...params(USE_SKILL, 0), ...hearts.map(heart => heart.skillId)];
  // One comparison of all four lists shows everything left over in a single failure.
  expect({
    events: unused(
      Object.values(FIGHT_EVENT),
      events.map(event => event.evtId),
    ),
    heroes: unused(
      tables.rows('role').map(row => row.RoleID),
      heroes,
    ),
    skills: unused(
      tables.rows('skill_main').map(row => row.SkillID),
      skills,
    ),
    buffs: unused(
      tables.rows('skill_buff').map(row => row.BuffID),
      params(GET_BUFF, 1),
    ),
  }).toEqual({ events: [], heroes: [], skills: [], buffs: [] });
});

test('the faster hero acts first, and a team gains from its places and factions', () => {
  customGame();
  const faction = tables.rows('role_factionsattribute')[0]!;
  const kin = tables.where('role', 'FactionID', faction.FactionsID)[0]!;
  const growth = { roleId: kin.RoleID, level: 20, breakLv: kin.InitLayerID };
  const side = (id: string, speeds: number[]): Side => {
    const team = speeds.map((_, i) => plainFighter(id + i, i + 1, growth));
    // All fighters are the same hero at the same level, so only speed, place and team tell them
    // apart. The many hit points are there to let everyone live long enough to act.
    team.forEach((one, i) => one.attrs.set(ATTR.SPEED, speeds[i]!).set(ATTR.HP, 1_000_000));
    return { id, name: id, teams: [team], personal: {}, title: 0, camp: 0 };
  };
  // The monId on side b makes the fight leave out its line-up bonus. Both heroes at index 1 start
  // from the same million hit points, so a higher hpMax on side a can only come from the bonus.
  const sides = [side('a', [100, 900, 10, 5]), { ...side('b', [300, 2700]), monId: kin.RoleID }] as const;
  const bout = fight(...sides, { type: EVENT, seed: 1, maxRounds: 1 }).info.processList![0]!;
  // By speed: 2700, 900, 300, 100, 10, 5, with the two sides mixed.
  expect(bout.roundList![0]!.attackInfo!.map(action => action.roleUId)).toEqual(['b1', 'a1', 'b0', 'a0', 'a2', 'a3']);
  expect(bout.factAttrId).toContain(faction.FactionsAttributeID);
  expect(bout.rolesA![1]!.hpMax).toBeGreaterThan(bout.rolesB![1]!.hpMax!);
});

test('every mission, and a hero against itself, gives a record that can be replayed', () => {
  const { game } = customGame();
  const player = game.createPlayer('a', 'veteran');
  // The second to last fight puts the same heroes on both sides, which tests that their ids stay
  // unique. The one with three teams must stay last, because its bouts are counted below.
  const fights = [
    ...tables.rows('mission').map(({ MissionID }) => challengeMission(player, EVENT, MissionID)),
    challenge(player, sideOf(player), sideOf(player), { type: ARENA_COMBAT }),
    challenge(player, sideOf(player, 3), sideOf(game.bots[0]!, 3), { type: ARENA_COMBAT }),
  ];
  const arrived = fights.map(
    ({ info }) => game.protocol.decode('FightSC', game.protocol.encode('FightSC', info)) as FightSC,
  );
  expect(new Set(arrived.flatMap(faultsOf))).toEqual(new Set());
  expect(arrived.at(-1)!.processList).toHaveLength(3);
  expect(arrived.some(info => info.processList[0]!.rolesA.some(role => role.roleUId.startsWith('helper')))).toBe(true);
});

test('foes are as strong as the tables tell the player', () => {
  // Each row of monster_menu names another table, whose rows are the foes.
  const rows = tables.rows('monster_menu').flatMap(({ Name }) => [...tables.rows(Name as 'monster_base')]);
  const told = rows.map(({ ConfigID, FightPower }) => [`foes ${ConfigID}`, FightPower, foeTeam(ConfigID)] as const);
  // A trial leads to its mission through an affair and that affair's dialogue; the first mission
  // listed there is the one compared.
  const trials = tables.rows('treasure_challenge').map(row => {
    const { DialogueID } = tables.row('affair_base', 'AffairID', row.Challenge1_AffairID);
    const [missionId] = tables.row('affair_dialogue_mission', 'DialogueID', DialogueID).MissionID;
    return [
      `trial ${row.TreasureID} ${row.Challenge_star}`,
      row.Challenge1_FightPower,
      missionSide(missionId!).teams[0]!,
    ] as const;
  });
  for (const [what, toldPower, team] of [...told, ...trials]) {
    const power = team.reduce((sum, foe) => sum + foe.attrs.get(ATTR.FIGHT)!, 0);
    // A told power of 1000 accepts sums from 993 to 1007.
    expect(Math.abs(power - toldPower), what).toBeLessThanOrEqual(7);
  }
});

test('the name of foes fits into the six letters that statistics show, and belongs to the head beside it', () => {
  for (const { MissionID, Name } of tables.rows('mission')) {
    const { name, monId } = missionSide(MissionID);
    expect([name.length <= 6, tables.row('role', 'RoleID', monId!).RoleName], Name).toEqual([true, name]);
  }
});

test('the stronger side usually wins, whichever starts; wounds and the round limit count', () => {
  const { bots } = customGame().game;
  const duel = (a: number, b: number) => fight(sideOf(bots[a]!), sideOf(bots[b]!), { type: ARENA_COMBAT, seed: a }).won;
  const places = Array.from({ length: 40 }, (_, i) => i);
  // Each pair fights twice with the roles exchanged. Running out of rounds counts against the
  // challenger, so the first duel shows a real victory and the second that starting is not what
  // decides.
  expect(places.filter(i => duel(i, i + 20) && !duel(i + 20, i)).length).toBeGreaterThan(35);

  const [strong, weak] = [sideOf(bots[0]!), sideOf(bots[20]!)];
  expect(fight(strong, weak, { type: ARENA_COMBAT, seed: 1, maxRounds: 1 })).toMatchObject({
    won: false,
    bouts: [{ rounds: 1 }],
  });
  // The earlier fights left the sides unchanged, so these wounds are the only difference from a
  // healthy team.
  for (const fighter of strong.teams[0]!) fighter.hp = 1;
  expect(fight(strong, weak, { type: ARENA_COMBAT, seed: 1 }).won).toBe(false);
});

test('a stored fight is replayed after a restart; old ones go unless they have a name', () => {
  const { game } = customGame();
  const { info } = challengeMission(game.createPlayer('a'), EVENT, 1);
  const named = storeFight(game, info, 'first clear');
  // One more than is kept: the first of the 501 must be gone and the second still there, while the
  // named one, stored before them all, survives.
  const ids = Array.from({ length: 501 }, () => storeFight(game, info));
  const guest = customGame({}, { saved: game.save() }).join('b');
  const replay = (fightId: string) => guest.ask(P.WS_MSG_FIGHT_RECORD_REPLAY_MSG, { fightId, fightType: EVENT });
  for (const id of [named, ids[1]!])
    expect(replay(id)).toMatchObject({
      fightType: EVENT,
      fightInfo: { result: info.result, processList: info.processList },
    });
  // Every plain object inherits a property called constructor, so a careless lookup by id would
  // find something under that name.
  for (const id of [ids[0]!, 'constructor']) expect(() => replay(id)).toThrow('找不到');
});
