/*
 * Keeps the logged-in player's attributes, currencies, settings, account, heroes and line-ups in
 * memory and announces changes. Methods named after messages write into long-lived objects, mostly
 * by copying the fields a message carries, and then fire an event or call the handlers of one id.
 * For attributes and heroes an older state is kept beside the present one, and differences are
 * worked out from the two when asked. Heroes have to be there before line-ups, because a line-up
 * is stored with the data of its heroes. At the end the module fills the hooks in `owned`, through
 * which other code can ask about the player without this class.
 */
import {
  fClass,
  fSingle,
  FSingleBase,
  LocalStorage,
  mfGlobal,
  mobject,
  mtime,
  mtrace,
  type PropertyFunc,
  withData,
} from '#src/framework';
import type {
  ExquisiteInfo,
  FightFormation,
  LoginSC,
  PlayerAttrSC,
  PlayerSetting,
  PushPlayerAttrSC,
  RoleInfoSC,
  WalletBaseInfo,
} from '#src/gen/messages';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { owned } from '#src/game/config/owned';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { FormationTeamsInfo } from '#src/game/lineup/FormationTeamsInfo';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { secretStore } from '#src/game/platform/secretStore';
import { FormationStore } from './FormationStore';
import type { LoginInfo } from './LoginInfo';
import { OpenSaves } from './OpenSaves';
import { newPlayerAttr, type PlayerAttr } from './PlayerAttr';
import { newRoleAttrs, newRoleInfo, type RoleInfo } from './RoleInfo';

/**
 * The two made with `withData` hand the hero's message to the handler; the others only say that
 * something changed.
 */
const USER_DATA_EVENT = {
  SET_PLAYER_DATA: 'SET_PLAYER_DATA',
  SET_WALLET_DATA: 'SET_WALLET_DATA',
  WALLET_UPDATE: 'WALLET_UPDATE',
  SETTING_INFO_UPDATE: 'SETTING_INFO_UPDATE',
  NEW_KNIGHT: withData<RoleInfoSC>('NEW_KNIGHT'),
  ROLE_INFO_UPDATE: withData<RoleInfoSC>('ROLE_INFO_UPDATE'),
} as const;

/** Followed by the id of the attribute or currency, and by that of the setting. */
const PROPERTY_PLAYER_ATTR = 'PlayerAttr';
const PROPERTY_PLAYER_SETTING = 'PlayerSetting';

/**
 * The only ids a pushed attribute may change. Currencies come through the wallet methods, and a
 * push for another id is logged and dropped.
 */
const PUSHED_ATTRS: readonly number[] = [GLOBAL_ID.USER_LEVEL, GLOBAL_ID.USER_HEAD, GLOBAL_ID.USER_FIGHT];
/**
 * A storage key: with another spelling, accounts remembered on devices would no longer be found.
 */
const ACCOUNT = 'Acount';
const PASSWORD = 'Password';
const { FORMATION_FID, COMMON_STATUS } = mcommonConst;

export interface AttrValue {
  attrId: number;
  value: number;
}

/**
 * The logged-in player's data. Server messages write it and features read it. A replaced list fires one event; a
 * single changed value fires its own event with the new value.
 */
@fSingle
@fClass('UserData')
export class UserData extends FSingleBase {
  /** None before the login's reply. */
  attrInfo!: PlayerAttr;
  /** As the attributes were when they last arrived, and each one before its last change. */
  attrOldInfo = this.newAttrs();
  readonly setting = new Map<number, number>();
  /**
   * Begins empty and gets the remembered account in the constructor; a login puts a whole new
   * object in its place.
   */
  loginInfo: LoginInfo = {};
  /** What this player keeps on this device; open from the login's reply on. */
  localStorage: LocalStorage | null = null;

