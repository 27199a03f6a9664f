// Shared by the bounty screens.
import { Color } from '#src/engine';
import { countDown, mlang, mmodule, mstring, mtime } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { DAY_SECONDS } from '#src/game/config/DAY_SECONDS';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { OfferRewardStarItemGui, OfferRewardStarLeftItemGui } from '#src/gen/gui/Junto';
import type { OfferTaskInfo } from '#src/gen/messages';
import type { UiSkeleton, UiText } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst, TASK_STATUS } from '../../JuntoConst';
import { JuntoLogic } from '../../JuntoLogic';

const FINISHED = -1;
export const MET_COLOR = new Color(51, 109, 69);
export const SHORT_COLOR = new Color(255, 0, 0);
/** In the Icon package. */
export const HELPING_MARK = 'T_icon_yixz';

export const taskRow = ({ taskId }: OfferTaskInfo): Row<'task_info'> => JuntoCfg.getOfferRewardInfoByTaskId(taskId)!;
export const boardSetting = (key: string): string => String(JuntoCfg.getOfferBaseInfoByKey(key)?.Value ?? '');

export const showBoardHelp = (key: string): void =>
  mmodule.showGuiModule(ModuleName.CompHelperModule, { contentArr: boardSetting(key).split('|') });

/** On both boards it goes by the level of the player's own. */
export const hasOneKey = (): boolean =>
  (JuntoLogic.instance.bounties.getOfferRewardInfo(mjuntoConst.OFFER_REWARD_TYPE.PERSONAL)?.level ?? 0) >=
  Number(boardSetting('FastTaskLV'));

const isFinished = ({ status, completionTime = 0 }: OfferTaskInfo, now: number): boolean =>
  status === TASK_STATUS.DISPATCHED && completionTime <= now;

/** The guild fund that a task brings. */
export const fundOf = (task: OfferTaskInfo): number =>
  taskRow(task).RewardItem.reduce((sum, [itemId, num = 0]) => sum + (itemId === ITEM_ID.JUNTO_FUND ? num : 0), 0);

/** Whether the coffers can take the fund of one that is finished. */
export function someFits(tasks: readonly OfferTaskInfo[]): boolean {
  const now = mtime.getTime();
  return tasks.some(task => isFinished(task, now) && fundOf(task) <= JuntoLogic.instance.fundRoom);
}

/** Finished, waiting, under way; then the better first, then the earlier. */
export function sortTasks(tasks: OfferTaskInfo[], now: number): OfferTaskInfo[] {
  const stage = (task: OfferTaskInfo) => (isFinished(task, now) ? FINISHED : task.status);
  const time = (task: OfferTaskInfo) => (stage(task) === FINISHED ? task.completionTime : task.refreshTime) || NaN;
  return tasks.sort((a, b) => stage(a) - stage(b) || taskRow(b).Quality - taskRow(a).Quality || time(a) - time(b) || 0);
}

/** As a clock up to a day, beyond that in days. */
export const timeLeft = (seconds: number): string =>
  seconds > DAY_SECONDS ? `${Math.ceil(seconds / DAY_SECONDS)}天` : mtime.conversionTime(seconds, mtime.EHMS);

/** Calls `drawn` with the seconds left at each change. */
export const countToExpiry = (
  label: UiText,
  { refreshTime = 0 }: OfferTaskInfo,
  drawn?: (left: number) => void,
): void =>
  countDown(label, refreshTime, seconds => {
    drawn?.(seconds);
    return mstring.replaceString(mlang.text('JUNTO').OFFER_REWARD.END_TIME_TIP, timeLeft(seconds));
  });

/** Name, description, stars and reward. */
export function drawTask(
  { Quality, TaskName, TaskDesc, RewardItem }: Row<'task_info'>,
  { m_star, m_item }: { m_star: OfferRewardStarItemGui | OfferRewardStarLeftItemGui; m_item: CompBtnItemExt },
  title: UiText,
  description: UiText,
): void {
  title.text = TaskName;
  title.color = mcommonConst.QUALITY_COLOR[Quality + 1]!;
  description.text = TaskDesc;
  m_star.m_status.selectedPage = `num${Quality as 1 | 2 | 3 | 4 | 5}`;
  const [itemId = 0, count] = RewardItem[0] ?? [];
  mitemUtil.setItemInfo(m_item, itemId, count);
}

/** Shows the holder for one run of the effect, or hides it. */
export function playOnce(holder: UiSkeleton, isWanted: boolean, path: string, animation: string): void {
  holder.visible = isWanted;
  const hide = () => (holder.visible = false);
  if (isWanted) mspineUtil.setSpine(BundleName.Common, path, holder, animation, false, null, 1, null, false, hide);
}
