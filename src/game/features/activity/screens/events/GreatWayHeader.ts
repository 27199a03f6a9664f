/*
 * Draws the points of a teaching period with its reward boxes, and handles taps on them. The boxes
 * come from the config by the period's taskType, and their state is worked out from activeValue
 * and activePickValues, so nothing is stored here. A tap on a box that is due calls the claim
 * callback given to the constructor, while a tap on another box previews its prize. The caller has
 * to draw again when the period changes.
 */
import { mmodule } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import type { ActivityGreatWayUIGui } from '#src/gen/gui/Activity';
import type { TeachingInfo } from '#src/gen/messages';
import { ActivityCfg } from '../../ActivityCfg';
import { barValue, rewardBySide } from './greatWayRules';

type Box = Row<'teaching_liveness'>;

const boxesOf = ({ taskType }: TeachingInfo): readonly Box[] =>
  ActivityCfg.getActivityTeachinglivenesscfg(taskType) ?? [];
const isClaimed = (period: TeachingInfo, box: Box): boolean => period.activePickValues.includes(box.KeyID);
/**
 * With 60 points, a box at 60 is due until its KeyID is among the picked ones, and a box at 80 is
 * not.
 */
const isDue = (period: TeachingInfo, box: Box): boolean =>
  period.activeValue >= box.Liveness && !isClaimed(period, box);

/**
 * Looks through all configured boxes of the period, without needing a view.
 */
export const hasDueBox = (period: TeachingInfo): boolean => boxesOf(period).some(box => isDue(period, box));

/** A period's points, and the four boxes along their bar. */
export class GreatWayHeader {
  constructor(
    private readonly view: ActivityGreatWayUIGui,
    private readonly claim: (period: number) => void,
  ) {}

  /**
   * Slots and boxes are paired by index, so the config's order decides which box stands where on
   * the bar.
   */
  draw(period: TeachingInfo): void {
    const { view } = this;
    const boxes = boxesOf(period);
    const slots = [
      [view.m_icon0, view.m_protext0, view.m_ylq0],
      [view.m_icon1, view.m_protext1, view.m_ylq1],
      [view.m_icon2, view.m_protext2, view.m_ylq2],
      [view.m_icon3, view.m_protext3, view.m_ylq3],
    ] as const;
    slots.forEach(([icon, threshold, mark], i) => {
      const box = boxes[i];
      // Only the first reward for the player's side is shown. A slot with no box or no such reward
      // is skipped and keeps its look.
      const [prize] = box ? rewardBySide(box.JusticeRewardID, box.EvilRewardID) : [];
      if (!box || !prize) return;
      threshold.text = String(box.Liveness);
      icon.m_item.closeItemPreview();
      mitemUtil.setItemInfo(icon.m_item, prize.itemId, prize.num);
      mark.visible = isClaimed(period, box);
      icon.m_maskState.selectedPage = yesNo(mark.visible);
      icon.m_itemLight.visible = isDue(period, box);
      setRed(icon, isDue(period, box));
      // The handler holds this period and box, and checks again at the tap whether the box is due.
      icon.setClick(() => this.onBtnIConClick(period, box, prize.itemId));
    });
    view.m_protext.text = String(period.activeValue);
    this.upProgres(boxes, period.activeValue);
  }

  private upProgres(boxes: readonly Box[], value: number): void {
    const thresholds = boxes.map(({ Liveness }) => Liveness);
    // The last threshold is the full bar, which barValue counts on. With no boxes the maximum is
    // 1, so that it is never 0.
    this.view.m_progres.max = thresholds.at(-1) ?? 1;
    this.view.m_progres.value = barValue(thresholds, value);
  }

  private onBtnIConClick(period: TeachingInfo, box: Box, itemId: number): void {
    // The claim carries the period's taskType and not the box, so the callback cannot tell which
    // box was tapped.
    if (isDue(period, box)) return this.claim(period.taskType);
    // The item's type picks the preview: an optional box and a role have their own screens, and
    // anything else, an unknown item included, gets the plain one.
    const item = ItemCfg.getItemCfgById(itemId);
    if (item?.ItemType === ITEM_TYPE.OPTIONAL_TREASURE_BOX)
      mmodule.showGuiModule(ModuleName.BagBoxDetailModule, { itemId });
    else if (item?.ItemType === ITEM_TYPE.ITEM_ROLE)
      mmodule.showGuiModule(ModuleName.RecruitRoleModule, { roleId: item.Param1 });
    else mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });
  }
}
