/*
 * Leads the player through pages of answers and collects what each one brings. A page is a set of
 * config rows: showPage plays the background, fillPage brings in the figures and answers, choose
 * sends the picked answer into the box, and showChosen shows its picture and looks up the rows it
 * leads to. Those rows become the next page; when there are none, finish sends the choices and
 * opens AccpGifRedModule. The steps follow one another by timers and tween callbacks, so a changed
 * duration in one has to fit the others. They share page and chosen.
 */
import { fClass, FViewBinder, mmodule, mrandom } from '#src/framework';
import { AccompanyGiftUIGui, AccpBtnAniGui, AccpLightGui, type AccpSelRadioBtnGui } from '#src/gen/gui/AccompanyGift';
import type { SpineRoleGui } from '#src/gen/gui/Common';
import { UI_EVENT, type UiObject, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { mloginConst } from '../LoginConst';
import { LoginLogic } from '../LoginLogic';
import { mloginProto } from '../LoginProto';
import { AccompanyGiftCfg } from '../AccompanyGiftCfg';
import { fade } from '../OpeningConst';

type Choice = Row<'beforehand'>;

const { PLAY1, PLAY2 } = mloginConst.ACCOMPANYGIF_ANI_NAME;
const { CHANGE_MODULE_TIME } = mcommonConst;
/** By how much the first of two figures stands higher, and from how far figures and answers come. */
const RAISED = 117;
const WAY = 40;
/**
 * The first light lands after 0.5 s, just as the box starts to beat. The tenth starts 9 × 0.05 =
 * 0.45 s late and lands at 0.95 s, shortly before the four beats end at 1 s.
 */
const LIGHTS = { COUNT: 10, APART: 0.05, SECONDS: 0.5, LARGEST: 4 };
const PULSE = { COUNT: 4, SECONDS: 0.0625, SCALE: 1.1 };
const PICTURE = { SECONDS: 3, IN: 1 / 3, OUT: 0.5, SCALE: 1.15 };

/** A new player's first choices; what they bring goes into a box. */
@fClass('AccompanyGiftModule')
export class AccompanyGiftModule extends CompFullUIBase<AccompanyGiftUIGui> {
  override guiCls = AccompanyGiftUIGui;
  /**
   * The binder is declared further down. An instance field reads it only when a module is created;
   * a static field would read it while the file loads, too early.
   */
  override binderCls = AccompanyGiftBinder;
  override depLogic = LoginLogic;
  override defData: FullScreenOptions = { showChatBtn: false };
}

@fClass('AccompanyGiftBinder')
class AccompanyGiftBinder extends FViewBinder<AccompanyGiftModule> {
  private page: Choice[] = [];
  /**
   * In the order of the answers, which finish relies on to tell the box from the other rewards.
   */
  private chosen: Choice[] = [];
  /**
   * Worked out once from the layout's own position. Taken anew on each page, it would lift the
   * figure by another 117 every time.
   */
  private raisedY = 0;

  override initViews(): void {
    const { m_changeModuleBg, m_selectItemsLsit, m_role2 } = this.guiComp;
    m_changeModuleBg.visible = true;
    m_selectItemsLsit.itemRenderer = (i, button) => this.showAnswer(i, button);
    m_role2.scaleX = -1;
  }

  override onShow(): void {
    const { m_role, m_changeModuleBg } = this.guiComp;
    this.raisedY = m_role.y - RAISED;
    mmodule.hideModule(ModuleName.FirstCartoonModule);
    fade(m_changeModuleBg, 1, 0, CHANGE_MODULE_TIME).onComplete(() => (m_changeModuleBg.visible = false));
    this.showPage(AccompanyGiftCfg.getFristPageData());
  }

  // ---- a page: who asks, what, and the answers ----

  private showPage(page: Choice[]): void {
    const { m_bgSpine, m_envSpine } = this.guiComp;
    this.page = page;
    // After PLAY2 comes PLAY1, after anything else PLAY2, so consecutive pages take turns.
    this.play(m_bgSpine, 'Ani/piantou_bg', m_bgSpine.animationName === PLAY2 ? PLAY1 : PLAY2);
    this.play(m_envSpine, 'Ani/piantou_hj', PLAY1, true);
    this.after(0.5, () => this.fillPage());
  }

  private fillPage(): void {
    const { m_role, m_role2, m_selectItemsLsit, m_titleSpine, m_selectPic, m_envSpine } = this.guiComp;
    // The first row speaks for the whole page: title and figures come from it alone. A page must
    // therefore have at least one row.
    const { TitleIcon, RoleShow } = this.page[0]!;
    // With one id second is undefined, and an id of 0 counts as no figure too.
    const [first, second] = RoleShow.map(Number);
    // The previous answer hid all of these, so each page has to bring them back before it decides
    // about the second figure.
    for (const object of [m_role, m_role2, m_selectItemsLsit, m_titleSpine]) object.visible = true;
    m_selectPic.alpha = 0;
    m_selectItemsLsit.numItems = this.page.length;
    // Each row starts 0.025 s after the one above it: the third waits 0.05 s and is in place at
    // 0.25 s.
    m_selectItemsLsit.children.forEach((row, i) => this.come(row, row.y + WAY, row.y, 0.2, i * 0.025));
    this.play(m_titleSpine, 'Ani/piantou_bt', TitleIcon);
    // Must come before showFigure, which takes the present y as the goal. From a layout y of 600
    // the raised goal is 483, and the figure comes in from 443.
    if (second) m_role.y = this.raisedY;
    else m_role2.visible = false;
    this.showFigure(m_role, first);
    this.showFigure(m_role2, second);
    fade(m_envSpine, 0, 1, 1 / 3);
    fade(m_titleSpine, 0, 1, 0.5);
  }

  private showFigure(figure: SpineRoleGui, roleId: number | undefined): void {
    // Clears what favour left on the last page, even when no figure follows.
    figure.grayed = false;
    if (!roleId) return;
    mroleUtil.setRoleAni(figure.m_3dIcon, roleId, 'RoleBody', this.module, false, null, true);
    this.come(figure, figure.y - WAY, figure.y, 1 / 3);
  }

  private showAnswer(i: number, button: AccpSelRadioBtnGui): void {
    const [released, pressed] = this.page[i]!.SelectIcon;
    this.showPicture(button.m_iconTit1, released);
    this.showPicture(button.m_iconTit2, pressed);
    button.selected = false;
    button.setClick(() => this.choose(i, button));
    // A button drawn again would otherwise keep its earlier handler and call favour with an old
    // index as well.
    button.off(UI_EVENT.TOUCH_BEGIN, null, this);
    button.on(UI_EVENT.TOUCH_BEGIN, () => this.favour(i), this);
  }

  /** With two speakers, the one who is not speaking steps back. */
  private favour(i: number): void {
    const { m_role, m_role2 } = this.guiComp;
    if (!m_role2.visible) return;
    // Touching answer 0 greys m_role, answer 1 greys m_role2; a third answer would leave both in
    // colour.
    m_role.grayed = i === 0;
    m_role2.grayed = i === 1;
  }

  // ---- an answer: it flies into the box, and leaves a picture ----

  private choose(i: number, button: AccpSelRadioBtnGui): void {
    const choice = this.page[i]!;
    const { m_selectItemsLsit, m_role, m_role2, m_titleSpine } = this.guiComp;
    this.chosen.push(choice);
    this.sparkle(choice, button);
    // Gone at once, so that no second answer from this page gets into chosen while the effects
    // run.
    m_selectItemsLsit.visible = false;
    // Fades from the present alpha, since a quick tap can come while the figures are still fading
    // in.
    for (const object of [m_role, m_role2, m_titleSpine]) fade(object, object.alpha, 0, 0.5);
    this.after(0.5, () => this.pulse(PULSE.COUNT, () => this.showChosen(choice)));
  }

  private sparkle(choice: Choice, button: UiObject): void {
    const { guiComp } = this;
    // The button's centre goes through global coordinates, because the effect is added to guiComp
    // and not to the button's own parent.
    const at = guiComp.globalToLocal(...xy(button.localToGlobal(button.width / 2, button.height / 2)));
    const effect = AccpBtnAniGui.createInstance();
    effect.setXY(at.x - effect.width / 2, at.y - effect.height / 2);
    this.showPicture(effect.m_iconTit2, choice.SelectIcon[1]);
    guiComp.addChild(effect);
    mspineUtil.setSpine(
      BundleName.AccompanyGift,
      'Ani/piantou_bq',
      effect.m_btnSpine,
      PLAY1,
      false,
      null,
      1,
      null,
      false,
      () => effect.dispose(),
    );
    // Spread over the height of the effect: for a height of 100 the offsets run from -50 to 49.
    for (let i = 0; i < LIGHTS.COUNT; i++)
      this.sendLight(at.x, at.y + Math.floor((Math.random() - 0.5) * effect.height), i * LIGHTS.APART);
  }

  private sendLight(x: number, y: number, delay: number): void {
    const { guiComp } = this;
    const box = guiComp.m_box;
    const to = guiComp.globalToLocal(...xy(box.localToGlobal(box.width / 2, box.height / 2)));
    const light = AccpLightGui.createInstance();
    light.setScale(mrandom.getRandomNum(1, LIGHTS.LARGEST, 2));
    light.setXY(x, y);
    // Stays hidden until its tween first updates it; otherwise the waiting lights would lie on the
    // button.
    light.visible = false;
    guiComp.addChild(light);
    UiTween.to2(x, y, to.x, to.y, LIGHTS.SECONDS)
      .setTarget(light, light.setXY)
      .setDelay(delay)
      .onUpdate(() => (light.visible = true))
      .onComplete(() => light.dispose());
  }

  /**
   * One beat up and down, then the same again with one fewer; at 0 it calls done.
   */
  private pulse(left: number, done: () => void): void {
    const { m_box } = this.guiComp;
    if (!left) return done();
    const beat = (from: number, to: number) => UiTween.to(from, to, PULSE.SECONDS).setTarget(m_box, m_box.setScale);
    beat(1, PULSE.SCALE).onComplete(() => beat(PULSE.SCALE, 1).onComplete(() => this.pulse(left - 1, done)));
  }

  private showChosen(choice: Choice): void {
    const { m_selectPic, m_role, m_role2, m_titleSpine } = this.guiComp;
    for (const object of [m_role, m_role2, m_titleSpine]) object.visible = false;
    this.showPicture(m_selectPic, choice.Picture);
    fade(m_selectPic, 0, 1, PICTURE.IN);
    UiTween.to(m_selectPic.scaleX, PICTURE.SCALE, PICTURE.SECONDS).setTarget(m_selectPic, m_selectPic.setScale);
    // The picture starts to fade at 2.5 s and is gone at 3 s, when the next page or the end
    // follows.
    this.after(PICTURE.SECONDS - PICTURE.OUT, () => fade(m_selectPic, 1, 0, PICTURE.OUT));
    this.after(PICTURE.SECONDS, () => {
      // Ids without a row drop out. An answer whose ids all lack rows ends the questions just like
      // one without ids.
      const next = choice.ActiveOption.flatMap(id => AccompanyGiftCfg.gettAccompanyGiftCfgById(id) ?? []);
      if (next.length) this.showPage(next);
      else this.finish();
    });
  }

  private finish(): void {
    mloginProto.accompanyGiftReq(this.chosen.map(choice => choice.OptionID));
    this.guiComp.m_boxLayout.visible = false;
    const itemIds = this.chosen.flatMap(choice => choice.RewardId).map(Number);
    // The very last reward is the box itself, and pop takes it out of the list: rewards [11] and
    // [12, 90] give items 11 and 12 and box 90. At least one reward is needed.
    const accompanyBoxId = itemIds.pop()!;
    mmodule.showGuiModule(ModuleName.AccpGifRedModule, { itemIds, accompanyBoxId });
  }

  // ---- small ----

  private after(seconds: number, run: () => void): void {
    this.module.timer.scheduleOnce(this, run, seconds);
  }

  private come(object: UiObject, from: number, to: number, seconds: number, delay = 0): void {
    // Set at once, not by the tween, so a delayed object waits at its starting place.
    object.y = from;
    UiTween.to(from, to, seconds).setTarget(object, 'y').setDelay(delay);
    fade(object, 0, 1, seconds).setDelay(delay);
  }

  private play(holder: AccompanyGiftUIGui['m_bgSpine'], path: string, name: string, loop = false): void {
    mspineUtil.updateSpine(BundleName.AccompanyGift, path, holder, name, loop);
  }

  private showPicture(target: AccompanyGiftUIGui['m_selectPic'], name = ''): void {
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.AccompanyGift, name, target);
  }
}

const xy = ({ x, y }: { x: number; y: number }): [number, number] => [x, y];
