import { TextureAsset } from '../assets/Asset';
import { engine } from '../engine';
import type { SceneNode } from '../SceneNode';
import { fonts } from './fonts';
import { LateLayout } from './LateLayout';
import { SDF_LABEL } from './SDFLabel';

/** Loads the pages of letters for which the first screen doesn't wait, and lays shown texts out again. */
export function loadLatePages(): void {
  const bundle = engine.assets.getBundle(SDF_LABEL.BUNDLE_NAME);
  for (const font of [fonts.get('brush'), fonts.get('text')])
    font?.json.pageData.forEach(({ file, late }, i) => {
      if (!late) return;
      bundle?.load(file.split('.')[0]!, TextureAsset, (_, page) => {
        if (!page) return; // told already; those letters stay blank
        page.addRef();
        page.texture.source.format = 'r8unorm';
        font.addTexture(i, page);
        if (engine.root) layOutAgain(engine.root);
      });
    });
}

function layOutAgain(node: SceneNode): void {
  for (const component of node.components) if (component instanceof LateLayout) component.changed();
  for (const child of node.children) layOutAgain(child);
}
