// The two badges of the travel screen that show the next hero and the next items along the road.
import { mmodule } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { TravelRewardHeroGui, TravelStageRewardGui } from '#src/gen/gui/Travel';
import { mtravelConst } from '../TravelConst';
import { TravelLogic } from '../TravelLogic';
import { mtravelProto } from '../TravelProto';

const HERO_SCALE = 0.3;
const HERO_TIME_SCALE = 0.7;

/**
 * Gives the prefix of the table columns for the player's side, so `RoleID` is read from
 * `JusticeRoleID` or `EvilRoleID`. It is evaluated at each use and therefore follows a change of
 * `isHonest` at the next update or click.
 */
const side = () => (muser.myData.isHonest ? 'Justice' : 'Evil');
/**
 * The goal itself counts: a gift at 40 is reached when `overTravelId` is 40, not 41.
 */
const isReached = (gift: Row<'travel_reward_hero'>): boolean =>
  TravelLogic.instance.getTravelProgress().overTravelId >= gift.TravelID;
const outlined = (text: string): string => `<outline width=2 color=#000000>${text}</outline>`;
const secondLine = (text: string): string => `<br /><color=#fdf8ad>${text}</color>`;

/**
 * Redraws the hero badge from the current gift and progress. When the badge is hidden or there is
 * no gift, it returns early and leaves the rest of the badge as it was.
 */
export function updateTravelRewardHero(badge: TravelRewardHeroGui): void {
  const logic = TravelLogic.instance;
  const gift = logic.getTravelRewardHeroCfg();
  badge.visible = logic.isShowHeroReward && !!gift;
  if (!badge.visible || !gift) return;
  for (const holder of [badge.m_roleBgAnim, badge.m_roleBgAnim1, badge.m_roleBgAnim2])
    mspineUtil.updateSpine(BundleName.Common, 'Ani/Recruit/huankazhanshi', holder, 'play', true, null, HERO_SCALE);
  badge.m_lblCon.text = outlined(
    isReached(gift)
      ? '<color=#88fb9f>已完成点击领取</color>'
      : `完成游历<color=#88fb9f>${logic.getProgressText(gift.TravelID)}</color>${secondLine(gift[`${side()}RewardDes`])}`,
  );
  // The bar runs from 0 to the goal, and progress beyond it is cut off: 57 passed with a goal of
  // 50 shows 50 of 50.
  badge.m_progress.max = gift.TravelID;
  badge.m_progress.value = Math.min(logic.getTravelProgress().overTravelId, gift.TravelID);
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Travel, gift[`${side()}Title`], badge.m_title);
  const holder = badge.m_role.m_3dIcon;
  // The figure is only handed over in the callback, so its slower playback is set there. The
  // negative `scaleX` mirrors the holder at the same size as the scale passed in.
  mroleUtil.setRoleAni(holder, gift[`${side()}RoleID`], [HERO_SCALE], null, false, figure => {
    holder.scaleX = -HERO_SCALE;
    figure.timeScale = HERO_TIME_SCALE;
  });
}

/** Claims the hero, or shows who it will be. */
export function onClickRewardHero(): void {
  const gift = TravelLogic.instance.getTravelRewardHeroCfg();
  if (!gift) return;
  // The same test as in the badge's text decides here, so a click claims exactly when the badge
  // says that the hero can be claimed.
  if (isReached(gift))
    return mtravelProto.onTravelStageRewardDrawReq({
      travelId: gift.TravelID,
      type: mtravelConst.TRAVEL_STAGE_REWARD_TYPE.HERO,
    });
  const roleId = gift[`${side()}RoleID`];
  // The handbook gets a one-element `campArray`, so it is opened with this hero alone. The role
  // must exist in `RoleCfg`, as the result is not checked.
  mmodule.showGuiModule(ModuleName.KnightHandbookModule, { roleId, campArray: [RoleCfg.getRole(roleId)!] });
}

/** While something can be claimed, the layout says so in place of the next goal. */
export function updateTravelRewardItem(badge: TravelStageRewardGui): void {
  const logic = TravelLogic.instance;
  const isReady = logic.checkTravelRewardItemRed();
  badge.visible = logic.isShowItemReward;
  badge.m_isRed.selectedPage = yesNo(isReady);
  const next = logic.getTravelRewardItemNextCfg();
  // Stages still to pass: a next reward at 30 with 27 passed gives 3. Without a next reward the
  // value stays empty and the text below is blank.
  const nodesLeft = next && next.TravelID - logic.getTravelProgress().overTravelId;
  badge.m_ground.visible = isReady || !!next;
  badge.m_lblCon.text = next
    ? outlined(`<color=#88fb9f>${nodesLeft}</c>关后可领${secondLine(next[`${side()}RewardDes`])}`)
    : '';
}
