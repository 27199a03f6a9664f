/*
 * Fills the top bar from the user data and opens the matching module when a part of it is tapped.
 * Enabling draws everything: `updateData` does the player and the wallet, `updateProgress` the
 * progress bar and the VIP level. Once `addLogicEvt` has registered the handlers, a change redraws
 * just the parts that depend on it. The update methods take no values from the events but read the
 * current state again, so repeated or reordered calls do no harm.
 */
import { fClass, mmodule, mstring } from '#src/framework';
import { CompTopGui } from '#src/gen/gui/Common';
import { BAG_EVENT } from '#src/game/features/bag/BagEvent';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { USER_INFO_EVENT } from '#src/game/features/profile/UserInfoEvent';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { mvipEvent } from '#src/game/features/vip/VipEvent';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { ListenerBase } from './ListenerBase';
import { mplayerUtil } from '../heroes/PlayerUtil';

const { USER_DATA_EVENT } = muser;

/** The top bar with the player's head and currencies. It updates itself while it is shown. */
@fClass('CompTopExt')
export class CompTopExt extends ListenerBase(CompTopGui) {
  /** True while an animation leads up to what was won: silver waits for the `updateData` at its end. */
  isSilverHeld = () => false;

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_topBg, m_role } = this;
    m_topBg.m_gold.onClick(() => void BagItemLogic.instance.showSourcePanel(ITEM_ID.SILVER), this);
    m_topBg.m_ingot.onClick(() => mmodule.showGuiModule(ModuleName.GoldColumnModule), this);
    m_role.m_head.onClick(() => mmodule.showGuiModule(ModuleName.UserInfoModule), this);
    m_role.m_roleTitle.onClick(() => mmodule.showGuiModule(ModuleName.RoleTitleShowModule), this);
    m_role.m_vip.onClick(() => mmodule.showGuiModule(ModuleName.VipMainModule), this);
  }

  /**
   * The `listen` handlers are switched off while the bar is disabled, so whatever changed
   * meanwhile has to be drawn here.
   */
  protected override onEnable(): void {
    super.onEnable();
    this.updateData();
    this.updateProgress();
  }

  // ---- what it listens to ----

  addLogicEvt(): void {
    const user = muser.myData;
    // Registers a handler for one attribute id with the bar as its context, which is why methods
    // such as `updateSilver` can be passed unbound.
    const attr = (id: number, redraw: () => void) => user.addAttrChangeFunc(id, redraw, this);
    attr(ITEM_ID.SILVER, this.updateSilver);
    // A title takes power and moral value, and may cost ingots.
    for (const id of [ITEM_ID.INGOT, ITEM_ID.INGOT_NEW])
      attr(id, () => {
        this.updateIngot();
        this.updateRed();
      });
    // The level also picks the row that gives the progress bar its maximum, so the bar is redrawn
    // along with the label.
    attr(GLOBAL_ID.USER_LEVEL, () => {
      this.updateLevel();
      this.updateTitle();
      this.updateProgress();
    });
    attr(GLOBAL_ID.USER_FIGHT, () => {
      this.updateFight();
      this.updateRed();
    });
    attr(ITEM_ID.MORAL, () => {
      this.updateCamp();
      this.updateTitle();
      this.updateRed();
    });
    // This attribute is the value of the progress bar; its maximum changes with the level.
    attr(ITEM_ID.POPULARITY, this.updateProgress);
    this.listen(user, USER_DATA_EVENT.SET_PLAYER_DATA, this.updatePlayer);
    this.listen(user, USER_DATA_EVENT.SET_WALLET_DATA, this.updateWallet);

    const info = UserInfoLogic.instance;
    this.listen(info, USER_INFO_EVENT.UPDATE_USER_NAME, this.updateName);
    this.listen(info, USER_INFO_EVENT.UPDATE_PERSONAL_SETTING, this.updateHead);
    this.listen(info, USER_INFO_EVENT.RUSH_PERSONAL_RED_POINT, this.updateRed);
    this.listen(info, USER_INFO_EVENT.UPDATE_ROLE_TITLE_LEVEL, () => {
      this.updateTitle();
      this.updateRed();
    });
    this.listen(info, USER_INFO_EVENT.UPDATE_ROLE_TITLE_DATA, this.updateRed);
    this.listen(BagLogic.instance, BAG_EVENT.UPDATE_PACKAGE_ITEM, this.updateRed);
    this.listen(BagLogic.instance, BAG_EVENT.DELETE_PACKAGE_ITEM, this.updateRed);
    this.listen(VipLogic.instance, mvipEvent.VIP_EXP, this.updateVip);
  }

  // ---- what it shows ----

  updateData(): void {
    // Without the attributes nothing is drawn, for the methods called below read them unguarded.
    if (!muser.myData?.attrInfo) return;
    this.updatePlayer();
    this.updateWallet();
  }

  private updatePlayer(): void {
    this.updateHead();
    this.updateName();
    this.updateLevel();
    this.updateFight();
    this.updateCamp();
    this.updateTitle();
    this.updateRed();
  }

  private updateWallet(): void {
    this.updateSilver();
    this.updateIngot();
  }

  private updateHead(): void {
    mplayerUtil.setCircleHeadbyPersonal(this.m_role.m_head);
  }
  private updateName(): void {
    this.m_role.m_lblName.text = muser.myData.attrInfo.playerName;
  }
  private updateLevel(): void {
    this.m_role.m_txtLevel.text = String(muser.myData.attrInfo.level || 1);
  }
  private updateFight(): void {
    this.m_role.m_lblFight.text = mstring.numFormat(muser.myData.attrInfo.fight);
  }
  private updateCamp(): void {
    this.m_role.m_badOrGood.selectedPage = muser.myData.isHonest ? 'good' : 'bad';
  }
  private updateTitle(): void {
    const { m_isHeadTitle, m_roleTitle } = this.m_role;
    // Page 1 is for a player who has a title; a title of 0 or none gives page 0.
    m_isHeadTitle.selectedIndex = muser.myData.attrInfo.title ? 1 : 0;
    mplayerUtil.setPlayerTitle(m_roleTitle);
  }
  private updateRed(): void {
    const info = UserInfoLogic.instance;
    // The title is asked about only if the personal list is empty, since `||` stops at the first
    // hit.
    const isRed = info.getePersonalLocalData().length > 0 || info.updateTitleRedStatu();
    this.m_role.m_head.m_isShowRedPoint.selectedIndex = isRed ? 1 : 0;
  }

  private updateSilver(): void {
    // A change that comes while silver is held is skipped, not queued. Nothing is lost, because
    // the next call reads the whole amount; but `isSilverHeld` must give false by the time of the
    // closing `updateData`, or that one is skipped too.
    if (this.isSilverHeld()) return;
    this.m_topBg.m_gold.title = mstring.numFormat(muser.myData.getPlayerAttrByItemId(ITEM_ID.SILVER));
  }
  private updateIngot(): void {
    const of = (id: number) => muser.myData.getPlayerAttrByItemId(id);
    // The two kinds of ingot appear as one sum: 120 of one and 30 of the other are formatted as
    // 150. That is why a change of either redraws it.
    this.m_topBg.m_ingot.title = mstring.numFormat(of(ITEM_ID.INGOT) + of(ITEM_ID.INGOT_NEW));
  }

  private updateProgress(): void {
    // The fallback object lets the destructuring survive absent user data; the next line then
    // leaves.
    const { attrInfo } = muser.myData ?? {};
    if (!attrInfo) return;
    const { m_progress } = this.m_role;
    // The maximum is the `ExpNum` of the row for the current level, or 0 if the table or the row
    // is missing.
    m_progress.max = FactionCfg.getFactionsCfg()?.[attrInfo.level]?.ExpNum ?? 0;
    m_progress.value = muser.myData.getPlayerAttrByItemId(ITEM_ID.POPULARITY);
    // `updatePlayer` does not touch the VIP level, so this call is what brings it up to date on
    // enable.
    this.updateVip();
  }
  private updateVip(): void {
    this.m_role.m_title.text = `至尊${VipLogic.instance.vipLevel}`;
  }
}
