import { engine, type Point, type SceneNode } from '#src/engine';
import { type FViewModule, GameLayer, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { ANSWERS_TO, PacketID } from '#src/game/net/PacketID';
import { CompUIBase } from '#src/game/shell/CompUIBase';
import { UiButton, UiComponent, UiInput, type UiObject, UiRoot, uiTouch } from '#src/uikit';
import { FRAME } from '../GameControls';
import type { PlayedGame } from '../playedGame';
import { seeded } from '../random';
import { drawsAnything, stageFaults } from '../stageFaults';
import { watchGains } from '../watchGains';
import { finger, pathOf, shownIn, takesTouches, tapAt, touchPoint } from '../touch';

export interface WanderOptions {
  seed: number;
  steps: number;
  /** Now and then the line is cut, or requests are refused or answered late. */
  rough?: boolean;
  /** Up to so many hours pass between two trips. */
  hours?: number;
  /** Logged faults and odd texts are expected; only dead ends count. */
  lenient?: boolean;
}

interface Touchable {
  object: UiObject;
  path: string;
}

interface Target extends Touchable {
  at: Point;
}

const TOWN = ModuleName.MainSceneModule;
/** It shows what code logs. */
const CONSOLE = ModuleName.LogModule;
const LOGIN = `${ModuleName.LoginMainModule}.m_bottom.m_btnLogin`;
/** After so many steps the way back to the town has to be found. */
export const TRIP_STEPS = 40;
/** Touches allowed for the way back. With the waits between them they outlast a fight. */
const WAY_BACK_STEPS = 300;
/** Exits and taps beside the panel that come before anything else is tried. */
const PLAIN_TRIES = 4;
/** An x that panels leave free. */
const EDGE = 6;
const REPORTED_STEPS = 25;
/** Seconds between steps: players tap twice, and tap into animations. */
const PAUSES = [0, 0.04, 0.2, 0.5, 0.5, 0.5, 1, 1, 2];
/** Names of buttons that usually lead out. They are tried first on the way back. */
const EXIT = /close|back|return|exit|quit|leave|cancel|skip|home|btnNo$/i;
/** The confirm button of a question such as "Leave?", tried when cancelling has led in a circle. */
const YES = /btnYes$/;
/** Of a rough run's steps, those that meet each kind of trouble. */
const TROUBLE = { CUT: 0.005, KICKED: 0.005, REFUSED: 0.06, LATE: 0.01 };
/** The share of steps that only back out of something. */
const BACKING_OUT = 0.08;
/** Seconds after which a tap has had its effect: questions fade out before they answer. */
const SETTLED = 1;
/** Seconds after which a screen that is still opening never will. */
const LONGEST_OPENING = 10;
/** They go on by themselves, whatever the player does. */
const LEADS_ON = /^(AccompanyGift|Battle|CommonEvent|BoxGame|Cartoon|FirstCartoon|TravelMaze|GuideMain)/;
/** Seconds. */
const DELAYS = [0.4, 1, 3];
const TYPED = ['', '7', '999999999', '-1', '掌柜的', '[b]<img/>{', '长'.repeat(200)];

/** Plays by seeded chance: touches what can be touched, the least touched first, and checks after every step. */
export class Wanderer {
  readonly reached = new Set<string>();
  private random: () => number;
  private steps: string[] = [];
  /** How often each thing was touched; the rows of a list count as one. */
  private counts = new Map<string, number>();
  /** A line that is cut takes answers with it. */
  private gains: ReturnType<typeof watchGains> | null;

  constructor(
    private game: PlayedGame,
    private options: WanderOptions,
  ) {
    this.random = seeded(options.seed);
    this.gains = options.rough || options.lenient ? null : watchGains(game);
  }

  /** Fails with the seed and the last steps. */
  async wander(): Promise<void> {
    const { seed, steps, rough, hours } = this.options;
    try {
      this.look();
      for (let left = steps; left > 0; left -= TRIP_STEPS) {
        for (let i = 0; i < Math.min(TRIP_STEPS, left); i++) await (rough ? this.roughStep() : this.step());
        await this.catchUp();
        await this.goBack();
        await this.finishOpening();
        const untold = this.gains?.untold() ?? [];
        if (untold.length) throw new Error(untold.join('\n'));
        if (hours) await this.passHours(Math.ceil(this.random() * hours * 4) / 4);
      }
    } catch (error) {
      const last = this.steps.slice(-REPORTED_STEPS).map(step => `  ${step}`);
      const lines = [(error as Error).message, `seed ${seed}, after ${this.steps.length} steps; the last:`, ...last];
      throw new Error(lines.join('\n'), { cause: error });
    }
  }

  private async step(): Promise<void> {
    if (this.random() < BACKING_OUT) return this.backOut();
    const chance = this.random();
    const target = this.leastTouched(touchables());
    // Where everything was touched often, a tap beside it may lead on.
    const worn = !target || (this.counts.get(kindOf(target.path)) ?? 0) > 2;
    if (!target || this.random() < (worn ? 0.2 : 0.05)) await this.tapAnywhere();
    else if (chance < 0.12) await this.swipe(this.anywhere());
    else if (chance < 0.17 || (target.object.draggable && chance < 0.6)) await this.swipe(target.at);
    else if (chance < 0.2) await this.act(`hold ${target.path}`, () => this.hold(target.at));
    // An impatient player taps again.
    else await this.touch(target, chance > (this.game.server.trouble.late ? 0.5 : 0.92));
  }

  /** Presses Escape, taps beside the panel, or slides off a button. None of these may send a deed. */
  private async backOut(): Promise<void> {
    const { game } = this;
    await game.run(SETTLED);
    const top = topScreen();
    const button = this.leastTouched(touchables().filter(({ object }) => object instanceof UiButton));
    const beside = top && placeBeside(top);
    const way = this.pick(['escape', 'beside', 'slide'] as const);
    const before = game.sent.length;
    if (way === 'slide' && button && !button.object.draggable) {
      const to = this.anywhere();
      if (uiTouch.objectAt(to.x, to.y)?.isWithin(button.object)) return;
      await this.act(`slide off ${button.path} to ${place(to)}`, () => this.slide(button.at, to));
      if (top?.isCloseOrDispose && top.closesBeside) throw new Error(`that closed ${top.moduleName}`);
    } else if (way === 'beside' && beside) await this.act(`tap beside, at ${place(beside)}`, () => tapAt(beside));
    else await this.act('press Escape', () => engine.input.emit('keydown', 'Escape'));
    if (!top || LEADS_ON.test(top.moduleName) || game.server.trouble.late) return;
    const deeds = game.sent.slice(before).filter(id => ANSWERS_TO[id]);
    if (deeds.length) throw new Error(`backing out of ${top.moduleName} sent ${deeds.map(nameOf).join()}`);
  }

  private async slide(from: Point, to: Point): Promise<void> {
    finger.down(from);
    await this.game.run(FRAME);
    finger.move(to);
    await this.game.run(FRAME);
    finger.up();
  }

  /** Another device takes the player's place; he logs in again, and finds the screen as it was. */
  private async loseSession(): Promise<void> {
    const { game } = this;
    const top = topScreen();
    const { moduleName = TOWN, moduleData = {} } = top ?? {};
    const drawn = top ? drawnIn(top) : [];
    await this.act('lose the session', () => game.server.kick('你的账号在别处登录了', game.player));
    await game.tap(`${ModuleName.AlertModule}.m_btnYes`);
    await game.shown(ModuleName.LoginMainModule);
    await this.logIn();
    const isAsking = Object.values(moduleData).some(value => typeof value === 'function');
    if (LEADS_ON.test(moduleName) || isAsking || top?.host) return;
    await this.act(`open ${moduleName} again`, () => mmodule.showGuiModule(moduleName, { ...moduleData }));
    await game.run(SETTLED);
    const again = topScreen();
    if (again?.moduleName !== moduleName) return;
    const missing = drawn.filter(path => isBlank(path));
    if (missing.length) throw new Error(`no longer drawn after the new login: ${missing.slice(0, 5).join()}`);
  }

  private async roughStep(): Promise<void> {
    const { server, player } = this.game;
    const { trouble } = server;
    if (this.random() < TROUBLE.KICKED && this.isSettled() && !trouble.late) await this.loseSession();
    if (this.random() < TROUBLE.CUT) await this.act('cut the line', () => server.cut(player));
    if (!trouble.late && this.random() < TROUBLE.LATE) {
      trouble.late = this.pick(DELAYS);
      this.steps.push(`answers come ${trouble.late} s late`);
    }
    // What a login is refused stays unknown for the whole session: that is a broken server, not a refusal.
    if (this.random() < TROUBLE.REFUSED && this.isSettled()) {
      for (const id of Object.values(PacketID)) if (id !== PacketID.WS_MSG_LOGIN) trouble.refused.set(id, '不行');
      this.steps.push('the next step is refused');
    }
    await this.step();
    trouble.refused.clear();
  }

  private isSettled(): boolean {
    const { server, player } = this.game;
    return server.isOnline(player) && mmodule.isModuleOpened(TOWN);
  }

  /** The delay shrinks no faster than time passes, so that answers keep their order. */
  private async catchUp(): Promise<void> {
    const { trouble } = this.game.server;
    while (trouble.late) {
      await this.game.run(FRAME);
      trouble.late = Math.max(0, trouble.late - FRAME / 2);
    }
  }

  private async passHours(hours: number): Promise<void> {
    await this.act(`${hours} hours pass`, () => this.game.skip(hours * 3600));
    await this.goBack();
  }

  /** Finds the way to the town by touches, or fails. */
  async goBack(): Promise<void> {
    const tried = new Map<string, number>();
    /** The stacks of screens that were left on this way. */
    const left = new Set<string>();
    const from = this.steps.length;
    /** Touches since the screens last changed. */
    let stuck = 0;
    for (let i = 0; i < WAY_BACK_STEPS; i++) {
      if (this.isInTown()) return;
      if (mmodule.isModuleOpened(ModuleName.LoginMainModule) && touchPoint(this.game.find(LOGIN))) await this.logIn();
      const before = this.stack().join();
      const all = touchables();
      const patterns = left.has(before) ? [EXIT, YES] : [EXIT];
      const exits = all.filter(({ path }) => patterns.some(pattern => pattern.test(path.split('.').at(-1)!)));
      // As a player does: an exit, then beside the panel, and anything else only where those lead nowhere.
      const tryAll = stuck >= PLAIN_TRIES ? stuck % 4 > 0 : i >= WAY_BACK_STEPS / 3 && this.random() < 0.3;
      const target = this.leastTouched(tryAll ? all : stuck % 2 ? [] : exits, tried);
      if (target) await this.touch(target, false, tried);
      else await this.tapAnywhere(stuck < PLAIN_TRIES ? { x: EDGE } : {});
      await this.game.run(i < 20 ? 0.5 : 2);
      stuck = this.stack().join() === before ? stuck + 1 : 0;
      if (!stuck) left.add(before);
    }
    if (this.isInTown()) return;
    const tries = this.steps.splice(from); // the steps that led here are the more useful ones to report
    throw new Error(`no way back to the town from ${this.stack().join(' > ')}, in ${tries.length} touches`);
  }

  /** Popups wait for a screen that opens, though nothing of it may ever be seen. */
  private async finishOpening(): Promise<void> {
    const manager = mmodule.getManager();
    const isOpening = ({ moduleName, instanceName }: FViewModule) => manager.isModuleOpenIng(moduleName, instanceName);
    let endless = [...manager.modules.values()].filter(isOpening);
    for (let left = LONGEST_OPENING; endless.length && left > 0; left -= SETTLED) {
      await this.game.run(SETTLED);
      endless = endless.filter(isOpening);
    }
    if (endless.length) throw new Error(`opens for ever: ${endless.map(({ moduleName }) => moduleName).join()}`);
  }

  /** Nothing lies over the town that keeps fingers from it. */
  private isInTown(): boolean {
    const town = mmodule.getManager().getModule(TOWN);
    const onTop = mmodule.getManager().getLayerModule(GameLayer.UI)?.at(-1) === town;
    return !!town?.guiComp && onTop && touchables(town.guiComp).some(({ object }) => touchPoint(object));
  }

  /** Also the screens that are still opening or closing. */
  private stack(): string[] {
    return shownScreens().map(screen => `${screen.moduleName}${screen.isOpened ? '' : ' (not open)'}`);
  }

  // ---- touches ----

  private touch({ object, at, path }: Target, twice: boolean, counts = this.counts): Promise<void> {
    counts.set(kindOf(path), (counts.get(kindOf(path)) ?? 0) + 1);
    // Whoever logs in stays the same player.
    if (object instanceof UiInput && object.enabled && !mmodule.isModuleOpened(ModuleName.LoginMainModule)) {
      const text = this.pick(TYPED);
      return this.act(`type "${text.slice(0, 20)}" into ${path}`, () => object.edit(text));
    }
    return this.act(`tap ${path}${twice ? ' twice' : ''}`, () => {
      tapAt(at);
      if (twice) tapAt(at);
    });
  }

  private tapAnywhere(fixed: Partial<Point> = {}): Promise<void> {
    const at = { ...this.anywhere(), ...fixed };
    return this.act(`tap at ${place(at)}`, () => tapAt(at));
  }

  private swipe(from: Point): Promise<void> {
    const to = this.anywhere();
    return this.act(`drag from ${place(from)} to ${place(to)}`, () => this.game.drag(from, to));
  }

  private async hold(at: Point): Promise<void> {
    finger.down(at);
    await this.game.run(1.2);
    finger.up();
  }

  private async act(what: string, action: () => unknown): Promise<void> {
    const { game } = this;
    const pause = this.pick(PAUSES);
    this.steps.push(`${what}, wait ${pause} s`);
    await action();
    await game.run(pause);
    this.look();
  }

  private look(): void {
    this.gains?.look();
    for (const screen of shownScreens()) if (screen.isOpened && screen.visible) this.reached.add(screen.moduleName);
    // Texts may be sliding in or waiting for their letters: of the gallery's checks only these hold at any moment.
    const leftovers = stageFaults().filter(fault => /missing value|unloaded/.test(fault) && !fault.includes(CONSOLE));
    const faults = [...this.game.takeFaults(), ...leftovers];
    if (faults.length && !this.options.lenient) throw new Error(faults.join('\n'));
  }

  /** The player may have logged out. */
  private async logIn(): Promise<void> {
    this.steps.push('log in');
    await this.game.enter();
    await this.game.arrive();
  }

  // ---- chance ----

  /** Of those that a finger can reach. */
  private leastTouched(list: Touchable[], counts = this.counts): Target | undefined {
    const scored = list.map(one => ({ ...one, score: (counts.get(kindOf(one.path)) ?? 0) + this.random() * 1.5 }));
    for (const one of scored.sort((a, b) => a.score - b.score)) {
      const at = touchPoint(one.object);
      if (at) return { ...one, at };
    }
    return undefined;
  }

  private anywhere(): Point {
    const { width, height } = engine.screen.size;
    return { x: Math.floor(this.random() * width), y: Math.floor(this.random() * height) };
  }

  private pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.random() * list.length)]!;
  }
}

