/*
 * Encodes, decodes and checks protobuf messages by walking their schema at run time. The exported
 * function replaces two hooks of the library's Type class, and a type then gets a cached codec
 * when it is set up. Decoding looks fields up by the id in each tag, encoding goes through them in
 * id order, and both recurse into nested messages while counting the depth. Encoding does not
 * check values itself, so verification has to come first. Types already set up keep their earlier
 * functions, so the switch belongs before their first use.
 */
import protobuf, { type Field, MapField, type Reader, Type, type Writer } from 'protobufjs';

type Message = Record<string, unknown>;
/** A whole value without its tag. */
type Read = (reader: Reader, depth: number) => unknown;
type Write = (writer: Writer, value: unknown, depth: number) => void;

/**
 * How a single value is read, written and checked. Tags are left to the caller, which lets the
 * same codec serve plain fields, list elements and both halves of a map entry.
 */
interface ValueCodec {
  /** The wire type: the lower bits of the tag. */
  wire: number;
  read: Read;
  write: Write;
  /** For an invalid value, returns a description of the expected type. */
  fault(value: unknown, depth: number): string | null;
  /** In maps, where a value may be left out. */
  empty(): unknown;
}

/**
 * For a list the inherited members describe one element, for a map one value; key is set for maps
 * alone.
 */
interface FieldCodec extends ValueCodec {
  name: string;
  id: number;
  kind: 'one' | 'list' | 'map';
  required: boolean;
  packed: boolean;
  key: ValueCodec | null;
}

/**
 * fields is sorted by id and sets the order of the output; byId is a sparse array in which unknown
 * ids give undefined.
 */
interface MessageCodec {
  fields: FieldCodec[];
  byId: (FieldCodec | undefined)[];
  create(): Message;
}

const LENGTH = 2;
/**
 * The outermost message has depth 0. The limit ends the recursion for an object that contains
 * itself as well as for bytes nested too deeply.
 */
const DEEPEST = 100;

type Scalar =
  | 'double'
  | 'float'
  | 'int32'
  | 'uint32'
  | 'sint32'
  | 'fixed32'
  | 'sfixed32'
  | 'int64'
  | 'uint64'
  | 'sint64'
  | 'fixed64'
  | 'sfixed64'
  | 'bool'
  | 'string'
  | 'bytes';

/**
 * Turns down '2', 2.5 and NaN alike, so number texts are not converted silently.
 */
const isWhole = (value: unknown) => Number.isInteger(value);
const scalar = (
  wire: number,
  name: Scalar,
  expected: string,
  fits: (value: unknown) => boolean,
  empty: unknown,
): ValueCodec => ({
  wire,
  // Works because the library's reader and writer name their methods after the protobuf types.
  read: reader => reader[name](),
  write: (writer, value) => void writer[name](value as never),
  fault: value => (fits(value) ? null : `${expected} expected`),
  empty: () => empty,
});
const number = (wire: number, name: Scalar) => scalar(wire, name, 'integer', isWhole, 0);
/**
 * Accepts NaN and the infinities too, which floating-point fields can carry.
 */
const real = (wire: number, name: Scalar) => scalar(wire, name, 'number', value => typeof value === 'number', 0);

const SCALARS: Record<string, ValueCodec> = {
  double: real(1, 'double'),
  float: real(5, 'float'),
  int32: number(0, 'int32'),
  uint32: number(0, 'uint32'),
  sint32: number(0, 'sint32'),
  fixed32: number(5, 'fixed32'),
  sfixed32: number(5, 'sfixed32'),
  int64: number(0, 'int64'),
  uint64: number(0, 'uint64'),
  sint64: number(0, 'sint64'),
  fixed64: number(1, 'fixed64'),
  sfixed64: number(1, 'sfixed64'),
  bool: scalar(0, 'bool', 'boolean', value => typeof value === 'boolean', false),
  string: scalar(LENGTH, 'string', 'string', value => typeof value === 'string', ''),
  bytes: scalar(
    LENGTH,
    'bytes',
    'buffer',
    value => value instanceof Uint8Array || Array.isArray(value),
    new Uint8Array(),
  ),
};

/**
 * Held weakly, so codecs don't keep the types of a discarded schema alive.
 */
const codecs = new WeakMap<Type, MessageCodec>();

function codecOf(type: Type): MessageCodec {
  const known = codecs.get(type);
  if (known) return known;
  const { ctor } = type;
  const codec: MessageCodec = { fields: [], byId: [], create: () => new ctor() as Message };
  codecs.set(type, codec); // registered before its fields, which may refer back to this type
  // Resolving comes first, since it fills in the resolved type that fieldCodec reads. The order by
  // id gives the same bytes as the library's own encoder.
  codec.fields = type.fieldsArray.map(field => fieldCodec(field.resolve())).sort((a, b) => a.id - b.id);
  for (const field of codec.fields) codec.byId[field.id] = field;
  return codec;
}

