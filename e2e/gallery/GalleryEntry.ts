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
  /** Opens an entry, waits until it is drawn, and tells how many milliseconds that took. Faults go to the log. */
  open(screen: string): Promise<number>;
}
