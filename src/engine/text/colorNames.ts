import { Color } from '../Color';

const NAMES: Record<string, string> = {
  WHITE: '#ffffff',
  BLACK: '#000000',
  GRAY: '#808080',
  RED: '#ff0000',
  GREEN: '#00ff00',
  BLUE: '#0000ff',
  YELLOW: '#ffeb04',
  ORANGE: '#ff7f00',
  CYAN: '#00ffff',
  MAGENTA: '#ff00ff',
};

/** A colour by name or as hex; null for anything else. */
export function colorOf(text: string): Color | null {
  return Color.parse(NAMES[text.replace('#', '').toUpperCase()] ?? text);
}
