/*
 * Shows what one floor gives and who has cleared it, and leads on to the replay of a chosen
 * record. The records arrive ready in the open data, so nothing is fetched to show the panel.
 * Choosing one takes two steps: the tap sets a flag and asks the server, and the answer opens the
 * battle statistics only if the flag is set and the floor matches.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { showClearRecords, showClearRewards } from '#src/game/bases/clearRecords';
import { mbattleRecUIUtil } from '#src/game/features/record/BattleRecUIUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TowerRecordUIGui } from '#src/gen/gui/Tower';
import type { InfiniteStageRecordSC } from '#src/gen/messages';
import { TowerCfg } from '../TowerCfg';
import { mtowerConst } from '../TowerConst';
import { mtowerEvent } from '../TowerEvent';
import { TowerLogic } from '../TowerLogic';
import { mtowerProto } from '../TowerProto';

/** One floor's reward and clear records. */
@fClass('TowerTierModule')
export class TowerTierModule extends CompPanelUIBase<TowerRecordUIGui, OpenData<'TowerTierModule'>> {
  override guiCls = TowerRecordUIGui;
  override binderCls = TowerTierBinder;
  override depLogic = TowerLogic;
  override langKey = mtowerConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('TowerTierBinder')
class TowerTierBinder extends FViewBinder<TowerTierModule> {
  override initViews(): void {
    this.guiComp.m_listInfo.setVirtual();
    this.guiComp.m_listRew.setVirtual();
  }

  override addEvents(): void {
    this.listen(TowerLogic.instance, mtowerEvent.TOWER_PASS_RECORD_ID_INFO, this.onStatistics);
  }

  override updateLang(): void {
    this.guiComp.m_compTitRec.title = this.mLang.PASS_RECORD;
    this.guiComp.m_compPower.visible = false;
  }

  override update(): void {
    const { towerId, tierNum, recordList } = this.moduleData;
    const { m_compTit, m_listRew, m_listInfo, m_emptyTip } = this.guiComp;
    // A tower without a config row leaves its name undefined here instead of throwing.
    m_compTit.text = mstring.replaceString(this.mLang.TITLE, TowerCfg.getTowerGlobalCfg(towerId)?.TowerName, tierNum);
    showClearRewards(m_listRew, TowerCfg.getTowerTierRewCfg(towerId, tierNum));
    showClearRecords(m_listInfo, m_emptyTip, recordList, this.mLang.PASS_POWER, recordId => {
      // Marks that an answer is awaited. Without it, onStatistics would drop the reply.
      this.moduleData.showRecord = true;
      mtowerProto.towerPassRecordIdInfoReq(towerId, tierNum, recordId);
    });
  }

  private onStatistics({ towerId, layerId, fightId, dataList }: InfiniteStageRecordSC): void {
    const data = this.moduleData;
    // An answer that was not asked for, or that belongs to another tower or floor, is ignored. The
    // flag is left standing in that case, so the right answer can still come.
    if (!data.showRecord || towerId !== data.towerId || layerId !== data.tierNum) return;
    data.showRecord = false;
    // The sort runs on a copy, so the message keeps its own order, and it goes upward by the value
    // of win.
    mbattleRecUIUtil.showBattleRecord({
      fightId,
      fightType: mtowerConst.TOWERID_2_FIGHTTYPE[towerId],
      dataList: [...dataList].sort((a, b) => a.win - b.win),
    });
  }
}
