/*
 * Lists the gallery pictures of the rankings: the overview by type of ranking, the single boards
 * and the rewards. Most single boards are opened directly by their id, one through a tap in the
 * overview.
 */
import { setRoadNode } from '#server/base/character';
import { picture } from '../GalleryEntry';

/**
 * Returns the options object with data already inside, so entries can spread it and add their own
 * options beside it.
 */
const board = (rankId: number) => ({ data: { rankId, noPreNext: true } });

export const entries = [
  picture('RankMainModule'),
  picture('RankMainModule modes', { data: { rankType: 2 }, tall: true }),
  picture('RankMainModule locked', { data: { rankType: 3 }, arrange: player => setRoadNode(player, 14) }),
  picture('RankSingleListModule', { steps: ['RankMainModule', 'RankMainModule.m_listCtx.0'] }),
  picture('RankSingleListModule heroes', { ...board(104), tall: true }),
  picture('RankSingleListModule arena', { ...board(208) }),
  picture('RankSingleListModule stars', { ...board(220) }),
  picture('RankSingleListModule guilds', { ...board(301) }),
  picture('RankSingleListModule unranked', { ...board(201), as: 'newcomer' }),
  picture('RankRewardModule', { data: { rankId: 202 } }),
];
