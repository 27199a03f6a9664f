/*
 * Turns bone matrices and plates into the vertices of a figure. `write` runs for each pose and
 * only refills the buffers while `fits` holds; otherwise `arrange` first rebuilds the parts.
 * `partOf` and `quadOf` tell for each slot which part and which quad in it to fill.
 */
import type { NodeView } from '../render/NodeView';
import { QuadPart } from '../render/QuadPart';
import type { Plate, Rig } from './Rig';

/** The quads of a figure, one per slot. Consecutive slots with the same page and blend mode share a part. */
export class SkeletonMesh {
  private parts: QuadPart[] = [];
  /** By slot. */
  private partOf: QuadPart[] = [];
  private quadOf: number[] = [];

  constructor(
    private view: NodeView,
    private rig: Rig,
  ) {}

  /** `bones` holds six numbers for each bone: a, b, c, d, x, y; `alphas` one for each slot. */
  write(plates: readonly (Plate | null)[], bones: Float32Array, alphas: Float32Array): void {
    if (!this.fits(plates)) this.arrange(plates);
    if (!this.parts.length) return;
    const { slotBones, fades } = this.rig;
    for (let i = 0; i < plates.length; i++) {
      const plate = plates[i]!;
      const part = this.partOf[i]!;
      const o = this.quadOf[i]! * 8;
      const { positions, uvs } = part;
      if (!plate) {
        // A quad without area draws nothing, so hiding a slot needs no new arrangement.
        positions.fill(0, o, o + 8);
        continue;
      }
      const b = slotBones[i]! * 6;
      const { corners } = plate;
      for (let k = 0; k < 8; k += 2) {
        const x = corners[k]!;
        const y = corners[k + 1]!;
        positions[o + k] = bones[b]! * x + bones[b + 2]! * y + bones[b + 4]!;
        // Figures have y up, the view has it down.
        positions[o + k + 1] = -(bones[b + 1]! * x + bones[b + 3]! * y + bones[b + 5]!);
      }
      const u = plate.frame.texture.uvs;
      uvs[o] = u.x0;
      uvs[o + 1] = u.y0;
      uvs[o + 2] = u.x1;
      uvs[o + 3] = u.y1;
      uvs[o + 4] = u.x2;
      uvs[o + 5] = u.y2;
      uvs[o + 6] = u.x3;
      uvs[o + 7] = u.y3;
      // One colour for each corner: white, with alpha in the top byte. An alpha of 0.5 gives
      // 0x7fffffff; `>>> 0` keeps the number from turning negative.
      if (fades) part.colors!.fill((((alphas[i]! * 255) << 24) | 0xffffff) >>> 0, o / 2, o / 2 + 4);
    }
    this.view.changed();
  }

  private fits(plates: readonly (Plate | null)[]): boolean {
    if (!this.parts.length) return false;
    // Only the page counts: a change of frame within it just needs new corners and uvs. The blend
    // mode belongs to the slot and stays.
    for (let i = 0; i < plates.length; i++)
      if (plates[i] && plates[i]!.frame.texture.source !== this.partOf[i]!.texture.source) return false;
    return true;
  }

  private arrange(plates: readonly (Plate | null)[]): void {
    const { slots } = this.rig.data;
    const first = plates.find(p => p)?.frame.texture;
    this.parts = [];
    this.partOf = [];
    if (!first) return this.view.setParts([]);
    const runs: { texture: typeof first; add: boolean; count: number }[] = [];
    for (const [i, plate] of plates.entries()) {
      const run = runs.at(-1);
      const add = !!slots[i]!.add;
      const texture = plate?.frame.texture ?? run?.texture ?? first;
      // Zero marks the start of a run, which the last loop uses to step to the next part. Pages A,
      // A, B, A give 0, 1, 0, 0 and three parts, so the drawing order is kept. An empty slot joins
      // the run before it if the blend mode agrees.
      this.quadOf[i] = run && run.texture.source === texture.source && run.add === add ? run.count++ : 0;
      if (!this.quadOf[i]) runs.push({ texture, add, count: 1 });
    }
    this.parts = runs.map(({ texture, add, count }) => {
      const part = new QuadPart(this.view, texture, count);
      part.blend = add ? 'add' : 'normal';
      if (this.rig.fades) part.colors = new Uint32Array(count * 4);
      return part;
    });
    let at = -1;
    for (let i = 0; i < plates.length; i++) this.partOf[i] = this.parts[this.quadOf[i] ? at : ++at]!;
    this.view.setParts(this.parts);
  }
}
