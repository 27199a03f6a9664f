/*
 * Lists a boss's stage rewards and lets the player claim them. Each update works out all rows from
 * the reward table and the boss's progress in KnightTrialLogic. A claim goes out as a request and
 * changes nothing here; the rows follow when STAGE_REWARD is reported.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { type StageReward, StageRewardList } from '#src/game/bases/StageRewardList';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type KnightTrialPeriodRewItemGui, KnightTrialPeriodRewUIGui } from '#src/gen/gui/KnightTrial';
import { ALL_STAGES } from '../KnightTrialConst';
import { mknightTrialEvent } from '../KnightTrialEvent';
import { KnightTrialLogic } from '../KnightTrialLogic';
import { mknightTrialProto } from '../KnightTrialProto';

/** A boss's stage rewards, in the order of their tiers. */
@fClass('KnightTrialPeriodRewModule')
export class KnightTrialPeriodRewModule extends CompPanelUIBase<
  KnightTrialPeriodRewUIGui,
  OpenData<'KnightTrialPeriodRewModule'>
> {
  override guiCls = KnightTrialPeriodRewUIGui;
  override binderCls = KnightTrialPeriodRewBinder;
  override depLogic = KnightTrialLogic;
  override langKey = 'KNIGHT_TRIAL' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightTrialPeriodRewBinder')
class KnightTrialPeriodRewBinder extends FViewBinder<KnightTrialPeriodRewModule> {
  private list!: StageRewardList<KnightTrialPeriodRewItemGui>;

  override initViews(): void {
    // A call without a tier stands for claiming all stages at once.
    this.list = new StageRewardList(this.guiComp, (tier = ALL_STAGES) =>
      mknightTrialProto.toKnightTrialStageRewardReq(this.moduleData.trialId, tier),
    );
  }

  override addEvents(): void {
    this.listen(KnightTrialLogic.instance, mknightTrialEvent.STAGE_REWARD, this.update);
  }

  override update(): void {
    const logic = KnightTrialLogic.instance;
    const { trialId } = this.moduleData;
    // Without info on the boss nothing counts as reached or picked, so no reward is offered.
    const { num = 0, stagePicked = [] } = logic.getBossInfo(trialId) ?? {};
    // Picked is tested before reached, since a picked stage is also reached. With num 12 and stage
    // 5 picked, stage 5 is 'geted', 10 is 'canGet' and 15 is 'notOver'.
    const stages = logic
      .getAllStageRewardCfg(trialId)
      .map(({ ChallengeNumber: tier, KeyRewardID: rewardId }): StageReward => ({
        tier,
        rewardId,
        state: stagePicked.includes(tier) ? 'geted' : tier <= num ? 'canGet' : 'notOver',
      }));
    this.list.show(stages, this.mLang);
    // The first that can be taken, or else the next to reach.
    const open = stages.findIndex(({ state }) => state !== 'geted');
    // Nothing to scroll for 0, which is the top row, or for -1, when all have been taken.
    if (open > 0) this.guiComp.m_listItem.scrollToView(open);
  }
}
