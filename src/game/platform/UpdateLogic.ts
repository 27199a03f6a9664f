/*
 * Compares the running version with the one the login reply names and, on native clients,
 * downloads newer resources and restarts the game on them. checkUpdate stores the callbacks,
 * _checkVerNew decides from the login data, and doCheckUpdate fetches the version document that
 * onVersion weighs against the manifest in use. doUpdateByManifest then leaves the work to an
 * UpdateManager and ends in onUpdateFinish, onUpdateFail or onAlreadyNew. The instance may be
 * disposed while a request is running, so the continuations check isDisposed before they go on.
 */
import {
  fClass,
  fSingle,
  FSingleBase,
  GameLayer,
  JTimer,
  mapp,
  mevent,
  mfile,
  mlang,
  mmoduleEvent,
  mstring,
  mtrace,
} from '#src/framework';
import type { HttpReply } from '#src/framework/network/Http';
import { mglobal } from '#src/game/config/GlobalData';
import { muser } from '#src/game/player/UserData';
import { mloginApi } from '#src/game/features/login/LoginApi';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { nativeHost } from './host/NativeHost';
import { Platform } from './Platform';
import { UpdateFolder } from './UpdateFolder';
import { UpdateManager } from './UpdateManager';
import { MANIFEST_FILE, type ManifestAsset, readManifest, type UpdateManifest } from './UpdateManifest';

const MEGABYTE = 1048576;
/** How long the completion message stays on screen. */
const RESTART_SECONDS = 1;

type Done = () => void;
/** What the account service says of the newest version: its number, and where to get it. */
type VersionDocument = HttpReply &
  Pick<UpdateManifest, 'version' | 'packageUrl' | 'remoteManifestUrl' | 'remoteVersionUrl'>;

/** Brings native clients to the newest resources after the account login, and tells which versions run. */
@fSingle
@fClass('UpdateLogic')
export class UpdateLogic extends FSingleBase {
  /**
   * Empty where there is no native host; the update code is then skipped. It must stay above
   * folder, whose initializer reads it.
   */
  private host = nativeHost();
  private folder = this.host && new UpdateFolder(this.host);
  /**
   * What the application was installed with. It is kept beside a later update because
   * UpdateManager downloads only files whose md5 differs from this list.
   */
  private _appManifestJson: UpdateManifest | null = null;
  /** Of the last update. */
  private _writeManifesJson: UpdateManifest | null = null;
  /** The last version document that announced an update. */
  private _remoteVerManifestJson: VersionDocument | null = null;
  private _am: UpdateManager | null = null;
  /**
   * True from the start of doUpdateByManifest until its end or failure; checkUpdate and retry do
   * nothing meanwhile.
   */
  private _bUpdateIng = false;
  private _bCanRetry = false;
  private _noUpFunc: Done | null = null;
  private _updateFinishFunc: Done | null = null;
  private _sAppVer = '';

  constructor() {
    super();
    // Runs after the field initializers, which would otherwise reset the manifests to null.
    if (this.host) this.findManifest();
  }

  static override get instance(): UpdateLogic {
    return this.single();
  }

  override dispose(): void {
    // A stopped manager returns before it swaps the staged folder in, so a disposed instance
    // installs nothing.
    this._am?.stop();
    super.dispose();
  }

  /** Of the resources that are in use. */
  private get _curManifestJson(): UpdateManifest | null {
    // A written manifest is kept only if it is newer than the installed one, so it takes
    // precedence. It is never set without _appManifestJson.
    return this._writeManifesJson ?? this._appManifestJson;
  }

  /**
   * Chooses between the installed resources and a downloaded update. With 1.0.5 installed and
   * 1.0.7 downloaded, the download stays in use. With 1.0.7 installed and 1.0.5 downloaded, or
   * with equal versions or an unreadable download, the folder is removed and the game restarts.
   */
  private findManifest(): void {
    const app = this.read(this.host!.resourceRoot + MANIFEST_FILE);
    this._appManifestJson = app;
    if (!app) return mtrace.error('not fund local manifest');
    const { manifest } = this.folder!;
    if (!this.host!.exists(manifest)) return;
    const written = this.read(manifest);
    if (written && mstring.verCmp(app.version, written.version) < 0) return void (this._writeManifesJson = written);
    mtrace.log('isOverlayInstallApp------>app:', app.version, written?.version);
    this.removeUpDir();
    JTimer.callLater(this, () => Platform.restartGame()); // deferred, so that the caller finishes first
  }

