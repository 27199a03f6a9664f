import { type FontAsset, TextureAsset } from '../assets/Asset';
import { engine } from '../engine';
import { SDFFontConfig, type SDFFontJson } from './SDFFontConfig';

/** The description of a loaded font, which fetches its late pages from the font's bundle. */
export function publishedFont(asset: FontAsset<SDFFontJson>): SDFFontConfig {
  const font = new SDFFontConfig(asset.json, asset.pages);
  font.loadPage = (page, done) => {
    const bundle = engine.assets.getBundle(asset.bundle);
    if (!bundle || !asset.isValid) return done(null);
    bundle.load(asset.json.pageData[page]!.file.split('.')[0]!, TextureAsset, (_, texture) => {
      if (texture) {
        asset.hold(texture);
        texture.texture.source.format = 'r8unorm';
      }
      done(texture);
    });
  };
  return font;
}
