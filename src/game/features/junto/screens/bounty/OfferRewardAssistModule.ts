/*
 * Lets the player fill the slots of one bounty and send the party off. `update` builds `slots` and
 * `needs` from the task's row; from then on `toggle` and `pickAll` change slots and call
 * `drawParty`, which redraws slots, needs and picker from that state. The binder is the picker's
 * host, so it alone knows who is chosen. Dispatching only sends a request, and the screen closes
 * when the logic reports that this very task was received.
 */
import { fClass, FViewBinder, mlang, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setLive } from '#src/game/widgets/components/setLive';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { yesNo } from '#src/game/widgets/yesNo';
import { OfferRewardAssistUIGui, type OfferRewardAttItemGui, type OfferRewardHeadItemGui } from '#src/gen/gui/Junto';
import type { OfferTaskInfo } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { countMeeting } from '../../bountyNeeds';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { isBusy, JuntoOfferLogic, type OfferHero, traitsOf } from '../../JuntoOfferLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoFullScreen } from '../juntoScreens';
import { countToExpiry, drawTask, hasOneKey, taskRow } from './bountyViews';
import { JuntoOfferRewardModel, type PartyHost } from './JuntoOfferRewardModel';
import { type Need, needsOf } from './taskNeeds';

const { GANG } = mjuntoConst.OFFER_REWARD_TYPE;

type Data = OpenData<'OfferRewardAssistModule'>;

/**
 * One place in the party. Its kind is fixed when `update` builds the slots; afterwards only the
 * hero changes.
 */
interface Slot {
  hero: OfferHero | null;
  /** For a hero that another member has lent. */
  isBorrowed: boolean;
}

/** Chooses the party for one bounty, and sends it off. */
@fClass('OfferRewardAssistModule')
export class OfferRewardAssistModule extends JuntoFullScreen<OfferRewardAssistUIGui, Data> {
  override guiCls = OfferRewardAssistUIGui;
  override binderCls = OfferRewardAssistBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('OfferRewardAssistBinder')
class OfferRewardAssistBinder extends FViewBinder<OfferRewardAssistModule> implements PartyHost {
  private task: OfferTaskInfo | null = null;
  private slots: Slot[] = [];
  private needs: Need[] = [];
  /** The empty slot that was tapped. */
  private target: Slot | null = null;
  private picker!: JuntoOfferRewardModel;
  /**
   * Which pool the picker holds. Only `showPool` sets it, while `hold` and `followLent` rely on
   * it.
   */
  private showsBorrowed = false;

  override initViews(): void {
    const { m_headList, m_mList, m_comFaction, m_headView } = this.guiComp;
    m_headList.itemRenderer = (i, row) => this.drawSlot(this.slots[i]!, row);
    m_mList.itemRenderer = (i, row) => this.drawNeed(this.needs[i]!, row);
    this.picker = new JuntoOfferRewardModel(m_comFaction, m_headView, []);
    // The host has to be in place before the first list is set, because the cells ask it who is
    // chosen.
    this.picker.host = this;
  }

  override addEvents(): void {
    const { m_headList, m_mList, m_assistBtn, m_assistAllBtn } = this.guiComp;
    m_headList.onClickItem(i => this.onClickSlot(this.slots[i]!));
    m_mList.onClickItem(i => this.showTip(this.needs[i]!, m_mList.getChildAt(i)!));
    m_assistBtn.onClick(this.dispatch, this);
    m_assistAllBtn.onClick(this.pickAll, this);
    const { RECEIVE_OFFER_TASK, UPDATE_OFFER_REWARD, UPDATE_GANG_ASSIST, OFF_GANG_ASSIST } =
      mjuntoEvent.JUNTO_OFFER_EVET;
    this.listen(JuntoLogic.instance, RECEIVE_OFFER_TASK, ({ taskInfo }) => {
      if (taskInfo.taskUId === this.moduleData.taskUId) this.module.hide(); // not for one that was sent off before
    });
    this.listen(JuntoLogic.instance, [UPDATE_GANG_ASSIST, OFF_GANG_ASSIST], this.followLent);
    this.listen(JuntoLogic.instance, UPDATE_OFFER_REWARD, () => {
      const { offerType, taskUId } = this.moduleData;
      if (!JuntoLogic.instance.bounties.getOfferTaskInfo(offerType, taskUId)) this.module.hide(); // taken down for the new day
    });
  }

