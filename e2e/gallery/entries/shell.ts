/*
 * Lists gallery entries for the game's common shell: alerts, activity tips, help texts, toasts,
 * the marquee and loading screens. Most entries hand fixed texts to a module as data, while
 * toasts, marquee and loading go through the game's own helpers in play. One board instead builds
 * loose parts by hand on the UI root, where no module sets them up. The constants on top are
 * shared between entries, so a changed text alters several pictures.
 */
import { mlang, mstring } from '#src/framework';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { MarqueeLogic } from '#src/game/shell/toasts/MarqueeLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import type { CompBtnRedItemExt } from '#src/game/widgets/components/CompBtnRedItemExt';
import type { CompLockBtnExt } from '#src/game/widgets/components/CompLockBtnExt';
import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';
import type { LoadingMainGui } from '#src/gen/gui/Loading';
import { type UiObject, UiPackage, UiRoot } from '#src/uikit';
import { board, HOUR, picture } from '../GalleryEntry';

/**
 * Spread flat beside msg in the alert's data. The amount is a finished string with sign and unit,
 * not a number to be formatted.
 */
const goods = { isItmeBool: true, itmeid: '3010001', itmeNum: '+12.6万' };
const away = '少侠，您离线的这段时间里，积攒了大量资源，请前往收取。';
/**
 * The long help entry repeats these three lines four times, giving twelve lines whose numbering
 * starts again after each third.
 */
const rules = [
  '1、每日卯时，客栈会为你备好新的活计。',
  '2、侠客的品阶越高，能接的活计越多。同一位侠客一次只能接一件。',
  '3、活计做完后，记得回来领赏。过了时辰，赏钱就归掌柜了。',
];

/** What screens have for nothing, over the scene that lies under most of them. */
function shellParts(): void {
  const { inst: root } = UiRoot;
  // Without a place the part is stretched to the root's full size, which also happens to the chat
  // and red packet buttons below. The type argument is the caller's promise, as the cast checks
  // nothing, and a url that creates nothing throws in Object.assign.
  const part = <T extends UiObject>(
    url: string,
    place: Partial<UiObject> = { width: root.width, height: root.height },
  ) => root.addChild(Object.assign(UiPackage.create(url)!, place)) as unknown as T;
  // Added first so that the other parts come after it on the root. Hiding its bottom, centre and
  // age button leaves it as a mere backdrop.
  const ground = part<LoadingMainGui>('ui://Loading/LoadingMain');
  ground.m_bottomNode.visible = ground.m_centerNode.visible = ground.m_btnAge.visible = false;
  const top = part<CompTopExt>('ui://Common/CompTop');
  top.addLogicEvt();
  top.updateData();
  part('ui://Loading/CompBottomWithBack');
  ChatUtils.setChannelBtnNum(part<CompBtnChatItemExt>('ui://Common/CompBtnChatItem').m_btn, 128);
  const red = part<CompBtnRedItemExt>('ui://Common/CompBtnRedItem').m_btn;
  red.visible = true;
  red.m_lblCount.text = '3';
  // Draws the same button open at x 60 and locked at x 200, both with the red mark, so the two
  // states can be compared.
  [true, false].forEach((open, i) => {
    const button = part<CompLockBtnExt>('ui://Common/CompLockBtn', { x: 60 + 140 * i, y: 300 });
    button.title = '行囊';
    button.setUnlock(open);
    button.setRed(true);
  });
  const button = part<CompBtnExt>('ui://Loading/CompBtn', { x: 380, y: 320 });
  button.title = '领取';
  button.setUnlock(true);
  button.setRed(true);
}

/**
 * Eight gains over only two ids, 3010001 and 3010002 in turn, so each id comes four times with
 * different amounts.
 */
const gains = [1, 12, 300, 5, 64, 7, 8, 9].map((itemNum, i) => ({ itemId: 3010001 + (i % 2), itemNum }));
/**
 * Reads the language text at call time, which is why the entries wrap it in a data function.
 */
const invitation = (event: string) => ({ msg: mstring.replaceString(mlang.text('ACTIVITY').OPEN_GO, event) });
const news = '恭喜[color=#ece39d]唐小满[/color]在抽签时得到了珍品[color=#ff7b7b]还魂丹[/color]，真是可喜可贺！';

/**
 * The two timed tips start 20 before their hour and then run 20, so the clock crosses the mark
 * while the game is running. For the first, 8.5 hours less 20 plus 20 lands on 8.5 hours exactly.
 */
export const entries = [
  board('shell parts', shellParts),
  picture('AlertModule', { data: { msg: away, ...goods, isCheckDayTip: true } }),
  picture('AlertModule short', { data: { msg: '大侠确定离开？', txtAlign: 'center' } }),
  picture('AlertModule one', {
    data: { msg: '连接已断开，请重新进入江湖。', justOne: true, yes: '知道了' },
    tall: true,
  }),
  picture('AlertModule long', { data: { msg: away.repeat(3), isCheckDayTip: false }, tall: true }),
  picture('WorldBossActLimitTip', { later: 8.5 * HOUR - 20, play: game => game.run(20) }),
  picture('AuctionActLimitTip', { later: 9 * HOUR - 20, play: game => game.run(20) }),
  picture('JuntoDinnerActLimitTip', { data: () => invitation('帮派会饮') }),
  picture('PeakActLimitTip', { data: () => invitation('巅峰会') }),
  picture('TravelHangUpRwTip', { data: { msg: away } }),
  picture('TipEmptyCloseModule', { play: () => mpopupUtil.showText(mlang.text('AGE_TIPS')) }),
  picture('CommonTipsModule', { data: { text: '此物来历不明，掌柜说先收着，日后或有大用。' } }),
  picture('CompHelperModule', { data: { contentArr: rules } }),
  picture('CompHelperModule long', {
    data: { contentArr: [...rules, ...rules, ...rules, ...rules], title: '活计须知' },
    tall: true,
  }),
  picture('CommonHelperModule', { data: { content: rules } }),
  picture('ToastModule', {
    play: () => mpopupUtil.toast('银两不足，去[color=#ece39d]客栈[/color]看看有什么活计吧'),
    wait: 0.5,
  }),
  picture('PropToasttModule', { play: () => mpopupUtil.propToast({ itemData: gains }), wait: 1.5 }),
  picture('MarqueeModule', { play: () => MarqueeLogic.instance.addData({ content: news }), wait: 2.8 }),
  picture('LoadingMainModule', {
    posed: true,
    play: () => muiUtil.showLoading({ curValue: 64, maxValue: 100, showProText: false, desc: '资源加载中...64/100' }),
  }),
  picture('LoadingMainModule tall', {
    posed: true,
    // Leaves out showProText and desc, unlike the entry above, so this picture shows what
    // showLoading does by default.
    play: () => muiUtil.showLoading({ curValue: 64, maxValue: 100 }),
    tall: true,
  }),
  picture('PermissionModule', { as: 'visitor' }),
  picture('TransitionAniModule', { play: () => muiUtil.showTransitionWillModule(), wait: 0.3 }),
];
