import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { ActivityBattlePassLogic } from '#src/game/features/pass/ActivityBattlePassLogic';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { type BagItemSourceItemGui, BagItemSourceUIGui } from '#src/gen/gui/Bag';
import { BagLogic } from '../BagLogic';
import { followGoods } from '../followGoods';
import { ItemCfg } from '../ItemCfg';
import { drawHead, fitSheetToList } from './itemSheet';

type Source = Row<'itemsource'>;

const BATTLE_PASS = 6602;
/** The kind of `_getActivityTime` that reads an event's open hours. */
const OPEN_HOURS = 2;
const LIST_HEIGHT = { LEAST: 96, MOST: 570 };

const hasPages = (functionId: number): boolean => functionId >= 6100 && functionId <= 6200;

/** Where to get an item, with a way to each place that is open. */
@fClass('BagItemSourceModule')
export class BagItemSourceModule extends CompPanelUIBase<BagItemSourceUIGui, OpenData<'BagItemSourceModule'>> {
  override guiCls = BagItemSourceUIGui;
  override binderCls = BagItemSourceBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagItemSourceBinder')
class BagItemSourceBinder extends FViewBinder<BagItemSourceModule> {
  private sources: Source[] = [];

  override initViews(): void {
    this.guiComp.m_listSource.itemRenderer = (i, row) => this.drawSource(row, this.sources[i]!);
  }

  /** A purchase at the place that the panel led to changes the count below it. */
  override addEvents(): void {
    followGoods(this, () => this.drawCount(BagLogic.instance.getItemNumById(this.moduleData.itemId)));
  }

  private drawCount(num: number): void {
    drawHead(this.guiComp, ItemCfg.getItemCfgById(this.moduleData.itemId)!, mstring.numFormat(num));
  }

  override update(): void {
    const { m_centerNode, m_listSource, m_lblEmpty } = this.guiComp;
    const { num, source } = this.moduleData;
    this.drawCount(num);
    this.sources = source.flatMap(id => ItemCfg.getItemSource(id) ?? []);
    m_listSource.reset();
    m_listSource.numItems = this.sources.length;
    m_lblEmpty.visible = !this.sources.length;
    fitSheetToList(m_centerNode, m_listSource, LIST_HEIGHT.MOST, LIST_HEIGHT.LEAST);
  }

  /** What was done at one place may have opened another. */
  override onBeVisible(): void {
    this.guiComp.m_listSource.refresh();
  }

  private drawSource(row: BagItemSourceItemGui, source: Source): void {
    const reason = whyClosed(source);
    row.m_txtSource.text = source.ButtonDes;
    row.m_txtCondition.text = reason ?? '';
    row.m_btnGo.visible = reason === null;
    row.m_btnGo.setClick(() => goTo(source));
  }
}

/** Null where the place is open. */
function whyClosed({ FunctionID, ActivityID }: Source): string | null {
  const unlock = UnlockLogic.instance;
  const place = GuideCfg.getFunctionCfgByFunctionId(FunctionID);
  if (!place) return '未开启';
  const { MainFunction } = place;
  if (MainFunction && !unlock.isUnlockByFunctionId(MainFunction))
    return unlock.getUnlockTipByCfg(GuideCfg.getFunctionCfgByFunctionId(MainFunction)!);
  if (!unlock.isUnlockByCfg(place)) return unlock.getUnlockTipByCfg(place);
  if (munlockUIUtil.shopTypeOf(FunctionID) === mstoreConst.SHOP_TYPE.GANG) {
    if (!muser.myData.checkIsInJunto()) return '未加入帮派';
    if (!JuntoLogic.instance.checkBuildingUnLock(BUILD_ID.STORE)) return '未开启';
  }
  if (ActivityID && !ActivityLimitLogic.instance._getActivityTime(ActivityID, OPEN_HOURS)?.isOpening) return '未开启';
  if (FunctionID === BATTLE_PASS && !ActivityBattlePassLogic.instance.getBattlePassAll().size) return '未开启';
  return null;
}

function goTo({ FunctionID, BusinessID }: Source): void {
  const open = (data: Record<string, unknown>) => munlockUIUtil.showGuiModuleByFunctionId(FunctionID, data);
  const shopType = munlockUIUtil.shopTypeOf(FunctionID);
  if (BattleLogic.instance.isFightIng) mpopupUtil.toast('战斗中无法跳转');
  else if (BusinessID) open({ activityInfo: ActivityLogic.instance.getActivityInfoByBusinessId(BusinessID) });
  else if (hasPages(FunctionID)) open({ showPage: mstoreConst.ID_CONFIG[FunctionID], isJump: true });
  else if (shopType !== null) StoreLogic.instance.showModule(shopType);
  else open({});
}
