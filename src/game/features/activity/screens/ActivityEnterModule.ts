/*
 * Draws the shop hub as a list of tiles and opens the offer behind the one pressed.
 * initActivityList takes the running activities from ActivityLogic, lets hubSlots arrange them
 * into `slots`, and tile i is then drawn from slots[i]. A slot can be empty, hold one entry, or
 * hold several cycle gifts that share a tile. Logic events, run-out countdowns and presses on
 * expired offers lead back to initActivityList, so the slots are rebuilt as a whole and never
 * patched.
 */
import { countDown, fClass, FViewBinder, mmodule, mscreen, mtime, mtrace, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { mvipEvent } from '#src/game/features/vip/VipEvent';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { type ActivityEnterItemGui, ActivityEnterUIGui } from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import type { UiSkeleton } from '#src/uikit';
import { ActivityCfg } from '../ActivityCfg';
import { type ActivityEntry, CARD_STATUS, mactivityConst } from '../ActivityConst';
import { ActivityGoldShopLogic } from '../ActivityGoldShopLogic';
import { ActivityLogic } from '../ActivityLogic';
import { ActiviyEvent } from '../ActiviyEvent';
import { ActivityBaseModule, WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { hubSlots, isCycle, isMall } from './hubSlots';
import { showPicture } from '#src/game/bases/offerViews';
import { yesNo } from '#src/game/widgets/yesNo';

const { ACTIVITY_TYPE: TYPE, ACTIVITY_CONFIG, ACTIVITY_ENTER_TYPE } = mactivityConst;
/** The screen of these kinds takes the activity's record; the others take its id. */
const OPENED_WITH_INFO: readonly number[] = [
  TYPE.ACTIVITY_601,
  TYPE.ACTIVITY_602,
  TYPE.ACTIVITY_603,
  TYPE.ACTIVITY_801,
  TYPE.ACTIVITY_802,
  TYPE.ACTIVITY_803,
  TYPE.ACTIVITY_901,
  TYPE.ACTIVITY_1000,
  TYPE.ACTIVITY_1001,
  TYPE.ACTIVITY_1002,
];
/** Effect and animation over a kind's tile. */
const SPARKLES: Readonly<Record<number, [string, string]>> = {
  [TYPE.GOLD_SHOP]: ['wanbao', 'p2'],
  [TYPE.ACTIVITY_601]: ['yuekarukou', 'animation'],
  [TYPE.ACTIVITY_603]: ['bibeitequan', 'play1'],
};
/** The cycle gifts have no tile picture in the table. */
const CYCLE_TILE = 'ActTile_801';
/**
 * The tile at index 0 takes the first height and the others the second, except folded ones, which
 * get 0.
 */
const [LEAD_HEIGHT, TILE_HEIGHT] = [350, 176];

/** Bags run side by side: each has its own name, and each kind its own place. */
function bagPictures({ activityInfo, incidentallyInfo }: ActivityEntry): { name: string; place: string } {
  // Makes endings for picture names: a bag with UniqueID 12 and PopupID 3 gives the name `_12` and
  // the place `_3`. The renderer adds the first to NameResource and the second to ActivityIcon.
  const bag = incidentallyInfo && ActivityCfg.getPopupCfg(activityInfo.batch, incidentallyInfo.giftBagId);
  return bag ? { name: `_${bag.UniqueID}`, place: `_${bag.PopupID}` } : { name: '', place: '' };
}

/** The same place, larger. */
const leadOf = (entry: ActivityEntry): string =>
  `ActLead_${isCycle(entry) ? TYPE.ACTIVITY_801 : entry.activityInfo.businessID}`;

const sparkle = (holder: UiSkeleton, effect: string, animation: string): void =>
  mspineUtil.setSpine(BundleName.Common, `Ani/shanghao/${effect}`, holder, animation);

function open({ activityInfo, incidentallyInfo }: ActivityEntry): void {
  const { id, businessID } = activityInfo;
  const screen = businessID === TYPE.GOLD_SHOP ? ModuleName.ActivityGoldShopModule : ACTIVITY_CONFIG[businessID];
  if (!screen) return mtrace.error('界面还未开发！');
  // This is the general rule, and the two lines below replace it for their own kinds, so they have
  // to come after it. A kind added to neither the list nor those lines is opened with its id.
  let data: Record<string, unknown> = OPENED_WITH_INFO.includes(businessID) ? { activityInfo } : { activityId: id };
  // Takes the first rebate activity the logic lists, not the entry pressed, and passes undefined
  // if there is none.
  if (businessID === TYPE.REBATE) data = { activityInfo: ActivityLogic.instance.getRebateActivity()[0]?.info };
  if (businessID === TYPE.PUSH_GIFT) data = { activityInfo, giftInfo: incidentallyInfo };
  mmodule.showGuiModule(screen, data);
}

/** The hub: a tile for each running offer. */
@fClass('ActivityEnterModule')
export class ActivityEnterModule extends ActivityBaseModule<ActivityEnterUIGui, OpenData<'ActivityEnterModule'>> {
  override guiCls = ActivityEnterUIGui;
  override binderCls = ActivityEnterBinder;
  override depLogic = ActivityLogic;
  override defData = WITH_TOP_BAR;
}

@fClass('ActivityEnterBinder')
class ActivityEnterBinder extends FViewBinder<ActivityEnterModule> {
  /**
   * The outer index is the tile, the inner array the entries that share it. It must be assigned
   * before numItems, since the renderer reads it by index.
   */
  private slots: ActivityEntry[][] = [];
  private isReported = false;

  override initViews(): void {
    const { m_listActivity, m_tx1, m_tx2 } = this.guiComp;
    m_listActivity.itemRenderer = (i, tile) => this.activityEnterItemRender(i, tile);
    // The effects take no touches, so they cannot catch presses meant for what lies beneath them.
    m_tx1.touchable = m_tx2.touchable = false;
    sparkle(m_tx1, 'ui_sh_zztq', 'play1');
    sparkle(m_tx2, 'ui_sh_zztq', 'play2');
  }

  override addEvents(): void {
    const { ACTIVITY_RED_POINT_UPDATE, ACTIVITY_CYCLE_GIFT, ACTIVITY_PUSH_UPDATE } = ActiviyEvent;
    this.guiComp.m_compBtn.onClick(() => mmodule.showGuiModule(ModuleName.VipMainModule));
    this.listen(
      ActivityLogic.instance,
      [ACTIVITY_RED_POINT_UPDATE, ACTIVITY_CYCLE_GIFT, ACTIVITY_PUSH_UPDATE],
      this.initActivityList,
    );
    this.listen(VipLogic.instance, mvipEvent.VIP_EXP, this.initActivityList);
  }

  /**
   * Draws nothing; it only allows one more report, which the next drawing of the list sends.
   */
  override update(): void {
    this.isReported = false;
  }

  override beforeShow(): void {
    this.initActivityList();
    this.guiComp.m_listActivity.scrollToView(0);
  }

  /**
   * Rebuilds the tiles but, unlike beforeShow, does not scroll, so the player comes back to the
   * same place in the list.
   */
  override onBeVisible(): void {
    this.initActivityList();
  }

  private initActivityList(): void {
    const { m_listActivity, m_vip, m_compBtn, height } = this.guiComp;
    m_vip.text = String(VipLogic.instance.vipLevel);
    m_compBtn.setRed(VipLogic.instance.cheakRed());
    this.slots = hubSlots(ActivityLogic.instance.getActivityArray(ACTIVITY_ENTER_TYPE.MAIN_STORE, true));
    m_listActivity.numItems = this.slots.length;
    m_listActivity.scrollPane.setOverscroll(height > mscreen.designSize.height ? 0.17 : 0.22, 0.001);
    this.uploadEvt();
  }

  private uploadEvt(): void {
    const first = this.slots[0]?.[0]?.activityInfo;
    // With nothing in the first slot the flag stays false, so the report waits for a later drawing
    // that has an entry. After that, redraws caused by events send no second one.
    if (this.isReported || !first) return;
    this.isReported = true;
    this.module.uploadEvt({ activityId: first.id, uniqueId: first.batch, fromModule: this.moduleData?.fromModule });
  }

  private activityEnterItemRender(index: number, tile: ActivityEnterItemGui): void {
    const logic = ActivityLogic.instance;
    const group = this.slots[index]!;
    const [entry] = group;
    // Only the last two slots fold away when empty. With 8 slots, an empty slot 6 or 7 gets height
    // 0, while an empty slot 3 keeps its 176 and shows m_bg_jqqd instead.
    const isFolded = !entry && index >= this.slots.length - 2;
    // The list is drawn many times over the same tiles, so the old handler has to go before the
    // early return below; an empty tile would otherwise still open its former offer.
    tile.clearClick();
    tile.height = isFolded ? 0 : index ? TILE_HEIGHT : LEAD_HEIGHT;
    tile.m_isLead.selectedPage = yesNo(!index);
    tile.m_item.visible = tile.m_xingxing.visible = !!entry;
    tile.m_bg_shu.visible = !!entry && !index;
    tile.m_bg_jqqd.visible = !entry && index > 0 && !isFolded;
    tile.m_xingxing2.visible = entry?.activityInfo.businessID === TYPE.ACTIVITY_603;
    // Both pages go back to their plain state here, and drawCards and drawCycles change them
    // afterwards for the tiles that need it.
    tile.m_isGiftPack.selectedPage = 'no';
    tile.m_isZSyk.selectedPage = 'hide';
    const row = entry && ActivityCfg.getActivityCfg(entry.activityInfo.businessID, entry.activityInfo.batch);
    if (!entry || !row) return;

    // The first entry picks the check for the whole group, and the tile has a dot if any entry in
    // the group passes it.
    const isRed = ({ activityInfo: { id } }: ActivityEntry) =>
      isCycle(entry) ? logic.offers.isRedDotByCycleActId(id) : logic.checkActivityRedPointById(id);
    // Cycle gifts have an effect of their own; other kinds look theirs up in SPARKLES and fall
    // back to a common one.
    const [effect, animation] = isCycle(entry)
      ? ['zhouqilibao', 'animation']
      : (SPARKLES[row.BusinessID] ?? ['wanbao', 'p1']);
    sparkle(tile.m_xingxing, effect, animation);
    if (tile.m_xingxing2.visible) sparkle(tile.m_xingxing2, effect, 'play2');
    tile.m_Pos_State.selectedPage = index % 2 ? 'x1' : 'x3';
    tile.m_loaderRedPoint.visible = group.some(isRed);
    const { name, place } = bagPictures(entry);
    showPicture(tile.m_bg, isCycle(entry) ? CYCLE_TILE : row.ActivityIcon + place);
    if (!index) showPicture(tile.m_lead, leadOf(entry));
    showPicture(tile.m_item_text, row.NameResource + name);
    this.drawCards(tile, entry.activityInfo);
    if (isCycle(entry)) this.drawCycles(tile, group);
    else tile.onClick(() => this.openIfOffered(entry));
    this.setupdaeTime(tile, row, entry);
  }

  private drawCards(tile: ActivityEnterItemGui, { id, businessID }: ActivityInfo): void {
    // The dots are set for other kinds too, before the return below. Without card data the array
    // is empty and all three go dark, which clears what an earlier drawing may have left on the
    // tile.
    const cards = ActivityLogic.instance.offers.getCardInfoData(id) ?? [];
    [tile.m_yk_red0, tile.m_yk_red1, tile.m_yk_red2].forEach((dot, i) => {
      dot.visible = cards[i]?.status === CARD_STATUS.CLAIMABLE;
    });
    if (businessID !== TYPE.ACTIVITY_601) return;
    tile.m_isGiftPack.selectedPage = 'yes';
    // Needs at least three cards: two give 'no', three give 'yes'.
    tile.m_isZSyk.selectedPage = yesNo(cards.length > 2);
  }

  /** Each has its button. Beside them the tile opens the one with a dot, or else the first. */
  private drawCycles(tile: ActivityEnterItemGui, group: ActivityEntry[]): void {
    const dots = [tile.m_Icon_red1, tile.m_Icon_red2, tile.m_Icon_red3];
    const isDue = ({ activityInfo: { id } }: ActivityEntry) => ActivityLogic.instance.offers.isRedDotByCycleActId(id);
    tile.m_isGiftPack.selectedPage = 'yes';
    // The search for a dot runs at the moment of the press, not when the tile is drawn, so a gift
    // that has become due since then is preferred.
    tile.onClick(() => this.openIfOffered(group.find(isDue) ?? group[0]!));
    [tile.m_btn_1, tile.m_btn_2, tile.m_btn_3].forEach((button, i) => {
      const entry = group[i];
      button.visible = !!entry;
      dots[i]!.visible = !!entry && isDue(entry);
      // Cleared before the return, so a button with no entry does not keep the handler of an
      // earlier drawing.
      button.clearClick();
      if (!entry) return;
      button.onClick(event => {
        // Keeps the press from going on to the tile, whose own handler would open an offer as
        // well.
        event.stop();
        this.openIfOffered(entry);
      });
    });
  }

  /** What has run out since the list was drawn leaves it instead. */
  private openIfOffered(entry: ActivityEntry): void {
    // The bag is compared along with the activity, so another bag under the same activity does not
    // pass for the one pressed. For entries without a bag both sides are undefined and the id
    // decides.
    const isSame = ({ activityInfo, incidentallyInfo }: ActivityEntry) =>
      activityInfo.id === entry.activityInfo.id && incidentallyInfo?.giftBagId === entry.incidentallyInfo?.giftBagId;
    if (ActivityLogic.instance.getActivityArray(ACTIVITY_ENTER_TYPE.MAIN_STORE).some(isSame)) open(entry);
    else this.initActivityList();
  }

  /** A description, or a countdown. */
  private setupdaeTime(tile: ActivityEnterItemGui, row: Row<'business_config'>, entry: ActivityEntry): void {
    const { activityInfo, incidentallyInfo } = entry;
    // The order of the cases matters. A mall tile shows the description of kind 1000, batch 1,
    // rather than its own, and never counts down; a bag's end goes before the activity's; cycle
    // gifts show a description even if their row has an ActivityDay.
    if (isMall(entry)) tile.m_text.text = ActivityCfg.getActivityCfg(TYPE.ACTIVITY_1000, 1)?.ActivityDescribe1 ?? '';
    else if (incidentallyInfo)
      countDown(tile.m_text, incidentallyInfo.endTime, mtime.ZDHMS, () => this.initActivityList());
    else if (row.ActivityDay && !isCycle(entry))
      countDown(tile.m_text, activityInfo.endTime, mtime.ZDHMS, () => this.initActivityList());
    else {
      // The gold shop changes to its second description once checkDoubleReward is false for the
      // batch.
      const isSpent = row.BusinessID === TYPE.GOLD_SHOP && !ActivityGoldShopLogic.instance.checkDoubleReward(row.Batch);
      tile.m_text.text = isSpent ? row.ActivityDescribe2 : row.ActivityDescribe1;
    }
  }
}
