// The packet table: ids by name, the messages that travel under each id, and what answers the requests marked `once`.
import { SourceError } from '../lib/SourceError.mjs';
import { packetRows } from '../lib/schemas.mjs';

export function generate() {
  const rows = packetRows();
  // Looks only at earlier rows, so a row never matches itself and the error names the second of
  // the two. Once this has passed, idOf can take the first row of a name.
  const twice = rows.find((row, i) =>
    rows.some((other, j) => j < i && (other.id === row.id || other.name === row.name)),
  );
  if (twice) throw new SourceError(`assets/Proto/packets.json: ${twice.name} (${twice.id}) is there twice`);
  const idOf = (name, asker) => {
    const row = rows.find(one => one.name === name);
    if (!row) throw new SourceError(`assets/Proto/packets.json: ${asker} is answered by ${name}, which is not there`);
    return row.id;
  };
  const ids = rows.map(({ name, id }) => `  ${name}: ${id},\n`).join('');
  // Rows without a package keep their id in PacketID but get no entry here.
  const entries = rows
    .filter(row => row.package)
    .map(
      ({ id, package: key, request, reply }) =>
        `  ${id}: { PACKAGE: '${key}', C_S: ${quoted(request)}, S_C: ${quoted(reply)} },\n`,
    )
    .join('');
  const answers = rows
    .filter(row => row.once)
    .map(({ id, name, once }) => {
      // A request marked true or 'kind' is answered under its own id. Otherwise once is a name or
      // a list of names, and flat makes both a list: ['A', 'B'] gives the ids of A and B, and an
      // unknown name throws.
      const ids = once === true || once === 'kind' ? [id] : [once].flat().map(answer => idOf(answer, name));
      return `  ${id}: [${ids.join(', ')}],\n`;
    })
    .join('');
  const kinds = rows.filter(row => row.once === 'kind').map(row => row.id);
  // What answers a request under another id is there for something else, too.
  const unasked = rows.filter(({ once, pushed }) => pushed || (once && once !== true && once !== 'kind'));
  return [
    {
      file: 'packets.ts',
      text: `export const PacketID = {\n${ids}} as const;\n\nexport const PACKETID_2_PROTO = {\n${entries}} as const;\n\nexport const ANSWERS_TO = {\n${answers}} as const;\n\nexport const ONE_AT_A_TIME = [${kinds.join(', ')}] as const;\n\nexport const MAY_COME_UNASKED = [${unasked.map(row => row.id).join(', ')}] as const;\n`,
    },
  ];
}

/**
 * A missing message is written as the bare word null, not as a string.
 */
const quoted = name => (name ? `'${name}'` : 'null');
