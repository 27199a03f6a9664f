/** What the mini-game host calls its functions with when it answers later. */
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

/**
 * What a mini-game host offers the games that run in it, as far as the engine asks for it: in place of a page. The functions
 * are the mini-game host's own, by its names.
 */
export interface MiniGameRuntime {
  /** The first one is the screen. They draw as a page's do, but belong to no page. */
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

  /** An empty text where there is nothing. */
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
  /** The keyboard has gone, whoever sent it away. */
  onKeyboardComplete(heard: () => void): void;
}
