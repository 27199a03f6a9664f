import type { Player } from '#server/core/Player';
import type { OpenData } from '#src/framework';
import type { ServedGame } from '#test/ServedGame';
import type { GalleryGame } from './GalleryGame';

export const HOUR = 3600;
export const DAY = 24 * HOUR;
/** As many letters as a player's name can have. */
export const LONGEST_NAME = '半山客栈最后一位大掌柜呀';

/** How a picture comes about, in the order in which it happens. */
export interface EntryOptions<Data = never> {
  /** Who plays; the veteran by default. A newcomer is past the prologue; a visitor stays at the login screen. */
  as?: 'veteran' | 'newcomer' | 'visitor';
  /** Sets state on the server, before the login. */
  arrange?(player: Player): void;
  /** Seconds by which the server's clock moves on before the login. It starts on a Monday at noon. */
  later?: number;
  /** Leaves open whatever greets the player after the login. By default all of it is closed, down to the town. */
  greeted?: boolean;
  /** Lets guides start; by default none does. */
  guided?: boolean;
  /** The way to the screen: a screen's name opens it; a path (`MailModule.m_listItem.0`) or a caption is tapped. */
  steps?: string[];
  /** Whatever the steps can't say. */
  play?(game: ServedGame): unknown;
  /** What the screen is opened with. Without it, `greeted`, `steps` or `play` must bring the screen up. */
  data?: Data | (() => Data);
  /** Seconds of game time before the picture is taken; 1 by default. */
  wait?: number;
  /** An error line that belongs to this state, such as that of a lost connection. */
  logs?: RegExp;
  /** Put up by hand, without what would take it away in the game: no chance walk begins here. */
  posed?: boolean;
  /** A screen on the way that closes before it shows, and so can have no picture of its own. */
  passes?: string;
  /** On a tall phone. */
  tall?: boolean;
  /** Of the stage, for boards that are higher than any phone. */
  height?: number;
  /** Pixels to a unit of the stage; 1 by default. */
  detail?: number;
  /** As the stage looks on this device, in place of the three above. */
  device?: Device;
}

/** A window in its own pixels, and the device's pixels to one of them. */
export interface Device {
  width: number;
  height: number;
  ratio: number;
}

export interface GalleryEntry extends EntryOptions<object> {
  /** In the index, and of the picture's file. */
  name: string;
  /** The screen that must be seen; null on a board. */
  screen: string | null;
}

type ScreenOf<Name extends string> = Name extends `${infer Screen} ${string}` ? Screen : Name;

/** A picture of a screen. The name is the screen's, and after a blank that of its state: `MailModule empty`. */
export function picture<Name extends string>(
  name: Name,
  options: EntryOptions<OpenData<ScreenOf<Name>>> = {},
): GalleryEntry {
  return { ...options, name, screen: name.split(' ')[0]! };
}

/** A picture of components that are no screen; `play` puts them on the emptied stage. */
export function board(name: string, play: (game: GalleryGame) => unknown, options: EntryOptions = {}): GalleryEntry {
  return { ...options, name, play, screen: null };
}

export const stageHeight = ({ tall }: Pick<EntryOptions, 'tall'>): number => (tall ? 1624 : 1334);

/** Registered before each picture. */
export const ACCOUNT = { username: 'qingfeng_07', password: '1' };

/** The page's interface for the gallery runner. */
export interface GalleryPage {
  entries: { name: string; feature: string; screen: string | null }[];
  /** Plays an entry and draws its last frame; once in a page's life. `png` is base64. `timed`: see OpeningClock; there is no picture then. */
  take(name: string, timed?: boolean): Promise<{ png: string; errors: string[] }>;
}
