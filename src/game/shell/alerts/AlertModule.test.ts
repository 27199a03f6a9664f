/*
 * Opens the alert dialog through mpopupUtil in a shell world and checks what it shows and whom it
 * tells. The callbacks push words into the shared list heard, which is emptied before each test,
 * so one comparison covers which callbacks ran, how often and in what order. ask opens a dialog
 * and waits until it is up; tap presses a button and waits for the closing.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import type { AlertData } from '#src/game/shell/alerts/AlertLogic';
import type { AlertModule } from '#src/game/shell/alerts/AlertModule';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
let heard: string[];
beforeEach(async () => {
  world = await openShell();
  heard = [];
});
afterEach(() => world.close());

const say = (what: string) => () => void heard.push(what);
/**
 * Fields in data replace the defaults, so a test that passes its own yesFunc still hears 'no' and
 * 'closed' unless it overrides those too.
 */
const ask = async (data: Partial<AlertData>) => {
  mpopupUtil.alert({ msg: '走吗？', yesFunc: say('yes'), noFunc: say('no'), closeCallback: say('closed'), ...data });
  await world.run(0.4);
  return mmodule.getManager().getModule('AlertModule') as AlertModule;
};
/**
 * Returns how much had been heard at the moment of the tap, before the fade-out has run. A result
 * of 0 shows that the answer waited for the closing.
 */
const tap = async (button: string) => {
  world.tap(`AlertModule.${button}`);
  const atOnce = heard.length;
  await world.run(0.3);
  return atOnce;
};

// Each row lists just the values it is about, because toMatchObject ignores the others. For the
// day box, false means shown but unchecked, while an absent field hides it.
test.each<[string, Partial<AlertData>, object]>([
  [
    'only a message',
    {},
    {
      title: '【提示】',
      yes: '确定',
      no: '取消',
      align: 'left',
      both: true,
      goods: false,
      dayTip: false,
      checked: false,
    },
  ],
  ['empty texts are none', { title: '', yes: '', no: '' }, { title: '【提示】', yes: '确定', no: '取消' }],
  [
    'its own texts',
    { title: '离店', yes: '走', no: '不走', txtAlign: 'center' },
    { title: '离店', yes: '走', no: '不走', align: 'center' },
  ],
  ['nothing to choose', { justOne: true }, { both: false }],
  ['goods', { isItmeBool: true, itmeid: '3010001', itmeNum: 12 }, { goods: true, num: '12' }],
  ['a box that is not checked', { isCheckDayTip: false }, { dayTip: true, checked: false }],
  ['a box that is', { isCheckDayTip: true }, { dayTip: true, checked: true }],
])('%s', async (_, data, shows) => {
  const { guiComp: gui } = await ask(data);
  expect({
    title: gui.m_compTit.text,
    yes: gui.m_btnYes.title,
    no: gui.m_btnNo.title,
    align: gui.m_richCtx.align,
    both: gui.m_btnNo.onStage,
    goods: gui.m_Icon.onStage,
    num: gui.m_text.text,
    dayTip: gui.m_checkBox.onStage,
    checked: gui.m_checkBox.selected,
  }).toMatchObject(shows);
});

test.each([
  ['m_btnYes', 'yes'],
  ['m_btnNo', 'no'],
])('%s answers once the dialog has gone', async (button, answer) => {
  await ask({});
  expect(await tap(button)).toBe(0);
  expect(heard).toEqual([answer, 'closed']);
});

test('the first answer counts, however fast another follows', async () => {
  const { guiComp: gui } = await ask({});
  const places = [gui.m_btnNo, gui.m_btnYes].map(button => button.localToGlobal(button.width / 2, button.height / 2));
  for (const { x, y } of places) {
    // The engine counts y from the bottom and the interface from the top, hence the flip. Both
    // taps go in without any time passing between them, first no, then yes.
    engine.input.begin(0, x, engine.screen.size.height - y);
    engine.input.end(0);
  }
  await world.run(0.3);
  expect(heard).toEqual(['no', 'closed']);
});

test('a question in answer to a question opens, and the first one is forgotten where a second replaces it', async () => {
  // The follow-up question carries no closeCallback, and 'really' is never heard because the next
  // ask replaces that question before it is answered.
  await ask({ yesFunc: () => mpopupUtil.alert({ msg: '真的？', yesFunc: say('really') }) });
  await tap('m_btnYes');
  await world.run(0.3);
  expect((mmodule.getManager().getModule('AlertModule') as AlertModule).guiComp.m_richCtx.text).toBe('真的？');
  await ask({ msg: '别的', yesFunc: say('other'), closeCallback: null });
  await tap('m_btnYes');
  expect(heard).toEqual(['closed', 'other']);
});

test('an answer counts though another question opens while the first one fades out', async () => {
  await ask({});
  world.tap('AlertModule.m_btnYes');
  // Comes while the first dialog still fades out. Its show must deliver the pending answer first,
  // or the new data would take its place and 'yes' would be lost.
  await ask({ msg: '别的', yesFunc: say('other'), closeCallback: null });
  expect(heard).toEqual(['yes', 'closed']);
  await tap('m_btnYes');
  expect(heard).toEqual(['yes', 'closed', 'other']);
});

test('a link in the message calls its name, and a box tells its state without closing', async () => {
  const { guiComp: gui } = await ask({
    msg: '[url=onClickUser]协议[/url]',
    richClick: { onClickUser: say('link') },
    isCheckDayTip: false,
    checkCallBack: on => heard.push(`box ${on}`),
  });
  gui.m_richCtx.label.handlers.get('onClickUser')!('');
  await tap('m_checkBox');
  expect(heard).toEqual(['link', 'box true']);
  expect(mmodule.isModuleOpened('AlertModule')).toBe(true);
});

test('when all screens are swept away nobody is told of an answer that was not given', async () => {
  const screen = await ask({});
  // Leaves without a button, so no answer is set; closeCallback stays silent here as well.
  screen.hideImmediately();
  expect(heard).toEqual([]);
});
