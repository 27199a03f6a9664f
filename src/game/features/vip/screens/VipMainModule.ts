/*
 * Draws the VIP screen: the list of levels, the progress to the next one, and the privileges and
 * gift of the level being viewed. `update` starts from the player's own level, while a tap on a
 * row goes straight to `initList`; both paths end in `onBuyGift`, which draws the button and
 * refreshes the rows. A purchase only sends a request, and the screen changes when `VipLogic`
 * fires its event. Row indices are used as levels, so the table has to start at level 0 and have
 * no gaps.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { prestigeColor } from '#src/game/features/profile/prestigeColor';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { type SupremeVipItemGui, SupremeVipUIGui } from '#src/gen/gui/SupremeVip';
import { VipCfg } from '../VipCfg';
import { mvipEvent } from '../VipEvent';
import { giftPrice, VipLogic } from '../VipLogic';
import { mvipProto } from '../VipProto';
import { levelName, listGift, listPrivileges } from './levelRows';

const HELP_TEXT = 1;
const PRIVILEGE_COLOR = { HELD: prestigeColor('ZONGSE'), AHEAD: prestigeColor('HUISE') };

/** The VIP levels, each with its privileges and its gift. */
@fClass('VipMainModule')
export class VipMainModule extends CompFullUIBase<SupremeVipUIGui> {
  override guiCls = SupremeVipUIGui;
  override binderCls = VipMainBinder;
  override depLogic = VipLogic;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };

  protected override onEnable(): void {
    super.onEnable();
    // Brings the view back to the player's own level whenever the module is enabled, whichever
    // level was viewed before.
    this.binder?.update();
  }
}

@fClass('VipMainBinder')
class VipMainBinder extends FViewBinder<VipMainModule> {
  /** The level being viewed. */
  private VipLevel = 0;

  override initViews(): void {
    const { m_list, m_list2, m_list3 } = this.guiComp;
    m_list.itemRenderer = (level, row) => this.VipListItem(row, level);
    for (const list of [m_list, m_list2, m_list3]) list.setVirtual();
  }

  override addEvents(): void {
    const { m_list, m_compBtn, m_compBtn2, m_btnHelp } = this.guiComp;
    m_list.onClickItem(level => this.initList(level));
    m_compBtn.onClick(this.onMall, this);
    m_compBtn2.onClick(this.onCompBtn, this);
    m_btnHelp.onClick(this.onClickHelper, this);
    this.listen(VipLogic.instance, mvipEvent.BUY_GIFT, this.onBuyGift);
    // A change of level redraws everything and moves the view to the new level, whereas a bought
    // gift leaves the viewed level as it is.
    this.listen(VipLogic.instance, mvipEvent.VIP_EXP, this.update);
    // The VIP points are counted as an item in the bag, so the progress has to follow the goods as
    // well as the events of `VipLogic`.
    followGoods(this, this.drawExperience);
  }

  /** Shows the player's own level. */
  override update(): void {
    const { m_list } = this.guiComp;
    const { vipLevel } = VipLogic.instance;
    const ahead = CommonCfg.getGlobalNumber(GLOBAL_ID.VIP_SHOWLEVEL);
    // The rows start at level 0, so level 2 with a setting of 3 gives 5 rows, levels 0 to 4. The
    // table's length caps the count, because a row beyond it would have no config to draw.
    m_list.numItems = Math.min(vipLevel + ahead, VipCfg.getOrignVipLevelCfg()!.length);
    m_list.scrollToView(vipLevel, false, true);
    this.drawExperience();
    this.initList(vipLevel);
  }

