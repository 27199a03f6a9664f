import { r, mix } from '../svg.mjs';
import { INK, OUT, p, s } from '../ink.mjs';
import { HATS } from './hats.mjs';

/** The head with its hat, looking a little to the left. It is drawn around (200, 214). */
export function head(who) {
  const { she, kid, tilt, hat } = who;
  const size = kid ? 1.08 : she ? 0.95 : 1;
  const down = kid ? 34 : she ? 16 : 12;
  return (
    `<g transform="translate(${r(200 - 200 * size)} ${r(230 - 230 * size + down)}) scale(${size}) rotate(${r(tilt)} 200 290)">\n` +
    neck(who) +
    face(who) +
    blush(who) +
    eye(who, 171, 25, -1) +
    eye(who, 219, 31, 1) +
    brows(who) +
    NOSE +
    mouth(who) +
    marks(who) +
    beardOf(who) +
    hairOnTop(who) +
    HATS[hat](who) +
    '</g>\n'
  );
}

const neck = ({ hat, skin }) =>
  hat === 'hood'
    ? ''
    : p('M178 246H226V300Q204 326 178 300Z', mix(skin, '#7a3f22', 0.22), OUT) +
      p('M178 262Q204 290 226 256V284Q204 300 178 284Z', '#7a3f22', 'opacity=".28"');

function face({ she, skin }) {
  const outline = she
    ? 'M150 176Q150 122 202 122Q252 124 252 180Q252 226 222 252Q200 272 186 268Q166 258 156 226Q150 204 150 176Z'
    : 'M148 176Q148 122 202 122Q254 124 254 182Q254 226 232 250Q208 274 184 270Q164 260 154 226Q148 204 148 176Z';
  return (
    p('M246 186Q262 176 262 196Q260 220 246 220Z', mix(skin, '#7a3f22', 0.15), OUT) +
    p(outline, skin, OUT) +
    `<path d="M214 122Q252 126 252 182Q252 226 226 254Q214 264 204 268Q236 220 226 168Z" fill="#9a5a38" opacity=".2"/>\n`
  );
}

const blush = ({ she }) =>
  `<ellipse cx="166" cy="224" rx="12" ry="8" fill="#d8604a" opacity="${she ? 0.17 : 0.1}"/>\n<ellipse cx="226" cy="224" rx="15" ry="8" fill="#d8604a" opacity="${she ? 0.17 : 0.1}"/>\n`;

/** `out` is the side of the outer corner: -1 or 1. */
function eye({ she, mood }, cx, width, out) {
  const h = she ? 9 : 6.5,
    y = 201,
    slant = mood === 2 ? 2.5 : 0,
    a = cx - width / 2,
    b = cx + width / 2,
    inY = y + slant,
    outY = y - 1 - slant * 0.6,
    ya = out < 0 ? outY : inY,
    yb = out < 0 ? inY : outY;
  if (mood === 0)
    return (
      s(`M${r(a)} ${y - 2}Q${cx} ${y + 7} ${r(b)} ${y - 2}`, INK, 3.6) +
      (she ? s(`M${r(out < 0 ? a : b)} ${y - 2}l${out * 5} -3`, INK, 3) : '')
    );
  return (
    p(
      `M${r(a)} ${r(ya)}Q${cx} ${r(y - h * 1.7)} ${r(b)} ${r(yb)}Q${cx} ${r(y + h * 0.95)} ${r(a)} ${r(ya)}Z`,
      '#fffaf0',
    ) +
    `<ellipse cx="${r(cx - 1)}" cy="${r(y - h * 0.22)}" rx="${r(h * 0.66)}" ry="${r(h * 0.74)}" fill="#3a241a"/>\n<circle cx="${r(cx - 3)}" cy="${r(y - h * 0.5)}" r="1.7" fill="#fff"/>\n` +
    s(
      `M${r(a)} ${r(ya)}Q${cx} ${r(y - h * 1.75)} ${r(b)} ${r(yb)}${out > 0 ? `l${she ? 6 : 3} -3` : ''}${out < 0 ? `M${r(a)} ${r(ya)}l${she ? -5 : -2} -3` : ''}`,
      INK,
      she ? 3.8 : 3.6,
    ) +
    s(
      `M${r(a + 5)} ${r(y + h * 0.6)}Q${cx} ${r(y + h * 0.85)} ${r(b - 5)} ${r(y + h * 0.55)}`,
      '#8f5234',
      1.3,
      'opacity=".6"',
    )
  );
}

