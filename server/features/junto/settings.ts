// What a guild says about itself: settings, notice, declaration, shout, summary and log.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ChatChannel } from '#src/game/features/chat/ChatConst';
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { PacketID } from '#src/game/net/PacketID';
import { cardOf } from '../../base/cards';
import { announce } from '../../base/chat';
import { allGuilds, type Guild, membersOf } from '../../base/guilds';
import { writtenText } from '../../base/written';
import { MINUTE } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { nameFault, plainName } from '../../core/names';
import type { Player } from '../../core/Player';
import { progressOf } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { baseInfo, guildPower } from './messages';
import { LOG, membership, ownGuild, pushToGuild, recordOf, writeLog } from './records';

/**
 * A code that `refuse` turns down ends the request there: the calls after `??` and in the middle
 * of handlers count on it not returning.
 */
const { AUTH, JUNTO_JOIN_CHECK, TEXT_TYPE } = mjuntoConst;
/**
 * The settings that a request is compared on, key by key, with its own `former` values.
 */
const SETTINGS = ['name', 'badge', 'examine', 'fightNeed', 'newPlayerNotice'] as const;
const SHOUT_LINE = 2001;
const SHOUT_MINUTES = 5;

/** The name as it is kept. */
export function checkName(game: GameServer, wanted: string, shortest: number, longest: number, own?: Guild): string {
  // The limits apply to what `plainName` leaves, not to what was typed. Both ends are allowed:
  // with 2 and 6, names of length 2 and 6 pass, and 1 or 7 is refused.
  const name = plainName(wanted);
  if (name.length < shortest || name.length > longest) refuse(`帮派名要${shortest}到${longest}个字`);
  // The guild's own name stays off the list of names in use, so a wish that `plainName` turns back
  // into the present name is not held against itself.
  const fault = nameFault(
    name,
    allGuilds(game)
      .filter(guild => guild !== own)
      .map(guild => guild.name),
  );
  return fault ? refuse(fault) : name;
}

/** A player without a guild may choose among the badges of level 1. */
export function checkBadge(player: Player, badge: number): void {
  const row = tables.find('club_badge', 'Id', badge) ?? refuse('没有这个帮徽');
  // A badge without a `TargetTypeID` is open to everyone. Otherwise progress counts as at least 1,
  // so a player with progress 0 may take a badge with `ProgressParam` 1 but not one with 2.
  if (row.TargetTypeID && Math.max(1, progressOf(player, row.TargetTypeID)) < row.ProgressParam)
    refuse('这个帮徽还没解锁');
}

/** Refuses an id that is no welcome text. */
export function welcomeText(textId: number): string {
  const row = tables.find('club_text', 'TextId', textId);
  return row?.Type === TEXT_TYPE.WELCOME ? row.Text : refuse('没有这句迎新的话');
}

