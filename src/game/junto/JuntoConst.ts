import type { RedPacketInfo } from '../../gen/messages';

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    /** What was in a red packet. */
    JuntoRedPacketModule: { RedInfo: RedPacketInfo; drawNum: number; staues: number };
  }
}
