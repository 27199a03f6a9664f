/*
 * Shows the hero's present stage next to the following one and leads the player to the preview for
 * a stage-up or an awakening. updateByRoleUId has to run first, because it stores the hero record
 * that the getters, the drawing and the click handler all read. The next stage is worked out from
 * that record on every read instead of being saved, so the button's look and the answer to its
 * click rest on the same test.
 */
import { mlang, mmodule } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import type { KnightHub } from '../../KnightPages';
import { KnightRPUtil } from '../../KnightRPUtil';
import { KnightStageCfg } from '../../KnightStageCfg';
import { RoleCfg } from '../../RoleCfg';
import { drawNextStage, heroOf } from '../drawing';

/** The hub's second page: the hero's stage beside the next one. */
export class KnightStageModel {
  /**
   * Unset until the first updateByRoleUId; reading nextStage or isAwakening before that throws.
   */
  private _curRoleInfo!: RoleInfo;

  constructor(
    private readonly view: KnightDetailUIGui,
    private readonly hub: KnightHub,
  ) {
    view.m_btnUpStage.onClick(() => this.clickUpLayer());
  }

  /** None at the hero's highest stage. */
  private get nextStage(): number | undefined {
    const { roleId, breakLv } = this._curRoleInfo;
    // Asked ahead of the table, so a hero at his own limit gets undefined even if the table goes
    // on to further stages.
    if (KnightDetailLogic.instance.checkKnightMaxLayer(roleId)) return undefined;
    return KnightStageCfg.getKnightNextStageCfg(breakLv)?.LayerID;
  }

  private get isAwakening(): boolean {
    // Judged by the stage the hero stands on, not by the one he would reach.
    const stage = KnightStageCfg.getKnightStageCfg(this._curRoleInfo.breakLv);
    return stage?.IsLayerMax === mknightConst.KNIGHT_STAGE_TYPE.AWAKE;
  }

  updateByRoleUId(roleUId: string, animate = false): void {
    const { m_stageAnim, m_groupUpInfo, m_groupTopStage, m_itemQualityTop, m_btnUpStage } = this.view;
    const { MAX_STAGE, AWAKE, UP_STAGE } = this.hub.mLang;
    if (animate) m_stageAnim.play();
    this._curRoleInfo = heroOf(roleUId);
    const { nextStage } = this;
    m_groupUpInfo.visible = !!nextStage;
    // One value drives both: without a next stage the top-stage group appears and the button turns
    // grey. clickUpLayer has its own answer for that state, a toast.
    m_groupTopStage.visible = m_btnUpStage.grayed = !nextStage;
    m_btnUpStage.title = !nextStage ? MAX_STAGE : this.isAwakening ? AWAKE : UP_STAGE;
    m_btnUpStage.setRed(KnightRPUtil.checkKnightUpLayerRedPoint(roleUId));
    if (nextStage) this.showStageUpInfo(nextStage);
    else mroleUtil.setRoleLayerQualityInfo(m_itemQualityTop, this._curRoleInfo.breakLv);
  }

  private showStageUpInfo(nextStage: number): void {
    const { view, _curRoleInfo: hero } = this;
    mroleUtil.setRoleLayerQualityInfo(view.m_itemQuality1, hero.breakLv);
    mroleUtil.setRoleLayerQualityInfo(view.m_itemQuality2, nextStage);
    drawNextStage(view, view.m_listLayerUpAttr, hero, nextStage);
  }

  private clickUpLayer(): void {
    const { nextStage } = this;
    const { YES, NO } = mlang.text('ALERT');
    if (!nextStage) return mpopupUtil.toast(this.hub.mLang.MAX_STAGE);
    // Confirmation is asked just for the step that lands exactly on the configured stage. Were the
    // limit 6, a next stage of 6 would ask first, while 5 or 7 would go straight to the preview.
    if (nextStage !== CommonCfg.getGlobalNumber(GLOBAL_ID.KNIGHT_RESET_LIMIT)) return this.openPreview();
    mpopupUtil.alert({ msg: this.hub.mLang.UP_STAGE_LIMIT_TIP, yes: YES, no: NO, yesFunc: () => this.openPreview() });
  }

  private openPreview(): void {
    const { roleUId, roleId } = this._curRoleInfo;
    // Awakening returns here, so the guide is moved on only by an ordinary stage-up.
    if (this.isAwakening)
      return mmodule.showGuiModule(ModuleName.KnightAwakePreviewModule, {
        roleUId,
        cost: RoleCfg.getToAwakeCostItem(roleId),
      });
    mmodule.showGuiModule(ModuleName.KnightUpLayerPreviewModule, { roleUId });
    GuideLogic.instance.touchNextGuide(this.view.m_btnUpStage);
  }
}
