/*
 * Decides what the hub's level button offers and handles linking a hero to the power pass.
 * nextStep turns the hero's state, the bag and the unlocks into one LevelStep; _updateRoleState
 * draws that step, and a tap or a held button works it out afresh and runs its act. Because
 * drawing and acting share this one decision, label, cost and effect follow the same rules.
 * Requests leave through mknightProto, and nothing here changes the hero's level itself, so the
 * view has to be updated again after the reply.
 */
import { mmodule, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import type { KnightHub } from '../../KnightPages';
import { mknightProto } from '../../KnightProto';
import { KnightRPUtil } from '../../KnightRPUtil';
import { KnightStageCfg } from '../../KnightStageCfg';
import { KnightUIUtil } from '../../KnightUIUtil';
import { RoleCfg } from '../../RoleCfg';
import { yesNo } from '#src/game/widgets/yesNo';
import { repeatWhileHeld } from '#src/game/widgets/repeatWhileHeld';
import { offerQuickBuy } from '#src/game/features/store/offerQuickBuy';

const { KNIGHT_POWER_PASS_STATE, KNIGHT_UPGRADE_OPT_TYPE, KNIGHT_UPGRADE_REQ_TYPE, POWER_PASS_REQ_TYPE } = mknightConst;
/**
 * In another unit than LEVEL_PAUSE below: 200 here and 0.2 there are the same length of time.
 */
const TAP_PAUSE_MS = 200;
/** In seconds: a held button leaves time to see each level. */
const LEVEL_PAUSE = 0.2;

/** What the level button says and does. */
interface LevelStep {
  title: string;
  /** Only where the hero can gain a level. */
  costs?: ItemNum[];
  /**
   * An empty or absent tip hides its label.
   */
  tip?: string;
  /**
   * Affects the look alone. The grey steps still have an act, which tells the player why nothing
   * can be done.
   */
  isGray?: boolean;
  /** Where the hero can gain a level, the dot follows from that. */
  isRed?: boolean;
  /** Holding the button does it again and again. */
  isRepeated?: boolean;
  act: () => void;
}

const isPowerPassOpen = (): boolean => UnlockLogic.instance.isUnlockByGlobalId(GLOBAL_ID.KNIGHT_POWER_PASS_UNLOCK);
/**
 * A level without a row counts as 0, which is below no power pass level and so blocks nothing.
 */
const resonanceOf = (level: number): number => RoleCfg.getRoleExpByLevel(level)?.ResonanceLevel ?? 0;

/** The hub's two ways to higher levels: the level button with its cost, and the power pass. */
export class KnightLevelModel {
  /**
   * Read by the list's renderer through an index, so it has to be replaced before the list is
   * filled.
   */
  _aCostList: readonly ItemNum[] = [];

  constructor(
    private readonly view: KnightDetailUIGui,
    private readonly hub: KnightHub,
    private readonly showStagePage: () => void,
  ) {
    view.m_listUpCost.itemRenderer = (i, item) => KnightUIUtil.setKinghtCost(item, this._aCostList[i]!);
    view.m_btnUpgrade.onClick(() => this._onClickUpgrade(), this, TAP_PAUSE_MS);
    repeatWhileHeld(view.m_btnUpgrade, () => this.levelOn(), LEVEL_PAUSE);
    view.m_btnPowerPass.onClick(() => this._onClickPowerPass());
  }

  private get isLinked(): boolean {
    // Any status other than ON counts as not linked.
    return this.hub.roleInfo.linkStatus === KNIGHT_POWER_PASS_STATE.ON;
  }

  _updateRoleState(): void {
    const { m_btnUpgrade, m_listUpCost, m_lblLevelUpTip, m_groupPowerPass, m_btnPowerPass, m_loaderPowerPassTip } =
      this.view;
    const { title, costs, tip = '', isGray = false, isRed } = this.nextStep();
    // Set before fillCentred below, whose items are rendered from this list; the other order would
    // draw the costs of the previous step.
    this._aCostList = costs ?? [];
    m_btnUpgrade.title = title;
    m_btnUpgrade.grayed = isGray;
    // Where costs exist, the dot comes from the level check and the step's own isRed is ignored.
    // Steps without costs bring their own, or none.
    m_btnUpgrade.setRed(costs ? KnightRPUtil.checkKnightUpLevelRedPoint(this.hub.roleInfo.roleUId) : isRed);
    m_lblLevelUpTip.text = tip;
    m_lblLevelUpTip.visible = !!tip;
    // An array is truthy even when empty, so the test asks whether the step has costs at all, not
    // how many. A tip alone also selects the shown page.
    this.view.m_showUpCost.selectedPage = yesNo(costs || tip);
    fillCentred(m_listUpCost, this._aCostList.length);

    m_groupPowerPass.visible = isPowerPassOpen();
    m_btnPowerPass.icon = `ui://Icon/${this.isLinked ? 'T_icon_yijiancg_open' : 'T_icon_yijiancg_close'}`;
    showIcon(this.isLinked ? 'T_icon_quxiaocg_wb' : 'T_icon_yijiancg_wb', m_loaderPowerPassTip);
  }

  private _onClickUpgrade(): void {
    // Works the step out again instead of keeping the drawn one, so a tap acts on the hero and bag
    // as they are now.
    this.nextStep().act();
  }

  /** As far as the bag pays for it. */
  private levelOn(): boolean {
    const { isRepeated, costs = [], act } = this.nextStep();
    // The bag is checked before acting because act itself, on a shortage, could offer a purchase
    // or send a request, and holding the button must do neither. Steps without isRepeated, such as
    // breaks and the jump to a target, are left to single taps.
    if (!isRepeated || !BagLogic.instance.checkItemArrayEnough(costs)) return false;
    act();
    return true;
  }

  /**
   * The order of the cases matters, as the first that fits wins: a linked hero, the jump to a
   * break level, the top level of the layer, the locked level limit, the resonance limit, and last
   * a single level or a break.
   */
  private nextStep(): LevelStep {
    const { mLang: lang, roleInfo } = this.hub;
    const { roleId, roleUId, level } = roleInfo;
    const logic = KnightDetailLogic.instance;
    const toast = (text: string) => () => mpopupUtil.toast(text);
    if (this.isLinked) return { title: lang.POWER_PASS_ON, isGray: true, act: toast(lang.POWER_PASS_ON_TIP) };

    const costs = RoleCfg.getUpLevelCostItem(roleId, level);
    const target = this.oneKeyTarget();
    if (target) {
      const act = () => this.send(roleUId, KNIGHT_UPGRADE_OPT_TYPE.UPGRADE_ALL);
      // The price covers the whole way from the current level to the target, unlike costs above,
      // which pays for one level. The target comes before the current level in the arguments.
      const allCosts = logic.getRoleLevelItemCost(roleId, target, level);
      return { title: mstring.replaceString(lang.LEVEL_TO, target), costs: allCosts, act };
    }
    if (logic.checkKnightMaxLevel(roleId)) {
      // At the highest layer there is nothing left to gain. Below it, the button leads to the
      // stage page instead.
      if (logic.checkKnightMaxLayer(roleId))
        return { title: lang.MAX_LEVEL_TIP, isGray: true, act: toast(lang.MAX_LEVEL_TIP) };
      // The dot appears here only if the hero has no stage tab; otherwise the button stays without
      // one.
      const isRed = !logic.hasStageTab(roleInfo) && KnightRPUtil.checkKnightUpLayerRedPoint(roleUId);
      return { title: lang.GO_UP_LAYER, tip: lang.UP_LEVEL_LAYER_LIMIT, isRed, act: this.showStagePage };
    }

    const isBreak = logic.checkRoleNeedBreak(level);
    const title = isBreak ? lang.BREAK : lang.UP_LEVEL;
    const [limit, limitTip] = CommonCfg.getGlobalId(GLOBAL_ID.KNIGHT_LEVEL_LIMIT)?.Value ?? [];
    // If the limit were 100, level 99 would pass and level 100 would stop until the power pass is
    // unlocked. Without a configured value the limit becomes NaN, the comparison is false and this
    // case never applies.
    if (level >= Number(limit) && !isPowerPassOpen())
      return { title, tip: String(limitTip), isGray: true, act: toast(lang.UP_LEVEL_NEED_UNLOCK_POWER_PASS) };
    // Reaching the required level is enough: if the row asks for 60, a power pass level of 59
    // blocks and 60 lets the hero on.
    if (resonanceOf(level) > logic.getPowerPassLevel()) {
      const tip = mstring.replaceString(lang.UP_LEVEL_LEVEL_LIMIT, resonanceOf(level));
      return { title, tip, isGray: true, act: toast(tip) };
    }

    // Keeps the hero and costs of this moment, so a preview confirmed later pays for the hero it
    // was opened for.
    const levelUpCallback = () => this.payOneLevel(roleUId, costs);
    const preview = () => mmodule.showGuiModule(ModuleName.KnightUpLevelPreviewModule, { roleUId, levelUpCallback });
    // A break opens the preview, which receives the same callback to confirm with. It is not
    // repeated, so holding the button can't run through a break.
    return { title, costs, isRepeated: !isBreak, act: isBreak ? preview : levelUpCallback };
  }

  /** The next break level, where the privilege and the bag lead there in one tap; else 0. */
  private oneKeyTarget(): number {
    const { roleId, level } = this.hub.roleInfo;
    const logic = KnightDetailLogic.instance;
    if (!LevelPrivilegeLogic.instance.checkPrivilegeUnLock(mlevelPriConst.LVEL_PRIVILEGE_TYPE.UPGRADEALL)) return 0;
    const target = RoleCfg.getRoleExpCanUpToLevel(roleId, level);
    // The target must be above the current level and itself a break level. From level 12, a target
    // of 20 counts if 20 is a break level; a target of 17 that is none gives 0, and the button
    // falls back to single levels.
    const leadsThere = target > level && logic.checkRoleNeedBreak(target);
    return leadsThere && resonanceOf(target) <= logic.getPowerPassLevel() ? target : 0;
  }

  /** With a shortage that the shop can't fill the request still goes out, and the server decides. */
  private payOneLevel(roleUId: string, costs: readonly ItemNum[]): void {
    // The purchase is offered only on a shortage, as the first test otherwise ends the expression.
    // If offerQuickBuy returns true, no request is sent now.
    if (BagLogic.instance.checkItemArrayEnough(costs, true, true) || !offerQuickBuy(costs))
      this.send(roleUId, KNIGHT_UPGRADE_OPT_TYPE.UPGRADE_ONE);
  }

  private send(roleUId: string, type: number): void {
    mknightProto.optKnightInfoReq(KNIGHT_UPGRADE_REQ_TYPE.UPGRADE, type, roleUId);
  }

  private _onClickPowerPass(): void {
    // While a power pass request is unanswered further taps are ignored, so link and unlink can't
    // overlap.
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_POWER_PASS_TO_ROLE)) return;
    const { mLang: lang, roleInfo } = this.hub;
    const { roleUId, roleId, level, breakLv } = roleInfo;
    const logic = KnightDetailLogic.instance;
    const eldersLevel = logic.getPowerPassLevel();
    if (logic.checkKnightIsPowerPass(roleUId)) return mpopupUtil.toast(lang.NO_PASS_ZHANG_LAO);
    // Tested before the level, elder and price checks, none of which matter for unlinking. It
    // costs nothing here, but asks for confirmation.
    if (this.isLinked) {
      const yesFunc = () => mknightProto.toKnightPowerPassToRole(roleUId, POWER_PASS_REQ_TYPE.UNLINK);
      return mpopupUtil.alert({ msg: lang.UNLINK_POWER_PASS, yesFunc });
    }
    // Both must hold: a hero at the top level of a layer can still be linked if a higher layer
    // remains.
    if (logic.checkKnightMaxLevel(roleId) && logic.checkKnightMaxLayer(roleId))
      return mpopupUtil.toast(lang.MAX_LEVEL_TIP);
    if (!eldersLevel) return mpopupUtil.toast(lang.NO_ELDERS);
    // The row is that of the next link: with a count of 2, row 3 sets the price. A row must exist
    // for that number, as its costs are read straight away.
    const row = RoleCfg.getKnightPowerPassCost(muser.myData.getBePowerPassRoleNum() + 1)!;
    // Each cost is stored as a pair of item id and number, which is turned into the object form
    // the bag and the alert take.
    const [tokens, ingots] = [row.Cost1, row.Cost2].map(([itemId, num]) => ({ itemId, num })) as [ItemNum, ItemNum];
    const hasTokens = BagLogic.instance.checkItemEnough(tokens.itemId, tokens.num);
    const succCb = () => mknightProto.toKnightPowerPassToRole(roleUId, POWER_PASS_REQ_TYPE.LINK);
    const price = hasTokens ? lang.OEPN_POWER_PASS : lang.OPEN_POWER_PASS_LESS;
    // The lower of the two ceilings counts. With an elders' level of 80 and a stage maximum of 60,
    // a hero at 59 would rise and one at 60 would not. A missing stage row gives 0, so no rise is
    // promised.
    const willRise = level < Math.min(eldersLevel, KnightStageCfg.getKnightStageCfg(breakLv)?.LevelMax ?? 0);
    // Linking stays possible without a rise; the message then gains a line that says so. Both
    // items are displayed when the tokens fall short.
    mmodule.showGuiModule(ModuleName.AlertPropCostModule, {
      msg: mstring.replaceString(price, tokens.num, ingots.num) + (willRise ? '' : `\n${lang.POWER_PASS_NO_RISE}`),
      costPropArray: hasTokens ? [tokens] : [tokens, ingots],
      // Charges one of the two, never both: the tokens if there are enough, else the ingots. The
      // link request is the success callback, so it isn't sent from here directly. The choice was
      // made when the alert opened.
      yesFunc: () => mbagUtil.costOrConvert({ itemArray: [hasTokens ? tokens : ingots], succCb }),
    });
  }
}
