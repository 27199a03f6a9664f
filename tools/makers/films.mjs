// Films are published as they are: assets/<Bundle>/video/<name>.mp4 (or .webm) is the clip "video/<name>".
import fs from 'node:fs';
import path from 'node:path';

/**
 * Compared with case and dot, so "a.MP4" is reported, not published.
 */
const FORMATS = ['.mp4', '.webm'];

export function make(output) {
  for (const bundle of fs.readdirSync('assets')) {
    const folder = path.join('assets', bundle, 'video');
    // Not every bundle has films, and readdirSync throws on a folder that does not exist.
    if (!fs.existsSync(folder)) continue;
    for (const file of fs.readdirSync(folder)) {
      const { name, ext } = path.parse(file);
      const source = path.join(folder, file);
      // The format goes without its dot: ".mp4" becomes "mp4".
      if (FORMATS.includes(ext)) output.put(bundle, `video/${name}`, 'video', ext.slice(1), fs.readFileSync(source));
      else output.problem(`${source}: a film is ${FORMATS.join(' or ')}`);
    }
  }
}
