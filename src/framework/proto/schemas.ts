import protobuf from 'protobufjs';

/** An empty namespace for schema texts. Its 64-bit numbers are plain numbers, as everywhere in the game. */
export function newSchemas(): protobuf.Root {
  protobuf.util.Long = null as never;
  protobuf.configure();
  // Messages are copied and stored as JSON; the library's own form of it writes such numbers as text.
  delete (protobuf.Message.prototype as { toJSON?: unknown }).toJSON;
  return new protobuf.Root();
}

/** Adds a text's messages and gives the package they belong to. */
export function addSchema(root: protobuf.Root, text: string): string {
  root.options = undefined; // each text names its own
  const { package: name } = protobuf.parse(text, root, { keepCase: true });
  return name ?? (root.options as Record<string, string> | undefined)?.java_package ?? '';
}

/** The message of that name, or nothing. Only messages outside packages have bare names. */
export function findMessage(root: protobuf.Root, name: string): protobuf.Type | null {
  const found = root.get(name);
  return found instanceof protobuf.Type ? found : null;
}

/** Throws where a required field is missing or a value is of the wrong kind; unknown keys are left out. */
export function encodeMessage(type: protobuf.Type, fields: object): Uint8Array {
  const fault = type.verify(fields as Record<string, unknown>);
  if (fault) throw new Error(fault);
  return type.encode(fields as Record<string, unknown>).finish();
}
