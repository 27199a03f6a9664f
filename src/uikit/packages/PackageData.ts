import type { ComponentKind } from './componentKinds';

/**
 * What the publisher writes and the toolkit builds from. Places are in the component's own space, y downward from
 * its upper left corner; sizes are those on the screen, before any scale. Whatever equals its default is left out.
 */
export interface PackageData {
  id: string;
  name: string;
  items: ItemData[];
}

/** A thing with an address of its own: "ui://" + package id + item id. One of the optional fields tells its kind. */
export interface ItemData {
  id: string;
  name: string;
  component?: ComponentData;
  /** A picture: its path among the frames of the package's bundle. */
  frame?: string;
  /** For an alias: the address that it refers to. */
  link?: string;
  /** A font of pictures: the frame path of each character. */
  glyphs?: Record<string, string>;
}

export interface ComponentData {
  /** 'component' where absent. */
  kind?: ComponentKind;
  w: number;
  h: number;
  /** 0 lets taps on empty area through. */
  opaque?: 0;
  clip?: 1;
  scroll?: 'down' | 'right' | 'both';
  /** Index of the child whose shape the others show through, or do not where `inverted`. */
  mask?: number;
  inverted?: 1;
  pages?: PagesData[];
  children: ChildData[];
  transitions?: TransitionData[];
  button?: ButtonData;
  bar?: BarData;
  /** The rows and the list component of a combo box. */
  combo?: { items: string[]; popup: string };
}

/** A controller: its name, then its pages; it starts on the first. A button's own state is the controller "button". */
export type PagesData = [name: string, ...pages: string[]];

/** Pages of the controller "button"; a button without some of them stays on the nearest that it has. */
export type ButtonPage = 'up' | 'down' | 'on' | 'onDown' | 'off';

export interface ButtonData {
  /** push: does something; check: turns on and off; tab: turns on, and another turns it off. */
  mode?: 'check' | 'tab';
  /** Scale while pressed, around the button's middle; 1 where absent. */
  press?: number;
}

export interface BarData {
  value: number;
  max: number;
  min?: number;
  /** Child indexes of the bar (it grows sideways, or upwards with `up`), the grip and the value's title. */
  fill: number;
  grip?: number;
  up?: 1;
}

/** Holds on these pages: bit n stands for page n. Several conditions must all hold. */
export type Condition = [controller: number, pages: number];

/** The properties that pages may change. */
export interface ChildProps {
  x?: number;
  y?: number;
  w?: number;
  h?: number;
  /** One number for both directions, or two; negative ones mirror. */
  scale?: number | [number, number];
  /** Degrees, clockwise. */
  rotation?: number;
  alpha?: number;
  /** #rrggbb or #rrggbbaa */
  color?: string;
  /** Colour of a text's outline; its width stands in `font`. */
  outline?: string;
  gray?: 0 | 1;
  touch?: 0 | 1;
  text?: string;
  /** Font size. */
  size?: number;
  /** Address of a picture or component; of a skeleton the bundle and the path in it, as "RoleAni/role_1/role_1". */
  src?: string;
  /** Of a label or button. */
  title?: string;
  icon?: string;
  /** Of a progress bar or slider. */
  value?: number;
  max?: number;
  /** Animation of a skeleton. */
  play?: string;
}

export type ChildKind =
  | 'image'
  | 'text'
  | 'rich'
  | 'input'
  | 'loader'
  | 'component'
  | 'list'
  | 'group'
  | 'graph'
  | 'skeleton';

