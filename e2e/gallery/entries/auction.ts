/*
 * Pictures the auction screens at several clock offsets; the first entry also taps the bid button
 * of list item 1 and confirms it in AlertModule.
 */
import { HOUR, picture } from '../GalleryEntry';

const MAIN = 'AuctionMainModule';
const BID = [`${MAIN}.m_list.1.m_btnBidding`, 'AlertModule.m_btnYes'];

export const entries = [
  picture('AuctionMainModule', { later: 9 * HOUR + 400, steps: [MAIN, ...BID] }),
  picture('AuctionMainModule on show', { later: 8 * HOUR + 50 * 60 }),
  picture('AuctionMainModule closed'),
  picture('AuctionMainModule world', { data: { index: 1 }, tall: true }),
  picture('AuctionRecordModule', { steps: [MAIN, '记录'] }),
  picture('AuctionRecordModule empty', { as: 'newcomer' }),
];
