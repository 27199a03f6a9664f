/*
 * Lists pictures of the star levels, their chapters and the quick wins. Progress is changed on the
 * server before login; then steps open screens by name and tap the rest by text or path.
 */
import { setLevel } from '#server/base/character';
import type { Player } from '#server/core/Player';
import { setStars, stars } from '#server/features/wuji';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { picture } from '../GalleryEntry';

const MAIN = 'WujiMainModule';
const QUICK = 'WujiQuickWinsModule';
/**
 * Resets only these three fields and leaves the others, such as fastNum, as they were.
 */
const startAnew = (player: Player) => void Object.assign(stars.of(player), { met: {}, claimed: [], chapters: 1 });
const used = (fastNum: number) => (player: Player) => void (stars.of(player).fastNum = fastNum);

export const entries = [
  picture('WujiMainModule'),
  picture('WujiMainModule first', { arrange: startAnew, tall: true }),
  picture('WujiMainModule perfect', {
    arrange: player => setStars(player, 110, [0, 1, 2]),
    steps: [MAIN, '章节', `${MAIN}.m_chapterList.0.m_bg`],
  }),
  picture('WujiMainModule chapters', { arrange: player => setLevel(player, 28), steps: [MAIN, '章节'] }),
  picture('BattleModule star level', { steps: [MAIN, '挑战'] }),
  picture('BattleWinModule star level', {
    steps: [MAIN, '挑战', '开战'],
    // The steps have already started the battle. It runs for a moment before the skip, and the
    // wait of 5 leaves time for the result screen.
    async play(game) {
      await game.run(2);
      BattleLogic.instance.setSkip(true);
    },
    wait: 5,
  }),
  picture('WujiChapterRewardModule', { data: { chapterId: 1 } }),
  picture('WujiNewChapterModule', { data: { chapterId: 3 }, wait: 2 }),
  picture('WujiQuickWinsModule'),
  picture('WujiQuickWinsModule paid', { arrange: used(3) }),
  picture('WujiQuickWinsModule over', { arrange: used(5) }),
  picture('WujiQuickWinsModule stars', { steps: [QUICK, '补星', `${QUICK}.m_chapterList.0`] }),
  picture('WujiQuickWinsModule empty', { arrange: startAnew }),
  picture('WujiRecordListModule', { steps: [MAIN, '记录'] }),
];
