import { fClass, fSingle, FSingleBase, mevent, mlang, mstring, mtrace } from '#src/framework';
import type { UiObject } from '#src/uikit';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mguideConst } from '#src/game/features/guide/GuideConst';
import { GUIDE_EVENT_ID } from '#src/game/features/guide/GuideEvent';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mlevelPriConst } from './LevelPrivilegeConst';
import { VipCfg } from './VipCfg';

const { LVEL_PRIVILEGE_TYPE } = mlevelPriConst;
const { AUT_TOWER, BATTAL_SPEED, JHL, KNIGHTTRIAL_AUTO_CHALLENGE, TOWER_BATTAL_SKIP, UPGRADEALL } = LVEL_PRIVILEGE_TYPE;
/** The guide position that announces a new battle speed. */
const SPEED_GUIDE_POS: Partial<Record<number, number>> = { 2: 900, 3: 901, 4: 911, 5: 912 };
const HIGHER_SPEED_GUIDE_POS = 913;
const JHL_GUIDE_POS = 905;

/** The road node that unlocks the second battle speed. */
const secondSpeedNode = (): number => Number(CommonCfg.getGlobalId(GLOBAL_ID.UNLOCK_TRAVEL_SKIP)?.Value);

/** The privileges of the player's VIP level, by kind. */
@fSingle
@fClass('LevelPrivilegeLogic')
export class LevelPrivilegeLogic extends FSingleBase {
  private readonly values = new Map<number, number>();
  private isForTesters = false;

  constructor() {
    super();
    this.initLvelPrivilege();
  }

  static override get instance(): LevelPrivilegeLogic {
    return this.single();
  }

  private initLvelPrivilege(): void {
    for (const { FunctionID, PrivilegeInitial } of Object.values(VipCfg.getLevelPrivilegeCfg() ?? {}))
      this.updateValueFormKey(FunctionID, PrivilegeInitial);
  }

  /** For testers, together with unlocking every function. They are not pointed at what that unlocks. */
  setDefUnlock(): void {
    this.isForTesters = true;
    for (const type of [AUT_TOWER, UPGRADEALL, JHL, LVEL_PRIVILEGE_TYPE.ALL_BATTLE_SKIP]) this.values.set(type, 1);
    this.values.set(BATTAL_SPEED, 3);
  }

  updateLevelPrivilege(ids: readonly number[]): void {
    for (const id of ids) {
      const row = VipCfg.getVipPrivilegeCfg(id);
      const kind = row && VipCfg.getLevelPrivilegeCfg(row.FunctionID);
      if (kind) this.updateValueFormKey(kind.FunctionID, kind.PrivilegeInitial + row.Param);
    }
  }

  getValueFormFunctionId(type: number): number {
    return this.values.get(type) ?? 0;
  }

  checkPrivilegeUnLock(type: number): boolean {
    return this.getValueFormFunctionId(type) === 1;
  }

  isUnlockUpGradeAll(): boolean {
    return this.checkPrivilegeUnLock(UPGRADEALL);
  }

  getStorageKey(type: number): string {
    return `${muser.myData.attrInfo.playerId}_LVEL_PRIVILEGE_${type}`;
  }

  // ---- fights ----

  /** Empty if fights from that source may be skipped, else what unlocks skipping. */
  getUnlockSkipTipTxt(type?: number | null): string {
    const { SKIP_BUY_PRIVILEGE, SKIP_LEVEL_OR_PRIVILEGE } = mlang.text('TOAST');
    if (!type || !this.values.has(type)) return SKIP_BUY_PRIVILEGE;
    if (this.values.get(type)) return '';
    const privilegeId = VipCfg.getVipScureID(type);
    if (!privilegeId) mtrace.error('target is not one data: ', type);
    const level = privilegeId && VipCfg.getVipPrivilegeID(privilegeId);
    return level ? mstring.replaceString(SKIP_LEVEL_OR_PRIVILEGE, level.Level) : SKIP_BUY_PRIVILEGE;
  }

