// The settings of this edition, which the client reads before anything else.
import fs from 'node:fs';

const FILE = 'assets/resources/global.json';
/** Optional: the certificate authorities for secure sockets on Android. */
const CERTIFICATE = 'assets/resources/wss.pem';

export function make(output) {
  if (fs.existsSync(CERTIFICATE)) output.put('resources', 'wss', 'text', 'pem', fs.readFileSync(CERTIFICATE));
  try {
    output.put('resources', 'global', 'json', 'json', JSON.stringify(JSON.parse(fs.readFileSync(FILE, 'utf8'))));
  } catch (error) {
    output.problem(`${FILE}: ${error.message}`);
  }
}
