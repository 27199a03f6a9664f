/*
 * Lists each earning of each building in one region, with its amount, hourly rate and a bar that
 * fills up to a time limit. Opening the panel asks for the world info, and the answers redraw the
 * rows through the events that the binder listens to. Between answers a timer advances the bars
 * each second from the last known run time, and asks again once a minute. The earnings array holds
 * only id pairs; the figures are looked up in WorldLogic at each draw, so they are those of the
 * latest answer.
 */
import { fClass, FViewBinder, mstring, mtime, type OpenData } from '#src/framework';
import { type WorldAreaTreasureRewItemGui, WorldAreaTreasureUIGui } from '#src/gen/gui/SceneMap';
import type { BuildEarnProfiInfo } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldCfg } from '../../WorldCfg';
import { mworldEvent } from '../../WorldEvent';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { MINUTE, mworldUtil } from '../../WorldUtil';
import { drawRate } from './drawEarning';

/**
 * Points to a record without copying it; recordOf turns the pair into the current figures.
 */
interface Earning {
  buildId: number;
  profitId: number;
}

/** What the buildings of one region have earned. */
@fClass('WorldBuildEarnModule')
export class WorldBuildEarnModule extends CompPanelUIBase<WorldAreaTreasureUIGui, OpenData<'WorldBuildEarnModule'>> {
  override guiCls = WorldAreaTreasureUIGui;
  override binderCls = WorldBuildEarnBinder;
  override depLogic = WorldLogic;
  override langKey = 'WORLD' as const;
  override defData: PanelOptions = { emptyClose: true };

  protected override beforeShow(): void {
    super.beforeShow();
    mworldProto.worldInfoReq();
  }
}

@fClass('WorldBuildEarnBinder')
class WorldBuildEarnBinder extends FViewBinder<WorldBuildEarnModule> {
  private earnings: Earning[] = [];
  /** When the amounts were last asked for. */
  private askedAt = 0;

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this.drawRow(row, this.earnings[i]!);
    m_list.setVirtual();
  }

  override addEvents(): void {
    const world = WorldLogic.instance;
    this.guiComp.m_btnOneKey.onClick(() => mworldProto.toGetTreasureEarnReq(this.moduleData.mapId));
    this.listen(world, [mworldEvent.WORLD_INFO, mworldEvent.UPDATE_BUILD_EARN, mworldEvent.UPDATE_MAP_ERAN], () =>
      this.drawRows(),
    );
  }

  override update({ mapId }: OpenData<'WorldBuildEarnModule'>): void {
    const { m_compTit, m_list } = this.guiComp;
    m_compTit.text = mstring.replaceString(this.mLang.BUILD_EARN_TITLE, WorldCfg.getWorldMapCfg(mapId)!.MapName);
    // Without this, a region with as many earnings as the one before would look unchanged to
    // drawRows, which would then refresh the old rows instead of building new ones.
    m_list.numItems = 0;
    this.drawRows();
    // The request itself is made in the module's beforeShow; the stamp here starts the minute that
    // onSecond counts.
    this.askedAt = mtime.getTime();
    this.module.timer.schedule(this, 1, () => this.onSecond());
    if (this.earnings.length) mtweenUtil.tweenVListItem(m_list);
  }

  /** The amounts are the server's, and grow while the panel stands open. */
  private onSecond(): void {
    this.drawTimes();
    if (mtime.getTime() - this.askedAt < MINUTE) return;
    // Stamped on asking, not on the answer, so a slow answer does not bring a new request every
    // second.
    this.askedAt = mtime.getTime();
    mworldProto.worldInfoReq();
  }

  private drawRows(): void {
    const { m_list, m_btnOneKey } = this.guiComp;
    // One entry for each building and profit, in the configured order of buildings. With Build [5,
    // 6], profits [1, 2] for 5 and nothing known of 6, the pairs are (5, 1) and (5, 2).
    this.earnings = WorldCfg.getWorldMapCfg(this.moduleData.mapId)!.Build.flatMap(buildId =>
      (WorldLogic.instance.getBuildEarn(buildId)?.list ?? []).map(profitId => ({ buildId, profitId })),
    );
    // With an equal count the rows are redrawn in place, which leaves a running entrance tween
    // alone. With another count the tween is ended first, as it works on rows that are about to
    // change.
    if (m_list.numItems === this.earnings.length) m_list.refresh();
    else {
      mtweenUtil.killTweenAndResetVListItem(m_list);
      m_list.numItems = this.earnings.length;
    }
    // Shown as soon as one earning has something to collect.
    m_btnOneKey.visible = this.earnings.some(earning => !!this.recordOf(earning)?.itemNum);
  }

  private recordOf({ buildId, profitId }: Earning): BuildEarnProfiInfo | undefined {
    return WorldLogic.instance.getBuildProfitData(this.moduleData.mapId, buildId, profitId);
  }

  private drawRow(row: WorldAreaTreasureRewItemGui, earning: Earning): void {
    const record = this.recordOf(earning);
    if (!record) return;
    row.m_lblTit.text = WorldCfg.getWorldBuildCfg(earning.buildId)!.BuildName;
    drawRate(row.m_compIconText, record);
    this.drawTime(row, earning);
    mitemUtil.setItemInfo(row.m_item, record.itemId, mstring.numFormat(record.itemNum));
    row.m_btnGet.grayed = record.itemNum < 1;
    // Set at each draw, because a row of a virtual list is reused for other earnings and must
    // collect the one it shows now.
    row.m_btnGet.setClick(() => {
      // All are on their way already.
      if (!GameProxy.instance.isWaitingFor(PacketID.WS_MSG_TREASURE_GET_BUILD_EARN))
        mworldProto.buildTreasureEarnReq(earning.buildId, earning.profitId);
    });
  }

  private drawTimes(): void {
    const { m_list } = this.guiComp;
    // A virtual list has children only for the rows in view, so a child's index is not its place
    // in earnings: after scrolling, child 0 may show earning 7. Amounts and icons are left alone
    // here, since only the time moves between answers.
    m_list.children.forEach((row, i) =>
      this.drawTime(row as WorldAreaTreasureRewItemGui, this.earnings[m_list.childIndexToItemIndex(i)]!),
    );
  }

  private drawTime({ m_progress, m_ctrlFull }: WorldAreaTreasureRewItemGui, earning: Earning): void {
    const record = this.recordOf(earning);
    const told = WorldLogic.instance.getBuildEarn(earning.buildId)?.time;
    if (!record || !told) return;
    const { limit } = record;
    // The record's run time was right at the moment it was told, so the milliseconds since then
    // are added.
    const runTime = record.runTime + mtime.getTime() - told;
    const isFull = mworldUtil.isProfitRunFull(runTime, limit);
    // The run time is in milliseconds and the limit in minutes, so limit * 600 is one percent of
    // the whole. With a limit of 120 and 3,600,000 ms run, 3,600,000 / 72,000 gives 50. A full run
    // is set to 100 outright, so the bar does not grow past its end.
    m_progress.value = isFull ? 100 : Math.floor(runTime / (limit * 600));
    m_progress.m_lblTime.text = isFull ? this.mLang.PROFIT_FULL : mtime.convertSec2HHMMSS(runTime / 1000);
    m_ctrlFull.selectedPage = yesNo(isFull);
  }
}
