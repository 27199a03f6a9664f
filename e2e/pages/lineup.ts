/*
 * Boots the real game in a page, clears its modules away, signs a player in and opens the lineup
 * editor with three of the given heroes. When nothing is loading any more, it puts on `window` an
 * object that tells where cards and heroes are and who stands where.
 */
import { engine, type Point } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';
import { mmodule } from '#src/framework';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import '#src/game/boot/Script';
import { asPlayer } from '#test/asPlayer';
import { giveHeroes, openEditor } from '#test/fights/lineupEditor';
import { until } from './until';

const there = () => Promise.resolve();
// Both scripts are imported above, so their loaders have nothing to fetch and resolve at once.
engine.assets.scripts = { Framework: there, Script: there };
await startBrowser(document.querySelector('canvas')!, root => void root.addComponent(MainSceneLoad));
await until(() => !MainSceneLoad.view.shown, 'the game to start');
mmodule.getManager().hideAllModuleExcepts();
await asPlayer();
const heroes = giveHeroes();
const editor = openEditor(heroes.slice(0, 3));
await until(() => !engine.assets.counts.loading, 'everything to load');

/**
 * At a scale of 0.5, the point (100, 50) of the scene is (50, 25) on the page.
 */
const onPage = ({ x, y }: Point): Point => ({ x: x * engine.screen.scale, y: y * engine.screen.scale });

/** Places on the page, and heroes by their strength, the strongest 0; -1 where nobody stands. */
const page = {
  places: () => editor.mCards.map(card => onPage(card.middle)),
  head(hero: number): Point {
    const cell = editor.oFilterRole.getCellByData(heroes[hero]!)!;
    return onPage(cell.localToGlobal(cell.width / 2, cell.height / 2));
  },
  shown: () => editor.mCards.map(card => heroes.indexOf(card.roleInfo?.roleUId ?? '')),
  isCarrying: () => editor.mUi.m_compMove.visible,
};
export type LineupPage = typeof page;
Object.assign(window, { lineup: page });
