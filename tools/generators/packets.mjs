// The packet table: ids by name, and the messages that travel under each id.
import { packetRows } from '../lib/schemas.mjs';

export function generate() {
  const rows = packetRows();
  const twice = rows.find((row, i) =>
    rows.some((other, j) => j < i && (other.id === row.id || other.name === row.name)),
  );
  if (twice) throw new Error(`assets/Proto/packets.json: ${twice.name} (${twice.id}) is there twice`);
  const ids = rows.map(({ name, id }) => `  ${name}: ${id},\n`).join('');
  const entries = rows
    .filter(row => row.package)
    .map(
      ({ id, package: key, request, reply }) =>
        `  ${id}: { PACKAGE: '${key}', C_S: ${quoted(request)}, S_C: ${quoted(reply)} },\n`,
    )
    .join('');
  return [
    {
      file: 'packets.ts',
      text: `export const PacketID = {\n${ids}} as const;\n\nexport const PACKETID_2_PROTO = {\n${entries}} as const;\n`,
    },
  ];
}

const quoted = name => (name ? `'${name}'` : 'null');
