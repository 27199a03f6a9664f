/*
 * Checks how focus moves between inputs on a stage, and how typed text is cut to the maximum
 * length.
 */
import { expect, test } from 'vitest';
import { UiComponent, UiInput, UiRoot } from '#src/uikit';
import { World } from '#test/world';

test('the focus goes round the inputs in reading order, past those that cannot be tapped', () => {
  const world = new World();
  const add = (name: string, y: number) => {
    const input = UiRoot.inst.addChild(new UiInput());
    input.setupChild({ kind: 'input', x: 100, y, w: 400, h: 60 });
    input.name = name;
    return input;
  };
  // Added before the opaque panel, so the panel lies over it and a tap at its middle does not
  // reach it.
  const covered = add('covered', 150);
  const panel = UiRoot.inst.addChild(new UiComponent());
  panel.setSize(750, 1334);
  panel.opaque = true;
  const inputs = [
    add('third', 700),
    add('first', 100),
    add('hidden', 200),
    add('disabled', 300),
    add('second', 400),
    covered,
  ];
  inputs[2]!.visible = false;
  inputs[3]!.enabled = false;
  inputs[1]!.focus();
  // Three steps forward from "first" pass the end and wrap round; the step back from "first" wraps
  // to "third".
  const visited = [false, false, false, true].map(backwards => {
    inputs.find(input => input.focused)!.focusNext(backwards);
    return inputs
      .filter(input => input.focused)
      .map(input => input.name)
      .join();
  });
  world.close();
  expect(visited).toEqual(['second', 'third', 'first', 'third']);
});

// Room is counted in UTF-16 units: two plain letters and one emoji make 1 + 1 + 2 = 4, so a second
// emoji is dropped whole.
test.each([
  ['檐下听雨人', '檐下听雨'],
  ['阿盏😀😀', '阿盏😀'],
  ['阿盏x😀', '阿盏x'],
  ['阿👨‍👩‍👧', '阿'],
])('with room for 4, %s becomes %s: no letter is cut in half', (typed, kept) => {
  const input = new UiInput();
  input.maxLength = 4;
  input.edit(typed);
  expect(input.text).toBe(kept);
});