  /** Other members lend heroes, call them back, or borrow the one that was chosen. */
  private followLent(): void {
    if (!this.task) return;
    // Heroes already helping elsewhere are left out, so a borrowed slot loses its hero whether he
    // was called back or taken by someone else. The player's own slots are not touched.
    const free = JuntoOfferLogic.instance.getRoleListByTaskId(this.task.taskId, true).filter(hero => !isBusy(hero));
    for (const slot of this.slots)
      if (slot.isBorrowed && !free.some(({ roleUId }) => roleUId === slot.hero?.roleUId)) slot.hero = null;
    // Not `drawParty`, which would forget the tapped slot and might switch the pool under the
    // player's finger.
    this.drawSlots();
    if (this.showsBorrowed) this.showPool(true);
  }

  override update({ offerType, taskUId }: Data): void {
    const gui = this.guiComp;
    const task = (this.task = JuntoLogic.instance.bounties.getOfferTaskInfo(offerType, taskUId));
    gui.m_status.selectedPage = yesNo(task);
    if (!task) return;
    const cfg = taskRow(task);
    this.needs = needsOf(cfg);
    // With `RoleNUM` 3 and `NeedAssist` set, slots 0 and 1 are for the player's own heroes and
    // slot 2 is for a borrowed one. Without `NeedAssist` none is borrowed.
    this.slots = Array.from({ length: cfg.RoleNUM }, (_, i) => ({
      hero: null,
      isBorrowed: !!cfg.NeedAssist && i === cfg.RoleNUM - 1,
    }));
    drawTask(cfg, gui, gui.m_titleLabel, gui.m_contentLb);
    gui.m_assistAllBtn.visible = hasOneKey();
    gui.m_lblNoNeeds.visible = !this.needs.length;
    gui.m_timeLb.visible = offerType === GANG;
    gui.m_tipAni.stop();
    gui.m_groupTip.visible = false;
    // Needs the task, `slots` and `needs` from above. It leaves the picker's scroll position
    // alone, hence the explicit scroll to the top after it.
    this.drawParty();
    gui.m_headView.m_listHead.scrollPane.scrollTop();
  }

  override onShow(): void {
    if (this.task) countToExpiry(this.guiComp.m_timeLb, this.task);
  }

  // ---- the party ----

  isChosen(hero: OfferHero): boolean {
    return !!this.slotOf(hero);
  }

  /**
   * A hero already in the party leaves his slot. Anyone else goes to the tapped slot, or failing
   * that to the first empty one; when neither exists, a toast says that the party is full.
   */
  toggle(hero: OfferHero): void {
    const held = this.slotOf(hero);
    const slot = held ?? this.target ?? this.firstEmpty;
    if (!slot) return mpopupUtil.toast(this.mLang.OFFER_REWARD.ROLE_FULL);
    slot.hero = held ? null : hero;
    this.drawParty();
  }

  hold({ roleUId }: OfferHero): void {
    // The detail screen is opened by hero id for the player's own heroes only.
    if (this.showsBorrowed) return;
    const closeCallback = () => {
      // This screen may have been closed while the details were open, and then there is nothing
      // left to draw.
      if (!this.module?.isOpened) return;
      this.drawSlots(); // he may have grown
      this.showPool(false);
    };
    mmodule.showGuiModule(ModuleName.KnightDetailModule, { roleUId, noArrow: true, closeCallback });
  }

  private slotOf({ roleUId }: OfferHero): Slot | undefined {
    // Compared by id and not by object, so a hero is still found after the pool has been fetched
    // again.
    return this.slots.find(({ hero }) => hero?.roleUId === roleUId);
  }
  private get firstEmpty(): Slot | undefined {
    return this.slots.find(({ hero }) => !hero);
  }

  private onClickSlot(slot: Slot): void {
    if (slot.hero) return this.toggle(slot.hero);
    // Set before the row count is assigned below, since that draws the slots anew and `drawSlot`
    // marks the target as the next to be filled.
    this.target = slot;
    this.showPool(slot.isBorrowed);
    this.guiComp.m_headList.numItems = this.slots.length;
  }

  /** A borrowed hero takes the borrowed slot, also where the player's own are too few. */
  private pickAll(): void {
    const { taskId } = this.task!;
    const rules = JuntoOfferLogic.instance;
    const lent = rules.getRoleListByTaskId(taskId, true);
    for (const slot of this.slots) slot.hero = null;
    // Each hero takes the first empty slot of his kind. This relies on the rules never picking
    // more heroes of a kind than there are slots for it, and on both calls returning the same
    // objects, as `includes` compares by identity.
    for (const hero of rules.getOfferOneKeyRole(taskId))
      this.slots.find(slot => !slot.hero && slot.isBorrowed === lent.includes(hero))!.hero = hero;
    this.drawParty();
  }

