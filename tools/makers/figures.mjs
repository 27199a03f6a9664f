// The figures of heroes.
import { C } from '../../art/cast.mjs';
import { figures } from '../lib/figures.mjs';

const HEROES = { role_1020001: C.shen, role_1020101: C.shi, role_1020102: C.lu, role_1020103: C.su, role_1020201: C.xuan, role_1020202: C.ye };

export function make(output) {
  return figures(output, 'RoleAni', Object.entries(HEROES).map(([name, hero]) => ({ path: `${name}/${name}`, ...hero })));
}