function fieldCodec(field: Field): FieldCodec {
  const { name, id, repeated, map, required, resolvedType } = field;
  // A resolved type that is not a message is an enum, which travels as int32.
  const value =
    resolvedType instanceof Type ? messageValue(resolvedType) : SCALARS[resolvedType ? 'int32' : field.type]!;
  const key = field instanceof MapField ? SCALARS[field.keyType]! : null;
  return {
    ...value,
    name,
    id,
    kind: map ? 'map' : repeated ? 'list' : 'one',
    required,
    packed: field.getOption('packed') === true,
    key,
  };
}

function messageValue(type: Type): ValueCodec {
  // Looked up at first use, so building one codec doesn't build those of all the messages it can
  // reach.
  let codec: MessageCodec | null = null;
  const get = () => (codec ??= codecOf(type));
  return {
    wire: LENGTH,
    // A nested message starts with its length, which is read here before its fields.
    read: (reader, depth) => decode(get(), reader, reader.uint32(), depth + 1),
    // The length is known only after the content is written: fork starts a separate stretch, and
    // ldelim puts it back with its length in front.
    write: (writer, value, depth) => void encode(get(), value as Message, writer.fork(), depth + 1).ldelim(),
    fault: (value, depth) => verify(get(), value as Message, depth + 1),
    empty: () => get().create(),
  };
}

/** Reads values until exactly this many bytes are consumed. */
function readAll(reader: Reader, length: number, readOne: () => void): void {
  // The reader's limit is narrowed to this value while it is read, so a nested length that reaches
  // past the enclosing value is refused, then widened again for what follows.
  const { len } = reader;
  const end = reader.pos + length;
  if (end > len) throw new RangeError('the message is cut off');
  reader.len = end;
  while (reader.pos < end) readOne();
  // A varint can run on past the end: if the last byte is 200, its high bit asks for another byte,
  // which belongs to the next field.
  if (reader.pos !== end) throw new RangeError('a field is longer than its message');
  reader.len = len;
}

function decode(codec: MessageCodec, reader: Reader, length: number, depth: number): Message {
  if (depth > DEEPEST) throw new Error('messages within messages without end');
  const message = codec.create();
  readAll(reader, length, () => {
    // The lower three bits are the wire type and the rest is the id: 26 is field 3 with wire type
    // 2.
    const tag = reader.uint32();
    const field = codec.byId[tag >>> 3];
    // Unknown ids and known ids with an unexpected wire type are both skipped, so newer messages
    // stay readable.
    if (!field || !readField(field, message, reader, tag & 7, depth)) reader.skipType(tag & 7);
  });
  // Needs an own property: defaults are inherited from the prototype, so reading the field would
  // not show that it was absent.
  for (const { required, name } of codec.fields)
    if (required && !Object.hasOwn(message, name)) throw new Error(`missing required '${name}'`);
  return message;
}

/** Returns false if the wire type does not match the schema. */
function readField(field: FieldCodec, message: Message, reader: Reader, wire: number, depth: number): boolean {
  // A single field that occurs twice keeps its last value, while list elements and map entries are
  // added to what create() prepared.
  const { name, kind, wire: expected } = field;
  if (kind === 'list') {
    const list = message[name] as unknown[];
    const readOne = () => void list.push(field.read(reader, depth));
    // Must come before the packed case: texts, bytes and messages have wire type 2 themselves and
    // would otherwise be taken for packed lists.
    if (wire === expected) readOne();
    else if (wire === LENGTH) readAll(reader, reader.uint32(), readOne); // packed, whatever the schema says
    else return false;
  } else if (wire !== (kind === 'map' ? LENGTH : expected)) return false;
  else if (kind === 'map') readEntry(field, message[name] as Message, reader, depth);
  else message[name] = field.read(reader, depth);
  return true;
}

function readEntry({ key, wire, read, empty }: FieldCodec, map: Message, reader: Reader, depth: number): void {
  // Key and value may each be absent, so the key starts at its default and a missing value is
  // replaced at the end.
  let name = key!.empty() as string;
  let value: unknown;
  readAll(reader, reader.uint32(), () => {
    const tag = reader.uint32();
    if (tag === ((1 << 3) | key!.wire)) name = key!.read(reader, depth) as string;
    else if (tag === ((2 << 3) | wire)) value = read(reader, depth);
    else reader.skipType(tag & 7);
  });
  // Assigning this name on a plain object would change its prototype instead of adding an entry;
  // the entry is read to its end, then dropped.
  if (name !== '__proto__') map[name] = value ?? empty();
}

