/*
 * Draws one tier of first-payment gifts at a time, six days with up to two gifts each, and one
 * button that either claims what is due or leads to the shop. The data is a FirRechargInfoSC,
 * taken from ActivityLogic or brought by an event; updateInfo stores it and picks the tier, and
 * updateDayReward redraws gifts, button and red dots from it. A tab calls updateDayReward directly
 * with its own tier, so stored records and selected tier are the state that the drawing shares.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { FirstChargeMainUIGui } from '#src/gen/gui/Lobby';
import type { FirRechargeRec, FirRechargInfoSC } from '#src/gen/messages';
import type { UiObject, UiSkeleton } from '#src/uikit';
import { CENTS, mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { mactivityUtil } from '../ActivityUtil';
import { ActiviyEvent } from '../ActiviyEvent';
import { BusinessCfg } from '../BusinessCfg';
import { daysDue } from '../OfferRecords';
import { activityOf, asReceived, showIcon } from '#src/game/bases/offerViews';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';

const DAYS = [1, 2, 3, 4, 5, 6] as const;
const DAY_TEXTS = ['DAY_ONE', 'DAY_TWO', 'DAY_THREE', 'DAY_FOUR', 'DAY_FIVE', 'DAY_SIX'] as const;
/**
 * Indexed by tier - 1, so the order has to follow the tiers.
 */
const PAGES = ['youngHero', 'heroes', 'gallant'] as const;
const HERO = { FIRST: 1021002, LEFT: 1020701, RIGHT: 1020301 };
const STATE = { GO_CHARGE: 0, RECEIVE: 1, RECEIVE_TOMORROW: 2, FINISHED: 3 } as const;
/**
 * Indexed by the STATE values: both lists must change together.
 */
const CAPTIONS = ['GO_TO_CHARGE', 'RECEIVE_GIFT', 'RECEIVE_TOMORROW', 'HAS_RECEIVED'] as const;

/**
 * The order of the tests matters: days that are due win over the rest. With nothing due, an empty
 * or missing pick list means that payment is still to come; two picked days give RECEIVE_TOMORROW
 * since 2 < 6, and six give FINISHED.
 */
function stateOf(record: FirRechargeRec | undefined) {
  if (daysDue(record).length) return STATE.RECEIVE;
  if (!record?.picked.length) return STATE.GO_CHARGE;
  return record.picked.length < DAYS.length ? STATE.RECEIVE_TOMORROW : STATE.FINISHED;
}

/**
 * Builds the config key from side and day: day 3 reads Gift3 when moral is above 0, and EvilGift3
 * when it is 0 or less. Days not picked yet pass through asReceived, picked ones keep their
 * configured form.
 */
function giftsOf(tier: number, day: number, record: FirRechargeRec | undefined): ItemNum[] {
  const side = muser.myData.attrInfo.moral > 0 ? 'Gift' : 'EvilGift';
  const gifts = toItemNums(BusinessCfg.getFirstChargeCfg()?.[tier]?.[`${side}${day as (typeof DAYS)[number]}`]);
  return record?.picked.includes(day) ? gifts : gifts.map(asReceived);
}

/** The gifts for a first payment: three tiers of six days. */
@fClass('FirstChargeMainUIModule')
export class FirstChargeMainUIModule extends CompPanelUIBase<
  FirstChargeMainUIGui,
  OpenData<'FirstChargeMainUIModule'>
