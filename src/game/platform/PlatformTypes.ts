import type { PlatformId } from './PlatformConst';

/** What a login at the publisher's SDK brings. */
export interface PlatformLogin {
  platformAccountID: string;
  platformToken: string;
  channelID: string | number;
  appID: string | number;
  sdkplatform: PlatformId;
  /** The SDK's whole answer as JSON. */
  extraParam?: string;
}

export interface PlayerReport {
  userID: string;
  roleId: string;
  roleLevel: string;
  roleName: string;
  serverId: string;
  serverName: string;
}

export interface PayReport {
  rechargeId: number;
  orderID: string;
  /** Hundredths of a yuan. */
  payAmount: number;
}

/** The server's reply to a purchase, passed to the SDK to collect the payment. */
export interface PayOrder {
  actId: number;
  uniqueID: number;
  rechargeId: number;
  orderId: string;
  extension: string;
}

/** One of the brands under which the game is published. */
export interface VestCfg {
  /** The enter screen shows who holds the rights. */
  isShowCopyRight: boolean;
  /** A picture of the package "Loading", and where it stands. */
  logoName: string;
  logoY: number;
  readonly userAgreement: string;
  readonly privacyAgreement: string;
}
