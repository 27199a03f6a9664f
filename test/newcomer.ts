// Plays as a new player does: follows the guides, walks the road, leaves what else opens. Also runs in a page.
import { GameLayer, mmodule } from '#src/framework';
import { mguideConst } from '#src/game/features/guide/GuideConst';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import type { KnightDetailModule } from '#src/game/features/knight/screens/hub/KnightDetailModule';
import { GameProxy } from '#src/game/net/GameProxy';
import { muser } from '#src/game/player/UserData';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { GuideMainGui } from '#src/gen/gui/Guide';
import type { TravelMazeItemBtnGui } from '#src/gen/gui/Travel';
import type { UiComponent } from '#src/uikit';
import type { GameControls } from './GameControls';
import { tapFirstOf, tapInStory, topScreen } from './story';
import { middleOf, tapAt, touchPoint } from './touch';

export const TOWN = 'MainSceneModule';
export const ROAD = 'TravelMainViewModule';
export const MAZE = 'TravelMazeModule';
export const NEW_NAME = '灯下客';
const GUIDE = 'GuideMainModule';
const FIELD = 'BattleModule.m_center';
const HERO = 'KnightDetailModule';
const TEAM = 5;

export const rooms = (game: GameControls) =>
  game.find<UiComponent>(`${MAZE}.m_map.m_itemView`).children as TravelMazeItemBtnGui[];

const overlay = (game: GameControls) => (game.screens.includes(GUIDE) ? game.find<GuideMainGui>(GUIDE) : null);
/** The overlay takes the taps. */
function isGuided(game: GameControls): boolean {
  const { m_bg, m_rechTouchBg, m_layer } = overlay(game) ?? {};
  return !!(m_bg?.visible || m_rechTouchBg?.visible || m_layer?.visible);
}

/** The step whose hole is open; 0 for a lead-back, a pointer or none. */
export const shownStep = (game: GameControls): number =>
  overlay(game)?.m_layer.visible && GuideLogic.instance.isGuideIng() ? GuideLogic.instance.getCurPosId() : 0;

/** Does what the overlay shows; false where it lets touches through. */
async function followGuide(game: GameControls): Promise<boolean> {
  const view = overlay(game);
  if (!view || !isGuided(game)) return false;
  if (shownStep(game) === mguideConst.GUIDE_POS_UI.GUIDE_POS_703)
    await game.drag(`${FIELD}.m_m_card2_3`, `${FIELD}.m_m_card5_3`);
  else if (view.m_layer.visible) tapAt(middleOf(view.m_layer.m_window));
  await game.run(1);
  return true;
}

async function tapBack(game: GameControls): Promise<boolean> {
  const top = topScreen(game);
  const screens = (mmodule.getManager().getLayerModule(GameLayer.UI) ?? []) as CompUIBase[];
  const back = top !== 'BattleModule' && screens.findLast(screen => screen.moduleName === top)?.btnBack;
  const point = back && touchPoint(back);
  if (!point) return false;
  tapAt(point);
  await game.run(1.5);
  return true;
}

/** One tap that leads on along the road, or back to the town. A guide goes first. After a lost fight it grows. */
export async function tapTowards(game: GameControls, goal: typeof ROAD | typeof TOWN): Promise<void> {
  if (await followGuide(game)) return;
  const top = topScreen(game);
  if (!top || (top === TOWN && goal === TOWN)) return game.run(0.5);
  if (top === 'BattleFailModule' && goal === ROAD) return grow(game);
  const isOnTheWay = goal === ROAD && (top === ROAD || top === MAZE);
  if (!isOnTheWay && (await tapBack(game))) return;
  const tapFirst = (...members: string[]) => tapFirstOf(game, ...members);
  if (top === TOWN) {
    tapFirst('m_bottom.m_btnPeople');
    await game.run(1.1);
  } else if (top === ROAD && isOnTheWay) {
    const hasGift = game.texts(`${ROAD}.m_travelRewardHero`).includes('已完成点击领取');
    tapFirst(hasGift ? 'm_travelRewardHero' : 'm_traveBottonView.m_travelBtn');
    await game.run(2.2);
  } else if (top === MAZE) {
    await game.run(0.2); // the popup of a new level comes with a delay
    if (topScreen(game) !== MAZE) return;
    const room = rooms(game).find(one => one.m_ani.visible);
    if (!isOnTheWay && game.find(`${MAZE}.m_closeBtn`).visible) tapFirst('m_closeBtn');
    else if (room && !overlay(game)?.m_bg.visible) await tapRoom(game, room);
  } else if (top === 'TraveRewardModule') await tapOrLeave(game, 'm_rewardBtn');
  else if (top === 'AccompanyGiftModule') tapFirst('m_selectItemsLsit');
  else if (top === 'AccpGifRedModule') tapFirst('m_boxBtn');
  else if (top === 'AccpRewardModule') tapFirst('m_getRewardBtn');
  else if (top === 'TravelResultAniModule') tapFirst('m_chestArea');
  else if (top === 'NewNameModule') {
    game.type(`${top}.m_inputName`, NEW_NAME);
    tapFirst('m_btnConfirm');
  } else if (top === 'RecruitResultModule') tapFirst('m_once1');
  else await tapInStory(game);
  await game.run(0.4);
}

