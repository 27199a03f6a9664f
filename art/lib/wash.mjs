import { join } from './scenery.mjs';
import { lin, svg } from './svg.mjs';

/** A landscape pale enough to read text over. `shown` are stops from 0 to 1 across the width: white shows, black hides. */
export function wash(w, h, opacity, shown, ...parts) {
  const mask = `<mask id="sides"><path d="M0 0H${w}V${h}H0Z" fill="url(#fade)"/></mask>`;
  const { body, defs } = join({ defs: lin('fade', shown, 'h') + mask }, ...parts);
  return svg(w, h, `<g mask="url(#sides)" opacity="${opacity}">\n${body}</g>`, defs);
}
