/*
 * Builds the gallery's pictures of the guild screens. An `arrange` changes the guild a player
 * belongs to, either by joining or leaving or by writing to the record that `record` fetches, and
 * the entry then taps or opens its way to the screen. `toMap` is the shared way past the notice,
 * and the target lists below it are beginnings that several entries extend. Where tapping is not
 * wanted, a request is sent straight through `mjuntoProto`.
 */
import { setLevel, setRoadNode } from '#server/base/character';
import { allGuilds, guildOf, joinGuild, leaveGuild, setPost } from '#server/base/guilds';
import type { Player } from '#server/core/Player';
import { membership, recordOf } from '#server/features/junto/records';
import { redPackets } from '#server/features/junto/redPackets';
import { mmodule } from '#src/framework';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import type { ServedGame } from '#test/ServedGame';
import { HOUR, picture } from '../GalleryEntry';

/**
 * Joins the sixth guild in the list, so at least six must exist.
 */
const asMember = (player: Player) => joinGuild(player, allGuilds(player.game)[5]!);
/**
 * Works only while the player is in a guild; an `arrange` that joins one has to do so before it
 * asks for the record.
 */
const record = (player: Player) => recordOf(player.game, guildOf(player)!);

/** Past the notice, which opens by itself. */
async function toMap(game: ServedGame): Promise<void> {
  await game.open('JuntoMainModule');
  // The notice must be awaited before it is hidden: hiding it earlier would leave it to open over
  // the map afterwards.
  await game.shown('JuntoAnnounCementModule');
  mmodule.hideModule('JuntoAnnounCementModule');
  await game.run(0.5);
}

const MENU = ['JuntoJuyiModule', '帮务'];
const MANAGE = ['JuntoJuyiModule', 'JuntoJuyiModule.m_listMember.3.m_btnManager'];
const DETAIL = ['JuntoListModule', 'JuntoListModule.m_listJunTo.0'];
/**
 * `packet(2)` gives the hall and then `JuntoHallModule.m_list.2`, so the index picks the packet by
 * its place in the list.
 */
const packet = (index: number) => ['JuntoHallModule', `JuntoHallModule.m_list.${index}`];

/**
 * `void` turns an assignment or a `delete` into a callback without a result. Building levels are
 * set in the record: 8 stands for the last level, and a deleted entry for a building not yet
 * there.
 */
