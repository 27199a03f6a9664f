/*
 * Times the bag's three-list grid in a running engine and leaves `measure` on the window to be
 * called. Start-up comes first: engine and framework, then a player, then the 'Battle' package,
 * and only after these are 999 stacks made from the item table. `measure` opens the grid on those
 * stacks, scrolls until the pictures are loaded, and then times runs of 50 frames, at rest and
 * scrolling.
 */
import { engine } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';
import { Application, FContext, FScene, mfGlobal, mfpkg, mview } from '#src/framework';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { BagGrid } from '#src/game/bases/BagGrid';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { CompBagListGui } from '#src/gen/gui/Common';
import '#src/gen/gui';
import '#src/gen/modules';
import { UiRoot } from '#src/uikit';
import { asPlayer } from '#test/asPlayer';
import { loadPackages } from '#test/loadPackages';
import { madeUpStacks } from '#test/samples/madeUpStacks';
import type { Row } from '../bench/Row';
import { until } from './until';
import { countDraws } from './timeFrames';

const ITEMS = 999;
const STEP = 35;
const RUN = 50;

await startBrowser(document.querySelector('canvas')!, root => {
  mview.init();
  mfpkg.init();
  mfGlobal.initFramework();
  root.addComponent(FScene);
  Application.bootstrap(FContext);
});
await asPlayer();
await loadPackages('Battle');

const stacks = madeUpStacks(Object.values(ItemCfg.getItemCfgById()!), ITEMS);
/**
 * Times synchronous work only: a promise that `work` returned would not be waited for.
 */
const ms = (work: () => void): number => {
  const start = performance.now();
  work();
  return performance.now() - start;
};

async function measure(): Promise<Row[]> {
  const pools = ms(() => mglobalPoolUtil.initPool());
  const grid = UiRoot.inst.addChild(CompBagListGui.createInstance());
  const lists = [grid.m_list_ItemBg, grid.m_list_ItemIcon, grid.m_list_ItemInfo];
  const infos = grid.m_list_ItemInfo;
  const open = ms(() => new BagGrid(grid).show(stacks));
  await until(() => !engine.assets.counts.loading, 'the pictures');

  const frame = () => engine.tick(0.016);
  let y = 0;
  const scroll = () => {
    // Wraps round before the end of the scroll: with a range of 1000, 980 is followed by 15.
    y = (y + STEP) % (infos.scrollPane.contentHeight - infos.height);
    infos.scrollPane.posY = y;
    frame();
  };
  for (let i = 0; i < ITEMS; i++) scroll(); // every picture has been seen
  await until(() => !engine.assets.counts.loading, 'the pictures');
  // The quickest round counts, because other work on the machine can only add time to a round.
  const least = { still: Infinity, scrolling: Infinity };
  let apart = 0;
  for (let round = 0; round < 20; round++) {
    // Gives the browser a turn between runs, so that one run does not follow straight on the
    // other.
    await new Promise(requestAnimationFrame);
    least.still = Math.min(least.still, ms(() => repeat(frame)) / RUN);
    await new Promise(requestAnimationFrame);
    least.scrolling = Math.min(least.scrolling, ms(() => repeat(scroll)) / RUN);
    // Keeps the widest gap seen at the end of a scrolling run; `infos` is compared with itself
    // too, which adds 0.
    apart = Math.max(apart, ...lists.map(list => Math.abs(list.scrollPane.posY - infos.scrollPane.posY)));
  }
  return [
    { name: 'shared widgets made on the way into the game', value: pools, unit: 'ms', limit: null },
    { name: 'bag grid: three lists filled from them', value: open, unit: 'ms', limit: 100 },
    { name: 'bag grid, at rest: a frame', value: least.still, unit: 'ms', limit: 1 },
    { name: 'bag grid, scrolling: a frame', value: least.scrolling, unit: 'ms', limit: 4 },
    { name: 'bag grid, scrolling: how far the lists are apart', value: apart, unit: 'units', limit: 0 },
    { name: 'bag grid: draw calls', value: countDraws(scroll), unit: 'calls', limit: 12 },
  ];
}

function repeat(work: () => void): void {
  for (let i = 0; i < RUN; i++) work();
}

Object.assign(window, { measure });
