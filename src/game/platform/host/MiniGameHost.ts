import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import type { thinkService } from '#src/game/shell/analytics/thinkService';

/** The mini-game host's own functions: what the engine asks for, and what only the adapter calls. */
export interface MiniGameApi extends MiniGameRuntime {
  setKeepScreenOn(options: { keepScreenOn: boolean }): void;
  /** Old mini-game hosts have none. */
  getUpdateManager?(): {
    onCheckForUpdate(heard: (result: { hasUpdate: boolean }) => void): void;
    onUpdateReady(ready: () => void): void;
    applyUpdate(): void;
  };
  showModal(options: {
    title: string;
    content: string;
    showCancel: boolean;
    success(result: { confirm: boolean }): void;
  }): void;
}

/** The publisher's service for this edition. */
export interface MiniGameSettings {
  wxAppId: string;
  appID: string;
  channelID: number;
  /** Signs what the SDK sends. */
  u8AppKey: string;
  offerId: string;
  /** Without a "/" at its end. */
  baseUrl: string;
  ryKey: string;
}

export interface ShareInfo {
  title: string;
  imageUrl: string;
  /** Under which the mini-game host knows the picture. */
  imageUrlId: string;
  query: string;
}

export interface MiniGameAccount {
  userID: string | number;
  token: string;
  isNew?: boolean | number;
}

export interface MiniGamePayment {
  orderID: string;
  channelID: number;
  userID: string | number;
  zoneid: string;
  /** In the game's currency, ten to a yuan. */
  amt: number;
  /** Hundredths of a yuan. */
  money: number;
  ratio: number;
  cusShare: { sendMessageTitle: string; sendMessageImg: string };
  extension?: string;
}

export interface MiniGameEvent {
  userID: number;
  roleID: string;
  roleName: string;
  roleLevel: string;
  serverID: string;
  serverName: string;
  eventType: number;
  payAmount?: string;
  orderID?: string;
}

/** The publisher's SDK for mini-games. */
export interface MiniGameSdk {
  /** Calls the mini-game host's function of that name; what it throws becomes a rejection. */
  Apply(name: string, args: unknown): Promise<unknown>;
  onShareAppMessage(info: ShareInfo): void;
  login(): Promise<{ data?: MiniGameAccount }>;
  requestPayment(request: MiniGamePayment): Promise<unknown>;
  report(event: MiniGameEvent): Promise<unknown>;
}

/** What a mini-game's package brings besides our code. Its first script puts it there, before ours run. */
export interface MiniGameHost {
  api: MiniGameApi;
  createSdk(settings: MiniGameSettings): MiniGameSdk;
  createAnalytics?: Parameters<typeof thinkService.setMiniGame>[0];
  settings: MiniGameSettings;
  share: { imageUrl: string; imageUrlId: string; payImageUrl: string };
}

declare global {
  var miniGameHost: MiniGameHost | undefined;
}
