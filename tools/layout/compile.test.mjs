/*
 * Compiles small layouts and compares the data that results: places, ties to the parent, changes
 * by page, fonts, members and components made on the way. Most cases use children, which returns
 * the child list of a single component, while those that involve several components call
 * readLayouts and look into made by package. The expected numbers follow from the 400 by 200 box
 * and the sizes of the pictures, such as 28 px for dot and 48 px for check. Indices in group,
 * ties, mask and fill refer to positions in the child list, so the order of elements in a snippet
 * matters.
 */
import { expect, test } from 'vitest';
import { compileOne, readLayouts } from './testSheet.mjs';

/**
 * The second argument adds further components that the snippet may refer to.
 */
const children = async (xml, more) => (await compileOne(xml, more)).data.children;
const boxes = list => list.map(c => [c.x, c.y, c.w, c.h]);
const box = inner => `<component w="400" h="200">${inner}</component>`;

// A centred dot stands at (400 - 28) / 2 = 186 and (200 - 28) / 2 = 86. With right="10" it is at
// 400 - 10 - 28 = 362, and cx="50" puts its edge at 50 - 14 = 36. The margin "12 16" means 12
// above and below and 16 at the sides, which leaves 368 by 176.
test.each([
  ['nothing said: centred, in its own size', '<image look="dot"/>', [186, 86, 28, 28]],
  ['a picture that stretches fills its parent', '<image look="row"/>', [0, 0, 400, 200]],
  ['and is as wide as that where only its height is settled', '<image look="row" y="20" h="60"/>', [0, 20, 400, 60]],
  ['distances to the edges', '<image look="dot" right="10" bottom="4"/>', [362, 168, 28, 28]],
  ['opposite edges stretch', '<image look="row" x="10" right="20" y="5" bottom="5"/>', [10, 5, 370, 190]],
  ['the place of the middle, and a nudge', '<image look="dot" cx="50" dy="3"/>', [36, 89, 28, 28]],
  ['one side given, the other follows', '<image look="dot" w="14"/>', [193, 93, 14, 14]],
  ['a margin', '<image look="row" margin="12 16"/>', [16, 12, 368, 176]],
])('places: %s', async (_, xml, place) => {
  expect(boxes(await children(box(xml)))).toEqual([place]);
});

test('rows, columns and grids are laid out once, from either side', async () => {
  const two = '<image look="dot"/><image look="check"/>';
  // The second picture starts at 10 + 28 + 4 = 42, and each is centred in the height by itself, so
  // their y differ.
  expect(boxes(await children(box(`<row x="10" gap="4">${two}</row>`)))).toEqual([
    [10, 86, 28, 28],
    [42, 76, 48, 48],
  ]);
  // From the right the first picture stands last, at 10 + 48 + 4 = 62, yet remains first in the
  // list.
  expect(boxes(await children(box(`<row x="10" gap="4" from="right">${two}</row>`)))).toEqual([
    [62, 86, 28, 28],
    [10, 76, 48, 48],
  ]);
  // The first dot is cut off the result. The second is at 28 + 2 = 30, and the third begins a new
  // line at 28 + 3 = 31.
  expect(
    boxes(await children(box('<grid columns="2" gap="2 3" x="0" y="0"><image look="dot" times="3"/></grid>'))).slice(1),
  ).toEqual([
    [30, 0, 28, 28],
    [0, 31, 28, 28],
  ]);
});

test('what hangs on an edge follows it when the parent grows', async () => {
  const list = await children(
    box(
      '<image look="dot" x="0" y="0"/><image look="dot" right="0"/><image look="row"/><group x="0" right="0"><image look="dot" right="0" bottom="0"/></group>',
    ),
  );
  // The dot at the upper left needs no tie. The second is centred in the height because nothing
  // was said about it. The last lies in a group without a name, which leaves no child of its own,
  // so its target is -1, the component.
  expect(list.map(c => c.ties)).toEqual([
    undefined,
    [[-1, 'right-right', 'middle-middle']],
    [[-1, 'width', 'height']],
    [[-1, 'right-right', 'bottom-bottom']],
  ]);
});

test('on a screen, what lies in bottomNode keeps to the lower edge', async () => {
  const list = await children('<screen><group name="bottomNode"><image look="dot" x="0" y="1200"/></group></screen>');
  // The group comes after its dot and is tied to the screen; the dot has no tie, since it keeps
  // its distance from the group's upper left.
  expect(list.map(c => [c.kind, c.y, c.ties])).toEqual([
    ['image', 1200, undefined],
    ['group', 0, [[-1, 'width', 'bottom-bottom']]],
  ]);
});

