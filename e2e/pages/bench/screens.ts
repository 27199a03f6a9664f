import { engine } from '#src/engine';
import { BagGrid } from '#src/game/bases/BagGrid';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { CompBagListGui } from '#src/gen/gui/Common';
import type { WorldMainUIGui } from '#src/gen/gui/World';
import { UiRoot } from '#src/uikit';
import { onBattle, showcaseFight, showFight } from '#test/fights/battleScenes';
import { madeUpStacks } from '#test/samples/madeUpStacks';
import { finger } from '#test/touch';
import { board } from '../../gallery/GalleryEntry';
import { timeFrame } from './measure';

/** Four hits on three cards, with a cut-in and a full-screen attack. */
const ULTIMATE = 10601;
/** Seconds into the full-screen attack at which its last hit has landed and the most is moving. */
const BUSIEST = 1.2;

const STACKS = 999;
/** Units a frame: a quick finger. */
const SPEED = 30;
/** Frames to a stroke. */
const STROKE = 20;

export const screens = [
  board('town frames', async game => {
    await game.open('MainSceneModule');
    await timeFrame(game, 'the town, with all its life', { ms: 0.5, draws: 40 });
  }),

  board('battle frames', async game => {
    const logic = showFight(showcaseFight(ULTIMATE));
    let isThere = false;
    onBattle(mbattleEvent.BATTLE_EVENT.SKILL_FULL, () => (isThere = true));
    await game.until('the ultimate', () => isThere);
    await game.run(BUSIEST);
    // Everything is still stepped, posed and drawn in each frame, but the moment does not pass.
    logic.oAniModel!.setTimeScale(1e-4);
    await timeFrame(game, 'a battle, 14 cards during an ultimate', { ms: 2, draws: 30 });
  }),

  board('world map frames', async game => {
    await game.open('WorldMainModule');
    const pane = game.find<WorldMainUIGui>('WorldMainModule').m_mapLayer.scrollPane!;
    const range = pane.contentWidth - pane.viewWidth;
    for (pane.posX = 0; pane.posX < range; pane.posX += pane.viewWidth) await game.finishLoading();
    const { width, height } = engine.screen.size;
    let x = 0;
    let step = SPEED;
    // Stroke after stroke across the screen, turning round at the ends of the map.
    const drag = (i: number) => {
      if (i % STROKE === 0) {
        finger.up();
        if (step > 0 ? pane.posX <= 0 : pane.posX >= range) step = -step;
        x = (width - step * STROKE) / 2;
        finger.down({ x, y: height / 2 });
      }
      finger.move({ x: (x += step), y: height / 2 });
    };
    await timeFrame(game, 'the world map, dragged', { ms: 0.5, draws: 40 }, drag, 400);
  }),

  board('bag frames', async game => {
    const grid = UiRoot.inst.addChild(CompBagListGui.createInstance());
    new BagGrid(grid).show(madeUpStacks(Object.values(ItemCfg.getItemCfgById()!), STACKS));
    const pane = grid.m_list_ItemInfo.scrollPane;
    const range = pane.contentHeight - pane.viewHeight;
    for (pane.posY = 0; pane.posY < range; pane.posY += pane.viewHeight) await game.finishLoading();
    const scroll = (i: number) => void (pane.posY = (i * SPEED) % range);
    await timeFrame(game, `a bag of ${STACKS} stacks, scrolling`, { ms: 4, draws: 12 }, scroll, 400);
  }),
];
