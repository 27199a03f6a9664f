import { engine, TextureAsset } from '#src/engine';

/** A new texture with what the screen shows; its owner destroys it. None where nothing is drawn, as in tests. */
function captureScreen(): TextureAsset | null {
  return engine.painter && Object.assign(new TextureAsset('capture'), { texture: engine.painter.capture() });
}

export const mcapture = { captureScreen };
