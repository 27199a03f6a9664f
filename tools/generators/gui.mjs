// The classes of all components, a file a package, and the registry that tells the toolkit to build them.
import fs from 'node:fs';
import path from 'node:path';
import { classOf, url } from '../layout/compile.mjs';
import { readPackages } from '../layout/packages.mjs';
import { COMPONENT_KINDS } from '../layout/sheet.mjs';

/**
 * A child of kind 'component' is not here, as typeOfMember finds its class by address.
 */
const CHILDREN = {
  image: 'UiImage',
  text: 'UiText',
  rich: 'UiRichText',
  input: 'UiInput',
  loader: 'UiLoader',
  group: 'UiGroup',
  graph: 'UiGraph',
  skeleton: 'UiSkeleton',
  list: 'UiList',
};

export async function generate() {
  return writeClasses(await readPackages('assets'), findBehaviours());
}

/** behaviours: the paths of the hand-written classes, by name. */
export function writeClasses({ sheet, made }, behaviours) {
  // Holds the components of all packages by address, and is complete before any file is written,
  // because a member may have a class from another package. The entries are copies, so the
  // renaming below leaves made as it was.
  const classes = {};
  for (const [pkg, components] of Object.entries(made))
    for (const c of components) classes[url(sheet, c.component)] = { ...c, pkg, name: `${classOf(c.component)}Gui` };
  // A component with like takes the class name of the one it points to. write then gives it no
  // class of its own, but still registers its address with the shared class.
  for (const c of Object.values(classes)) {
    const { like } = c.component;
    if (like) c.name = `${sheet.components[like].name}Gui`;
  }
  const files = Object.keys(made).map(pkg => ({ file: `gui/${pkg}.ts`, text: write(sheet, pkg, classes, behaviours) }));
  return [
    ...files,
    {
      file: 'gui/index.ts',
      text: Object.keys(made)
        .map(pkg => `import './${pkg}';\n`)
        .join(''),
    },
  ];
}

/** The paths of the behaviour classes, by name. Each file is named after its class. */
function findBehaviours() {
  const files = fs
    .readdirSync('src/game', { recursive: true, encoding: 'utf8' })
    .filter(f => f.endsWith('.ts') && !f.endsWith('.test.ts'));
  return Object.fromEntries(files.map(f => [path.basename(f, '.ts'), `#src/game/${f.slice(0, -3)}`]));
}

function write(sheet, pkg, classes, behaviours) {
  const own = Object.values(classes).filter(c => c.pkg === pkg);
  // These three sets fill up as a side effect while member types are written. The import lines are
  // made from them, so they must be put together after all classes.
  const kit = new Set();
  const packages = new Set();
  const exts = new Set();
  const fromKit = name => (kit.add(name), name);

  /** The class built for an address: its behaviour class, if it has one. */
  function typeOf(address) {
    // An unknown or absent address falls back to UiComponent. A behaviour class wins over the
    // generated one, even within the same package; an ext without a known file is passed over here
    // and the generated class is used.
    const c = classes[address];
    if (!c) return fromKit('UiComponent');
    if (c.ext && behaviours[c.ext]) return (exts.add(c.ext), c.ext);
    if (c.pkg === pkg) return c.name;
    packages.add(c.pkg);
    return `${c.pkg}.${c.name}`;
  }
  // The order of the tests matters: pages, transition and row each settle the type, and child is
  // looked at only when none of them is set.
  function typeOfMember({ pages, child, component, row, transition }) {
    if (pages) return `${fromKit('UiController')}<${pages.map(p => `'${p}'`).join(' | ')}>`;
    if (transition) return fromKit('Transition');
    if (row) return `${fromKit('UiList')}<${typeOf(row)}>`;
    return child === 'component' ? typeOf(component && url(sheet, component)) : fromKit(CHILDREN[child]);
  }
  // With declare the member is a type only. A plain field could be emitted and start as undefined,
  // hiding what was set on the instance before.
  const member = m => `  declare m_${m.field}: ${typeOfMember(m)};\n`;

  const written = own
    .filter(c => !c.component.like)
    .map(c => {
      const base = fromKit(COMPONENT_KINDS[c.kind].className);
      return `export class ${c.name} extends ${base} {
  static readonly URL: string = '${url(sheet, c.component)}';
  static readonly PKG: string = '${pkg}';
  static createInstance(): ${c.name} {
    return UiPackage.create(this.URL) as ${c.name};
  }
${c.members.map(member).join('')}}
`;
    });
  // Unlike the classes above, this covers the components with like too, so every address of the
  // package is registered.
  const entries = own
    .map(c => `      ['${url(sheet, c.component)}', ${c.name}${c.ext ? `, '${c.ext}'` : ''}],\n`)
    .join('');
  // The bases are extended at run time and need true imports. Everything else serves as a type
  // alone and is imported so, which lets packages name each other's classes without loading each
  // other in a circle.
  const bases = [...new Set(own.map(c => COMPONENT_KINDS[c.kind].className))].sort();
  const types = [...kit].filter(name => !bases.includes(name)).sort();
  return [
    `import { fTagCls } from '#src/framework/core/decorators';\n`,
    `import { TAG } from '#src/framework/core/mclass';\n`,
    `import { bindGui } from '#src/framework/gui/bindGui';\n`,
    `import { ${[...bases, ...types.map(t => `type ${t}`), ...(written.length ? ['UiPackage'] : [])].join(', ')} } from '#src/uikit';\n`,
    ...[...packages].sort().map(p => `import type * as ${p} from './${p}';\n`),
    ...[...exts].sort().map(ext => `import type { ${ext} } from '${behaviours[ext]}';\n`),
    '\n',
    written.join('\n'),
    `
@fTagCls(TAG.GUI_BINDER)
export class ${pkg}BinderGui {
  static _binded = false;
  static bindAll(): void {
    bindGui(this, [
${entries}    ]);
  }
}
`,
  ].join('');
}
