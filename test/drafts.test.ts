/*
 * Plays a simulated game to check that unsaved work outlives the screen it was made on. A test
 * opens a screen, changes it by taps or typing, leaves by Escape or a dropped connection, then
 * opens it again and compares. Line-ups are compared through the texts on their cards, typed words
 * through the input's text. Checks on sent packets and on the stored 'Drafts' show that the work
 * came back without having been submitted.
 */
import { expect, test } from 'vitest';
import { engine } from '#src/engine';
import { PacketID } from '#src/game/net/PacketID';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { keptJson } from '#src/game/player/keptJson';
import type { UiInput } from '#src/uikit';
import { PlayedGame } from './playedGame';

type Opening = [string, Record<string, unknown>?];

const { ARENA_DEFEND } = mcommonConst.FORMATION_FID;

const HERO = { configId: 1020101, title: '迟钟', functionId: 6 };
/**
 * Gives one string for each of the seven places, empty where a card shows no text. Comparing two
 * results therefore checks the position of the heroes as well as who was chosen.
 */
const cards = (game: PlayedGame, editor: string) =>
  [1, 2, 3, 4, 5, 6, 7].map(n => game.texts(`${editor}.m_m_card${n}_3`).join(' '));

/**
 * Any value of `how` other than 'a lost line' presses Escape. The game runs on a little at the
 * end, so that callers look at the screens after the change.
 */
async function leave(game: PlayedGame, how: string): Promise<void> {
  if (how === 'a lost line') {
    await game.reconnect();
    await game.arrive();
  } else engine.input.emit('keydown', 'Escape');
  await game.run(1);
}

test.each<[string, Opening]>([
  ['escape', ['FormationFSRoleModule', { fid: ARENA_DEFEND }]],
  ['a lost line', ['FormationFSRoleModule', { fid: ARENA_DEFEND }]],
  ['escape', ['KnightFSRoleModule', { fid: 1 }]],
  ['a lost line', ['KnightFSRoleModule', { fid: 1 }]],
])('after %s a line-up is as the player left it, though nothing was saved: %o', async (how, [editor, data]) => {
  const game = await PlayedGame.as('veteran');
  await game.open(editor, data);
  await game.tap(`${editor}.m_btnDown`);
  await game.tap(`${editor}.m_compHead.m_listHead.2`);
  await game.tap(`${editor}.m_compHead.m_listHead.4`);
  const made = cards(game, editor);
  // Two heads were tapped and exactly two places are filled. Without this check, two empty
  // line-ups would compare as equal below and prove nothing.
  expect(made.filter(text => text)).toHaveLength(2);
  await leave(game, how);
  expect(game.screens).not.toContain(editor);
  if (how === 'escape') expect(game.toasts.at(-1)).toContain('还没保存');
  // No line-up was sent, so what shows on reopening cannot come from a save by this player.
  expect(game.timesSent(PacketID.WS_MSG_FACTION_INFO_UPDATE)).toBe(0);
  await game.open(editor, data);
  expect(cards(game, editor)).toEqual(made);
});

test.each<[Opening, string]>([
  [['FormationFSRoleModule', { fid: ARENA_DEFEND }], 'm_btnDown'],
  [['KnightFSRoleModule', { fid: 1 }], 'm_btnDown'],
  [['JuntoSetModule'], 'm_btnHRight'],
])(
  'what was changed is kept before the browser may end a page in the background: %o',
  async ([screen, data], button) => {
    const game = await PlayedGame.as('veteran');
    await game.open(screen, data);
    await game.tap(`${screen}.${button}`);
    engine.input.emit('hide');
    // Read while the screen is still open: the draft has to be stored on 'hide' already, not only
    // on closing.
    const kept = keptJson('Drafts');
    expect(kept).toBeTruthy();
    engine.input.emit('show');
    await leave(game, 'escape');
    // Coming back and leaving properly must not alter or drop what 'hide' had stored.
    expect(keptJson('Drafts')).toEqual(kept);
  },
);

test.each<[string, Opening, string, string]>([
  ['escape', ['DisscussPublishModule', HERO], 'm_inputName', '这刀'],
  ['a lost line', ['DisscussPublishModule', HERO], 'm_inputName', '这刀'],
  ['escape', ['EditSignModule'], 'm_imputSign', '今日不'],
  ['a lost line', ['EditSignModule'], 'm_imputSign', '今日不'],
  ['escape', ['JuntoSetModule'], 'm_inputFight', '4321'],
  ['escape', ['JuntoAnnounCementModule'], 'm_GamguiText', '今晚吃'],
])(
  'after %s what was typed is there again, and nobody else has read it: %o',
  async (how, [screen, data], field, text) => {
    const game = await PlayedGame.as('veteran');
    await game.open(screen, data);
    // Looked up at each call, because the screen is closed and opened again before the last check.
    const input = () => game.find<UiInput>(`${screen}.${field}`);
    input().focus();
    input().edit(text);
    // Empties the log, so that the check after leaving does not count packets from opening or
    // typing.
    game.sent.length = 0;
    await leave(game, how);
    expect(game.screens).not.toContain(screen);
    if (how === 'escape') expect(game.sent).toEqual([]);
    await game.open(screen, data);
    expect(input().text).toBe(text);
  },
);

test('a comment that is refused stays, and one that is taken leaves the field free', async () => {
  const game = await PlayedGame.as('veteran');
  const send = async (text: string) => {
    await game.open('DisscussPublishModule', HERO);
    game.type('DisscussPublishModule.m_inputName', text);
    await game.tap('贴上去');
    await game.open('DisscussPublishModule', HERO);
    return game.find<UiInput>('DisscussPublishModule.m_inputName').text;
  };
  // The array's awaits run in order: the first comment is taken, so its field returns empty, while
  // the refused second one is still there.
  expect([await send('头一句'), await send('第二句')]).toEqual(['', '第二句']);
});

test('a team half made for a fight is there again after a lost line', async () => {
  const game = await PlayedGame.as('veteran');
  const heads = 'BattleModule.m_compHead.m_listHead';
  const prepare = async () => {
    await game.open('TowerUIModule', { towerId: mtowerConst.TOWER_ID.MAIN });
    await game.tap('挑战', 1);
    await game.shown('BattleModule');
    await game.run(1);
  };
  const placed = () => cards(game, 'BattleModule.m_center');
  await prepare();
  await game.tap('BattleModule.m_btnDown');
  // The alert is confirmed only if it appears; the heads are tapped after it is gone.
  if (game.screens.includes('AlertModule')) await game.tap('AlertModule.m_btnYes');
  for (const i of [3, 5]) await game.tap(`${heads}.${i}`);
  const made = placed();
  expect(made.filter(text => text)).toHaveLength(2);
  await leave(game, 'a lost line');
  await prepare();
  expect(placed()).toEqual(made);
});

test('who turns to the registration has not typed in vain', async () => {
  const game = await PlayedGame.start();
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'neu');
  game.type('LoginMainModule.m_bottom.m_inputPwd', 'geheim');
  game.world.tap('LoginMainModule.m_bottom.m_btnReg');
  await game.shown('RegisterModule');
  expect(game.find<UiInput>('RegisterModule.m_inputAccount').text).toBe('neu');
  expect(game.find<UiInput>('RegisterModule.m_inputPwd').text).toBe('geheim');
});
