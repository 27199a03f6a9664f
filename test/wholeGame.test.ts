/*
 * Checks the client as a whole. Two tests search the joined source text for names that need a
 * counterpart: a server answer for each request sent, a class for each screen. The others play:
 * they leave gallery screens open over eight skipped days, reopen them to compare list positions,
 * and feed the client broken packets. The two playing tests that strain the client most end by
 * proving that it still responds.
 */
import fs from 'node:fs';
import { expect, test } from 'vitest';
import { mclass, mmodule, type OpenData } from '#src/framework';
import { writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { ModuleName } from '#src/game/config/ModuleName';
import { PACKET_PACKAGE, PacketID, PACKETID_2_PROTO } from '#src/game/net/PacketID';
import { entries } from '#src/gen/gallery';
import { serverFeatures } from '#src/gen/serverFeatures';
import { UiList } from '#src/uikit';
import { madeUpMessage } from '#test/samples/madeUpMessage';
import { PlayedGame } from '#test/playedGame';
import { seeded } from '#test/random';
import { stageFaults } from '#test/stageFaults';
import { pathOf, shownIn } from '#test/touch';
import { Wanderer } from '#test/wander/Wanderer';

const HOUR = 3600;
const TOWN = ModuleName.MainSceneModule;

/**
 * Opening the mail by a real tap needs working touch, screens and town; the last check makes sure
 * that the server still holds the player's session.
 */
async function expectPlayable(game: PlayedGame): Promise<void> {
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnMail');
  await game.shown(ModuleName.MailModule);
  expect(game.server.isOnline(game.player)).toBe(true);
}

const sources = fs
  .readdirSync('src/game', { recursive: true, encoding: 'utf8' })
  .filter(file => file.endsWith('.ts') && !file.endsWith('.test.ts'))
  .map(file => fs.readFileSync(`src/game/${file}`, 'utf8'))
  .join('\n');
/**
 * Adds a group for the word that follows the pattern, so `ModuleName.MailModule` yields
 * "MailModule", once however often it occurs. The given pattern must have no capturing group of
 * its own, since the first group is taken as the name.
 */
const namedAfter = (before: RegExp): string[] => [
  ...new Set(Array.from(sources.matchAll(new RegExp(`${before.source}(\\w+)`, 'g')), ([, name]) => name!)),
];

test('the server answers every request that the client can send', () => {
  const sent = namedAfter(/sendMessage\(\s*(?:P|PacketID)\./) as (keyof typeof PacketID)[];
  // Object keys are strings; without the conversion no numeric packet id would be found among
  // them.
  const answered = Object.values(serverFeatures).flatMap(({ answers = {} }) => Object.keys(answers).map(Number));
  // The server's core takes the login itself.
  expect(sent.filter(name => !answered.includes(PacketID[name]))).toEqual(['WS_MSG_LOGIN']);
});

test('every screen that the code names has its class', () => {
  const named = namedAfter(/\bModuleName\./) as (keyof typeof ModuleName)[];
  // Guards the next check, which would pass on an empty list if the pattern no longer matched
  // anything.
  expect(named).toContain(TOWN);
  expect(named.filter(name => !mclass.hasClass(ModuleName[name]))).toEqual([]);
});

/** The entries whose screens open from the town by their names, with data or without. */
const opened = Object.values(entries)
  .flat()
  .filter(
    ({ screen, as, arrange, later, guided, greeted, steps, play }) =>
      screen && screen !== TOWN && !(as || arrange || later || guided || greeted || steps || play),
  );

/** Their names, and what they are opened with. */
const byNames = () => new Map(opened.map(({ screen, data }) => [screen!, typeof data === 'function' ? data() : data]));

test('eight days pass over the open screens', async () => {
  const game = await PlayedGame.as('veteran');
  const byName = byNames();
  // Covered screens go on listening. Each step has another one on top, where it is drawn and its timers run.
  for (const [name, data] of byName) {
    mmodule.showGuiModule(name, data as OpenData<string>);
    await game.run(0.3);
  }
  for (const [name, data] of byName) {
    // Hiding and showing again puts this screen on top of the others.
    mmodule.hideModule(name);
    await game.run(0.3);
    mmodule.showGuiModule(name, data as OpenData<string>);
    await game.run(0.3);
    // The eight days are shared out among the screens: with 100 of them each gets 691200 / 100 =
    // 6912 seconds. Rounding up keeps the sum from falling short.
    await game.skip(Math.ceil((8 * 24 * HOUR) / byName.size));
    const leftovers = stageFaults().filter(fault => fault.includes('missing value'));
    expect([...game.takeFaults(), ...leftovers], `with ${name} on top`).toEqual([]);
  }
  for (const name of byName.keys()) mmodule.hideModule(name);
  await game.arrive();
  await expectPlayable(game);
});

test('the lists of a screen that is opened again stand where they did the first time', async () => {
  const game = await PlayedGame.as('veteran');
  const moved: string[] = [];
  for (const [name, data] of byNames()) {
    const places = async () => {
      await game.open(name, data);
      const lists = shownIn(mmodule.getManager().getModule(name)).filter(one => one instanceof UiList);
      // Tens of units are compared, which forgives small shifts: 1198 and 1203 both become 120.
      return new Map(lists.map(list => [list, Math.round((list.scrollPane.posX + list.scrollPane.posY) / 10)]));
    };
    const first = await places();
    // Moves the lists away from their first place, so that a screen which merely keeps its old
    // position is caught.
    for (const { scrollPane } of first.keys()) scrollPane.posX = scrollPane.posY = 1e6;
    await game.run(1); // rows may be on their way in
    mmodule.hideModule(name);
    await game.run(0.5);
    // Lists are matched by identity, so one that was created anew on reopening is not compared.
    for (const [list, place] of await places())
      if (first.has(list) && first.get(list) !== place) moved.push(`${pathOf(list)} ${first.get(list)} ${place}`);
    mmodule.hideModule(name);
    await game.run(0.5);
  }
  expect(moved).toEqual([]);
});

test('no message, however senseless or damaged, leaves the client unusable', async () => {
  const seed = 1;
  const game = await PlayedGame.as('veteran');
  const random = seeded(seed);
  const wanderer = new Wanderer(game, { seed, steps: 0, lenient: true });
  for (const [id, { PACKAGE, S_C }] of Object.entries(PACKETID_2_PROTO)) {
    const type = S_C && ProtoManager.getMessageClsByPackageAndName(PACKET_PACKAGE[PACKAGE as 'LOGIN'], S_C);
    const body = () => (type ? type.encode(madeUpMessage(type, random)).finish() : Uint8Array.of(8, 1));
    const [whole, damaged] = [body(), body()];
    // A byte array drops the fraction, so this writes a whole number from 0 to 255.
    damaged[Math.floor(random() * damaged.length)] = random() * 256;
    // Four variants of each packet: well-formed, with one byte overwritten, cut short by its last
    // byte, and without a body.
    for (const bytes of [whole, damaged, body().slice(0, -1), null]) game.server.garble(writeFrame(Number(id), bytes));
    await game.run(0.2);
    // Returning after each packet lets the error name the one that blocked the way.
    await wanderer.goBack().catch((error: Error) => {
      throw new Error(`after packet ${id}: ${error.message}`);
    });
  }
  await game.reconnect();
  // Errors logged on account of the bad messages are expected and dropped; what counts is that the
  // game can be played after reconnecting.
  game.takeFaults();
  await expectPlayable(game);
});
