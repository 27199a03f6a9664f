/*
 * Draws one opponent in the arena's list and starts a fight against him when his button is
 * clicked. The row is filled from the target and the player's own arena state; the gains come
 * partly from `ArenaLogic`, partly from the rank table. A separate function fades the row in, so a
 * redraw need not repeat the animation.
 */
import { mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type { CombatMatchItemGui } from '#src/gen/gui/Arena';
import type { ArenaBattleSC, TargetInfo } from '#src/gen/messages';
import { UiTween } from '#src/uikit';
import { ArenaCfg } from '../ArenaCfg';
import { marenaConst } from '../ArenaConst';
import { ArenaLogic } from '../ArenaLogic';

const FADE_SECONDS = 0.15;

export function _updateRankPlayer(row: CombatMatchItemGui, target: TargetInfo, own: ArenaBattleSC): void {
  const logic = ArenaLogic.instance;
  // Read once per drawing: the state shown and the click handler below agree until the row is
  // drawn again.
  const isBeaten = logic.isBeaten(target);
  row.m_lblRank.title = String(target.rankId);
  row.m_lblName.text = target.name;
  row.m_achieveState.selectedIndex = Number(isBeaten);
  mplayerUtil.setTitle(target.title, row.m_roleTitle, target.camp === mcommonConst.ROLE_CAMPID.HONEST);
  drawHead(row, target);
  row.m_btnGo.setClick(() => (isBeaten ? mpopupUtil.toast('该目标已挑战') : _goFight(target)));

  const { amount, bonus } = logic.gainFor(target.rankId, own);
  // Only the first win reward is shown. An entry [7, 20] would give item 7 and amount 20; a
  // missing rank or an empty list falls back to the combat score and 0.
  const [rewardId = marenaConst.CombatScoreID, reward = 0] = ArenaCfg.getRankCfg(target.rankId)?.WinScore[0] ?? [];
  drawGain(row.m_score1, marenaConst.HonorScoreID, amount, bonus);
  drawGain(row.m_score2, rewardId, reward);
}

function _goFight(target: TargetInfo): void {
  const logic = ArenaLogic.instance;
  if (logic.isRefreshing) mpopupUtil.toast('刷新中');
  else if (logic.requireTicket()) logic.prepareFight(target);
}

/** The rows fade in one after another. */
export function _playPlayerItemAni(row: CombatMatchItemGui, index: number): void {
  // A tween still running on this row would go on writing `alpha` beside the new one.
  UiTween.killOf(row);
  row.alpha = 0.1;
  // Row 0 starts after 0.15 s and row 3 after 0.6 s, each as the one before it ends.
  UiTween.to(0.1, 1, FADE_SECONDS)
    .setDelay(FADE_SECONDS * (index + 1))
    .setEase('linear')
    .setTarget(row, 'alpha');
}

function drawHead({ m_player }: CombatMatchItemGui, { robot, personal, serverId, targetId, power }: TargetInfo): void {
  const { m_head, m_fight } = m_player;
  m_fight.text = mstring.numFormat(power);
  // For a robot the head is drawn from `personal` alone, and a click gives a toast.
  if (robot !== 1) {
    const formationId = mcommonConst.FORMATION_FID.ARENA_DEFEND;
    return mplayerUtil.setCircleHead({ serverId, playerId: targetId, personal, formationId }, m_head);
  }
  mplayerUtil.setCircleHeadbyPersonal(m_head, personal);
  m_head.setClick(() => mpopupUtil.toast('无法查看演武守卫'));
}

function drawGain(label: CombatMatchItemGui['m_score1'], itemId: number, amount: number, bonus?: number): void {
  label.icon = `ui://${PkgBundleName.Icon}/${itemId}`;
  // A bonus of 0 still prints "+0"; only a missing one leaves the second part out.
  label.title = `<color=#020101> ${amount}</color>${bonus === undefined ? '' : `<color=#336d45>+${bonus}</color>`}`;
}
