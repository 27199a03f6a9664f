// Portrait, head and figure of everybody in the table roledisplay.
import { figure } from '../lib/figure.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import { table } from '../lib/tables.mjs';

/**
 * The head is drawn by the same function as the portrait. The spread comes first so that head and
 * seal override anything the person carries.
 */
export const pictures = {
  hero: { size: [320, 432], scale: 0.72, sheet: 'hero', draw: id => hero(person(id)) },
  head: { size: [120, 120], scale: 1.5, sheet: 'head', draw: id => hero({ ...person(id), head: true, seal: false }) },
};

/**
 * The table is read on import; figures wait until called.
 */
export const figures = Object.fromEntries(
  table('roledisplay').map(({ DisplayID: id }) => [`RoleAni/role_${id}/role_${id}`, () => figure(person(id))]),
);
