import type { PacketProtoEntry, PacketTable } from '#src/framework/proto/ProtoManager';
import type { Fields } from '#src/gen/fields';
import type { Messages } from '#src/gen/messages';
import {
  ANSWERS_TO as answers,
  MAY_COME_UNASKED as unasked,
  ONE_AT_A_TIME as kinds,
  PacketID,
  PACKETID_2_PROTO as entries,
} from '#src/gen/packets';

export { PacketID };

/** Which messages travel under each id; four names have none. */
export const PACKETID_2_PROTO: PacketTable = entries satisfies Record<number, PacketProtoEntry>;

/** Of the requests that spend, claim, fight or change something: the packets of which one answers each. */
export const ANSWERS_TO: Readonly<Partial<Record<number, readonly number[]>>> = answers;

/** Of these, the ones that wait for the answer to another of their kind, whatever that asks for. */
export const ONE_AT_A_TIME: ReadonlySet<number> = new Set(kinds);

/** Of these, the ones whose answer the server also sends without them. */
export const MAY_COME_UNASKED: ReadonlySet<number> = new Set(unasked);

export const PACKET_PACKAGE = { LOGIN: 'com.Velmora.login.gen', ERROR: 'com.Velmora.error.gen' } as const;

type Entries = typeof entries;
/** A packet id that has a message. */
export type PacketId = keyof Entries;
type From<All, Name, Else> = Name extends keyof All ? All[Name] : Else;

// The client's side: what it gives to be sent, what its handlers get.
export type Request<Id extends PacketId> = From<Fields, Entries[Id]['C_S'], null>;
/** Bytes where no schema describes the reply. */
export type Reply<Id extends PacketId> = From<Messages, Entries[Id]['S_C'], Uint8Array>;

// The server's side.
export type Asked<Id extends PacketId> = From<Messages, Entries[Id]['C_S'], Uint8Array>;
export type Answer<Id extends PacketId> = From<Fields, Entries[Id]['S_C'], null>;
