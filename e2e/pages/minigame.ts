// A mini-game host for mini-games, as far as a page can stand in for one: it runs a written package's scripts where they see
// no page, only what the mini-game host gives them.
import type { MiniGameRuntime, MiniGameTouches } from '#src/engine/minigame/MiniGameRuntime';
import type { mtrace } from '#src/framework';
import type { MiniGameApi } from '#src/game/platform/host/MiniGameHost';

type Names = Record<string, unknown>;
type Script = (
  require: (file: string) => unknown,
  module: { exports: unknown },
  exports: unknown,
  names: Names,
) => void;

declare const window: Window & {
  /** Each of the package's scripts calls it, as the server wraps them. */
  define(file: string, run: Script): void;
  /** Files of each package. */
  packages: Record<string, string[]>;
  /** Errors seen by the page, and errors logged by the game. */
  faults: () => string[];
};

/**
 * Functions handed to `define`, by file name. They wait here until `run` needs them.
 */
const scripts = new Map<string, Script>();
const modules = new Map<string, { exports: unknown }>();
/**
 * Files of the packages loaded so far, the only ones that `read` gives out.
 */
const there = new Set<string>();
const faults: string[] = [];
window.faults = () => [...faults, ...logOfGame()];
window.define = (file, run) => void scripts.set(file, run);

// ---- the package ----

async function load(name: string): Promise<void> {
  // Loading only registers: each script tag calls `define`, which stores a function, and nothing
  // of the package runs before `run` asks for it.
  const files = window.packages[name];
  if (!files) throw new Error(`no package ${name}`);
  await Promise.all(
    files
      .filter(file => file.endsWith('.js'))
      .map(
        file =>
          new Promise((resolve, reject) => {
            document.head.append(
              Object.assign(document.createElement('script'), {
                src: `game/${file}`,
                onload: resolve,
                onerror: reject,
              }),
            );
          }),
      ),
  );
  // Reached only when all scripts have arrived, so reading a file before its package is loaded
  // fails like reading one that does not exist.
  for (const file of files) there.add(file);
}

/**
 * Runs a script the first time it is required and gives the same module's exports from then on.
 */
function run(file: string): unknown {
  const known = modules.get(file);
  if (known) return known.exports;
  const script = scripts.get(file);
  if (!script) throw new Error(`no script ${file}`);
  const module = { exports: {} as unknown };
  // Stored before the script runs: scripts that require each other in a circle then get the
  // exports filled so far, where they would otherwise run one another without end.
  modules.set(file, module);
  // Names are resolved against the requiring file: `./a.js` in `first/game.js` becomes
  // `first/a.js`, and `../b.js` becomes `b.js`. The host part only makes a valid URL and is cut
  // off again.
  const folder = new URL(file, 'http://package/');
  script(name => run(new URL(name, folder).pathname.slice(1)), module, module.exports, { GameGlobal, wx });
  // Read from the module again, since a script may have replaced the object it was given.
  return module.exports;
}

/** Its scripts hand the log to one another, under whatever name. */
function logOfGame(): readonly string[] {
  for (const { exports } of modules.values())
    for (const one of Object.values(exports as object))
      if (one && typeof one === 'object' && 'takeFaults' in one) return (one as typeof mtrace).faults;
  // An entry rather than an empty list, so that a game which never got as far as its log does not
  // look faultless.
  return ['the game has no log yet'];
}

async function read(file: string): Promise<ArrayBuffer> {
  if (!there.has(file)) throw new Error(`no such file ${file}`);
  return (await fetch(`game/${file}`)).arrayBuffer();
}

/** Answers as the mini-game host's functions do: through the options they are called with. */
function answer<Result>(
  result: Promise<Result>,
  { success, fail }: { success?(result: Result): void; fail?(error: { errMsg?: string }): void },
): void {
  // Both handlers go into one `then`, so an error thrown by `success` does not call `fail` as
  // well. It becomes an unhandled rejection, which the listener below records.
  result.then(
    value => success?.(value),
    (error: Error) => fail?.({ errMsg: error.message }),
  );
}

// ---- screen, pictures, fingers ----

/** Removes the members that exist only in a browser. */
function bare<T extends object>(thing: T, kept: string[]): T {
  // Walks from the object up its prototypes and hides each name that is not kept behind an
  // undefined property of the object itself. The prototypes stay whole for the page's own
  // elements. An own property that can not be redefined, such as the `src` of `createImage`, must
  // be among those kept, or this throws.
  for (let level: object = thing; level !== Object.prototype; level = Object.getPrototypeOf(level) as object)
    for (const name of Object.getOwnPropertyNames(level))
      if (!kept.includes(name)) Object.defineProperty(thing, name, { value: undefined, writable: true });
  return thing;
}

/**
 * The first canvas asked for is the visible one of the page; later ones are new and stay outside
 * the document.
 */
let screenTaken = false;
function createCanvas(): HTMLCanvasElement {
  const canvas = screenTaken ? document.createElement('canvas') : document.querySelector('canvas')!;
  screenTaken = true;
  return bare(canvas, ['width', 'height', 'getContext']);
}

function createImage(): HTMLImageElement {
  const image = new Image();
  // The browser's own setter, which the property defined below hides on this image and still needs
  // for the actual loading.
  const { set } = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')!;
  // A package path such as `a/b.png` is fetched from `game/a/b.png`; data URLs hold their content
  // and stay as they are.
  const place = (src: string) => (src.startsWith('data:') ? src : `game/${src}`);
  Object.defineProperty(image, 'src', {
    set(src: string) {
      set!.call(image, place(src));
    },
  });
  return bare(image, ['src', 'width', 'height', 'onload', 'onerror']);
}

