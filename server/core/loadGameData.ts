import fs from 'node:fs';
import { Protocol } from './Protocol';
import { tables } from './Tables';

const SCHEMAS = 'assets/Proto/all';
const TABLES = 'assets/JsonConfig/tables';

let protocol: Protocol | undefined;

/** Reads tables and schemas from the project's folders, once for all servers of the process. */
export function loadGameData(): Protocol {
  if (protocol) return protocol;
  tables.readFrom(name => {
    const file = `${TABLES}/${name}.json`;
    return fs.existsSync(file) ? fs.readFileSync(file, 'utf8') : undefined;
  });
  protocol = new Protocol(fs.readdirSync(SCHEMAS).map(name => fs.readFileSync(`${SCHEMAS}/${name}`, 'utf8')));
  return protocol;
}
