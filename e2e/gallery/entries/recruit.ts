/*
 * Lists the gallery pictures of recruiting: the main screen by type, the results of one or ten
 * recruits, a single hero's entrance, the wishes and the help. The player's counts, target, morals
 * and road node are arranged on the server side, and the recruiting itself is done by taps.
 * Results can bring up a hero's own screen, so the pictures with turned cards clear those away
 * step by step.
 */
import { recharges } from '#server/base/recharges';
import { setRoadNode } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { recruitment } from '#server/features/recruit/recruit';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

const MAIN = 'RecruitMainModule';
/**
 * Opens the main screen and recruits ten at once. Entries that show the cards face up append the
 * tap that turns them over.
 */
const TEN = [MAIN, `${MAIN}.m_tenBtn`];

const novice = (player: Player) => void (recruitment.of(player).common.total = 12);
const noTarget = (player: Player) => void (recruitment.of(player).target = 0);
/**
 * Differs from novice only in the negative morals, so the two pictures can be compared.
 */
function evilNovice(player: Player): void {
  novice(player);
  setAmount(player, ITEM_ID.MORAL, -50);
}

async function turnAll(game: ServedGame): Promise<void> {
  // The number of rounds is fixed, with no early end: 12 * 1.5 = 18 in running time. Ten cards
  // could bring up the hero screen ten times, which leaves two rounds to spare.
  for (let i = 0; i < 12; i++) {
    await game.run(1.5);
    // Hides the hero screen only when it is up. Until it is gone, it may cover the cards.
    if (game.screens.includes('RecruitRoleModule')) mmodule.hideModule('RecruitRoleModule');
  }
}

export const entries = [
  picture('RecruitMainModule'),
  picture('RecruitMainModule tall', { tall: true }),
  picture('RecruitMainModule novice', { arrange: novice }),
  picture('RecruitMainModule novice evil', { arrange: evilNovice }),
  picture('RecruitMainModule locked', { as: 'newcomer', arrange: player => setRoadNode(player, 3) }),
  picture('RecruitMainModule famous', { data: { type: 4 } }),
  picture('RecruitMainModule prayer', { data: { type: 3 } }),
  picture('RecruitMainModule prayer no target', { data: { type: 3 }, arrange: noTarget, tall: true }),
  picture('RecruitMainModule praying', {
    // The short wait after the tap catches the prayer while it is still under way.
    async play(game) {
      await game.open(MAIN, { type: 3 });
      await game.tap('祈愿十次');
    },
    wait: 0.3,
  }),
  picture('RecruitResultModule', { steps: TEN, passes: 'RecruitAniModule', wait: 4 }),
  picture('RecruitResultModule single', { steps: [MAIN, `${MAIN}.m_onceBtn`], arrange: novice, tall: true }),
  picture('RecruitResultModule turned', { steps: [...TEN, '全部翻开'], play: turnAll }),
  picture('RecruitResultModule new faces', {
    as: 'newcomer',
    arrange(player) {
      // The newcomer is moved along the road first and then given 20 of the recruiting item, both
      // before the steps tap for ten.
      setRoadNode(player, 40);
      player.give([{ itemId: ITEM_ID.XIAKE_POST, num: 20 }]);
    },
    steps: [...TEN, '全部翻开'],
    play: turnAll,
  }),
  picture('RecruitRoleModule', { data: { roleId: 1020301, isNew: true }, wait: 4 }),
  picture('RecruitRoleModule entrance', {
    data: { roleId: 1020202, isNew: false, break: true },
    wait: 0.1,
    tall: true,
  }),
  picture('RecruitRoleModule preview', {
    // The hero is opened as a preview, and the picture is taken after a tap on the faction.
    async play(game) {
      await game.open('RecruitRoleModule', { roleId: 1020203, preview: true });
      await game.tap('RecruitRoleModule.m_faction');
    },
  }),
  picture('RecruitPropModule'),
  picture('RecruitPropModule empty', { arrange: noTarget, tall: true }),
  picture('RecruitWishModule'),
  picture('RecruitWishModule neutral', {
    steps: ['RecruitWishModule', 'RecruitWishModule.m_listWish2.m_list.1'],
    tall: true,
  }),
  picture('RecruitWishHelpModule'),
  picture('RecruitHelpModule', { data: { type: 4 } }),
  picture('RecruitHelpModule prayer', { data: { type: 3 } }),
  picture('RecruitIntegrateModule', { data: { type: 2 } }),
  picture('RecruitIntegrateModule open', {
    // The entry above opens the same type without this; here the recharge total is raised to 98
    // beforehand, to picture it open.
    arrange: player => void (recharges.of(player).total = 98),
    data: { type: 2 },
  }),
];
