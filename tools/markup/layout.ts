import { lineHeight, textWidth } from '#engine/ui/text-measure';
import type { TextStyle } from '#engine/ui/text-style';
import type { Flow, Part } from './part';
import type { Problems } from './problems';
import { styleOf } from './texts';

/** Place in the parent from its upper left corner, y down. */
export interface Placed {
  x: number;
  y: number;
  width: number;
  height: number;
  /** The length follows from the content, so it changes with it. */
  ownWidth: boolean;
  ownHeight: boolean;
}

/** The same rules hold across and down; these are the names that differ. */
const across = {
  length: 'width',
  own: 'ownWidth',
  at: 'x',
  fill: 'fillWidth',
  side: 0,
  along: 'row',
  align: 'align',
  pin: 'across',
} as const;
const down = {
  length: 'height',
  own: 'ownHeight',
  at: 'y',
  fill: 'fillHeight',
  side: 1,
  along: 'column',
  align: 'valign',
  pin: 'down',
} as const;
type Axis = typeof across | typeof down;

/** Half a unit too much is a matter of rounding. */
const TOLERANCE = 0.5;

/**
 * Finds the size and the place of each part at the design size. First all widths, then all heights: how high a text is
 * depends on its width, never the other way round.
 */
export function layOut(root: Part, size: { width?: number; height?: number }, problems: Problems) {
  const layout = new Layout(problems, size.height !== undefined);
  for (const axis of [across, down]) {
    const given = size[axis.length];
    layout.give(root, axis, given ?? layout.natural(root, axis), given === undefined);
  }
  return layout.places;
}

class Layout {
  readonly places = new Map<Part, Placed>();

  constructor(
    readonly problems: Problems,
    /** Otherwise what it is put into may have more room for it. */
    readonly isScreen: boolean,
  ) {}

  /** The length that a part takes by itself. */
  natural(part: Part, axis: Axis): number {
    const fixed = part[axis.length];
    if (fixed !== undefined) return fixed;
    const content = part.text ? this.#textLength(part, axis) : this.#contentLength(part, axis);
    return axis === across ? Math.max(content, part.minWidth ?? 0) : content;
  }

