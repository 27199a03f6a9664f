import { mix } from '../svg.mjs';
import { INK, OUT, p, s } from '../ink.mjs';

/** The hair behind the shoulders. */
export function mane({ she, monk, hat, hair, long }) {
  let o = '';
  if (!monk && !['hood'].includes(hat) && long)
    o +=
      p(
        she
          ? 'M164 140Q106 230 118 350Q116 430 92 476Q132 482 156 452Q160 476 150 500Q190 490 204 456Q220 492 258 496Q246 472 250 448Q276 476 312 466Q286 420 284 350Q292 230 244 140Z'
          : 'M164 140Q112 250 134 372Q150 392 168 380Q190 402 214 384Q240 396 264 370Q288 250 244 140Z',
        mix(hair, '#000000', 0.2),
        OUT,
      ) +
      s(
        she
          ? 'M132 260Q126 360 112 456M146 300Q144 400 140 462M272 260Q278 360 292 450M258 300Q262 400 266 458'
          : 'M150 240Q138 320 146 372M254 240Q266 310 258 366',
        mix(hair, '#ffffff', 0.25),
        2.2,
        'opacity=".5"',
      );
  return o;
}

/** The clothed body, and the outline of its trunk. */
export function torso({ body, kid, robe, main, deep, trim, gold, white }) {
  let o = '';
  // body: half-width of the shoulders decides the build
  const k = { man: 142, woman: 108, elder: 124, child: 98, monk: 148 }[body],
    y0 = kid ? 344 : 322,
    L = 200 - k,
    Rr = 200 + k;
  const trunk = `M${L - 14} 560Q${L - 8} ${y0 + 60} ${L + 40} ${y0 + 16}Q${L + 78} ${y0 - 2} 176 ${y0 - 26}L226 ${y0 - 26}Q${Rr - 78} ${y0 - 2} ${Rr - 40} ${y0 + 16}Q${Rr + 8} ${y0 + 60} ${Rr + 14} 560Z`;
  o += p(trunk, 'url(#robe)', OUT);
  o += `<g clip-path="url(#trunk)">\n`;
  if (robe === 'kasaya') {
    o +=
      p(`M${L - 20} 300L215 296Q300 420 310 560H${L - 20}Z`, '#e3b25b') +
      p(`M232 ${y0 - 30}Q210 420 ${L + 30} 560H${Rr + 20}V${y0 - 20}Z`, main) +
      s(`M232 ${y0 - 30}Q210 420 ${L + 30} 560`, INK, 4) +
      s(`M248 ${y0 - 24}Q230 430 ${L + 66} 560`, trim, 3) +
      s('M262 340L350 400M240 400L340 470M206 460L320 540M300 330Q280 440 230 560', deep, 2.5, 'opacity=".7"');
  } else {
    o += p(`M${Rr - 54} 300Q${Rr - 70} 420 ${Rr - 60} 560H${Rr + 30}V300Z`, deep, 'opacity=".5"');
    o +=
      s(
        `M${L + 44} ${y0 + 50}Q${L + 62} 440 ${L + 52} 560M${Rr - 44} ${y0 + 56}Q${Rr - 60} 450 ${Rr - 50} 560`,
        INK,
        3,
        'opacity=".65"',
      ) +
      s(
        `M${L + 66} ${y0 + 110}Q${L + 90} 480 ${L + 92} 560M${L + 8} 440Q${L + 24} 500 ${L + 16} 560`,
        deep,
        3,
        'opacity=".7"',
      );
    if (robe === 'high')
      o +=
        p('M150 300L200 400L250 300L262 560H138Z', deep) +
        p('M190 330H210V560H190Z', trim) +
        s('M190 330V560M210 330V560', INK, 2.5) +
        [400, 440, 480].map(y => s(`M174 ${y}H226`, gold, 5)).join('');
    else {
      o +=
        p('M174 290L236 290L206 392Z', white, OUT) +
        p('M230 282L250 300Q236 372 196 430L178 404Q216 352 230 282Z', trim, OUT) +
        p('M170 282L150 300Q168 380 252 498L274 482Q196 376 170 282Z', trim, OUT) +
        s(
          'M161 300Q182 384 260 488M240 298Q226 362 190 414',
          mix(deep, gold, 0.35),
          5,
          'opacity=".75" stroke-dasharray="1 11"',
        ) +
        s(
          `M${L + 34} ${y0 + 34}q8 -16 24 -12q12 6 4 16q-8 4 -10 -4M${L + 62} ${y0 + 40}q12 -12 24 -4q8 10 -4 14M${Rr - 34} ${y0 + 34}q-8 -16 -24 -12q-12 6 -4 16q8 4 10 -4M${Rr - 62} ${y0 + 40}q-12 -12 -24 -4q-8 10 4 14`,
          trim,
          3,
          'opacity=".6"',
        );
      o +=
        p('M90 492Q200 520 320 488L326 536Q200 560 84 540Z', deep, OUT) +
        p('M90 506Q200 534 322 502L323 512Q200 544 89 516Z', gold) +
        s('M160 520V556', '#b8402c', 4) +
        p('M160 528l9 12l-9 12l-9 -12Z', '#8fd0ae', OUT);
    }
    if (robe === 'rag')
      o += p(
        `M${L + 30} 420l34 -8l6 36l-36 8ZM${Rr - 84} 400l30 6l-6 32l-30 -6Z`,
        mix(main, '#ffffff', 0.3),
        `stroke="${INK}" stroke-width="2" stroke-dasharray="5 4"`,
      );
  }
  o += s(trunk, mix(trim, '#ffffff', 0.3), 11, 'opacity=".3"') + '</g>\n';
  if (robe === 'armour')
    for (const m of [1, -1])
      o +=
        `<g transform="translate(${200 + m * (k - 22)} ${y0 + 34}) scale(${m} 1)">\n` +
        p('M-54 -32Q10 -52 50 0Q62 40 54 84Q10 92 -16 62Q-44 20 -54 -32Z', mix(deep, '#8a8f92', 0.35), OUT) +
        s('M-42 -8Q10 -20 50 24M-30 24Q14 16 54 52', INK, 3) +
        s('M-50 -28Q10 -46 46 2', gold, 4) +
        '</g>\n';
  if (robe === 'fur')
    o +=
      p(
        `M${L - 6} ${y0 + 70}L${L + 4} ${y0 + 26}L${L + 26} ${y0 + 20}L${L + 44} ${y0 - 6}L${L + 74} ${y0 - 4}L150 ${y0 - 34}L200 ${y0 + 34}L250 ${y0 - 34}L${Rr - 74} ${y0 - 4}L${Rr - 44} ${y0 - 6}L${Rr - 26} ${y0 + 20}L${Rr - 4} ${y0 + 26}L${Rr + 6} ${y0 + 70}L${Rr - 30} ${y0 + 62}L${Rr - 56} ${y0 + 78}L${Rr - 84} ${y0 + 56}L240 ${y0 + 76}L200 ${y0 + 96}L160 ${y0 + 76}L${L + 84} ${y0 + 56}L${L + 56} ${y0 + 78}L${L + 30} ${y0 + 62}Z`,
        '#cdbfa6',
        OUT,
      ) +
      s(
        `M${L + 40} ${y0 + 30}l10 20M${L + 76} ${y0 + 20}l8 22M160 ${y0 + 26}l10 22M240 ${y0 + 26}l-8 22M${Rr - 70} ${y0 + 22}l-8 20M${Rr - 36} ${y0 + 32}l-8 18`,
        '#8d7d64',
        3,
      );
  return { torso: o, trunk };
}
