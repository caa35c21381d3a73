import type { Rect, Vec2 } from '#engine/vec3';

/** Where figures may go: a rectangle without what stands in it. Along edges they can pass. */
export class WalkArea {
  readonly obstacles: readonly Readonly<Rect>[];

  constructor(
    readonly bounds: Readonly<Rect>,
    obstacles: readonly Readonly<Rect>[] = [],
  ) {
    this.obstacles = obstacles.map(obstacle => reachingOut(obstacle, bounds));
  }

  isFree(place: Readonly<Vec2>): boolean {
    return isWithin(this.bounds, place) && !this.obstacles.some(obstacle => isInside(obstacle, place));
  }

  /** The place itself, or the nearest one where somebody can stand. */
  nearest({ x, y }: Readonly<Vec2>): Vec2 {
    const { bounds } = this;
    const place = {
      x: Math.min(bounds.x + bounds.width, Math.max(bounds.x, x)),
      y: Math.min(bounds.y + bounds.height, Math.max(bounds.y, y)),
    };
    const around = this.obstacles.find(obstacle => isInside(obstacle, place));
    if (!around) return place;
    const sides = [
      { x: around.x, y: place.y },
      { x: around.x + around.width, y: place.y },
      { x: place.x, y: around.y },
      { x: place.x, y: around.y + around.height },
    ].filter(side => this.isFree(side));
    return nearestOf(sides, place) ?? nearestOf(this.#corners(), place) ?? place;
  }

  /** Where a step leads. What is in the way lets it go on along its side. */
  step(from: Readonly<Vec2>, by: Readonly<Vec2>): Vec2 {
    const to = this.nearest({ x: from.x + by.x, y: from.y + by.y });
    // A step never leads to the other side of something.
    if (this.#isOpen(from, to)) return to;
    const aside = [
      { x: to.x, y: from.y },
      { x: from.x, y: to.y },
    ];
    return aside.find(place => this.isFree(place) && this.#isOpen(from, place)) ?? { x: from.x, y: from.y };
  }

  /** The shortest way: where it turns, and at the end the goal or the nearest place to it. */
  way(from: Readonly<Vec2>, to: Readonly<Vec2>): Vec2[] {
    const start = this.nearest(from);
    const goal = this.nearest(to);
    if (this.#isOpen(start, goal)) return [goal];
    const open = [...this.#corners(), goal];
    const reached = new Map<Vec2, { length: number; before: Vec2 | null }>([
      [start, { length: 0, before: null }],
    ]);
    let here = start;
    while (here !== goal) {
      const { length } = reached.get(here)!;
      for (const place of open) {
        const longer = length + distance(here, place);
        if (longer < (reached.get(place)?.length ?? Number.POSITIVE_INFINITY) && this.#isOpen(here, place))
          reached.set(place, { length: longer, before: here });
      }
      const next = open
        .filter(place => reached.has(place))
        .sort((a, b) => reached.get(a)!.length - reached.get(b)!.length)[0];
      // Nobody stays locked in.
      if (!next) return [goal];
      open.splice(open.indexOf(next), 1);
      here = next;
    }
    const way: Vec2[] = [];
    for (let place: Vec2 | null = goal; place && place !== start; place = reached.get(place)!.before)
      way.unshift(place);
    return way;
  }

  #corners(): Vec2[] {
    return this.obstacles
      .flatMap(({ x, y, width, height }) => [
        { x, y },
        { x: x + width, y },
        { x, y: y + height },
        { x: x + width, y: y + height },
      ])
      .filter(corner => this.isFree(corner));
  }

  #isOpen(from: Readonly<Vec2>, to: Readonly<Vec2>): boolean {
    return !this.obstacles.some(obstacle => crosses(obstacle, from, to));
  }
}

/** Nobody slips through between the edge of the ground and what stands there. */
function reachingOut({ x, y, width, height }: Readonly<Rect>, bounds: Readonly<Rect>): Rect {
  const [left, bottom] = [x <= bounds.x ? x - 1 : x, y <= bounds.y ? y - 1 : y];
  const [right, top] = [x + width, y + height];
  return {
    x: left,
    y: bottom,
    width: right - left + (right >= bounds.x + bounds.width ? 1 : 0),
    height: top - bottom + (top >= bounds.y + bounds.height ? 1 : 0),
  };
}

export const distance = (a: Readonly<Vec2>, b: Readonly<Vec2>): number => Math.hypot(a.x - b.x, a.y - b.y);

function nearestOf(places: readonly Vec2[], to: Readonly<Vec2>): Vec2 | undefined {
  return places.toSorted((a, b) => distance(a, to) - distance(b, to))[0];
}

const isWithin = ({ x, y, width, height }: Readonly<Rect>, place: Readonly<Vec2>): boolean =>
  place.x >= x && place.x <= x + width && place.y >= y && place.y <= y + height;

const isInside = ({ x, y, width, height }: Readonly<Rect>, place: Readonly<Vec2>): boolean =>
  place.x > x && place.x < x + width && place.y > y && place.y < y + height;

/** Whether a straight way leads through the inside of a rectangle. */
function crosses({ x, y, width, height }: Readonly<Rect>, from: Readonly<Vec2>, to: Readonly<Vec2>): boolean {
  let enter = 0;
  let leave = 1;
  for (const [start, way, low, high] of [
    [from.x, to.x - from.x, x, x + width],
    [from.y, to.y - from.y, y, y + height],
  ] as const) {
    if (way === 0) {
      if (start <= low || start >= high) return false;
      continue;
    }
    const [near, far] = way > 0 ? [low, high] : [high, low];
    enter = Math.max(enter, (near - start) / way);
    leave = Math.min(leave, (far - start) / way);
  }
  return enter < leave;
}