  #textLength(part: Part, axis: Axis): number {
    const style = styleOf(part) as TextStyle;
    const { text, overflow } = part.text!;
    const lines = text.split('\n').map(line => textWidth(line, style));
    if (axis === across) return Math.ceil(Math.max(...lines));
    const room = this.places.get(part)!.width;
    const count =
      overflow === 'wrap'
        ? lines.reduce((sum, line) => sum + Math.max(1, Math.ceil(line / Math.max(1, room))), 0)
        : lines.length;
    return Math.ceil(count * lineHeight(style));
  }

  #contentLength(part: Part, axis: Axis): number {
    const { flow } = part;
    if (!flow) return 0;
    const lengths = inFlow(part)
      .filter(child => flow.type !== 'box' || !child[axis.fill])
      .map(child => this.natural(child, axis));
    return this.#needed(flow, axis, lengths) + 2 * flow.padding[axis.side];
  }

  #needed(flow: Flow, axis: Axis, lengths: number[]): number {
    if (flow.type === axis.along) return sum(lengths) + gaps(flow, lengths.length);
    if (flow.type !== 'grid') return Math.max(0, ...lengths);
    if (axis === across) return Math.max(0, ...lengths) * flow.columns + gaps(flow, flow.columns);
    const rows = gridRows(flow, lengths);
    return sum(rows) + gaps(flow, rows.length);
  }

  /** Settles a length and with it those of all parts inside. */
  give(part: Part, axis: Axis, length: number, own: boolean): void {
    const place = this.places.get(part) ?? {
      x: 0,
      y: 0,
      width: 0,
      height: 0,
      ownWidth: false,
      ownHeight: false,
    };
    this.places.set(part, place);
    place[axis.length] = length;
    place[axis.own] = own && part[axis.length] === undefined && !(axis === across && part.minWidth);
    if (axis === across && part.text?.overflow === 'shrink') this.#checkText(part, length);
    if (axis === down && length === 0) this.#checkWindow(part);
    const { flow } = part;
    if (!flow) {
      for (const child of part.children) this.#pin(child, axis, 0, length);
      return;
    }
    const start = flow.padding[axis.side];
    const room = length - 2 * start;
    const children = inFlow(part);
    if (flow.type === 'box') for (const child of children) this.#pin(child, axis, start, room);
    else if (flow.type === axis.along) this.#line(part, flow, axis, children, start, room);
    else if (flow.type === 'grid') this.#grid(flow, axis, children, start, room);
    else for (const child of children) this.#crosswise(child, flow, axis, start, room);
    for (const child of part.children) if (!children.includes(child)) this.#pin(child, axis, 0, length);
  }

  /** One after the other: those that grow share what the others leave. */
  #line(part: Part, flow: Flow, axis: Axis, children: Part[], start: number, room: number): void {
    const grows = children.map(child => child.grow || !!child[axis.fill]);
    const owns = grows.map(grow => !grow);
    const lengths = children.map((child, i) => (grows[i] ? 0 : this.natural(child, axis)));
    let free = room - sum(lengths) - gaps(flow, children.length);
    const sharing = grows.filter(Boolean).length;
    if (free > 0 && sharing > 0) {
      for (const [i, grow] of grows.entries()) if (grow) lengths[i] = free / sharing;
      free = 0;
    }
    if (free < 0 && axis === across) free += this.#squeeze(children, lengths, owns, -free);
    if (free < -TOLERANCE) this.#tooMuch(part, axis, room, -free);

    let at = start + shift(flow[axis.align]!, Math.max(0, free));
    for (const [i, child] of children.entries()) {
      this.give(child, axis, lengths[i]!, owns[i]!);
      this.places.get(child)![axis.at] = at;
      at += lengths[i]! + flow.gap;
    }
  }

  /** Takes what is too much from the texts and what holds them; returns how much that was. */
  #squeeze(children: Part[], lengths: number[], owns: boolean[], tooMuch: number): number {
    const soft = children.map((child, i) =>
      child.width === undefined && (child.text || child.flow) ? lengths[i]! : 0,
    );
    const softness = sum(soft);
    const taken = Math.min(tooMuch, softness / 2);
    for (const [i, length] of soft.entries()) {
      if (!length) continue;
      lengths[i]! -= (taken * length) / softness;
      owns[i] = false;
    }
    return taken;
  }

  #grid(flow: Flow, axis: Axis, children: Part[], start: number, room: number): void {
    const natural = children.map(child => this.natural(child, axis));
    const width = (room - gaps(flow, flow.columns)) / flow.columns;
    const tracks =
      axis === across ? natural.slice(0, flow.columns).map(() => width) : gridRows(flow, natural);
    for (const [i, child] of children.entries()) {
      const track = axis === across ? i % flow.columns : Math.floor(i / flow.columns);
      const before = sum(tracks.slice(0, track)) + track * flow.gap;
      this.#crosswise(child, flow, axis, start + before, tracks[track]!);
    }
  }

  #crosswise(child: Part, flow: Flow, axis: Axis, start: number, room: number): void {
    const natural = this.natural(child, axis);
    const whole = child[axis.fill] || (child.stretches && child[axis.length] === undefined);
    const length = whole ? room : axis === across && child.flow ? Math.min(natural, room) : natural;
    this.give(child, axis, length, !whole && length === natural);
    this.places.get(child)![axis.at] = start + shift(flow[axis.align]!, room - length);
  }

  #pin(child: Part, axis: Axis, start: number, room: number): void {
    const pin = child.pin;
    const side = pin?.[axis.pin] ?? 'middle';
    const offset = pin?.[axis.at] ?? 0;
    const fills = child[axis.fill];
    const below = axis === down ? (child.below ?? 0) : 0;
    const length = fills ? room - 2 * offset + below : this.natural(child, axis);
    this.give(child, axis, length, !fills);
    const inwards = side === 'right' || side === 'bottom' ? -offset : offset;
    this.places.get(child)![axis.at] = start + (fills ? offset : shift(side, room - length) + inwards);
  }

  /** Letters of half their size are the least that one can read. */
  #checkText(part: Part, room: number): void {
    const wanted = this.natural(part, across);
    if (part.at && room < wanted / 2) {
      this.problems.add(part.at, `the text needs ${wanted} and has ${Math.round(room)}`);
    }
  }

  /** What is seen through a window does not make it any higher. */
  #checkWindow({ at, grow, components }: Part): void {
    if (at && (this.isScreen || !grow) && components.some(({ type }) => type === 'ScrollView'))
      this.problems.add(
        at,
        'it has no height: give it one, the most that it may have, or grow="yes" on a screen',
      );
  }

  #tooMuch(part: Part, axis: Axis, room: number, tooMuch: number): void {
    const at = part.at;
    if (!at) return;
    const what = axis === across ? 'wide' : 'high';
    this.problems.add(
      at,
      `the content is ${Math.ceil(tooMuch)} too ${what} for the ${Math.floor(room)} there are`,
    );
  }
}

/** Whether its children lie on top of each other. */
export const isBox = ({ flow }: Part): boolean => !flow || flow.type === 'box';

/** Those that a container places in line, or all of a box; others lie over them. */
export const inFlow = (part: Part): Part[] =>
  isBox(part) ? part.children : part.children.filter(child => !child.pin);

const sum = (numbers: number[]) => numbers.reduce((all, one) => all + one, 0);

const gaps = (flow: Flow, count: number) => flow.gap * Math.max(0, count - 1);

function gridRows({ columns }: Flow, heights: number[]): number[] {
  const rows: number[] = [];
  for (const [i, height] of heights.entries()) {
    const row = Math.floor(i / columns);
    rows[row] = Math.max(rows[row] ?? 0, height);
  }
  return rows;
}

function shift(side: string, free: number): number {
  if (side === 'left' || side === 'top') return 0;
  return side === 'right' || side === 'bottom' ? free : free / 2;
}
