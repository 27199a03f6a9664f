/*
 * Turns game happenings into analytics events and player properties, and passes them to
 * `thinkService`, which decides whether they are sent. Events from before the player data exists
 * go straight to `track`; most later ones go through `trackWithPlayer`, which first refreshes the
 * shared player properties. `setEnable` has to run first, as it installs the error hook and starts
 * the service. Apart from the last error message no state is kept here: the player's values are
 * read afresh from the game's singletons at each call.
 */
import { mfGlobal, mtrace } from '#src/framework';
import { mglobal } from '#src/game/config/GlobalData';
import { muser } from '#src/game/player/UserData';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { type Props, thinkService } from './thinkService';
import type { Oper } from './UploadEvent';

/**
 * Taking these off the object works only because neither uses `this`; their state lives in
 * variables of the service's module.
 */
const { track, call } = thinkService;

/** Ids and counts as "101|102" and "5|7". */
function toMaterials(ids?: string, counts?: string): Props[] {
  const nums = counts?.split('|') ?? [];
  // Pairs by position, and an id without a count goes out without one: "101|102" with "5" gives
  // 101 with "5" and 102 alone. Counts stay strings, and missing ids give an empty list.
  return (ids?.split('|') ?? []).map((meterial, i) =>
    i < nums.length ? { meterial, meterial_num: nums[i] } : { meterial },
  );
}

const account = () => muser.myData.loginInfo.account;
/**
 * An id of 0 becomes undefined, and `JSON.stringify` then leaves the key out of what phones send.
 */
const serverId = () => LoginLogic.instance.selServer.id || undefined;

function trackWithPlayer(event: string, props?: Props): void {
  // Must come before the event, so that level, power and travel progress are those of this moment.
  // Without player data it does nothing, and the event still goes out.
  mthinkUtil.setSuperProperties();
  track(event, props);
}

let lastError = '';
/** What a request's address may carry. */
const SECRET = /((?:password|token)["']?\s*[:=]\s*["']?)[^"'&\s|,}]+/gi;

/**
 * Tells the analytics service what players do, in its own vocabulary. Until the settings switch it on, and where there is
 * no such service, all is only logged.
 */
