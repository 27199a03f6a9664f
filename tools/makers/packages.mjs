// The packages of the toolkit, and the pictures that their layouts name, packed so that a screen touches few pages.
import { draw, recipe } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';
import { hash, join, Output } from '../lib/output.mjs';
import { readPackages } from '../layout/packages.mjs';
import { checkCode } from '../layout/checkCode.mjs';
import { homes } from '../layout/homes.mjs';
import { value } from '../layout/read.mjs';

/**
 * Each package is built in an Output of its own, all at once, and their bundles are joined at the
 * end. Problems go to the shared output, since only the bundles are taken over from the others.
 */
export async function make(output) {
  const { sheet, made } = await readPackages('assets');
  for (const p of sheet.problems) output.problem(p);
  for (const p of checkCode(sheet)) output.problem(p);
  const home = homes(sheet, made);
  const packed = Object.values(sheet.packages).map(async pkg => {
    const one = new Output();
    const looks = Object.keys(home).filter(look => home[look].pkg === pkg.name);
    // A picture that cannot be made comes back as null and is left out, so the rest of the package
    // is still packed.
    const own = (await Promise.all(looks.map(look => picture(output, sheet, look, home[look].at)))).filter(Boolean);
    const addressOf = look => `ui://${home[look].pkg}/${look}`;
    const address = (_, v) => (typeof v === 'string' && v.startsWith('look:') ? addressOf(v.slice(5)) : v);
    const items = made[pkg.name].map(({ component, data }) => ({
      id: component.id,
      name: component.name,
      component: data,
    }));
    for (const { path } of own) items.push({ id: idOf(path), name: path, frame: path });
    // Pictures with a letter are gathered by name into one font, from letter to look; those
    // without become links to the package where the look is packed.
    const fonts = {};
    for (const n of pkg.pictures) {
      const [name, look] = [value(n, 'name'), value(n, 'look')];
      if (n.letter) (fonts[name] ??= {})[n.letter] = look;
      else items.push({ id: idOf(name), name, link: addressOf(look) });
    }
    for (const [name, glyphs] of Object.entries(fonts)) items.push({ id: idOf(name), name, glyphs });
    // Code finds every piece of the theme in Common, wherever the first screens had it put.
    if (pkg.name === 'Common')
      for (const look in sheet.pictures)
        if (home[look].pkg !== 'Common') items.push({ id: idOf(look), name: look, link: addressOf(look) });
    one.put(pkg.bundle, pkg.name, 'package', 'json', JSON.stringify({ id: pkg.id, name: pkg.name, items }, address));
    if (own.length) await pack(one, pkg.bundle, pkg.name, own, { small: pkg.name === 'Icon' });
    return one;
  });
  output.bundles = join(await Promise.all(packed));
}

/**
 * Made from the name alone, so an id stays the same for as long as the name does.
 */
const idOf = picture => `p${hash(picture).slice(0, 7)}`;

/**
 * A piece of the sheet goes before a recipe of the same name.
 */
async function picture(output, sheet, look, at) {
  const piece = sheet.pictures[look];
  if (!piece && !recipe(look)) return null; // reported already, where it was written
  // A given large decides, even when it is false. Otherwise a piece is large when the second
  // number of its size is over 1000: 1200 makes it stand alone at scale 1 instead of 2. A recipe
  // that says nothing is not large.
  const large = (piece ?? recipe(look))?.large ?? piece?.size[1] > 1000;
  try {
    const svg = piece?.svg ?? (await draw(look));
    return {
      path: look,
      svg,
      slice: (piece ?? recipe(look)).slice,
      scale: recipe(look)?.scale ?? (large ? 1 : 2),
      alone: large,
      sheet: piece ? '' : recipe(look).sheet,
    };
  } catch (error) {
    output.problem(`${at}: no picture ${look}: ${error.message}`);
    return null;
  }
}
