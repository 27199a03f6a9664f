import { expect, test } from 'vitest';
import { ATTR } from '#server/base/attributes';
import { challenge, challengeMission, fight } from '#server/base/fights/fight';
import { storeFight } from '#server/base/fights/replays';
import { missionSide, playerSide } from '#server/base/fights/sides';
import { teamsOf } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { FIGHT_EVENT, FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { PacketID as P } from '#src/game/net/PacketID';
import type { FightSC } from '#src/gen/messages';
import { customGame } from '#test/customGame';

const { ARENA_COMBAT, EVENT } = FIGHT_TYPE;
const sideOf = (player: Player, teams = 1) => playerSide(player, teamsOf(player, 107, 0, teams));

/** Follows a record as the replay does, and names what it could not rely on. */
function faultsOf({ processList, fightRecordList }: FightSC): string[] {
  const faults: string[] = [];
  const need = (holds: unknown, what: string) => void (holds || faults.push(what));
  need(processList.length, 'a bout');
  processList.forEach(({ rolesA, rolesB, roundList }, i) => {
    const hp = new Map([...rolesA, ...rolesB].map(role => [role.roleUId, role.hp]));
    need(hp.size === rolesA.length + rolesB.length, 'unique ids');
    for (const roles of [rolesA, rolesB])
      need(
        new Set(roles.filter(r => r.roleId && r.pos >= 1 && r.pos <= 7).map(r => r.pos)).size === roles.length,
        'places',
      );
    const dead = new Set<string>();
    for (const { roleUId, fightEvents } of roundList.flatMap(round => round.attackInfo)) {
      need(hp.has(roleUId) && !dead.has(roleUId), 'a living actor');
      const steps = [...new Set(fightEvents.map(event => event.stepId))];
      need(
        steps.every((step, k) => step === k + 1),
        'steps without gaps',
      );
      const casts = fightEvents.filter(event => event.evtId === FIGHT_EVENT.USE_SKILL);
      need(new Set(casts.map(event => event.stepId)).size === casts.length, 'one skill a step');
      for (const { evtId, attId, paramList } of fightEvents) {
        const [change, , left, , skillId, buffId] = paramList.map(Number);
        if (evtId === FIGHT_EVENT.USE_SKILL) need(tables.find('skill_main', 'SkillID', paramList[0]!), 'a known skill');
        if (evtId === FIGHT_EVENT.DIE) need(hp.get(attId) === 0 && dead.add(attId), 'death at 0');
        if (evtId !== FIGHT_EVENT.DROP_BLOOD) continue;
        need(skillId || buffId, 'a cause');
        need(left === Math.max(0, hp.get(attId)! + change!), 'hit points that add up');
        hp.set(attId, left!);
      }
    }
    need((fightRecordList[0]!.teamWins[i] === 1) === rolesB.every(role => dead.has(role.roleUId)), 'the right winner');
  });
  return faults;
}

test('every mission, and a hero against itself, gives a record that can be replayed', () => {
  const { game } = customGame();
  const player = game.createPlayer('a', 'veteran');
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
  for (const { ConfigID, FightPower } of tables.rows('monster_maintrip')) {
    const mission = tables.rows('mission').find(row => row.EnemyConfigID[0] === ConfigID);
    if (!mission) continue;
    const power = missionSide(mission.MissionID).teams[0]!.reduce((sum, foe) => sum + foe.attrs[ATTR.FIGHT]!, 0);
    expect(Math.abs(power - FightPower), `foes ${ConfigID}`).toBeLessThanOrEqual(7);
  }
});

test('the stronger side usually wins, whichever starts; wounds and the round limit count', () => {
  const { bots } = customGame().game;
  const duel = (a: number, b: number) => fight(sideOf(bots[a]!), sideOf(bots[b]!), { type: ARENA_COMBAT, seed: a }).won;
  const places = Array.from({ length: 40 }, (_, i) => i);
  expect(places.filter(i => duel(i, i + 20) && !duel(i + 20, i)).length).toBeGreaterThan(35);

  const [strong, weak] = [sideOf(bots[0]!), sideOf(bots[20]!)];
  expect(fight(strong, weak, { type: ARENA_COMBAT, seed: 1, maxRounds: 1 })).toMatchObject({
    won: false,
    bouts: [{ rounds: 1 }],
  });
  for (const fighter of strong.teams[0]!) fighter.hp = 1;
  expect(fight(strong, weak, { type: ARENA_COMBAT, seed: 1 }).won).toBe(false);
});

test('a stored fight is replayed after a restart; old ones go unless they have a name', () => {
  const { game } = customGame();
  const { info } = challengeMission(game.createPlayer('a'), EVENT, 1);
  const named = storeFight(game, info, 'first clear');
  const ids = Array.from({ length: 501 }, () => storeFight(game, info));
  const guest = customGame({}, { saved: game.save() }).join('b');
  const replay = (fightId: string) => guest.ask(P.WS_MSG_FIGHT_RECORD_REPLAY_MSG, { fightId, fightType: EVENT });
  for (const id of [named, ids[1]!])
    expect(replay(id)).toMatchObject({
      fightType: EVENT,
      fightInfo: { result: info.result, processList: info.processList },
    });
  for (const id of [ids[0]!, 'constructor']) expect(() => replay(id)).toThrow('找不到');
});
