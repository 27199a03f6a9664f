/*
 * Follows share links from the chat to the screens that they open, and checks that malformed ones
 * open none. Each test plays a game as the same veteran, passes link data to ChatLogic or opens
 * the hero's screen directly, and then reads the texts, opening data, toasts and requests that the
 * game recorded.
 */
import { expect, test } from 'vitest';
import { tables } from '#server/core/Tables';
import { marray, mmodule } from '#src/framework';
import type { KnightEquipGridItemGui, KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { UiComponent } from '#src/uikit';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ChatChannel, ShareMsgType } from '#src/game/features/chat/ChatConst';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { PlayedGame } from '#test/playedGame';
import { sharedHero, suitPiece } from '#test/samples/sharedHero';
import { ShareLogic } from './ShareLogic';

const { Item, Knight, Recruit, JoinJunto, BigRedPack, Skill, UserInfo } = ShareMsgType;
const HERO = 'ShareKnightModule';
const JADES = `${HERO}.m_compSoulJade.0`;
const GRIDS = `${HERO}.m_compSkillTree.0.m_skillCtx.m_moveComp.m_gridCtx`;

/**
 * Runs the game on after the tap, so that the screen is there before the test reads it.
 */
async function follow(game: PlayedGame, data: unknown, type: number): Promise<void> {
  ChatLogic.instance.showDetail(data, type);
  await game.run(1);
}