function encode(codec: MessageCodec, message: Message, writer: Writer, depth: number): Writer {
  for (const field of codec.fields) {
    const { name, id, wire, kind } = field;
    // Skips inherited defaults, so a decoded message is written again without the fields it never
    // had.
    if (!Object.hasOwn(message, name)) continue;
    const value = message[name];
    if (value === null || value === undefined) continue;
    if (kind === 'one') field.write(writer.uint32((id << 3) | wire), value, depth);
    else if (kind === 'map') writeMap(field, value as Message, writer, depth);
    else if (field.packed) {
      // An empty packed list leaves no trace, not even a tag with length 0.
      if (!(value as unknown[]).length) continue;
      writer.uint32((id << 3) | LENGTH).fork();
      for (const one of value as unknown[]) field.write(writer, one, depth);
      writer.ldelim();
    } else for (const one of value as unknown[]) field.write(writer.uint32((id << 3) | wire), one, depth);
  }
  return writer;
}

function writeMap({ id, wire, key, write }: FieldCodec, map: Message, writer: Writer, depth: number): void {
  for (const [name, value] of Object.entries(map)) {
    // Each entry is a small message with the key as field 1 and the value as field 2. With int32
    // on both sides, { 3: 5 } in field 6 becomes 50, 4, 8, 3, 16, 5.
    writer.uint32((id << 3) | LENGTH).fork();
    key!.write(writer.uint32((1 << 3) | key!.wire), keyValue(key!, name), depth);
    write(writer.uint32((2 << 3) | wire), value, depth);
    writer.ldelim();
  }
}

/** Keys are texts in the record, whatever they are in the message. */
const keyValue = (key: ValueCodec, name: string): unknown =>
  key.wire === LENGTH ? name : typeof key.empty() === 'boolean' ? name === 'true' : Number(name);

/** What is wrong with the fields; null when they can be sent. */
function verify(codec: MessageCodec, message: Message, depth: number): string | null {
  if (!message || typeof message !== 'object') return 'object expected';
  if (depth > DEEPEST) return 'messages within messages without end';
  for (const field of codec.fields) {
    const value = message[field.name];
    // A missing required value goes on to the type check and fails there. Names pile up on the way
    // out, as in 'next: cups: integer expected'.
    if (!field.required && (value === null || value === undefined)) continue;
    const fault = fieldFault(field, value, depth);
    if (fault) return `${field.name}: ${fault}`;
  }
  return null;
}

function fieldFault(field: FieldCodec, value: unknown, depth: number): string | null {
  const { kind, key } = field;
  if (kind === 'one') return field.fault(value, depth);
  if (kind === 'list' && !Array.isArray(value)) return 'array expected';
  if (kind === 'map' && typeof value !== 'object') return 'object expected';
  if (kind === 'map')
    for (const name of Object.keys(value as Message))
      if (key!.fault(keyValue(key!, name), depth)) return 'another key expected';
  // Object.values gives the elements of a list and the values of a map alike; the first fault ends
  // the search.
  for (const one of Object.values(value as object)) {
    const fault = field.fault(one, depth);
    if (fault) return fault;
  }
  return null;
}

/** A class for the type's messages, with lists and maps of their own. */
function constructorOf(type: Type) {
  const many = type.fieldsArray.filter(field => field.repeated || field.map);
  // Must not be an arrow function, because it is called with new and fills the new object through
  // this.
  return function (this: Message) {
    for (const { name, map } of many) this[name] = map ? {} : [];
  };
}

/**
 * The library writes code for each message type and has it compiled. Hosts that take no code from texts read and write
 * messages by their schema instead, field by field.
 */
export function interpretMessages(): void {
  // The library calls what generateConstructor returns to obtain the class, hence the extra
  // function in between.
  Type.generateConstructor = (type => () => constructorOf(type)) as typeof Type.generateConstructor;
  Type.prototype.setup = function () {
    this.root.resolveAll(); // or fields don't know whether they are required
    const codec = codecOf(this);
    // Returns the writer unfinished, as the library does, so the caller still has to call finish()
    // for the bytes.
    this.encode = (message, writer = protobuf.Writer.create()) => encode(codec, message as Message, writer, 0);
    // Without a length, everything left in the reader belongs to the message.
    this.decode = ((from: Reader | Uint8Array, length?: number) => {
      const reader = from instanceof protobuf.Reader ? from : protobuf.Reader.create(from);
      return decode(codec, reader, length ?? reader.len - reader.pos, 0);
    }) as Type['decode'];
    this.verify = fields => verify(codec, fields as Message, 0);
    // The library's first call to encode, decode or verify goes through setup and continues on the
    // type returned here.
    return this;
  };
}
