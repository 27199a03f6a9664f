/*
 * Runs the hub page on which a hero's soul jades are viewed, levelled, put on and taken off. The
 * page keeps one hero and one selected slot; showSoulJadeInfo sets both and the refresh methods
 * redraw from them. A full refresh draws the slots, then goes through updateGoods to the red
 * marks, the selected slot's costs and the one-key button. Taps mostly send requests or open other
 * panels and leave the stored jades alone, so new results appear when a refresh method is called
 * from outside.
 */
import { fClass, mmodule } from '#src/framework';
import { SharedPage } from '#src/game/bases/heroes/SharedPage';
import { SoulJadeView } from '#src/game/bases/heroes/SoulJadeView';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import type { KnightHub, SoulJadePage } from '#src/game/features/knight/KnightPages';
import { KnightUIUtil } from '#src/game/features/knight/KnightUIUtil';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { TapRun } from '#src/game/shell/TapRun';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightSoulJadeMainUIGui } from '#src/gen/gui/Knight';
import { type UiObject, UiTween } from '#src/uikit';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { ALL_SLOTS, JADE_HELP, JADE_SLOTS, type JadeSlot } from '../../KnightSoulJadeConst';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { mknightSoulJadeProto } from '../../KnightSoulJadeProto';
import { KnightSoulJadeUtil } from '../../KnightSoulJadeUtil';
import { showJadeHelp } from './jadeDrawing';

const FIRST_SLOT = 1;
/** Milliseconds between two taps that count. */
const LEVEL_UP_PAUSE = 200;
/** Seconds for which a tapped arrow is hidden. */
const ARROW_PAUSE = 0.1;

/** The soul jade page of the hero hub. */
@fClass('KnightSoulJadeModel')
export class KnightSoulJadeModel extends SharedPage<KnightSoulJadeMainUIGui> implements SoulJadePage {
  private view!: SoulJadeView;
  /** None until the page has been shown. */
  private roleInfo!: RoleInfo;
  private slot: JadeSlot = FIRST_SLOT;
  /**
   * Read by the cost list's renderer, so it must be replaced before the list's count is set.
   */
  private costs: ItemNum[] = [];

  constructor(private readonly hub: KnightHub) {
    super(KnightSoulJadeMainUIGui);
  }

  private get texts() {
    return this.hub.mLang.SOUL_JADE;
  }

  /** Whether the one-key button takes everything off, for want of anything better. */
  private get isTakingOff(): boolean {
    // A hero wearing nothing gets the put-on face even when there is nothing to put on; the tap
    // then ends in a toast.
    const { roleUId, exquisiteList } = this.roleInfo;
    return exquisiteList.length > 0 && !KnightSoulJadeLogic.instance.checkSoulJadeOneKeyDress(roleUId);
  }

  protected initViews(): void {
    const { gui } = this;
    const heroes = KnightDetailLogic.instance;
    // The view gets a function rather than the hero, because roleInfo is replaced each time
    // another hero is shown.
    this.view = new SoulJadeView(gui, () => this.roleInfo);
    gui.m_listUpCost.itemRenderer = (i, cell) =>
      KnightUIUtil.setKinghtCost(cell, this.costs[i]!, mcommonConst.PROP_NUM_COLOR.WHITE);
    for (const slot of JADE_SLOTS) gui[`m_SoulJadeItem${slot}`].onClick(() => this.onClickSlot(slot));
    gui.m_btnChange.onClick(() => this.openDressing());
    gui.m_btnUpLevel.onClick(
      () => mknightSoulJadeProto.toSoulJadeUpLevelReq(this.roleInfo.roleUId, this.slot),
      this,
      LEVEL_UP_PAUSE,
    );
    gui.m_btnOneKeyOn.onClick(() => this.onClickOneKey());
    gui.m_btnSmelt.onClick(() => mmodule.showGuiModule(ModuleName.SoulJadeSmeltModule));
    gui.m_btnHelp.onClick(() => showJadeHelp(JADE_HELP.PAGE));
    gui.m_btnLast.onClick(() => this.turnTo(heroes.doLastHeroInfo(), gui.m_btnLast));
    gui.m_btnNext.onClick(() => this.turnTo(heroes.doNextHeroInfo(), gui.m_btnNext));
  }

  showSoulJadeInfo(roleUId: string): void {
    // If the hero is not found, roleInfo ends up empty despite the assertion, and the guard in
    // onBeVisible stops the drawing.
    this.roleInfo = muser.myData.getRoleInfoByRoleUId(roleUId)!;
    this.slot = FIRST_SLOT;
    this.onBeVisible();
  }

  onBeVisible(): void {
    if (!this.roleInfo) return;
    this.refreshSoulJadeInfo();
    this.setRoleInfo();
    this.updateArrowState();
  }

  refreshSoulJadeInfo(): void {
    if (!this.roleInfo) return;
    for (const slot of JADE_SLOTS) this.showSoulJadeItemInfo(slot);
    this.updateGoods();
  }

