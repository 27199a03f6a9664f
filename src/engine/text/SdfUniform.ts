import { Color } from '../Color';
import type { SDFLabel } from './SDFLabel';
import { watched } from './watched';

/** One copy of a text's letters; a label draws its copies from the bottom up. Lengths are units of the screen. */
export interface TextLayer {
  /** null takes the node's colour. */
  color: Color | null;
  x: number;
  y: number;
  /** Letters are thickened by this much on each side. */
  grow: number;
  /** Width of the soft edge; 0 is sharp. */
  blur: number;
}

/** Thickness, offset and the like count in tenths: 0.3 is 3 units. */
const UNITS = 10;
/** The values at which the face shows just as the font was drawn. */
const PLAIN_FACE = { dilate: 0.55, softness: 0.2 };
const PLAIN = 0.5;

export const FACE_ONLY: readonly TextLayer[] = [{ color: null, x: 0, y: 0, grow: 0, blur: 0 }];

const MAX_OUTLINE = 0.4;

/** The thickness for an outline of a width in units. */
export const outlineThicknessOf = (width: number): number => Math.min(width / UNITS, MAX_OUTLINE);

export const outlineOf = (outlineColor: Color, width: number): Partial<SdfUniform> => ({
  enableOutline: true,
  outlineColor,
  outlineThickness: outlineThicknessOf(width),
});

/** Bound to a label once that has asked for it. */
abstract class Effects {
  comp: SDFLabel | null = null;

  changed(): void {
    this.comp?.changed();
  }
}

const EffectFields = watched(Effects, {
  faceDilate: PLAIN_FACE.dilate,
  faceSoftness: PLAIN_FACE.softness,

  enableOutline: false,
  outlineColor: new Color(255, 0, 0),
  /** How far the outline reaches outside the letters. */
  outlineThickness: 0.01,

  enableUnderlay: false,
  underlayColor: Color.BLACK,
  underlayOffset: { x: 0, y: 0 },
  underlayDilate: 0.5,
  underlaySoftness: 0.1,

  enableGlow: false,
  glowColor: new Color(0, 255, 0),
  glowOffset: 0.5,
  glowInner: 0.01,
  glowOuter: 0.01,
  glowPower: 1,
});

/** What a label draws besides its letters' faces: outline, shadow, glow. */
export class SdfUniform extends EffectFields {
  private ownFace = Color.WHITE;

  init(label: SDFLabel): void {
    this.comp = label;
    this.changed();
  }

  /** The node's colour, once the group belongs to a label. */
  get faceColor(): Color {
    return this.comp?.node.color ?? this.ownFace;
  }
  set faceColor(value: Color) {
    if (this.comp) this.comp.node.color = value;
    else this.ownFace = value;
  }

  layers(): TextLayer[] {
    const layers: TextLayer[] = [];
    if (this.enableUnderlay) {
      const { x, y } = this.underlayOffset;
      layers.push({
        color: this.underlayColor,
        x: x * UNITS,
        y: y * UNITS,
        grow: (this.underlayDilate - PLAIN) * UNITS,
        blur: this.underlaySoftness * UNITS,
      });
    }
    if (this.enableGlow) {
      const { r, g, b, a } = this.glowColor;
      layers.push({
        color: new Color(r, g, b, Math.round(a * Math.min(1, this.glowPower))),
        x: 0,
        y: 0,
        grow: (this.glowOffset - PLAIN + (this.glowOuter - this.glowInner) / 2) * UNITS,
        blur: (this.glowOuter + this.glowInner) * UNITS,
      });
    }
    if (this.enableOutline)
      layers.push({ color: this.outlineColor, x: 0, y: 0, grow: this.outlineThickness * UNITS, blur: 0 });
    layers.push({
      color: null,
      x: 0,
      y: 0,
      grow: (this.faceDilate - PLAIN_FACE.dilate) * UNITS,
      blur: Math.max(0, this.faceSoftness - PLAIN_FACE.softness) * UNITS,
    });
    return layers;
  }
}
