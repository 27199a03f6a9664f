// Icons and signs that are drawn from the words in a look: "item/寒铁剑/5", "plate/掌柜/blue".
import { buff, cover, feature, ground, item, skill, treasure } from '../lib/icons.mjs';
import { mystery, nobody, plate, ring, round, seal, sockets, written } from '../lib/signs.mjs';

/**
 * Turns positional words into the named fields that the icon functions take. Quality arrives as
 * text, so + makes it a number, and a missing one counts as 5: "item/寒铁剑/5" gives the name and
 * quality 5, with glyph and stuff undefined.
 */
const thing =
  draw =>
  (name, quality = 5, glyph, stuff) =>
    draw({ name, quality: +quality, glyph, stuff });

/**
 * Words from a look are text, so numbers need the + and yes-or-no choices compare with 'good',
 * where any other word means not good. Entries that name their function directly pass the words on
 * unchanged.
 */
export const pictures = {
  item: { size: [104, 104], scale: 1.4, sheet: 'item', draw: thing(item) },
  treasure: { size: [320, 320], draw: thing(treasure) },
  cover: { size: [104, 104], scale: 1.4, sheet: 'item', draw: cover },
  skill: { size: [104, 104], scale: 1.5, sheet: 'skill', draw: (name, kind, glyph) => skill({ name, kind, glyph }) },
  buff: { size: [48, 48], sheet: 'skill', draw: (name, good) => buff(name, good === 'good') },
  ground: { size: [48, 48], sheet: 'skill', draw: good => ground(good === 'good') },
  feature: { size: [84, 84], scale: 1.5, sheet: 'feature', draw: (name, stuff) => feature(name, 84, stuff) },

  seal: { size: [56, 56], draw: (word, quality) => seal(word, +quality) },
  round: { size: [44, 44], draw: round },
  plate: { size: [168, 44], scale: 1.5, draw: plate },
  sockets: { size: [24, 108], draw: quality => sockets(+quality) },
  word: { size: [120, 44], draw: written },
  ring: { size: [120, 120], draw: ring },
  'face/nobody': { size: [120, 120], scale: 1.5, sheet: 'head', draw: nobody },
  'face/mystery': { size: [120, 120], scale: 1.5, sheet: 'head', draw: mystery },
};
