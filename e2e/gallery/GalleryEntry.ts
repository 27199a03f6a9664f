/** One picture of the gallery. The files beside this one each export `entries`. */
export interface GalleryEntry {
  /** Name in the index and of the picture. */
  screen: string;
  /** The window, in units of the stage; a phone's where absent. */
  size?: [width: number, height: number];
  /** Pixels to a unit; 1 where absent. */
  detail?: number;
  /** Ready when it resolves. */
  open(): Promise<void>;
}

/** What the page offers to the one who takes the pictures. */
export interface GalleryPage {
  entries: Omit<GalleryEntry, 'open'>[];
  /** Opens an entry and waits until it is drawn: how long it took, and the errors logged meanwhile. */
  open(screen: string): Promise<{ ms: number; errors: string[] }>;
}
