/*
 * Shows one prestige level at a time, with its emblem, progress and reward box, and lets the
 * player step to its neighbours. All drawing goes through view, which also records the level, and
 * the box click claims the reward of that recorded level.
 */
import { mtrace } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { muser } from '#src/game/player/UserData';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { UserInfoPrestigeGui } from '#src/gen/gui/Lobby';
import { FactionCfg } from '../FactionCfg';
import { UserInfoLogic } from '../UserInfoLogic';
import { muserInfoProto } from '../UserInfoProto';

/** The prestige page of the profile: one level at a time, with its box. */
export class UserPrestigeModel {
  /**
   * The level on display, which may differ from the player's own. It changes only in view, once a
   * row for the new level is found.
   */
  private viewed = 1;

  constructor(private readonly gui: UserInfoPrestigeGui) {}

  private get isClaimable(): boolean {
    // Passes the same level as both bounds, so the answer concerns the viewed box alone.
    return UserInfoLogic.instance.updateExpRedStatus(this.viewed, this.viewed);
  }

  init(): void {
    const { m_btnLeft, m_btnRight, m_rewardBox } = this.gui;
    m_btnLeft.onClick(() => this.view(this.viewed - 1));
    m_btnRight.onClick(() => this.view(this.viewed + 1));
    // The test runs at click time, so a box that cannot be claimed sends no request.
    m_rewardBox.onClick(() => this.isClaimable && muserInfoProto.toGetExpRewardsReq([this.viewed]));
  }

  updateUI(): void {
    this.view(muser.myData.attrInfo.level);
  }

  updateBox(): void {
    this.view(this.viewed);
  }

  private view(level: number): void {
    const { gui } = this;
    const logic = UserInfoLogic.instance;
    const rows = FactionCfg.getFactionsCfg() ?? {};
    const row = rows[level];
    // An unknown level is logged and the page stays as it was, with the old level still recorded.
    if (!row) return mtrace.error('factionCfg is null || underdefine');
    // Recorded before the drawing below, because isClaimable reads it for the red dot of the box.
    this.viewed = level;

    const [emblem, text] = logic.getTitleUrl(row);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Lobby, emblem, gui.m_loader_layer);
    gui.m_txtLevel.text = text;
    gui.m_boxTitle.text = `${level}级宝箱`;
    gui.m_RedDotState.selectedIndex = Number(this.isClaimable);
    gui.m_isReceived.selectedIndex = Number(!!logic.ReceivedRewardBox?.includes(level));

    const { exp, level: own } = muser.myData.attrInfo;
    // Lower levels count as full and higher ones as empty. At own level 5 with 30 points, level 4
    // shows its whole ExpNum, 5 shows 30 and 6 shows 0.
    const points = level < own ? row.ExpNum : level > own ? 0 : exp;
    gui.m_progressTex.text = logic.getPrestigeTxt(points, level);
    // A percentage rounded down and capped at 100: 30 of 80 points gives 37. The fallback to 1
    // avoids dividing by zero.
    gui.m_progressBar.value = Math.min(100, Math.floor((100 * points) / (row.ExpNum || 1)));

    gui.m_btnLeft.visible = level > 1;
    // Uses the number of rows as the highest level, which relies on levels running from 1 without
    // gaps.
    gui.m_btnRight.visible = level < Object.keys(rows).length;
    const [isLeftRed, isRightRed] = [logic.updateExpRedStatus(1, level - 1), logic.updateExpRedStatus(level + 1)];
    // Packs both marks into one index: 0 for none, 1 for left, 2 for right and 3 for both.
    gui.m_otherRed.selectedIndex = Number(isLeftRed) + 2 * Number(isRightRed);
  }
}
