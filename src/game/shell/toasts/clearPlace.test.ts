/*
 * Checks that a toast does not lie over the buttons and costs a player needs for repeating an
 * upgrade.
 */
import { expect, test } from 'vitest';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';

test.each([
  ['TreasureEquipUpgradeModule', { treasureId: 1003 }, ['m_btnUpLevel', 'm_costLevelNeeds', 'm_btnQuickUp']],
  ['TreasureEquipUpgradeModule', { treasureId: 1156 }, ['m_btnUpClass', 'm_costLevelNeeds']],
  ['JuntoBuildUpModule', {}, ['m_btnUpLevel', 'm_lblUpCost']],
])('a toast over %s %j leaves %j to be read and tapped', async (screen, data, members) => {
  const game = await PlayedGame.as('veteran');
  await game.open(screen, data);
  mpopupUtil.toast('这一下做成了，再来一次');
  // By now the toast has faded in, and it has not begun to leave.
  await game.run(0.6);
  const toast = game.find('ToastModule.m_ctx.0').rectTo(null);
  const isClear = (member: string) => {
    const { y, height } = game.find(`${screen}.${member}`).rectTo(null);
    // Only the vertical extent counts: the toast must be wholly below or above, and touching edges
    // pass.
    return toast.y >= y + height || toast.y + toast.height <= y;
  };
  expect(members.filter(isClear)).toEqual(members);
});
