/*
 * Takes the game from loaded code to the login screen through a chain of callbacks: settings,
 * framework, consent on Android, fonts and texts, common bundles, schemas, login. Loads that can
 * fail go through `attempt`, which reports on the boot view of the MainSceneLoad on the same node
 * and repeats only the step that failed. After that the scene looks after the ground picture, the
 * ripple under the finger, the back button and the HTTP failures that no caller handles.
 */
import {
  backButton,
  type Bundle,
  engine,
  JsonAsset,
  registerComponent,
  SDF_LABEL,
  SDFLabel,
  type Skeleton,
  Sprite,
  TextAsset,
} from '#src/engine';
import {
  Application,
  type BundleLoadEntry,
  fClass,
  FScene,
  JTimer,
  mapp,
  mbasis,
  mclass,
  mfGlobal,
  mfpkg,
  mfunc,
  mlang,
  mload,
  mmodule,
  mparser,
  mscreen,
  mstorage,
  mtrace,
  mview,
} from '#src/framework';
import { Http, type HttpFault, type HttpReply } from '#src/framework/network/Http';
import { mmultex } from '#src/framework/utils/mmultex';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { UI_EVENT, type UiEvent, UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { LogLogic } from '#src/game/features/guide/LogLogic';
import { Platform, setPlatform } from '#src/game/platform/Platform';
import { FuncIsOpenConst, ReportType } from '#src/game/platform/PlatformConst';
import { PlatformSdk } from '#src/game/platform/PlatformSdk';
import { muser } from '#src/game/player/UserData';
import { mloginEvent } from '#src/game/features/login/LoginEvent';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { MainLogic } from '#src/game/features/login/MainLogic';
import { PACKET_PACKAGE, PACKETID_2_PROTO } from '#src/game/net/PacketID';
import { goBack } from '#src/game/shell/goBack';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { ApplicationContext } from './ApplicationContext';
import { bootTexts } from './bootTexts';
import { type GlobalSettings, mglobal } from '#src/game/config/GlobalData';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import { MainSceneLoad } from './MainSceneLoad';
import { MainSceneMediator } from './MainSceneMediator';

/** How long the login screen waits for its last pictures and letters. */
const PICTURE_SECONDS = 5;

/** A part of the start that may fail. It calls `ok` when it is done, or else `fail`. */
type Step = (ok: () => void, fail: () => void) => void;

/** Starts the game, once its code is there, and ends with the login screen. */
@fClass('MainScene')
export class MainScene extends FScene {
  private touchLoader!: UiSkeleton;
  /**
   * Null until the skeleton has loaded, which may be after the first touches.
   */
  private touchFigure: Skeleton | null = null;

  private get boot(): MainSceneLoad {
    return this.node.getComponent(MainSceneLoad)!;
  }

  override onLoad(): void {
    mglobal.cfg = {}; // the previous run's settings must not unlock functions here
    setPlatform(new (PlatformSdk.choose())());
    Http.setDefFailFunc(reply => this.onHttpFail(reply));
    Http.setDefErrFunc(fault => this.onHttpError(fault));
    mstorage.init();
    mview.init();
    mfpkg.init();
    mmultex.init();
    mtrace.logEnable(mfGlobal.isDebug());
    mparser.initParse();
    // A function and not a value, since the settings are not loaded yet at this point; the check
    // is made whenever it is called.
    mbasis.useWorker = () => Platform.checkFuncIsOpen(FuncIsOpenConst.WORKER_IMAGE);
    let settings: GlobalSettings;
    const load: Step = (ok, fail) => {
      engine.assets.removeBundle('resources'); // a retry may succeed this time
      const take = ({ json }: JsonAsset) => {
        settings = json as GlobalSettings;
        // `null` and lists are of type 'object' too, so each needs its own test. A file holding
        // `[]` is valid JSON and still ends in `fail`.
        if (settings && typeof settings === 'object' && !Array.isArray(settings)) return ok();
        mtrace.error('not settings', settings);
        fail();
      };
      mload.loadRes('global', JsonAsset, take, fail);
    };
    this.attempt(bootTexts.noSettings, load, () => this._start(settings));
  }

  /** Runs the step; on failure, shows the error and offers a retry. */
  private attempt(trouble: string, step: Step, next: () => void): void {
    // Loading can't be called back, so an answer may come after a restart has destroyed the scene.
    // It is dropped here, and the steps need not check for themselves.
    const ok = () => void (this.destroyed || next());
    const again = () => this.attempt(trouble, step, next);
    step(ok, () => void (this.destroyed || this.boot.showTrouble(trouble, again)));
  }

  /**
   * A retry asks for the whole list again, not just for the entry that failed.
   */
  private loadBundles(entries: BundleLoadEntry[], next: () => void, onProgress?: (percent: number) => void): void {
    this.attempt(bootTexts.noAssets, (ok, fail) => mload.loadBundlesAndPkgs(entries, ok, onProgress, fail), next);
  }

  private _start(settings: GlobalSettings): void {
    // Decided before initGlobal, so that the settings it receives already hold the chosen service.
    if (settings.web_eval && Platform.checkFuncIsOpen(FuncIsOpenConst.EVALUATION)) settings.web = settings.web_eval;
    mglobal.initGlobal(settings);
    manimUtil.emptyPool();
    mfGlobal.initFramework();
    // The base class is set up only here, not in `onLoad`, because the settings have to be in
    // place first. Nothing that it creates may be used before this line.
    super.onLoad();
    LogLogic.instance.start(true);
    Application.bootstrap(ApplicationContext);
    this.loadBundles([{ bundleName: BundleName.Loading }], () =>
      mbasis.initBasis(() => {
        this._bindGuiCls();
        if (mapp.bridge?.os === 'android' && !LoginLogic.instance.isAgreePermission()) this.askPermission();
        else this._onPermissionOk();
      }),
    );
  }

  /** The consent screen closes only when the player agrees. Fonts and texts are loaded first so that it can be read. */
  private askPermission(): void {
    // On this path the same entries are requested a second time by `_onPermissionOk`, which
    // doesn't know that they were loaded here.
    this._loadFontRes(() => {
      SDFLabel.initDefault();
      const closeCallback = () => {
        this.boot.showLoading();
        this._onPermissionOk();
      };
      mmodule.showGuiModule(ModuleName.PermissionModule, {
        // The boot view lies above all screens, so it goes only when the consent screen is up, and
        // comes back when that closes.
        showCallback: () => this.boot.hideLoading(),
        closeCallback,
      });
    });
  }

  private _bindGuiCls(): void {
    mclass.runOnTagCls(mclass.TAG.GUI_BINDER, [{ propName: 'bindAll', type: mclass.PROP_TYPE.FUNC }]);
  }

  /**
   * On Android this runs only once the player has agreed, now or in an earlier run, so the SDK
   * must be started from here and no sooner.
   */
  private _onPermissionOk(): void {
    const { thinkData = false, crashAppId } = mglobal.cfg;
    mthinkUtil.setEnable(thinkData);
    void MainLogic.instance; // starts listening for keys
    if (thinkData && crashAppId) mapp.initBugly(crashAppId, false);
    if (mapp.bridge?.os === 'android') Platform.callSdkInit();
    mthinkUtil.setSdkStart();
    mfunc.pipe(true, () => this._onCommonResLoadOver(), [
      next => this._loadFontRes(next),
      next => this._loadCommonRes(next),
    ]);
  }

  /** Also loads the language table, which the first screen needs. */
  private _loadFontRes(next: () => void): void {
    const { langs = {}, lang = '' } = mglobal.cfg;
    // Undefined when the settings name no language or one without an entry. The table is then left
    // out of the list and the language isn't changed.
    const table = langs[lang];
    const entries: BundleLoadEntry[] = [
      {
        bundleName: BundleName.Loading,
        pkgNames: [PkgBundleName.Loading],
        resPaths: [SDF_LABEL.FONT_PATH, SDF_LABEL.BRUSH_PATH],
      },
      { bundleName: BundleName.Font, pkgNames: [PkgBundleName.Font] },
      ...(table ? [{ bundleName: table.bundle, resPaths: [table.res] }] : []),
    ];
    this.loadBundles(entries, () => {
      if (table) mlang.changeLang(lang); // the first attempt may have failed
      next();
    });
  }

  private _loadCommonRes(next: () => void): void {
    const { Proto, Common, Sound, Guide } = BundleName;
    const entries = [
      { bundleName: Proto },
      { bundleName: Common, pkgNames: [PkgBundleName.Common] },
      { bundleName: Sound },
      { bundleName: Guide },
    ];
    // Maps the percentage of these bundles to 30 to 90, so 50 becomes 60. The schemas take the
    // rest, from 90 to 100.
    const onProgress = (percent: number) => this.boot.showLoadingProgress(Math.floor(0.6 * percent) + 30, 100);
    this.loadBundles(
      entries,
      () => {
        SDFLabel.initDefault();
        // A step of its own, so bad schemas get their own message and a retry leaves the bundles
        // above alone.
        this.attempt(bootTexts.badData, (ok, fail) => this.loadSchemas(ok, fail), next);
      },
      onProgress,
    );
  }

  /**
   * Reads every text of the Proto bundle and hands them to ProtoManager together, once the last
   * has come, in whatever order they arrive. Just one of `ok` and `fail` is called: a file that
   * fails adds no text, so the count can't be reached any more.
   */
  private loadSchemas(ok: () => void, fail: () => void): void {
    const read = (bundle: Bundle) => {
      const paths = bundle.paths('all', TextAsset);
      const texts: TextAsset[] = [];
      const take = (asset: TextAsset) => {
        texts.push(asset);
        // With four schemas the first gives 2.5 + 90 in two parts, rounded down to 92, and the
        // last gives 100.
        this.boot.showLoadingProgress(Math.floor((texts.length / paths.length) * 10) + 90, 100);
        if (texts.length < paths.length) return;
        const whole = ProtoManager.initAllProto(
          texts.map(({ path, text }) => ({ name: path, text })),
          PACKETID_2_PROTO,
          PACKET_PACKAGE,
        );
        if (!whole) return failed(new Error('not a schema'));
        // The sources are released only after they have been parsed.
        bundle.releaseAll();
        ok();
      };
      let told = false;
      const failed = (error: Error) => {
        // Several files may fail in one attempt, but the player must be asked only once, and the
        // bundle must not be removed again while a retry is loading it.
        if (told) return;
        told = true;
        mtrace.error('proto load error!!!', error);
        engine.assets.removeBundle(bundle.name); // and all of it is loaded afresh
        fail();
      };
      // With no paths the loop below would request nothing, and the start would wait forever
      // without a message.
      if (!paths.length) return failed(new Error('no schemas'));
      for (const path of paths) mload.loadFromBundle(bundle, path, TextAsset, take, failed);
    };
    mload.getBundleElseLoad(BundleName.Proto, read, fail);
  }

  private _onCommonResLoadOver(): void {
    const mediator = new MainSceneMediator();
    mediator.initialize();
    // A new object at every start, so that nothing of the previous player's data survives a
    // restart.
    muser.myData = new muser.UserData();
    this.mediator = mediator;
    this._createTouchEffectNode();
    this.showGround();
    this.start();
    if (mapp.bridge?.os === 'android') MainLogic.instance.setBackHook(() => this.askToLeave());
    // The hook belongs to the engine and can outlive this scene; once the scene is destroyed, a
    // press just gives false.
    backButton.press = () => !this.destroyed && this.onBackButton();
    this.attempt(
      bootTexts.noAssets,
      (ok, fail) => this.showLogin(ok, fail),
      () => {},
    );
  }

  /**
   * The close callback also runs when the login screen is closed in the ordinary way. `shown`
   * tells the two cases apart: only a screen that closes without ever having shown is a failure.
   */
  private showLogin(ok: () => void, fail: () => void): void {
    let shown = false;
    mmodule.showGuiModule(ModuleName.LoginMainModule, {
      showCallback: () => {
        shown = true;
        this.whenLoaded(() => {
          this.boot.hideLoading();
          ok();
        });
      },
      closeCallback: () => void (shown || fail()), // it could not be built
    });
  }

  /** A screen shows before the last of its pictures has come. */
  private whenLoaded(done: () => void): void {
    let left = PICTURE_SECONDS;
    const timer = JTimer.schedule(this, 0, dt => {
      left -= dt;
      if (engine.assets.counts.loading && left > 0) return;
      timer.stop();
      done();
    });
  }

  /** The browser's. Where nothing leads back, in the town or a fight, the player is asked before he leaves the page. */
  private onBackButton(): boolean {
    if (goBack()) return true;
    if (!mmodule.isModuleOpened(ModuleName.AlertModule)) this.askToLeave();
    return false;
  }

  private askToLeave(): void {
    const leave = () => Platform.platformReport(ReportType.ExitGame);
    // A platform with an exit of its own gets no question from the game. In both cases the report
    // goes out before the game ends.
    if (Platform.isSupportExit()) {
      leave();
      return Platform.exit();
    }
    const lang = mlang.text('BACK');
    const isInTown = mmodule.isModuleTop(ModuleName.MainSceneModule);
    const yesFunc = () => {
      leave();
      mapp.terminateApp();
    };
    // Elsewhere, as in a fight, it might seem to ask about that alone.
    const [msg, yes] = isInTown ? [lang.MSG, lang.YES] : [lang.MSG_GAME, lang.YES_GAME];
    mpopupUtil.alert({ msg, yes, txtAlign: 'center', yesFunc });
  }

  /** Lies behind the login screens. In the game the ground between two scenes is plain. */
  private showGround(): void {
    const ground = this.bgSpNode!.addComponent(Sprite);
    mload.loadSpriteFrameFromBundle(BundleName.Loading, 'scene/login', frame => {
      // The picture may come after the scene has gone, and its sprite with it.
      if (!this.destroyed) ground.frame = frame;
    });
    this.placeGround();
    LoginLogic.instance.addEvent(this, mloginEvent.LOGIN_GAME_SUCC, () => (ground.frame = null));
  }

  /**
   * Puts the ground in the middle of the stage, and has to run again whenever the window changes,
   * as the position is in absolute units.
   */
  private placeGround(): void {
    const { width, height } = mscreen.stageSize;
    this.bgSpNode!.setPosition(width / 2, height / 2);
  }

  protected override onWinSizeChange(): void {
    super.onWinSizeChange();
    this.placeGround();
  }

  // ---- the ripple under the finger ----

  protected override createGRoot(): void {
    super.createGRoot();
    // Listening starts with the root itself, before there is a ripple to show; `_onTouchStart`
    // ignores touches until then.
    this.gRoot.on(UI_EVENT.TOUCH_BEGIN, (evt: UiEvent) => this._onTouchStart(evt), this);
  }

  private _createTouchEffectNode(): void {
    const loader = new UiSkeleton();
    loader.name = loader.node.name = 'spineNode';
    // The ripple lies right under the finger and would otherwise catch touches meant for the
    // controls below it.
    loader.touchable = false;
    this.gRoot.addChild(loader);
    this.touchLoader = loader;
    mspineUtil.setSpine(
      BundleName.Loading,
      'Spine/dianji_fx/dianji_fx',
      loader,
      '',
      false,
      figure => (this.touchFigure = figure),
    );
  }

  private _onTouchStart({ x, y }: UiEvent): void {
    // There is one figure for all touches, so a new one moves it away from the last place and
    // starts the animation over.
    if (!this.touchFigure?.data) return;
    this.touchLoader.setXY(x, y);
    this.touchFigure.play('dianji', false);
  }

  // ---- requests that nobody looks after ----

  private onHttpFail({ code, msg }: HttpReply): void {
    // A reply with code 3 and no message, or an empty one, reads 'code:3 请求失败'.
    mpopupUtil.toast(`code:${code} ${msg || '请求失败'}`);
  }

  /**
   * The status line is left out when there is no status or it is 0; -1, for a request that got no
   * answer, is shown.
   */
  private onHttpError({ url, errType, status }: HttpFault): void {
    mpopupUtil.alert({ msg: `请求发生错误url:${url}\n${errType ?? ''}${status ? `\nstatus:${status}` : ''}` });
  }
}

registerComponent('MainScene', MainScene);
