import { withData } from '#src/framework';

/** The connection's events, fired by `GameProxy`. */
export const mserverEvent = {
  CONNECT_ING: 'CONNECT_ING',
  CONNECTED: 'CONNECTED',
  CLOSED: 'CLOSED',
  SERVER_ERROR: 'SERVER_ERROR',
  CONNECT_FAIL: 'CONNECT_FAIL',
  /** With the packet id. */
  SEND_MSG: withData<number>('SEND_MSG'),
  /** With the packet id, before the packet's handler runs. */
  RECV_MSG: withData<number>('RECV_MSG'),
  /** With the id of the refused request. */
  REFUSED: withData<number>('REFUSED'),
  /** With the reason. */
  LOGIN_REFUSED: withData<string>('LOGIN_REFUSED'),
} as const;
