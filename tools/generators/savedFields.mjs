// What the server saves looks as the types in its sources say: the fields of each feature's state, by class and name,
// and of each interface whose name ends with Data.
import fs from 'node:fs';
import path from 'node:path';
import { API, TypeFlags } from 'typescript/sync';
import { cached } from '../lib/output.mjs';
import { versionOf } from '../lib/recipes.mjs';

/**
 * A state is found only if its first argument is a string in single quotes, and an interface only
 * if a space follows its name. The groups are the variable, the kind of state, the state's name
 * and the interface's name; readFields takes them by number.
 */
const DECLARATION = /(\w+) = new ((?:Player|Shared)State)(?:<.*>)?\(\s*'(.+?)'|export interface (\w+Data) /g;
const HEAD = `import type { Shape } from '#server/core/Shape';

export const savedFields: Readonly<Partial<Record<string, Record<string, Shape>>>> = `;

export async function generate() {
  const sources = fs
    .readdirSync('server', { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .sort()
    .map(file => ({ file: `server/${file}`, text: fs.readFileSync(`server/${file}`, 'utf8') }));
  // The key names what the shapes depend on: this script, the server's sources and the message
  // types. The last are read from src/gen, so messages.mjs must have written fields.ts before.
  const key = [versionOf('tools/generators/savedFields.mjs'), sources, fs.readFileSync('src/gen/fields.ts', 'utf8')];
  const fields = await cached('saved-fields', key, () => readFields(sources));
  return [{ file: 'savedFields.ts', text: `${HEAD}${JSON.stringify(fields, null, 1)};\n` }];
}

function readFields(sources) {
  // The checker is asked by position. For a state that is the start of the variable's name, where
  // the match begins; for an interface it is the name itself, 17 characters into 'export interface
  // MailData '.
  const declared = sources.flatMap(({ file, text }) =>
    [...text.matchAll(DECLARATION)].map(({ 0: words, 2: kind, 3: state, 4: data, index }) => ({
      file: path.resolve(file),
      at: data ? index + words.indexOf(data) : index,
      name: data ?? `${kind} ${state}`,
      isState: !data,
    })),
  );
  const api = new API({ cwd: process.cwd() });
  try {
    const { options } = api.parseConfigFile('tsconfig.json');
    const rootFiles = [...new Set(declared.map(({ file }) => file))];
    // The program starts from the files with declarations alone, under the project's own compiler
    // options.
    const snapshot = api.createSnapshot({ createPrograms: [{ rootFiles, compilerOptions: options }] });
    const { checker } = snapshot.getProjects()[0];
    return Object.fromEntries(
      declared.map(({ file, at, name, isState }) => {
        const type = checker.getTypeAtPosition(file, at);
        // While its source has mistakes, a state may have no type.
        const data = isState && type.isTypeReference() ? checker.getTypeArguments(type)[0] : type;
        // A type without fields, such as one that came out as 'any', is saved as an empty record.
        return [name, shapeOf(checker, data).fields ?? {}];
      }),
    );
  } finally {
    api.close();
  }
}

/**
 * Goes down through lists, entries and fields until it meets a plain type, so a saved type must
 * not contain itself.
 */
function shapeOf(checker, type) {
  const shape = inner => shapeOf(checker, inner);
  const { flags } = type;
  if (flags & TypeFlags.StringLike) return 'string';
  if (flags & TypeFlags.NumberLike) return 'number';
  // Must come before the test for unions, since the checker treats boolean as the union of true
  // and false.
  if (flags & TypeFlags.BooleanLike) return 'boolean';
  if (flags & TypeFlags.Union) {
    const all = type.getTypes();
    // Shapes are compared as JSON, because a Set would take two equal objects for different ones.
    // 'a' | 'b' | null leaves the one shape 'string' and gives maybe 'string' with isNull; string
    // | number leaves two and gives 'any'.
    const others = new Set(all.filter(one => !(one.flags & TypeFlags.Nullable)).map(one => JSON.stringify(shape(one))));
    const value = others.size === 1 ? JSON.parse([...others][0]) : 'any';
    if (all.some(one => one.flags & TypeFlags.Null)) return { maybe: value, isNull: true };
    return all.some(one => one.flags & TypeFlags.Undefined) ? { maybe: value } : value;
  }
  if (!(flags & (TypeFlags.Object | TypeFlags.Intersection))) return 'any';
  // Arrays have a number index as well, and would be taken for entries by the next test.
  if (checker.isArrayType(type)) return { list: shape(checker.getTypeArguments(type)[0]) };
  const [entry] = checker.getIndexInfosOfType(type);
  // With an index signature, properties named beside it are not listed.
  if (entry) return { entries: shape(entry.valueType) };
  const fields = checker.getPropertiesOfType(type);
  return { fields: Object.fromEntries(fields.map(one => [one.name, shape(checker.getTypeOfSymbol(one))])) };
}
