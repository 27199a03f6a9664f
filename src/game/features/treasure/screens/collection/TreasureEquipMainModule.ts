/*
 * Shows the player's treasures on shelves by area, next to the shared collection pages. The module
 * class only names its view and binder; the binder holds the behaviour. `initViews` builds the
 * pages and their switch, `addEvents` connects taps and data changes, and `update` moves the tabs
 * to where the open data points. Area changes end in `showArea`, which redraws atlas, shelves and
 * dots together, and `isSettingArea` folds several tab moves made by code into one such redraw.
 */
import { EventManager, fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { machievementConst } from '#src/game/features/achievement/AchievementConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { setRed } from '#src/game/widgets/setRed';
import { type TreasureEquipListItemGui, TreasureEquipMainUIGui } from '#src/gen/gui/TreasureEquip';
import { UI_EVENT, UiTween } from '#src/uikit';
import type { TreasureRow } from '../../TreasureEquipCfg';
import { GIFT_SHOP_TYPE_GIFT, mtreasureEquipConst } from '../../TreasureEquipConst';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasureRedDotLogic } from '../../TreasureRedDotLogic';
import { followPresents } from '../drawing';
import { TreasureBaseModule } from '../TreasureBaseModule';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { CollectionPages } from './CollectionPages';
import { PageSwitch } from './PageSwitch';

const { TREASURE_EQUIP_EVENT: EVENT, PAVILION } = mtreasureEquipEvent;
const { TREASURE_PAGES, TREASURE_SHOW_NUMS_PER_PAGE } = mtreasureEquipConst;
const ACHIEVEMENTS = machievementConst.AHIEVEMENT_TYPE.TREASURE_EQUIP;
/** Seconds before the growth panel that the open data asks for. */
const GROWTH_DELAY = 0.15;

/**
 * Whether the panel opens for awakening is asked at the moment of opening, not when the card was
 * drawn.
 */
const showGrowth = (treasureId: number) =>
  mmodule.showGuiModule(ModuleName.TreasureEquipUpgradeModule, {
    treasureId,
    awake: TreasureEquipLogic.instance.canAwake(treasureId),
  });

/** The player's treasures on their shelves, and the pages of the collection. */
@fClass('TreasureEquipMainModule')
export class TreasureEquipMainModule extends TreasureBaseModule<
  TreasureEquipMainUIGui,
  OpenData<'TreasureEquipMainModule'>
> {
  override guiCls = TreasureEquipMainUIGui;
  /**
   * The binder class is declared further down; this works because a field initializer runs only
   * when a module is constructed.
   */
  override binderCls = TreasureEquipMainBinder;
}

@fClass('TreasureEquipMainBinder')
class TreasureEquipMainBinder extends FViewBinder<TreasureEquipMainModule> {
  private shelves: TreasureRow[][] = [];
  private pages!: CollectionPages;
  private pageSwitch!: PageSwitch;
  private askPresents!: () => void;
  /** Set while the area tabs are moved by code, which then draws the area once. */
  private isSettingArea = false;

  override initViews(): void {
    const { m_listTreasures, m_pageState, m_areaState, m_cbxSort, m_btnTalent, m_btnResonance, m_btnChallenge } =
      this.guiComp;
    // An index without a shelf gives an empty one, which hides all three cards of the row.
    m_listTreasures.itemRenderer = (i, row) => this.drawShelf(row, this.shelves[i] ?? []);
    m_listTreasures.setVirtual();
    const pages = (this.pages = new CollectionPages(this.guiComp, this.module, false));
    // Serves the first two pages, as shelves and atlas share the area tabs. Going through
    // `setArea` redraws the area even when the tab stays the same.
    const areaPage = { refresh: () => this.setArea(() => this.pageSwitch.applySubPage(m_areaState)) };
    const showResonances = () => {
      this.pageSwitch.applySubPage(m_cbxSort);
      pages.showResonances();
    };
    // The order of this array must match the pages of `m_pageState`, because the switch finds a
    // page by the selected index: 2 leads to the talents, 3 to the resonances. The sub-page is
    // passed as a function so that each visit reads the current open data.
    this.pageSwitch = new PageSwitch(
      m_pageState,
      [
        areaPage,
        areaPage,
        { unlock: { id: 4032, tab: m_btnTalent }, refresh: () => pages.showTalents() },
        { unlock: { id: 4031, tab: m_btnResonance }, refresh: showResonances },
        { unlock: { id: 4033, tab: m_btnChallenge }, refresh: () => pages.showChallenges() },
      ],
      () => this.moduleData.subPageIndex,
    );
  }

