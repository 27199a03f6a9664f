/*
 * Passes a group's own position, visibility, opacity and graying on to its members, which keep
 * their own parent. Joining brings a member to the group's present state at once, the overrides
 * hand on later changes, and releasing lifts the group's hiding, fading and graying again.
 */
import { UiObject } from './UiObject';

/** Members of one parent that are moved, hidden, faded and grayed together. It has a place among the children, but draws nothing. */
export class UiGroup extends UiObject {
  readonly members: UiObject[] = [];

  join(member: UiObject): void {
    member.group = this;
    this.members.push(member);
    member.showByGroup(this.node.active);
    member.lookByGroup(this.node.opacity, this.node.grayed);
  }

  release(member: UiObject): void {
    const index = this.members.indexOf(member);
    if (index < 0) return;
    this.members.splice(index, 1);
    member.group = null;
    member.showByGroup(true);
    member.lookByGroup(1, false);
  }

  override setXY(x: number, y: number): void {
    // Taken before super.setXY overwrites the old place: a group going from x 10 to 25 moves a
    // member at 40 to 55.
    const dx = x - this.x;
    const dy = y - this.y;
    super.setXY(x, y);
    for (const member of this.members) member.setXY(member.x + dx, member.y + dy);
  }

  override hitTest(): null {
    return null;
  }

  protected override refreshVisible(): void {
    super.refreshVisible();
    for (const member of this.members) member.showByGroup(this.node.active);
  }

  protected override refreshLook(): void {
    super.refreshLook();
    for (const member of this.members) member.lookByGroup(this.node.opacity, this.node.grayed);
  }
}
