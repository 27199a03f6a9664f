/*
 * Lists the gallery pictures of the people met in the world: talking, looking closer, gifts,
 * challenges, the turntable and the daily gift. Most go through visit, which opens the first
 * region, taps one person's head and then follows the given taps through the chat. Options such as
 * the waiting time or the tall screen are passed on to the picture.
 */
import type { Player } from '#server/core/Player';
import { relationOf } from '#server/features/npc/relations';
import { type EntryOptions, picture } from '../GalleryEntry';

const CHAT = 'WorldNpcChatModule';
/** The heads in the first region. */
const [DEBTOR, SUGAR, MONK] = [0, 1, 2];
const option = (index: number) => `${CHAT}.m_npcOptionList.${index}`;
const gift = (index: number) => `WorldGiftModule.m_view.m_mlist.${index}.m_item`;

/**
 * The extra options are spread after play, so a play among them would replace the whole visit.
 */
const visit = (name: string, npc: number, taps: string[] = [], more: EntryOptions = {}) =>
  picture(name, {
    async play(game) {
      await game.open('WorldBuildModule', { mapId: 1 });
      // The layer holds the heads in another order than the constants do: DEBTOR (0) is child 1,
      // SUGAR (1) is child 2 and MONK (2) is child 0.
      for (const target of [`WorldBuildModule.m_npcLayer.${[1, 2, 0][npc]}`, ...taps]) await game.tap(target, 1);
    },
    ...more,
  });
/**
 * The challenge picture that uses this visits MONK, so the relation changed here has to be the one
 * with that head.
 */
const allWon = (player: Player) => void (relationOf(player, 1020101).stage = 8);

export const entries = [
  visit(CHAT, MONK, [], { wait: 2 }),
  visit(`${CHAT} stranger`, SUGAR, [], { wait: 2 }),
  visit(`${CHAT} family`, DEBTOR, [], { tall: true, wait: 2 }),
  visit('WorldSeeModule', MONK, [option(0)], { wait: 3 }),
  visit('WorldSeeModule family', DEBTOR, [option(0)], { tall: true, wait: 3 }),
  visit('WorldGiftModule', MONK, [option(1), gift(0), 'WorldGiftModule.m_view.m_btnBox']),
  visit('WorldGiftModule tall', SUGAR, [option(1)], { tall: true }),
  visit('WorldNpcFavorUpModule', MONK, [option(1), gift(0), gift(0), '送出']),
  visit('WorldChallengeModule', MONK, [option(3)]),
  visit('WorldChallengeModule finished', MONK, [option(3)], { arrange: allWon, tall: true }),
  picture('WorldDrawNumGetUIModule', { data: { addNum: 2, chNum: 1, chDegree: 100 } }),
  visit('WorldTurntableModule', MONK, [`${CHAT}.m_turntableBtn`]),
  visit('WorldTurntableModule stopped', MONK, [`${CHAT}.m_turntableBtn`, 'WorldTurntableModule.m_roratyBtn'], {
    wait: 6,
    tall: true,
  }),
  visit('WorldNpcDailyGiftUIModule', DEBTOR, [`${CHAT}.m_btnFavor`, '一键选择']),
  visit('StoreMainModule owner', DEBTOR, ['看看有什么卖']),
  visit('WorldMazeTreasuerHelperModule exchange', DEBTOR, [
    `${CHAT}.m_btnFavor`,
    'WorldNpcDailyGiftUIModule.m_btnHelper',
  ]),
  picture('WorldNpcFavorBoxUIModule', {
    async play(game) {
      await game.open('WorldBuildModule', { mapId: 1 });
      // Child 0 is the head that visit taps for MONK. The box screen is then opened directly on
      // top, with the id given by hand.
      await game.tap('WorldBuildModule.m_npcLayer.0', 1);
      await game.open('WorldNpcFavorBoxUIModule', { npcId: 1020101 });
    },
  }),
];