export const entries = [
  picture('JuntoMainModule', { play: toMap }),
  picture('JuntoMainModule young guild', {
    as: 'newcomer',
    // Gives the newcomer road progress and level first, then the guild; the 7.2 hours pass after
    // that.
    arrange(player) {
      setRoadNode(player, 16);
      setLevel(player, 17);
      asMember(player);
    },
    later: 7.2 * HOUR,
    play: toMap,
    tall: true,
  }),
  ...[
    ['left', 100, 700],
    ['right', 700, 100],
  ].map(([side, from, to]) =>
    picture(`JuntoMainModule ${side}`, {
      async play(game) {
        await toMap(game);
        // The side named is the one uncovered: for 'left' the finger goes from x 100 to 700, which
        // pulls the map to the right. `Number` is needed because the rows mix text and numbers, so
        // their items are typed as either.
        await game.drag({ x: Number(from), y: 240 }, { x: Number(to), y: 240 });
      },
    }),
  ),
  picture('JuntoListModule', {
    arrange: leaveGuild,
    // The request to join 1002 goes out with the list already open, so the list is pictured with
    // an application made.
    async play(game) {
      await game.open('JuntoListModule');
      mjuntoProto.joinReq(1002);
    },
  }),
  picture('JuntoListModule nothing found', {
    arrange: leaveGuild,
    tall: true,
    async play(game) {
      await game.open('JuntoListModule');
      game.type('JuntoListModule.m_inputName', '天下第一');
      await game.tap('查找');
    },
  }),
  picture('JuntoCreateModule', { arrange: leaveGuild, steps: ['JuntoListModule', '创建帮派'] }),
  picture('JuntoIconSelectModule', { steps: [...MENU, '帮派设置', '换徽'] }),
  picture('JuntoDetailModule', { arrange: leaveGuild, steps: DETAIL }),
  picture('JuntoMemberListModule', { arrange: leaveGuild, steps: [...DETAIL, '看看成员'] }),
  picture('JuntoBeInviteModule', { arrange: leaveGuild, steps: ['JuntoListModule', 'JuntoListModule.m_btnBeInvite'] }),
  picture('JuntoJuyiModule'),
  picture('JuntoJuyiModule last level', { arrange: player => void (record(player).buildings[0] = 8) }),
  picture('JuntoJuyiModule menu', { steps: MENU, tall: true }),
  picture('JuntoJuyiModule member', { arrange: asMember, steps: MENU }),
  picture('JuntoMemberManagerModule', { steps: MANAGE, tall: true }),
  picture('JuntoMemberManagerModule elder', {
    // Hands post 1 to the first member and only then gives the player 3, so the player looks at
    // the members as an elder and not as the head.
    arrange(player) {
      const guild = guildOf(player)!;
      setPost(guild, guild.memberIds[0]!, 1);
      setPost(guild, player.id, 3);
    },
    steps: ['JuntoJuyiModule', 'JuntoJuyiModule.m_listMember.5.m_btnManager'],
  }),
  picture('JuntoDriveOutMemModule', { steps: [...MANAGE, '请出帮派'] }),
  picture('JuntoQuitModule', { steps: [...MENU, '退出帮派'] }),
  picture('JuntoReqListModule', { steps: [...MENU, '入帮申请'] }),
  picture('JuntoReqListModule empty', { steps: [...MENU, '入帮申请', '全部谢绝'] }),
  picture('JuntoInviteModule', { steps: [...MENU, '邀请新人'] }),
  picture('JuntoInviteModule invited', {
    steps: [...MENU, '邀请新人', 'JuntoInviteModule.m_listPlayer.1.m_btnInvite'],
    wait: 3,
  }),
  picture('JuntoSetModule', { steps: [...MENU, '帮派设置'] }),
  picture('JuntoAnnounCementModule', { steps: ['JuntoMainModule'] }),
  picture('JuntoAnnounCementModule member', {
    // Joining comes first, since `record` reads the guild the player is in. The notice is 6
    // characters times 17, which is 102, cut to exactly 100; the declaration is 6 times 5, which
    // is 30.
    arrange(player) {
      asMember(player);
      Object.assign(record(player), {
        notice: '碗一定要洗。'.repeat(17).slice(0, 100),
        declare: '有事喊一声。'.repeat(5),
      });
    },
    steps: ['JuntoMainModule'],
  }),
  picture('JuntoLogModule'),
  picture('JuntoBuildUpModule'),
  picture('JuntoBuildUpModule locked', {
    // The building removed and the `buildId` opened must be the same one, or the screen would show
    // a building that stands.
    arrange: player => void delete record(player).buildings[2],
    data: { buildId: 2 },
  }),
  picture('JuntoBuildUpModule last level', {
    arrange: player => void (record(player).buildings[4] = 8),
    data: { buildId: 4 },
    tall: true,
  }),
  picture('JuntoBuildUpSuccessModule', { steps: ['JuntoBuildUpModule', '升级'], wait: 2 }),
  picture('JuntoBuildUpSuccessModule unlocked', {
    // With building 1 gone, the steps can pick it and start the work, which leads to the success
    // screen for a new building.
    arrange: player => void delete record(player).buildings[1],
    steps: ['JuntoBuildUpModule', '库房', '动工'],
    wait: 2,
  }),
  picture('JuntoBuildUpSuccessModule last level', {
    // The level in the record and the one in `data` agree, so that the screen and the server tell
    // the same story.
    arrange: player => void (record(player).buildings[4] = 8),
    data: { type: 'levelup', buildingId: 4, level: 8 },
    tall: true,
    wait: 2,
  }),
  picture('JuntoDonateModule'),
  picture('JuntoDonateModule done', {
    // Merges the two counters into the record and leaves its other fields as they are.
    arrange: player => void Object.assign(membership.of(player), { donateNum1: 3, donateNum2: 2 }),
    tall: true,
  }),
  picture('GangStoreHelpModule', { data: { ShopType: 301 } }),
  picture('JuntoAlertModule', {
    data: { msg: '添一坛酒，每分钟多得10点帮贡。', isItmeBool: true, itmeid: '3010002', itmeNum: 50 },
  }),
  picture('JuntoHallModule'),
  picture('JuntoHallModule mine', { data: { isMy: true }, tall: true }),
  picture('JuntoHallModule empty', { arrange: player => void (redPackets.of(player.game).all = []) }),
  picture('JuntoGrabRedModule', { steps: packet(0) }),
  picture('JuntoRedPacketModule', { steps: packet(2) }),
  picture('JuntoRedPacketModule too late', { steps: packet(1) }),
  picture('JuntoHandPacketModule', { steps: ['JuntoHallModule', '我的红包', 'JuntoHallModule.m_list.0'] }),
  picture('JuntoHandPacketModule paid', {
    // No tap opens the packets' screen here: the request does, and the tap after it already aims
    // at that screen's list.
    async play(game) {
      await game.open('JuntoHallModule');
      mjuntoProto.toFitRedPacketReq();
      await game.tap('JuntoHandPacketModule.m_list.1');
    },
  }),
];
