/*
 * Checks how objects move and stretch when what they are related to changes. A new stage with a
 * 100 by 100 parent is built for each test, `put` places objects in it, and `place` reads back the
 * result. Relations are applied inside the setter of the target, so the tests read positions
 * straight after a change, without advancing the stage.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Relation, UiComponent, UiGroup, UiObject, uiSlots } from '#src/uikit';
import { Stage } from '#test/stage';

let stage: Stage;
let parent: UiComponent;

beforeEach(() => {
  stage = new Stage();
  parent = stage.root.addChild(new UiComponent());
  parent.setSize(100, 100);
});
afterEach(() => {
  stage.close();
  // The slots are shared by the tests, so an inset left here would shorten followers in later
  // ones.
  uiSlots.topInset = () => 0;
});

/**
 * The object joins the parent before it gets relations, because `add` decides at that moment
 * whether the target's own movement counts.
 */
function put<T extends UiObject>(object: T, x: number, y: number, w: number, h: number): T {
  object.setXY(x, y);
  object.setSize(w, h);
  return parent.addChild(object);
}
const place = (o: UiObject) => [o.x, o.y, o.width, o.height];

// Relations of one object apply in order to the same box. For 'center-center' with 'width', the
// left edge goes from 10 to 60, then the width grows by 100 around the held centre, which brings
// the edge back to 10.
test.each<[Relation[], number[]]>([
  [
    ['left-left', 'top-top'],
    [10, 10, 20, 20],
  ],
  [
    ['right-right', 'bottom-bottom'],
    [110, 60, 20, 20],
  ],
  [
    ['center-center', 'middle-middle'],
    [60, 35, 20, 20],
  ],
  [
    ['width', 'height'],
    [10, 10, 120, 70],
  ],
  [
    ['leftExt-right', 'topExt-bottom'],
    [110, 60, -80, -30],
  ],
  [
    ['rightExt-right', 'bottomExt-bottom'],
    [10, 10, 120, 70],
  ],
  [
    ['right-right', 'width'],
    [10, 10, 120, 20],
  ],
  [
    ['center-center', 'width'],
    [10, 10, 120, 20],
  ],
])('a parent that grows by 100 and 50: %s', (relations, expected) => {
  const child = put(new UiObject(), 10, 10, 20, 20);
  child.addRelation(parent, ...relations);
  // A child's position is relative to its parent, so this move must add nothing to the expected
  // places.
  parent.setXY(500, 500);
  parent.setSize(200, 150);
  expect(place(child)).toEqual(expected);
});

test('follows a neighbour that moves and grows, until told otherwise', () => {
  const target = put(new UiObject(), 0, 0, 50, 10);
  const tag = put(new UiObject(), 55, 0, 10, 10);
  tag.addRelation(target, 'left-right');
  target.width = 80;
  target.x = 5;
  // The right edge moves by 30 through growth and by 5 through the shift: 55 + 30 + 5 = 90.
  expect(tag.x).toBe(90);
  tag.removeRelation(target);
  target.x = 0;
  expect(tag.x).toBe(90);
});

test('an edge that holds on to something stays while the object grows by itself', () => {
  const text = put(new UiObject(), 70, 0, 20, 10);
  text.addRelation(parent, 'right-right');
  text.width = 50;
  // The right edge stays at 90, so 30 more in width moves x from 70 to 40.
  expect(text.x).toBe(40);
  const middle = put(new UiObject(), 50, 0, 20, 10);
  middle.setPivot(0.5, 0, true);
  middle.addRelation(parent, 'center-center');
  middle.width = 40;
  expect(middle.x).toBe(50);
});

test('nothing creeps through rounding, and a circle comes to rest', () => {
  const child = put(new UiObject(), 0, 0, 33.4, 10);
  child.addRelation(parent, 'width');
  for (let i = 0; i < 200; i++) parent.width = i % 2 ? 100 : 100.3;
  expect([child.width, parent.width]).toEqual([34, 100]);
  child.width = 40;
  parent.addRelation(child, 'rightExt-right');
  child.width = 50;
  expect([child.width, parent.width]).toEqual([50, 110]);
  // The parent noted the child's last size and the child the parent's 110, even while busy, so the
  // child grows by 10 and not by 20.
  parent.width = 120;
  expect([child.width, parent.width]).toEqual([60, 120]);
});

test.each([
  { height: 0, expected: 170 },
  { height: 1, expected: 201 },
])(
  'a bottom edge follows a top edge: an object of height $height leaves out what covers the screen',
  ({ height, expected }) => {
    uiSlots.topInset = () => 30;
    const target = put(new UiObject(), 0, 0, 10, 10);
    const follower = put(new UiObject(), 0, 0, 10, height);
    follower.addRelation(target, 'bottomExt-top');
    target.y = 200;
    expect([follower.y, follower.height]).toEqual([0, expected]);
  },
);

test('what lies on a group or picture is moved, hidden, faded and grayed with it, and stretched only by relations', () => {
  const group = put(new UiGroup(), 10, 10, 50, 50);
  const inner = put(new UiGroup(), 10, 10, 20, 20);
  const member = put(new UiObject(), 30, 10, 10, 10);
  group.carry(inner);
  inner.carry(member);
  member.addRelation(inner, 'right-right');
  member.alpha = 0.5;
  group.setXY(20, 15);
  inner.width = 30;
  // Carrying moves the member by 10 and 5 to (40, 15), and the growth of `inner` adds 10. The
  // relation ignores the movement of `inner`, or x would be 60.
  expect(place(member)).toEqual([50, 15, 10, 10]);
  group.alpha = 0.5;
  group.grayed = true;
  expect([member.node.opacity, member.node.grayed, member.alpha, member.grayed]).toEqual([0.25, true, 0.5, false]);
  group.visible = false;
  inner.visible = true;
  expect([member.onStage, member.visible]).toEqual([false, true]);
  // Leaving the parent also ends the membership in the group, so its hiding and fading no longer
  // apply.
  parent.removeChild(member);
  parent.addChild(member);
  expect([member.onStage, member.node.opacity, member.group]).toEqual([true, 0.5, null]);
});

test('a target that is gone is followed no more', () => {
  const target = put(new UiObject(), 0, 0, 50, 10);
  const tag = put(new UiObject(), 55, 0, 10, 10);
  tag.addRelation(target, 'left-right');
  target.dispose();
  expect(target.followers).toEqual([]);
  tag.addRelation(parent, 'left-right');
  tag.dispose();
  expect(parent.followers).toEqual([]);
});