  /**
   * Turns an unreadable or malformed manifest into null, so that the constructor does not throw.
   */
  private read(path: string): UpdateManifest | null {
    try {
      return readManifest(this.host!.readFile(path));
    } catch (error) {
      mtrace.error('local manifest load error', path, error);
      return null;
    }
  }

  // ---- versions ----

  getResVer(): string {
    return mglobal.version;
  }
  getAppVer(): string {
    // Asked of the application once and then remembered.
    return this.host ? (this._sAppVer ||= mapp.getAppVersion()) : this.getResVer();
  }
  /** As players see it. */
  getClientVer(): string {
    // Application version 1.2 with resources 1.0.5 gives "1.2.105".
    return this.host ? `${this.getAppVer()}.${this.getResVer().replaceAll('.', '')}` : this.getResVer();
  }

  // ---- the check ----

  /** Runs after the account login; one of the two callbacks continues it. */
  checkUpdate(_unused: boolean, onNone: Done | null = null, onInstalled: Done | null = null): void {
    if (!this.host) return onNone?.();
    // Stored before _checkVerNew runs, because that calls onAlreadyNew, which takes the callback
    // from here. During a running update the newer callback replaces the older one.
    this._noUpFunc = onNone;
    // An old application ends here with neither callback called, since its dialog only leads to
    // quitting.
    if (this._bUpdateIng || this._checkVerNew() !== 'resources') return;
    muiUtil.showLoading({ desc: mlang.text('UPDATE').CHECK_ING, showProText: false });
    this._updateFinishFunc = onInstalled;
    this.doCheckUpdate();
  }

  /** The client stayed open while a new version came out. */
  doCheckByReconnectLoginGameSucc(): void {
    // Either kind of outdated version restarts; null lets the session go on.
    if (this._checkVerNew()) Platform.restartGame();
  }

  /**
   * Tells the player that the application or its resources are too old. An old application downloads nothing: either
   * button quits it.
   */
  private _checkVerNew(): 'application' | 'resources' | null {
    const { verion = '', appVer, appUrl } = muser.myData.loginInfo;
    mtrace.log('checkUpdate version--->remote:', verion, 'local:', this.getResVer());
    // The application is compared first and wins over the resources. Without both a version and an
    // address this step is skipped, as there would be nothing to open.
    if (appVer && appUrl && mstring.verCmp(appVer, this.getAppVer()) > 0) {
      this.removeUpDir();
      const leave = () => mapp.terminateApp();
      const fetchApp = () => {
        Platform.openUrl(appUrl);
        leave();
      };
      this.ask(mlang.text('UPDATE').NEW_APP, fetchApp, leave);
      return 'application';
    }
    if (mstring.verCmp(this.getResVer(), verion) < 0) return 'resources';
    this.onAlreadyNew();
    return null;
  }

  private doCheckUpdate(): void {
    const { CHECK_FAIL } = mlang.text('UPDATE');
    // Builds one handler for each kind of failure; the kind is put into the message. Both lead to
    // the retry dialog.
    const failed = (kind: string) => () =>
      void (this.isDisposed || this.onUpdateFail(mstring.replaceString(CHECK_FAIL, kind)));
    const heard = (reply: HttpReply) => void (this.isDisposed || this.onVersion(reply as VersionDocument));
    // The changing t parameter makes each address new, so that a cached version document does not
    // answer.
    mloginApi.getVersion(
      '',
      heard,
      failed('fail'),
      failed('error'),
      `${muser.myData.loginInfo.resAddr}?t=${Date.now()}`,
    );
  }

  private onVersion(remote: VersionDocument): void {
    mtrace.log('remote version---->', remote);
    // The document is compared with the manifest, not with getResVer as in _checkVerNew, so the
    // answer can still be that nothing is newer. Without a manifest there is nothing to update
    // from, and the login simply continues.
    const current = this._curManifestJson;
    if (current && mstring.verCmp(String(remote.version), current.version) > 0)
      return void this.doUpdateByManifest(remote);
    if (current) mthinkUtil.checkUpdate(current.version, false);
    muiUtil.hideLoading();
    this.onAlreadyNew();
  }

  private onAlreadyNew(): void {
    if (this._curManifestJson) mthinkUtil.updateDone(this._curManifestJson.version);
    // Cleared before the call, so that it runs once and a check started inside it can store its
    // own callback.
    const goOn = this._noUpFunc;
    this._noUpFunc = null;
    goOn?.();
  }

  // ---- the update ----

