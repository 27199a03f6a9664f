import fs from 'node:fs';

export const tableFile = name => `assets/JsonConfig/tables/${name}.json`;

/** The rows of a config table. Write the name out in the call: that is how the build knows what to redraw. */
export const table = name => JSON.parse(fs.readFileSync(tableFile(name), 'utf8'));
