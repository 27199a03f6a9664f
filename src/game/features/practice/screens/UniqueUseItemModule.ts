/*
 * Shortens the wait of a running comprehension, free of charge near its end and otherwise for one
 * item per press. The selected config row supplies the labels and is what a press spends, while
 * the time left is read afresh from the logic whenever a decision depends on it. Requests go out
 * through the protocol, and the event for a reduced time redraws the countdown, which hides the
 * panel when it ends.
 */
import {
  countDown,
  EventManager,
  fClass,
  FViewBinder,
  mlang,
  mtime,
  type OpenData,
  secondsUntil,
} from '#src/framework';
import { UniqueUseItemUIGui } from '#src/gen/gui/Unique';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { UniqueCfg } from '../UniqueCfg';
import { muniqueEvent } from '../UniqueEvent';
import { UniqueLogic } from '../UniqueLogic';
import { muniqueProto } from '../UniqueProto';

/** Speeds up a comprehension, one item at a time. */
@fClass('UniqueUseItemModule')
export class UniqueUseItemModule extends CompPanelUIBase<UniqueUseItemUIGui, OpenData<'UniqueUseItemModule'>> {
  override guiCls = UniqueUseItemUIGui;
  override binderCls = UniquePropUerdBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('UniquePropUerdBinder')
class UniquePropUerdBinder extends FViewBinder<UniqueUseItemModule> {
  /**
   * The free limit in seconds. The button's title, `onUse` and `send` all compare against it, and
   * a time exactly equal to it counts as free.
   */
  private readonly _disTime = UniqueCfg.getFreeSeconds();
  /**
   * Rows come from the config and not from the bag, so an item the player has run out of is still
   * listed.
   */
  private readonly items = ItemCfg.getTypeItemCfgByItemType(ITEM_TYPE.UNIQUE_SPEED) ?? [];
  /**
   * Unset until `update` selects the first row; a cell drawn before that matches nothing and shows
   * `notBg`.
   */
  private selectData!: Row<'item'>;

  private get secondsLeft(): number {
    const logic = UniqueLogic.instance;
    return logic.getTimestampDisparity(logic.getUniqueData(this.moduleData.mapId, this.moduleData.buildId).endTime);
  }

  override initViews(): void {
    this.guiComp.m_mlist.itemRenderer = (i, cell) => {
      const item = this.items[i]!;
      cell.m_item.m_btnItem.closeItemPreview();
      mitemUtil.updateItemInfo(cell.m_item, item.ItemID, BagLogic.instance.getItemNumById(item.ItemID));
      // Compared by identity, which works because `select` takes its row from the same `items`
      // array.
      cell.m_UIStatus.selectedPage = item === this.selectData ? 'haveBg' : 'notBg';
    };
  }

  override addEvents(): void {
    const { m_mlist, m_uerdBtn } = this.guiComp;
    m_mlist.onClickItem(i => this.select(i));
    m_uerdBtn.onClick(this.onUse, this);
    this.listen(EventManager.instance, muniqueEvent.UNIQUE_EVENT_ID.UPDATE_UNIQUE_REDUCETIME, () => this.drawTime());
    followGoods(this, () => m_mlist.refresh());
  }

  override update(): void {
    fillCentred(this.guiComp.m_mlist, this.items.length);
    this.select(0);
    this.drawTime();
  }

  private select(index: number): void {
    const { m_titleLabel, m_contentLabel, m_tipLabel, m_mlist } = this.guiComp;
    this.selectData = this.items[index]!;
    m_titleLabel.text = this.selectData.ItemName;
    m_contentLabel.text = this.selectData.ItemDesc;
    m_tipLabel.text = this.selectData.UseDescribe;
    m_mlist.refresh();
  }

  /** With no time left there is nothing to speed up, and an item must not be offered. */
  private drawTime(): void {
    const { m_timeLabel, m_uerdBtn } = this.guiComp;
    const { mapId, buildId } = this.moduleData;
    const { endTime } = UniqueLogic.instance.getUniqueData(mapId, buildId);
    if (!secondsUntil(endTime)) return this.module.hide();
    // Formatting the time also sets the button's title, so the two agree. With a free limit of
    // 300, 301 seconds gives the title for using an item and 300 the one for a free speed-up.
    const text = (seconds: number) => {
      m_uerdBtn.title = seconds > this._disTime ? '使用' : '免费加速';
      return mtime.timeLeft(seconds, mtime.ZHM);
    };
    countDown(m_timeLabel, endTime, text, () => this.module.hide());
  }

  /**
   * The free case is tested first, so that no item is needed or spent in it. Take a free limit of
   * 300 and an item whose `Param1` is 600: at 300 seconds the request is free, at 900 one item is
   * sent and the panel stays, and at 600 the player is asked first, because the item covers all
   * that is left.
   */
  private onUse(): void {
    const texts = mlang.text('UNIQUE');
    // Read once, so that the tests below judge the same moment.
    const left = this.secondsLeft;
    if (left <= this._disTime) this.send(true);
    else if (!BagLogic.instance.getItemNumById(this.selectData.ItemID)) mpopupUtil.toast(texts.NOT_PROP);
    else if (left > this.selectData.Param1) this.send(false);
    // The panel closes by itself if the time runs out below the alert.
    else mpopupUtil.alert({ msg: texts.NOT_PROPUERD_TPI, yesFunc: () => this.module?.isShow() && this.send(true) });
  }

  /**
   * `closes` is true for a free speed-up and for a confirmed item that covers the rest of the
   * wait. The effect is played only when the panel stays, since it is drawn in the panel's own
   * view.
   */
  private send(closes: boolean): void {
    const { mapId, buildId } = this.moduleData;
    // The price is worked out again here instead of being passed in: while the alert was open the
    // time may have dropped to the free limit, and then item 0 with a count of 0 is sent and
    // nothing is spent.
    const paid = this.secondsLeft > this._disTime ? { itemId: this.selectData.ItemID, num: 1 } : { itemId: 0, num: 0 };
    muniqueProto.sendUniqueReduceTimeReq({ mapId, buildId, ...paid });
    if (closes) this.module.dispose();
    else
      mspineUtil.setSpine(
        BundleName.Common,
        'Ani/AttChangeAnim/tunshi_fx_02',
        this.guiComp.m_3dIcon,
        'tunshi_02',
        false,
      );
  }
}
