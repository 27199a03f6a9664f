// The guild, and the events of the evening: banquet, world boss, peak contest.
import { coffersRow, membership } from '#server/features/junto/records';
import { bounties } from '#server/features/junto/bounties';
import { guildOf } from '#server/base/guilds';
import { heroesOf } from '#server/base/heroes';
import { LIMITED_EVENT } from '#server/base/limitedEvents';
import { SECOND } from '#server/core/calendar';
import { tables } from '#server/core/Tables';
import { redPackets } from '#server/features/junto/redPackets';
import { turns } from '#server/features/worldboss/session';
import { type HeroTraits, meetsNeeds } from '#src/game/features/junto/bountyNeeds';
import { ALL_GUILDS, mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { mpeakConst } from '#src/game/features/peak/PeakConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Regular } from '../Regular';

/**
 * Plays the guild's share of the day and then the evening by the clock. livesInGuild joins a guild
 * if need be, donates, handles red packets and sends heroes out on bounties. playEvents runs
 * through banquet, boss and contest in the order of their hours, blocking until each begins, so
 * the calls can't be swapped. Both act through requests on the Regular and read the player's state
 * back between them, and most requests are wrapped in attempt so that a refusal leaves the rest of
 * the routine going.
 */
const { PERSONAL, GANG } = mjuntoConst.OFFER_REWARD_TYPE;
const BANQUET = { UNTIL: '20:00', PERIOD: 60 };
const BOSS = { FROM: '20:30', UNTIL: '21:00' };
const FIRST_GROUP = 1;
/**
 * The waits are in seconds: 12 * 60 is twelve minutes a stage, so five stages take about an hour.
 */
const PEAK = { FROM: '21:31', STAGES: 5, STAGE: 12 * 60 };

export function livesInGuild(regular: Regular): void {
  const { player } = regular;
  if (!guildOf(player)) regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_JOIN, { gangIds: [ALL_GUILDS] }));
  // Looked up again, since the request to join may have been refused and there is still no guild
  // then.
  const guild = guildOf(player);
  if (guild) {
    // Donations left before Num1 is reached: with Num1 at 3 and one already made, two are asked
    // for.
    const free = coffersRow(player.game, guild).Num1 - membership.of(player).donateNum1;
    regular.repeat(() => regular.ask(PacketID.WS_MSG_JUNTO_DONATE), free);
    // Walks a copy, because drawing or posting may change the collection. Packets of the own guild
    // are drawn from; others that belong to the player are posted.
    for (const { redId, ownerId, guildId } of [...redPackets.of(player.game).all])
      if (guildId === guild.id) regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_DRAWREDPACKET, { redId }));
      else if (ownerId === player.id)
        regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_POSTPACKET, { redId, num: 6 }));
  }
  takeBounties(regular);
}

/**
 * Rewards are collected before new tasks are given out, so heroes whose trips are over may be free
 * again for the parties below.
 */
function takeBounties(regular: Regular): void {
  const { player } = regular;
  if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_OFFER_REWARD_INFO))) return;
  for (const taskType of [PERSONAL, GANG])
    regular.attempt(() => regular.ask(PacketID.WS_MSG_OFFER_REWARD_GET_REWARD, { taskType, taskUId: '' }));
  regular.attempt(() => regular.ask(PacketID.WS_MSG_OFFER_REWARD_LEVEL));
  for (const { taskUId, taskId, trip } of [...bounties.of(player).tasks]) {
    const row = tables.row('task_info', 'TaskID', taskId);
    if (trip || row.NeedAssist) continue;
    // Worked out anew for each task, since the party sent on the task before is no longer free.
    const away = new Set(bounties.of(player).tasks.flatMap(task => task.trip?.roleUIds ?? []));
    const free = heroesOf(player).filter(({ roleUId }) => !away.has(roleUId));
    const traits = new Map<string, HeroTraits>(
      free.map(({ roleUId, roleId, breakLv }) => {
        const { RoleLocation, FactionID } = tables.row('role', 'RoleID', roleId);
        return [roleUId, { location: RoleLocation, faction: FactionID, breakLv }];
      }),
    );
    const party = partyFor(row.RoleNUM, [...traits.keys()], ids =>
      meetsNeeds(
        row,
        ids.map(id => traits.get(id)!),
      ),
    );
    if (!party) continue;
    const asked = { taskType: row.TaskType, taskUId, roleUIds: party, helpRoleUIds: [] };
    regular.attempt(() => regular.ask(PacketID.WS_MSG_OFFER_REWARD_TASK, asked));
  }
}

