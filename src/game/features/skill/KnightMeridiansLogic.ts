/*
 * Holds the client's record of each hero's meridians and practice, as the server last told it. The
 * setters take the server's messages, change the stored record and then dispatch an event, so that
 * listeners already read the new state. A hero's full record has to arrive through
 * setRoleMeridiansInfo first, because most later messages are dropped without it. While a practice
 * runs, a timer refreshes its progress each second and regularly asks the server for the true
 * figures.
 */
import { fClass, fSingle, FSingleBase, type JTimer, mlang, mstring, mtime, mtrace } from '#src/framework';
import type * as M from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { isOpenOn } from '#src/game/shell/isOpenOn';
import { showAnswer } from '#src/game/shell/showAnswer';
import { KnightMeridiansCfg } from './KnightMeridiansCfg';
import { mknightMeridiansProto } from './KnightMeridiansProto';
import { mmeridiansConst, nextAcupoint } from './MeridiansConst';

const EVENT = mknightEvent.KNIGHT_MERIDIANS_EVENT;
const { MERIDIANS_DIR: DIR, MERIDIANS_OPT: OPT, MERIDIANS_STATUS: STATUS } = mmeridiansConst;
/** Seconds between two requests for the qi of a running practice. */
const SYNC_EVERY = 5;

export interface PracticeProgress {
  roleUId: string;
  /** The qi of this practice. */
  power: number;
  /** Gained since the record before. */
  get: number;
  leftTimeStr: string;
}

/** A meridian's next step. None is set for a meridian that the hero has not reached. */
export type MeridiansState = Record<'meridiansBranch' | 'acupointActive' | 'canSurmount' | 'canReverse', boolean>;

/** Without id and status where the hero does not have the meridian. */
type MeridianEntry = Partial<M.MeridiansInfo> & Pick<M.MeridiansInfo, 'activeAcupoints'>;

/**
 * Tells that a practice was started, not that it still runs: the end may have passed and the
 * harvest be waiting. Zero times, as setTotalPower fills in, count as no practice.
 */
export const isPractising = (practice?: M.PracticeInfo | null): practice is M.PracticeInfo =>
  !!practice?.startTime && !!practice.overTime;

/** The meridians and the qi of the heroes whose meridians were looked at. */
@fSingle
@fClass('KnightMeridiansLogic')
export class KnightMeridiansLogic extends FSingleBase {
  /**
   * Keeps the message objects themselves. They are changed in place, and the getters hand out the
   * same objects.
   */
  private readonly heroes = new Map<string, M.MeridiansSC>();
  private readonly progress = new Map<string, PracticeProgress>();
  /**
   * Comes from a list of its own, so it can name heroes that have no record in `heroes`.
   */
  private practising = new Map<string, M.PracticeStatus>();
  private loop: JTimer | null = null;

  static override get instance(): KnightMeridiansLogic {
    return this.single();
  }

  // ---- meridians ----

  getRoleInfoByRoleUId(roleUId: string): M.MeridiansSC | null {
    const hero = this.heroes.get(roleUId);
    if (!hero) mtrace.warn('not find role info!!!', roleUId);
    return hero ?? null;
  }

  getMeridiansInfo(roleUId: string, meridiansId: number): MeridianEntry {
    const list = this.getRoleInfoByRoleUId(roleUId)?.meridiansList;
    // The fallback is a new object that is stored nowhere, so a change made to it would be lost.
    return list?.find(one => one.meridiansId === meridiansId) ?? { activeAcupoints: [] };
  }

  getRoleAcupointActListByMeridiansId(roleUId: string, meridiansId: number): M.AcupointInfo[] {
    return this.getMeridiansInfo(roleUId, meridiansId).activeAcupoints;
  }

  /** The one that the hero reached last. */
  getCurMeridiansInfo(roleUId: string): M.MeridiansInfo | null {
    // Relies on the order of the list: new meridians are pushed to the end and replaced ones keep
    // their place.
    const list = this.getRoleInfoByRoleUId(roleUId)?.meridiansList;
    if (list?.length === 0) mtrace.error('not fing meridians info!!!', roleUId);
    return list?.at(-1) ?? null;
  }

  /** The acupoint that the next request activates, or -1. */
  getRoleWaitActiveAcupointId(roleUId: string, meridiansId: number): number {
    const { status, activeAcupoints } = this.getMeridiansInfo(roleUId, meridiansId);
    return nextAcupoint(KnightMeridiansCfg.getAcupointIdListByMeridiansId(meridiansId), status, activeAcupoints.length);
  }

  getMeridiansStateByRoleUId(roleUId: string, meridiansId: number): MeridiansState {
    const { status, activeAcupoints } = this.getMeridiansInfo(roleUId, meridiansId);
    // With a ring of 8 acupoints, 3 active ones leave 5, so the next can be activated if the
    // meridian has a status. 7 leave 1 and only canSurmount is true; 8 leave 0 and only canReverse
    // is true. A meridian that the hero lacks has no status, so with all 8 left every flag is
    // false.
    const left = KnightMeridiansCfg.getAcupointIdListByMeridiansId(meridiansId).length - activeAcupoints.length;
    return {
      canReverse: left <= 0,
      canSurmount: left === 1,
      acupointActive: left > 1 && !!status,
      meridiansBranch: left > 1 && status === STATUS.INIT,
    };
  }

