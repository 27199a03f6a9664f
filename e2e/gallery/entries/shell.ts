import { mlang, mmodule, type OpenData } from '#src/framework';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { ModuleName } from '#src/game/config/ModuleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import type { CompBtnRedItemExt } from '#src/game/widgets/components/CompBtnRedItemExt';
import type { CompLockBtnExt } from '#src/game/widgets/components/CompLockBtnExt';
import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';
import type { LoadingMainGui } from '#src/gen/gui/Loading';
import { type UiObject, UiPackage, UiRoot } from '#src/uikit';
import { asPlayer } from '#test/asPlayer';
import type { GalleryEntry } from './GalleryEntry';
import { loadPackages } from './loadPackages';
import { seconds } from './until';

const TALL: [number, number] = [750, 1624];

/** Something to lie below the popups. */
async function behind(): Promise<void> {
  await asPlayer();
  await loadPackages('Bag');
  const bag = UiPackage.create('ui://Bag/BagMainUI')!;
  bag.setSize(UiRoot.inst.width, UiRoot.inst.height);
  UiRoot.inst.addChildAt(bag, 0);
}

function screen<Name extends string>(name: Name, data: OpenData<Name>, more: Partial<GalleryEntry> = {}): GalleryEntry {
  return {
    screen: name,
    async open() {
      await behind();
      await new Promise<void>(done =>
        mmodule.getManager().showGuiModule(name, { ...data, showCallback: done } as OpenData<Name>),
      );
      await seconds(0.3);
    },
    ...more,
  };
}

const goods = { isItmeBool: true, itmeid: '3010001', itmeNum: '+12.6万' };
const away = '少侠，您离线的这段时间里，积攒了大量资源，请前往收取。';
const rules = [
  '1、每日卯时，客栈会为你备好新的活计。',
  '2、侠客的品阶越高，能接的活计越多。同一位侠客一次只能接一件。',
  '3、活计做完后，记得回来领赏。过了时辰，赏钱就归掌柜了。',
];

const toasts = (name: string, more: Partial<GalleryEntry>, say: () => void, after: number): GalleryEntry => ({
  screen: name,
  async open() {
    await behind();
    say();
    await seconds(after);
  },
  ...more,
});

/** What screens have for nothing, over the scene that lies under most of them. */
const shellParts: GalleryEntry = {
  screen: 'shell parts',
  async open() {
    await asPlayer();
    await loadPackages('Lobby');
    const { inst: root } = UiRoot;
    const part = <T extends UiObject>(
      url: string,
      place: Partial<UiObject> = { width: root.width, height: root.height },
    ) => root.addChild(Object.assign(UiPackage.create(url)!, place)) as unknown as T;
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
  },
};

export const entries: GalleryEntry[] = [
  shellParts,
  screen('AlertModule', { msg: away, ...goods, isCheckDayTip: true }),
  { ...screen('AlertModule', { msg: '大侠确定离开？', txtAlign: 'center' }), screen: 'AlertModule short' },
  {
    ...screen('AlertModule', { msg: '连接已断开，请重新进入江湖。', justOne: true, yes: '知道了' }, { size: TALL }),
    screen: 'AlertModule one',
  },
  {
    ...screen('AlertModule', { msg: `${away}${away}${away}`, isCheckDayTip: false }, { size: TALL }),
    screen: 'AlertModule long',
  },
  {
    screen: 'TipEmptyCloseModule',
    async open() {
      await behind();
      mpopupUtil.showText(mlang.text('AGE_TIPS'));
      await seconds(0.5);
    },
  },
  screen('CommonTipsModule', { text: '此物来历不明，掌柜说先收着，日后或有大用。' }),
  screen('CompHelperModule', { contentArr: rules }),
  {
    ...screen(
      'CompHelperModule',
      { contentArr: [...rules, ...rules, ...rules, ...rules], title: '活计须知' },
      { size: TALL },
    ),
    screen: 'CompHelperModule long',
  },
  screen('CommonHelperModule', { content: rules }),
  toasts('ToastModule', {}, () => mpopupUtil.toast('银两不足，去[color=#ece39d]客栈[/color]看看有什么活计吧'), 0.1),
  toasts(
    'PropToasttModule',
    {},
    () =>
      mpopupUtil.propToast({
        itemData: [1, 12, 300, 5, 64, 7, 8, 9].map((itemNum, i) => ({ itemId: 3010001 + (i % 2), itemNum })),
      }),
    1.5,
  ),
  toasts(
    'MarqueeModule',
    {},
    () =>
      mmodule.showGuiModule(ModuleName.MarqueeModule, {
        content: '恭喜[color=#ece39d]唐小满[/color]在抽签时得到了珍品[color=#ff7b7b]还魂丹[/color]，真是可喜可贺！',
      }),
    2,
  ),
  toasts(
    'LoadingMainModule',
    {},
    () => muiUtil.showLoading({ curValue: 64, maxValue: 100, showProText: false, desc: '资源加载中...64/100' }),
    1,
  ),
  toasts('LoadingMainModule tall', { size: TALL }, () => muiUtil.showLoading({ curValue: 64, maxValue: 100 }), 1),
  screen('PermissionModule', {}),
  toasts('TransitionAniModule', {}, () => muiUtil.showTransitionWillModule(), 0),
];