test('a group with a name stands after its members and does to them what is done to it', async () => {
  const list = await children(
    box(
      '<pages s="no yes"/><group name="g" show="s" alpha="0.5"><image look="dot"/></group><group show="s" alpha="0.5"><image look="dot"/></group>',
    ),
  );
  // The named group keeps show and alpha for itself, and its member merely points to index 1.
  // Without a name both pass to the member. In [0, 2], 0 is the controller and 2 the bit of its
  // second page.
  expect(list.map(c => [c.kind, c.group, c.show, c.alpha])).toEqual([
    ['image', 1, undefined, undefined],
    ['group', undefined, [[0, 2]], 0.5],
    ['image', undefined, [[0, 2]], 0.5],
  ]);
});

test('pages change only what they are told to, and what lies on a picture follows without a word', async () => {
  const [panel, on] = await children(
    box(
      '<pages s="a b c"/><image look="row" x="0" y="0" w="100" h="100"><when is="s:b,c" x="40" look="row-ink"/><image look="dot" x="10"/><text right="0">字</text></image>',
    ),
  );
  // The pages b and c have the bits 2 and 4, hence 6. The picture is still named by its look, as
  // its package is not settled at this stage.
  expect(panel.when).toEqual([{ if: [[0, 6]], set: { x: 40, src: 'look:row-ink' } }]);
  // The dot moves by 40 together with its panel, and that share is taken off, so no change of its
  // own remains.
  expect([on.group, on.when]).toEqual([0, undefined]);
});

test('a text takes face, size and colour from what it lies on, on each page', async () => {
  const list = await children(
    box(
      '<pages s="no yes"/><image look="title-plate" w="300"><text>行囊</text></image><image look="row" y="0" h="60"><when is="s" look="row-ink"/><text>字</text></image>',
    ),
  );
  // No size or colour is written on this text; the plate beneath it supplies both, along with the
  // brush face.
  expect(list[1]).toMatchObject({ size: 38, color: '#f3e2b3', font: { face: 'brush', align: 'center', fit: 'one' } });
  // The text has no when of its own. Its colour changes because the picture under it turns to
  // row-ink on the second page.
  expect(list[3]).toMatchObject({ size: 26, color: '#1f1a15', when: [{ if: [[0, 2]], set: { color: '#f4ead2' } }] });
});

test('names are cut, and counts grow, before they are too small to read', async () => {
  const list = await children(
    box(
      '<text name="lblName" w="60">字</text><text name="lblLv" w="60">字</text><text cut="yes" w="60">字</text><text look="count" w="60">7</text>',
    ),
  );
  // lblName is cut because of its name and the third text because it says so; lblLv is neither. A
  // count has a least size instead of a cut.
  expect(list.map(({ font }) => [font.cut, font.least])).toEqual([
    [20, undefined],
    [undefined, undefined],
    [20, undefined],
    [undefined, 20],
  ]);
});

test('scaled, turned and mirrored things stay where they were put', async () => {
  const [small, turned, flipped] = await children(
    box(
      '<image look="check" x="10" y="20" scale="0.5"/><image look="check" x="0" y="0" rotation="30"/><image look="check" x="0" y="0" flip="x"/>',
    ),
  );
  // The picture covers 24 px, while its data keeps the full 48 beside the scale.
  expect(small).toMatchObject({ x: 10, y: 20, w: 48, h: 48, scale: 0.5 });
  expect(turned).toMatchObject({ x: 0, y: 0, rotation: 30, pivot: [0.5, 0.5] });
  // The mirrored axis has a negative scale, and the pivot in the middle keeps the picture on its
  // place.
  expect(flipped).toMatchObject({ x: 0, scale: [-1, 1], pivot: [0.5, 0.5] });
});

test('members: controllers, children, transitions, each name once', async () => {
  const { members, data } = await compileOne(
    box(`<pages lock="no yes"/>
    <image name="lock" look="lock"/><image name="star1..2" look="star-red"/><text name="m_m_card">字</text><image look="dot"/>
    <transition name="pop" play="shown"><track of="lock" at="0 1" scale="1 2" ease="sine" label="grow"/></transition>`),
  );
  // The controller takes lock first, so the image becomes lock_2. The range star1..2 gives two
  // members, m_m_card loses one m_, and the dot without a name is not listed.
  expect(members.map(m => m.field)).toEqual(['lock', 'lock_2', 'star1', 'star2', 'm_card', 'pop']);
  // The name in data stays lock even though the field differs. The pivot is in the middle because
  // the transition scales this image.
  expect(data.children[0]).toMatchObject({ name: 'lock', field: 'lock_2', pivot: [0.5, 0.5] });
  // The track points to its target by child index, and each key pairs a time with a value.
  // play="shown" appears as auto.
  expect(data.transitions).toEqual([
    {
      name: 'pop',
      auto: 1,
      tracks: [
        {
          of: 0,
          prop: 'scale',
          keys: [
            [0, 1],
            [1, 2],
          ],
          ease: 'sine',
          label: 'grow',
        },
      ],
    },
  ]);
});