  updateGoods(): void {
    if (!this.roleInfo) return;
    const { m_btnOneKeyOn } = this.gui;
    // The getter runs the dressing check anew on each read, so it is read once and the icon and
    // title always agree.
    const { isTakingOff, texts } = this;
    for (const slot of JADE_SLOTS)
      this.gui[`m_SoulJadeItem${slot}`].m_redPointState.selectedPage = yesNo(this.canImprove(slot));
    // Selecting the same slot again recomputes its costs and button state, which may have changed
    // with the goods.
    this.setCurSelectSoulJade(this.slot);
    m_btnOneKeyOn.icon = `ui://${PkgBundleName.Knight}/${isTakingOff ? 'X_ll_icon_yjxz' : 'X_ll_icon_yjcd'}`;
    m_btnOneKeyOn.title = isTakingOff ? texts.ONE_KEY_OFF : texts.ONE_KEY_ON;
    // This is the same check that makes isTakingOff false, so a marked button shows the put-on
    // face.
    setRed(m_btnOneKeyOn, KnightSoulJadeLogic.instance.checkSoulJadeOneKeyDress(this.roleInfo.roleUId));
  }

  refreshRoleFight(): void {
    if (this.roleInfo) this.gui.m_powerComp.text = String(this.roleInfo.fight);
  }

  private setRoleInfo(): void {
    this.view.drawHero(this.roleInfo, this.roleInfo.fight);
  }

  private canImprove(slot: JadeSlot): boolean {
    return KnightSoulJadeLogic.instance.checkSoulJadeCanDressByIndex(this.roleInfo.roleUId, slot);
  }

  private showSoulJadeItemInfo(slot: JadeSlot): void {
    const { roleInfo } = this;
    // Without an older record of the hero, the current one serves as its own predecessor.
    this.view.drawSlot(roleInfo, slot, muser.myData.getRoleOldInfoByRoleUId(roleInfo.roleUId) ?? roleInfo);
  }

  private setCurSelectSoulJade(slot: JadeSlot): void {
    this.slot = slot;
    this.showSoulUpLevelInfo(slot);
    this.gui.m_btnChange.m_redPoint.visible = this.canImprove(slot);
  }

  private showSoulUpLevelInfo(slot: JadeSlot): void {
    const { m_btnUpLevel, m_listUpCost } = this.gui;
    const jade = KnightSoulJadeLogic.instance.getRoleSoulJadeByIndex(this.roleInfo, slot);
    // An empty cost list covers two cases. With no jade in the slot the level button is hidden;
    // with a jade that has no further cost it stays visible, greyed, under the maximum-level
    // title.
    this.costs = jade ? KnightSoulJadeCfg.getSoulJadeUpGradeCostItem(jade.itemId, jade.slv) : [];
    const isTop = !this.costs.length;
    this.view.select(this.roleInfo, slot, !isTop);
    m_listUpCost.numItems = this.costs.length;
    m_btnUpLevel.visible = !!jade;
    m_btnUpLevel.grayed = isTop;
    m_btnUpLevel.title = isTop ? this.texts.MAX_LEVEL : this.texts.UP_LEVEL;
  }

  private onClickSlot(slot: JadeSlot): void {
    // A locked slot ends here, so the selection stays where it was.
    if (!KnightSoulJadeUtil.checkSoulJadeSlotUnlock(this.roleInfo.level, slot, true)) return;
    // Must come before openDressing, which passes the selected slot on to the panel.
    this.setCurSelectSoulJade(slot);
    if (!KnightSoulJadeLogic.instance.getRoleSoulJadeByIndex(this.roleInfo, slot)) this.openDressing();
  }

  private openDressing(): void {
    mmodule.showGuiModule(ModuleName.SoulJadeDressModule, { roleUId: this.roleInfo.roleUId, soulJadeIndex: this.slot });
  }

  private onClickOneKey(): void {
    const { roleUId } = this.roleInfo;
    // Evaluated again at the tap, so the action follows the present state and not the face last
    // drawn.
    if (this.isTakingOff) {
      // The taps that have put them on may go on.
      if (TapRun.instance.isFresh) mknightSoulJadeProto.toSoulJadeDressOffReq(roleUId, ALL_SLOTS);
      // Returns even when no request was sent, so a repeated tap does not fall through to the
      // put-on branch and its toast.
      return;
    }
    const picks = KnightSoulJadeLogic.instance.getOneKeyDressMap(this.roleInfo);
    if (Object.keys(picks).length) mknightSoulJadeProto.toSoulJadeDressOnReq(roleUId, picks);
    else mpopupUtil.toast(this.texts.NO_SOUL_JADE);
  }

  private updateArrowState(): void {
    const { noArrow } = this.hub.moduleData;
    // An arrow needs both a neighbour on its side and a hub opened without noArrow.
    this.gui.m_btnLast.visible = !noArrow && !!KnightDetailLogic.instance.doLastHeroInfo(false);
    this.gui.m_btnNext.visible = !noArrow && !!KnightDetailLogic.instance.doNextHeroInfo(false);
  }

  /** A hero who has no slot yet is shown on the hub's first page. */
  private turnTo(roleUId: string | undefined, arrow: UiObject): void {
    const hero = roleUId && muser.myData.getRoleInfoByRoleUId(roleUId);
    // With no neighbour, or one missing from the player's heroes, the page stays as it is.
    if (!hero) return;
    if (!KnightSoulJadeUtil.checkSoulJadeSlotUnlock(hero.level, FIRST_SLOT))
      return KnightDetailLogic.instance.setShowRoleUId(hero.roleUId, null);
    this.hub.setRoleInfo(hero.roleUId);
    // Hidden after setRoleInfo, so an arrow update made during that call cannot bring it back
    // early.
    arrow.visible = false;
    // Visibility is worked out afresh after the pause, since the new hero may be the last on that
    // side.
    UiTween.delayedCall(ARROW_PAUSE, () => this.updateArrowState()).setOwner(this.gui);
  }
}
