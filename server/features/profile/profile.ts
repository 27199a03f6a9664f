/*
 * Answers the requests for client settings, name, signature and clock. Settings have their own
 * state here, while the signature belongs to `character` and the name to `player.data`. Refusals
 * come before any write, so a refused request changes nothing.
 */
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mloginConst } from '#src/game/features/login/LoginConst';
import { PacketID } from '#src/game/net/PacketID';
import { character } from '../../base/character';
import { playerNameFault, randomName } from '../../base/playerNames';
import type { Feature } from '../../core/Feature';
import { globalGoods } from '../../core/goods';
import { plainName } from '../../core/names';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

const preferences = new PlayerState('settings', () => ({ settings: {} as Record<number, number> }));

/** Settings a client may keep. */
const MOST_SETTINGS = 100;

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_PUSH_PLAY_SETTING]: player => ({
      setting: Object.entries(preferences.of(player).settings).map(([optId, value]) => ({
        optId: Number(optId),
        value,
      })),
    }),
    [PacketID.WS_MSG_PLAY_SETTING]: (player, asked) => {
      const { settings } = preferences.of(player);
      // Only a new id is held against the cap; a setting already stored can still be changed when
      // 100 are kept.
      if (!(asked.optId in settings) && Object.keys(settings).length >= MOST_SETTINGS) refuse('设置存得太多了');
      settings[asked.optId] = asked.value;
      return asked;
    },
    [PacketID.WS_MSG_PLAYER_NAME]: (player, asked) => {
      // Later checks and the stored value use the cleaned name, so a name that differs from the
      // present one just by what `plainName` removes is refused as unchanged.
      const name = plainName(asked.name);
      if (name === player.name) refuse('这就是你现在的名字');
      const fault = playerNameFault(player, name);
      if (fault) refuse(fault);
      // Both conditions are needed: the type comes from the client, and the story node, kept on
      // the server, limits the free naming to the prologue.
      const isFirstName = asked.type === mloginConst.NAME_CS_TYPE.TASK && character.of(player).travelId <= 1;
      if (!isFirstName) player.spend(globalGoods(GLOBAL_ID.RE_NAME_COST));
      player.data.name = name;
      // Sends back the name as stored, which may differ from what was typed.
      return { ...asked, name };
    },
    [PacketID.WS_MSG_PLAYER_SIGN]: (player, asked) => {
      // Unlike the settings, a signature cannot be blanked: white space alone is refused.
      if (!asked.sign.trim()) refuse('签名总得写点什么');
      if (asked.sign.length > tables.globalNumber(GLOBAL_ID.SIGN_MAX_NUM)) refuse('签名写得太长');
      character.of(player).sign = asked.sign;
      return asked;
    },
    [PacketID.WS_MSG_PLAYER_RANDOM_NAME]: player => ({ name: randomName(player) }),
    [PacketID.WS_MSG_HEART_BEAT]: player => ({ timeStamp: player.game.clock.now() }),
  },
};