  private missions = new Set<number>();
  /**
   * By `roleUId`. `rolesByCfg` points to the same objects, so a change made through one map shows
   * in the other.
   */
  private roles = new Map<string, RoleInfo>();
  /** Of several with one config id, the one added last. */
  private rolesByCfg = new Map<number, RoleInfo>();
  /**
   * Snapshots by `roleUId`, there only for heroes that `doCopyOldRoleInfo` was called for.
   */
  private oldRoles = new Map<string, RoleInfo>();
  /**
   * Looks heroes up at the moment a line-up is saved; one added later does not appear in it
   * afterwards.
   */
  private formations = new FormationStore(roleUId => this.roles.get(roleUId));

  private readonly lineupSaves = new OpenSaves();

  constructor() {
    super();
    this.initLocalAccount();
    // A refused save leaves the shown line-up in doubt. The counts have to go as well: with one
    // still open, the reloaded line-up would pass for the answer to an earlier save and be
    // skipped.
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      if (id !== PacketID.WS_MSG_FACTION_INFO_UPDATE) return;
      this.lineupSaves.clear();
      GameProxy.sendMessage(PacketID.WS_MSG_LOAD_LINEUP_LIST);
    });
  }

  // ---- attributes and currencies ----

  doSetPlayerInfo(message: LoginSC): void {
    // The login's reply and the attribute message fill the same object, whichever comes first.
    mobject.copyProps((this.attrInfo ??= this.newAttrs()), message);
    const name = `p_${message.playerId}`;
    // The same player logging in again keeps his open store, and with it the references others
    // hold.
    if (this.localStorage?.rootKey === name) return;
    this.cleanLocalPlayer();
    this.localStorage = new LocalStorage(name);
  }

  doSetAttrInfo(message: PlayerAttrSC): void {
    mobject.copyProps((this.attrInfo ??= this.newAttrs()), message);
    // From here on the differences are 0 until something changes. The copy goes into a new
    // attributes object because a plain copy can't carry the private function behind `deltaId`.
    this.attrOldInfo = Object.assign(this.newAttrs(), mobject.deepCopy(this.attrInfo));
    this.dispatchEventWith(USER_DATA_EVENT.SET_PLAYER_DATA);
  }

  doUpdateAttrInfo(message: PushPlayerAttrSC): void {
    const { attrType, value } = message;
    // The value may arrive as text, such as '12', and is stored as a number.
    if (PUSHED_ATTRS.includes(attrType)) this.changeAttr(attrType, Number(value));
    else mtrace.error('doUpdateAttrInfo error not allow !!!', message);
  }

  /**
   * Sets the listed ids and leaves others as they are. Neither the old values nor the handlers of
   * single ids are touched.
   */
  setWalletInfo(list: readonly WalletBaseInfo[]): void {
    this.attrInfo ??= this.newAttrs();
    for (const { id, num } of list) this.attrInfo[id] = num;
    this.dispatchEventWith(USER_DATA_EVENT.SET_WALLET_DATA);
  }

  onUpdateWalletInfo({ id, num }: WalletBaseInfo): void {
    this.changeAttr(id, num);
    this.dispatchEventWith(USER_DATA_EVENT.WALLET_UPDATE);
  }

  /** 0 for what never arrived. */
  getPlayerAttrByItemId(id: number): number {
    return this.attrInfo?.[id] ?? 0;
  }
  getPlayerOldAttrByItemId(id: number): number {
    return this.attrOldInfo[id] ?? 0;
  }

  /** The handler gets the new value. */
  addAttrChangeFunc(id: number, func: PropertyFunc<number>, target: object): void {
    this.addPropertyChangeFunc(PROPERTY_PLAYER_ATTR, id, func, target);
  }

  /**
   * Makes the level's rise 0 again, for instance from 12 - 10 to 12 - 12.
   */
  updateOldLevel(): void {
    this.attrOldInfo.level = this.attrInfo.level;
  }
  /**
   * Like the setters that follow, it fires no event and needs `attrInfo` to exist already.
   */
  doSetPlayerName(name: string): void {
    this.attrInfo.playerName = name;
  }
  doSetPlayerSign(sign: string): void {
    this.attrInfo.sign = sign;
  }
  doSetPersonalSetting(personal: Record<number, number>): void {
    this.attrInfo.personal = personal;
  }
  deSetRoleTitle(title: number): void {
    this.attrInfo.title = title;
  }
  setFirstRecharge(state: number): void {
    this.attrInfo.firstRecharge = state;
  }

  setGangId(id: number): void {
    // Must be asked before the new id is written; afterwards a player who just joined would look
    // like an old member and the request would be left out.
    if (!this.checkIsInJunto() && id > 0) mjuntoProto.toJuntoOfferRewardInfo();
    this.attrInfo.gangId = id;
  }
  checkIsInJunto(): boolean {
    return this.attrInfo?.gangId > 0;
  }

  /** The day of its opening is the first. */
  getCrossServerOpenDays(): number {
    const opened = this.attrInfo?.crossServerOpenTime;
    // The added millisecond puts the borders right: at the opening itself it gives 1 instead of 0,
    // and exactly one day later 2 instead of 1.
    return opened ? Math.ceil((mtime.getTime() - opened + 1) / mtime.ONE_DAY_MILLSECS) : 0;
  }

  /**
   * Not the opposite of `isEvil`: until moral has arrived, both are false.
   */
  get isHonest(): boolean {
    return this.attrInfo?.moral >= 0;
  }
  get isEvil(): boolean {
    return this.attrInfo?.moral < 0;
  }
  get isTest(): boolean {
    return mfGlobal.isDebug();
  }

  /** Missions whose fights were watched to the end. */
  setBattleMissionId(id: number): void {
    // Kept in memory only, so it lasts as long as this object.
    this.missions.add(id);
  }
  checkBattleMissionId(id: number): boolean {
    return this.missions.has(id);
  }

  private newAttrs(): PlayerAttr {
    // Reads both objects at the time of the call, so replacing `attrOldInfo` does no harm, and old
    // and new attributes give the same answer.
    return newPlayerAttr(id => this.getPlayerAttrByItemId(id) - this.getPlayerOldAttrByItemId(id));
  }

  /**
   * Old value first, then the new one, then the handlers, so that a handler can already ask
   * `deltaId`. Silver going from 300 to 250 gives -50. After two changes the old value is the one
   * between them.
   */
  private changeAttr(id: number, value: number): void {
    this.attrInfo ??= this.newAttrs();
    this.attrOldInfo[id] = this.attrInfo[id] ?? 0;
    this.attrInfo[id] = value;
    this.doPropertyFunc(PROPERTY_PLAYER_ATTR, id, value);
  }

  // ---- settings ----

  doSetSettingInfo(list: readonly PlayerSetting[]): void {
    // A setting missing from the new list falls back to 0. Handlers of single settings are not
    // called here, only the common event fires.
    this.setting.clear();
    for (const { optId, value } of list) this.setting.set(optId, Number(value));
    this.dispatchEventWith(USER_DATA_EVENT.SETTING_INFO_UPDATE);
  }

  doUpdateSettingInfo({ optId, value }: PlayerSetting): void {
    this.setting.set(optId, value);
    this.doPropertyFunc(PROPERTY_PLAYER_SETTING, optId, value);
  }

  getSetByOptId(optId: number): number {
    return this.setting.get(optId) ?? 0;
  }

  // ---- the account ----

  setLoginInfo(info: LoginInfo): void {
    // Keeps the object itself, not a copy; `updateVerInfo` later writes into it.
    this.loginInfo = info;
  }
  updateVerInfo(info: Partial<LoginInfo>): void {
    mobject.copyProps(this.loginInfo, info);
  }
  get isOpenPay(): boolean {
    return this.loginInfo.pay === 1;
  }

  /** The password only where the platform can keep it safe. */
  saveAccount(): void {
    // Without a password an empty one is stored, so that the password of an earlier account does
    // not stay behind.
    const { account, password = '' } = this.loginInfo;
    mfGlobal.localStorage?.setItem(ACCOUNT, account);
    secretStore.current?.setItem(PASSWORD, password);
  }

  initLocalAccount(): void {
    const store = mfGlobal.localStorage;
    // A password found in the plain storage is taken out of it in either case. Without a secret
    // store it then lives only in `loginInfo`, for this run.
    const exposed = String(store?.getItem(PASSWORD) ?? '');
    if (exposed) {
      secretStore.current?.setItem(PASSWORD, exposed);
      store!.removeItem(PASSWORD);
    }
    this.loginInfo.account = String(store?.getItem(ACCOUNT, '') ?? '');
    // One just taken from the plain storage wins over what the secret store holds.
    this.loginInfo.password = exposed || (secretStore.current?.getItem(PASSWORD) ?? '');
  }

  /**
   * By default it only closes the store and the data stays for the next login; with `alsoStored`
   * the data is deleted first, while the store is still open.
   */
  cleanLocalPlayer(alsoStored = false): void {
    if (alsoStored) this.localStorage?.clear(true);
    this.localStorage?.destroy();
    this.localStorage = null;
  }

  // ---- heroes ----

  setRoleInfoList(list: readonly RoleInfoSC[]): void {
    this.roles.clear();
    this.rolesByCfg.clear();
    this.oldRoles.clear();
    for (const role of list) this.addOneRole(role);
  }

  addOneRole(message: RoleInfoSC): void {
    if (!message) return mtrace.error('role info can not be null!!!');
    // The first message for a hero wins; later ones have to come through `updateOneRole`.
    if (this.roles.has(message.roleUId)) return;
    this.rolesByCfg.set(message.roleId, this.resetRoleAttrInfo(message));
  }

  /** A hero gained or changed. */
  updateOneRole(message: RoleInfoSC): void {
    if (this.roles.has(message.roleUId)) return this.doUpdateRoleInfo(message);
    this.addOneRole(message);
    // Fires after the hero is stored, so handlers can look him up.
    this.dispatchEventWith(USER_DATA_EVENT.NEW_KNIGHT, message);
  }

  /** All attributes at 0 and the given fields anew; his other fields stay. */
  resetRoleAttrInfo(fields: Partial<RoleInfoSC> & Pick<RoleInfoSC, 'roleUId'>): RoleInfo {
    const role = this.roles.get(fields.roleUId) ?? this.newRole();
    // Defaults first, then the message, so that attributes it carries win over the zeros. A known
    // hero keeps his object, and references to him stay valid.
    mobject.copyProps(Object.assign(role, RoleCfg.getDefAttrCfg()), fields);
    this.roles.set(fields.roleUId, role);
    return role;
  }

  doUpdateRoleInfo(message: RoleInfoSC): void {
    const role = this.roles.get(message.roleUId);
    if (!role) return;
    mobject.copyProps(role, message);
    this.dispatchEventWith(USER_DATA_EVENT.ROLE_INFO_UPDATE, message);
  }

  /**
   * Fires no event and takes no snapshot: whoever wants to show the rise calls `doCopyOldRoleInfo`
   * beforehand.
   */
  doUpdateKnightAttrInfo(roleUId: string, attr: AttrValue): void {
    const role = this.roles.get(roleUId);
    if (role) role[attr.attrId] = attr.value;
    else mtrace.error('can not find roleUId info !!!', roleUId, attr);
  }

  doUpdateModelAttrInfo(roleUId: string, source: number, { attrId, value }: AttrValue): void {
    const role = this.roles.get(roleUId);
    // The record for a source comes into being with its first value.
    if (role) (role.modelAttr[source] ??= newRoleAttrs())[attrId] = value;
    else mtrace.error('can not find roleUId info modelAttr !!!', roleUId, source, attrId);
  }

  /** Takes a snapshot of the hero, to compare with after the next change. */
  doCopyOldRoleInfo(roleUId: string): void {
    const role = this.roles.get(roleUId);
    if (!role) return mtrace.warn('not find old role info!!!', roleUId);
    this.oldRoles.set(roleUId, this.copyRole(role));
  }
  copyRole(role: RoleInfo): RoleInfo {
    // Shares by source are left out, so a snapshot can only compare the hero's own fields. Copying
    // into a new role brings back the methods, which a plain copy lacks.
    return Object.assign(this.newRole(), mobject.deepCopy({ ...role, modelAttr: {} }));
  }

  getRoleInfoByRoleUId(roleUId: string): RoleInfo | undefined {
    return found(this.roles.get(roleUId), 'can not find new role info by roleUId###', roleUId);
  }
  getRoleInfoByRoleId(roleId: number): RoleInfo | undefined {
    // The map's keys are numbers; an id given as text would otherwise find nothing.
    return found(this.rolesByCfg.get(Number(roleId)), 'can not find role info by roleId###', roleId);
  }
  getRoleOldInfoByRoleUId(roleUId: string): RoleInfo | undefined {
    return found(this.oldRoles.get(roleUId), 'can not find old role info by roleUId###', roleUId);
  }
  hasRoleByRoleId(roleId: number): boolean {
    return this.rolesByCfg.has(Number(roleId));
  }

  get roleInfoList(): RoleInfo[] {
    return [...this.roles.values()];
  }
  /** Config ids, ascending. */
  get roleIdList(): number[] {
    // Needs the comparison function, since the default order is by text and would put 10 before 9.
    return [...this.rolesByCfg.keys()].sort((a, b) => a - b);
  }

  /** Whether some hero's reward in the handbook waits. */
  get hasKnightHBReward(): boolean {
    // Strictly 0: a hero whose message did not carry the field has no waiting reward.
    return this.roleInfoList.some(role => role.first === 0);
  }
  hasRoleHBRewCanGet(roleId: number): boolean {
    return this.rolesByCfg.get(Number(roleId))?.first === 0;
  }
  setRoleHBRewGeted(roleUId: string): void {
    const role = this.roles.get(roleUId);
    if (role) role.first = 1;
  }

  /** How many heroes are levelled by others. */
  getBePowerPassRoleNum(): number {
    return this.roleInfoList.filter(role => role.linkStatus === 1).length;
  }

  hasFetterCanAct(roleUId: string): boolean {
    return this.roles.get(roleUId)?.fetterStatus === COMMON_STATUS.YES;
  }
  setFetterCanAct(roleUId: string, can: boolean): void {
    const role = this.roles.get(roleUId);
    if (role) role.fetterStatus = can ? COMMON_STATUS.YES : COMMON_STATUS.NO;
  }

  updateRoleSoulJade(roleUId: string, jades: ExquisiteInfo[]): void {
    // Has to come before the new list is set, or old and new would show the same jades.
    this.doCopyOldRoleInfo(roleUId);
    const role = this.roles.get(roleUId);
    if (role) role.exquisiteList = jades;
  }
  updateRoleSoulJadeInfo(roleUId: string, jade: ExquisiteInfo): void {
    const worn = this.roles.get(roleUId)?.exquisiteList ?? [];
    this.updateRoleSoulJade(
      roleUId,
      worn.map(one => (one.uuid === jade.uuid ? jade : one)),
    );
  }

  /** Config ids of heroes, among the given or among all, who reach every number; as many as the limit, -1 for all. */
  getRoleIdsByPropOk(
    roleIds: readonly number[] | null | undefined,
    props: readonly { key: string; num: number | string }[],
    limit = -1,
  ): number[] {
    const ids: number[] = [];
    if (!props?.length) {
      mtrace.error('props should not be null !!!');
      return ids;
    }
    // An empty list means all heroes, not none. Given ids keep their order in the result.
    for (const id of roleIds?.length ? roleIds : this.roleIdList) {
      // The length never equals -1, so the default runs to the end; a limit of 0 returns at once.
      if (ids.length === limit) break;
      const role = this.rolesByCfg.get(Number(id)) as Record<string, unknown> | undefined;
      const falls = ({ key, num }: (typeof props)[number]) => Number(role![key]) < Number(num); // a missing field does not exclude the hero
      if (role && !props.some(falls)) ids.push(id);
    }
    return ids;
  }

  private newRole(): RoleInfo {
    // Finds both states by `roleUId` when called, so a snapshot taken later counts too. If either
    // state or the field is missing, the result is NaN.
    return newRoleInfo(({ roleUId }, key) => {
      const value = (roles: Map<string, RoleInfo>) =>
        Number((roles.get(roleUId) as Record<string | number, unknown> | undefined)?.[key]);
      return value(this.roles) - value(this.oldRoles);
    });
  }

  // ---- line-ups ----

  setFormationList(list: readonly FightFormation[]): void {
    this.formations.clear();
    // Without notice for each line-up, so that listeners hear of the whole list once.
    for (const formation of list) this.setFormation(formation, false);
    this.dispatchEventWith(mcommonEvent.FORMATION_LIST_SC);
  }

  /** What the player saves counts at once; `setFormation` follows with the answer. */
  saveFormation(formation: FightFormation): void {
    // Counts the save as open before showing it. Two quick saves make 2: the first answer leaves 1
    // and is passed over, the second leaves 0 and is stored.
    this.lineupSaves.sent(lineupKey(formation));
    this.formations.save(formation);
  }

  setFormation(formation: FightFormation, notify = true): void {
    // A line-up nobody here saved counts as the last answer and is stored too. The event below
    // fires in both cases.
    if (this.lineupSaves.answered(lineupKey(formation))) this.formations.save(formation);
    if (notify) this.dispatchEventWith(mcommonEvent.FORMATION_SC, formation);
  }

  getFormationById(id: number, subId: number, teamCount = 1): FormationTeamsInfo | undefined {
    return this.formations.get(id, subId, teamCount);
  }
  getFmtTeamPosMap(id: number, subId: number, teamCount = 1, teamIdx = 0): TeamPosInfo[] | undefined {
    // Teams count from 0, so `teamIdx` 1 is the second team.
    return this.getFormationById(id, subId, teamCount)?.teamMap[teamIdx];
  }
  getFormationPosRoleUId(places: readonly TeamPosInfo[] | null | undefined, pos: number): TeamPosInfo | undefined {
    return places?.find(place => place.pos === pos);
  }
  checkRoleOnBattleByFid(id: number, subId: number, roleUId: string): boolean {
    return this.formations.has(roleUId, id, subId);
  }
  /** In the story's line-up where no other is named. */
  isRoleInFormation(roleUId: string, id: number = FORMATION_FID.TRAVEL, subId?: number): boolean {
    return this.formations.has(roleUId, id, subId);
  }
}

/**
 * The same three numbers that `FormationStore` files by, for instance "102,0,1"; saves of
 * different line-ups therefore don't wait for each other.
 */
const lineupKey = ({ id, subId, teamCount }: FightFormation): string => [id, subId, teamCount].join();

/**
 * Leaves a trace of a failed search but still returns undefined, which callers have to handle.
 */
function found<T>(role: T | undefined, message: string, id: unknown): T | undefined {
  if (!role) mtrace.warn(message, id);
  return role;
}

/** Ask for `myData` at each use: a reconnect puts another in its place. */
export const muser = {
  UserData,
  /** None before the end of start-up. */
  myData: null as unknown as UserData,
  USER_DATA_EVENT,
  PROPERTY_PLAYER_ATTR,
  PROPERTY_PLAYER_SETTING,
};

// These read `myData` at each call and so follow a replaced object. Not found, or asked before
// start-up ends, gives null.
owned.heroByUId = roleUId => muser.myData?.getRoleInfoByRoleUId(roleUId) ?? null;
owned.heroByRoleId = roleId => muser.myData?.getRoleInfoByRoleId(roleId) ?? null;
// True only while there is no player object at all; once there is one, unknown moral gives false.
owned.isHonest = () => muser.myData?.isHonest ?? true;
