/*
 * Lists the configured functions with their state and rewards, and claims all waiting rewards with
 * one request. A row's state is stored nowhere: it is worked out from the waiting rewards and the
 * unlock rules, both for sorting and for drawing. An opening draws what is already known and asks
 * the server for the list; the result event then sorts and draws again.
 */
import { fClass, FViewBinder, mlang } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { GuidePreviewGui, type GuideRewrdItemGui } from '#src/gen/gui/Guide';
import { FuncPreviewLogic } from '../../FuncPreviewLogic';
import { GuideCfg } from '../../GuideCfg';
import { CLAIM_ALL } from '../../GuideConst';
import { GUIDE_EVENT_ID } from '../../GuideEvent';
import { mguideProto } from '../../GuideProto';
import { UnlockLogic } from '../../UnlockLogic';

/** In the order in which rows are listed. */
const STATES = ['ready', 'locked', 'taken'] as const;

/** The functions that open along the road, with their rewards. */
@fClass('GuidePreviewModule')
export class GuidePreviewModule extends CompPanelUIBase<GuidePreviewGui> {
  override guiCls = GuidePreviewGui;
  override binderCls = GuidePreviewBinder;
  override depLogic = FuncPreviewLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('GuidePreviewBinder')
class GuidePreviewBinder extends FViewBinder<GuidePreviewModule> {
  private rows: Row<'scene_function'>[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    // Reads `this.rows` at drawing time, so the array must be replaced before numItems is set.
    m_mlist.itemRenderer = (i, row) => drawFunction(row, this.rows[i]!);
    // Cells of a virtual list are reused for other rows, so drawFunction has to set every changing
    // property each time.
    m_mlist.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_receiveAllBtn.onClick(() => {
      if (waiting().length) mguideProto.getGuideRewardReq({ funcType: CLAIM_ALL });
      else mpopupUtil.toast(mlang.text('TOAST').NOT_RECEIVE);
    });
    this.listen(FuncPreviewLogic.instance, GUIDE_EVENT_ID.UPDATE_GUIDE_RESULT, this.updateList);
  }

  /** Functions may have opened since the last list. */
  override update(): void {
    mguideProto.getGuidelistReq();
    this.guiComp.m_mlist.reset();
    this.updateList();
  }

  private updateList(): void {
    const rank = (row: Row<'scene_function'>) => STATES.indexOf(stateOf(row));
    // Object.values gives a new array, so the sort leaves the config table alone. A ready row with
    // ShowOrder 9 comes before a locked one with ShowOrder 1, as 0 - 1 is negative; equal ranks
    // give 0 and fall through to ShowOrder.
    this.rows = Object.values(GuideCfg.getFunPreViewCfg() ?? {}).sort(
      (a, b) => rank(a) - rank(b) || a.ShowOrder - b.ShowOrder,
    );
    this.guiComp.m_mlist.numItems = this.rows.length;
    this.guiComp.m_canClaim.selectedPage = yesNo(waiting().length);
  }
}

/**
 * Until funRew is there the list is empty, so no row counts as ready.
 */
const waiting = () => FuncPreviewLogic.instance.funRew?.functionRewardList ?? [];

function stateOf({ FunctionID }: Row<'scene_function'>): (typeof STATES)[number] {
  // Checked before the unlock state, so an open function with an unclaimed reward is 'ready'.
  // 'taken' therefore means open with nothing waiting, which includes a row that has no reward.
  if (waiting().some(({ functionId }) => functionId === FunctionID)) return 'ready';
  return UnlockLogic.instance.isUnlockByFunctionId(FunctionID) ? 'taken' : 'locked';
}

function drawFunction(view: GuideRewrdItemGui, row: Row<'scene_function'>): void {
  const state = stateOf(row);
  const goods = row.RewardID ? RewardCfg.getRewardCfg(row.RewardID, true) : [];
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, row.FunctionIcon, view.m_guideIcon);
  view.m_guideIcon.grayed = state === 'locked';
  view.m_nameLabel.text = row.FunctionName;
  view.m_contentLabel.text =
    state === 'locked' ? UnlockLogic.instance.getUnlockTipByCfg(row) : mlang.text('GUIDE').OPENED;
  // The first reward goes to m_item1 and the second to m_item0; a cell without a reward is hidden.
  [view.m_item1, view.m_item0].forEach((cell, i) => {
    cell.visible = !!goods[i];
    cell.m_UIType.selectedPage = state;
    if (goods[i]) mitemUtil.setItemInfo(cell.m_item, goods[i].itemId, goods[i].num);
  });
}
