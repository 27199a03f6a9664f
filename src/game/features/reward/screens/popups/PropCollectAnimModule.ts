/*
 * Sorts the list of gains into silver, ingots and other items, starts flights for each kind that
 * is present, and closes itself when the last flight has landed. beforeShow drives this: it clears
 * what an earlier run left, zeroes the two counters, then starts the groups. Each started group
 * adds one to totalAnim, and its completion callback adds one to runNum. The panel hides when the
 * two are equal, so a group that is started must report back exactly once. The flying pictures
 * share m_empty as their parent, which is why one cleanup serves showing, hiding and removal.
 */
import { fClass, mrandom, mtrace, type OpenData } from '#src/framework';
import type { CompTopItemGui } from '#src/gen/gui/Common';
import { PropCollectAnimUIGui } from '#src/gen/gui/Prop';
import { UiTween } from '#src/uikit';
import { ITEM_ID } from '#src/game/config/ItemId';
import { SoundId } from '#src/game/config/SoundConst';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';

/**
 * Counted after silver and ingots are taken out, so twelve other items give ten flights and the
 * last two are dropped.
 */
const MOST_GOODS = 10;
/** Where the two bursts of each currency start; by chance `SHIFT` further right. */
const BURST = { SILVER_X: [250, 200], INGOT_X: [300, 350], Y: 900, SHIFT: 100, LARGER: 0.2 };

/** Gains fly into a copy of the top bar: coins to their fields, the rest to the player's head. */
@fClass('PropCollectAnimModule')
export class PropCollectAnimModule extends CompPanelUIBase<PropCollectAnimUIGui, OpenData<'PropCollectAnimModule'>> {
  override guiCls = PropCollectAnimUIGui;
  override soundId = SoundId.GET_REWARD;
  override defData: PanelOptions = { ...OVERLAY, showLobbyTop: true, disableHide: true };

  /** Groups of flights that have landed, and that were started. */
  private runNum = 0;
  private totalAnim = 0;

  /**
   * Runs before a start, on hiding and on removal, so it has to cope with a panel whose view or
   * top bar does not exist. The targets go back to scale 1 because a tween killed half-way leaves
   * its target at the size it had reached.
   */
  private _stopAllAnimation(): void {
    if (!this.guiComp || !this.compTop) return;
    const { m_topBg, m_role } = this.compTop;
    for (const aim of [m_topBg.m_gold, m_topBg.m_ingot, m_role.m_head]) {
      UiTween.killOf(aim);
      aim.setScale(1);
    }
    UiTween.killOf(this.guiComp.m_empty);
    manimUtil.recyleGloaderOrItemToPool(this.guiComp.m_empty);
  }

  protected override initViews(): void {
    this._updateTopIdx();
  }

  /** The bar is only a picture here: it lies below what flies, and taps go to the screen under it. */
  private _updateTopIdx(): void {
    this.setChildIndex(this.compTop!, 0);
    this.touchable = false;
  }

  protected override beforeShow(): void {
    super.beforeShow();
    this._stopAllAnimation();
    const { hasSilver, hasIngot, goods } = this.dealData();
    // With nothing to fly no callback would come, and the panel would stay open.
    if (!hasSilver && !hasIngot && !goods.length) return this.hide();
    const { m_gold, m_ingot } = this.compTop!.m_topBg;
    this.runNum = this.totalAnim = 0;
    if (hasSilver) {
      AudioLogic.instance.playById(SoundId.GET_REWARD);
      for (const x of BURST.SILVER_X) this.showCoinsAnim(ITEM_ID.SILVER, m_gold, x);
    }
    if (hasIngot) for (const x of BURST.INGOT_X) this.showCoinsAnim(ITEM_ID.INGOT, m_ingot, x);
    if (goods.length) this.showGoodsAnim(goods);
  }

  /**
   * Silver, ingots and goods together make 2 + 2 + 1 = 5 groups, so the fifth landing hides the
   * panel. This relies on landings coming after beforeShow has started its groups: a callback
   * during the first start would find 1 of 1.
   */
  private _stepOverCheckAllAniOver(): void {
    this.runNum++;
    mtrace.log('over num=================>', this.runNum, this.totalAnim);
    if (this.runNum === this.totalAnim) this.hide();
  }

  protected override onHide(): void {
    this._stopAllAnimation();
    super.onHide();
  }

  override removeSelf(): void {
    this._stopAllAnimation();
    super.removeSelf();
  }

  private dealData() {
    const list = this.moduleData.list ?? [];
    // Silver and ingots count only by presence; their amounts do not change the number of bursts.
    return {
      hasSilver: list.some(({ itemId }) => itemId === ITEM_ID.SILVER),
      hasIngot: list.some(({ itemId }) => itemId === ITEM_ID.INGOT),
      goods: list.filter(({ itemId }) => itemId !== ITEM_ID.SILVER && itemId !== ITEM_ID.INGOT).slice(0, MOST_GOODS),
    };
  }

  private showCoinsAnim(itemId: number, field: CompTopItemGui, x: number): void {
    const aim = field.getChild('icon')!;
    this.totalAnim++;
    // The flying icon is sized from the one it lands on, with 0.2 added to the scale: a 40 wide
    // icon at scale 0.5 gives 40 * 0.7 = 28.
    manimUtil.coinBoomAnim({
      texName: String(ItemCfg.getItemCfgById(itemId)?.ItemIcon),
      iconSize: { width: aim.width * (aim.scaleX + BURST.LARGER), height: aim.height * (aim.scaleY + BURST.LARGER) },
      initPos: { x: x + BURST.SHIFT * mrandom.getRandomNum(0, 1), y: BURST.Y },
      aimNode: aim,
      animNode: field,
      animParent: this.guiComp.m_empty,
      complete: () => this._stepOverCheckAllAniOver(),
    });
  }

  private showGoodsAnim(goods: readonly { itemId: number }[]): void {
    // The goods count as one group however many there are, since goodsAnim gets a single callback
    // for the whole list.
    this.totalAnim++;
    manimUtil.goodsAnim({
      goods,
      aimNode: this.compTop!.m_role.m_head,
      animParent: this.guiComp.m_empty,
      complete: () => this._stepOverCheckAllAniOver(),
    });
  }
}
