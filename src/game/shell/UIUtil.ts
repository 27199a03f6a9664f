import { GameLayer, mlang, mmodule, type ModuleShowData, mtrace, mview, type OpenData } from '#src/framework';
import { TipsMaskGui } from '#src/gen/gui/Common';
import { type UiComponent, type UiObject, uiTouch } from '#src/uikit';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mglobal } from '#src/game/config/GlobalData';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { Platform } from '#src/game/platform/Platform';
import type { RewardItem, RewardPopupData } from '#src/game/features/reward/RewardConst';
import { mpopupUtil } from './PopupUtil';
import { screenVideo } from './screenVideo';

type Done = () => void;
type Spine = OpenData<'AnimationModule'>;
/** `zindex` is one of `POPUP_ZINDEX`. */
type RewardOptions = Partial<Omit<RewardPopupData, 'list'>> & { zindex?: number };

/** Opens the screens that all features share. */
export const muiUtil = {
  // ---- rewards and previews ----

  /** The list of what was gained. What is gained while it is up joins it. */
  showReward: (list: RewardItem[], closeCallback?: Done, { zindex, ...look }: RewardOptions = {}): void => {
    if (list.length) mpopupUtil.showPop(ModuleName.PropModule, { ...look, list, closeCallback }, null, zindex);
    else closeCallback?.();
  },
  /** The offline income. */
  showReward3: (list: RewardItem[], closeCallback?: Done): void =>
    mpopupUtil.showPop(ModuleName.CompHangupRewardModule, { list, closeCallback }),
  showPropCollectAnimView(data: OpenData<'PropCollectAnimModule'>): void {
    if (!data?.list?.length) mtrace.warn('list should not be empty !!!');
    else mmodule.showGuiModule(ModuleName.PropCollectAnimModule, data, GameLayer.Popup);
  },
  showItemInfo(item: OpenData<'BagDetailModule'>): void {
    const { itemId, extData } = item;
    const isEquip = ItemCfg.getItemCfgById(itemId)?.ItemType === ITEM_TYPE.EQUIP;
    if (isEquip) mmodule.showGuiModule(ModuleName.PropEquipPreviewModule, { itemId, equipInfo: extData });
    else mmodule.showGuiModule(ModuleName.BagDetailModule, item);
  },
  showSkillPreview: (skillId: number, level?: number, layer?: number): void =>
    mmodule.showGuiModule(ModuleName.PropSkillPreviewModule, { skillId, level, layer, emptyClose: true }),
  showRewardPreview: (
    items: number | ItemNum[],
    size?: { width?: number; height?: number },
    select?: boolean,
    content?: UiObject,
  ): void => mmodule.showGuiModule(ModuleName.BoxPreviewModule, { items, size, select, content }),

  // ---- screens, one or several ----

  showLoading: (data: OpenData<'LoadingMainModule'>): void =>
    mmodule.showGuiModule(ModuleName.LoadingMainModule, data, GameLayer.Loading),
  hideLoading: (): void => mmodule.hideModule(ModuleName.LoadingMainModule),
  toLobby: (showCallback?: Done): void => mmodule.showGuiModule(ModuleName.MainSceneModule, { showCallback }),
  showGuideView: (data: OpenData<'GuideMainModule'>): void =>
    mmodule.showGuiModule(ModuleName.GuideMainModule, data, GameLayer.Loading),

  showSpine(
    bundle: string,
    aniPath: string,
    aniName: Spine['aniName'],
    listenEvt: Spine['listenEvt'],
    complete: Spine['complete'],
    speedMult = 1,
    autoHide = true,
    vMirror?: Spine['vMirror'],
    opaque = true,
  ): void {
    const type = mcommonConst.ANIMATION_TYPE.SPINE;
    mmodule.showGuiModule(ModuleName.AnimationModule, {
      type,
      bundle,
      aniName,
      aniPath,
      vMirror,
      autoHide,
      speedMult,
      listenEvt,
      opaque,
      complete,
    });
  },

  /** One above the other, each once the one before has shown. */
  showMultModuleByNames([name, ...rest]: readonly string[], done?: Done): void {
    if (name) mmodule.showGuiModule(name, { showCallback: () => this.showMultModuleByNames(rest, done) });
    else done?.();
  },
  showMultModuleById(ids: readonly number[], done?: Done): void {
    this.showMultModuleByNames(
      ids.flatMap(id => CommonCfg.getInterface(id)?.Module ?? []),
      done,
    );
  },

  /** Covers everything, opens the screen below, and uncovers it. Without a screen it only covers and uncovers. */
  showTransitionWillModule: <Name extends string>(
    moduleName?: Name,
    data: ModuleShowData & OpenData<Name> = {} as OpenData<Name>,
    endCallBack?: Done,
  ): void => mmodule.showGuiModule(ModuleName.TransitionAniModule, { endCallBack, moduleName, data }, GameLayer.Popup),

  // ---- legal and notice pages ----

  openUserAgree: (): void => Platform.openUrl(Platform.getVestCfg().userAgreement),
  openPrivacy: (): void => Platform.openUrl(Platform.getVestCfg().privacyAgreement),
  openIndulge: (): void => Platform.openUrl(mglobal.fallInLove),
  /** For which ages the game is. */
  open16: (layer?: GameLayer): void => mpopupUtil.showText(mlang.text('AGE_TIPS'), layer),

  // ---- layout and films ----

  /** Dims a component and says why it cannot be used. A second call changes the text; an empty text removes the mask. */
  showTxtTipsMask(node: UiComponent, text: string): void {
    const old = node.children.find(child => child instanceof TipsMaskGui);
    if (!text) return old?.dispose();
    const mask = node.addChild(old ?? TipsMaskGui.createInstance());
    mview.setSizeByParent(mask);
    mask.m_compTips.m_lblTips.text = text;
  },

  /** For a panel whose height follows what it holds. */
  popCenterNodeMiddle(node: UiObject, height: number): void {
    node.height = height;
    node.center(true);
  },

  /**
   * The same for a panel that names a price: the button that agrees doesn't come under the finger, which may tap once more.
   * Once the finger has gone on, it stays where it is.
   */
  placeQuestion(node: UiObject, yes: UiObject, height = node.height): void {
    const { y } = node;
    node.center();
    const shift = y - node.y;
    muiUtil.popCenterNodeMiddle(node, height);
    node.y += uiTouch.isNew(yes) ? uiTouch.wayOffFinger(yes) : shift;
  },

  showVideo: (
    bundle: string,
    path: string,
    _unused?: unknown,
    _unused2?: unknown,
    onEnd?: Done,
    onStart?: Done,
  ): void => screenVideo.show(bundle, path, onEnd, onStart),
  isVideoPlaying: (): boolean => screenVideo.isPlaying(),
  removeVideo: (): void => screenVideo.remove(),
};

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    LoadingMainModule: {
      minValue?: number;
      maxValue?: number;
      curValue?: number;
      /** False hides the numbers in the bar. */
      showProText?: boolean;
      /** The format of those numbers. */
      titTye?: import('#src/uikit').ProgressTitle;
      desc?: string;
      /** A random tip if absent. */
      title?: string;
    };
    TransitionAniModule: { moduleName?: string; data: ModuleShowData; endCallBack?: Done };
  }
}
