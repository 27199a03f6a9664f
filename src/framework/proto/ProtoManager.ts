import type protobuf from 'protobufjs';
import type { Messages } from '#src/gen/messages';
import { fClass, fSingle } from '../core/decorators';
import { mtrace } from '../log/mtrace';
import { withoutSecrets } from '../log/withoutSecrets';
import { addSchema, encodeMessage, findMessage, newSchemas } from './schemas';

/** Which messages travel under a packet id. */
export interface PacketProtoEntry {
  /** Key of the package table. */
  readonly PACKAGE: string;
  readonly C_S: string | null;
  readonly S_C: string | null;
}
export type PacketTable = Readonly<Record<number, PacketProtoEntry>>;

type Named<Name extends string> = Name extends keyof Messages ? Messages[Name] : object;

/**
 * All message types of the game protocol. Nothing here throws: what can't be decoded is handed back as the bytes it
 * came in, so callers tell the two apart by `instanceof Uint8Array`.
 */
@fSingle
@fClass('ProtoManager')
export class ProtoManager {
  /** Package name to the one namespace that all texts share. */
  static readonly proto_packages = new Map<string, protobuf.Root>();
  private static packets: PacketTable = {};
  private static packages: Readonly<Record<string, string>> = {};

  static destroy(): void {} // schemas outlive sessions

  /** Returns false if a text fails to parse; the other schemas are still registered. */
  static initAllProto(
    texts: readonly { name: string; text: string }[],
    packets: PacketTable,
    packages: Readonly<Record<string, string>>,
  ): boolean {
    this.packets = packets;
    this.packages = packages;
    this.proto_packages.clear();
    const root = newSchemas();
    let whole = true;
    for (const { name, text } of texts) {
      try {
        const owner = addSchema(root, text);
        if (!this.proto_packages.has(owner)) this.proto_packages.set(owner, root);
      } catch (error) {
        mtrace.error('proto text error!!!', name, error);
        whole = false;
      }
    }
    return whole;
  }

  static getMessageClsByPackageAndName(owner: string, name: string): protobuf.Type | null {
    const root = this.proto_packages.get(owner);
    return root ? findMessage(root, name) : null;
  }

  /** The request's body; null where it can't be made. Most requests have none. */
  static encodeMsg2Bytes(packetId?: number | null, fields?: object | null): Uint8Array | null {
    if (!packetId || !fields) return new Uint8Array();
    const entry = this.packets[packetId];
    if (entry?.C_S) return this.encodeMsg2BytesByPackage(this.packages[entry.PACKAGE] ?? '', entry.C_S, fields);
    mtrace.error('not find proto info !!!', packetId, withoutSecrets(fields));
    return new Uint8Array();
  }

  static encodeMsg2BytesByPackage(owner: string, name: string, fields: object): Uint8Array | null {
    const type = this.getMessageClsByPackageAndName(owner, name);
    if (!type) {
      mtrace.warn('can not find proto info###', owner, name);
      return null;
    }
    try {
      return encodeMessage(type, fields);
    } catch (error) {
      mtrace.error('encode msg error!!!', error, owner, name, withoutSecrets(fields));
      return null;
    }
  }

  /** False where the packet names no reply message, or one that no schema defines: its body always stays bytes. */
  static hasReplySchema(packetId: number): boolean {
    const entry = this.packets[packetId];
    return !!entry?.S_C && !!this.getMessageClsByPackageAndName(this.packages[entry.PACKAGE] ?? '', entry.S_C);
  }

  /** What arrived under a packet id. */
  static decodeBytes2Msg(packetId: number, bytes: Uint8Array): object {
    const entry = this.packets[packetId];
    if (entry?.S_C && bytes) return this.decodeBytes2MsgByPackage(this.packages[entry.PACKAGE] ?? '', entry.S_C, bytes);
    mtrace.warn('not find packetId or bytes null###decodeBytes2Msg', packetId, bytes);
    return bytes;
  }

  /** A message carried inside another one. */
  static decodeBytes2MsgByPackage<Name extends string>(
    owner: string,
    name: Name,
    bytes: Uint8Array,
  ): Named<Name> | Uint8Array {
    const type = owner && name && bytes ? this.getMessageClsByPackageAndName(owner, name) : null;
    try {
      if (type) return type.decode(bytes) as object as Named<Name>;
    } catch (error) {
      mtrace.error('decode msg error!!!', error, owner, name, bytes);
    }
    mtrace.warn('not find packetId or bytes null###decodeBytes2MsgByPackage', owner, name, bytes);
    return bytes;
  }
}
