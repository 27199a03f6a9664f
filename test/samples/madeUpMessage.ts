/*
 * Builds a random message by walking the fields of a protobufjs type and descending into nested
 * ones.
 */
import protobuf from 'protobufjs';

const NUMBERS = [0, 0, 1, 1, 2, 3, 7, 101, 99_999, 2 ** 31 - 1];
const TEXTS = ['', '1', 'x', '100001', '[b]<{0}', '1,2|3'];
const DEEPEST = 4;

/** A message that its schema allows and no server would send: unknown ids, empty lists, fields left out. */
export function madeUpMessage(type: protobuf.Type, random: () => number, depth = 0): object {
  const pick = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]!;
  const value = ({ resolvedType, type }: protobuf.FieldBase): unknown => {
    if (resolvedType instanceof protobuf.Type) return madeUpMessage(resolvedType, random, depth + 1);
    if (resolvedType) return pick(Object.values(resolvedType.values));
    if (type === 'string') return pick(TEXTS);
    if (type === 'bool') return random() < 0.5;
    return type === 'bytes' ? Uint8Array.of(pick(NUMBERS)) : pick(NUMBERS);
  };
  // From depth 4 on only required fields remain, which ends types that contain themselves through
  // optional fields.
  const fields = type.fieldsArray
    .filter(field => field.required || (depth < DEEPEST && random() < 0.8))
    .map(field => {
      // Must come before value reads resolvedType, which is filled in here.
      field.resolve();
      const some = () => Array.from({ length: pick([0, 1, 2]) }, () => value(field));
      // Spreading the list makes its indexes the keys: [5, 7] becomes 0: 5 and 1: 7.
      if (field.map) return [field.name, { ...some() }];
      return [field.name, field.repeated ? some() : value(field)];
    });
  return Object.fromEntries(fields) as object;
}