const shownScreens = () => Object.values(GameLayer).flatMap(layer => mmodule.getManager().getLayerModule(layer) ?? []);

const topScreen = (): CompUIBase | undefined =>
  shownScreens().findLast(
    (screen): screen is CompUIBase =>
      screen instanceof CompUIBase && screen.isOpened && screen.visible && screen.opaque,
  );

/** A place at the stage's edge where a finger meets nothing of the screen but its ground. */
function placeBeside({ guiComp, node }: CompUIBase): Point | undefined {
  const { width, height } = engine.screen.size;
  const places = [0.2, 0.5, 0.8].flatMap(y => [EDGE, width - EDGE].map(x => ({ x, y: y * height })));
  return places.find(({ x, y }) => [guiComp.node, node].includes(uiTouch.objectAt(x, y)?.node as SceneNode));
}

const drawnIn = ({ guiComp }: CompUIBase): string[] =>
  shownIn(guiComp)
    .filter(one => drawsAnything(one.node))
    .map(pathOf);

/** Whether it is shown, but empty. */
function isBlank(path: string): boolean {
  const object = shownIn().find(one => pathOf(one) === path);
  return !!object && !drawsAnything(object.node);
}

const nameOf = (id: number): string => Object.entries(PacketID).find(([, one]) => one === id)?.[0] ?? String(id);

/** Also what is covered. Without whole screens, which hear of taps beside their panel. */
function touchables(root: UiComponent = UiRoot.inst): Touchable[] {
  return shownIn(root)
    .filter(object => object !== root && takesTouches(object))
    .map(object => ({ object, path: pathOf(object) }))
    .filter(({ path }) => path.includes('.'));
}

/** The first rows of a list count apart, for they are often tabs. */
const kindOf = (path: string): string => path.replace(/\.(\d+)/g, (_, index) => `.${Math.min(index, 6)}`);
const place = ({ x, y }: Point): string => `${Math.round(x)},${Math.round(y)}`;
