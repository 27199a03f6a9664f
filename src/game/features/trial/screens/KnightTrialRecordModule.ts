/*
 * Shows what one tier of a boss gives and who has cleared it. The rewards come from the config and
 * are there at once, while the records are requested before showing and filled in when RECORD_INFO
 * arrives. Until then the list is empty and the title is the layout's own.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { showClearRecords, showClearRewards } from '#src/game/bases/clearRecords';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightTrialRecordUIGui } from '#src/gen/gui/KnightTrial';
import type { ChallengeRecordListSC } from '#src/gen/messages';
import { KnightTrialCfg } from '../KnightTrialCfg';
import { mknightTrialEvent } from '../KnightTrialEvent';
import { KnightTrialLogic } from '../KnightTrialLogic';
import { mknightTrialProto } from '../KnightTrialProto';

/** One tier's reward and clear records. The challenge screen below opens a record's statistics. */
@fClass('KnightTrialRecordModule')
export class KnightTrialRecordModule extends CompPanelUIBase<
  KnightTrialRecordUIGui,
  OpenData<'KnightTrialRecordModule'>
> {
  override guiCls = KnightTrialRecordUIGui;
  override binderCls = KnightTrialRecordBinder;
  override depLogic = KnightTrialLogic;
  override langKey = 'KNIGHT_TRIAL' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightTrialRecordBinder')
class KnightTrialRecordBinder extends FViewBinder<KnightTrialRecordModule> {
  /** The layout's own, shown until the records arrive. */
  private plainTitle = '';

  override initViews(): void {
    // Has to be read before onRecords first overwrites the label; update puts it back.
    this.plainTitle = this.guiComp.m_labelTit.text;
  }

  override addEvents(): void {
    this.listen(KnightTrialLogic.instance, mknightTrialEvent.RECORD_INFO, this.onRecords);
  }

  override beforeShow(): void {
    mknightTrialProto.bossPassRecordInfoReq(this.moduleData.trialId, this.moduleData.tierNum);
  }

  override update(): void {
    const { trialId, tierNum } = this.moduleData;
    const { m_listRew, m_listRecord, m_emptyTip, m_labelTit } = this.guiComp;
    showClearRewards(m_listRew, KnightTrialCfg.getBossTierRewCfg(trialId, tierNum));
    // Clears what an earlier tier may have left. The empty tip is hidden too, as it is not yet
    // known whether there are records.
    m_listRecord.reset();
    m_emptyTip.visible = false;
    m_labelTit.text = this.plainTitle;
  }

  private onRecords({ challengeId, num }: ChallengeRecordListSC): void {
    const { trialId, tierNum } = this.moduleData;
    // The event is shared by all tiers, so an answer for another one is ignored. With tier 10
    // open, records of tier 9 must not appear under its title.
    if (challengeId !== trialId || num !== tierNum) return;
    const { m_labelTit, m_labelTit2, m_labelRecord, m_listRecord, m_emptyTip } = this.guiComp;
    const { TITLE, TIT_RECORD, TIT_REW, PASS_POWER } = this.mLang.RECORD;
    m_labelTit.text = mstring.replaceString(TITLE, KnightTrialCfg.getGlobalBossCfg(trialId)?.BossName, tierNum);
    m_labelTit2.title = TIT_REW;
    m_labelRecord.title = TIT_RECORD;
    // The message serves to match the tier; the rows come from the logic's store, and a tier
    // without an entry gives an empty list.
    const records = KnightTrialLogic.instance.getBossRecord(trialId, tierNum)?.recordList ?? [];
    showClearRecords(m_listRecord, m_emptyTip, records, PASS_POWER, recordId =>
      mknightTrialProto.bossPassRecordIdInfoReq(trialId, tierNum, recordId),
    );
  }
}