  meridiansStatusToDir(status: number | undefined): number {
    if (status === STATUS.REVERSE_ING || status === STATUS.REVERSE_COMPLETE) return DIR.REVERSE;
    // An undecided or missing status is logged and then treated as the forward direction.
    if (status !== STATUS.ORDER_ING && status !== STATUS.ORDER_COMPLETE) mtrace.error('status not valid!!!', status);
    return DIR.ORDER;
  }

  /** Only for a meridian whose direction is chosen. */
  getMeridiansDir(roleUId: string, meridiansId: number): number {
    return this.meridiansStatusToDir(this.getMeridiansInfo(roleUId, meridiansId).status);
  }

  // ---- practice ----

  /** The qi that the hero can spend. */
  getTotalPower(roleUId: string): number {
    // Reads the map directly, so a hero without a record gives 0 and no warning.
    return this.heroes.get(roleUId)?.practiceInfo?.totalPower ?? 0;
  }

  /** None for a practice that had ended before the hero's record arrived. */
  getCurPracticeProInfo(roleUId: string): PracticeProgress | undefined {
    return this.progress.get(roleUId);
  }

  doOptByRoleUId(roleUId: string, opt: number): void {
    mknightMeridiansProto.meridiansOptReq(roleUId, opt);
  }

  isRolePractice(roleUId: string): M.PracticeStatus | undefined {
    return this.practising.get(roleUId);
  }

  getPracticeRoleNum(): number {
    return this.practising.size;
  }

  getPracticeRoles(): M.PracticeStatus[] {
    return [...this.practising.values()];
  }

  private updateProgress(hero: M.MeridiansSC, source: M.MeridiansSC | M.PracticeSC = hero): void {
    // `source` is the server's reply, or the stored record itself when the timer calls. With 120
    // stored and a reply of 150, `get` is 30. On the next tick the record is compared with itself
    // and `get` is 0.
    const { roleUId, practiceInfo: practice } = source;
    // Without a practice that has a real span there is nothing to count, so the timer ends here.
    if (!practice || practice.overTime <= practice.startTime) return this.stopLoop();
    this.progress.set(roleUId, {
      roleUId,
      power: practice.power,
      get: practice.power - (hero.practiceInfo?.power ?? 0),
      leftTimeStr: mtime.diffServerTime(Math.max(practice.overTime, mtime.getTime()), true).str,
    });
    // Stored only after `get` was worked out from the old power; the other way round the gain
    // would always be 0.
    hero.practiceInfo = practice;
    this.dispatchEventWith(EVENT.SYNC_PRACTICE, source);
  }

  /** For one hero at a time. It runs past the end of the practice, until the harvest. */
  private startLoop(roleUId: string): void {
    let ticks = 0;
    // Only one handle is kept. Without this stop, an earlier timer would run on with nothing left
    // to end it.
    this.stopLoop();
    this.loop = this.timer.schedule(this, 1, () => {
      // The count goes up first, so requests go out on ticks 5, 10, 15 and so on. The ticks
      // between only redraw the time left.
      if (++ticks % SYNC_EVERY === 0) this.doOptByRoleUId(roleUId, OPT.SYNC_PRACTICE);
      // The `!` holds because the loop starts only for a hero with a record, and records are never
      // removed.
      this.updateProgress(this.heroes.get(roleUId)!);
    });
  }

  private stopLoop(): void {
    this.loop?.stop();
    this.loop = null;
  }

  // ---- what the server tells ----

  setRoleMeridiansInfo(hero: M.MeridiansSC): void {
    const { roleUId, practiceInfo } = hero;
    this.heroes.set(roleUId, hero);
    // Drops the progress of an earlier record, so that a practice which has already ended shows
    // none.
    this.progress.delete(roleUId);
    if (isPractising(practiceInfo) && mtime.getTime() < practiceInfo.overTime) {
      // Fills in the progress at once, since the timer's first tick comes a second later.
      this.updateProgress(hero);
      this.startLoop(roleUId);
    }
    this.dispatchEventWith(EVENT.MERIDIANS_INFO);
  }

  setRoleMeridiansOpt(reply: M.PracticeSC): void {
    const hero = this.getRoleInfoByRoleUId(reply.roleUId);
    if (!hero) return;
    if (reply.opt === OPT.SYNC_PRACTICE) this.updateProgress(hero, reply);
    else if (reply.opt === OPT.OPEN_PRACTICE) {
      // The event below goes out even if the reply carries no running practice.
      if (isPractising(reply.practiceInfo)) {
        this.updateProgress(hero, reply);
        this.startLoop(reply.roleUId);
      }
      this.dispatchEventWith(EVENT.OPEN_PRATICE, reply);
    } else if (reply.opt === OPT.GET_MAXVP) {
      this.stopLoop();
      // The harvested practice is stored before the event, so listeners read the new total.
      hero.practiceInfo = reply.practiceInfo;
      this.dispatchEventWith(EVENT.GET_MAXVP, reply);
      this.tellQi(reply.gotPower);
    }
  }

