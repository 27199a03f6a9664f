// The message schemas and the packet table, as the makers and generators read them.
import fs from 'node:fs';
import protobuf from 'protobufjs';
import { readJson } from './readJson.mjs';

const FOLDER = 'assets/Proto/all';

export const schemaTexts = () =>
  fs
    .readdirSync(FOLDER)
    .filter(f => f.endsWith('.proto'))
    .sort()
    .map(file => ({
      file: `${FOLDER}/${file}`,
      name: file.slice(0, -6),
      text: fs.readFileSync(`${FOLDER}/${file}`, 'utf8'),
    }));

/** All messages in one namespace. A text that doesn't fit is reported with its file. */
export function readSchemas(problem) {
  const root = new protobuf.Root();
  for (const { file, text } of schemaTexts())
    try {
      protobuf.parse(text, root, { keepCase: true, alternateCommentMode: true, preferTrailingComment: true });
    } catch (error) {
      problem(`${file}: ${error.message}`);
    }
  try {
    root.resolveAll();
  } catch (error) {
    problem(`${FOLDER}: ${error.message}`);
  }
  return root;
}

/** Every message type, those inside packages too. */
export const messageTypes = space =>
  (space.nestedArray ?? []).flatMap(one =>
    one instanceof protobuf.Type ? [one] : one instanceof protobuf.Namespace ? messageTypes(one) : [],
  );

/** One row a packet: id, name, package key, and the messages of both directions. */
export const packetRows = () => readJson('assets/Proto/packets.json');
