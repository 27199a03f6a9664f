import type { RedPacketInfo, RedPacketView } from '#src/gen/messages';

/** The buildings of a guild: hall, coffers, store and bounty board. */
export const BUILD_ID = { JUYI: 0, GOLD_HOUSE: 1, STORE: 2, OFFER: 4 } as const;

export const mjuntoConst = {
  BUILD_ID,
  /** What a member's post may allow. */
  AUTH: { CHECK: 3, KICKOFF: 5, BUIPD_OPT: 9, APPOINT: 11 },
  REDPACKETSTATE: { UNSENT: 0, ONE: 1, TWO: 2, THREE: 3, FOUR: 4 },
  OFFER_REWARD_TYPE: { PERSONAL: 1, GANG: 2 },
} as const;

/** As it stands in the list or, once somebody has drawn from it, with what was in it. */
export type RedPacket = RedPacketView | RedPacketInfo;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** What was in a red packet. */
    JuntoRedPacketModule: { RedInfo: RedPacketInfo; drawNum: number; staues: number };
    /** Lets the player draw from a red packet. */
    JuntoGrabRedModule: { RedInfo: RedPacket; redId: string };
  }
}
