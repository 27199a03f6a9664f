/*
 * Checks how markup turns into styled runs: each row gives a markup string and the runs expected
 * from it, as pairs of text and style. The rows cover nesting, stray closing tags, default values,
 * numbers that cannot be read and an image that is refused. The last test sends escaped text
 * through the parser and expects the original back.
 */
import { expect, test } from 'vitest';
import { HtmlTextParser } from '#src/engine';

/**
 * One parser can serve all rows because `parse` starts a new list of runs on each call.
 */
const parser = new HtmlTextParser();

// The outline rows show that a width is converted, not copied: 2 gives a thickness of 0.2, but 9
// gives only 0.4.
test.each([
  [
    '<color=#ff0000>红</c>白',
    [
      ['红', { color: '#ff0000' }],
      ['白', {}],
    ],
  ],
  ['<color=ff0000>红</color>', [['红', { color: '#ff0000' }]]],
  ['<color=#FFFFFF >白</color>', [['白', { color: '#FFFFFF' }]]],
  ['<color=>红</color>', [['红', {}]]],
  [
    '[color=#336d45]绿[/color]白',
    [
      ['绿', { color: '#336d45' }],
      ['白', {}],
    ],
  ],
  [
    '<color=#1><color=#2>内</color>外</color>',
    [
      ['内', { color: '#2' }],
      ['外', { color: '#1' }],
    ],
  ],
  [
    '<outline width=2 color=#000000><color=#88fb9f>奖</color></outline>',
    [['奖', { outline: { color: '#000000', thickness: 0.2 }, color: '#88fb9f' }]],
  ],
  ['<outline width=9>粗</outline>', [['粗', { outline: { color: '#ffffff', thickness: 0.4 } }]]],
  [
    '<size=30>大</size><size=x>乱</size>',
    [
      ['大', { size: 30 }],
      ['乱', { size: NaN }],
    ],
  ],
  [
    '<u=3>线</u><u>线</u>',
    [
      ['线', { underline: true, offset: 3 }],
      ['线', { underline: true, offset: 0 }],
    ],
  ],
  [
    '上<br />下',
    [
      ['上', {}],
      ['', { isNewLine: true }],
      ['下', {}],
    ],
  ],
  [
    '<color=#b06413 click="onClickUser" param="7">链</color>',
    [['链', { color: '#b06413', event: { click: 'onClickUser', param: '7' } }]],
  ],
  ['[url=onClickUser][u]链[/u][/url]', [['链', { event: { click: 'onClickUser' }, underline: true, offset: 0 }]]],
  [
    "<img src='ui://Chat/07' width=20 height=20/>",
    [['', { isImage: true, src: 'ui://Chat/07', imageWidth: 20, imageHeight: 20 }]],
  ],
  ['<img src=07 width=20 height=20/>', []],
  [
    '<cg lt=#ff0000>彩</cg>',
    [['彩', { colorGradient: { lb: '#ffffff', rb: '#ffffff', lt: '#ff0000', rt: '#ffffff' } }]],
  ],
  [
    '<glow outer=0.3 click=go>光</glow>',
    [['光', { glow: { color: '#000000', offset: 0.5, inner: 0.01, outer: 0.3, power: 1 }, event: { click: 'go' } }]],
  ],
  ['1 < 2 [张三] 3 > 2</color>', [['1 < 2 [张三] 3 > 2', {}]]],
])('%s', (markup, runs) => {
  expect(parser.parse(markup).map(run => [run.text, run.style])).toEqual(runs);
});

test('what players write shows as it stands', () => {
  // The ready-made `&lt;` is the hard part: escaping makes it `&amp;lt;`, and unescaping has to
  // stop at `&lt;` instead of going on to a bare bracket.
  const text = '<size=200>[color=#ff0000]& &lt;';
  expect(parser.parse(`<color=#1>${HtmlTextParser.escape(text)}</color>`)).toEqual([{ text, style: { color: '#1' } }]);
});
