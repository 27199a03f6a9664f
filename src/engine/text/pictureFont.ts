import type { SpriteFrame } from '../assets/Asset';
import { type LetterData, SDFFontConfig } from './SDFFontConfig';

/**
 * A font of pictures, by the characters they stand for. At the font size of its highest picture each has its own size;
 * the node's colour tints them.
 */
export function pictureFont(glyphs: Readonly<Record<string, SpriteFrame>>): SDFFontConfig {
  const pages: SpriteFrame[] = [];
  const charData = Object.entries(glyphs).map(([char, frame]): LetterData => {
    const { source, frame: at } = frame.texture;
    let page = pages.findIndex(p => p.texture.source === source);
    if (page < 0) page = pages.push(frame) - 1;
    const [left, top] = frame.data?.trim ?? [0, 0];
    return {
      id: char.charCodeAt(0),
      x: at.x,
      y: at.y,
      width: at.width,
      height: at.height,
      xoffset: left,
      yoffset: top,
      xadvance: frame.width * frame.scale,
      page,
    };
  });
  // Labels do not count as viewers, so these pages keep their pixels for as long as they are loaded.
  for (const page of pages) page.addViewer();
  const size = Math.max(1, ...Object.values(glyphs).map(frame => frame.height * frame.scale));
  return new SDFFontConfig(
    { size, padding: [0, 0, 0, 0], pageData: pages.map((p, id) => ({ id, file: p.path })), charData },
    pages,
  );
}
