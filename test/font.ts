import { Texture, TextureSource } from 'pixi.js';
import { fonts, type LetterData, SDFFontConfig, TextureAsset } from '#src/engine';

const SIZE = 20;

/**
 * Fonts whose widths anyone can reckon: Latin letters, digits and the space are half as wide as the font size, Chinese
 * ones and their marks as wide as it. Each fills its em. Both faces are the same, save that the brush lacks digits.
 */
export function useTestFonts(): void {
  const page = new TextureAsset('test-font');
  page.texture = new Texture({ source: new TextureSource({ width: 512, height: 512 }) });
  const text = make(
    [
      ...codes(32, 126),
      ...codes(0x2014, 0x2026),
      ...codes(0x3000, 0x3020),
      ...codes(0x4e00, 0x9fa5),
      ...codes(0xff01, 0xff5e),
    ],
    page,
  );
  const brush = make([...codes(65, 122), ...codes(0x4e00, 0x9fa5)], page);
  brush.fallback = text;
  fonts.set('text', text);
  fonts.set('brush', brush);
}

const codes = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

function make(ids: number[], page: TextureAsset): SDFFontConfig {
  const letter = (id: number): LetterData => {
    const advance = id < 0x2000 ? SIZE / 2 : SIZE;
    const ink = id === 32 || id === 0x3000 ? 0 : 1;
    return {
      id,
      x: 0,
      y: 0,
      width: advance * ink,
      height: SIZE * ink,
      xoffset: 0,
      yoffset: 0,
      xadvance: advance,
      page: 0,
    };
  };
  return new SDFFontConfig(
    {
      size: SIZE,
      padding: [0, 0, 0, 0],
      pageData: [{ id: 0, file: 'test-font.png' }],
      charData: ids.map(letter),
      distance: [4, 2],
    },
    [page],
  );
}
