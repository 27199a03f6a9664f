// Ships the message schemas as texts, without their comments; the client parses them at start.
import { readSchemas, schemaTexts } from '../lib/schemas.mjs';

export function make(output) {
  readSchemas(text => output.problem(text));
  for (const { name, text } of schemaTexts()) {
    const bare = text
      .replace(/\s*\/\/.*$/gm, '')
      .replace(/\n\s*/g, '\n')
      .trim();
    output.put('Proto', `all/${name}`, 'text', 'proto', bare);
  }
}