  setRoleAcupointActiveOrSurmount(reply: M.ActiveAcupointSC): void {
    // The order matters: without a record the first call stops everything, and with one the new
    // total is kept even if the meridian is not found.
    if (!this.setTotalPower(reply) || !this.replaceMeridian(reply)) return;
    this.dispatchEventWith(EVENT.ACUPOINT_ACTIVE, reply);
    // The hero's own screen celebrates by itself, but may have closed before the answer.
    if (!isOpenOn(ModuleName.MeridiansMainModule, { roleUId: reply.roleUId })) this.celebrate(reply);
  }

  /** Tells of a meridian that is complete. */
  celebrate({ roleUId, meridiansId: lastId }: M.ActiveAcupointSC): void {
    // Reads the stored meridian, so the reply must have been put in place before.
    if (!this.getMeridiansStateByRoleUId(roleUId, lastId).canReverse) return;
    const hero = RoleCfg.getRoleCfg(muser.myData.getRoleInfoByRoleUId(roleUId)!.roleId)!;
    const set = KnightMeridiansCfg.getMeridiansIdListByConfigId(hero.MeridianConfigID) ?? [];
    // In a set of 11, 12, 13, completing 12 gives 13 as the next one. Completing 13 leaves nothing
    // after it and gives 0.
    const [lastDir, curId] = [this.getMeridiansDir(roleUId, lastId), set[set.indexOf(lastId) + 1] ?? 0];
    showAnswer(ModuleName.AcupointSurmountRetModule, { lastId, lastDir, curId, emptyClose: true });
  }

  setRoleReverseMeridians(reply: M.RebuildMridiansSC): void {
    if (this.replaceMeridian(reply)) this.dispatchEventWith(EVENT.REVERSE_MERIDIANS, reply);
  }

  setRoleNewMeridians(push: M.NewMeridiansSC): void {
    const hero = this.getRoleInfoByRoleUId(push.roleUId);
    if (!hero || !push.meridians) return;
    // Must go to the end, because getCurMeridiansInfo takes the last entry as the current one.
    hero.meridiansList.push(push.meridians);
    this.dispatchEventWith(EVENT.NEW_MERIDIANS, push);
  }

  setRoleUseMedicine(reply: M.UseMedicineSC): void {
    if (this.setTotalPower(reply)) this.dispatchEventWith(EVENT.USE_MEDICINE, reply);
    // Outside the condition, so the gain is told even for a hero without a record.
    this.tellQi(reply.addPower);
  }

  /** The meridians' screen may have closed before the answer. */
  private tellQi(gained: number): void {
    mpopupUtil.toast(mstring.replaceString(mlang.text('KNIGHT').MERIDIANS.TIP_MAXVP, gained));
  }

  setRoleMeridiansDir(reply: M.SelMeridianDirSC): void {
    const meridian = this.getMeridiansInfo(reply.roleUId, reply.meridiansId);
    // An entry without an id is the fallback of getMeridiansInfo, and setting a status on it would
    // change nothing that is stored.
    if (!meridian.meridiansId || (reply.dir !== DIR.ORDER && reply.dir !== DIR.REVERSE)) return;
    meridian.status = reply.dir === DIR.ORDER ? STATUS.ORDER_ING : STATUS.REVERSE_ING;
    this.dispatchEventWith(EVENT.SET_MERIDIANS_DIR, reply);
  }

  setPracticeRoles(list: readonly M.PracticeStatus[]): void {
    // The list replaces the old one as a whole, so a hero that is no longer in it stops counting
    // as practising.
    this.practising = new Map(list.map(one => [one.roleUId, one]));
    this.dispatchEventWith(EVENT.PRACTICE_ROLE_INFO);
  }

  addNewMeridiansSkill({ roleUId, meridiansSkill }: M.NewMeridiansSkillSC): void {
    // Adds the skill without an event; a screen sees it when it next reads the record.
    this.getRoleInfoByRoleUId(roleUId)?.meridiansSkillList.push(meridiansSkill);
  }

  /** False where the hero has no record. */
  private setTotalPower({ roleUId, totalPower }: M.UseMedicineSC | M.ActiveAcupointSC): boolean {
    const hero = this.getRoleInfoByRoleUId(roleUId);
    // The zeros come first, the hero's own practice overrides them and the new total overrides
    // both. A running practice keeps its times, and a hero without one gets a record that
    // isPractising turns down.
    if (hero)
      hero.practiceInfo = { startTime: 0, calcTime: 0, overTime: 0, power: 0, ...hero.practiceInfo, totalPower };
    return !!hero;
  }

  /** False where the hero does not have that meridian. */
  private replaceMeridian({ roleUId, meridiansId, meridians }: M.RebuildMridiansSC): boolean {
    const list = this.getRoleInfoByRoleUId(roleUId)?.meridiansList ?? [];
    const index = list.findIndex(one => one.meridiansId === meridiansId);
    if (index < 0 || !meridians) return false;
    // Replaced at its own index, so the order of the list stays as it was.
    list[index] = meridians;
    return true;
  }
}
