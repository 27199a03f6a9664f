import type { Relation } from '../packages/PackageData';
import { uiSlots } from '../slots';
import type { UiObject } from '../objects/UiObject';

interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

interface Tie {
  target: UiObject;
  /** A child's position is relative to its parent or group, so their movement is ignored. */
  inside: boolean;
  relations: Relation[];
  /** Where the target was when it was last followed. */
  seen: Box;
}

/** How far along an edge lies: 0 at the left or top, 1 at the right or bottom. */
const SHARE: Record<string, number> = { left: 0, center: 0.5, right: 1, top: 0, middle: 0.5, bottom: 1 };
const SIDEWAYS = new Set(['left', 'center', 'right', 'leftExt', 'rightExt', 'width']);

/**
 * An object's layout relations. They use unrounded positions and sizes to avoid drift, and are applied synchronously
 * when a target changes.
 */
export class Relations {
  private ties: Tie[] = [];
  private busy = false;
  /**
   * The edges that have a relation, as fractions of the size; they stay fixed when the object resizes itself. Absent
   * until someone asks: of most objects nobody ever does.
   */
  private pins: { x?: number; y?: number } | null = null;

  constructor(private readonly object: UiObject) {}

  add(target: UiObject, relations: readonly Relation[]): void {
    let tie = this.ties.find(t => t.target === target);
    if (!tie) {
      const inside = target === this.object.parent || target === this.object.group;
      tie = { target, inside, relations: [], seen: boxOf(target) };
      this.ties.push(tie);
      target.followers.push(this);
    }
    for (const relation of relations) if (!tie.relations.includes(relation)) tie.relations.push(relation);
    this.pins = null;
  }

  remove(target: UiObject, relations: readonly Relation[]): void {
    const tie = this.ties.find(t => t.target === target);
    if (!tie) return;
    tie.relations = relations.length ? tie.relations.filter(r => !relations.includes(r)) : [];
    if (!tie.relations.length) this.drop(tie);
    this.pins = null;
  }

  clear(): void {
    for (const tie of this.ties.slice()) this.drop(tie);
    this.pins = null;
  }

  /** Updates the objects related to this one. A cycle of relations stops at the object that started it. */
  tell(followers: readonly Relations[]): void {
    const before = this.busy;
    this.busy = true;
    for (const one of followers) one.follow(this.object);
    this.busy = before;
  }

  /** Called when the target moves or resizes. */
  follow(target: UiObject): void {
    const tie = this.ties.find(t => t.target === target);
    if (!tie) return;
    const { seen, inside } = tie;
    tie.seen = boxOf(target);
    if (this.busy) return;
    const dx = inside ? 0 : tie.seen.left - seen.left;
    const dy = inside ? 0 : tie.seen.top - seen.top;
    const dw = tie.seen.width - seen.width;
    const dh = tie.seen.height - seen.height;
    if (!dx && !dy && !dw && !dh) return;
    const box = boxOf(this.object);
    for (const relation of tie.relations) {
      const [edge, other = ''] = relation.split('-') as [string, string?];
      const share = SHARE[other] ?? 0;
      if (SIDEWAYS.has(edge)) [box.left, box.width] = along(edge, dx + dw * share, dw, this.holdX, box.left, box.width);
      else if (relation === 'bottomExt-top') box.height += dy && dy - this.inset(target);
      else [box.top, box.height] = along(edge, dy + dh * share, dh, this.holdY, box.top, box.height);
    }
    this.busy = true;
    this.object.takeBox(box.left, box.top, box.width, box.height);
    this.busy = false;
  }

  /** How far the object's place moves when its size changes by itself. */
  shift(dw: number, dh: number): [x: number, y: number] {
    if (this.busy) return [0, 0];
    return [(this.object.anchorX - this.holdX) * dw, (this.object.anchorY - this.holdY) * dh];
  }

  private get holdX(): number {
    return (this.pins ??= this.findPins()).x ?? this.object.anchorX;
  }
  private get holdY(): number {
    return (this.pins ??= this.findPins()).y ?? this.object.anchorY;
  }

  private findPins(): { x?: number; y?: number } {
    const edges = this.ties.flatMap(t => t.relations).map(r => r.split('-')[0]!);
    const held = edges.filter(edge => edge in SHARE);
    return {
      x: SHARE[held.find(edge => SIDEWAYS.has(edge)) ?? ''],
      y: SHARE[held.find(edge => !SIDEWAYS.has(edge)) ?? ''],
    };
  }

  /** An object that has no height yet is shortened by the top inset of the screen. */
  private inset(target: UiObject): number {
    return target.parent !== this.object && this.object.rawHeight <= 0 ? uiSlots.topInset() : 0;
  }

  private drop(tie: Tie): void {
    this.ties.splice(this.ties.indexOf(tie), 1);
    tie.target.followers.splice(tie.target.followers.indexOf(this), 1);
  }
}

function along(
  edge: string,
  step: number,
  growth: number,
  hold: number,
  from: number,
  size: number,
): [from: number, size: number] {
  if (edge === 'width' || edge === 'height') return [from - growth * hold, size + growth];
  if (edge === 'leftExt' || edge === 'topExt') return [from + step, size - step];
  if (edge === 'rightExt' || edge === 'bottomExt') return [from, size + step];
  return [from + step, size];
}

function boxOf(o: UiObject): Box {
  return {
    left: o.x - o.anchorX * o.rawWidth,
    top: o.y - o.anchorY * o.rawHeight,
    width: o.rawWidth,
    height: o.rawHeight,
  };
}
