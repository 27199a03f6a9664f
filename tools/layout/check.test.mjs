/*
 * Feeds small layouts to readLayouts and compares the problems it reports, word for word and with
 * their line. Each case holds a Main in the package Bag and, beside it, a Cell in the package
 * Shop, so names can be right in one package and unknown in the other. The helpers wrap a snippet
 * so that it starts on a known line, and the expected messages depend on that. The table covers
 * more than the rules of check.mjs: text widths, brackets in markup and unclosed tags are reported
 * through the same list.
 */
import { expect, test } from 'vitest';
import { readLayouts } from './testSheet.mjs';

/**
 * Its redState has the pages no and yes, which the case of an unknown page in a used component
 * relies on.
 */
const Cell = '<button w="100" h="100"><pages redState="no yes"/><text name="title"/></button>';
const row = inner => `<component w="400" h="200">\n<row>\n${inner}\n</row></component>`;
const box = inner => `<component w="400" h="200"><pages redState="no yes"/>\n${inner}\n</component>`;

// A null message means that nothing may be reported. In the case of the long text, seven
// characters of 20 px make 140 px; squeezing them into 60 gives 20 × 60 / 140, about 8.6, told as
// 8.
test.each([
  ['a habit from elsewhere', box('<button look="small" left="20">去</button>'), '2: <button> has no left; write x'],
  [
    "a field's prefix",
    box('<image name="m_btnBuy" look="row"/>'),
    '2: name="m_btnBuy": leave out m_, the field gets it by itself (a member really called m_btnBuy is written m_m_btnBuy)',
  ],
  [
    'a picture nobody drew',
    box('<image look="panel-papper"/>'),
    '2: no picture panel-papper; did you mean panel-paper?',
  ],
  [
    'a picture on another page',
    box('<image look="row"><when is="redState" look="rov"/></image>'),
    '2: no picture rov; did you mean row?',
  ],
  ['a recipe that cannot be followed', box('<image look="hero/nobody"/>'), null],
  ['a component of another package', box('<Cell/>'), '2: no component Cell in Bag; did you mean Shop.Cell?'],
  [
    'a list without rows of that name',
    box('<list item="Cells"/>'),
    '2: no component Cells in Bag; did you mean Shop.Cell?',
  ],
  ['an unknown page', box('<image look="dot" show="redState:on"/>'), '2: redState has the pages no, yes; not on'],
  [
    'an unknown page of a used component',
    box('<Shop.Cell pages="redState:on"/>'),
    '2: redState has the pages no, yes; not on',
  ],
  ['an unknown controller', box('<image look="dot" show="red"/>'), '2: no controller red; this component has redState'],
  [
    'a place in a row',
    row('<image look="dot" x="4"/>'),
    '3: x has no effect in a row; use its gap, or dx and dy for a nudge',
  ],
  [
    'three numbers for two',
    box('<image look="row" x="4" right="4" w="60"/>'),
    '2: x, right and w: two of them settle the third',
  ],
  [
    'a name twice',
    box('<text name="lblName">一</text>\n<text name="lblName">二</text>'),
    '3: lblName is already the <text> of line 2',
  ],
  [
    'a text too long',
    box('<text size="20" w="60">请输入您的密码</text>'),
    '2: "请输入您的密码" is 140 px wide and has 60; it would shrink to 8 px',
  ],
  [
    'angled markup',
    box('<rich>你<color=#336d45>好</color></rich>'),
    '2: markup in a text takes square brackets: [color=#336d45]…[/color]',
  ],
  ['a number with its unit', box('<image look="row" x="4px"/>'), '2: x="4px": pixels were expected, as a plain number'],
  [
    'a mask of another kind',
    box('<image look="row"/><image look="disc" mask="inverted"/>'),
    '2: mask="inverted": inside or outside was expected',
  ],
  ['an unknown colour', box('<text color="ink-850">字</text>'), '2: no colour ink-850; did you mean ink-800?'],
  ['an unknown element', box('<txet>字</txet>'), '2: no element <txet>; did you mean text?'],
  [
    'what pages cannot change',
    box('<text>字<when is="redState" visible="no"/></text>'),
    '2: <when> has no visible; write show on the element itself',
  ],
  ['a tag left open', box('<group>'), '3: </component> closes <group> of line 2'],
  [
    'a transition of nobody',
    box('<transition name="t"><track of="x" at="0 1" alpha="0 1"/></transition>'),
    '2: no member x',
  ],
  [
    'times without values',
    box('<image name="a" look="row"/><transition name="t"><track of="a" at="0 1 2" alpha="0 1"/></transition>'),
    '2: at has 3 times, alpha has 2 values',
  ],
  [
    'no size',
    '<component>\n<image look="row"/></component>',
    '1: a component says its size with w and h; a full screen is a <screen>',
  ],
])('names %s', async (_, xml, message) => {
  const { problems } = await readLayouts({ 'Bag/Main': xml, 'Shop/Cell': Cell });
  // The whole list is compared, so a second complaint about the same mistake fails the case too.
  expect(problems).toEqual(message ? [`Bag/ui/Main.xml:${message}`] : []);
});

test('a mistake that a template passes on is told with its user', async () => {
  const template = '<template look="">\n<image look="{look}"/></template>';
  const { problems } = await readLayouts({ 'Bag/my-cell': template, 'Bag/Main': box('<my-cell look="rov"/>') });
  expect(problems).toEqual(['Bag/ui/my-cell.xml:2: no picture rov; did you mean row? (used in Bag/ui/Main.xml:2)']);
});
