/*
 * Shows a hero's meridians one at a time, with the ring of acupoints, the next step and its cost,
 * and the practice that gathers qi. Opening it blanks the view and requests the hero's record; the
 * reply's event leads through onInfo to showMeridian, which draws the rest. Clicks check costs and
 * send requests or open panels, and the view changes when the logic's events arrive. Handlers
 * compare an event's hero, and where needed its meridian, with those shown, because the player may
 * have moved on. The field meridiansId ties these parts together: it must be set before the state
 * is drawn.
 */
import { fClass, FViewBinder, mmodule, mtrace, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { MeridiansMainGui } from '#src/gen/gui/Knight';
import type { ActiveAcupointSC, NewMeridiansSC, RebuildMridiansSC } from '#src/gen/messages';
import { KnightMeridiansCfg } from '../../KnightMeridiansCfg';
import { isPractising, KnightMeridiansLogic } from '../../KnightMeridiansLogic';
import { mknightMeridiansProto } from '../../KnightMeridiansProto';
import { type MeridianOfHero, mmeridiansConst } from '../../MeridiansConst';
import { MeridiansAcupointModel } from './MeridiansAcupointModel';

const EVENT = mknightEvent.KNIGHT_MERIDIANS_EVENT;
const { MERIDIANS_DIR: DIR, MERIDIANS_OPT: OPT, ACUPOINT_STATUS } = mmeridiansConst;
/** Seconds for which a tapped acupoint shows its text. */
const PEEK = 1;
/** Seconds: until the first acupoint lights again after a rebuild, and from one to the next. */
const RELIGHT = { FIRST: 0.1, NEXT: 0.05 };
/**
 * Panels that can lie over this screen; onHide closes them together with it.
 */
const PANELS = [
  ModuleName.AcupointMedicineModule,
  ModuleName.AcupointMethodModule,
  ModuleName.AcupointSurmountRetModule,
  ModuleName.MeridiansReBuildCfmModule,
  ModuleName.MeridiansReBuildRetModule,
  ModuleName.MeridiansBranchSelectModule,
];

/**
 * Asks for the instance at each use instead of keeping it, because dispose destroys the singleton
 * and a kept reference would outlast it.
 */
const logic = (): KnightMeridiansLogic => KnightMeridiansLogic.instance;

/** One hero's meridians, and the practice that gathers qi for them. */
@fClass('MeridiansMainModule')
export class MeridiansMainModule extends CompPanelUIBase<MeridiansMainGui, OpenData<'MeridiansMainModule'>> {
  override guiCls = MeridiansMainGui;
  override binderCls = MeridiansMainBinder;
  override depLogic = KnightMeridiansLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { showMask: false, opaque: false, noShowAni: true, noHideAni: true, showBack: true };
}

@fClass('MeridiansMainBinder')
class MeridiansMainBinder extends FViewBinder<MeridiansMainModule> {
  private ring!: MeridiansAcupointModel;
  /** The hero's set. */
  private meridianIds: readonly number[] = [];
  /** The one shown; 0 until the hero's record has arrived. */
  private meridiansId = 0;

  private get shown(): MeridianOfHero {
    return { roleUId: this.moduleData.roleUId, roleId: this.moduleData.roleId, meridiansId: this.meridiansId };
  }

  /**
   * The acupoint to be activated next in the shown meridian. Callers treat a value of 0 or less as
   * none: checkState shows no cost for it, and onClickActivate stops at a negative one.
   */
  private get waitingId(): number {
    return logic().getRoleWaitActiveAcupointId(this.moduleData.roleUId, this.meridiansId);
  }

  override initViews(): void {
    this.ring = new MeridiansAcupointModel(this.guiComp, id => this.peek(id));
  }

  override updateLang(): void {
    const { STOP_PRACTICE, ORDER_TIT, REVERSE_TIT } = this.mLang.MERIDIANS;
    this.guiComp.m_lblPrcticeStop.text = STOP_PRACTICE;
    this.guiComp.m_lblOrderTit.text = ORDER_TIT;
    this.guiComp.m_lblReverseTit.text = REVERSE_TIT;
  }

  override addEvents(): void {
    const view = this.guiComp;
    // With the ids 11, 12, 13 and 12 shown, -1 leads to 11 and 1 to 13. A step past either end
    // gives undefined, which showMeridian ignores.
    const turn = (by: number) => this.showMeridian(this.meridianIds[this.meridianIds.indexOf(this.meridiansId) + by]);
    view.m_btnMeridiansPre.onClick(() => turn(-1));
    view.m_btnMeridiansNext.onClick(() => turn(1));
    view.m_btnMeridiansActive.onClick(() => mmodule.showGuiModule(ModuleName.MeridiansBranchSelectModule, this.shown));
    view.m_btnAcupointActive.onClick(this.onClickActivate, this);
    // Activating an acupoint and completing the meridian share one handler and one request; the
    // two buttons differ in when checkState shows them.
    view.m_btnAcupointSurmount.onClick(this.onClickActivate, this);
    view.m_btnMeridiansReverse.onClick(this.onClickRebuild, this);
    view.m_btnPractice.onClick(() => logic().doOptByRoleUId(this.moduleData.roleUId, OPT.OPEN_PRACTICE));
    view.m_btnStopPractice.onClick(() => logic().doOptByRoleUId(this.moduleData.roleUId, OPT.GET_MAXVP));
    view.m_btnMedicine.onClick(() =>
      mmodule.showGuiModule(ModuleName.AcupointMedicineModule, { roleUId: this.moduleData.roleUId, emptyClose: true }),
    );
    view.m_btnAcupointMethod.onClick(() => {
      const { roleUId, meridiansId: meridianId } = this.shown;
      // The id is 0 until the record has arrived, and then there is no meridian whose techniques
      // could be listed.
      if (meridianId) mmodule.showGuiModule(ModuleName.AcupointMethodModule, { roleUId, meridianId, emptyClose: true });
    });
    this.module.addMenu(view.m_compHelp);
    view.m_btnInfo.onClick(() => void (view.m_compHelp.visible = true));
    view.m_compHelp.onClick(() => void (view.m_compHelp.visible = false));

    this.listen(logic(), EVENT.MERIDIANS_INFO, this.onInfo);
    this.listen(logic(), EVENT.ACUPOINT_ACTIVE, this.onActivated);
    // Setting a direction changes no acupoint, so the ring stays and just the state around it is
    // drawn again.
    this.listen(logic(), EVENT.SET_MERIDIANS_DIR, reply => void (this.isShown(reply) && this.checkState()));
    this.listen(logic(), EVENT.REVERSE_MERIDIANS, this.onRebuilt);
    this.listen(logic(), EVENT.NEW_MERIDIANS, this.onNewMeridian);
    // The three practice events carry different news but are handled alike: drawPractice reads the
    // state afresh from the logic.
    this.listen(logic(), [EVENT.SYNC_PRACTICE, EVENT.OPEN_PRATICE, EVENT.GET_MAXVP], ({ roleUId }) => {
      if (roleUId === this.moduleData.roleUId) this.drawPractice();
    });
    this.listen(logic(), EVENT.USE_MEDICINE, this.drawQi);
  }

  /** Nothing of the hero before is left while the reply is on its way. */
  override update({ roleUId, roleId }: OpenData<'MeridiansMainModule'>): void {
    const view = this.guiComp;
    const { RoleName, MeridianConfigID } = RoleCfg.getRoleCfg(roleId)!;
    this.meridianIds = KnightMeridiansCfg.getMeridiansIdListByConfigId(MeridianConfigID) ?? [];
    // Keeps late replies from matching the former hero's meridian, since isShown compares with
    // this id.
    this.meridiansId = 0;
    // An empty list removes the former hero's acupoints and lines.
    this.ring.draw([]);
    view.m_lblRoleName.text = RoleName;
    view.m_orderState.selectedPage = 'unset';
    for (const label of [view.m_lblMeridiansName, view.m_lblOrderDesc, view.m_lblReverseDesc, view.m_lblCurMaxvp])
      label.text = '';
    const steps = [
      view.m_btnMeridiansActive,
      view.m_btnAcupointActive,
      view.m_btnAcupointSurmount,
      view.m_btnMeridiansReverse,
    ];
    const practice = [
      view.m_groupPracticeTime,
      view.m_groupPracticeStopDesc,
      view.m_btnPractice,
      view.m_btnStopPractice,
    ];
    const others = [
      view.m_compHelp,
      view.m_lblCostLine,
      view.m_lblCostMaxvp,
      view.m_btnMeridiansPre,
      view.m_btnMeridiansNext,
    ];
    // Hidden until the record is there; showMeridian, checkState and drawPractice bring back what
    // applies.
    for (const one of [...steps, ...practice, ...others]) one.visible = false;
    // Comes after the blanking, so that whatever the reply draws is not wiped again.
    mknightMeridiansProto.getMeridiansInfoReq(roleUId);
  }

  override onHide(): void {
    for (const name of PANELS) mmodule.hideModule(name);
  }

  override dispose(): void {
    super.dispose();
    KnightMeridiansLogic.destroy();
  }

  // ---- drawing ----

  private showMeridian(meridiansId: number | undefined): void {
    // Takes undefined from a step past the end of the set.
    if (!meridiansId) return;
    const view = this.guiComp;
    const { roleUId } = this.moduleData;
    const index = this.meridianIds.indexOf(meridiansId);
    // The position of the meridian the hero is working on, or -1 without a record.
    const reached = this.meridianIds.indexOf(logic().getCurMeridiansInfo(roleUId)?.meridiansId ?? 0);
    const bonus = (dir: number) => KnightMeridiansCfg.getMeridiansAttrCfgByIdAndDir(meridiansId, dir)?.SimpleDes ?? '';
    // Must precede checkState, which reads the id through shown and waitingId.
    this.meridiansId = meridiansId;
    view.m_lblMeridiansName.text = KnightMeridiansCfg.getMeridiansCfgByMeridiansId(meridiansId)?.MeridianName ?? '';
    view.m_lblOrderDesc.text = bonus(DIR.ORDER);
    view.m_lblReverseDesc.text = bonus(DIR.REVERSE);
    view.m_btnMeridiansPre.visible = index > 0;
    // The player may look one meridian beyond the current one. In a set of five with position 2
    // reached, the button shows at position 2 and leads to 3, where it is hidden.
    view.m_btnMeridiansNext.visible = index <= reached && index < this.meridianIds.length - 1;
    // Builds all items anew, unlit and without text, so the activated ones have to be lit after
    // it.
    this.ring.draw(KnightMeridiansCfg.getAcupointIdListByMeridiansId(meridiansId));
    for (const { acupointId } of logic().getRoleAcupointActListByMeridiansId(roleUId, meridiansId))
      this.ring.setState(acupointId, ACUPOINT_STATUS.ACTIVEED);
    // Follows the loop because setState hides an acupoint's text, while checkState shows that of
    // the waiting one.
    this.checkState();
    this.drawPractice();
  }

  /** The direction, and the next step with its cost. */
  private checkState(): void {
    const view = this.guiComp;
    const { roleUId, meridiansId } = this.shown;
    const state = logic().getMeridiansStateByRoleUId(roleUId, meridiansId);
    // A status of 0 means that no direction is chosen yet; it must not reach meridiansStatusToDir,
    // so the page is 'unset' then.
    const { status } = logic().getMeridiansInfo(roleUId, meridiansId);
    const waiting = this.waitingId > 0 ? KnightMeridiansCfg.getAcupointCfgByAcupointId(this.waitingId) : null;
    // The ring passes over ids it doesn't hold, so nothing is shown when no acupoint waits or when
    // the waiting one is the last, which is not drawn.
    this.ring.showText(this.waitingId, true);
    this.drawQi();
    view.m_orderState.selectedPage = status ? yesNo(logic().meridiansStatusToDir(status) === DIR.ORDER) : 'unset';
    // Without a waiting acupoint there is no next step to pay for, and the cost line goes together
    // with its text.
    view.m_lblCostLine.visible = view.m_lblCostMaxvp.visible = !!waiting;
    view.m_lblCostMaxvp.text = waiting ? costText(waiting) : '';
    view.m_btnMeridiansActive.visible = state.meridiansBranch;
    view.m_btnAcupointActive.visible = state.acupointActive;
    view.m_btnAcupointSurmount.visible = state.canSurmount;
    view.m_btnMeridiansReverse.visible = state.canReverse;
  }

  private drawQi(): void {
    // The total belongs to the hero and not to a meridian, so this can be drawn whichever meridian
    // is shown.
    this.guiComp.m_lblCurMaxvp.text = String(logic().getTotalPower(this.moduleData.roleUId));
  }

  private drawPractice(): void {
    const view = this.guiComp;
    const { roleUId } = this.moduleData;
    const practice = logic().getRoleInfoByRoleUId(roleUId)?.practiceInfo;
    const isRunning = isPractising(practice);
    this.drawQi();
    // The two groups exclude each other: running practice shows the time and the stop button,
    // otherwise the start button and the notice appear.
    view.m_groupPracticeTime.visible = view.m_btnStopPractice.visible = isRunning;
    view.m_groupPracticeStopDesc.visible = view.m_btnPractice.visible = !isRunning;
    if (!isRunning) return;
    // Stands in when the logic has no current progress although the practice counts as running:
    // the recorded power, no gain and no time left.
    const ended = { power: practice.power, get: 0, leftTimeStr: '00:00:00' };
    const { power, get, leftTimeStr } = logic().getCurPracticeProInfo(roleUId) ?? ended;
    // A gain of 0 hides the label rather than showing +0.
    view.m_lblTipGetMaxvp.visible = get > 0;
    view.m_lblTipGetMaxvp.text = `+${get}`;
    view.m_lblPracticePro.text = String(power);
    view.m_lblTime.text = leftTimeStr;
  }

  /** The waiting acupoint shows its text all the time. */
  private peek(acupointId: number): void {
    this.ring.showText(acupointId, true);
    // The waiting id is read when the second is over, not at the tap. An acupoint that has become
    // the waiting one meanwhile keeps its text, and one whose ring has been replaced is ignored.
    this.module.timer.timeOut(this, PEEK, () => this.ring.showText(acupointId, acupointId === this.waitingId));
  }

  // ---- requests ----

  private canPay([itemId, num]: readonly number[]): boolean {
    // An empty cost, or one with an id or amount of 0, counts as paid.
    if (!itemId || !num) return true;
    const bag = BagLogic.instance;
    // Items other than qi are looked up in the bag; checkItemEnough is asked just when the payable
    // number falls short.
    if (itemId !== ITEM_ID.MAXVP) return bag.getPayableNum(itemId) >= num || bag.checkItemEnough(itemId, num, true);
    // Qi is measured by the hero's total power instead of a bag count. With 80 and a cost of 100
    // the player gets the message and the step is refused.
    const isEnough = logic().getTotalPower(this.moduleData.roleUId) >= num;
    if (!isEnough) mpopupUtil.toast('真气不足');
    return isEnough;
  }

  private onClickActivate(): void {
    // A negative id is an expected state and ends quietly, whereas an id without a config row is
    // reported as an error.
    if (this.waitingId < 0) return;
    const row = KnightMeridiansCfg.getAcupointCfgByAcupointId(this.waitingId);
    if (!row) return mtrace.error('can not acupoint info !!!', this.waitingId);
    // Qi is checked first; if it is lacking, the products are not looked at, so the player isn't
    // told of two shortages at once.
    if (this.canPay([ITEM_ID.MAXVP, row.Cost_value]) && this.canPay(row.Cost_product)) this.activate();
  }

  private activate(): void {
    mknightMeridiansProto.acupointActiveOrSurmountReq(this.moduleData.roleUId, this.meridiansId);
  }

  private onClickRebuild(): void {
    // This check just decides whether the confirmation opens. The confirmation passes the same
    // cost to mbagUtil.pay when the player agrees.
    if (this.canPay(KnightMeridiansCfg.getMeridiansCfgByMeridiansId(this.meridiansId)!.RebuildCost))
      mmodule.showGuiModule(ModuleName.MeridiansReBuildCfmModule, this.shown);
  }

  // ---- replies ----

  private isShown({ roleUId, meridiansId }: { roleUId: string; meridiansId: number }): boolean {
    return roleUId === this.moduleData.roleUId && meridiansId === this.meridiansId;
  }

  private onInfo(): void {
    // A fresh record leads to the hero's current meridian, whichever was shown before. Without one
    // the screen stays blank.
    const current = logic().getCurMeridiansInfo(this.moduleData.roleUId);
    if (!current) return;
    // An id outside the hero's configured set has no position, which the arrows need, so it is
    // logged and not drawn.
    if (this.meridianIds.includes(current.meridiansId)) this.showMeridian(current.meridiansId);
    else mtrace.error('not find meridians id!!!', current.meridiansId);
  }

  private onActivated(reply: ActiveAcupointSC): void {
    if (this.isShown(reply)) {
      AudioLogic.instance.playById(SoundId.PUB_SUCC);
      // Lights the acupoint and hides its text; checkState then shows the text of the one that
      // waits next. The reverse order could hide a text just shown.
      this.ring.setState(reply.acupointId, ACUPOINT_STATUS.ACTIVEED, true);
      this.checkState();
    } else this.drawQi();
    // The others are celebrated when the next one arrives.
    if (reply.roleUId === this.moduleData.roleUId && reply.meridiansId === this.meridianIds.at(-1))
      logic().celebrate(reply);
  }

  private onRebuilt(reply: RebuildMridiansSC): void {
    const { roleUId, meridiansId } = reply;
    const data = { ...this.shown, roleUId, meridiansId, emptyClose: true };
    const showResult = () => mmodule.showGuiModule(ModuleName.MeridiansReBuildRetModule, data);
    // The confirmation stays open until this reply, so it is closed here even if another meridian
    // is shown by now.
    mmodule.hideModule(ModuleName.MeridiansReBuildCfmModule);
    // There is no ring to animate for a meridian that isn't on the screen, so the result opens at
    // once.
    if (!this.isShown(reply)) return showResult();
    const list = KnightMeridiansCfg.getAcupointIdListByMeridiansId(meridiansId);
    // The acupoints light up in config order for REVERSE and from the last to the first otherwise.
    // The copy matters, because reverse works in place and would turn the config's own list
    // around.
    const order = logic().getMeridiansDir(roleUId, meridiansId) === DIR.REVERSE ? list : [...list].reverse();
    // Five acupoints light after 0.1, 0.15, 0.2, 0.25 and 0.3 seconds, and the result opens with
    // the fifth. The list includes the acupoint that isn't drawn: setState ignores it, but it
    // keeps its turn and can be the one that opens the result.
    order.forEach((acupointId, i) => {
      // Puts the acupoint out at once, and with it the lines it ends; its own timer lights it
      // again.
      this.ring.setState(acupointId, ACUPOINT_STATUS.WAIT_ACTIVE);
      this.module.timer.timeOut(this, RELIGHT.FIRST + RELIGHT.NEXT * i, () => {
        this.ring.setState(acupointId, ACUPOINT_STATUS.ACTIVEED, true);
        if (i === order.length - 1) showResult();
      });
    });
    // Runs before the timers do, so direction and buttons are up to date while the ring is still
    // lighting up.
    this.checkState();
  }

  private onNewMeridian({ roleUId, meridians }: NewMeridiansSC): void {
    if (roleUId !== this.moduleData.roleUId) return;
    const curId = meridians!.meridiansId;
    // The meridian before the new one is the one just completed: with 11, 12, 13 and the new id 12
    // it is 11. For the first of the set the index is -1, which gives undefined.
    const lastId = this.meridianIds[this.meridianIds.indexOf(curId) - 1];
    // Moves on to the new meridian once the result panel is closed. As onHide closes that panel
    // too, the check keeps a hidden screen from being drawn.
    const closeCallback = () => void (this.module.isActive() && this.showMeridian(curId));
    if (!lastId) return this.showMeridian(curId);
    const lastDir = logic().getMeridiansDir(roleUId, lastId);
    const data = { lastId, lastDir, curId, closeCallback, emptyClose: true };
    mmodule.showGuiModule(ModuleName.AcupointSurmountRetModule, data);
  }
}

/** The qi, and below it the pellets that completing a meridian takes. */
function costText({ Cost_value, Cost_product: [itemId, num] }: Row<'meridian_acupoint'>): string {
  // A cost of 300 with two pellets gives 300 and, on a second line, the pellet's name with ×2.
  // Without a product just the qi is left, still as a string.
  const pellets = itemId && num ? `\n${ItemCfg.getItemCfgById(itemId)?.ItemName}×${num}` : '';
  return Cost_value + pellets;
}
