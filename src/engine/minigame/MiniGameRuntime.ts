/** The callbacks that the mini-game host's asynchronous functions take. */
interface Answers<Result = unknown> {
  success?(result: Result): void;
  fail?(error: { errMsg?: string }): void;
}

export interface MiniGameTouches {
  changedTouches: readonly { identifier: number; clientX: number; clientY: number }[];
}

export interface MiniGameSocket {
  onOpen(heard: () => void): void;
  onMessage(heard: (message: { data: unknown }) => void): void;
  onError(heard: () => void): void;
  onClose(heard: () => void): void;
  send(message: { data: ArrayBuffer }): void;
  close(options: object): void;
}

/** The part of the mini-game host's API that the engine uses in place of the DOM. The names are the host's own. */
export interface MiniGameRuntime {
  /** The first canvas created is the screen; later ones are offscreen. */
  createCanvas(): HTMLCanvasElement;
  createImage(): HTMLImageElement;
  createWebAudioContext(): AudioContext;

  /** Sizes in the window's own pixels. */
  getSystemInfoSync(): {
    windowWidth: number;
    windowHeight: number;
    pixelRatio: number;
    safeArea?: { left: number; top: number; right: number; bottom: number };
    /** ios, android, windows, mac, devtools */
    platform: string;
  };
  onWindowResize?(heard: () => void): void;
  onTouchStart(heard: (event: MiniGameTouches) => void): void;
  onTouchMove(heard: (event: MiniGameTouches) => void): void;
  onTouchEnd(heard: (event: MiniGameTouches) => void): void;
  onTouchCancel(heard: (event: MiniGameTouches) => void): void;
  /** The game comes to the front, or leaves it. */
  onShow(heard: () => void): void;
  onHide(heard: () => void): void;
  /** Errors that nothing caught. */
  onError(heard: (error: unknown) => void): void;

  /** Fetches one of the game's own packages and runs its first script. */
  loadSubpackage(options: { name: string } & Answers): unknown;
  /** Paths start at the root of the first package. */
  getFileSystemManager(): { readFile(options: { filePath: string } & Answers<{ data: ArrayBuffer }>): void };
  request(
    options: {
      url: string;
      method: string;
      header?: Readonly<Record<string, string>>;
      data?: string;
      responseType: 'text' | 'arraybuffer';
      /** Anything but "json" leaves the answer as it is. */
      dataType: 'text';
    } & Answers<{ statusCode: number; data: unknown }>,
  ): { abort(): void };
  connectSocket(options: { url: string }): MiniGameSocket;

  /** Returns an empty string for a missing key. */
  getStorageSync(key: string): unknown;
  setStorageSync(key: string, value: string): void;
  removeStorageSync(key: string): void;
  clearStorageSync(): void;

  showKeyboard(options: {
    defaultValue: string;
    maxLength: number;
    multiple: boolean;
    confirmHold: boolean;
    confirmType: 'done';
  }): void;
  updateKeyboard(options: { value: string }): void;
  hideKeyboard(options: object): void;
  onKeyboardInput(heard: (event: { value: string }) => void): void;
  onKeyboardConfirm(heard: () => void): void;
  /** Fires when the keyboard closes, whether the player or the game closed it. */
  onKeyboardComplete(heard: () => void): void;
}
