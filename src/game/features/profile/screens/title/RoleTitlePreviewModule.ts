/*
 * Lists each title twice, once for the evil side and once for the righteous one, with its
 * requirements, bonuses and reward. The list is virtual: its renderer works out level and side
 * from the row index, and drawTitle fills the row. onShow sets the number of rows and scrolls to
 * the player's own title.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mpersonalUtil, showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type RoleTitleDesItemGui, RoleTitlePreviewUIGui } from '#src/gen/gui/Common';
import type { UiEvent, UiObject } from '#src/uikit';
import { FactionCfg } from '../../FactionCfg';
import { UserInfoLogic } from '../../UserInfoLogic';
import { writeBonuses } from './bonuses';

/**
 * The row of level 0 is no title, hence the minus one: rows 0 to 5 give 5. Levels must run without
 * gaps for this to be the highest.
 */
const topLevel = (): number => Object.keys(FactionCfg.getRoleTitleCfg() ?? {}).length - 1;
const previewItem = (itemId: number) => mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });

/**
 * Stops the event, so that a tap on an icon inside a row is not also taken as a tap on what lies
 * around it.
 */
function onlyTap(control: UiObject, handler: () => void): void {
  control.setClick((event: UiEvent) => {
    event.stop();
    handler();
  });
}

/** All titles, from the highest evil one to the highest righteous one. */
@fClass('RoleTitlePreviewModule')
export class RoleTitlePreviewModule extends CompPanelUIBase<RoleTitlePreviewUIGui> {
  override guiCls = RoleTitlePreviewUIGui;
  override binderCls = RoleTitlePreviewBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RoleTitlePreviewBinder')
class RoleTitlePreviewBinder extends FViewBinder<RoleTitlePreviewModule> {
  override initViews(): void {
    const { m_titleList } = this.guiComp;
    m_titleList.itemRenderer = (i, row) => {
      const top = topLevel();
      // With top 3 the rows 0 to 5 get the levels 3, 2, 1, 1, 2, 3, the first three of them evil.
      // onShow uses the same arithmetic the other way round, so both must change together.
      this.drawTitle(row, i < top ? top - i : i + 1 - top, i >= top);
    };
    m_titleList.setVirtual();
  }

  override addEvents(): void {
    // The rows print how much of the cost item the player holds, so they are drawn again from
    // here.
    followGoods(this, () => this.guiComp.m_titleList.refresh());
  }

  override onShow(): void {
    const { m_titleList } = this.guiComp;
    const { attrInfo, isHonest } = muser.myData;
    const { title } = attrInfo;
    const top = topLevel();
    // The next title stands below, but above an evil one.
    const isNextBelow = isHonest || !title;
    m_titleList.reset();
    m_titleList.numItems = 2 * top;
    // With top 3, a righteous title 2 scrolls to row 4 and an evil title 2 to row 1. Without a
    // title it is row 2, the lowest evil one, with the lowest righteous one right below.
    m_titleList.scrollToView(isNextBelow ? top + title - 1 : top - title, true, isNextBelow);
  }

  /**
   * The level must be at least 1, as the row of level - 1 is read as well; the renderer passes 1
   * up to the top level.
   */
  private drawTitle(row: RoleTitleDesItemGui, level: number, isGood: boolean): void {
    const title = FactionCfg.getRoleTitlebyTitleLevel(level)!;
    // What a title takes stands in the row before its own.
    const { JusticeValGood, JusticeValEvil, Power, UpgradeCost } = FactionCfg.getRoleTitlebyTitleLevel(level - 1)!;
    mpersonalUtil.setTitleIcon(level, row.m_titleIconSmall, isGood);
    row.m_dec.text = isGood ? title.TitleDesGood : title.TitleDesEvil;
    writeBonuses(title, row.m_addPro1, row.m_addPro2);
    // The minus sign is written by hand before the absolute value, so the evil need shows as
    // negative whichever sign the table has.
    row.m_needDaode.text = isGood
      ? mstring.numFormat(JusticeValGood)
      : `-${mstring.numFormat(Math.abs(JusticeValEvil))}`;
    row.m_needFight.text = mstring.numFormat(Power);
    onlyTap(row.m_moralIcon, () => previewItem(ITEM_ID.MORAL));

    const [itemId, count] = UpgradeCost;
    row.m_isNeedProp.selectedIndex = itemId ? 1 : 0;
    // Shows held over needed, such as 3/5, and 0/0 for a title that takes no item.
    row.m_needItem.text = itemId ? `${BagLogic.instance.getPayableNum(itemId)}/${count}` : '0/0';
    if (itemId) {
      mitemUtil.setItemIcon(itemId, row.m_needProIcon);
      onlyTap(row.m_needProIcon, () => previewItem(itemId));
    }

    const { ReceiveddGoodTitleReward, ReceivedEvilTitleReward } = UserInfoLogic.instance;
    // Each side keeps its own list of received levels, since the same level occurs on both. A list
    // that is absent counts as nothing received.
    const isGranted = !!(isGood ? ReceiveddGoodTitleReward : ReceivedEvilTitleReward)?.includes(level);
    row.m_isRewarded.selectedIndex = Number(isGranted);
    showIcon(isGranted ? 'Item_GoldBox_Open' : 'Item_GoldBox', row.m_rewardBox);
    onlyTap(row.m_rewardBox, () => {
      // The reward is looked up at the tap, while isGranted is the state from when the row was
      // drawn.
      const items = RewardCfg.getRewardCfg(isGood ? title.TitleRewardGood : title.TitleRewardEvil, true);
      muiUtil.showRewardPreview(items, undefined, isGranted);
    });
  }
}