  override addEvents(): void {
    const { m_areaState, m_pageState, m_btnGoto, m_btnPavilion, m_btnAchievement } = this.guiComp;
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
    m_areaState.on(UI_EVENT.STATUS_CHANGED, () => this.isSettingArea || this.showArea());
    m_btnGoto.onClick(() => mmodule.showGuiModule(ModuleName.TreasureDrawMainModule));
    m_btnPavilion.onClick(() => mmodule.showGuiModule(ModuleName.TreasurePavilionModule));
    // Must be assigned before it is handed to the activation listener below, and before
    // `beforeShow` calls it.
    this.askPresents = followPresents(this.listeners, m_btnPavilion, GIFT_SHOP_TYPE_GIFT);
    m_btnAchievement.onClick(() =>
      mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: ACHIEVEMENTS }),
    );

    this.listen(TreasureEquipLogic.instance, EVENT.TREASURE_EQUIP_UPDATE, ({ modelId }) =>
      this.redrawTreasure(modelId),
    );
    this.listen(TreasureEquipLogic.instance, EVENT.TREASURE_EQUIP_ACTIVE, this.askPresents);
    // This event names no treasure, so the whole list is refreshed; the single one below redraws
    // just the row concerned. Both redo the area dots, since a card's dot can change its area's.
    this.listen(TreasureRedDotLogic.instance, EVENT.TREASURE_RED_DOT_UPADTE, () => {
      this.guiComp.m_listTreasures.refresh();
      this.drawAreaDots();
    });
    this.listen(TreasureRedDotLogic.instance, EVENT.TREASURE_RED_DOT_UPADTE_SINGLE, ({ itemId }) => {
      this.redrawTreasure(itemId);
      this.drawAreaDots();
    });
    this.listen(this.module.pavilionLogic, PAVILION.TALENT_UPDATE, () => {
      // When another page is shown nothing is drawn; the talents are drawn from current data when
      // their page is chosen.
      if (m_pageState.selectedIndex === TREASURE_PAGES.TALENT) this.pages.showTalents();
    });
    this.listen(this.module.pavilionLogic, PAVILION.CHALLENGE_FIGHT_RESULT, reply =>
      this.pages.updateItemChallengeInfo(reply),
    );
    // The handler is passed as a bare method, so it has to be called with this binder as `this`.
    this.listen(EventManager.instance, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], this.drawAchievementDot);
  }

  override update({ showPage = 0, selectIndex = 0 }: OpenData<'TreasureEquipMainModule'>): void {
    const { m_pageState, m_areaState } = this.guiComp;
    this.setArea(() => {
      // Going through -1 makes the next line a change even if the same page is asked for, so that
      // page is refreshed again. The switch ignores -1, as no page has that index.
      m_pageState.selectedIndex = -1;
      m_pageState.selectedIndex = showPage;
      // Set last, so `selectIndex` wins over the tab that the page's own refresh may have chosen.
      // The area is drawn once, after this function returns.
      m_areaState.selectedIndex = selectIndex;
    });
  }

  override beforeShow(): void {
    mtreasureEquipProto.treasureTalentInfoReq();
    UnlockLogic.instance.drawLock(this.guiComp.m_btnGoto, mfunctionUnlockConst.FUNC_ID.DRAW);
    this.drawAchievementDot();
    this.askPresents();
  }

  /** A draw or a gift may have brought fragments that are not on the shelves yet, or the last ones of a treasure. */
  override onBeVisible(): void {
    // Joins the ids in shelf order: [[1, 2, 3], [4]] becomes "1,2,3,4". A changed order therefore
    // counts as a difference, just like an added or missing treasure.
    const ids = (shelves: TreasureRow[][]) =>
      shelves
        .flat()
        .map(row => row.TreasureID)
        .join();
    // Filling only on a difference avoids replaying the list's entrance each time the screen comes
    // back into view.
    if (ids(this.shelves) !== ids(this.sortedShelves())) this.fillShelves();
  }

  override onHide(): void {
    // Cancels a growth panel still waiting for its delay, which would otherwise open after the
    // screen is hidden. It is found through the owner set in `showArea`.
    UiTween.killOf(this);
  }

  private setArea(change: () => void): void {
    // A nested call, as when `update` changes the page and that page's refresh sets the area, only
    // applies its change. The outermost call clears the flag and draws.
    if (this.isSettingArea) return change();
    this.isSettingArea = true;
    change();
    this.isSettingArea = false;
    this.showArea();
  }

  private showArea(): void {
    const { showTreasure, treasureId } = this.moduleData;
    this.pages.showAtlas();
    this.fillShelves();
    this.drawAreaDots();
    if (showTreasure && treasureId) UiTween.delayedCall(GROWTH_DELAY, () => showGrowth(treasureId)).setOwner(this);
  }

  private sortedShelves(): TreasureRow[][] {
    // Tabs count from 0 and areas from 1: the first tab asks for area 1.
    const area = this.guiComp.m_areaState.selectedIndex + 1;
    return mcommonUtil.sortTreasures(TreasureEquipLogic.instance.getTreasureEquipByAreaId(area));
  }

  private fillShelves(): void {
    const { m_groupTips, m_listTreasures } = this.guiComp;
    this.shelves = this.sortedShelves();
    m_groupTips.visible = !this.shelves.length;
    mlistEffectUtil.playListAlphaAni(this.module, m_listTreasures, TREASURE_SHOW_NUMS_PER_PAGE, this.shelves.length);
  }

  private drawShelf({ m_item0, m_item1, m_item2 }: TreasureEquipListItemGui, shelf: readonly TreasureRow[]): void {
    // A row has three cards. A shelf with two treasures fills the first two and hides the third,
    // whose visibility must be set each time because rows are reused.
    [m_item0, m_item1, m_item2].forEach((card, i) => {
      const treasureId = shelf[i]?.TreasureID;
      card.visible = !!treasureId;
      if (!treasureId) return;
      TreasureEquipItemModel.draw(card, treasureId).showRedDot(
        TreasureRedDotLogic.instance.getItemRed(treasureId).all(),
      );
      card.setClick(() => showGrowth(treasureId));
    });
  }

  private redrawTreasure(treasureId: number): void {
    // A treasure outside the area shown has no row here; it is drawn from current data when its
    // area is opened.
    const index = this.shelves.findIndex(shelf => shelf.some(row => row.TreasureID === treasureId));
    if (index >= 0) this.guiComp.m_listTreasures.refresh(index);
  }

  private drawAreaDots(): void {
    const { m_btnArea0, m_btnArea1, m_btnArea2, m_btnArea3 } = this.guiComp;
    // All four tabs are updated, not just the open one, so that the player sees dots in the other
    // areas.
    [m_btnArea0, m_btnArea1, m_btnArea2, m_btnArea3].forEach((tab, i) => {
      setRed(tab, TreasureRedDotLogic.instance.getAreaDot(i + 1));
    });
  }

  private drawAchievementDot(): void {
    setRed(this.guiComp.m_btnAchievement, AchievementLogic.instance.achieventDot(ACHIEVEMENTS));
  }
}