test('a button with a title is the shared one in its look', async () => {
  const { sheet, made } = await readLayouts({
    'Bag/Main': box(
      '<pages tabs="a b"/><button name="buy" look="danger" pages="redState:yes" sets="tabs:b">解散</button>',
    ),
  });
  const [button] = made.Bag[0].data.children;
  // The shared button is made in the package Loading, not in Bag, and is found by the address that
  // the child refers to.
  const shared = made.Loading.find(c => `ui://${sheet.packages.Loading.id}${c.component.id}` === button.src);
  // pages gives the button's own starting page, whereas sets speaks of this component: controller
  // 0, page 1.
  expect(button).toMatchObject({
    kind: 'component',
    w: 220,
    h: 84,
    title: '解散',
    pages: { redState: 'yes' },
    sets: [0, 1],
  });
  expect(shared.component.like).toBe('Loading.CompBtn');
  expect(shared.data.children[0].src).toBe('look:btn-danger');
  // The member is typed through like, so the shared copy in this look still leads to the class of
  // CompBtn.
  expect(made.Bag[0].members).toMatchObject([
    { field: 'tabs' },
    { field: 'buy', component: { like: 'Loading.CompBtn' } },
  ]);
});

test('a component written in place has pages and members of its own', async () => {
  const { made } = await readLayouts({
    'Bag/Main': box(
      '<pages s="no yes"/><button name="btnAge" w="90" h="80" show="s"><pages s="x y"/><text name="lbl" show="s:y">16+</text></button>',
    ),
  });
  // The outer component comes first in the list, followed by the one written inside it.
  const [outer, inner] = made.Bag;
  // This show refers to the outer s, whose second page has the bit 2; the s inside the button is
  // another controller.
  expect(outer.data.children).toMatchObject([{ kind: 'component', w: 90, show: [[0, 2]] }]);
  // A button also gets a controller for its pressed state, which stands before those it declares,
  // so s has index 1 here.
  expect(inner.data).toMatchObject({
    kind: 'button',
    w: 90,
    h: 80,
    pages: [
      ['button', 'up', 'down'],
      ['s', 'x', 'y'],
    ],
  });
  expect(inner.members.map(m => m.field)).toEqual(['s', 'lbl']);
});

test('lists, fields, masks and bars', async () => {
  const Cell = { 'Bag/Cell': '<component w="10" h="10"/>' };
  const [list, input, mask] = await children(
    box(
      '<list name="l" item="Cell" columns="5" gap="14 17" pad="8" select="one"><Cell name="first"/></list><image look="input" y="0"><input name="i" max="7" password="yes">密码</input></image>',
    ),
    Cell,
  );
  // The single pad of 8 reaches all four sides. The fixed row gives just its name, since its
  // component is the list's usual one.
  expect(list.list).toMatchObject({
    columns: 5,
    gap: [14, 17],
    pad: [8, 8, 8, 8],
    select: 'one',
    rows: [{ name: 'first' }],
  });
  expect(input.src).toBe('look:input');
  // The third child is the input, despite the variable's name. It lies 22 px inside its picture on
  // both sides: 400 - 22 - 22 = 356.
  expect(mask).toMatchObject({ kind: 'input', x: 22, w: 356, input: { prompt: '密码', max: 7, password: 1 } });
  expect((await compileOne(box('<image look="row"/><image look="disc" mask="outside"/>'))).data).toMatchObject({
    mask: 1,
    inverted: 1,
  });
  // The picture named bar is the second child, so fill is 1; value and max fall back to 100.
  expect(
    (await compileOne('<progress w="200" h="20"><image look="bar"/><image name="bar" look="bar-gold"/></progress>'))
      .data.bar,
  ).toEqual({ value: 100, max: 100, fill: 1 });
});

test('a text knows what it lies on where it shows, not what the first page shows', async () => {
  const list = await children(
    box(
      '<pages s="yes no"/><image look="row" show="s"/><image look="row-ink" show="!s"/><text show="s">纸</text><text show="!s">墨</text>',
    ),
  );
  // Both pictures cover the box, so each text must take its colour from the one whose show agrees
  // with its own: dark on row, light on row-ink.
  expect(list.slice(2).map(c => c.color)).toEqual(['#1f1a15', '#f4ead2']);
});