const brows = ({ she, mood, hair }) =>
  s(
    [
      she ? 'M158 184Q170 176 184 182M205 182Q220 175 236 184' : 'M156 185Q170 178 185 183M204 183Q220 176 238 184',
      she ? 'M158 182Q171 173 185 181M205 181Q219 172 237 181' : 'M156 183Q170 177 186 183M203 183Q220 176 239 181',
      she ? 'M157 178Q172 177 185 184M204 184Q219 177 237 176' : 'M155 176Q172 178 187 187M202 187Q220 178 241 174',
    ][mood],
    mix(hair, INK, 0.3),
    she ? 3.2 : 6.2,
  );

const NOSE = s('M191 208Q185 223 193 227', '#8f5234', 2.2, 'opacity=".75"');

const mouth = ({ she, mood }) =>
  she
    ? p('M181 243Q187 239 191 241Q196 239 204 243Q192 247 181 243Z', '#9e2f24') +
      p('M184 244Q192 247 201 244Q194 253 184 244Z', '#cf5340')
    : s(mood === 2 ? 'M181 246Q191 241 204 245' : 'M181 243Q191 246 204 242', '#7c3f2c', 3.2);

/** A painted flower petal between a woman's brows, a scar over a man's eye. */
const marks = ({ petal, scar }) =>
  (petal ? p('M194 148Q200 158 194 166Q188 158 194 148Z', '#c1402d') : '') +
  (scar ? s('M222 176L236 216', '#a2503a', 3.5) : '');

function beardOf({ beard, hair }) {
  if (beard === 'long')
    return (
      p(
        'M156 232Q170 226 184 236Q192 230 200 236Q220 226 240 226Q246 290 214 350Q198 376 190 392Q180 350 168 320Q152 276 156 232ZM176 246Q192 254 208 246Q192 238 176 246Z',
        hair,
        `${OUT} fill-rule="evenodd"`,
      ) + s('M178 270Q184 320 190 360M208 266Q208 310 200 340', INK, 2, 'opacity=".35"')
    );
  if (beard === 'short')
    return p(
      'M160 234Q176 232 190 236Q212 230 236 224Q236 250 212 268Q190 286 178 270Q164 258 160 234ZM178 246Q192 252 206 246Q192 240 178 246Z',
      hair,
      'fill-rule="evenodd"',
    );
  if (beard === 'stubble') return s('M170 236Q178 232 186 235M196 235Q206 231 214 236M190 256V272', hair, 4);
  return '';
}

function hairOnTop({ she, monk, hat, hair, fringe }) {
  const cap = 'M146 214Q130 98 204 98Q274 100 260 216Q254 210 250 190Q250 168 238 152';
  if (monk) return s('M190 134h.1M204 134h.1M218 135h.1M192 146h.1M206 146h.1M220 147h.1', '#8f5234', 5);
  if (hat === 'hood') return '';
  const front = [
    'Q204 168 178 148Q168 170 156 176Q150 192 146 214Z',
    'Q222 158 196 140Q176 150 158 178Q150 194 146 214Z',
    'Q232 176 208 152Q206 170 190 178Q186 160 178 152Q170 176 156 184Q150 198 146 214Z',
  ][fringe];
  return (
    p(cap + front, hair, OUT) +
    s(
      'M204 104Q176 118 166 150M206 104Q232 114 244 146M204 104Q200 124 202 144M192 106Q164 122 156 160M216 106Q244 122 252 164',
      mix(hair, '#ffffff', 0.28),
      2,
      'opacity=".55"',
    ) +
    p(
      'M163 142Q178 118 200 116Q182 126 172 146ZM212 117Q234 122 244 142Q230 128 212 124Z',
      mix(hair, '#ffffff', 0.4),
      'opacity=".45"',
    ) +
    p(
      she
        ? 'M150 196Q140 240 152 290Q162 300 160 262Q152 232 156 200ZM250 196Q266 240 254 300Q242 300 248 262Q252 232 246 206Z'
        : 'M148 196Q142 224 150 252Q158 236 156 204ZM252 200Q262 230 254 262Q246 246 248 212Z',
      hair,
      OUT,
    )
  );
}
