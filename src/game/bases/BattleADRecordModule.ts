/*
 * Lists the reports of past duels in a panel with two tabs and leaves to each mode what differs,
 * through methods and fields to override. `update` drops the old reports and chooses the tab,
 * `setRecList` files the new ones by type, and `updateList` makes the virtual list draw those of
 * the current type. The tab and the type follow each other in both directions: a click on a tab
 * sets the type, and setting the type turns the page.
 */
import { Color } from '#src/engine';
import { countUp, fClass, FViewBinder, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { type ADType, mbattleRecordConst } from '#src/game/features/record/BattleRecordConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type BattleADRecordItemGui, BattleADRecordUIGui } from '#src/gen/gui/Lobby';
import type { FightRecordInfo } from '#src/gen/messages';
import { UI_EVENT } from '#src/uikit';

const { AD_TYPE, AD_CTRL_2_TYPE, AD_TYPE_2_CTRL, AD_PAGE_CTRL, AD_WIN, AD_ROBOT } = mbattleRecordConst;

export interface ADRecord {
  info: FightRecordInfo;
  /** 1 for a robot; absent in modes without robots. */
  robot?: number;
}

/** Base of a duelling mode's reports, in an attack and a defence tab. The mode requests them and calls `setRecList`. */
@fClass('BattleADRecordModule')
export class BattleADRecordModule extends CompPanelUIBase<BattleADRecordUIGui, OpenData<'BattleADRecordModule'>> {
  override bundleName: string = BundleName.Arena;
  override guiPackageName: string = PkgBundleName.Arena;
  override guiCls = BattleADRecordUIGui;
  /**
   * A mode puts its own subclass of the binder here, which fills in title, score and clicks.
   */
  override binderCls: new () => BattleADRecordBinder = BattleADRecordBinder;
  override defData: PanelOptions = { emptyClose: true };

  protected override onBeVisible(): void {
    super.onBeVisible();
    // Draws from the top each time the panel becomes visible; without a binder nothing happens.
    this.binder?.updateList();
  }
}

@fClass('BattleADRecordBinder')
export class BattleADRecordBinder<Entry extends ADRecord = ADRecord> extends FViewBinder<BattleADRecordModule> {
  /** What a revenge costs; without it no cost is shown. */
  protected mRevengeItem: { itemId: number; num: number } | null = null;
  /** None until the answer comes. */
  private reports: Map<number, readonly Entry[]> | null = null;
  /**
   * Null before `setSelType` has run; with null no reports are found and the list is empty.
   */
  private type: ADType | null = null;

  /** Writes the mode's title into `m_compTit`. */
  protected initTitle(): void {}
  /** Sets the icon of the mode's score in the row's `m_compRank`. */
  protected setItemScore(_row: BattleADRecordItemGui): void {}
  /**
   * Receives the entry of the row that was clicked. Nothing happens here, so a mode that offers
   * the button has to override it.
   */
  protected onClickRecord(_entry: Entry): void {}
  protected onClickRevenge(_entry: Entry): void {}

  /** An override must call it. */
  override initViews(): void {
    const { m_list, m_ctrlPage } = this.guiComp;
    m_list.itemRenderer = (i, row) => this.drawReport(i, row);
    m_list.setVirtual();
    m_ctrlPage.on(UI_EVENT.STATUS_CHANGED, this.onPageChange, this);
    // A mode has to set `mRevengeItem` before this runs, or its goods are not followed. The
    // callback passes false, since a changed amount recolours the costs but should not move the
    // list.
    if (this.mRevengeItem) followGoods(this, () => this.updateList(false));
    this.initTitle();
  }

  /** An override must call it. */
  override update({ type = AD_TYPE.DEFEND }: OpenData<'BattleADRecordModule'>): void {
    this.reports = null;
    // Without this `setSelType` would return early when the panel opens on the tab it showed last,
    // and the rows of the old reports would stay.
    this.type = null;
    this.setSelType(type);
  }

  /**
   * Replaces the reports of all tabs at once. If a type occurs twice the later group wins, and a
   * type that does not occur leaves its tab empty.
   */
  setRecList(list: readonly { type: number; infos: readonly Entry[] }[]): void {
    this.reports = new Map(list.map(({ type, infos }) => [type, infos]));
    this.updateList();
  }

  /**
   * Missing reports and an empty tab both give 0 rows, but the tip for an empty list appears only
   * once reports have arrived. Pass false to keep the scroll position.
   */
  updateList(toTop = true): void {
    const { m_list, m_emptyTip } = this.guiComp;
    if (toTop) m_list.reset();
    m_list.numItems = this.reports?.get(this.type!)?.length ?? 0;
    m_emptyTip.visible = !!this.reports && !m_list.numItems;
  }

  setSelType(type: ADType): void {
    if (type === this.type) return;
    // Stored before the page is turned, because the page's change event can lead through
    // `onPageChange` back into this method. It then finds the type already current and stops,
    // instead of drawing the list a second time.
    this.type = type;
    this.guiComp.m_ctrlPage.selectedPage = AD_TYPE_2_CTRL[type];
    this.updateList();
  }

  /**
   * Undefined while no reports have come, for a type without any and for an index past the end.
   */
  getRecDataByIdx(index: number): Entry | undefined {
    return this.reports?.get(this.type!)?.[index];
  }

  /** Only a loss against a real player can be avenged. */
  updateRevenge(index: number, row: BattleADRecordItemGui): void {
    // The index must belong to an existing report, as it does for the rows that the list draws.
    const { robot, info } = this.getRecDataByIdx(index)!;
    // An absent `robot` differs from `AD_ROBOT`, so in modes without robots the outcome alone
    // decides.
    row.m_ctrlRevenge.selectedPage = yesNo(robot !== AD_ROBOT && info.win !== AD_WIN);
  }

  getTypeByCurPage(): ADType {
    // Falls back to the defence tab while no page is selected.
    return AD_CTRL_2_TYPE[this.guiComp.m_ctrlPage.selectedPage || AD_PAGE_CTRL.DEFEND];
  }

  onPageChange(): void {
    this.setSelType(this.getTypeByCurPage());
  }

  /**
   * Rows are reused while scrolling, so texts, buttons and click handlers are all set again for
   * the entry now shown.
   */
  private drawReport(index: number, row: BattleADRecordItemGui): void {
    const entry = this.getRecDataByIdx(index)!;
    const { time, personal, title, camp, nickName, addSocre } = entry.info;
    const { m_btnRecord, m_btnRevenge } = row;
    this.updateRevenge(index, row);
    m_btnRecord.setClick(() => this.onClickRecord(entry));
    m_btnRevenge.setClick(() => this.onClickRevenge(entry));
    countUp(row.m_lblTime, time);
    mplayerUtil.setCircleHeadbyPersonal(row.m_head, personal);
    mplayerUtil.setTitle(title, row.m_roleTitle, camp === mcommonConst.ROLE_CAMPID.HONEST);
    row.m_lblName.text = nickName;
    // A gain of 12 reads +12 in green. A loss of 5 brings its own minus sign and reads -5 in red,
    // while 0 has none and gets one written out, so it reads -0.
    row.m_compRank.title =
      addSocre > 0
        ? `<color=#137833>  +${addSocre}</color>`
        : `<color=#ca2121>${addSocre ? ' ' : ' -'}${addSocre}</color>`;
    this.setItemScore(row);

    const cost = this.mRevengeItem;
    m_btnRevenge.m_groupCost.visible = !!cost;
    if (!cost) return;
    m_btnRevenge.title = `x${cost.num}`;
    // Turns red only when the player owns less than the cost: with a cost of 3, owning 3 stays
    // white and owning 2 is red.
    m_btnRevenge.titleColor = Color.hex(
      BagLogic.instance.getItemNumById(cost.itemId) >= cost.num ? '#FFFFFF' : '#FF0000',
    );
    mitemUtil.setItemIcon(cost.itemId, m_btnRevenge.m_costIcon);
  }
}
