/*
 * Builds boards that put parts of the lineup interface straight on the UI root, without opening a
 * module. `stage` is the common first step: it loads the package, lays the sheet down and returns
 * the roster's uids, and the editor, cards or filters are added on top. Positions are worked out
 * by hand, so the pieces must be kept from overlapping.
 */
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import { CompFSCardModel, makeFSCard } from '#src/game/lineup/CompFSCardModel';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { muser } from '#src/game/player/UserData';
import {
  CompFactionItemGui,
  CompFilterFactionGui,
  CompFilterFactionNoArrowGui,
  CompFilterHeadGui,
  CompFSRoleCardB1Gui,
  CompFSRoleCardB2Gui,
  CompFSRoleCardB3Gui,
  CompNewFilterFactionGui,
} from '#src/gen/gui/Common';
import { UiPackage, UiRoot } from '#src/uikit';
import { openEditor } from '#test/fights/lineupEditor';
import { board } from '../GalleryEntry';
import type { GalleryGame } from '../GalleryGame';

async function stage(game: GalleryGame): Promise<string[]> {
  // The package has to be loaded before anything can be created from it.
  await game.loadPackages('Gallery');
  UiRoot.inst.addChild(UiPackage.create('ui://Gallery/LineupSheet')!);
  return muser.myData.roleInfoList.map(hero => hero.roleUId);
}

/** The editor over the ground on which the battle will show it. Heroes are places in the veteran's roster. */
async function open(game: GalleryGame, ...teams: number[][]) {
  const heroes = await stage(game);
  // Turns places into uids: `[1, 2, 12]` takes the second, third and thirteenth hero. The highest
  // place used is 14, so the roster must hold at least 15.
  return openEditor(...teams.map(team => team.map(n => heroes[n]!)));
}

/** A card by itself, as battles will have them too. */
function card(slot: number): CompFSCardModel {
  // A card is three views laid over each other, added in the order `makeFSCard` takes them.
  const layers = [CompFSRoleCardB1Gui, CompFSRoleCardB2Gui, CompFSRoleCardB3Gui].map(cls =>
    UiRoot.inst.addChild(cls.createInstance()),
  );
  // Four cards to a row: slot 5 lands at x 205, y 390.
  for (const layer of layers) layer.setXY(25 + (slot % 4) * 180, 150 + Math.floor(slot / 4) * 240);
  return new CompFSCardModel(
    makeFSCard(...(layers as [CompFSRoleCardB1Gui, CompFSRoleCardB2Gui, CompFSRoleCardB3Gui])),
    slot,
  );
}

/** One card of each quality, then those without a hero. */
async function openCards(game: GalleryGame): Promise<void> {
  await stage(game);
  const heroes = muser.myData.roleInfoList;
  const stages = [30, 40, 52, 61, 72, 81, 90];
  // Every second hero is used, places 0 to 12, with the stage replaced by one from the list.
  stages.forEach((breakLv, i) =>
    card(i).setRoleInfo({
      ...heroes[i * 2]!,
      roleUId: '',
      roleId: heroes[i * 2]!.roleId,
      level: 999,
      breakLv,
    } as LineupHero),
  );
  // Slots 0 to 6 are taken above, so the special cards go on from 7.
  const boss = card(7);
  boss.setRoleInfo(heroes[9]!);
  boss.card.layer3.m_isBoss.selectedPage = 'yes';
  card(8).setRoleInfo(null);
  card(9).setShowWho();
}

/** The kinds of filter, with the factions of a camp and without, and a list that is left empty. */
async function openFilters(game: GalleryGame): Promise<void> {
  await stage(game);
  const heads = UiRoot.inst.addChild(CompFilterHeadGui.createInstance());
  heads.setXY(15, 1000);
  // The index does three jobs: it sets the height (120, 400, 680), names the camp, and at 0 alone
  // passes the heads and opens the arrow.
  [CompFilterFactionGui, CompFilterFactionNoArrowGui, CompNewFilterFactionGui].forEach((cls, i) => {
    const view = UiRoot.inst.addChild(cls.createInstance());
    view.setXY(15, 120 + i * 280);
    new CommonFilterRole(view, i ? null : heads, []).onClickCamp(i);
    if (!i) view.m_btnArrow.emit('click');
  });
  const item = UiRoot.inst.addChild(CompFactionItemGui.createInstance());
  item.setXY(15, 920);
}

export const entries = [
  board('lineup', game => open(game, [0, 3, 5, 4, 14], [1, 2, 12])),
  board('lineup empty', async game => (await open(game, [])).oFilterRole.onClickCamp(1)),
  board('lineup cards', openCards),
  board('lineup filters', openFilters),
];
