// The fields by which code reaches a component's parts.
import { COMPONENT_KINDS } from './sheet.mjs';

/** In their order: [{field, pages | child | transition, component, row}]. A child whose name is taken gets a number, and is told so. */
export function membersOf({ kind = 'component', pages = [], transitions = [] }, parts) {
  const { ownParts } = COMPONENT_KINDS[kind];
  const taken = new Set();
  const members = [];
  const add = (name, what) => {
    if (!name || ownParts.includes(name)) return name;
    let field = name;
    for (let i = 2; taken.has(field); i++) field = `${name}_${i}`;
    taken.add(field);
    members.push({ field, ...what });
    return field;
  };
  for (const [name, ...list] of pages) add(name, { pages: list });
  for (const { data, component } of parts) {
    const field = add(data.name, { child: data.kind, component, row: data.list?.item });
    if (field !== data.name) data.field = field;
  }
  for (const { name } of transitions) add(name, { transition: true });
  return members;
}
