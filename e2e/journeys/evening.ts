// The first evening of a new player on an empty machine: the game is started and played as players play it, until the
// server has been stopped and started again: `npm run journey -- evening`.
import assert from 'node:assert/strict';
import { type ChildProcess, spawn } from 'node:child_process';
import fs from 'node:fs';
import net from 'node:net';
import os from 'node:os';
import path from 'node:path';
import { PacketID } from '#src/game/net/PacketID';
import { bundlePage } from '../bundlePage';
import { launch, newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import { PlayedPage } from '../PlayedPage';

declare const window: { game?: GamePage };

const LOBBY = 'MainSceneModule';
const ROAD = 'TravelMainViewModule';
const BACK_BUTTON = [30, 635] as const;
const GOSSIP = 'LobbyRandomBuildModule';
const LOGIN_GIFT = 'ActivityLoginModule';
const ACCOUNT = ['gast', 'regen'] as const;
const ROUNDS = 10;
/** The allowance for normal heap fluctuation. */
const WAVES = 1.03;

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'journey-'));
/** The game with a way to ask it where things are. */
const files = await bundlePage('game');
let game: ChildProcess;

/** `npm start`, with a world of its own. Gives the port it prints. */
async function start(): Promise<number> {
  game = spawn('npm', ['start', '--', '--port', '0', '--files', files, '--state', path.join(folder, 'state.json')], {
    detached: true,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  return new Promise<number>((done, fail) => {
    let said = '';
    game.stdout!.on('data', text => {
      said += text;
      const found = /http:.*:(\d+)/.exec(said);
      if (found) done(Number(found[1]));
    });
    game.once('exit', () => fail(new Error(`the game did not start\n${said}`)));
  });
}
async function stop(): Promise<void> {
  if (game.exitCode !== null || game.signalCode) return;
  const ended = new Promise(done => game.once('close', done)); // npm may exit while the server still saves
  process.kill(-game.pid!, 'SIGTERM');
  await ended;
}

/** A proxy between the browser and the game server, whose connections can be cut. */
const ways = new Set<net.Socket>();
let port = await start();
const road = net.createServer(near => {
  const far = net.connect(port, '127.0.0.1');
  near.pipe(far).pipe(near);
  for (const end of [near, far]) {
    ways.add(end);
    end.on('error', () => end.destroy()).on('close', () => ways.delete(end));
  }
});
await new Promise<void>(done => void road.listen(0, '127.0.0.1', done));
const address = `http://127.0.0.1:${(road.address() as net.AddressInfo).port}/`;
const browser = await launch();
const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
const player = new PlayedPage(page);

const heap = async () => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  await devtools.detach();
  return { bytes: usedSize, nodes: await page.evaluate(() => window.game!.nodes()) };
};
const known = () => page.evaluate(() => window.game!.player());
const said = (text: string) => page.waitForFunction(t => window.game!.said.includes(t), text);
const x = async (path: string) => (await player.where(path))[0];

async function enter(): Promise<void> {
  await page.evaluate(() => window.game!.turnGuidesOff());
  await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await player.shown(LOBBY);
  await page.waitForFunction(() => !window.game!.isShown('LoadingMainModule'));
}

async function comeBack(): Promise<void> {
  await page.reload();
  await player.type('LoginMainModule.m_bottom.m_inputPwd', ACCOUNT[1]);
  await player.logIn();
  await enter();
}

/** To the left where `by` is positive. */
async function scroll(by: number): Promise<void> {
  await player.reaches(LOBBY, 190, 330);
  await page.mouse.move(190, 330);
  await page.mouse.down();
  for (let i = 1; i <= 10; i++) await page.mouse.move(190 - (by * i) / 10, 330);
  await player.pass(1); // the finger rests before release, so nothing glides
  await page.mouse.up();
}

/** Around the town, into what opens and out again. */
async function round(): Promise<void> {
  for (const by of [170, -170]) await scroll(by);
  await player.tap(`${LOBBY}.m_bottom.m_btnPeople`);
  await player.shown(ROAD);
  await player.tapAt(ROAD, ...BACK_BUTTON);
  await player.gone(ROAD);
  await page.evaluate(name => window.game!.open(name), GOSSIP);
  await player.shown(GOSSIP);
  await player.closePanel(GOSSIP);
}

const journey: Record<string, () => Promise<void>> = {
  async 'register, log in, choose a server, enter'() {
    await player.register(...ACCOUNT);
    await player.logIn();
    await player.chooseServer();
    await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await player.shown('FirstCartoonModule');
    await page.waitForTimeout(3000); // the film plays; one that cannot is logged as a fault
    await page.screenshot({ path: 'out/journey-opening.png' });
  },
  // The prologue itself is played by the journey `newcomer`.
  async 'past the prologue, the game begins in the town'() {
    // From noon on: a day that begins would put its login gift over the town once more.
    const hoursToNoon = `${(36 - new Date().getHours()) % 24}`;
    await page.evaluate(([id, para1]) => window.game!.send(id, { cmd: 'time', para1 }), [
      PacketID.WS_MSG_GM,
      hoursToNoon,
    ] as const);
    await page.evaluate(id => window.game!.send(id, { cmd: 'node', para1: '2' }), PacketID.WS_MSG_GM);
    await page.waitForFunction(() => (window.game!.player() as { road: number }).road === 2);
    await comeBack();
    // Once a day the login gift offers itself.
    await player.shown(LOGIN_GIFT);
    await player.tapAt(LOGIN_GIFT, ...BACK_BUTTON);
    await player.gone(LOGIN_GIFT);
    await player.reaches(LOBBY, 190, 330); // it fades, and takes touches while it does
    await page.screenshot({ path: 'out/journey-lobby.png' });
  },
  async 'the town scrolls, and a drag is no tap'() {
    const [near, far] = [`${LOBBY}.m_bg.m_layer1.m_btnAuction`, `${LOBBY}.m_bg.m_layer3.m_btnKnightTrial`];
    const before = [await x(near), await x(far)];
    await scroll(180);
    const moved = [await x(near), await x(far)].map((now, i) => before[i]! - now);
    assert.ok(
      moved[0]! > 100 && moved[1]! > 20 && moved[0]! > 2 * moved[1]!,
      `near and far moved by ${moved.join(' and ')}`,
    );
    await page.screenshot({ path: 'out/journey-town.png' });
  },
  async 'what is closed says why'() {
    await player.tap(`${LOBBY}.m_bg.m_layer1.m_btnRecruit`);
    await said('游历');
  },
  async 'the line is lost, and found again'() {
    await page.evaluate(id => window.game!.send(id, { name: '灯下客', type: 0 }), PacketID.WS_MSG_PLAYER_NAME);
    await page.waitForFunction(name => (window.game!.player() as { playerName: string }).playerName === name, '灯下客');
    await page.evaluate(() => void (window.game!.wanted.length = 0));
    for (const end of ways) end.destroy();
    await page.waitForFunction(name => window.game!.wanted.includes(name) && window.game!.isShown(name), LOBBY);
    assert.equal(((await known()) as { playerName: string }).playerName, '灯下客');
  },
  async 'ten rounds leave nothing behind'() {
    const sizes = [];
    for (let i = 0; i < ROUNDS; i++) {
      await round();
      sizes.push(await heap());
    }
    const [early, late] = [sizes[1]!, sizes.at(-1)!];
    const list = sizes.map(({ bytes, nodes }) => `${(bytes / 1e6).toFixed(2)} MB, ${nodes} nodes`).join('\n');
    assert.ok(late.bytes <= early.bytes * WAVES && late.nodes <= early.nodes, list);
  },
  async 'everything is as it was after a restart'() {
    const before = await known();
    await stop();
    port = await start();
    await comeBack();
    assert.deepEqual(await known(), before);
  },
};

try {
  await page.goto(address);
  for (const [name, walk] of Object.entries(journey)) {
    const start = performance.now();
    await walk().catch(async (error: Error) => {
      await page.screenshot({ path: 'out/journey-failed.png' });
      throw new Error(
        `${name}: ${error.message}\n${await page.evaluate(() => [...window.game!.wanted, ...window.game!.faults].join('\n'))}`,
      );
    });
    const faults = await page.evaluate(() => window.game!.faults);
    assert.deepEqual([...player.broken, ...faults.filter(fault => !/Socket (closed|error)/.test(fault))], [], name); // the line we cut ourselves
    console.log(`ok ${name} ${Math.round(performance.now() - start)} ms`);
  }
  console.log('journey: passed');
} finally {
  await browser.close();
  road.close();
  await stop();
  fs.rmSync(folder, { recursive: true });
}
