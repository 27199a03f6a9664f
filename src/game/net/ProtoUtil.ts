import type { ResFunc } from '#src/framework/network/Client';
import { mtrace } from '#src/framework/log/mtrace';
import { type PacketId, PACKETID_2_PROTO, type Reply } from './PacketID';

/** What handles which packet. */
export type HandlerTable = { readonly [Id in PacketId]?: (message: Reply<Id>) => void };

interface ResTarget {
  addResFunc(packetId: number, handler: ResFunc, owner: object): void;
}

const bindings = new Map<number, { handler: ResFunc; owner: object }>();

export const mprotoUtil = {
  /** Each feature's protocol module binds its own packets as it is defined. One packet has one handler. */
  bind(owner: object, table: HandlerTable): void {
    for (const [id, handler] of Object.entries(table)) {
      if (bindings.has(Number(id))) mtrace.error('packet has a handler already!!!', id);
      else bindings.set(Number(id), { handler, owner });
    }
  },

  addProtoListener(proxy: ResTarget): void {
    for (const [id, { handler, owner }] of bindings) proxy.addResFunc(id, whole(id, handler), owner);
  },
};

/** A message that could not be decoded arrives as bytes. It changes nothing: half a bag would be worse than the old one. */
function whole(id: number, handler: ResFunc): ResFunc {
  if (!PACKETID_2_PROTO[id]?.S_C) return handler;
  return function (this: object, message: unknown) {
    if (!(message instanceof Uint8Array)) handler.call(this, message);
  };
}
