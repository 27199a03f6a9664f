/*
 * Compares the schema interpreter with the library's own generated code. The first test encodes
 * and decodes a sample of each top-level message the old way, switches to the interpreter and
 * expects the same bytes and values; the second uses a small schema and bytes written by hand for
 * the rarer forms. The switch changes the library's Type class for the whole process, so the
 * original functions are put back after each test.
 */
import fs from 'node:fs';
import protobuf, { type Field, MapField, Type } from 'protobufjs';
import { afterEach, expect, test } from 'vitest';
import { interpretMessages } from '#src/framework/proto/interpretMessages';
import { addSchema, encodeMessage, newSchemas } from '#src/framework/proto/schemas';

const FOLDER = 'assets/Proto/all';
const { generateConstructor } = Type;
const { setup } = Type.prototype;
afterEach(() => {
  Type.generateConstructor = generateConstructor;
  Type.prototype.setup = setup;
});

function schemas(text?: string): protobuf.Root {
  const root = newSchemas();
  const texts = text ? [text] : fs.readdirSync(FOLDER).map(file => fs.readFileSync(`${FOLDER}/${file}`, 'utf8'));
  for (const one of texts) addSchema(root, one);
  return root;
}

/**
 * 127 and 128 lie on both sides of the step from one varint byte to two.
 */
const NUMBERS = [0, 1, -1, 127, 128, 300000, -70000];
const LARGE = [0, 5, 1_790_000_000_000, 4_294_967_296];
/**
 * One counter for all lists makes the samples repeatable from run to run but different from call
 * to call, so a sample has to be kept if it is to be encoded twice.
 */
let count = 0;
const next = <T>(list: readonly T[]): T => list[count++ % list.length]!;

/**
 * Enum fields have a resolved type that is no message, so they fall through to the plain numbers
 * at the end.
 */
function valueOf(type: string, message: protobuf.ReflectionObject | null, depth: number): unknown {
  if (message instanceof Type) return sample(message, depth + 1);
  if (type === 'string') return next(['', '茶', 'a😀b']);
  if (type === 'bytes') return next([new Uint8Array(), new Uint8Array([1, 200])]);
  if (type === 'bool') return next([true, false]);
  if (type === 'double' || type === 'float') return next([0, 0.5, -3]);
  if (/64/.test(type)) return next(LARGE);
  return /^u|^fixed/.test(type) ? Math.abs(next(NUMBERS)) : next(NUMBERS);
}

/** Fields of a message, with everything in it for a few levels, and only the needed below. */
function sample(type: Type, depth = 0): Record<string, unknown> {
  // Depths 0 to 2 are filled completely; from 3 on optional fields are left out, which ends types
  // that contain themselves.
  const fields: Record<string, unknown> = {};
  for (const field of type.fieldsArray as Field[]) {
    field.resolve();
    if (depth > 2 && !field.required) continue;
    const one = () => valueOf(field.type, field.resolvedType, depth);
    if (field instanceof MapField)
      fields[field.name] = Object.fromEntries(
        (field.keyType === 'string' ? ['剑', ''] : [3, 70000]).map(key => [key, one()]),
      );
    else fields[field.name] = field.repeated ? [one(), one()] : one();
  }
  return fields;
}

const types = (root: protobuf.Root) => root.nestedArray.filter(one => one instanceof Type);

test('every message of the game is written and read as the compiled code does it', () => {
  // Has to finish before the switch below, or the interpreter would be compared with itself.
  const compiled = types(schemas()).map(type => {
    const fields = sample(type);
    const bytes = encodeMessage(type, fields);
    return { name: type.name, fields, bytes: [...bytes], read: JSON.stringify(type.decode(bytes)) };
  });
  interpretMessages();
  // New types are needed, because a type keeps the functions set up at its first use.
  const root = schemas();
  // Without this, an empty schema list would let the loop below pass without checking anything.
  expect(compiled.length).toBeGreaterThan(500);
  for (const { name, fields, bytes, read } of compiled) {
    const type = root.lookupType(name);
    const written = encodeMessage(type, fields);
    expect({ name, bytes: [...written] }).toEqual({ name, bytes });
    expect({ name, read: JSON.stringify(type.decode(written)) }).toEqual({ name, read });
  }
});

const TEXT = `syntax = "proto2";
message Tea { required int32 cups = 1; optional string leaf = 2; repeated int32 hours = 3 [packed = true]; map<bool, Tea> kinds = 4; optional Tea next = 5; repeated double hot = 6; }`;

test('forms that the schema does not use itself, absent fields, unknown ones and garbage', () => {
  interpretMessages();
  const tea = schemas(TEXT).lookupType('Tea');
  const read = (...bytes: number[]) => tea.decode(new Uint8Array(bytes)) as unknown as Record<string, unknown>;
  // 8, 2 is cups; 26, 3 opens the packed hours with 1 and 300 (172, 2); 34, 6 opens a map entry
  // with key true (8, 1) and a nested Tea (18, 2, 8, 1). The unknown spoon is dropped.
  expect([...encodeMessage(tea, { cups: 2, hours: [1, 300], kinds: { true: { cups: 1 } }, spoon: 1 })]).toEqual([
    8, 2, 26, 3, 1, 172, 2, 34, 6, 8, 1, 18, 2, 8, 1,
  ]);
  // hours comes once as a single value (24, 7) and once packed (26, 2, 8, 9), and both end up in
  // one list. 122 is the unknown field 15, skipped with its one byte.
  expect(read(8, 2, 24, 7, 26, 2, 8, 9, 122, 1, 0)).toEqual({ cups: 2, hours: [7, 8, 9], kinds: {}, hot: [] });
  expect(read(8, 2)).toMatchObject({ leaf: '', next: null });
  // An empty entry gets the default key and a new Tea, which is not checked for its required cups.
  expect(read(8, 2, 34, 0).kinds).toEqual({ false: { hours: [], kinds: {}, hot: [] } });
  // In order: no cups, twice; a tag without a value; a text and a nested message longer than the
  // bytes left; a packed number that doesn't end within its list.
  for (const broken of [[], [18, 0], [8], [8, 2, 18, 9, 65], [8, 2, 42, 3, 8, 1], [8, 2, 26, 1, 200]])
    expect(() => read(...broken)).toThrow();
  for (const wrong of [{}, { cups: '2' }, { cups: 1, leaf: 3 }, { cups: 1, hours: 4 }, { cups: 1, next: {} }])
    expect(() => encodeMessage(tea, wrong)).toThrow();
});
