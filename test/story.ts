// Plays story events by taps: dialogues, fights, boxes and rewards.
import type { GuideMainGui } from '#src/gen/gui/Guide';
import type { UiList } from '#src/uikit';
import type { GameControls } from './GameControls';
import { middleOf, tapAt, touchPoint } from './touch';

/** The topmost screen that takes taps. */
export const topScreen = (game: GameControls): string =>
  game.screens.findLast(name => !/Toast|Marquee|CollectAnim|PowerUp|GuideMain|TowerFightInfo/.test(name)) ?? '';

/** Taps the first of these members of the topmost screen that a finger can reach. */
export function tapFirstOf(game: GameControls, ...members: string[]): void {
  const at = members.map(member => touchPoint(game.find(`${topScreen(game)}.${member}`))).find(Boolean);
  if (at) tapAt(at);
}

/** Places as many heroes as fit, an assistant first, and starts. */
async function startFight(game: GameControls): Promise<void> {
  const heads = 'BattleModule.m_compHead.m_listHead';
  await game.tap('全部下阵');
  if (game.screens.includes('AlertModule')) await game.tap('AlertModule.m_btnYes');
  for (let i = 0; i < Math.min(5, game.find<UiList>(heads).numItems); i++) await game.tap(`${heads}.${i}`);
  await game.tap('BattleModule.m_btnStartFight');
}

/** A fight that points at a newly opened button waits for the tap. */
function followPointer(game: GameControls): void {
  if (!game.screens.includes('GuideMainModule')) return;
  const { m_layer } = game.find<GuideMainGui>('GuideMainModule');
  if (m_layer.visible) tapAt(middleOf(m_layer.m_window));
}

/** One tap that moves a story on; beside any other screen, to close it. */
export async function tapInStory(game: GameControls): Promise<void> {
  const top = topScreen(game);
  if (top === 'CommonEventModule') tapFirstOf(game, 'm_chatItem.m_option1', 'm_bg');
  else if (top === 'AlertModule' && game.screens.includes('BattleModule')) tapFirstOf(game, 'm_btnYes');
  else if (top === 'BattleModule') {
    // It takes no touches once the fight has been asked for.
    if (touchPoint(game.find(`${top}.m_btnDown`))) await startFight(game);
    else followPointer(game);
  } else tapAt({ x: 375, y: top === 'BoxGameModule' ? 667 : 20 });
}

/** Until no dialogue, fight, box or reward is left. */
export async function tapThrough(game: GameControls): Promise<void> {
  for (let taps = 0; game.screens.some(name => /CommonEvent|Battle|BoxGame|PropModule/.test(name)); taps++) {
    if (taps === 200) throw new Error(`stuck on ${game.screens.join(', ')}`);
    await tapInStory(game);
    await game.run(0.4);
  }
}

/** Taps whatever lies at a place of the stage, and lets time pass. */
export async function tapPlace(game: GameControls, place: { x: number; y: number }, seconds = 0.5): Promise<void> {
  tapAt(place);
  await game.run(seconds);
}