/** On a slow line a popup may be opening over it, which goes first. */
async function tapRoom(game: GameControls, { m_bg }: TravelMazeItemBtnGui): Promise<void> {
  if (!touchPoint(m_bg)) await game.run(0.5);
  if (topScreen(game) === MAZE) await game.tap(m_bg, 1.5);
}

/** Where the button leaves the panel open, a tap beside it follows. */
async function tapOrLeave(game: GameControls, member: string): Promise<void> {
  const panel = topScreen(game);
  tapFirstOf(game, member);
  await game.run(1);
  if (topScreen(game) === panel) await tapInStory(game);
}

const MOST_TAPS = 600;

export async function tapUntil(
  game: GameControls,
  done: () => unknown,
  goal: typeof ROAD | typeof TOWN = ROAD,
): Promise<void> {
  for (let taps = 0; !done(); taps++) {
    if (taps === MOST_TAPS) throw new Error(`stuck on ${game.screens.join(', ')}, guide step ${shownStep(game)}`);
    await tapTowards(game, goal);
  }
}

/** Until the town lies open, and nothing more comes up over it. */
export async function goToTown(game: GameControls): Promise<void> {
  const isLeaving = () => mmodule.getManager().loading.length || GameProxy.instance.waited;
  const isThere = () => topScreen(game) === TOWN && !isGuided(game) && !isLeaving();
  do {
    await tapUntil(game, isThere, TOWN);
    await game.run(1);
  } while (!isThere());
}

export async function enter(game: GameControls, button: string, screen: string): Promise<void> {
  await goToTown(game);
  await game.tap(`${TOWN}.${button}`);
  await game.shown(screen);
  await game.run(1);
}

/** Spends what the road has given: its rewards, invitations, equipment and levels. */
export async function grow(game: GameControls): Promise<void> {
  await claimRoadRewards(game);
  await recruit(game);
  await train(game);
}

/** The rewards for finished nodes; a claimed row moves down. */
async function claimRoadRewards(game: GameControls): Promise<void> {
  const button = 'TravelStageRewardModule.m_mlist.0.m_btnGet';
  await enter(game, 'm_bottom.m_btnPeople', ROAD);
  await game.until('the new income', () => !TravelLogic.instance.isTellingRates);
  await game.run(0.5); // a guide may have waited for it
  await tapUntil(game, () => topScreen(game) === ROAD && !isGuided(game));
  await game.tap(`${ROAD}.m_travelRewardItem`);
  for (let isPaid = true; isPaid && game.find(button).onStage;) {
    await game.tap(button, 1);
    isPaid = topScreen(game) !== 'TravelStageRewardModule';
    await tapUntil(game, () => topScreen(game) === 'TravelStageRewardModule', TOWN);
  }
}

/** Draws ten at a time while the invitations last, then one by one. */
async function recruit(game: GameControls): Promise<void> {
  const invitations = () => BagLogic.instance.getItemNumById(ITEM_ID.XIAKE_POST);
  for (let before = Infinity; invitations() && invitations() < before;) {
    before = invitations();
    await enter(game, 'm_bg.m_layer1.m_btnRecruit', 'RecruitMainModule');
    await game.tap(before >= 10 ? '招募十次' : '招募一次');
    await game.shown('RecruitResultModule');
    if (before >= 10) await game.tap('全部翻开');
  }
}

/** Equips the first heroes of the list, and raises each to the player's level as far as the goods go. */
async function train(game: GameControls): Promise<void> {
  const heroes = () => muser.myData.roleInfoList;
  const levels = () => heroes().reduce((sum, hero) => sum + hero.level, 0);
  await enter(game, 'm_bottom.m_btnKnight', 'KnightModule');
  await game.tap('KnightModule.m_knight.m_list.0', 1);
  const back = () => tapUntil(game, () => topScreen(game) === HERO, TOWN);
  for (let i = 0; i < Math.min(TEAM, heroes().length); i++) {
    if (i) await game.tap(`${HERO}.m_btnNext`, 1);
    const { roleUId } = game.find(HERO).parent as KnightDetailModule;
    const level = () => muser.myData.getRoleInfoByRoleUId(roleUId)!.level;
    if (game.texts(HERO).includes('一键装备')) await game.tap('一键装备');
    await back();
    for (let before = -1; before < levels() && level() < muser.myData.attrInfo.level;) {
      before = levels();
      await game.tap(`${HERO}.m_btnUpgrade`);
      if (topScreen(game) === 'KnightUpLevelPreviewModule') await game.tap('KnightUpLevelPreviewModule.m_btnYes', 2);
      await back();
    }
  }
}
