/*
 * Shows one boss with its tier ladder, skills, motto pictures and stage reward, and starts its
 * fights. The module class only names the view and the binder, which does the work. A tier chosen
 * in the ladder runs fight, which hands the request to startLadderFight; the reply reaches
 * KnightTrialLogic, whose event returns here and passes the fight data to BattleLogic. When the
 * battle ends the content is redrawn, and the next tier may follow. The binder keeps no progress
 * of its own: the current tier is derived from the logic at each read.
 */
import { EventManager, fClass, FViewBinder, mapplicationEvent, mmodule, mstring, type OpenData } from '#src/framework';
import { showFirstItem } from '#src/game/bases/ladderViews';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { mbattleRecUIUtil } from '#src/game/features/record/BattleRecUIUtil';
import { startLadderFight } from '#src/game/features/tower/ladderFight';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { KnightTrialChallengeUIGui } from '#src/gen/gui/KnightTrial';
import type { ChallengeStageRecordSC, ChallengeSweepSC } from '#src/gen/messages';
import type { UiLoader } from '#src/uikit';
import { type BossRow, KnightTrialCfg, type TierRow } from '../KnightTrialCfg';
import { mknightTrialEvent } from '../KnightTrialEvent';
import { KnightTrialLogic } from '../KnightTrialLogic';
import { mknightTrialProto } from '../KnightTrialProto';
import { type BossSkill, bossSkills } from './bossSkills';
import { KnightTrialModuleBase } from './KnightTrialModuleBase';
import { TierLadder } from './TierLadder';

/** The picture codes of the bosses who stand between plum trees; the others have pines. */
const PLUM_CODES = ['hxs', 'lsy'];

/** One boss: its tiers are fought and swept here. */
@fClass('KnightTrialChallengeModule')
export class KnightTrialChallengeModule extends KnightTrialModuleBase<
  KnightTrialChallengeUIGui,
  OpenData<'KnightTrialChallengeModule'>
> {
  override guiCls = KnightTrialChallengeUIGui;
  override binderCls = KnightTrialChallengeBinder;
}

@fClass('KnightTrialChallengeBinder')
class KnightTrialChallengeBinder extends FViewBinder<KnightTrialChallengeModule> {
  private ladder!: TierLadder;
  /**
   * Filled by drawContent; the item renderer and the click handler both index into it.
   */
  private skills: BossSkill[] = [];

  private get trialId(): number {
    return this.moduleData.trialId;
  }
  private get boss(): BossRow {
    // The assertion relies on the module being opened with a trial id that is in the config.
    return KnightTrialCfg.getGlobalBossCfg(this.trialId)!;
  }
  /** The next to fight, or the top one once all are passed. */
  private get tier(): TierRow {
    // With 12 tiers passed this is 13; with MaxTower 100 and 100 passed, 101 is cut back to 100. A
    // boss without a record counts as 0 passed and gives tier 1.
    const next = KnightTrialLogic.instance.getPassedTier(this.trialId) + 1;
    return KnightTrialCfg.getBossTierCfg(this.trialId, Math.min(next, this.boss.MaxTower))!;
  }

  override initViews(): void {
    const { m_listLayer, m_listSkill } = this.guiComp;
    this.ladder = new TierLadder(m_listLayer, tier => this.fight(tier));
    m_listSkill.itemRenderer = (i, cell) => mitemUtil.setSkillIcon(this.skills[i]!.skillId, cell.m_iconSkill.m_icon);
  }

