/*
 * Passes title, icon, title colour and font size on to the children named `title` and `icon`, and
 * keeps no copy of its own. The children are looked up by name at each access, so one that is
 * replaced is picked up at once. Where a child is missing, reading gives a default and writing
 * does nothing.
 */
import { Color } from '#src/engine';
import type { ChildProps } from '../packages/PackageData';
import { UiComponent } from './UiComponent';
import type { UiObject } from './UiObject';

/** A component with a title and an icon that are set from outside: its children of these names. */
export class UiLabel extends UiComponent {
  get titleObject(): UiObject | undefined {
    return this.getChild('title');
  }
  get iconObject(): UiObject | undefined {
    return this.getChild('icon');
  }

  get title(): string {
    return this.titleObject?.text ?? '';
  }
  set title(value: string) {
    const object = this.titleObject;
    if (object) object.text = value;
  }

  get titleColor(): Color {
    return this.titleObject?.color ?? Color.WHITE;
  }
  set titleColor(value: Color) {
    const object = this.titleObject;
    if (object) object.color = value;
  }
  get titleFontSize(): number {
    // Font size is reached through the general properties, so this works for any kind of title
    // child; one without a size gives 0.
    return this.titleObject?.readProps().size ?? 0;
  }
  set titleFontSize(size: number) {
    this.titleObject?.applyProps({ size });
  }

  override get text(): string {
    return this.title;
  }
  override set text(value: string) {
    this.title = value;
  }

  override get icon(): string {
    return this.iconObject?.icon ?? '';
  }
  override set icon(value: string) {
    const object = this.iconObject;
    if (object) object.icon = value;
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.title !== undefined) this.title = p.title;
    if (p.icon !== undefined) this.icon = p.icon;
  }

  override readProps(): ChildProps {
    // Read back from the children: a title set while there was no `title` child comes back empty.
    return { ...super.readProps(), title: this.title, icon: this.icon };
  }
}