export interface ChildData extends ChildProps {
  kind: ChildKind;
  /**
   * Named children become members `m_` + name of the component's class; not so the toolkit's own: `title` and `icon`
   * of a button or label, `bar`, `grip` and `title` of a progress bar or slider.
   */
  name?: string;
  /** The member's name after `m_`, where another member has taken `name`. */
  field?: string;
  /** Shares of the size; the object turns and scales around it. Absent: the upper left corner. Unless `anchored`, x and y
   *  are the corner's place before turning and scaling. */
  pivot?: [number, number];
  /** x and y name the pivot's place instead of the corner's. */
  anchored?: 1;
  visible?: 0;
  /** A picture that stops taps although nobody listens to it. */
  solid?: 1;
  /**
   * The index of the group or picture that this child belongs to (a group is listed after its members, a picture
   * before them). Its movement, visibility, alpha and graying also apply to this child, so relations to it cover only
   * its size changes. Values and pages here leave out whatever is inherited from it.
   */
  group?: number;
  /** Shown only while all of these hold. */
  show?: Condition[];
  /** Later ones win where several set the same. */
  when?: { if: Condition[]; set: ChildProps }[];
  ties?: TieData[];

  font?: TextData;
  list?: ListData;
  input?: { prompt?: string; max?: number; password?: 1; lines?: 1 };
  /** loader: how a picture fills the box. */
  fit?: 'none' | 'contain' | 'cover' | 'stretch';
  /** graph: corner radius of the filled rectangle. */
  round?: number;
  /** component: pages it starts on, by controller name. */
  pages?: Record<string, string>;
  selectedIcon?: string;
  selected?: 1;
  /** component: the page of this component's controller that pressing the button selects. */
  sets?: [controller: number, page: number];
}

export interface TextData {
  /** The text face where absent. */
  face?: 'brush' | string;
  outline?: [color: string, width: number];
  align?: 'center' | 'right';
  valign?: 'middle' | 'bottom';
  /** Line height as a share of the font size; 1.25 where absent. */
  line?: number;
  /** Additional room between letters. */
  space?: number;
  /** The smallest size on the stage: where layouts scale the text down below it, it grows against them. */
  least?: number;
  /** one: a text that would be smaller than this on the stage ends in "…" instead. */
  cut?: number;
  /**
   * one: a single line, smaller where it would not fit. box: wraps, smaller where it would not fit.
   * height: wraps, the box grows down. both: the box follows the text.
   */
  fit?: 'one' | 'box' | 'height' | 'both';
}

export interface ListData {
  item: string;
  /** Rows run down in this many columns, or with `flow: 'right'` sideways in this many rows. */
  columns?: number;
  flow?: 'right';
  gap?: [column: number, row: number];
  pad?: [top: number, right: number, bottom: number, left: number];
  select?: 'one';
  /** Overscroll as a share of the view: at the start and at the end. */
  over?: [number, number];
  /** Rows that are there from the start. */
  rows?: (ChildProps & { item?: string; name?: string; pages?: Record<string, string> })[];
}

/** How an object follows another child (by index) or its parent (-1) when that moves or changes its size. */
export type TieData = [target: number, ...relations: Relation[]];

/**
 * own edge - the target's edge. `Ext` moves only that edge, so that the size changes; `width` and `height` follow
 * the target's size by the difference.
 */
export type Relation =
  | `${'left' | 'center' | 'right'}-${'left' | 'center' | 'right'}`
  | `${'top' | 'middle' | 'bottom'}-${'top' | 'middle' | 'bottom'}`
  | `${'leftExt' | 'rightExt'}-${'left' | 'right'}`
  | `${'topExt' | 'bottomExt'}-${'top' | 'middle' | 'bottom'}`
  | 'width'
  | 'height';

export interface TransitionData {
  name: string;
  /** Cycles; -1 for ever, 1 where absent. */
  loop?: number;
  /**
   * 1 plays automatically whenever the component is shown; 2 also keeps it in sync with all transitions of the same
   * length.
   */
  auto?: 1 | 2;
  tracks: TrackData[];
}

export interface TrackData {
  /** Child by index, or -1 for the component itself. */
  of: number;
  /** x and y count from the place of rest. `transition` starts one of the target's own, by name. */
  prop: 'x' | 'y' | 'w' | 'h' | 'scale' | 'rotation' | 'alpha' | 'color' | 'visible' | 'transition';
  /** Time in seconds and the value reached there. */
  keys: [time: number, value: number | string][];
  /** linear, or a curve with its direction: sineOut, quadInOut, backIn … */
  ease?: string;
  label?: string;
}
