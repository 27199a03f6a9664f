import { HtmlTextParser } from '#src/engine';
import { fClass, fSingle, FSingleBase, mlang, mmodule, mstring, mtime, mtrace, type OpenData } from '#src/framework';
import type {
  CdKeyReceiveSC,
  GetPersonalSC,
  LookPlayerFormationSC,
  LookPlayerInfoSC,
  LookPlayerRoleSC,
  PersonalItemsSC,
  PersonalSettingSC,
  PlayerNameSC,
  PlayerTitleResetSC,
  PlayerTitleSC,
  PlayerTitleUpSC,
  ReceiveInfo,
  UpdatePlayerTitleSC,
} from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { showAnswer } from '#src/game/shell/showAnswer';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { FactionCfg } from './FactionCfg';
import { UserInfoConst } from './UserInfoConst';
import { muserInfoEvent, USER_INFO_EVENT } from './UserInfoEvent';

/** A look that the player got and has not looked at yet. */
interface UnseenLook {
  type: number;
  id: number;
  /** 0: it never ends. */
  endtime: number;
}

const { PERSONAL_LOCAL_KEY } = UserInfoConst;
const CODE_ACCEPTED = 1;
/** Letters of a wrong code that are repeated to the player. */
const LONGEST_CODE = 16;

/** The player's looks, title rewards and prestige boxes. Answers about other players pass through as events. */
@fSingle
@fClass('UserInfoLogic')
export class UserInfoLogic extends FSingleBase {
  private _personalItems: PersonalItemsSC | null = null;
  private _receivedRewardBox: number[] | null = null;
  private _receivedGoodTitleRewardList: number[] | null = null;
  private _receivedEvilTitleRewardList: number[] | null = null;

  static override get instance(): UserInfoLogic {
    return this.single();
  }

  /** The owned looks by type. */
  get PersonalItem(): PersonalItemsSC | null {
    return this._personalItems;
  }
  /** The prestige levels whose box is claimed. */
  get ReceivedRewardBox(): readonly number[] | null {
    return this._receivedRewardBox;
  }
  get ReceiveddGoodTitleReward(): readonly number[] | null {
    return this._receivedGoodTitleRewardList;
  }
  get ReceivedEvilTitleReward(): readonly number[] | null {
    return this._receivedEvilTitleRewardList;
  }

  // ---- the player's own texts ----

  getUserSign(sign = muser.myData.attrInfo.sign): string {
    return sign || mlang.text('SIGN').SIGN_DEFAULT;
  }

  getUserForce(isHonest = muser.myData.isHonest): string {
    return isHonest ? '江湖正道' : '江湖邪道';
  }

  /** A prestige level as text. */
  getTitteTxt(level = muser.myData.attrInfo.level): string {
    return String(level);
  }

  /** The points, and those that the level needs. At the last level they go on growing. */
  getPrestigeTxt(points = muser.myData.attrInfo.exp, level = muser.myData.attrInfo.level): string {
    const needed = FactionCfg.getFactionCfg(level)?.ExpNum ?? 0;
    return `${mstring.numFormat(Math.min(points, needed))}/${mstring.numFormat(needed)}`;
  }

  getRemainingPrestige(): number {
    const { level, exp } = muser.myData.attrInfo;
    return (FactionCfg.getFactionCfg(level)?.ExpNum ?? 0) - exp;
  }

  getFormationList(): TeamPosInfo[] {
    return muser.myData.getFmtTeamPosMap(mcommonConst.FORMATION_FID.TRAVEL, 0) ?? [];
  }

  /** Item id and count of the gift for each new level. */
  getUserUpgradeReward(): string[] {
    return String(CommonCfg.getGlobalId(GLOBAL_ID.UPGRADE_REWARD)?.Value[0]).split('_');
  }

  /** The label for this moral value. */
  getUserJustvalGain(value = muser.myData.attrInfo.moral): string {
    return FactionCfg.getJustvalGainList().find(row => row.JusticeValMin <= value)?.Title ?? '';
  }

  /** The emblem's picture in the package Lobby, and the level's text. */
  getTitleUrl({ LayerNum, NumToString }: Row<'faction_upgrade'>): [picture: string, text: string] {
    return [`W_ty_chenhdj_${LayerNum}`, NumToString];
  }

