// The reward for registering on an outside site. There is none here: the GM command `registered` stands in for its word.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../../core/Feature';
import { globalGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';

/**
 * A single status per player runs from unregistered through registered to claimed, and the reward
 * can be taken in the middle state alone. The hint lights in that same state, and the status is
 * pushed when the client asks for it or the GM command runs.
 */
const REGISTRATION = 999;
const [UNREGISTERED, REGISTERED, CLAIMED] = [0, 1, 2];

export const registration = new PlayerState('registration', () => ({ status: UNREGISTERED }));

export const feature: Feature = {
  activityKinds: {
    [REGISTRATION]: { detail: pushStatus, hint: player => registration.of(player).status === REGISTERED },
  },

  answers: {
    [PacketID.WS_MSG_PELLOR_CHECK_STATUS]: pushStatus,
    [PacketID.WS_MSG_PELLOR_GET_REWARD]: player => {
      const own = registration.of(player);
      // The lines below rely on `refuse` not returning.
      if (own.status !== REGISTERED) refuse(own.status === CLAIMED ? '已经领过了' : '先去登记，再来领');
      own.status = CLAIMED;
      player.give(globalGoods(GLOBAL_ID.VQ_REWARD), mwinTypeConst.REWARD_TYPE_PELLOR_RW);
      return { status: CLAIMED };
    },
  },

  gm: {
    registered(player) {
      // `||=` replaces only a status of 0, so a player who has claimed stays at 2 and cannot claim
      // twice.
      registration.of(player).status ||= REGISTERED;
      pushStatus(player);
    },
  },

  // The veteran starts with the reward still waiting.
  veteran: player => void (registration.of(player).status = REGISTERED),
};

function pushStatus(player: Player): void {
  player.push(PacketID.WS_MSG_PELLOR_CHECK_STATUS, { status: registration.of(player).status });
}
