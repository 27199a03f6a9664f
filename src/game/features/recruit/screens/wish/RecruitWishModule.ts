/*
 * Edits two wish lists, one for the player's camp and one for neutral heroes, with a grid that
 * offers the heroes of the camp in view. Taps on the grid change a working copy held by
 * `RecruitLogic`, and `save` sends it whole to the server. The server's answer comes back as an
 * event, on which the binder drops the working copy, redraws everything from `RecruitLogic` and
 * moves on to a free slot. `isWis` picks the list that a tap on the grid fills, while
 * `currentCampType` says which camp that grid shows. `update` has to set the player's camp before
 * it draws or selects anything.
 */
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { RecruitWishModuleUIGui } from '#src/gen/gui/Recruit';
import { mrecruitConst } from '../../RecruitConst';
import { mRecruitEventEvent } from '../../RecruitEvent';
import { RecruitLogic } from '../../RecruitLogic';
import { mrecruitProto } from '../../RecruitProto';
import { showRecruitPicture } from '../drawing';
import { RecruitWishListFactionModel } from './RecruitWishListFactionModel';
import { RecruitWishRoleModel } from './RecruitWishRoleModel';

const { JUSTICE, EVIL, NEUTRAL } = mrecruitConst.RECRUIT_CAMP_TYPE;
const { UPDATE_RECRUIT_WISH_ROLES, UPDATE_RECRUIT_WISH_COMPLETED_ROLES } = mRecruitEventEvent.RECRUIT_EVENT_ID;

/** The wish lists of the player's camp and of the neutral one. Every change is saved at once. */
@fClass('RecruitWishModule')
export class RecruitWishModule extends CompFullUIBase<RecruitWishModuleUIGui> {
  override guiCls = RecruitWishModuleUIGui;
  override binderCls = RecruitWishBinder;
  override depLogic = RecruitLogic;
  override langKey = 'RECRUIT' as const;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('RecruitWishBinder')
class RecruitWishBinder extends FViewBinder<RecruitWishModule> {
  /**
   * The camp whose heroes the grid offers. `JUSTICE` is only a start value: `update` puts the
   * player's own camp here through `showCamp`.
   */
  private currentCampType: number = JUSTICE;
  /** The active list is that of the player's camp. */
  private isWis = true;
  /** The latest change that the server has not confirmed. */
  private optCache: { roleId: number; isJoin: boolean } | null = null;
  /**
   * Both lists and the grid are created in `initViews`, so nothing may touch them earlier.
   */
  private campList!: RecruitWishListFactionModel;
  private neutralList!: RecruitWishListFactionModel;
  private grid!: RecruitWishRoleModel;

  private get recruit(): RecruitLogic {
    return RecruitLogic.instance;
  }
  private get activeList(): RecruitWishListFactionModel {
    return this.isWis ? this.campList : this.neutralList;
  }

  /**
   * Both lists share the same two callbacks, and the camp passed with a slot tells them apart. The
   * neutral camp is fixed here, but the other list gets its camp in `update`, since that depends
   * on the player.
   */
  override initViews(): void {
    const { m_listWish1, m_listWish2, m_filterFaction, m_filterHead } = this.guiComp;
    const onSlot = (slot: number, camp: number) => this.onSlotClick(slot, camp);
    const onRemove = (roleId: number) => this.save(roleId, false);
    this.campList = new RecruitWishListFactionModel(m_listWish1, onSlot, onRemove);
    this.neutralList = new RecruitWishListFactionModel(m_listWish2, onSlot, onRemove);
    this.neutralList.campType = NEUTRAL;
    showRecruitPicture('Z_xy_zhongl', m_listWish2.m_factionImage);
    // This pool is just a first filling. `showCamp` replaces it with that of the camp in view each
    // time `update` runs.
    this.grid = new RecruitWishRoleModel(m_filterFaction, m_filterHead, this.recruit.getWishRolesPool(JUSTICE));
    this.grid.init(entry => this.updateRole(entry));
  }

  override addEvents(): void {
    this.guiComp.m_helpBtn.onClick(() => mmodule.showGuiModule(ModuleName.RecruitWishiHelpModule));
    this.listen(this.recruit, UPDATE_RECRUIT_WISH_ROLES, this.onWishRoleListUpdate);
    this.listen(this.recruit, UPDATE_RECRUIT_WISH_COMPLETED_ROLES, this.onWishRoleCompleted);
  }

  /**
   * Starts from a clean state: the remembered slot and the pending change go first, so that a late
   * answer brings no toast for an earlier visit. `campType` must be set before `reload`, which
   * draws the lists.
   */
  override update(): void {
    const { guiComp: view, recruit, mLang } = this;
    const camp = recruit.getWishRoleDefaultCamp();
    showRecruitPicture(camp === JUSTICE ? 'Z_xy_zhengp' : 'Z_xy_xiep', view.m_listWish1.m_factionImage);
    view.m_wishTip.m_tip.text = mLang.WISH_ROLE_MODULE_TIP;
    this.drawResetTime();
    recruit.clearWishClickIndex();
    this.optCache = null;
    this.campList.campType = camp;
    this.reload();
    this.showCamp(camp);
    this.grid.resetView();
    // The list of the player's camp is tried first. If it ends up without a selected slot, the
    // neutral list becomes the active one.
    this.selectEmptySlot(true);
    if (this.campList.clickIndex < 0) this.selectEmptySlot(false);
  }

  private drawResetTime(): void {
    // The remaining seconds are multiplied by 1000 before they are turned into text, so 90 is
    // passed on as 90000.
    countDown(this.guiComp.m_richLeftDay, this.recruit.wishRefreshTime, seconds =>
      mstring.replaceString(this.mLang.WISH_RESET_TIME, mtime.startsIn(1000 * seconds)),
    );
  }

