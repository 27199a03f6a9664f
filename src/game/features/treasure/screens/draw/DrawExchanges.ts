/*
 * Runs the two exchange buttons of the draw screen for the draw type last passed to draw. One
 * button opens the panel that spends score on a draw, the other claims a reward once enough draws
 * have been made. Both are locked by the same unlock check, and a click on a locked button tells
 * how many draws are missing. The config row is looked up by draw type whenever it is needed. The
 * screen that owns this object calls draw again after a change of type or amounts, and reads
 * isScoreDraw when a draw reply arrives.
 */
import { mmodule, mstring } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompExchangeBtnGui, TreasureDrawUIGui } from '#src/gen/gui/TreasureEquip';
import type { UiComponent, UiSkeleton } from '#src/uikit';
import { TreasureDrawLogic } from '../../TreasureDrawLogic';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { EXCHANGE_TYPE, mtreasureEquipConst } from '../../TreasureEquipConst';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { colored } from '../../treasureTexts';
import { TreasureBaseModule } from '../TreasureBaseModule';

const GLOW = 'Ani/ActivityBtnAnim/tongyonghuodong';

/** Red while there is too little. */
export const scoreText = (have: number, need: number): string =>
  colored(have < need ? '#DC5D5D' : '#94EB80', String(have));

/** Empty until the server has told the count. */
const countText = (have: number | undefined, need: number): string =>
  have === undefined ? '' : `<outline color=#000000 width=2>${scoreText(have, need)}/${need}</outline>`;

/** The two exchanges on the draw screen: a reward for draws made, and a draw for score. */
export class DrawExchanges {
  /** The next draw reply answers a score draw. */
  isScoreDraw = false;
  /**
   * Set by draw and read by the click handlers when they run, so the handlers installed once in
   * the constructor follow the page on show.
   */
  private drawType: number = mtreasureEquipConst.DRAW_TYPE.TREASURE;

  constructor(
    private readonly view: TreasureDrawUIGui,
    private readonly screen: TreasureBaseModule<UiComponent, object>,
  ) {
    view.m_integrateBtn.onClick(() => this.ifOpen(() => this.showScoreDraw()));
    view.m_exchangeBtn.onClick(() => this.ifOpen(() => this.exchange()));
  }

  /**
   * There must be a config row for each draw type that reaches draw, as the result is used without
   * a check.
   */
  private get row(): Row<'treasure_draw_exchange'> {
    return TreasureEquipCfg.getDrawExchageCfg(this.drawType)!;
  }

  draw(drawType: number): void {
    this.drawType = drawType;
    this.updateDrawIntegrate();
    this.updateExchangeReward();
  }

  private updateDrawIntegrate(): void {
    const { m_integrateBtn, m_integrateAniNode, m_integrateNum } = this.view;
    const logic = TreasureDrawLogic.instance;
    const [itemId, need] = this.row.Cost;
    // While the score draw is locked the score counts as 0, whatever the bag holds.
    const have = logic.checkScoreDrawUnlock(this.drawType) ? BagLogic.instance.getItemNumById(itemId!) : 0;
    const isKnown = TreasureEquipLogic.instance.getDrawTotal(this.drawType) !== undefined;
    // An unknown draw total leaves the text blank, so that the 0 of a locked button is not shown
    // before the lock state can be relied on.
    m_integrateNum.text = countText(isKnown ? have : undefined, need!);
    this.drawButton(m_integrateBtn, m_integrateAniNode, logic.integrateRedDot(this.drawType));
  }

  private updateExchangeReward(): void {
    const { m_exchangeBtn, m_exchangeAniNode, m_exchangeDesc, m_exchangeNum, m_exchangeMask } = this.view;
    const logic = TreasureDrawLogic.instance;
    const { DrawNum, DrawNumReward, Text } = this.row;
    const have = logic.getDrawScore(this.drawType);
    m_exchangeBtn.icon = itemIconUrl(DrawNumReward[0]!);
    m_exchangeDesc.text = mstring.replaceString(Text, DrawNum, DrawNumReward[1]);
    m_exchangeNum.text = countText(have, DrawNum);
    // An unknown score counts as 0 here, so the mask stays on while the number is blank. With a
    // DrawNum of 50, a score of 30 reads 30/50 under the mask, and 50 lifts it.
    m_exchangeMask.visible = (have ?? 0) < DrawNum;
    this.drawButton(m_exchangeBtn, m_exchangeAniNode, logic.exchangeRedDot(this.drawType));
  }

  private drawButton(button: CompExchangeBtnGui, glow: UiSkeleton, isReady: boolean): void {
    button.m_isDefUnlock.selectedPage = yesNo(TreasureDrawLogic.instance.checkScoreDrawUnlock(this.drawType));
    setRed(button, isReady);
    glow.visible = isReady;
    // The animation is loaded the first time the button is ready. After that aniPath is set, and
    // showing or hiding the glow is enough.
    if (isReady && !glow.aniPath) mspineUtil.setSpine(BundleName.Common, GLOW, glow, 'play');
  }

  private ifOpen(act: () => void): void {
    const { SCORE_DRAW_UNLOCK_TIP, TYPE_NAME } = this.screen.mLang.DRAW;
    const logic = TreasureDrawLogic.instance;
    if (logic.checkScoreDrawUnlock(this.drawType)) return act();
    // Until the server has told the draws made, nobody knows how many are missing.
    if (TreasureEquipLogic.instance.getDrawTotal(this.drawType) === undefined) return;
    const name = TYPE_NAME[this.drawType as keyof typeof TYPE_NAME];
    mpopupUtil.toast(mstring.replaceString(SCORE_DRAW_UNLOCK_TIP, logic.getLeftScoreDraw(this.drawType), name));
  }

  private showScoreDraw(): void {
    // Marks the coming reply before the panel opens. If the player closes the panel without
    // spending, the flag stays set until an ordinary draw on the draw screen clears it.
    this.isScoreDraw = true;
    mmodule.showGuiModule(ModuleName.TreasureDrawIntegrateModule, { drawType: this.drawType });
  }

  private exchange(): void {
    // The red dot check doubles as the test for a claimable reward. When there is none, the click
    // shows what the reward item contains instead.
    if (TreasureDrawLogic.instance.exchangeRedDot(this.drawType))
      mtreasureEquipProto.sendExchangeRewardReq(this.drawType, EXCHANGE_TYPE.DRAW_COUNT);
    else mmodule.showGuiModule(ModuleName.BagBoxDetailModule, { itemId: this.row.DrawNumReward[0]! });
  }
}
