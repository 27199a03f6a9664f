/*
 * Runs the idle scene and draws the chest and special items beside it. `init` builds the bubbles,
 * event figures and walkers; `showHangUp` then starts a frame timer that sorts the figures on each
 * tick and, about once a second, updates the chest, lets the walkers decide and adds an event
 * figure. `hideViews` stops all of it, and `showHangUp` can start it again. The controls work from
 * the idle record in `TravelLogic`, not from the scene.
 */
import type { Point } from '#src/engine';
import { fClass, type JTimer, mlang, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { CompTravelGoldGui, CompTravelHangUpGui } from '#src/gen/gui/Travel';
import type { ItemListInfo } from '#src/gen/messages';
import { TravelCfg } from '../../TravelCfg';
import { TravelLogic } from '../../TravelLogic';
import { mtravelProto } from '../../TravelProto';
import type { TravelMainViewModule } from '../TravelMainViewModule';
import { toPoint } from '../TravelModel';
import { EventFigures } from './EventFigures';
import { SpeechBubbles } from './SpeechBubbles';
import { Walkers } from './Walkers';

const COIN_SECONDS = 1.5;
/** Seconds of idle time above which the chest is half full, and from which it is full. */
const CHEST_STEPS = { HALF: 600, FULL: 7200 };

/**
 * The second list of the idle record; empty as long as there is no record.
 */
const specialItems = (): readonly ItemListInfo[] => TravelLogic.instance.hangUpInfo?.HangUpList[1]?.itemList ?? [];

/** The idle scene and its controls. The scene is decoration: it sends nothing and earns nothing. */
@fClass('TravelHangUpExt')
export class TravelHangUpExt extends CompTravelHangUpGui {
  private host!: TravelMainViewModule;
  private bubbles!: SpeechBubbles;
  private events!: EventFigures;
  private walkers!: Walkers;
  private frameTimer: JTimer | null = null;
  /** Since the last step of a second. */
  private seconds = 0;

  /**
   * The order matters: slot `i` shows and opens special item `i`.
   */
  private get slots() {
    return [this.m_prop0, this.m_prop1, this.m_prop2, this.m_prop3, this.m_prop4];
  }

  /**
   * Has to run before the other methods, which use what it creates, and only once, as it adds
   * click handlers.
   */
  init(host: TravelMainViewModule): void {
    this.host = host;
    const bubbles = (this.bubbles = new SpeechBubbles());
    const events = (this.events = new EventFigures(host.guiComp.m_playerView));
    this.walkers = new Walkers({ host, area: this.m_ProfitView, events, bubbles, flyCoin: from => this.flyCoin(from) });
    this.m_rewardBtn.onClick(() => this.onClickReward());
    this.slots.forEach((slot, i) => slot.onClick(() => this.onClickSpecial(i)));
    this.initChat();
    this.updateIncome();
  }

  initChat(): void {
    this.bubbles.addTo(this.host.guiComp.m_playerAniCom);
  }

  // ---- the scene ----

  showHangUp(): void {
    const node = TravelCfg.getTravelCfg(TravelLogic.instance.getShowTravelId());
    const map = node && TravelCfg.getMapDataFormMapId(node.TravelMap);
    if (!map) return;
    // The spots come before `onSecond`, which already adds the first figure.
    this.events.setSpots(map.RandomEventPosition.map(toPoint));
    // A second call replaces the running timer; two of them would count the seconds twice.
    this.frameTimer?.stop();
    this.onSecond();
    this.frameTimer = this.host.timer.schedule(this, 0, dt => this.onFrame(dt));
  }

  /** Stops the scene. With `animated` the event figures shrink away. */
  hideViews(animated: boolean): void {
    this.frameTimer?.stop();
    this.frameTimer = null;
    // Bubbles and walkers stop before the figures go. A completion still waiting there would
    // finish an event whose figure is already disposed.
    this.bubbles.stop();
    this.walkers.stop();
    this.events.removeAll(animated);
  }

  clear(): void {
    this.hideViews(false);
  }

  /** What stands lower on the screen is drawn in front. */
  sortFigures(): void {
    const layer = this.host.guiComp.m_playerView;
    const { children } = layer;
    // On a frame where the order already holds, this spares the sorting and the rebuild. Equal
    // heights count as sorted.
    if (children.every((child, i) => !i || children[i - 1]!.y <= child.y)) return;
    children.sort((a, b) => a.y - b.y);
    layer.rebuildOrder();
  }

  private onFrame(dt: number): void {
    if ((this.seconds += dt) >= 1) this.onSecond();
    this.sortFigures();
  }

  private onSecond(): void {
    // Whatever goes beyond the second is dropped: 0.99 + 0.03 starts again at 0, not at 0.02.
    this.seconds = 0;
    this.updateChest();
    // The walkers decide before a figure is added, so a new one can be chosen a second later at
    // the earliest.
    this.walkers.decide();
    this.events.spawn();
  }

  private flyCoin(from: Point): void {
    const { x, y, height } = this.m_rewardBtn;
    const coin = this.host.guiComp.m_playerAniCom.addChild(CompTravelGoldGui.createInstance());
    // With the pivot as anchor, the coordinates below mean the coin's middle.
    coin.setPivot(0.5, 0.5, true);
    coin.setXY(from.x, from.y);
    mtweenUtil.showGuiTweenTo2(
      coin,
      coin.setXY,
      from.x,
      from.y,
      x + 80,
      y + height / 2,
      COIN_SECONDS,
      () => coin.dispose(),
      'cubicOut',
    );
  }

  // ---- the controls ----

  /** Draws the chest and the special items from the idle record. */
  updateIncome(): void {
    const items = specialItems();
    this.updateChest();
    // Plays only when the label is about to appear, so this has to be asked before `visible` is
    // set. The slots below do the same.
    if (items.length && !this.m_spTipLabel.visible) this.m_spFiplAni.play();
    this.m_spTipLabel.visible = items.length > 0;
    this.slots.forEach((slot, i) => {
      const item = items[i];
      if (item && !slot.visible) slot.m_specialAni.play();
      slot.visible = !!item;
      if (item) mitemUtil.setItemIcon(item.itemId, slot.m_item.m_itemId);
    });
  }

  private updateChest(): void {
    const logic = TravelLogic.instance;
    if (!logic.hangUpInfo) return;
    const seconds = logic.getTimestampDisparity();
    // 600 seconds still give 1, 601 give 2, 7199 give 2, and 7200 give 3.
    const step = seconds <= CHEST_STEPS.HALF ? 1 : seconds < CHEST_STEPS.FULL ? 2 : 3;
    this.m_rewardBtn.icon = `ui://${PkgBundleName.Icon}/T_icon_bx${step}`;
  }

  private onClickReward(): void {
    GuideLogic.removeGuide();
    if (TravelLogic.instance.mazeData.traveId > 1)
      mmodule.showGuiModule(ModuleName.TraveRewardModule, { showMask: true });
    else mpopupUtil.toast(mlang.text('TOAST').NOT_UNLOCK);
  }

  private onClickSpecial(index: number): void {
    const item = specialItems()[index];
    // The record may have changed since the slot was drawn.
    if (!item) return;
    this.slots[index]!.m_ani.play();
    mmodule.showGuiModule(ModuleName.SpecialEventModule, {
      data: { itemId: item.itemId },
      // The request goes out only when a pet was picked. `item` is the one clicked, even if the
      // list changes while the panel is open.
      endCallback: (petUuid, rewardType) => mtravelProto.getHangUpReward(rewardType, item.uuid, petUuid),
    });
  }
}
