/*
 * Pictures the notice screen that a visitor gets on logging in.
 */
import { picture } from '../GalleryEntry';

export const entries = [picture('NoticeMainModule', { as: 'visitor', play: game => game.logIn() })];