  private drawExperience(): void {
    const level = VipLogic.instance.vipLevel;
    const { m_titlelabel, m_num, m_txet2, m_lvms, m_topLevel, m_progress } = this.guiComp;
    const exp = BagLogic.instance.getItemNumById(ITEM_ID.VIP_EXP);
    const { ExpNum } = VipCfg.getVipLevelCfg(level)!;
    // A negative `ExpNum` marks the highest level, which has no next one to save for.
    const isTop = ExpNum < 0;
    m_titlelabel.text = String(level);
    m_lvms.visible = !isTop;
    m_topLevel.visible = isTop;
    // With an `ExpNum` of 300 and 120 points, 180 are still to get. The lower bound of 0 covers
    // points that already exceed the goal, and the negative goal of the top level.
    m_num.text = `再得<color=#91d885>${Math.max(0, ExpNum - exp)}</color>贵客点，`;
    m_txet2.text = `到达${levelName(level + 1)}`;
    // The top level's own goal is negative and can't be the length of a bar, so the goal of the
    // level below is used there.
    m_progress.max = isTop ? VipCfg.getVipLevelCfg(level - 1)!.ExpNum : ExpNum;
    m_progress.value = exp;
  }

  private initList(level: number): void {
    const { m_tequanNode, m_noPrivileges, m_txet3, m_num2, m_list2, m_list3 } = this.guiComp;
    // Must be set before `onBuyGift` runs, since the button, the price and the highlighted row are
    // all taken from it.
    this.VipLevel = level;
    m_tequanNode.visible = level > 0;
    m_noPrivileges.visible = !level;
    m_txet3.text = levelName(level);
    m_num2.text = `${VipCfg.getVipLevelCfg(level)!.LevelMoney}元`;
    listPrivileges(m_list2, level, level <= VipLogic.instance.vipLevel ? PRIVILEGE_COLOR.HELD : PRIVILEGE_COLOR.AHEAD);
    listGift(m_list3, level);
    this.onBuyGift();
  }

  /** Draws from the gifts taken: the reply may be for a level that the player has left meanwhile. */
  private onBuyGift(): void {
    const { m_compBtn2, m_btnIcon, m_Btntxet, m_ywcBtn, m_list } = this.guiComp;
    const taken = VipLogic.instance.isGiftTaken(this.VipLevel);
    const price = giftPrice(this.VipLevel);
    m_ywcBtn.selectedPage = yesNo(taken);
    m_compBtn2.touchable = !taken;
    m_compBtn2.m_isAsh.selectedPage = yesNo(taken);
    m_compBtn2.setRed(VipLogic.instance.cheakRed(this.VipLevel));
    m_btnIcon.visible = price > 0 && !taken;
    // A price of 0 is falsy, so the word for "free" takes its place; a gift already taken shows as
    // sold out whatever its price.
    m_Btntxet.text = taken ? '已售罄' : String(price || '免费');
    // The rows carry a red dot and a highlight that depend on the gifts taken and on the viewed
    // level, so they are drawn again too.
    m_list.refresh();
  }

  private VipListItem(row: SupremeVipItemGui, level: number): void {
    row.m_name.text = levelName(level);
    row.m_ms.text = VipCfg.getVipLevelCfg(level)!.StageDes;
    setRed(row.m_compBtn, VipLogic.instance.cheakRed(level));
    row.m_isBtnColor.selectedPage = yesNo(level === this.VipLevel);
  }

  private onCompBtn(): void {
    // Copied, because `ask` may run after a question to the player, and the request must still
    // name the level that was tapped.
    const level = this.VipLevel;
    const itemArray = [{ itemId: ITEM_ID.INGOT, num: giftPrice(level) }];
    const ask = () => mvipProto.toPlayerVipGiftReq(level);
    // Nobody is sent for ingots to buy what is refused for the level.
    if (level > VipLogic.instance.vipLevel) ask();
    else mbagUtil.costOrConvert({ itemArray, what: `${levelName(level)}礼包`, succCb: ask });
  }

  private onMall(): void {
    const mall = ActivityCfg.getActivityCfg(mactivityConst.ACTIVITY_TYPE.ACTIVITY_1001, 1);
    if (mall && UnlockLogic.instance.isUnlockByCfg(mall, true)) mactivityUtil.gotoActSpecialMallModule();
  }

  private onClickHelper(): void {
    mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: VipCfg.getVipTextCfg(HELP_TEXT), isCenter: true });
  }
}
