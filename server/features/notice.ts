// Rolling notices are an operator's, and the local server has no operator. The account service has the login notices.
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';

export const feature: Feature = { answers: { [PacketID.WS_MSG_GET_NOTICE_LIST]: () => ({ notices: [] }) } };
