// The jointed figures of all people of the config tables.
import { figures } from '../lib/figures.mjs';
import { people } from '../lib/people.mjs';

export function make(output) {
  return figures(
    output,
    'RoleAni',
    Object.entries(people()).map(([id, who]) => ({ path: `role_${id}/role_${id}`, ...who })),
  );
}