  private async doUpdateByManifest(remote: VersionDocument): Promise<void> {
    const { packageUrl, remoteManifestUrl, remoteVersionUrl } = remote;
    this._remoteVerManifestJson = remote;
    // Changes the manifest in use in place: the addresses become those of the version document,
    // while version and assets stay as the basis for comparison. UpdateManager reads all its
    // addresses from this object.
    const current = Object.assign(this._curManifestJson!, { packageUrl, remoteManifestUrl, remoteVersionUrl });
    const manager = new UpdateManager(this.host!, this.folder!, this._appManifestJson!, current, (path, asset) =>
      this.checkFileMd5(path, asset),
    );
    this._am = manager;
    this._bUpdateIng = true;
    let isNew = false;
    try {
      isNew = await manager.check();
      // The instance may have been disposed during the wait. The same holds after the update,
      // because a stopped manager returns normally instead of throwing.
      if (this.isDisposed) return;
      mthinkUtil.checkUpdate(current.version, isNew);
      if (isNew) await this.doUpdate(manager);
    } catch (error) {
      if (this.isDisposed) return;
      mtrace.error('Update failed. ', error);
      // If isNew is still false, the check itself failed and nothing has been reported yet;
      // otherwise the result was already sent above.
      if (!isNew) mthinkUtil.checkUpdate(current.version, false);
      return this.onUpdateFail();
    }
    if (this.isDisposed) return;
    this._bUpdateIng = false;
    if (isNew) return this.onUpdateFinish();
    muiUtil.hideLoading();
    this.onAlreadyNew();
  }

  private async doUpdate(manager: UpdateManager): Promise<void> {
    mthinkUtil.updateStart(this._remoteVerManifestJson!.version);
    await manager.update(() => this.onUpdateProgress());
  }

  /**
   * UpdateManager asks this before it reuses a staged or earlier file and again after writing one.
   * A mismatch before writing only means that the file has to be fetched.
   */
  private checkFileMd5(path: string, { md5 }: ManifestAsset): boolean {
    const actual = mfile.getFileMd5(path);
    if (actual === md5) return true;
    mtrace.log('checkFileMd5--fail->', path, md5, actual);
    return false;
  }

  /**
   * Runs after each file, including reused and failed ones. With 1572864 of 3145728 bytes done,
   * the text ends in "1.50MB/3.00MB". The final call shows the total on both sides.
   */
  private onUpdateProgress(final = false): void {
    const { downloadedBytes, totalBytes } = this._am!;
    const totalCount = totalBytes / MEGABYTE;
    const completedCount = final ? totalCount : downloadedBytes / MEGABYTE;
    const descText = `${mlang.text('UPDATE').UPDATE_PROGRESS}${completedCount.toFixed(2)}MB/${totalCount.toFixed(2)}MB`;
    mevent.dispatchFEventWith(mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, { descText, completedCount, totalCount });
  }

  private onUpdateFinish(): void {
    mtrace.log('Update finished. ');
    this.onUpdateProgress(true);
    // Picked before destroy, while the instance still holds the callback; without one the whole
    // game restarts.
    const restart = this._updateFinishFunc ?? (() => Platform.restartGame());
    UpdateLogic.destroy(); // the next one reads the new manifests
    // The timer belongs to the class, because the instance is already gone.
    new JTimer().timeOut(UpdateLogic, RESTART_SECONDS, restart);
  }

  /**
   * The player either retries or quits. The flags are set before the dialog opens, because retry
   * refuses to run unless they allow it.
   */
  private onUpdateFail(message = mlang.text('UPDATE').UPDATE_FAIL): void {
    this._bCanRetry = true;
    this._bUpdateIng = false;
    this.ask(
      message,
      () => this.retry(),
      () => mapp.terminateApp(),
    );
  }

  private retry(): void {
    mtrace.log('retry---------------->');
    if (this._bUpdateIng || !this._bCanRetry) return;
    // One failure permits one retry. It starts again from the version document, and files already
    // staged for the same manifest are reused.
    this._bCanRetry = false;
    this.doCheckUpdate();
  }

  /** Above the loading screen. */
  private ask(msg: string, yesFunc: Done, noFunc: Done): void {
    mpopupUtil.alert({ msg, yesFunc, noFunc, mustAnswer: true }, GameLayer.Top);
  }

  /** Reverts to the installed resources. Returns whether an update was removed, in which case the game must restart. */
  removeUpDir(): boolean {
    // Without a native host there is no update folder and so nothing to remove.
    if (!this.folder) return false;
    mtrace.log('removeUpDir-------------------->');
    return this.folder.remove();
  }
}

// The instance is looked up at the time of the call, since a finished update destroys the one
// before.
msessionSteps.bind({ newVersions: () => UpdateLogic.instance.doCheckByReconnectLoginGameSucc() });
