/*
 * Carries the login traffic in both directions: request functions send packets by id, and the
 * table at the end binds reply ids to handlers, which store the data in `muser.myData` or hand it
 * to a logic. The login reply comes first; its event makes `MainLogic` call `loginInfoReq`, which
 * sends the first requests and calls back once the awaited replies are in. A single `FirstReplies`
 * object does that waiting, so only one wait runs at a time.
 */
import { fClass, mfGlobal, mmodule, mtrace } from '#src/framework';
import type {
  HeartBeatSC,
  KickOfflineSC,
  LoginSC,
  PlayerAttrSC,
  PlayerNameSC,
  PlayerRandomNameSC,
  PlayerSettingInfoSC,
  PlayerSettingSC,
  PlayerSignSC,
  PushWalletInfoSC,
  WalletInfoListSC,
} from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import { mdrafts } from '#src/game/player/drafts';
import { muser } from '#src/game/player/UserData';
import { NameLogic } from '#src/game/features/profile/NameLogic';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { AWAITED_REPLIES, sendFirstRequests, sendLastRequests } from './firstRequests';
import { GameProxy } from '#src/game/net/GameProxy';
import { mloginConst } from './LoginConst';
import { LoginLogic } from './LoginLogic';
import { MainLogic } from './MainLogic';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { msessionSteps } from '#src/game/net/SessionSteps';

const { NAME_CS_TYPE, SIGN_DRAFT } = mloginConst;

/** Counts replies until all awaited ones have arrived. */
@fClass('FirstReplies')
class FirstReplies {
  declare readonly fClassName: string;
  readonly isValid = true;
  private left = new Set<number>();

  wait(ids: readonly number[], done: () => void): void {
    // With no ids `done` would never run, because completion is checked only after an awaited id
    // has been taken out.
    this.left = new Set(ids);
    const proxy = GameProxy.instance;
    // A reconnect may start a new wait while the old one is unfinished. Two listeners would share
    // `left`, and the one that took the last id would call its own, perhaps outdated, `done`.
    proxy.removeByTarget(this);
    proxy.addEvent(this, mserverEvent.RECV_MSG, ({ data: id }) => {
      // `delete` returns false for an id that is not awaited or has already come. Waiting for 4
      // and 7, the arrivals 7, 7, 9, 4 finish at the 4.
      if (!this.left.delete(id)) return;
      mtrace.log('left packId=======>', id, [...this.left]);
      if (this.left.size) return;
      // Removed before `done`, so that a wait started from within `done` keeps its listener.
      proxy.removeByTarget(this);
      done();
    });
  }
}
const replies = new FirstReplies();

/** Asks for all that the features start with, and tells when the first screen can be shown. */
function loginInfoReq(done: () => void): void {
  if (mfGlobal.hrefParams.params.guide === '0') msessionSteps.run('unlockAll');
  RoleCfg.initAttrList();
  // The listener must be in place before the first requests go out, or a reply could pass
  // uncounted.
  replies.wait(AWAITED_REPLIES, () => {
    // These go out only after the awaited replies, and `done` does not wait for their answers.
    sendLastRequests();
    done();
  });
  sendFirstRequests();
  // Read at once, without waiting for replies, so `isNew` must be in `attrInfo` before this
  // function is called.
  if (muser.myData.attrInfo.isNew === 1) reportNewPlayer();
}

function reportNewPlayer(): void {
  mthinkUtil.roleNew();
  mthinkUtil.setUserOnce();
  Platform.platformReport(ReportType.CreatePlayer, mplayerUtil.getPlayerReportData());
}

