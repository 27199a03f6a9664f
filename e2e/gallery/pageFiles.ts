// Stands in the page's bundle for node:fs and node:path, through which the game server reads schemas and tables.
const files = (await (await fetch('server.json')).json()) as Record<string, string>;

export default {
  join: (...parts: string[]) => parts.join('/'),
  existsSync: (file: string) => file in files,
  readFileSync: (file: string) => files[file],
  readdirSync: (folder: string) =>
    Object.keys(files).flatMap(file => (file.startsWith(`${folder}/`) ? file.slice(folder.length + 1) : [])),
};
