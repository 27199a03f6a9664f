/*
 * Shows three text inputs, a centred one of at most six characters, a password and a user name,
 * and records what the first one reports. The page's `window` gets the inputs and both records.
 */
import { startBrowser } from '#src/engine/startBrowser';
import { UI_EVENT, type UiEvent, UiInput, UiRoot } from '#src/uikit';

const typed: string[] = [];
/**
 * The data of each focus-out event of the first input, in order.
 */
const backedOut: unknown[] = [];
let input: UiInput | null = null;
let second: UiInput | null = null;
let account: UiInput | null = null;

await startBrowser(document.querySelector('canvas')!, () => {
  input = UiRoot.inst.addChild(new UiInput());
  input.setupChild({
    kind: 'input',
    x: 100,
    y: 200,
    w: 400,
    h: 60,
    size: 40,
    font: { align: 'center' },
    input: { max: 6, prompt: 'name' },
  });
  input.on(UI_EVENT.TEXT_CHANGED, () => typed.push(input!.text));
  input.on(UI_EVENT.FOCUS_OUT, ({ data }: UiEvent) => backedOut.push(data));
  second = UiRoot.inst.addChild(new UiInput());
  second.setupChild({ kind: 'input', x: 100, y: 300, w: 400, h: 60, input: { password: 1 } });
  account = UiRoot.inst.addChild(new UiInput());
  account.setupChild({ kind: 'input', x: 100, y: 500, w: 400, h: 60 });
  account.autofill = 'username';
});
// Copies the variables' present values, so it must come after the start has filled them.
Object.assign(window, { input, second, account, typed, backedOut });
