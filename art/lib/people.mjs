// How the people of the world look, by the id of their display. What is left open follows from faction and id
// (portrait.mjs); name, faction and colour stand in the tables of heroes.
import { table } from './tables.mjs';

const LOOKS = {
  1020001: {
    body: 'man',
    hat: 'pin',
    robe: 'cross',
    weapon: 'sword',
    sign: 'cloud',
    mood: 1,
    beard: 'none',
    long: true,
    hair: 'black',
  },

  1020101: {
    body: 'monk',
    hat: 'none',
    robe: 'kasaya',
    weapon: 'staff',
    sign: 'lotus',
    mood: 0,
    beard: 'long',
    hair: 'white',
  },
  1020102: { body: 'monk', hat: 'none', robe: 'kasaya', weapon: 'none', sign: 'sun', mood: 2, beard: 'stubble' },
  1020103: { body: 'monk', hat: 'none', robe: 'rag', weapon: 'staff', sign: 'cloud', mood: 1, beard: 'none' },

  1020201: { body: 'elder', hat: 'crown', robe: 'cross', weapon: 'sword', sign: 'cloud', mood: 0, hair: 'white' },
  1020202: { body: 'woman', hat: 'pin', robe: 'cross', weapon: 'sword', sign: 'leaf', mood: 1, hair: 'black' },
  1020203: { body: 'child', hat: 'none', robe: 'cross', weapon: 'sword', sign: 'flame', mood: 1 },

  1020301: { body: 'man', hat: 'scarf', robe: 'high', weapon: 'whip', sign: 'kite', mood: 1, long: true, hair: 'blue' },
  1020302: {
    body: 'man',
    hat: 'straw',
    robe: 'high',
    weapon: 'bow',
    sign: 'kite',
    mood: 1,
    beard: 'none',
    hair: 'brown',
  },
  1020303: { body: 'elder', hat: 'band', robe: 'rag', weapon: 'whip', sign: 'bamboo', mood: 0, hair: 'grey' },

  1020401: {
    body: 'man',
    hat: 'band',
    robe: 'rag',
    weapon: 'staff',
    sign: 'flame',
    mood: 2,
    beard: 'stubble',
    hair: 'black',
  },
  1020402: { body: 'woman', hat: 'pin', robe: 'cross', weapon: 'none', sign: 'moon', mood: 0, hair: 'grey' },
  1020403: { body: 'child', hat: 'band', robe: 'rag', weapon: 'staff', sign: 'bamboo', mood: 1, hair: 'brown' },

  1020501: {
    body: 'man',
    hat: 'straw',
    robe: 'high',
    weapon: 'blade',
    sign: 'wave',
    mood: 2,
    beard: 'none',
    long: true,
    hair: 'black',
  },
  1020502: { body: 'man', hat: 'band', robe: 'cross', weapon: 'blade', sign: 'moon', mood: 1, beard: 'short' },

  1020601: {
    body: 'man',
    hat: 'pin',
    robe: 'cross',
    weapon: 'sword',
    sign: 'moon',
    mood: 1,
    long: true,
    hair: 'white',
    beard: 'none',
  },
  1020602: { body: 'woman', hat: 'flower', robe: 'cross', weapon: 'fan', sign: 'plum', mood: 0, hair: 'black' },
  1020603: { body: 'man', hat: 'hood', robe: 'high', weapon: 'twin', sign: 'moon', mood: 2 },

  1020701: {
    body: 'man',
    hat: 'none',
    robe: 'armour',
    weapon: 'none',
    sign: 'wave',
    mood: 2,
    beard: 'short',
    hair: 'black',
    long: false,
  },
  1020702: { body: 'woman', hat: 'band', robe: 'high', weapon: 'whip', sign: 'wave', mood: 1, hair: 'blue' },

  1020801: { body: 'woman', hat: 'silver', robe: 'cross', weapon: 'whip', sign: 'leaf', mood: 1, hair: 'blue' },
  1020802: { body: 'man', hat: 'scarf', robe: 'cross', weapon: 'bow', sign: 'leaf', mood: 1, hair: 'brown' },
  1020803: { body: 'child', hat: 'none', robe: 'rag', weapon: 'whip', sign: 'leaf', mood: 0, hair: 'grey' },

  1020901: {
    body: 'elder',
    hat: 'crown',
    robe: 'high',
    weapon: 'bow',
    sign: 'sun',
    mood: 0,
    hair: 'grey',
    beard: 'short',
  },
  1020902: {
    body: 'man',
    hat: 'cap',
    robe: 'rag',
    weapon: 'none',
    sign: 'bamboo',
    mood: 1,
    beard: 'stubble',
    hair: 'brown',
  },

  1021001: {
    body: 'man',
    hat: 'cap',
    robe: 'cross',
    weapon: 'sword',
    sign: 'bamboo',
    mood: 0,
    beard: 'none',
    long: true,
  },
  1021002: { body: 'woman', hat: 'pin', robe: 'cross', weapon: 'brush', sign: 'plum', mood: 1, hair: 'black' },
  1021003: {
    body: 'man',
    hat: 'cap',
    robe: 'high',
    weapon: 'bow',
    sign: 'cloud',
    mood: 2,
    beard: 'short',
    hair: 'grey',
  },

  1021101: {
    body: 'man',
    hat: 'fur',
    robe: 'fur',
    weapon: 'blade',
    sign: 'moon',
    mood: 0,
    beard: 'short',
    hair: 'brown',
  },
  1021102: { body: 'woman', hat: 'fur', robe: 'cross', weapon: 'bow', sign: 'cloud', mood: 1, hair: 'brown' },

  1021201: {
    body: 'man',
    hat: 'band',
    robe: 'armour',
    weapon: 'blade',
    sign: 'flame',
    mood: 2,
    beard: 'short',
    hair: 'grey',
    long: true,
  },
  1021202: { body: 'child', hat: 'band', robe: 'armour', weapon: 'bow', sign: 'flame', mood: 1 },

  1021301: { body: 'man', hat: 'straw', robe: 'rag', weapon: 'gourd', sign: 'bamboo', mood: 0, beard: 'stubble' },
  1021302: { body: 'woman', hat: 'crown', robe: 'high', weapon: 'whip', sign: 'sun', mood: 2, hair: 'black' },
  1021303: { body: 'man', hat: 'hood', robe: 'high', weapon: 'blade', sign: 'moon', mood: 2 },
  1021304: { body: 'woman', hat: 'flower', robe: 'cross', weapon: 'brush', sign: 'plum', mood: 1, hair: 'brown' },
  1021316: {
    body: 'man',
    hat: 'cap',
    robe: 'cross',
    weapon: 'fan',
    sign: 'sun',
    mood: 1,
    beard: 'short',
    hair: 'black',
  },

  1029001: { body: 'man', hat: 'hood', robe: 'rag', weapon: 'knife', sign: 'cloud', mood: 2 },
  1029002: { body: 'man', hat: 'band', robe: 'cross', weapon: 'blade', sign: 'flame', mood: 2, beard: 'stubble' },
  1029003: { body: 'man', hat: 'none', robe: 'rag', weapon: 'staff', sign: 'bamboo', mood: 2, beard: 'short' },
  1029004: { body: 'man', hat: 'straw', robe: 'rag', weapon: 'hook', sign: 'wave', mood: 1, beard: 'stubble' },
  1029005: { body: 'man', hat: 'horn', robe: 'fur', weapon: 'axe', sign: 'leaf', mood: 2, beard: 'short' },
  1029006: { body: 'man', hat: 'scarf', robe: 'rag', weapon: 'bow', sign: 'leaf', mood: 1 },
  1029007: { body: 'elder', hat: 'cap', robe: 'cross', weapon: 'gourd', sign: 'leaf', mood: 0 },
  1029008: {
    body: 'man',
    hat: 'straw',
    robe: 'armour',
    weapon: 'blade',
    sign: 'wave',
    mood: 2,
    beard: 'long',
    hair: 'black',
  },
  1029009: {
    body: 'man',
    hat: 'veil',
    robe: 'cross',
    weapon: 'sword',
    sign: 'moon',
    mood: 0,
    beard: 'none',
    hair: 'white',
  },
  1029010: { body: 'man', hat: 'cap', robe: 'high', weapon: 'none', sign: 'cloud', mood: 2, beard: 'stubble' },
  1029011: { body: 'elder', hat: 'straw', robe: 'rag', weapon: 'staff', sign: 'wave', mood: 0, hair: 'white' },
  1029012: { body: 'woman', hat: 'flower', robe: 'cross', weapon: 'none', sign: 'plum', mood: 0, hair: 'grey' },
};

/** Somebody of the table roledisplay, as `hero` and `figure` take him. */
export function person(id) {
  const display = table('roledisplay').find(row => row.DisplayID === +id);
  if (!display) throw new Error(`nobody has the display ${id}`);
  const { RoleName = '侠', FactionID: faction = 13 } = table('role').findLast(row => row.RoleDisplay === +id) ?? {};
  const surname = RoleName.replace(/^[小老阿](?=.)/, '')[0];
  return { surname, faction, seed: `${id}`, color: display.Color, look: LOOKS[id] };
}