  /**
   * Runs for the answer to a change as well as for lists that come by themselves. Only the former
   * finds an `optCache`, and so only that one brings a toast.
   */
  private onWishRoleListUpdate(): void {
    const { optCache, mLang } = this;
    this.drawResetTime(); // the lists also come anew each week
    if (optCache) {
      const verb = optCache.isJoin ? mLang.WISH_OPT_JOIN : mLang.WISH_OPT_REMOVE;
      mpopupUtil.toast(mstring.replaceString(mLang.WISH_OPT_TIP, RoleCfg.getRole(optCache.roleId)?.RoleName, verb));
    }
    // Without this, the next update that comes by itself would repeat the toast.
    this.optCache = null;
    this.reload();
    // The active list picks its next slot first. A `clickIndex` below 0 means that a list has no
    // selection, and the other list then takes over.
    this.activeList.updateEmptyIndex();
    if (this.campList.clickIndex < 0) this.selectEmptySlot(false);
    else if (this.neutralList.clickIndex < 0) this.selectEmptySlot(true);
  }

  /**
   * Leaves `optCache` alone, so the toast for a change still on its way is not lost.
   */
  private onWishRoleCompleted(): void {
    this.reload();
  }

  /** Drops unconfirmed changes and draws the lists as the server holds them. */
  private reload(): void {
    // Has to come first, because the grid reads the wish lists from `RecruitLogic` and would
    // otherwise mark heroes from the discarded changes.
    this.recruit.resetWishRoleInfo();
    for (const list of [this.campList, this.neutralList]) list.updateItem(this.recruit.getWishRoleMaxLength());
    this.grid.updateCompletedRoles();
  }

  /**
   * `isWis` has to change first, since `activeList` is derived from it.
   */
  private selectEmptySlot(inCampList: boolean): void {
    this.isWis = inCampList;
    this.activeList.updateEmptyIndex();
  }

  /**
   * Selecting a slot in one list closes the open item of the other and switches the grid to the
   * camp of the slot.
   */
  private onSlotClick(slot: number, camp: number): void {
    this.isWis = camp !== NEUTRAL;
    (this.isWis ? this.neutralList : this.campList)._colseItemAin();
    this.recruit.setCurWishClickIndex(slot);
    this.showCamp(camp);
  }

  /**
   * The order matters: the setter of the grid's camp redraws the tab, and the marked heroes must
   * be known before `setRoleList` hands over the heads to draw.
   */
  private showCamp(camp: number): void {
    const { grid, recruit } = this;
    this.currentCampType = grid.curSelectCampType = camp;
    grid.setExtraNotRoleIds(recruit.getRolesInWishList(camp));
    grid.setRoleList(recruit.getWishRolesPool(camp), false);
    grid.onClickCamp(camp);
  }

  /**
   * The checks run from the hero to the list to the slot. Removal comes before the check for a
   * full list, so a tap can still take a hero out of a full one.
   */
  private updateRole({ roleId }: { roleId: number }): void {
    const { recruit, mLang, currentCampType: camp } = this;
    // The answer to the change before moves on to the next free slot.
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE)) return;
    if (recruit.isWishRoleCompleted(roleId)) return mpopupUtil.toast(mLang.WISH_ROLE_COMPLETED);
    if (recruit.isRoleFullLevel(roleId)) return mpopupUtil.toast(mLang.ROLE_FULL_LEVEL);
    if (recruit.isAlreadyInWishRoles(roleId, camp)) return this.takeOut(roleId, camp);
    if (recruit.isWishRoleFull(camp)) return mpopupUtil.toast(mLang.WISH_ROLE_IS_FULL);
    const slot = this.activeList.clickIndex;
    if (slot < 0) return mpopupUtil.toast(mLang.WISH_PLS_SET_INDEX);
    // 0 stands for an empty slot, so any other value is a hero already sitting there.
    if (recruit.getRecruitWishRoleInfoByIndex(slot, camp) !== 0) return mpopupUtil.toast(mLang.WISH_INDEX_HAS_ROLE);
    // The working copy must hold the hero before `save` runs, because `save` reads the lists from
    // it.
    recruit.setWishRoleInfoByIndex(recruit.getCurWishClickIndex(), camp, roleId);
    this.activeList.updateItem();
    this.save(roleId, true);
  }

  /** From the list of the hero's camp, which is not the active one while both lists are full. */
  private takeOut(roleId: number, camp: number): void {
    // Looked up while the hero is still in the list, as the index is needed again after the
    // removal.
    const slot = this.recruit.getWishRoleInfoIndex(camp, roleId);
    mpopupUtil.toast(this.mLang.WISH_CAN_NOT_JOIN);
    this.isWis = camp !== NEUTRAL;
    this.activeList.ItemRemove(slot, roleId);
    this.recruit.setCurWishClickIndex(slot);
  }

  /**
   * Sends the lists of all three camps even if one slot changed, so the untouched ones go along as
   * they are. With no slot selected nothing is remembered, and the answer then brings no toast.
   * The grid's marks change at once, without waiting for the server.
   */
  private save(roleId: number, isJoin: boolean): void {
    const listOf = (camp: number) => this.recruit.getRolesInWishList(camp);
    this.optCache = this.activeList.clickIndex < 0 ? null : { roleId, isJoin };
    this.grid.updateCompletedRoles();
    mrecruitProto.sendSetRecruitWishRoleListReq(listOf(JUSTICE), listOf(EVIL), listOf(NEUTRAL));
  }
}
