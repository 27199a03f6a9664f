import type { ResFunc } from '#src/framework/network/Client';
import { mtrace } from '#src/framework/log/mtrace';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import type { PacketId, Reply } from './PacketID';

/** The handlers by packet id. */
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
    for (const [id, { handler, owner }] of bindings) proxy.addResFunc(id, onlyWhole(id, handler), owner);
  },
};

/**
 * Drops a reply that has a schema but could not be decoded: half a bag would be worse than the old one. A reply without
 * a schema reaches its handler as bytes.
 */
export function onlyWhole(id: number, handler: ResFunc): ResFunc {
  return function (this: object, message: unknown) {
    const isBroken = message instanceof Uint8Array && ProtoManager.hasReplySchema(id);
    if (!isBroken) handler.call(this, message);
  };
}