  updateUserName(message: PlayerNameSC): void {
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_USER_NAME, message);
  }

  updateUserSign(sign: string): void {
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_USER_SIGN, sign);
  }

  // ---- looks ----

  getPersonalItem(message: PersonalItemsSC): void {
    this._personalItems = message;
    this.dispatchEventWith(USER_INFO_EVENT.GET_PERSONAL_ITEM, message);
  }

  /** Whatever its end time. */
  personalItemIsHave(type: number, id: number): boolean {
    return !!this._personalItems?.items[type]?.list.some(item => item.id === id);
  }

  /** Called when the player gains a cosmetic. */
  updatePersonalItem(message: GetPersonalSC): void {
    const { type, item } = message;
    if (!item) return;
    this.addPersonaLocalDataItem(message);
    const { items } = (this._personalItems ??= { items: {} });
    const owned = items[type]?.list ?? [];
    const isKnown = this.personalItemIsHave(type, item.id);
    items[type] = { type, list: isKnown ? owned.map(one => (one.id === item.id ? item : one)) : [...owned, item] };
    // Queued: looks also come with heroes and story rewards, in the middle of a guide, a dialogue or a fight.
    mpopupUtil.showPop(ModuleName.PersonalPopModule, { personalItem: { type, id: item.id } });
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_PERSONAL_ITEM, message);
  }

  updatePersonalSetting({ setting }: PersonalSettingSC): void {
    muser.myData.doSetPersonalSetting(setting);
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_PERSONAL_SETTING);
  }

  /** The unseen looks. Those that have ended are dropped from the store. */
  getePersonalLocalData(): UnseenLook[] {
    const now = mtime.getTime();
    const kept = keptJson(PERSONAL_LOCAL_KEY);
    const all = Array.isArray(kept) ? (kept as (UnseenLook | null)[]) : [];
    const list = all.filter((look): look is UnseenLook => !!look && !(look.endtime > 0 && look.endtime < now));
    if (list.length < all.length) this.storeUnseen(list);
    return list;
  }

  addPersonaLocalDataItem({ type, item }: GetPersonalSC): void {
    if (!item) return;
    this.storeUnseen([...this.getePersonalLocalData(), { type, id: item.id, endtime: item.endTime }]);
    this.dispatchEventWith(USER_INFO_EVENT.RUSH_PERSONAL_RED_POINT);
  }

  removePeronalLocalItem(type: number, id: number): void {
    this.storeUnseen(this.getePersonalLocalData().filter(look => look.type !== type || look.id !== id));
    this.dispatchEventWith(USER_INFO_EVENT.RUSH_PERSONAL_RED_POINT);
  }

  private storeUnseen(list: UnseenLook[]): void {
    muser.myData.localStorage?.setItem(PERSONAL_LOCAL_KEY, JSON.stringify(list));
  }

  // ---- titles and prestige ----

  setRoleTitleData(message: PlayerTitleSC): void {
    this._receivedRewardBox = [...message.gotExpRewardList];
    this._receivedGoodTitleRewardList = [...message.gotGoodTitleRewardList];
    this._receivedEvilTitleRewardList = [...message.gotEvilTitleRewardList];
  }

  updateRoleTitleData(message: UpdatePlayerTitleSC): void {
    const { gotExpRewardList, gotGoodTitleReward, gotEvilTitleReward } = message;
    (this._receivedRewardBox ??= []).push(...gotExpRewardList);
    if (gotGoodTitleReward) (this._receivedGoodTitleRewardList ??= []).push(gotGoodTitleReward);
    if (gotEvilTitleReward) (this._receivedEvilTitleRewardList ??= []).push(gotEvilTitleReward);
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_ROLE_TITLE_DATA, message);
  }

  updateTitleLevel({ level, itemList }: PlayerTitleUpSC): void {
    this.changeTitle(level, { oldLevel: muser.myData.attrInfo.title, itemList });
  }

  titleReSet({ itemList, goodOrEvil }: PlayerTitleResetSC): void {
    this.changeTitle(0, { oldLevel: muser.myData.attrInfo.title, itemList, oldCamp: goodOrEvil });
  }

  private changeTitle(level: number, change: OpenData<'RoleTitleChangeModule'>): void {
    muser.myData.deSetRoleTitle(level);
    if (!showAnswer(ModuleName.RoleTitleChangeModule, change)) muiUtil.showReward(change.itemList);
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_ROLE_TITLE_LEVEL, level);
  }

  /** Whether the next title can be had. */
  updateTitleRedStatu(): boolean {
    const { attrInfo, isHonest } = muser.myData;
    const row = attrInfo && FactionCfg.getRoleTitleCfg()?.[attrInfo.title];
    if (!row) return false;
    const [item, count = 0] = row.UpgradeCost;
    const fame = Math.abs(isHonest ? row.JusticeValGood : row.JusticeValEvil);
    return (
      Math.abs(attrInfo.moral) >= fame &&
      attrInfo.fight >= row.Power &&
      (!item || BagLogic.instance.getPayableNum(item) >= count)
    );
  }

  /** Whether a prestige box can be claimed, among all levels or those of the range. */
  updateExpRedStatus(from = 1, to = Infinity): boolean {
    const claimed = this._receivedRewardBox;
    if (!claimed) {
      mtrace.warn('the title data has not arrived');
      return false;
    }
    for (let level = from; level <= Math.min(to, muser.myData.attrInfo.level); level++)
      if (!claimed.includes(level)) return true;
    return false;
  }

  /** Tells where on the world map a title can be given up. */
  moralMinimizeTips(): void {
    const [map, building, , option, text] = CommonCfg.getGlobalId(GLOBAL_ID.TITLE_RESET)?.Value ?? [];
    const msg = mstring.replaceString(
      String(text),
      WorldCfg.getWorldMapCfg(Number(map))?.MapName ?? '',
      WorldCfg.getWorldBuildCfg(Number(building))?.BuildName ?? '',
      WorldCfg.getWorldOptCfg(Number(option))?.OptionName ?? '',
    );
    mmodule.showGuiModule(ModuleName.AlertModule, { msg, yes: '确认', no: '取消' });
  }

  /** What a deed has done to the player's name, also where it changes the side. */
  tellMoral(before: number, after: number): void {
    if (after === before) return;
    const { MORAL_UP, MORAL_DOWN, MORAL_TO_GOOD, MORAL_TO_EVIL } = mlang.text('TOAST');
    const isSameSide = before >= 0 === after >= 0;
    const text = after > before ? (isSameSide ? MORAL_UP : MORAL_TO_GOOD) : isSameSide ? MORAL_DOWN : MORAL_TO_EVIL;
    mpopupUtil.toast(mstring.replaceString(text, Math.abs(after - before)));
  }

  moralMinimizeAgainTips(): void {
    mpopupUtil.toast(mlang.text('TOAST').MORAL_MINX_AGAIN_TIPS);
  }

  // ---- replies that only screens need ----

  getUserInfo(reply: LookPlayerInfoSC): void {
    this.dispatchEventWith(muserInfoEvent.GET_USER_INFO, reply);
  }

  getUserRoleInfo(reply: LookPlayerRoleSC): void {
    this.dispatchEventWith(muserInfoEvent.GET_USER_ROLE_INFO, reply);
  }

  onLookFormation(reply: LookPlayerFormationSC): void {
    this.dispatchEventWith(muserInfoEvent.PLAYER_FORMATION_INFO, reply);
  }

  setCdKeyReward(reply: CdKeyReceiveSC): void {
    this.dispatchEventWith(muserInfoEvent.GET_CDKEY_REWARD, reply);
    this.showRedeemed(reply.infos);
  }

  /** One after the other; a reward holds up the rest until it is closed. */
  private showRedeemed([first, ...rest]: readonly ReceiveInfo[]): void {
    if (!first) return;
    if (first.state === CODE_ACCEPTED) return muiUtil.showReward(first.items, () => this.showRedeemed(rest));
    const { CDKEY_ERRO } = mlang.text('USER_INFO');
    const { cdKey } = first;
    const code = cdKey.length > LONGEST_CODE ? `${cdKey.slice(0, LONGEST_CODE)}…` : cdKey;
    mpopupUtil.toast(mstring.replaceString(CDKEY_ERRO, HtmlTextParser.escape(code)));
    this.showRedeemed(rest);
  }
}