/** The login, the heartbeat, and the player's attributes and currencies. */
export const mloginProto = {
  loginInfoReq,
  loginReq: (account: string, token: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_LOGIN, { userName: account, token }),
  // `MainLogic` sends this every 10 seconds; if no reply has come by the next beat, it closes the
  // connection and reconnects.
  loginHeartBeatReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_HEART_BEAT),
  loginPlayerAttrReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_ATTR),
  loginWalletReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_MAIN_WALLET),
  loadRoleinfoListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_LOAD_ROLE_INFO),
  settingReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PUSH_PLAY_SETTING),
  loadFormationListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_LOAD_LINEUP_LIST),
  settingOptReq: (optId: number, value: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_PLAY_SETTING, { optId, value }),
  // With `isTask` the type sent is 1, without it 0.
  playerNameReq: (name: string, isTask = false): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_NAME, {
      name,
      type: isTask ? NAME_CS_TYPE.TASK : NAME_CS_TYPE.NORMALE,
    }),
  playerSignReq: (sign: string): void => GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_SIGN, { sign }),
  randomNameReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_RANDOM_NAME),
  accompanyGiftReq: (optionList: number[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ACCOMPANY_GIFT, { optionList }),

  // The player's data is stored before `onLoginGameSucc`, whose event leads `MainLogic` to read
  // `attrInfo` and choose the first screen. Reconnecting stays allowed until a kick-off or a
  // return to the login screen.
  loginRes(message: LoginSC): void {
    mtrace.log('login succ==>', message.playerId);
    muser.myData.doSetPlayerInfo(message);
    GameProxy.instance.setCanReconnect(true);
    LoginLogic.instance.onLoginGameSucc(message);
  },

  // The attributes are stored before the user properties and the login report are sent, so that
  // these can use the new values.
  onLoginPlayerAttrRes(message: PlayerAttrSC): void {
    mthinkUtil.enterGame();
    muser.myData.doSetAttrInfo(message);
    mthinkUtil.setUser();
    mthinkUtil.setSuperProperties();
    Platform.platformReport(ReportType.LoginGame, mplayerUtil.getPlayerReportData());
  },

  onLoginWalletRes: ({ walletLIst }: WalletInfoListSC): void => muser.myData.setWalletInfo(walletLIst),
  onUpdateMoneyRes: ({ walletInfo }: PushWalletInfoSC): void => muser.myData.onUpdateWalletInfo(walletInfo),
  onPushPlayerSettingRes: ({ setting }: PlayerSettingInfoSC): void => muser.myData.doSetSettingInfo(setting),
  onPlayerSettingRes: (message: PlayerSettingSC): void => muser.myData.doUpdateSettingInfo(message),

  // The name shown is the one in the reply, not the one that was typed.
  onPlayerNameRes(message: PlayerNameSC): void {
    mmodule.hideModule(ModuleName.EditNicknameModule);
    muser.myData.doSetPlayerName(message.name);
    mthinkUtil.setName();
    UserInfoLogic.instance.updateUserName(message);
  },

  onPlayerSignRes({ sign }: PlayerSignSC): void {
    mdrafts.drop(SIGN_DRAFT);
    mmodule.hideModule(ModuleName.EditSignModule);
    muser.myData.doSetPlayerSign(sign);
    UserInfoLogic.instance.updateUserSign(sign);
  },

  onRandomNameRes: ({ name }: PlayerRandomNameSC): void => NameLogic.instance.setRandomName(name),
  onHeartBeatRes: (message: HeartBeatSC): void => MainLogic.instance.setHeartBeatRes(message),
  onKickOff: (message: KickOfflineSC): void => MainLogic.instance.setKickOff(message),
};

// Runs when the module is loaded. The handlers are passed as plain functions and use no `this`.
mprotoUtil.bind(mloginProto, {
  [PacketID.WS_MSG_LOGIN]: mloginProto.loginRes,
  [PacketID.WS_MSG_PLAYER_ATTR]: mloginProto.onLoginPlayerAttrRes,
  [PacketID.WS_MSG_MAIN_WALLET]: mloginProto.onLoginWalletRes,
  [PacketID.WS_MSG_PUSH_MONEY]: mloginProto.onUpdateMoneyRes,
  [PacketID.WS_MSG_PUSH_PLAY_SETTING]: mloginProto.onPushPlayerSettingRes,
  [PacketID.WS_MSG_PLAY_SETTING]: mloginProto.onPlayerSettingRes,
  [PacketID.WS_MSG_PLAYER_NAME]: mloginProto.onPlayerNameRes,
  [PacketID.WS_MSG_PLAYER_SIGN]: mloginProto.onPlayerSignRes,
  [PacketID.WS_MSG_PLAYER_RANDOM_NAME]: mloginProto.onRandomNameRes,
  [PacketID.WS_MSG_HEART_BEAT]: mloginProto.onHeartBeatRes,
  [PacketID.WS_MSG_KICK_OFF]: mloginProto.onKickOff,
});
