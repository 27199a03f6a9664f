/*
 * Builds the gallery entries for the cross-server event. The main helper provides a shared
 * opening, giving lamp oil, getting past the teaching screen and tapping the named members, and
 * entries spread it and add their own options. Dialogs that need no main screen take plain data.
 */
import type { Player } from '#server/core/Player';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

const LAMP_OIL = 3020431;

/** Past the teaching screen of the first visit. */
const main = (...members: string[]) => ({
  arrange: (player: Player) => void player.give([{ itemId: LAMP_OIL, num: 60 }]),
  // Lets the game run before hiding the teaching screen, which needs time to appear. A member
  // containing 'Module' is taken as a full path, so a tap can go on inside a dialog; 'm_btnGet'
  // becomes 'CrossServerMainModule.m_btnGet'.
  async play(game: ServedGame) {
    await game.open(ModuleName.CrossServerMainModule);
    await game.run(1);
    mmodule.hideModule(ModuleName.PlayTeachingCrossModule);
    for (const member of members)
      await game.tap(member.includes('Module') ? member : `CrossServerMainModule.${member}`);
  },
});

export const entries = [
  picture('CrossServerMainModule', main()),
  picture('CrossServerMainModule built', { ...main('m_btnJhcy'), tall: true }),
  picture('CrossServerMainModule claimed', {
    // Takes just play from main, so the 60 lamp oil are not given here.
    async play(game) {
      await main('m_btnJhcy', 'm_btnGet').play(game);
      await game.dismiss('PropModule');
    },
    wait: 2,
  }),
  picture('CrossServerGiveResultModule', { ...main('m_btnDonate'), wait: 2 }),
  picture('CrossServerGiveResultModule one', { data: { list: [{ itemId: 3010002, count: 50 }] }, wait: 2 }),
  picture('CrossServerGiveTipModule', { data: { stage: 2 } }),
  picture('CrossServerHelpModule', main('m_btnReward')),
  picture('CrossServerTipModule', main('m_functionList.0')),
  picture('CrossServerRankModule', main('m_serverList.0.m_btnLookReward')),
  picture('CrossServerRewardModule', main('m_serverList.0.m_btnLookReward', 'CrossServerRankModule.m_btnRew')),
];
