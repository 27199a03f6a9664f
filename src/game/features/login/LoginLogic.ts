import type { BinaryAsset } from '#src/engine';
import {
  fClass,
  fSingle,
  FSingleBase,
  FutureTimeManager,
  mfGlobal,
  mlang,
  mmodule,
  mrelease,
  mstring,
} from '#src/framework';
import type { LoginSC } from '#src/gen/messages';
import { GameCfg } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { readArchive } from '#src/game/config/reading/readArchive';
import type { LoginInfo } from '#src/game/player/LoginInfo';
import { mnoticeApi } from '#src/game/features/notice/NoticeApi';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mloginConst } from './LoginConst';
import { mloginEvent } from './LoginEvent';
import { type ServerListEntry, ServerListModel, type ServerListReply } from './ServerList';

/** Kept on this device as "1" or "0". */
const AGREED = { PRIVACY: 'vrel_a', PERMISSION: 'vrel_p' } as const;

const isAgreed = (key: string): boolean => mfGlobal.localStorage?.getItem(key) === '1';
const setAgreed = (key: string, agreed: boolean): void => mfGlobal.localStorage?.setItem(key, agreed ? '1' : '0');

/** The login progress and the chosen server. Lives until the restart. */
@fSingle
@fClass('LoginLogic')
export class LoginLogic extends FSingleBase {
  private _serverMap = new ServerListModel();
  private _oCurSel: ServerListEntry | null = null;
  private _bLoginSucc = false;

  static override get instance(): LoginLogic {
    return this.single();
  }

  // ---- consent ----

  isAgreePrivacy(): boolean {
    return isAgreed(AGREED.PRIVACY);
  }
  setAgreePrivacy(agreed: boolean): void {
    setAgreed(AGREED.PRIVACY, agreed);
  }
  isAgreePermission(): boolean {
    return isAgreed(AGREED.PERMISSION);
  }
  setAgreePermission(agreed: boolean): void {
    setAgreed(AGREED.PERMISSION, agreed);
  }

  /** Asks a player who has not accepted the agreements yet; who says yes goes on with `onAgreed`. */
  checkAgree(showAlert = true, onAgreed?: () => void): boolean {
    if (this.isAgreePrivacy()) return true;
    const { TIP_AGREE, AGREE_CHECK } = mlang.text('LOGIN');
    const richClick = { onClickUser: () => muiUtil.openUserAgree(), onClickPrivacy: () => muiUtil.openPrivacy() };
    const yesFunc = () => {
      this.setAgreePrivacy(true);
      onAgreed?.();
    };
    if (showAlert) mpopupUtil.alert({ msg: mstring.replaceString(TIP_AGREE, AGREE_CHECK), richClick, yesFunc });
    return false;
  }

  // ---- servers ----

  setServerList(reply: ServerListReply): void {
    this._serverMap = new ServerListModel(reply);
    if (this._oCurSel) this._oCurSel = this._serverMap.map.get(this._oCurSel.id) ?? this._oCurSel;
  }
  getServer(): ServerListModel {
    return this._serverMap;
  }
  setSelServer(server: ServerListEntry): void {
    this._oCurSel = server;
  }
  get selServer(): ServerListEntry {
    return this._oCurSel ?? this._serverMap.lastLogin ?? { id: 0, name: '' };
  }
  /** The chosen server lets nobody in, or there is none to choose. */
  get isServerClosed(): boolean {
    const { status, ip_extranet } = this.selServer;
    return status === mloginConst.SERVER_STATUS.MAINTENANCE || !ip_extranet;
  }
  getServerFlagPage(server: ServerListEntry): 'stop' | 'full' | 'new' {
    return this._serverMap.flagOf(server);
  }

  // ---- announcements ----

  private noticeRequests = 0;

  /** With the flag, also toasts when there are no notices. Nothing opens if the player has pressed enter meanwhile. */
  getNoticeAndShow(onFound?: () => void, toastWhenNone = false): void {
    const request = ++this.noticeRequests;
    mnoticeApi.getNotice(list => {
      if (!mmodule.isModuleShow(ModuleName.LoginEnterModule) || mmodule.isShowByModule(ModuleName.LoadingMainModule))
        return;
      if (list.length) onFound?.();
      if (request < this.noticeRequests) return; // the answer to the last tap opens them, once
      if (list.length) {
        mmodule.showGuiModule(ModuleName.NoticeMainModule);
      } else if (toastWhenNone) mpopupUtil.toast(mlang.text('NOTICE').EMPTY);
    });
  }

  // ---- login ----

  onLoginApiSucc(info: LoginInfo): void {
    muser.myData.setLoginInfo(info);
    muser.myData.saveAccount();
    this.dispatchEventWith(mloginEvent.LOGIN_API_SUCC);
  }

  onLoginGameSucc({ currentTime }: LoginSC): void {
    this._bLoginSucc = true;
    FutureTimeManager.instance.setNowTime(currentTime);
    this.dispatchEventWith(mloginEvent.LOGIN_GAME_SUCC);
  }

  setLoginSucc(flag: boolean): void {
    this._bLoginSucc = flag;
  }
  /** From the game server's reply on, until the connection is lost. */
  get isLoginSucc(): boolean {
    return this._bLoginSucc;
  }

  /** The tables are read once per run. A damaged archive is forgotten, so that the next load fetches it again. */
  parseCfgBin(archive: BinaryAsset, done?: () => void, failed?: () => void): void {
    const inited = () => {
      this.dispatchEventWith(mloginEvent.CFG_BIN_INITED);
      done?.();
    };
    if (GameCfg.isAllInited) inited();
    else
      readArchive(archive.bytes, inited, () => {
        mrelease.releaseAsset(archive);
        failed?.();
      });
  }
}
