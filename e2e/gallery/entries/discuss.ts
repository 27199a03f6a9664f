/*
 * Builds the gallery entries for the discussion threads of heroes and items, including writing and
 * posting a message.
 */
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

const { KNIGHT, ITEM } = mdisscussConst.DISSCUSS_FUNCTION_ID;
const THREAD = 'DisscussMainModule';
const hero = { configId: 1020101, title: '迟钟', functionId: KNIGHT };

/**
 * Stops with the text typed but not sent, which is the publish picture itself and the first half
 * of postAndUnfold.
 */
async function write(game: ServedGame): Promise<void> {
  await game.open(THREAD, hero);
  await game.tap('写留言');
  game.type('DisscussPublishModule.m_inputName', '钟敲得晚，人来得齐。我家前排就靠他了，谁说慢我跟谁急。');
}

/**
 * After posting, likes and unfolds row 1, so the picture holds the new message together with an
 * opened thread.
 */
async function postAndUnfold(game: ServedGame): Promise<void> {
  await write(game);
  await game.tap('贴上去');
  await game.tap(`${THREAD}.m_mlist.1.m_goodBtn`);
  await game.tap(`${THREAD}.m_mlist.1.m_replayBg`);
}

export const entries = [
  picture('DisscussMainModule', { data: hero }),
  picture('DisscussMainModule pending tall', { play: postAndUnfold, tall: true, wait: 4 }),
  picture('DisscussMainModule empty locked', {
    as: 'newcomer',
    data: { configId: 3010000, title: '元宝', functionId: ITEM },
  }),
  picture('DisscussPublishModule', { play: write }),
];
