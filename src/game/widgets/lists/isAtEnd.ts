import type { UiList } from '#src/uikit';

/** Within this many pixels of its end a list follows new rows. */
const NEAR_END = 50;

export const isAtEnd = ({ scrollPane, height }: Pick<UiList, 'scrollPane' | 'height'>): boolean =>
  scrollPane.posY + height > scrollPane.contentHeight - NEAR_END;