  /** Above the highest unlocked speed it wraps to 1. */
  getNextSpeed(speed: number): number {
    return speed <= this.getValueFormFunctionId(BATTAL_SPEED) ? speed : 1;
  }

  updateSpeedByTravelId(travelId: number): void {
    if (this.values.get(BATTAL_SPEED) === 1 && travelId >= secondSpeedNode()) this.values.set(BATTAL_SPEED, 2);
  }

  /**
   * Points at the speed button once for each newly unlocked speed; `done` runs when the pointer has closed. Who fights at
   * that speed already, maybe from another device, would only slow the fight down by following it.
   */
  isUnlockBattalSpeed(node: UiObject, done: () => void): void {
    const store = muser.myData.localStorage;
    const key = this.getStorageKey(BATTAL_SPEED);
    const speed = this.getValueFormFunctionId(BATTAL_SPEED);
    const chosen = muser.myData.getSetByOptId(mcommonConst.PLAYER_SETTING_OPT.FIGHT_SPEED);
    if (this.isForTesters || !store || speed <= Math.max(chosen, Number(store.getItem(key, 1)))) return done();
    store.setItem(key, speed);
    const curPosId = SPEED_GUIDE_POS[speed] ?? HIGHER_SPEED_GUIDE_POS;
    muiUtil.showGuideView({
      curPosId,
      nodeArray: [node],
      dir: mguideConst.GUIDE_ARROW_TYPE.HORIZONTAL,
      isTouchNext: true,
      closeCallback: done,
    });
  }

  /** Tells a player who has only the first speed how to get the second. */
  isDisGuideFormBattalSpeed(speed: number, byPlayer: boolean): void {
    if (speed !== this.getValueFormFunctionId(BATTAL_SPEED)) return;
    if (speed === 1 && byPlayer)
      mpopupUtil.toast(UnlockLogic.instance.getUnlockTipByUnlockType(UNLOCK_TYPE.TRAVEL_NODE, secondSpeedNode()));
    this.clearGuide();
  }

  /** Shows or hides the auto-next box after a won tower fight. */
  isAutTower(node: UiObject, fightSource: number | null): void {
    if (fightSource === TOWER_BATTAL_SKIP) this.offerAutoNext(node, AUT_TOWER);
  }

  isAutKnightTrialChallenge(node: UiObject): void {
    this.offerAutoNext(node, KNIGHTTRIAL_AUTO_CHALLENGE);
  }

  private offerAutoNext(node: UiObject, type: number): void {
    const { GUIDE_POS_UI, GUIDE_ARROW_TYPE } = mguideConst;
    node.visible = this.checkPrivilegeUnLock(type);
    this.pointOnce(node, type, GUIDE_POS_UI.GUIDE_POS_904, GUIDE_ARROW_TYPE.HORIZONTAL);
  }

  // ---- pointers ----

  /** Points at the tab of the prayer pool when it has just been unlocked. */
  isUnockJHL(node: UiObject): void {
    this.pointOnce(node, JHL, JHL_GUIDE_POS, mguideConst.GUIDE_ARROW_TYPE.VERTICAL);
  }

  /** Only if the player holds the privilege and has never been shown it. */
  private pointOnce(node: UiObject, type: number, curPosId: number, dir: 0 | 1): void {
    const store = muser.myData.localStorage;
    const key = this.getStorageKey(type);
    if (this.isForTesters || !this.checkPrivilegeUnLock(type) || !store || store.getItem(key)) return;
    store.setItem(key, '1');
    muiUtil.showGuideView({ curPosId, nodeArray: [node], isTouchNext: true, dir });
  }

  clearGuide(): void {
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.CLOSE_HIDE);
  }

  /** Some are kept in hundredths. */
  private updateValueFormKey(type: number, value: number): void {
    this.values.set(type, VipCfg.getLevelPrivilegeCfg(type)?.unit ? value / 100 : value);
    if (type === LVEL_PRIVILEGE_TYPE.HANGUP_TIME)
      TravelLogic.instance.updateRewardTime(this.getValueFormFunctionId(type));
  }
}
