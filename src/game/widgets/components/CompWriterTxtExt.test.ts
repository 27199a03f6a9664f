/*
 * Checks the typewriter label by recording what it hands to its rich label while the bench moves
 * time forward. The cases cover order, colour and pace, the ways to cut the typing short, and an
 * empty text.
 */
import { expect, test, vi } from 'vitest';
import type { CompWriterTxtExt } from '#src/game/widgets/components/CompWriterTxtExt';
import { widgetBench } from '#test/widgetBench';

const bench = widgetBench();
const TEXT = '钟<color=#a83523>响</color>了';
const begin = (text = TEXT, interval?: number) => {
  const label = bench.make<CompWriterTxtExt>('CompWriterTxt');
  const seen: string[][] = [];
  // The mock draws nothing; it notes each run as its text plus its colour, such as '响#a83523'.
  const show = vi
    .spyOn(label.m_richLabel.label, 'updateRichByHtmlArray')
    .mockImplementation(runs => void seen.push(runs.map(run => run.text + (run.style.color ?? ''))));
  const over = vi.fn();
  label.startAni(text, over, interval);
  return { label, seen, over, show };
};

test('letter by letter, each in its colour, at its pace', async () => {
  const { seen, over } = begin(TEXT, 0.1);
  // Three letters at 0.1 seconds each need about 0.3: after 0.25 the end must not have come, after
  // 0.75 it must.
  await bench.world.run(0.25);
  expect(over).not.toHaveBeenCalled();
  await bench.world.run(0.5);
  expect([seen, over.mock.calls.length]).toEqual([[['钟'], ['钟', '响#a83523'], ['钟', '响#a83523', '了']], 1]);
});

test.each([
  ['shown whole', (label: CompWriterTxtExt) => label.showAllText(), TEXT],
  ['hidden', (label: CompWriterTxtExt) => void (label.visible = false), TEXT],
  ['stopped', (label: CompWriterTxtExt) => label.stopAniTimer(), ''],
  ['stopped, then hidden', (label: CompWriterTxtExt) => (label.stopAniTimer(), void (label.visible = false)), TEXT],
])('%s while it writes, it says no more', async (_name, cut, text) => {
  const { label, over } = begin();
  await bench.world.run(0.2);
  cut(label);
  // A further second gives a timer that was left running the time to call `over`, which must stay
  // at 0 calls.
  await bench.world.run(1);
  expect([label.m_richLabel.text, over.mock.calls.length]).toEqual([text, 0]);
});

test('nothing to write is written at once', () => expect(begin('').over).toHaveBeenCalledOnce());
