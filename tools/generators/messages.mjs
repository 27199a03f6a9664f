// Types of all messages: as they arrive (messages.ts, nothing missing) and as they are given to be sent (fields.ts,
// what may be left out may be left out).
import { SourceError } from '../lib/SourceError.mjs';
import { messageTypes, readSchemas } from '../lib/schemas.mjs';

/**
 * A type that is neither here nor resolved to a message or enum counts as a number in typeOf.
 */
const SCALARS = { string: 'string', bool: 'boolean', bytes: 'Uint8Array' };

export function generate() {
  // Any problem the reader reports stops the generator, so no types are written from broken
  // schemas.
  const root = readSchemas(text => {
    throw new SourceError(text);
  });
  const types = messageTypes(root);
  return [
    { file: 'messages.ts', text: write(types, 'Messages', 'Every message as it arrives, by name.', arriving) },
    {
      file: 'fields.ts',
      text: write(types, 'Fields', 'What may be given for each message to be sent, by name.', sending),
    },
  ];
}

function arriving(field) {
  // Only a single optional field of a named type may be null on arrival; lists, maps and scalars
  // are typed as present.
  const none = field.resolvedType && !field.map && field.optional && !field.repeated ? ' | null' : '';
  return `${field.name}: ${typeOf(field)}${none}`;
}

const sending = field => `${field.name}${field.required ? '' : '?'}: ${typeOf(field)}`;

function typeOf(field) {
  const one = field.resolvedType?.name ?? SCALARS[field.type] ?? 'number';
  if (field.map) return `Record<${field.keyType === 'string' ? 'string' : 'number'}, ${one}>`;
  return field.repeated ? `${one}[]` : one;
}

function write(types, all, about, line) {
  // A message without fields becomes a Record of never, because an empty interface would accept
  // nearly any value.
  const bodies = types.map(type => {
    const fields = type.fieldsArray.map(field => `${comment(field, '  ')}  ${line(field)};\n`).join('');
    return `${comment(type, '')}export ${fields ? `interface ${type.name} {\n${fields}}` : `type ${type.name} = Record<string, never>;`}\n`;
  });
  const map = types.map(type => `  ${type.name}: ${type.name};\n`).join('');
  return `${bodies.join('\n')}\n/** ${about} */\nexport interface ${all} {\n${map}}\n`;
}

/**
 * A comment end inside the text would close the written comment early, so it is taken out, and
 * line breaks become spaces.
 */
const comment = ({ comment: text }, indent) =>
  text ? `${indent}/** ${text.replace(/\s+/g, ' ').replaceAll('*/', '')} */\n` : '';
