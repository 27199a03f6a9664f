/*
 * Offers to cover a missing amount of one item with another. update() works out the shortfall and
 * the held amount of the source item from the bag, keeps both in fields and draws the texts from
 * them. onOk() decides by those fields, so they have to be current, and a goods change therefore
 * runs update() again. With enough held it starts the conversion and hands on the waiting
 * purchase; otherwise it opens the mall module. The checkbox stands apart from this and only
 * stores a time.
 */
import { fClass, FViewBinder, mmodule, mstring, mtime, type OpenData } from '#src/framework';
import { ItemConvertUIGui } from '#src/gen/gui/Common';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TapRun } from '#src/game/shell/TapRun';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';

const COLOR = { ENOUGH: '#5cff5c', SHORT: '#ff685d' };

/** Offers to make up a shortfall of one currency from another, and then goes on with what was waiting for it. */
@fClass('ItemConvertModule')
export class ItemConvertModule extends CompPanelUIBase<ItemConvertUIGui, OpenData<'ItemConvertModule'>> {
  override guiCls = ItemConvertUIGui;
  override binderCls = ItemConvertBinder;
  override depLogic = StoreLogic;
  override langKey = 'ALERT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ItemConvertBinder')
class ItemConvertBinder extends FViewBinder<ItemConvertModule> {
  /**
   * These two ids are only starting values; update() replaces them with the pair from the open
   * data.
   */
  private _toConvertItemId: number = ITEM_ID.INGOT;
  private _convertItemId: number = ITEM_ID.INGOT_NEW;
  private _numNeed = 0;
  private _numHasConvert = 0;

  override addEvents(): void {
    const { m_btnCancel, m_btnOk, m_checkBoxTip } = this.guiComp;
    this.module.leaveBy(m_btnCancel);
    m_btnOk.onClick(this.onOk, this);
    m_checkBoxTip.onClick(this.onCheckBoxClick, this);
    followGoods(this, this.onGoods);
  }

  override update(): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_btnOk);
    const { totalCost, frmoItemType, toItemType } = this.moduleData;
    const gui = this.guiComp;
    const bag = BagLogic.instance;
    const owned = bag.getItemNumById(toItemType);
    this._toConvertItemId = toItemType;
    this._convertItemId = frmoItemType;
    // A total of 100 with 30 owned leaves 70 to make up. The source item is compared one to one,
    // so 70 held is ENOUGH and 69 is SHORT. The result is zero or negative once the player owns
    // the whole cost.
    this._numNeed = totalCost - owned;
    this._numHasConvert = bag.getItemNumById(frmoItemType);
    const color = this._numHasConvert >= this._numNeed ? COLOR.ENOUGH : COLOR.SHORT;
    const names = [toItemType, frmoItemType].map(itemId => ItemCfg.getItemCfgById(itemId)?.ItemName);
    gui.m_txtDesc.text = mstring.replaceString(this.mLang.CONVERT, ...names);
    mitemUtil.setItemIcon(toItemType, gui.m_icon0);
    mitemUtil.setItemIcon(frmoItemType, gui.m_icon1);
    const [held, needed] = mcommonUtil.numPair(this._numHasConvert, this._numNeed);
    // The owned amount keeps the SHORT colour whatever the numbers are; in the second text only
    // the held amount changes colour.
    gui.m_txtCnt0.text = `[color=${COLOR.SHORT}]${mcommonUtil.numPair(owned, totalCost).join('/')}[/color]`;
    gui.m_txtCnt1.text = `[color=${color}]${held}[/color]/${needed}`;
    // The result is inverted: the box is ticked when the check returns false.
    gui.m_checkBoxTip.selected = !StoreLogic.instance.checkItemConvertNotOpenAgain();
  }

  /** An earlier conversion, answered late, may have made up the shortfall. */
  private onGoods(): void {
    this.update();
    // This test needs update() to have run first, because _numNeed is recomputed there.
    if (this._numNeed <= 0) this.module.hide();
  }

  private onOk(): void {
    if (this._numHasConvert >= this._numNeed) {
      const { totalCost, consume } = this.moduleData;
      // The open data may carry no consume callback; the conversion is then started with nothing
      // to go on with.
      const buy = consume && TapRun.instance.agreed(consume);
      BagLogic.instance.convert(this._convertItemId, this._toConvertItemId, totalCost, buy);
    } else mmodule.showGuiModule(ModuleName.ActivitySpecialMallModule);
    this.module.hide();
  }

  private onCheckBoxClick(): void {
    // Ticking stores the present time, and unticking overwrites it with 0 instead of removing the
    // key. Without a localStorage on the user data, nothing is stored.
    const since = this.guiComp.m_checkBoxTip.selected ? mtime.getTime() : 0;
    muser.myData.localStorage?.setItem(mstoreConst.ITEM_CONVERT_NOT_OPEN_AGAIN, since);
  }
}
