/*
 * Lays out three boxes side by side and lets the player open one of them. `update` builds the
 * boxes anew for each showing and allows a single pick. `pick` swaps the picture, plays the
 * animation over the box and, half a second later, sends the event that lets a waiting dialogue go
 * on, then closes the panel.
 */
import { fClass, FViewBinder, mevent, mrandom, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mtravelEvent } from '#src/game/features/travel/TravelEvent';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TravelBoxGameUIGui, TravelRewardBoxBtnGui } from '#src/gen/gui/Travel';

/** From the middle of the panel, by slot. */
const SLOT_X = [0, -240, 240];
const OPEN_SECONDS = 0.5;

/** Three boxes, of which the player opens one. The pick only stages the reward, which the server has already chosen. */
@fClass('BoxGameModule')
export class BoxGameModule extends CompPanelUIBase<TravelBoxGameUIGui, OpenData<'BoxGameModule'>> {
  override guiCls = TravelBoxGameUIGui;
  override binderCls = BoxGameBinder;
}

@fClass('BoxGameBinder')
class BoxGameBinder extends FViewBinder<BoxGameModule> {
  private boxes: TravelRewardBoxBtnGui[] = [];
  private canPick = false;

  override update({ imgName, randomOneGold }: OpenData<'BoxGameModule'>): void {
    const view = this.guiComp;
    // Without a golden box the slot is -1, which matches none of the slots 0 to 2.
    const goldSlot = randomOneGold ? mrandom.getRandomNum(0, SLOT_X.length - 1) : -1;
    this.canPick = true;
    view.m_ani.visible = false;
    // A second `update` would otherwise leave the old boxes under the new ones.
    for (const box of this.boxes) box.dispose();
    this.boxes = SLOT_X.map((dx, slot) => {
      // The picture's name is also the stem of the opened one: `Item_GoldBox` turns into
      // `Item_GoldBox_Open` in `pick`.
      const picture = slot === goldSlot ? 'Item_GoldBox' : imgName || 'Item_SilverBox';
      const box = view.addChild(TravelRewardBoxBtnGui.createInstance());
      box.name = `box${slot}`;
      box.setPivot(0.5, 0.5, true);
      box.setXY(view.width / 2 + dx, view.height / 2);
      box.addRelation(view, 'middle-middle');
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, picture, box.m_img);
      box.onClick(() => this.pick(box, picture));
      return box;
    });
    // The new boxes were added above the animation, which has to play over them.
    view.setChildIndex(view.m_ani, view.numChildren - 1);
  }

  private pick(box: TravelRewardBoxBtnGui, picture: string): void {
    if (!this.canPick) return;
    // Cleared first, so that further taps during the half second open nothing and the event is
    // sent once.
    this.canPick = false;
    const { m_ani } = this.guiComp;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, `${picture}_Open`, box.m_img);
    m_ani.visible = true;
    m_ani.srcPos = { x: box.x, y: box.y };
    mspineUtil.setSpine(BundleName.Travel, 'spine/boxPick/boxPick', m_ani, 'play1', false);
    AudioLogic.instance.playByFile('common/success');
    const end = () => {
      mevent.dispatchFEventWith(mtravelEvent.TRAVEL_EVENT_ID.SHOW_MAZE_REWAVE);
      this.module.hide();
    };
    this.module.timer.scheduleOnce(this, end, OPEN_SECONDS);
  }
}
