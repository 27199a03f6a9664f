/** What the account service answers to a login, with the account it was asked for. Some names are the service's own. */
export interface LoginInfo {
  account?: string;
  password?: string;
  /** Opens the server list and the game server. */
  token?: string;
  /** 1 where payments are open. */
  pay?: number;
  /** The newest tables, and where they lie. */
  jsonVerion?: string;
  jsonAddr?: string;
  /** The newest resources, and where the list of them lies. */
  verion?: string;
  resAddr?: string;
  /** The newest application, and its page. */
  appVer?: string;
  appUrl?: string;
}