export const feature: Feature = {
  answers: {
    // All checks come before the first write, so a refused request leaves guild and record as they
    // were.
    [PacketID.WS_MSG_JUNTO_SET]: (player, asked) => {
      const { game } = player;
      const guild = ownGuild(player, AUTH.CHANGE_SET);
      // A request names all settings. Those that the player has not changed stay as others may have set them meanwhile.
      const present = baseInfo(game, guild);
      // Suppose `former` and the request both say fightNeed 100 while another member has set 500:
      // the 500 is copied into the request and survives. Without `former`, only settings missing
      // from the request are filled in. The values must be read from `asked` after this loop, as
      // it changes that object.
      for (const key of SETTINGS) if (asked[key] === asked.former?.[key]) Object.assign(asked, { [key]: present[key] });
      const { name: wanted, badge, examine, fightNeed, newPlayerNotice } = asked;
      const isRenamed = wanted !== guild.name;
      let name = wanted;
      if (isRenamed) {
        // A new name needs a second right on top of the one for settings. It is asked for only
        // when the name differs, so others can still change the rest.
        ownGuild(player, AUTH.CHANGE_NAME);
        const [shortest, longest] = tables.global(GLOBAL_ID.JUNTO_NAME_LIMIT);
        name = checkName(game, wanted, Number(shortest), Number(longest), guild);
      }
      // An unchanged badge is not tested again. A player whose own progress would not unlock it
      // can therefore still save other settings.
      if (badge !== guild.badge) checkBadge(player, badge);
      if (examine !== JUNTO_JOIN_CHECK.NO && examine !== JUNTO_JOIN_CHECK.YES) refuse('没有这种入帮方式');
      // This turns away fractions, NaN and numbers too large to be exact, as well as negative
      // ones. Zero is allowed.
      if (!Number.isSafeInteger(fightNeed) || fightNeed < 0) refuse('战力要求写得不对');
      // Called only for its refusal; the text it returns is not needed here.
      welcomeText(newPlayerNotice);
      // Name and badge are kept on the guild itself, the other three settings on its record, so a
      // save has to write to both.
      Object.assign(guild, { name, badge });
      Object.assign(recordOf(game, guild), { examine, fightNeed, newPlayerNotice });
      if (isRenamed) writeLog(game, guild, LOG.RENAMED, name);
      // `baseInfo` is built again after the writes, since `present` still holds the old values.
      pushToGuild(game, guild, PacketID.WS_MSG_JUNTO_SET, { playerId: player.id, baseInfo: baseInfo(game, guild) });
    },

    [PacketID.WS_MSG_JUNTO_UPDATE_NOTICE]: (player, asked) => {
      const { game } = player;
      const guild = ownGuild(player, AUTH.CHANGE_NOTICE);
      const notice = writtenText(asked.notice, GLOBAL_ID.JUNTO_NOTICE_LIMIT);
      const record = recordOf(game, guild);
      // The comparison has to come before the record is overwritten. The same text sent twice is
      // logged once but pushed both times.
      if (notice !== record.notice) writeLog(game, guild, LOG.NOTICE, player.name);
      record.notice = notice;
      pushToGuild(game, guild, PacketID.WS_MSG_JUNTO_UPDATE_NOTICE, { notice, playerId: player.id });
    },
    [PacketID.WS_MSG_JUNTO_UPDATE_DECLARE]: (player, asked) => {
      const guild = ownGuild(player, AUTH.CHANGE_DECLARE);
      const declare = writtenText(asked.declare, GLOBAL_ID.JUNTO_DECLARE_LIMIT);
      recordOf(player.game, guild).declare = declare;
      pushToGuild(player.game, guild, PacketID.WS_MSG_JUNTO_UPDATE_DECLARE, { declare, playerId: player.id });
    },

    [PacketID.WS_MSG_JUNTO_SHOUTING]: player => {
      const { game } = player;
      const guild = ownGuild(player, AUTH.SHOUT);
      const record = recordOf(game, guild);
      // The wait belongs to the guild's record, not to the player, so one member's shout holds
      // back the others too. After a shout at minute 10, minute 14 is refused and minute 15 is
      // allowed.
      if (game.clock.now() < record.lastShout + SHOUT_MINUTES * MINUTE) refuse('刚喊过，先润润嗓子');
      record.lastShout = game.clock.now();
      announce(game, SHOUT_LINE, {
        values: [guild.name, record.declare],
        link: [guild.id],
        channel: ChatChannel.Local,
      });
      player.toast('喊出去了，半条街都听见了');
      player.push(PacketID.WS_MSG_JUNTO_SHOUTING, null);
    },

    [PacketID.WS_MSG_JUNTO_NOTICE_INFO]: player => {
      const { game } = player;
      const guild = ownGuild(player);
      const { gains, bountiesYesterday } = recordOf(game, guild);
      const given = (member: Player) => membership.of(member).contribute;
      // The asking player belongs to this guild, so there is a first member to take. Equal
      // contributions keep the order of the list, as the sort is stable.
      const first = membersOf(game, guild).sort((a, b) => given(b) - given(a))[0]!;
      const { personal, title, camp } = cardOf(first);
      // The rank below is one more than the number of guilds with strictly greater power, so
      // equals share a rank: powers 900, 700, 700 and 500 rank 1, 2, 2 and 4.
      const power = guildPower(game, guild);
      return {
        lastMainExp: gains[1] ?? 0,
        lastOfferTotal: bountiesYesterday,
        fightRank: 1 + allGuilds(game).filter(other => guildPower(game, other) > power).length,
        firPId: first.id,
        firPName: first.name,
        firContribute: given(first),
        firPersonal: personal,
        title,
        camp,
      };
    },
    // No right is named here, unlike in the handlers that change something.
    [PacketID.WS_MSG_JUNTO_LOG_INFO]: player => ({ logs: recordOf(player.game, ownGuild(player)).log }),
  },
};