/**
 * Makes a subscriber for one kind of pointer event. Each event concerns one pointer, so the list
 * of changed touches has one entry, and the pointer's id tells fingers apart.
 */
function touches(type: string): (heard: (event: MiniGameTouches) => void) => void {
  return heard => {
    addEventListener(type, event => {
      const { pointerId: identifier, clientX, clientY, target } = event as PointerEvent;
      // Touches on the text field belong to the keyboard, not to the game.
      if (target !== field) heard({ changedTouches: [{ identifier, clientX, clientY }] });
    });
  };
}
/**
 * The browser has one event for both directions, so each subscriber picks its own by the state
 * after the change.
 */
const whenHidden = (hidden: boolean) => (heard: () => void) =>
  document.addEventListener('visibilitychange', () => {
    if (document.hidden === hidden) heard();
  });

// ---- lines ----

const request: MiniGameRuntime['request'] = ({ url, method, header, data, responseType, ...heard }) => {
  const control = new AbortController();
  const ask = async () => {
    const reply = await fetch(url, { method, headers: header, body: data, signal: control.signal });
    // A status such as 404 still counts as an answer and reaches `success` with its code; `fail`
    // is for requests that break off or are aborted.
    return { statusCode: reply.status, data: responseType === 'text' ? await reply.text() : await reply.arrayBuffer() };
  };
  answer(ask(), heard);
  // The controller serves as the request's handle: its `abort` makes a running fetch reject, which
  // calls `fail`.
  return control;
};

const connectSocket: MiniGameRuntime['connectSocket'] = ({ url }) => {
  const socket = new WebSocket(url);
  // Without this, binary messages would arrive as blobs, which can not be read synchronously.
  socket.binaryType = 'arraybuffer';
  return {
    onOpen: heard => socket.addEventListener('open', () => heard()),
    onMessage: heard => socket.addEventListener('message', ({ data }) => heard({ data })),
    onError: heard => socket.addEventListener('error', () => heard()),
    onClose: heard => socket.addEventListener('close', () => heard()),
    send: ({ data }) => socket.send(data),
    close: () => socket.close(),
  };
};

// ---- the keyboard, with its line of text ----

const field = document.querySelector('input')!;

const wx: MiniGameApi = {
  createCanvas,
  createImage,
  createWebAudioContext: () => new AudioContext(),
  getSystemInfoSync: () => ({
    windowWidth: innerWidth,
    windowHeight: innerHeight,
    pixelRatio: devicePixelRatio,
    safeArea: { left: 0, top: 0, right: innerWidth, bottom: innerHeight },
    platform: 'android',
  }),
  onWindowResize: heard => addEventListener('resize', () => heard()),
  onTouchStart: touches('pointerdown'),
  onTouchMove: touches('pointermove'),
  onTouchEnd: touches('pointerup'),
  onTouchCancel: touches('pointercancel'),
  onShow: whenHidden(false),
  onHide: whenHidden(true),
  onError: heard => addEventListener('error', ({ message }) => heard({ message })),

  // `success` comes only after the package's `game.js` has run, with its exports. An error while
  // loading or running goes to `fail`.
  loadSubpackage: ({ name, ...heard }) =>
    answer(
      load(name).then(() => run(window.packages[name]!.find(file => file.endsWith('game.js'))!)),
      heard,
    ),
  getFileSystemManager: () => ({
    readFile: ({ filePath, ...heard }) =>
      answer(
        read(filePath).then(data => ({ data })),
        heard,
      ),
  }),
  request,
  connectSocket,

  getStorageSync: key => localStorage.getItem(key) ?? '',
  setStorageSync: (key, value) => localStorage.setItem(key, value),
  removeStorageSync: key => localStorage.removeItem(key),
  clearStorageSync: () => localStorage.clear(),

  showKeyboard({ defaultValue, maxLength }) {
    // The field is shown before it gets the focus, because a hidden element can not take it.
    Object.assign(field, { value: defaultValue, maxLength, hidden: false }).focus();
  },
  // Setting the value from code fires no `input` event, so the game does not hear its own update
  // as typing.
  updateKeyboard: ({ value }) => void (field.value = value),
  hideKeyboard: () => void (field.hidden = true),
  onKeyboardInput: heard => field.addEventListener('input', () => heard({ value: field.value })),
  onKeyboardConfirm: heard => field.addEventListener('change', () => heard()),
  onKeyboardComplete: heard => field.addEventListener('blur', () => heard()),

  setKeepScreenOn() {},
  // A message box is recorded as a fault instead of being shown, and neither button is ever
  // reported as pressed.
  showModal: ({ content }) => void faults.push(content),
};

const GameGlobal: Names = { console };
// Refers to itself, so that scripts find it as a member of the global object too.
GameGlobal.GameGlobal = GameGlobal;

// These listeners are in place before the first package loads, so errors during its start are
// recorded as well.
addEventListener('error', ({ message }) => void faults.push(message));
addEventListener(
  'unhandledrejection',
  ({ reason }) => void faults.push(`rejected: ${(reason as Error)?.stack ?? reason}`),
);
document.addEventListener('securitypolicyviolation', ({ violatedDirective, blockedURI, sourceFile }) => {
  faults.push(`forbidden: ${violatedDirective} ${blockedURI} ${sourceFile}`);
});
// The second handler covers a failed load only. What `game.js` throws while it runs becomes an
// unhandled rejection and is recorded by the listener above.
load('first').then(
  () => run('game.js'),
  (error: Error) => void faults.push(String(error.stack)),
);
