import type { MiniGameHost, MiniGameSdk, MiniGameSettings } from '#src/game/platform/host/MiniGameHost';

type Handlers = { success?(result: unknown): void; fail?(): void };

/** The mini-game host and the publisher's SDK in it. They note what they are asked, and answer as told. */
export class MiniGameStandIn implements MiniGameHost {
  readonly settings: MiniGameSettings = {
    wxAppId: 'wx1',
    appID: '77',
    channelID: 5,
    u8AppKey: 'key',
    offerId: '9',
    baseUrl: 'https://sdk.test',
    ryKey: '',
  };
  readonly share = { imageUrl: 'https://share.test/', imageUrlId: 'share', payImageUrl: 'https://pay.test/' };
  /** Name and argument. */
  readonly calls: [string, unknown][] = [];
  /** What the SDK's promises bring; an error rejects. */
  answers: Record<string, unknown> = {};
  hasUpdate = false;
  /** The new version has been loaded. */
  updateReady = (): void => {};
  /** Each time the game comes to the front. */
  updateChecked = (): void => {};

  constructor() {
    globalThis.miniGameHost = this;
  }

  close(): void {
    globalThis.miniGameHost = undefined;
  }

  said(name: string): unknown[] {
    return this.calls.filter(([called]) => called === name).map(([, args]) => args);
  }

  private async answer(name: string, args?: unknown): Promise<unknown> {
    this.calls.push([name, args]);
    const answer = this.answers[name];
    if (answer instanceof Error) throw answer;
    return answer;
  }

  /** What the engine asks for is not here: tests run it without a mini-game host. */
  readonly api = {
    setKeepScreenOn: options => void this.calls.push(['setKeepScreenOn', options]),
    getUpdateManager: () => ({
      onCheckForUpdate: heard => {
        this.updateChecked = () => heard({ hasUpdate: this.hasUpdate });
        this.updateChecked();
      },
      onUpdateReady: ready => {
        const before = this.updateReady;
        this.updateReady = () => (before(), ready());
      },
      applyUpdate: () => void this.calls.push(['applyUpdate', null]),
    }),
    showModal: options => void this.calls.push(['showModal', options]),
  } satisfies Partial<MiniGameHost['api']> as Partial<MiniGameHost['api']> as MiniGameHost['api'];

  createSdk = (settings: MiniGameSettings): MiniGameSdk => {
    this.calls.push(['create', settings]);
    return {
      Apply: async (name, args) => {
        const { success, fail } = args as Handlers;
        await this.answer(name, args).then(success, fail);
      },
      onShareAppMessage: info => void this.calls.push(['onShareAppMessage', info]),
      login: () => this.answer('login') as ReturnType<MiniGameSdk['login']>,
      requestPayment: request => this.answer('requestPayment', request),
      report: event => this.answer('report', event),
    };
  };
}
