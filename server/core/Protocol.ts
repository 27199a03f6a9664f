import protobuf from 'protobufjs';
import { addSchema, encodeMessage, findMessage, newSchemas } from '#src/framework/proto/schemas';
import type { Fields } from '#src/gen/fields';

/** The messages of both directions, from the same schemas as the client's. Faults throw; the game server answers them. */
export class Protocol {
  private root = newSchemas();

  constructor(schemas: readonly string[]) {
    for (const text of schemas) addSchema(this.root, text);
    this.root.resolveAll();
  }

  encode(name: string, fields: object): Uint8Array {
    return encodeMessage(this.type(name), fields);
  }

  /** Plain data with every field in it, fit to be kept and saved. */
  decode(name: string, bytes: Uint8Array): object {
    const type = this.type(name);
    return type.toObject(type.decode(bytes), { defaults: true });
  }

  /** For fields of the type `Any`. */
  pack<Name extends keyof Fields>(name: Name, fields: Fields[Name]): Fields['Any'] {
    return { type_url: name, value: this.encode(name, fields) };
  }

  has(name: string): boolean {
    return !!findMessage(this.root, name);
  }

  private type(name: string): protobuf.Type {
    const type = findMessage(this.root, name);
    if (!type) throw new Error(`no message ${name}`);
    return type;
  }
}
