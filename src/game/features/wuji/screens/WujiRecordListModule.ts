/*
 * Shows a level's heading, its first-clear rewards and the players who have cleared it. The module
 * only pairs the generated view with the binder, whose update takes everything from the opening
 * data and the level table and fills the view in one pass.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { showClearRecords, showClearRewards } from '#src/game/bases/clearRecords';
import { WujizhenRecordUIGui } from '#src/gen/gui/Wuji';
import { WujiCfg } from '../WujiCfg';
import { mwujiProto } from '../WujiProto';
import { WujiPanelBase } from './WujiPanelBase';
import { sureItems } from './wujiViews';

/** A level's first reward, and who has cleared it. */
@fClass('WujiRecordListModule')
export class WujiRecordListModule extends WujiPanelBase<WujizhenRecordUIGui, OpenData<'WujiRecordListModule'>> {
  override guiCls = WujizhenRecordUIGui;
  override binderCls = WujiRecordListBinder;
}

@fClass('WujiRecordListBinder')
class WujiRecordListBinder extends FViewBinder<WujiRecordListModule> {
  override update(): void {
    const { chapterId, levelId, recordList } = this.moduleData;
    const { m_labelTit, m_listRew, m_listRecord, m_emptyTip } = this.guiComp;
    const { LevelHeading, FirstRewards } = WujiCfg.getLevelCfg(levelId)!;
    m_labelTit.text = `关卡${LevelHeading}`;
    // A level with no FirstRewards gives an empty item list here, not an error.
    showClearRewards(m_listRew, sureItems(FirstRewards));
    // The callback receives only the record's id; chapter and level come from the opening data.
    showClearRecords(m_listRecord, m_emptyTip, recordList, this.mLang.RECORD.PASS_POWER, recordId =>
      mwujiProto.onWujiLevelRecordReq({ chapterId, levelId, recordId }),
    );
  }
}
