/** What the publisher writes as `<bundle>/bundle.json`: all that a bundle holds, by path without extension. */
export interface BundleData {
  name: string;
  /** Changes with the content. File names bear a hash of their own, so that caches may keep them for good. */
  version: string;
  assets: Record<string, AssetData[]>;
  /** Pictures packed into pages, by path. */
  frames?: Record<string, FrameData>;
  pages?: PageData[];
}

/** One path may hold things of several types. */
export type AssetType = 'json' | 'text' | 'binary' | 'texture' | 'audio' | 'video' | 'skeleton' | 'font' | 'package';

export interface AssetData {
  type: AssetType;
  /** Within the bundle. */
  file: string;
}

export interface PageData {
  file: string;
  width: number;
  height: number;
  /** Pixels of the page to a unit of the screen. */
  scale: number;
}

/** All in pixels of the page. */
export interface FrameData {
  page: number;
  /** x, y, width, height on the page; where turned, these are the sizes after turning it back. */
  at: [number, number, number, number];
  /** Empty margin cut off: left, top, and the full width and height. */
  trim?: [number, number, number, number];
  /** Stored on the page rotated 90 degrees clockwise. */
  turned?: 1;
  /** Nine-slice margins in units of the screen: top, right, bottom, left. */
  slice?: [number, number, number, number];
  tile?: 1;
}
