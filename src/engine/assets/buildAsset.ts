/*
 * Turns the loaded content of a file into a typed asset, or cuts a sprite frame out of a shared
 * page, and hands the result to a callback. Simple types are finished within the call, while an
 * image file may answer later. Skeletons and fonts first load their parts through the bundle and
 * are passed on only when all of them are there. A composite asset or frame holds what it depends
 * on before its callback runs.
 */
import { Rectangle, Texture } from 'pixi.js';
import { decodeSound } from '../audio/decodeSound';
import {
  type Asset,
  type AssetClass,
  AudioClip,
  BinaryAsset,
  FontAsset,
  JsonAsset,
  PackageAsset,
  SkeletonAsset,
  SpriteFrame,
  TextAsset,
  TextureAsset,
  VideoClip,
} from './Asset';
import type { Bundle } from './AssetManager';
import type { AssetType } from './BundleData';
import { decodePicture } from './decodePicture';
import { type Done, each } from './AsyncCache';

/**
 * The Record type makes the compiler demand a class for each AssetType. SpriteFrame is absent
 * because frames are built by buildFrame, not from a file of their own.
 */
export const CLASSES: Record<AssetType, AssetClass> = {
  json: JsonAsset,
  text: TextAsset,
  binary: BinaryAsset,
  texture: TextureAsset,
  audio: AudioClip,
  video: VideoClip,
  skeleton: SkeletonAsset,
  font: FontAsset,
  package: PackageAsset,
};

/** Builds an asset from its file's content. Malformed content throws or is passed to the callback as an error. */
export function buildAsset(bundle: Bundle, path: string, type: AssetType, content: unknown, done: Done<Asset>): void {
  const at = [path, bundle.name] as const;
  switch (type) {
    case 'json':
      return done(null, Object.assign(new JsonAsset(...at), { json: content }));
    case 'package':
      return done(null, Object.assign(new PackageAsset(...at), { json: content }));
    case 'text':
      return done(null, Object.assign(new TextAsset(...at), { text: new TextDecoder().decode(content as Uint8Array) }));
    case 'binary':
      return done(null, Object.assign(new BinaryAsset(...at), { bytes: content as Uint8Array<ArrayBuffer> }));
    case 'audio':
      return done(null, Object.assign(new AudioClip(...at), decodeSound(content as Uint8Array)));
    case 'video':
      return done(null, Object.assign(new VideoClip(...at), { url: content as string }));
    case 'texture':
      // On failure source is null, and so the asset passed on is null too.
      return decodePicture(content, (error, source) =>
        done(error, source && Object.assign(new TextureAsset(...at), { texture: new Texture({ source }) })),
      );
    case 'skeleton':
      return gather(
        Object.assign(new SkeletonAsset(...at), { json: content }),
        bundle.paths(path, SpriteFrame),
        SpriteFrame,
        done,
        (skeleton, frames) => {
          // Frames are keyed by their path below the skeleton: for monk, the frame monk/head
          // becomes head. The 1 skips the slash.
          for (const frame of frames) skeleton.frames[frame.path.slice(path.length + 1)] = frame;
        },
      );
    case 'font': {
      // Page files are named relative to the font. For ui/title this is ui/, and for a path
      // without a slash it is empty, as lastIndexOf gives -1.
      const dir = path.slice(0, path.lastIndexOf('/') + 1);
      // Asset paths have no extension, so all from the first dot on is cut. Pages marked late are
      // not loaded here.
      const pages = (content as FontFile).pageData
        .filter(page => !page.late)
        .map(page => dir + page.file.replace(/\..*/, ''));
      return gather(
        Object.assign(new FontAsset(...at), { json: content }),
        pages,
        TextureAsset,
        done,
        (font, textures) => {
          // The format is changed on the source itself, and PictureMemory then counts one byte a
          // pixel: 262144 instead of 1048576 for a page of 512 by 512.
          font.pages = textures;
          // A distance field is one channel: a quarter of the memory.
          for (const { texture } of textures) texture.source.format = 'r8unorm';
        },
      );
    }
  }

  /** Loads an asset's dependencies; the asset holds a reference to each as soon as it arrives. */
  function gather<W extends Asset, P extends Asset>(
    whole: W,
    paths: string[],
    cls: AssetClass<P>,
    done: Done<Asset>,
    join: (whole: W, parts: P[]) => void,
  ): void {
    const load = (part: string, got: Done<P>) =>
      bundle.load(part, cls, (error, asset) => {
        if (asset) whole.hold(asset);
        got(error, asset);
      });
    // The callback runs once, after the last part has answered, even if an earlier one failed;
    // parts is null then. An empty list answers at once with an empty array, so a skeleton without
    // frames is still built.
    each(paths, load, (error, parts) => {
      if (parts) join(whole, parts);
      else whole.free();
      done(error, parts && whole);
    });
  }
}

interface FontFile {
  pageData: { file: string; late?: boolean }[];
}

/** A picture of the bundle's pages. All frames of a page share its texture. */
export function buildFrame(bundle: Bundle, path: string, done: Done<Asset>): void {
  // The path must be one of the bundle's frames; nothing here checks it.
  const data = bundle.data.frames![path]!;
  bundle.loadPage(data.page, (error, page) => {
    if (!page) return done(error, null);
    const [x, y, width, height] = data.at;
    const [left, top, fullWidth, fullHeight] = data.trim ?? [0, 0, width, height];
    const { scale } = bundle.data.pages![data.page]!;
    // The sizes in the data are those of the upright picture, so a turned one swaps them on the
    // page: 30 by 50 covers 50 by 30 there. The trim places the cut picture within its full size.
    const texture = new Texture({
      source: (page as TextureAsset).texture.source,
      frame: data.turned ? new Rectangle(x, y, height, width) : new Rectangle(x, y, width, height),
      orig: new Rectangle(0, 0, fullWidth, fullHeight),
      trim: new Rectangle(left, top, width, height),
      rotate: data.turned ? 2 : 0,
    });
    // Width and height are in screen units and include the trimmed margin: 200 pixels at scale 2
    // give 100.
    const frame = Object.assign(new SpriteFrame(path, bundle.name), {
      texture,
      data,
      scale,
      width: fullWidth / scale,
      height: fullHeight / scale,
    });
    frame.hold(page);
    done(null, frame);
  });
}