  override addEvents(): void {
    const { m_listSkill, m_stageReward, m_btnRank, m_btnRecord, m_btnDiscuss } = this.guiComp;
    m_listSkill.onClickItem(i => {
      const { skillId, level, layer } = this.skills[i]!;
      muiUtil.showSkillPreview(skillId, level, layer);
    });
    m_stageReward.onClick(() =>
      mmodule.showGuiModule(ModuleName.KnightTrialPeriodRewModule, { trialId: this.trialId }),
    );
    m_btnRank.onClick(() => mrankUIUtil.showRankByKnightTrailId(this.trialId));
    m_btnRecord.onClick(() =>
      mmodule.showGuiModule(ModuleName.KnightTrialRecordModule, {
        trialId: this.trialId,
        tierNum: this.tier.ChallengeNumber,
      }),
    );
    m_btnDiscuss.onClick(() =>
      DisscussLogic.instance.showDisscuss(this.trialId, this.boss.BossName, mdisscussConst.DISSCUSS_FUNCTION_ID.TRIAL),
    );

    const logic = KnightTrialLogic.instance;
    // The reply names its boss; a fight of another trial is ignored here.
    this.listen(logic, mknightTrialEvent.FIGHT, ({ challengeId, fightInfo }) => {
      if (challengeId === this.trialId) BattleLogic.instance.setFightInfo(fightInfo);
    });
    this.listen(EventManager.instance, mapplicationEvent.ON_WIN_RESIZE, () => this.ladder.show(this.trialId));
    this.listen(logic, mknightTrialEvent.GET_INFO, () => this.guiComp.m_listLayer.refresh());
    this.listen(logic, mknightTrialEvent.SWEEP, this.onSweep);
    this.listen(logic, mknightTrialEvent.RECORD_DETAIL_INFO, this.onStatistics);
    this.listen(logic, mknightTrialEvent.STAGE_REWARD, this.drawStageReward);
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.drawRankRed);
  }

  /**
   * The figure, name and discuss button are drawn here alone; after a battle drawContent runs
   * without them.
   */
  override update(): void {
    const { m_role, m_lblName, m_btnDiscuss } = this.guiComp;
    this.drawContent();
    mroleUtil.setRoleAni(m_role.m_3dIcon, this.tier.RoleID, 'HeroChallenge', this.module);
    m_lblName.text = this.boss.BossName;
    m_btnDiscuss.visible = this.boss.IsComment === mdisscussConst.ISCOMMENT_FLAG;
    this.drawRankRed();
  }

  private drawContent(): void {
    this.ladder.show(this.trialId);
    this.drawTierTexts();
    // Assigned before numItems, since setting the count makes the list render its cells from this
    // array.
    this.skills = bossSkills(this.tier.RoleID);
    this.guiComp.m_listSkill.numItems = this.skills.length;
    this.drawStageReward();
  }

  private drawTierTexts(): void {
    const { m_lblMotto1, m_lblMotto2, m_leftFrame, m_rightFrame, m_lblTit } = this.guiComp;
    const show = (name: string, target: UiLoader) =>
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.KnightTrial, name, target);
    const code = KnightTrialCfg.getTextCfg(this.tier.TextID)?.Text ?? '';
    const hasPlums = PLUM_CODES.includes(code);
    // The code becomes part of the picture name: 'hxs' gives M_tz_duib_hxs1 and M_tz_duib_hxs2 for
    // the two motto loaders.
    show(`M_tz_duib_${code}1`, m_lblMotto1);
    show(`M_tz_duib_${code}2`, m_lblMotto2);
    show(hasPlums ? 'M_tz_mei_left' : 'M_tz_song_left', m_leftFrame);
    show(hasPlums ? 'M_tz_mei_right' : 'M_tz_song_right', m_rightFrame);
    m_lblTit.text = mstring.replaceString(this.mLang.TIER_NUM, this.tier.ChallengeNumber);
  }

  private drawStageReward(): void {
    const logic = KnightTrialLogic.instance;
    const { m_stageReward: widget } = this.guiComp;
    // A reward that can be taken goes before the next one to reach; with neither left the widget
    // is hidden.
    const due = logic.getKnightTrialStageReward(this.trialId);
    const shown = due ?? logic.getNextStageRewardCfg(this.trialId);
    widget.visible = !!shown;
    if (!shown) return;
    widget.m_iconCanGet.visible = !!due;
    widget.m_groupTip.visible = !due;
    // Tiers still to pass: the next reward at 15 with 12 passed shows 3.
    if (!due) widget.m_fntNum.text = String(shown.ChallengeNumber - logic.getPassedTier(this.trialId));
    showFirstItem(widget.m_item, shown.KeyRewardID, !!due);
  }

  private drawRankRed(): void {
    this.guiComp.m_btnRank.setRed(KnightTrialLogic.instance.hasAllProRewCanGet(this.trialId));
  }

  private onSweep({ challengeId }: ChallengeSweepSC): void {
    // Sweep replies for other bosses must not refresh this list or be reported under this boss's
    // mission.
    if (challengeId !== this.trialId) return;
    this.guiComp.m_listLayer.refresh();
    mthinkUtil.cleanUp(this.tier.MissionID, this.tier.RoleID);
  }

  /** Asked for by the panel of clear records. The defeated side is listed first. */
  private onStatistics({ fightId, dataList }: ChallengeStageRecordSC): void {
    // The data is copied before sorting, because sort works in place and the reply object is
    // shared with the event's other listeners.
    mbattleRecUIUtil.showBattleRecord({
      fightId,
      fightType: FIGHT_TYPE.KNIGHT_TRIAL,
      dataList: [...dataList].sort((a, b) => b.win - a.win),
    });
  }

  /**
   * Starts the given tier, which stays fixed for this call even though this.tier moves on once a
   * won fight raises the passed count. The follow-up goes to tier + 1, so each round through
   * goOnTo calls fight again with its own number.
   */
  private fight(tier: number, autoFight = false): void {
    const { trialId } = this;
    startLadderFight({
      mode: '名侠试炼',
      id: trialId,
      tier,
      missionId: KnightTrialCfg.getBossTierCfg(trialId, tier)!.MissionID,
      choices: KnightTrialLogic.instance,
      prepare: {
        fightType: FIGHT_TYPE.KNIGHT_TRIAL,
        autoFight,
        nextFunc: () => this.goOnTo(tier + 1),
        hasNext: () => this.isOpen(tier + 1),
      },
      callbacks: {
        battleReqFunc: () => mknightTrialProto.bossFightReq(trialId),
        // The fight reply has already updated the passed tier in the logic, so a redraw without a
        // new info request shows the new state.
        battleEndFunc: () => this.drawContent(),
      },
    });
  }

  /**
   * Searches the tier list directly, so a tier past the last one is just false and does not end in
   * miss. Unlike tipTrialTierNumUnlock it does not ask for a toast.
   */
  private isOpen(tier: number): boolean {
    const row = KnightTrialCfg.getBossAllTierCfg(this.trialId)?.find(one => one.ChallengeNumber === tier);
    return !!row && UnlockLogic.instance.isUnlockByCfg(row);
  }

  private goOnTo(tier: number): void {
    // Checks again, so the step does not depend on hasNext having been asked first. The auto-next
    // choice is read at this point, so a change made during the battle counts.
    if (this.isOpen(tier)) this.fight(tier, KnightTrialLogic.instance.isAutoNext(this.trialId));
  }
}
