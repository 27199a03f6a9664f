// The lights of precious things and of triumphs, which many features play.
import {
  burst,
  chestDrawing,
  closedChest,
  event,
  glint,
  glow,
  held,
  into,
  loop,
  motes,
  openChest,
  openingChest,
  rays,
  rim,
  sprite,
  sweep,
  title,
} from '../lib/effects.mjs';
import { seal } from '../lib/signs.mjs';

/**
 * Left, top, width and height of a cell centred on the origin; the rim of 118 fits just inside it.
 */
const CELL = [-60, -60, 120, 120];
const cellLight = color => loop(2.4, rim({ w: 118, color }));

/**
 * The levels serve twice: they name the animations, from qulity_6 to qulity_9, and choose the
 * colours q6 to q9.
 */
const SEALS = { 6: '绝', 7: '圣', 8: '仙', 9: '神' };

function qualitySeal(word, level) {
  // The gleam takes the same drawing as the sprite, so it passes over the shape of the seal that
  // is shown.
  const drawing = seal(word, level);
  const color = `q${level}`;
  return loop(
    2.4,
    glow({ size: 130, color }),
    sprite(drawing, { pixels: 2 }),
    sweep({ over: drawing, color }),
    glint({ x: 22, y: -22, size: 44, color, at: 0.5 }),
  );
}

/**
 * Returns a function, so the chest is built only when the effect is called. The three states share
 * y -40; a different value in one would make the chest jump.
 */
const chest = kind => () => ({
  box: [-160, -320, 320, 320],
  idle: loop(2.4, closedChest({ kind, y: -40 })),
  show: openingChest({ kind, y: -40 }),
  open: loop(4, openChest({ kind, y: -40 })),
});

/**
 * Only the state 'open' draws an open chest; any other value, or none, draws it closed.
 */
export const pictures = {
  chest: { size: [320, 320], scale: 1.5, draw: (kind, state) => chestDrawing(kind, state === 'open') },
};

/**
 * Entries with a box and entries without one stand side by side. The heading's start brings in the
 * same light that idle then loops, and idle holds the heading still.
 */
export const effects = {
  'Lobby/Ani/guajijiangli_huang_fx': () => ({ box: CELL, guajijiangli_huang: cellLight('q5') }),
  'Lobby/Ani/guajijiangli_hong_fx': () => ({ box: CELL, guajijiangli_hong: cellLight('q7') }),

  'Common/Ani/KnightStage/ui_xk_xianjie': () => ({
    box: [-28, -28, 56, 56],
    ...Object.fromEntries(Object.entries(SEALS).map(([level, word]) => [`qulity_${level}`, qualitySeal(word, level)])),
  }),

  // At "chuxian" the reward appears in the flash.
  'Common/Ani/ui_jiesuan_wphd/ui_jiesuan_wphd': () => ({
    box: CELL,
    play1: [burst({ size: 230, count: 6, seconds: 0.5 }), event(0.12, 'chuxian')],
  }),

  // The heading of a success; code puts the words into "slot1".
  'Common/Ani/KnightEquipUpStarAnim/piaoti_tyfx_sxcg': () => {
    const heading = title({ slot: 'slot1' });
    const light = loop(6, rays({ size: 700 }), motes({ w: 660, h: 300, rounds: 3 }));
    return { start: [into(light, { at: 0.2 }), heading], idle: [light, held(heading)] };
  },

  'Travel/spine/jinbaoxiang_fx/jinbaoxiang_fx': chest('gold'),
  'Travel/spine/yinbaoxiang_fx/yinbaoxiang_fx': chest('silver'),
};