  private dispatch(): void {
    if (this.firstEmpty) return mpopupUtil.toast(this.mLang.OFFER_REWARD.PERSONAL_NUM_MAX);
    const { offerType, taskUId } = this.moduleData;
    const ids = (borrowed: boolean) =>
      this.slots.filter(({ isBorrowed }) => isBorrowed === borrowed).map(({ hero }) => hero!.roleUId);
    // Ids are divided by the kind of slot they stand in. For a personal bounty the borrowed part
    // is left undefined.
    mjuntoProto.toReceiveOfferTaskReq(offerType, taskUId, ids(false), offerType === GANG ? ids(true) : undefined);
  }

  // ---- drawing ----

  private drawSlots(): void {
    const { m_headList, m_mList, m_assistBtn } = this.guiComp;
    fillCentred(m_headList, this.slots.length);
    fillCentred(m_mList, this.needs.length);
    // With a slot still empty the button stays live, so that a tap reaches `dispatch` and its
    // toast. Once the party is full, all needs must be met.
    setLive(m_assistBtn, !!this.firstEmpty || this.needs.every(need => this.metOf(need) === need.count));
  }

  /** How many of the party have the trait, as far as they are needed. */
  private metOf({ kind, key, count }: Need): number {
    // Empty slots add nothing. The result is capped, so when 2 are needed and 3 heroes have the
    // trait it is 2, which lets callers test for equality with `count`.
    const party = this.slots.flatMap(({ hero }) => (hero ? [traitsOf(hero)] : []));
    return Math.min(count, countMeeting(party, kind, key));
  }

  private drawParty(): void {
    this.target = null;
    this.drawSlots();
    // The pool switches to the kind that the first empty slot takes. With a full party it stays as
    // it was.
    this.showPool(this.firstEmpty?.isBorrowed ?? this.showsBorrowed);
  }

  private showPool(isBorrowed: boolean): void {
    const { TASK_JUNTO_NEED_TIP } = this.mLang.OFFER_REWARD;
    this.showsBorrowed = isBorrowed;
    this.picker.setHeadEmptyText(isBorrowed ? TASK_JUNTO_NEED_TIP : mlang.text('TOAST').NOT_DATA);
    // A task must be present here; `update` and `followLent` return early without one.
    this.picker.setRoleList(JuntoOfferLogic.instance.getRoleListByTaskId(this.task!.taskId, isBorrowed, true), false);
  }

  private drawSlot(slot: Slot, row: OfferRewardHeadItemGui): void {
    const { hero, isBorrowed } = slot;
    row.m_status.selectedPage = yesNo(hero);
    // A tapped slot takes the mark from the first empty one; with a full party and no target, no
    // slot has it.
    row.m_isNext.selectedPage = yesNo(slot === (this.target ?? this.firstEmpty));
    row.m_groupHelp.visible = isBorrowed;
    row.m_lblHelp.text = hero?.playerName ?? this.mLang.OFFER_REWARD.TO_BORROW;
    if (hero) mroleUtil.setRoleHeadCell(row.m_compHead, hero);
  }

  private drawNeed(need: Need, row: OfferRewardAttItemGui): void {
    const { kind, count, icon } = need;
    const met = this.metOf(need);
    // Stage needs have a loader of their own, so one of the two is hidden and the icon goes to the
    // other.
    const isStage = kind === 'RoleLayerID';
    row.m_loaderQulity.visible = isStage;
    row.m_loaderCommon.visible = !isStage;
    if (icon) showIcon(icon, isStage ? row.m_loaderQulity : row.m_loaderCommon);
    row.m_attLb.text = `${met}/${count}`;
    row.m_status.selectedPage = yesNo(met === count);
  }

  private showTip({ tip = '' }: Need, row: UiObject): void {
    const { guiComp } = this;
    const { m_groupTip, m_lblTip, m_tipAni } = guiComp;
    const middle = row.localToGlobal(row.width / 2, 0);
    // The text goes in before the width is read, so that a group which grows with its text is
    // centred by its new width. With the row's middle at 300 and a width of 120, the tip starts at
    // 240.
    m_lblTip.text = tip;
    m_groupTip.x = guiComp.globalToLocal(middle.x, middle.y).x - m_groupTip.width / 2;
    m_groupTip.visible = true;
    m_tipAni.play();
  }
}