export const mthinkUtil = {
  setEnable(on: boolean): void {
    // Hooked up before the start and whatever the switch says, so that errors are logged even
    // where nothing is sent.
    mfGlobal.setOnError(message => this.gameError(message));
    // The event waits for the service to report that it has started; on phones that is an answer
    // from the host application. When the service stays off, the callback never runs.
    thinkService.start(on, () => track('game_start'));
  },

  // ---- who plays ----

  identify: (accountId: string): void => thinkService.identify(accountId),
  setId: (userId: string): void => call('login', userId),

  setSuperProperties(): void {
    const { attrInfo, isHonest } = muser.myData ?? {};
    // Before the player data has come there is nothing to describe. This return also lets
    // `account()` below read `muser.myData` without a check.
    if (!attrInfo) return;
    call('setSuperProperties', {
      channel_id: mglobal.sdkChannelId,
      travel_progress: TravelLogic.instance.oldTravelId,
      vip_lv: VipLogic.instance.vipLevel,
      morallity: isHonest ? 'good' : 'evil',
      server_id: serverId(),
      fight_power: attrInfo.fight,
      open_id: account(),
      role_id: attrInfo.playerId,
      role_level: attrInfo.level,
      version: mglobal.version,
      role_name: attrInfo.playerName,
    });
  },

  // Unlike `setSuperProperties` it has no check for missing player data and would throw, so call
  // it only once `attrInfo` is there.
  setUser(): void {
    const { playerName, power, playerId, level } = muser.myData.attrInfo;
    call('userSet', {
      channel_id: mglobal.sdkChannelId,
      server_id: serverId(),
      role_name: playerName,
      fight_power: power,
      role_id: playerId,
      role_level: level,
      open_id: account(),
      account_id: account(),
    });
  },

  // Needs the player data as well. The time is that of the device's clock, not the game's server
  // time.
  setUserOnce: (): void =>
    call('userSetOnce', {
      register_time: Date.now(),
      role_id: muser.myData.attrInfo.playerId,
      open_id: account(),
      account_id: account(),
    }),

  // ---- from the start to the game ----

  setSdkStart: (): void => track('sdk_start'),
  startLoading: (): void => track('start_loading'),
  checkUpdate: (version: string, hasUpdate: boolean): void =>
    track('check_update', { b_version: version, update_check: hasUpdate ? 'yes' : 'no' }),
  updateStart: (version: string): void => track('update_start', { b_version: version }),
  updateDone: (version: string): void => track('update_done', { a_version: version }),
  privacy: (): void => trackWithPlayer('privacy'),
  privacyOper: (oper: 'agree' | 'reject'): void => track('privacy_oper', { oper }),
  pullSdk: (): void => track('game_pullsdk'),
  sdkLoginDone: (): void => track('sdk_login_done'),
  gameLogin: (): void => track('game_login'),
  getServerList: (): void => track('get_server_list'),
  gameNotice: (): void => track('game_notice'),
  roleNew: (): void => track('role_new', { new_time: Date.now(), role_name: muser.myData.attrInfo.playerName }),
  enterGame: (): void => track('enter_game'),
  networkError: (): void => trackWithPlayer('network_error'),

  // ---- the player's way ----

  setName(): void {
    // The name is read from the player data, so the new one must be stored there before this is
    // called.
    track('set_name', { role_name: muser.myData.attrInfo.playerName });
    this.setSuperProperties();
    this.setUser();
  },
  // Call it once the player data holds the new level: both property calls read the level from
  // there, while `before` and `after` only describe the event. Needs its object as `this`, as does
  // `setName`.
  levelUp(before: number, after: number): void {
    this.setSuperProperties();
    this.setUser();
    track('level_up', { b_level: before, a_level: after });
  },
  newGuide: (guideId: number, oper: Oper<'GUIDE'>): void =>
    trackWithPlayer('new_guide', { guide_id: guideId, oper_type: oper }),
  plot: (plotId: number | string): void => trackWithPlayer('plot', { plot_id: plotId }),
  eventSelect: (record: {
    stage_type: unknown;
    select: unknown;
    stage_node: unknown;
    stage_subNode: unknown;
    cell_id: unknown;
  }): void => trackWithPlayer('event_select', record),
  travel: (record: { node: unknown; subNode: unknown; cell_id: unknown }): void => trackWithPlayer('travel', record),
  record: (): void => trackWithPlayer('record'),
  tour: (tourId: number | string, _roomId: number | string, cellId: number | string): void =>
    trackWithPlayer('tour', { tour_id: tourId, cell_id: cellId }),
  leaveMaze: (newMazeId: number, explore: number | string): void =>
    trackWithPlayer('leave_maze', { new_maze_id: newMazeId, explore: String(explore) }),
  npcGift: (npcId: number | string, impression: number, total: number, level: number): void =>
    trackWithPlayer('npc_gift', { npc_id: npcId, impression, total_num: total, impression_lv: level }),

  // ---- fights ----

  battleStart: (_record: FightRecord): void => {},
  // The copy is for the type checker: an interface such as `FightRecord` has no index signature
  // and does not fit `Props`, but a spread object does. The inline record types of `eventSelect`
  // and `travel` fit as they are.
  battleFinish: (record: FightRecord & { result: 'win' | 'lose' }): void =>
    trackWithPlayer('battle_finish', { ...record }),
  cleanUp: (chapterId: number, stageId: number): void =>
    trackWithPlayer('clean_up', { chapter_id: chapterId, stage_id: stageId }),

  // ---- growth ----

  treasure(
    id: string,
    oper: Oper<'TREASURE'>,
    materials: string | undefined,
    nums: string | undefined,
    lv: number,
    grade: number,
    wakeup: number,
  ): void {
    const meterials = toMaterials(materials, nums);
    trackWithPlayer('treasure', {
      treasure_id: id,
      oper_type: oper,
      meterials,
      treasure_lv: lv,
      wakeup_lv: wakeup,
      grade_lv: grade,
    });
  },
  equip: (
    id: number | string,
    oper: Oper<'EQUIP'>,
    materials: string | undefined,
    nums: string | undefined,
    lv: number,
    star: number,
  ): void =>
    trackWithPlayer('equip', {
      equip_id: id,
      oper_type: oper,
      meterials: toMaterials(materials, nums),
      equip_lv: lv,
      equip_star: star,
    }),
  // `lv` and `breakLv` may be left out; their keys then vanish from the JSON sent on phones.
  skill(
    id: number | string,
    oper: Oper<'SKILL'>,
    materials: string | undefined,
    nums: string | undefined,
    heroId: number | string,
    heroLv: number,
    lv?: number,
    breakLv?: number,
  ): void {
    const meterials = toMaterials(materials, nums);
    trackWithPlayer('skill', {
      skill_id: id,
      oper_type: oper,
      meterials,
      skill_lv: lv,
      break_lv: breakLv,
      hero_id: heroId,
      hero_lv: heroLv,
    });
  },
  // Materials go out here as the joined strings they come in, not as the list that `toMaterials`
  // builds for treasures, equipment and skills.
  heroUp(
    id: number | string,
    oper: Oper<'KNIGHT'>,
    meterial: string,
    nums: string,
    lv: number,
    grade: number,
    wakeup: number,
  ): void {
    trackWithPlayer('hero_up', {
      hero_id: id,
      oper_type: oper,
      meterial,
      meterial_num: nums,
      hero_lv: lv,
      grade_lv: grade,
      wakeup_lv: wakeup,
    });
  },
  wishList: (hero1?: number, hero2?: number, hero3?: number): void =>
    trackWithPlayer('wish_list', { hero1_id: hero1, hero2_id: hero2, hero3_id: hero3 }),

  // ---- offers ----

  activityShow: (activityId: number, ext: unknown, interfaceLast: unknown): void =>
    trackWithPlayer('activity_show', { ext, activity_id: String(activityId), interface_last: String(interfaceLast) }),
  /** 0 when the payment is requested, 1 when it has succeeded; the price is in hundredths. */
  pay(
    state: 0 | 1,
    orderId: number | string,
    productId: number | string,
    productName: string,
    price: number | string,
    node: number,
    subnode: number,
  ): void {
    const asked = {
      pay_state: String(state),
      order_id: String(orderId),
      product_id: String(productId),
      product_name: productName,
    };
    // The price is only turned into text, not divided: 600 goes out as "600" and means 6.00.
    trackWithPlayer('pay', { ...asked, product_price: String(price), node: String(node), subnode: String(subnode) });
  },

  // ---- faults ----

  /** The error hook. A repeat of the last message is not sent. */
  gameError(message: string): void {
    // Compares with the last message only, so A, A, B, A is sent as A, B, A. This keeps an error
    // that recurs in every frame from flooding the service.
    if (message === lastError) return mtrace.warn('重复 errorMsg!!!!');
    lastError = message;
    // Must precede both the log and the event. "token=abc&x=1" becomes "token=***&x=1": the key
    // and its sign are kept by `$1`, and the value ends at the first quote, ampersand, blank, bar,
    // comma or brace.
    const msg = message.replace(SECRET, '$1***');
    mtrace.error(msg);
    // `track` writes to the log even when the service is off, which would put the message there a
    // second time.
    if (thinkService.enabled) track('game_error', { msg });
  },
};

/** A fight as the service counts it. */
export interface FightRecord {
  battle_type: string;
  stage_chapter: string;
  stage_id: string;
  mission_id: string | number;
}
