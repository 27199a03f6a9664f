/*
 * Shows the list of past sword fights and leads from a row to its statistics, its replay or a
 * revenge. The window asks for the records before it is shown, and the taps only send requests;
 * the listeners set in `addEvents` do the rest when the answers arrive. A revenge goes through two
 * replies: the first brings the target and opens the opponent screen, and only the start button
 * there sends the revenge itself. That second reply is handled outside the binder, on
 * `SwordLogic`.
 */
import { fClass, mmodule } from '#src/framework';
import { BattleADRecordBinder, BattleADRecordModule } from '#src/game/bases/BattleADRecordModule';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbattleRecUIUtil } from '#src/game/features/record/BattleRecUIUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { BattleADRecordItemGui } from '#src/gen/gui/Lobby';
import type * as msg from '#src/gen/messages';
import { mswordConst } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordProto } from '../SwordProto';
import { mswordUtil } from '../SwordUtil';
import { FIGHT_COST, mswordUIUtil } from './SwordUIUtil';

/** The player's attacks and defences, to be looked at, replayed and avenged. */
@fClass('SwordADRecordModule')
export class SwordADRecordModule extends BattleADRecordModule {
  /**
   * `SwordADRecordBinder` is declared further down. The field is filled when an instance is made,
   * so none may be made before the module has finished loading.
   */
  override binderCls = SwordADRecordBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
}

@fClass('SwordADRecordBinder')
class SwordADRecordBinder extends BattleADRecordBinder {
  protected override mRevengeItem = FIGHT_COST;

  protected override initTitle(): void {
    this.guiComp.m_compTit.text = mswordUtil.lang.AD_REC.TIT;
  }

  protected override setItemScore(row: BattleADRecordItemGui): void {
    row.m_compRank.icon = `ui://${PkgBundleName.Icon}/W_icon_jifenb`;
  }

  override addEvents(): void {
    const sword = SwordLogic.instance;
    this.listen(sword, mswordEvent.SWORD_AD_RECORD, ({ infos }) => this.setRecList(infos));
    this.listen(sword, mswordEvent.SWORD_AD_REC_DATA, ({ reportId, fightRecordList }) => {
      // Only asks for the fight; the replay opens when `SWORD_AD_FIGHT_DATA` arrives.
      const playFunc = () => mswordProto.toGetADRecordFightDataReq(reportId);
      mbattleRecUIUtil.showBattleRecord({ fightId: reportId, dataList: fightRecordList, playFunc });
    });
    this.listen(sword, mswordEvent.SWORD_AD_FIGHT_DATA, ({ fightInfo }) =>
      mbattleRecUIUtil.showBattleByReplay(fightInfo),
    );
    this.listen(sword, mswordEvent.SWORD_AD_REVENGE_TARGET, this.onRevengeTarget);
  }

  override beforeShow(): void {
    mswordProto.toGetADRecordReq();
  }

  /** Only while the matches are on. */
  override updateRevenge(index: number, row: BattleADRecordItemGui): void {
    // The base class decides first, and the line below can only withdraw its offer. In the other
    // order the base could set it again.
    super.updateRevenge(index, row);
    if (!SwordLogic.instance.isMatchIng()) row.m_ctrlRevenge.selectedPage = 'no';
  }

  protected override onClickRecord({ info }: msg.HuaShanSwordFightInfo): void {
    mswordProto.toGetADRecordDataReq(info.uuid);
  }

  protected override onClickRevenge({ info }: msg.HuaShanSwordFightInfo): void {
    // The daily limit comes before the coin, so a player without revenges left is not led to buy
    // one.
    if (!mswordUtil.checkHasRevengeCount(true)) return;
    if (BagLogic.instance.checkItemEnough(FIGHT_COST.itemId, FIGHT_COST.num, true))
      mswordProto.toGetADRevengeTargetReq(this.getTypeByCurPage(), info.uuid);
    else mswordUIUtil.showBuySword();
  }

  private onRevengeTarget({ matchInfo, type, reportId }: msg.HuaShanSwordFightRevengeTargetSC): void {
    // The reply may come when another window already lies on top; it is then dropped instead of
    // opening the opponent screen over it.
    if (!this.isOnTop) return;
    const groupId = SwordLogic.instance.getSwordScenceInfo()?.groupId;
    if (!groupId) return mpopupUtil.toast(mswordUtil.lang.PRE_VS.NO_SIGN_TIP);
    // Handed over, not called: the revenge is sent only when the opponent screen starts the fight.
    const startFightReqFunc = () => startRevenge(type, reportId);
    mmodule.showGuiModule(ModuleName.SwordPreVSModule, { groupId, fightMatchData: matchInfo, startFightReqFunc });
  }
}

/** The logic itself listens, since the reply may come after the reports have closed. It goes on as a match's would. */
function startRevenge(type: number, reportId: string): void {
  const sword = SwordLogic.instance;
  mswordProto.toADRecRevengeReq(type, reportId);
  // Clears a listener left by an earlier revenge that got no reply; otherwise one reply would be
  // handled twice.
  sword.removeEvent(sword, mswordEvent.SWORD_AD_REVENGE_DATA);
  sword.addEvent(sword, mswordEvent.SWORD_AD_REVENGE_DATA, ({ data }) => {
    mswordProto.toGetADRecordReq();
    sword.removeEvent(sword, mswordEvent.SWORD_AD_REVENGE_DATA);
    sword.setRevengeCount(data.revengeCount);
    // The same event as after a match, so the fight is shown by the same listeners. The new
    // revenge count is set before it.
    sword.dispatchEventWith(mswordEvent.SWORD_FIGHT_RESP, data.fightSC);
  });
}