> {
  override guiCls = FirstChargeMainUIGui;
  override binderCls = FirstChargeMainUIBinder;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('FirstChargeMainUIBinder')
class FirstChargeMainUIBinder extends FViewBinder<FirstChargeMainUIModule> {
  /**
   * 0 until something is drawn. No tier has that number, so the first updateDayReward sees a
   * change and draws the heroes.
   */
  private tier = 0;
  /**
   * Whether info has been drawn since the panel was last hidden. While it is set, new info keeps
   * the tab that the player chose.
   */
  private isDrawn = false;
  private charged = 0;
  private records: FirRechargInfoSC['recMap'] = {};

  private get activityId(): number {
    return activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.FIRST_CHARGE)?.id ?? 0;
  }
  private get tabs() {
    return [this.guiComp.m_hero1, this.guiComp.m_hero2, this.guiComp.m_hero3];
  }

  override addEvents(): void {
    const logic = ActivityLogic.instance;
    // Tabs count from 0 and tiers from 1.
    this.tabs.forEach((tab, i) => tab.onClick(() => this.updateDayReward(i + 1)));
    this.guiComp.m_goToCharge.m_btn.onClick(() => this.act());
    this.listen(logic, ActiviyEvent.ACTIVITY_FIRST_CHARGE_INFO, this.updateInfo);
    this.listen(logic, ActiviyEvent.ACTIVITY_CLOSE, id => {
      if (id === this.activityId) this.module.hide();
    });
  }

  override updateLang(): void {
    for (const day of DAYS) this.guiComp[`m_day${day}`].m_title.text = this.mLang[DAY_TEXTS[day - 1]!];
  }

  /**
   * Held data is drawn at once. Without it, tier 1 is drawn with no records so that the panel is
   * not blank, and isDrawn stays false, which lets the first info still choose its own tier. Fresh
   * details are requested in both cases.
   */
  override update(): void {
    const known = ActivityLogic.instance.offers._fistChargeData;
    if (known) this.updateInfo(known);
    else if (!this.tier) this.updateDayReward(1);
    mactivityProto.activityInfoDetailReq(this.activityId);
  }

  override onShow(): void {
    mactivityProto.noteFirstCharge();
    const uniqueId = BusinessCfg.getFirstChargeCfg()?.[1]?.Batch;
    ActivityLogic.instance.uploadEvent({
      activityId: this.activityId,
      uniqueId,
      fromModule: this.moduleData?.fromModule,
    });
  }

  override onHide(): void {
    this.isDrawn = false;
  }

  private updateInfo({ total, recMap }: FirRechargInfoSC): void {
    // Brought to the unit of FRAmount, with which it is compared and shown.
    this.charged = total / CENTS;
    this.records = recMap;
    this.updateDayReward(this.isDrawn ? this.tier : this.caculateRewardPage());
    this.isDrawn = true;
  }

  /**
   * Finds the first record with fewer than six picked days and uses its id as the tier. If record
   * 1 has all six and record 2 has two, the panel opens on 2; with no unfinished record it opens
   * on 1.
   */
  private caculateRewardPage(): number {
    return Object.values(this.records).find(({ picked }) => picked.length < DAYS.length)?.id ?? 1;
  }

  private updateDayReward(tier: number): void {
    const view = this.guiComp;
    const amount = BusinessCfg.getFirstChargeCfg()?.[tier]?.FRAmount ?? 0;
    // Has to run before the tier is stored, since the comparison needs the old one. Info for the
    // same tier thus leaves the hero animations alone.
    if (tier !== this.tier) this.drawHeroes(tier);
    this.tier = tier;
    // The paid sum is capped at the goal: 50 paid towards 30 reads as 30 of 30.
    view.m_goToCharge.m_chargeContent.text = mstring.replaceString(
      this.mLang.CHARGE_TEXT,
      Math.min(amount, this.charged),
      amount,
    );
    for (const day of DAYS) {
      const { m_item1, m_item2 } = view[`m_day${day}`];
      const gifts = giftsOf(tier, day, this.records[tier]);
      // A day with a single gift hides its second cell.
      [m_item1, m_item2].forEach((cell, i) => {
        const gift = gifts[i];
        cell.visible = !!gift;
        if (gift) mitemUtil.setItemInfo(cell, gift.itemId, gift.num);
      });
    }
    this.updateRewardInfo(this.records[tier]);
    this.upTabRedState();
  }

  private drawHeroes(tier: number): void {
    const view = this.guiComp;
    const stand = (holder: UiSkeleton, roleId: number, at: number[], onLoaded?: () => void) =>
      mroleUtil.setRoleAni(holder, roleId, at, this.module, false, onLoaded);
    const introduce = (duty: typeof view.m_loaderRoleDuty, look: UiObject, roleId: number) => {
      const role = RoleCfg.getRole(roleId);
      if (!role) return;
      showIcon(duty, RoleCfg.getRoleText(role.RoleDuty)?.Picture);
      look.setClick(() => mmodule.showGuiModule(ModuleName.KnightHandbookModule, { roleId, campArray: [role] }));
    };
    const page = PAGES[tier - 1]!;
    view.m_chargeType.selectedPage = page;
    introduce(view.m_loaderRole2Duty, view.m_btnLook2, page === 'gallant' ? HERO.RIGHT : HERO.FIRST);
    // The first two pages share one layout with a single hero. The 'gallant' page goes on to fill
    // a second duty icon and look button, and stands two heroes.
    if (page !== 'gallant') return stand(view.m_role3.m_3dIcon, HERO.FIRST, [1.1, 0, -350]);
    introduce(view.m_loaderRoleDuty, view.m_btnLook, HERO.LEFT);
    // The show animation waits for this hero to load, so it does not play on an empty holder.
    stand(view.m_role1.m_3dIcon, HERO.LEFT, [1, -170, -130], () => view.m_roleShow1.play());
    stand(view.m_role2.m_3dIcon, HERO.RIGHT, [1, 140, -200]);
  }

  private updateRewardInfo(record: FirRechargeRec | undefined): void {
    const { m_btn } = this.guiComp.m_goToCharge;
    const state = stateOf(record);
    for (const day of DAYS)
      this.guiComp[`m_day${day}`].m_hasConllect.selectedPage = yesNo(record?.picked.includes(day));
    m_btn.title = this.mLang[CAPTIONS[state]];
    // Waiting for tomorrow and finished are the two states with nothing to press, and they turn
    // the button grey.
    m_btn.touchable = state === STATE.GO_CHARGE || state === STATE.RECEIVE;
    m_btn.m_isAsh.selectedPage = yesNo(!m_btn.touchable);
  }

  /** The selected tier's dot is on the button instead of its tab. */
  private upTabRedState(): void {
    const isDue = (tier: number) => daysDue(this.records[tier]).length > 0;
    this.tabs.forEach((tab, i) => {
      tab.m_chosen.selectedPage = yesNo(i + 1 === this.tier);
      setRed(tab, i + 1 !== this.tier && isDue(i + 1));
    });
    this.guiComp.m_goToCharge.m_btn.setRed(isDue(this.tier));
  }

  /**
   * One press claims every due day of the tier: with days 2 and 3 due, the request carries the
   * gifts of both in one flat list. In the other pressable state the player goes to the shop and
   * the panel closes.
   */
  private act(): void {
    const record = this.records[this.tier];
    if (record && stateOf(record) === STATE.RECEIVE)
      return mactivityProto.rechargeFirstChargeGift(
        this.activityId,
        record.id,
        daysDue(record).flatMap(day => giftsOf(this.tier, day, record)),
      );
    mactivityUtil.gotoActSpecialMallModule();
    this.module.hide();
  }
}
