/*
 * Repeats a few pictures from other entry lists at ordinary screen sizes. Selection is by exact
 * name, so renaming an entry there drops it here silently. The size is appended to the name to
 * keep the copies apart, as in 'BattleModule skill 1366x768'.
 */
import type { Device, GalleryEntry } from '../GalleryEntry';
import { entries as battle } from './battle';
import { entries as knight } from './knight';
import { entries as lobby } from './lobby';
import { entries as task } from './task';
import { entries as travel } from './travel';

/** Ordinary screens, with one pixel to each of the window's. */
const DEVICES: Device[] = [
  { width: 1366, height: 768, ratio: 1 },
  { width: 1920, height: 1080, ratio: 1 },
];
const NAMES = ['MainSceneModule', 'TravelMainViewModule city', 'KnightModule', 'BattleModule skill', 'TaskMainModule'];
const main = [...battle, ...knight, ...lobby, ...task, ...travel].filter(({ name }) => NAMES.includes(name));

export const entries = DEVICES.flatMap(device =>
  main.map((entry): GalleryEntry => ({ ...entry, name: `${entry.name} ${device.width}x${device.height}`, device })),
);
