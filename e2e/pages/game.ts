import { engine, SceneNode, type SDFLabel } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';
import { mmodule, ModuleManager, mtrace } from '#src/framework';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import '#src/game/boot/Script';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { GameProxy } from '#src/game/net/GameProxy';
import type { ToastData } from '#src/game/shell/toasts/ToastLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { type UiObject, type UiText, uiTouch } from '#src/uikit';

/** The page's interface for the browser journeys. */
export interface GamePage {
  /** Screens in the order in which the game wanted them. */
  wanted: string[];
  /** The middle of a member of an open screen, in pixels of the page; nothing while it isn't there. */
  where(path: string): [x: number, y: number] | null;
  /**
   * Whether a tap at this place of the page counts and reaches that screen: just after a screen has come or gone a
   * repeated tap doesn't count, and one that fades still takes touches.
   */
  takesTap(screen: string, x: number, y: number): boolean;
  /** The middle of a member once it lies still and takes a tap. */
  spot(path: string): [x: number, y: number] | null;
  isShown(screen: string): boolean;
  /** Lets game time pass at once. */
  pass(seconds: number): void;
  open(screen: string): void;
  /** Until the page is loaded again. */
  turnGuidesOff(): void;
  /** As if the login gift had already offered itself today, so that the town opens uncovered. */
  passLoginGift(): void;
  send(packetId: number, fields?: object): void;
  /** All toasts, one after the other. */
  said: string;
  /** All that the log holds of errors. */
  readonly faults: readonly string[];
  /** What the game knows of the player and his goods. */
  player(): object;
  /** Those places of a text whose letter is to be seen: without it the canvas looks different. */
  inked(path: string): number[];
  /** Nodes of the scene, those off the stage included. */
  nodes(): number;
}

const { showGuiModule } = ModuleManager.prototype;
ModuleManager.prototype.showGuiModule = function (name, openData, layer, isNew) {
  game.wanted.push(name);
  if (name === ModuleName.ToastModule) game.said += `${(openData as unknown as ToastData).msg}\n`;
  showGuiModule.call(this, name, openData as never, layer, isNew);
};

/** Where `spot` found its member in the frame before. */
let seenAt = '';

function member(path: string): UiObject {
  const [screen = '', ...steps] = path.split('.');
  let object = mmodule.getManager().getModule(screen)!.guiComp as UiObject | undefined;
  for (const step of steps) object = (object as unknown as Record<string, UiObject> | undefined)?.[step];
  if (!object) throw new Error(`there is no ${path}`);
  return object;
}

/** The canvas as it is drawn now; no time passes. */
function drawn(): string {
  engine.painter!.draw();
  return document.querySelector('canvas')!.toDataURL();
}

const game: GamePage = {
  wanted: [],
  said: '',
  where(path) {
    if (!this.isShown(path.split('.')[0]!)) return null;
    const object = member(path);
    const { x, y } = object.localToGlobal(object.width / 2, object.height / 2);
    return [engine.screen.left + x * engine.screen.scale, y * engine.screen.scale];
  },
  takesTap(screen, pageX, pageY) {
    const [x, y] = [(pageX - engine.screen.left) / engine.screen.scale, pageY / engine.screen.scale];
    if (!this.isShown(screen) || uiTouch.hitsNew(x, y)) return false;
    const wanted: UiObject | undefined = mmodule.getManager().getModule(screen);
    let hit = uiTouch.objectAt(x, y);
    if (hit === uiTouch.root) return mmodule.isModuleTop(screen); // a plain node, as the town's ground
    while (hit && hit !== wanted) hit = hit.parent;
    return !!hit;
  },
  spot(path) {
    const at = this.where(path);
    const isStill = String(at) === seenAt;
    seenAt = String(at);
    return at && isStill && this.takesTap(path.split('.')[0]!, ...at) ? at : null;
  },
  isShown: screen => mmodule.isModuleOpened(screen),
  pass(seconds) {
    for (let left = seconds; left > 0; left -= 0.1) engine.tick(0.1);
  },
  open: screen => mmodule.showGuiModule(screen),
  passLoginGift: () => void (ActivityLogic.prototype.showDayPop = () => false),
  turnGuidesOff: () => void (GuideLogic.isOff = true),
  send: (packetId, fields) => (GameProxy.sendMessage as (id: number, data?: object) => void)(packetId, fields),
  faults: mtrace.faults,
  player() {
    const { playerId, playerName, level, title, personal, sliver, ingot, fight } = muser.myData.attrInfo;
    return {
      playerId,
      playerName,
      level,
      title,
      personal,
      sliver,
      ingot,
      fight,
      road: TravelLogic.instance.mazeData.traveId,
    };
  },
  inked(path) {
    const label = (member(path) as UiText).label as SDFLabel;
    const whole = drawn();
    return Array.from({ length: label.string.length }, (_, i) => i).filter(i => {
      label.setVisible(i, false);
      const differs = drawn() !== whole;
      label.setVisible(i, true);
      return differs;
    });
  },
  nodes: () => SceneNode.alive,
};

const there = () => Promise.resolve();
engine.assets.scripts = { Framework: there, Script: there };
await startBrowser(document.querySelector('canvas')!, root => void root.addComponent(MainSceneLoad));
Object.assign(window, { game });
