import { Color } from '#src/engine';

const COLORS = {
  paper: { enough: Color.hex('#000000'), lacking: Color.hex('#ca2121') },
  celadon: { enough: Color.hex('#ffe9ae'), lacking: Color.hex('#ffa899') },
  ink: { enough: Color.hex('#ffffff'), lacking: Color.hex('#ff5555') },
};

/** Of an amount that is to be paid, by the ground that it lies on. */
export const costColor = (on: keyof typeof COLORS, isEnough: boolean): Color =>
  COLORS[on][isEnough ? 'enough' : 'lacking'];
