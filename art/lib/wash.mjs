import { join } from './scenery.mjs';
import { lin, path, svg } from './svg.mjs';

/** Parts that show where the gradient of these stops is white, and fade where it darkens. */
export function faded(w, h, stops, direction, ...parts) {
  const { body, defs } = join(...parts);
  const mask = `${lin('fade', stops, direction)}<mask id="shown">${path(`M0 0H${w}V${h}H0Z`, 'url(#fade)')}</mask>`;
  return svg(w, h, `<g mask="url(#shown)">\n${body}</g>`, defs + mask);
}

/** The top of a screen, whose foot fades into the ink ground from this share of its height on. */
export const fadedFoot = (w, h, from, ...parts) =>
  faded(
    w,
    h,
    [
      [from, '#fff'],
      [1, '#000'],
    ],
    'v',
    ...parts,
  );

/** A landscape pale enough to read text over. `shown` are stops from 0 to 1 across the width: white shows, black hides. */
export function wash(w, h, opacity, shown, ...parts) {
  const { body, defs } = join(...parts);
  return faded(w, h, shown, 'h', { body: `<g opacity="${opacity}">\n${body}</g>`, defs });
}
