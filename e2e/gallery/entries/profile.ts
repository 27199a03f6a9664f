/*
 * Lists the gallery pictures of the player's profile: the main screen with its pages, titles,
 * level-up, the name and signature editors, and the choice of looks. The helpers change the
 * character, the wallet and the looks on the server side before the screens open. They build on
 * each other: the longest profile takes the dressed-up one and adds title, morals, name and
 * signature.
 */
import { character } from '#server/base/character';
import { grantLook, looks } from '#server/base/looks';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { ITEM_ID } from '#src/game/config/ItemId';
import { SpecificSetCfg } from '#src/game/features/profile/SpecificSetCfg';
import { LONGEST_NAME, picture } from '../GalleryEntry';

const PROFILE = 'UserInfoModule';
/**
 * Returns a function that waits for the player, so it can be given as arrange directly or called
 * at once by another helper.
 */
const titled = (title: number, moral: number) => (player: Player) => {
  character.of(player).title = title;
  setAmount(player, ITEM_ID.MORAL, moral);
};

function dressUp(player: Player): void {
  grantLook(player, 5, 3);
  // Merges into what is worn, so kinds not named here, such as 4, keep their present look. Only
  // the look of kind 5 is granted just before.
  Object.assign(looks.of(player).worn, { 1: 9, 2: 3, 3: 3, 5: 3 });
}

/** The longest name and signature. */
function boast(player: Player): void {
  dressUp(player);
  // The second pair of parentheses runs the function that titled returns. Six digits with a minus
  // sign make the number as wide as it gets here.
  titled(8, -999_999)(player);
  player.data.name = LONGEST_NAME;
  character.of(player).sign = '屋顶还漏，人都在。米少了半袋，碗多了两只，猫也是';
}

export const entries = [
  picture('UserInfoModule', { arrange: dressUp }),
  picture('UserInfoModule newcomer', { as: 'newcomer' }),
  picture('UserInfoModule longest', { arrange: boast, tall: true }),
  picture('UserInfoModule other', { data: { playerId: '900002', serverId: 1 } }),
  picture('UserInfoModule settings', { steps: [PROFILE, '设置', `${PROFILE}.m_content_set.m_effectSwitchBg`] }),
  picture('UserInfoModule prestige', { data: { pageIndex: 1 } }),
  picture('UserInfoModule prestige claimed', {
    async play(game) {
      // The prestige page is chosen through the opening data, so the reward box can be tapped
      // without turning pages first.
      await game.open('UserInfoModule', { pageIndex: 1 });
      await game.tap('UserInfoModule.m_content_prestige.m_rewardBox');
    },
    wait: 4,
  }),
  picture('UserInfoModule title', { data: { pageIndex: 2 } }),
  picture('UserInfoModule no title', { as: 'newcomer', data: { pageIndex: 2 } }),
  picture('UserInfoModule top title', { arrange: boast, data: { pageIndex: 2 } }),
  picture('RoleTitleChangeModule', { steps: [PROFILE, '头衔', '晋升'], wait: 3 }),
  picture('RoleTitleChangeModule first', { arrange: titled(0, -20), steps: [PROFILE, '头衔', '晋升'], wait: 3 }),
  picture('RoleTitleChangeModule reset', { steps: ['RoleTitleResetModule', '重置头衔', '确认'], wait: 3 }),
  picture('RoleTitleResetModule'),
  picture('RoleTitlePreviewModule'),
  picture('RoleTitlePreviewModule newcomer', { as: 'newcomer' }),
  picture('UserLvUpgradeModule', { wait: 2 }),
  picture('UserLvUpgradeModule many levels', { data: { from: 34 }, wait: 2 }),
  picture('UserRedeemModule'),
  picture('UserInfoWindDiscussModule'),
  picture('EditNicknameModule'),
  picture('EditSignModule'),
  picture('SpecificSetModule', { arrange: dressUp, data: { personalType: 5 } }),
  picture('SpecificSetModule head', { arrange: dressUp, data: { personalType: 1 }, tall: true }),
  picture('SpecificSetModule frame', { as: 'newcomer', data: { personalType: 2, tempId: 3 } }),
  picture('SpecificSetModule title', { data: { personalType: 3 } }),
  picture('SpecificSetModule bubble', { data: { personalType: 4 } }),
  picture('PersonalItemTipModule', {
    // As a function, this looks up the head's config when it is called and not while the list of
    // entries is being built.
    data: () => ({
      personalcfg: SpecificSetCfg.getPersonalHeadCfgById(2)!,
      titleStr: '已拥有该头像',
      // The window is only pictured, so confirming has nothing to do.
      sureCallback() {},
    }),
  }),
];