test('a shared draw opens with its ten heroes and its luck', async () => {
  const game = await PlayedGame.as('veteran');
  const heroes = tables.rows('role').slice(0, 10);
  const roleList = heroes.map(({ RoleID }) => ({ roleId: RoleID }));
  // The link is written by the sender's code and read back below from its bytes, so both ends have
  // to agree on the format.
  const { msg, shareInfoList } = ShareLogic.instance.shareRecruit(1001, { oValue: 88, roleList }, ChatChannel.Local);
  const [link] = shareInfoList;
  const json = marray.uint8ToStr(link!.data);
  expect(msg).toContain('88');
  // The link starts right after the message text, and its length 5 is that of the label 看看来了谁.
  expect(link).toMatchObject({ startIdx: msg.length, len: 5, type: 1002 });
  expect(json).toMatch(/^\{"str":"看看来了谁","oValue":88,"cfgId":\[/);

  await follow(game, JSON.parse(json), link!.type);
  // The list is exact and in order, so an extra text fails the test as much as a missing hero
  // does.
  expect(game.texts('ShareRecruitResultModule')).toEqual([
    '有客到',
    '手气88，今天适合出门',
    ...heroes.map(row => row.RoleName),
  ]);
  // The last card proves that a tap maps to the same index as the drawing.
  await game.tap('ShareRecruitResultModule.m_ten9');
  expect(game.data.RecruitRoleModule).toMatchObject({ roleId: heroes[9]!.RoleID, preview: true });
});

test('an item link opens the view of its kind', async () => {
  const game = await PlayedGame.as('veteran');
  const box = tables.rows('item').find(row => row.ItemType === ITEM_TYPE.RANDOM_TREASURE_BOX)!;
  for (const [cfgId, screen] of [
    [box.ItemID, 'BagBoxDetailModule'],
    [suitPiece().EquipID, 'BagEquipModule'],
    [ITEM_ID.XIAKE_POST, 'SharePropModule'],
  ] as const) {
    // One payload serves all three kinds. The markup in `lv` is not a number and becomes 0, `star`
    // 2 becomes the text '2', and `closeCallback` is a key that the opener never reads and so must
    // not reach a screen.
    await follow(game, { cfgId, lv: '<img src=x>', star: 2, closeCallback: 1 }, Item);
    expect(game.screens).toContain(screen);
    if (screen === 'SharePropModule') expect(game.texts(screen)).toContain('数量：1');
    await game.arrive();
  }
  expect(game.data.BagEquipModule).toMatchObject({ extData: { slv: '0', star: '2' } });
});

test('a broken or forged link opens nothing and asks the server for nothing', async () => {
  const game = await PlayedGame.as('veteran');
  const hero = sharedHero(game.player);
  const { roleId } = hero.roleInfo;
  // Each entry breaks one check. Id 7 has no row, `__proto__` would find an inherited property if
  // it were used as a key, and silver is an item but not equipment. Eleven heroes are one more
  // than the cards, and a guild id of 0 or a list counts as none. Skill has no opener and ends in
  // the toast, while UserInfo returns without one.
  const links: [unknown, number][] = [
    ...[null, 'x', {}, [], { cfgId: 7 }, { cfgId: '__proto__' }].map((data): [unknown, number] => [data, Item]),
    [{}, Knight],
    [{ ...hero, roleInfo: { ...hero.roleInfo, roleId: 7 } }, Knight],
    [{ ...hero, roleInfo: { ...hero.roleInfo, breakLv: 7777 } }, Knight],
    [{ ...hero, equipInfo: { equipList: [{ equipId: ITEM_ID.SILVER }] } }, Knight],
    [{ cfgId: roleId, oValue: 1 }, Recruit],
    [{ cfgId: [roleId, 7], oValue: 1 }, Recruit],
    [{ cfgId: Array(11).fill(roleId), oValue: 1 }, Recruit],
    [{ cfgId: [roleId], oValue: '<on click="x">1</on>' }, Recruit],
    [{ gid: 0 }, JoinJunto],
    [{ gid: [1, 2] }, JoinJunto],
    [{ data: {} }, BigRedPack],
    [{ cfgId: ITEM_ID.SILVER }, Skill],
    [{}, UserInfo],
  ];
  for (const link of links) ChatLogic.instance.showDetail(...link);
  await game.run(0.5);
  // The set drops repeats, so this says that no screen but the toast was asked for, not how often
  // it came.
  expect([...new Set(game.wanted)]).toEqual(['ToastModule']);
  expect([...new Set(game.toasts)]).toEqual(['无效的分享数据类型!']);
  expect(game.sent).toEqual([]);
});

test("another player's hero can be looked through, page by page", async () => {
  const game = await PlayedGame.as('veteran');
  const hero = sharedHero(game.player);
  await follow(game, hero, Knight);
  expect(game.texts(`${HERO}.m_playerInfo`)).toContain(hero.playerInfo.playerName);
  // Slots 1 and 2 wear a piece, slot 3 is empty and slot 6 is still locked.
  expect(
    [1, 2, 3, 6].map(slot => game.find<KnightEquipGridItemGui>(`${HERO}.m_equip${slot}`).m_emptyState.selectedPage),
  ).toEqual(['no', 'no', 'yes', 'lock']);
  expect(game.find<KnightDetailUIGui>(HERO).m_emptyResoState.selectedPage).toBe('yes');

  const heights: number[] = [];
  // Opens the same piece twice, because a layout that adds to its height with each drawing would
  // only show it the second time.
  for (let round = 0; round < 2; round++) {
    await game.tap(`${HERO}.m_equip1`);
    expect(game.texts('ShareEquipModule')).toContain(suitPiece().EquipName);
    heights.push(game.find('ShareEquipModule.m_bg').height);
    mmodule.hideModule('ShareEquipModule');
  }
  expect(heights[1]).toBe(heights[0]);

  await game.tap('玲珑');
  expect(game.texts(`${JADES}.m_lblSlotName`)).toEqual(['金3级']);
  await game.tap(`${JADES}.m_SoulJadeItem3`);
  expect(game.find(`${JADES}.m_lblSlotTip`).visible).toBe(true);

  await game.tap('武学');
  const states = game
    .find<UiComponent>(GRIDS)
    .children.map((_, i) => game.find(`${GRIDS}.${i}.m_item.m_lblState`).text);
  // One text for each grid in order: two learned skills without a note, two that are locked and
  // one that is not learned.
  expect(states).toEqual(['', '', '(未解锁)', '(未解锁)', '(未习得)']);
  await game.tap(`${GRIDS}.4`);
  // The grid at index 4 is the one not learned, so both levels fall back to 1.
  expect(game.data.ShareSkillModule).toMatchObject({ info: { lv: 1, breakLv: 1 } });
  expect(game.texts('ShareSkillModule')).toContain('附加减速5%，持续1回合');
  // Looking through a hero must not send a request.
  expect(game.sent).toEqual([]);
});

test('a young hero keeps the later pages locked, also after a grown one was shown on them', async () => {
  const game = await PlayedGame.as('veteran');
  const grown = sharedHero(game.player);
  // Only the level, the break history and the name differ from the grown hero. The new name shows
  // that the second hero was really drawn.
  const young = {
    ...grown,
    roleInfo: { ...grown.roleInfo, level: 1, historyBreakLv: 0 },
    playerInfo: { ...grown.playerInfo, playerName: '唐小满' },
  };
  // A function, because the page has to be read again after each step.
  const page = () => game.find<KnightDetailUIGui>(HERO).m_roleState.selectedPage;
  await game.open(HERO, { info: grown, showPage: 'skill' });
  expect(page()).toBe('skill');
  // The screen is still on the skill page of the grown hero. The locked page must be refused with
  // a toast and the page must go back to 'knight', not stay where it was.
  await game.open(HERO, { info: young, showPage: 'soulJade' });
  expect([page(), ...game.toasts]).toEqual(['knight', '侠客20级解锁！']);
  await game.tap('武学');
  expect([page(), game.texts(`${HERO}.m_playerInfo`).at(-1)]).toEqual(['knight', '唐小满']);
});