/**
 * Tries the combinations depth first and returns the first that fits, or null. For a size of 2 out
 * of a, b and c it tests ab, ac and bc; slicing after i keeps a hero from being taken twice and a
 * pair from coming back in another order.
 */
function partyFor(
  size: number,
  from: string[],
  fits: (ids: string[]) => boolean,
  chosen: string[] = [],
): string[] | null {
  if (chosen.length === size) return fits(chosen) ? chosen : null;
  for (let i = 0; i < from.length; i++) {
    const party = partyFor(size, from.slice(i + 1), fits, [...chosen, from[i]!]);
    if (party) return party;
  }
  return null;
}

export function playEvents(regular: Regular): void {
  dine(regular);
  regular.attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_LIMIT_SIGN, { actId: LIMITED_EVENT.WORLD_BOSS }));
  regular.waitUntil(BOSS.FROM);
  hurtBoss(regular);
  regular.waitUntil(PEAK.FROM);
  cheer(regular);
}

function dine(regular: Regular): void {
  if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_GO_DINNER))) return;
  while (regular.isBefore(BANQUET.UNTIL)) {
    regular.wait(BANQUET.PERIOD);
    regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_DINNER_BANGGONG));
    // Takes the latest box message received, or no boxes if none has come yet, and opens up to
    // three of them.
    const boxes = regular.got(PacketID.WS_MSG_JUNTO_LAUNCH_BOX).at(-1)?.boxList ?? [];
    for (const { id: boxId } of boxes.slice(0, 3))
      regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_OPENBOX_BOX, { boxId: boxId! }));
  }
  regular.attempt(() => regular.ask(PacketID.WS_MSG_JUNTO_LEAVE_DINNER));
}

function hurtBoss(regular: Regular): void {
  while (regular.isBefore(BOSS.UNTIL) && regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_BOSS_FIGHT))) {
    regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_BOSS_BOX_REWARD));
    // Sleeps until the next fight is allowed. The floor of one second keeps the wait positive when
    // that time has already passed.
    regular.wait(Math.max(1, (turns.of(regular.player).nextFightTime - regular.now) / SECOND));
  }
}

/** For nothing, for the favourites of the first group: the server finds the odds by trial fights, which take their time. */
function cheer(regular: Regular): void {
  for (let scheduleId = 1; scheduleId <= PEAK.STAGES; scheduleId++) {
    // The attempt covers the whole stage, so a failure in one still leaves the wait below and the
    // stages after it.
    regular.attempt(() => {
      regular.ask(PacketID.WS_MSG_PEAK_COMPETITION, { groupId: FIRST_GROUP, scheduleId });
      // The battles are read from the received messages and not from the request's own result, so
      // a second is left for them to come in.
      regular.wait(1);
      const { battleInfos = [] } = regular.got(PacketID.WS_MSG_PEAK_COMPETITION).at(-1)!;
      for (const { battleId = '', attacking, defending } of battleInfos) {
        if (!defending) continue;
        const { ATK, DEF } = mpeakConst.BETS_TYPE;
        // The side with the lower cheerRate is the favourite: 1.4 against 2.1 cheers for the
        // attacker, and so does a tie.
        const orientation = attacking!.cheerRate! <= defending.cheerRate! ? ATK : DEF;
        const bet = { groupId: FIRST_GROUP, scheduleId, battleId, orientation, placeBet: 0 };
        regular.attempt(() => regular.ask(PacketID.WS_MSG_PEAK_CHEER, bet));
      }
    });
    regular.wait(PEAK.STAGE);
  }
}
