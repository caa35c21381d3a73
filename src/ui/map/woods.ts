import type { Vec2 } from '#engine/vec3';
import type { MapPlace } from './place-map';

type Shape = readonly Readonly<Vec2>[];

/** Design units: from a castle or a road to the nearest trunk, and between two places that are tried. */
const CASTLE = 96;
const ROAD = 34;
const STEP = 22;
/** So much room, at least, has a group of trees. */
const ROOM = 30;

/** Trees of a group, from the one behind to the one in front, which covers the others. */
const group = [
  { x: 4, y: 20, high: 62 },
  { x: -26, y: 0, high: 74 },
  { x: 26, y: -8, high: 66 },
];

export interface Tree extends Vec2 {
  high: number;
}

/** Trees on a piece of land, where its castles and roads leave the most room. The same land has the same trees. */
export function woodsOn(land: Shape, places: readonly MapPlace[], groups: number): Tree[] {
  const roads = places.flatMap(({ x, y, near }) =>
    places.filter(({ id }) => near.includes(id)).map(to => [{ x, y }, to] as const),
  );
  const edges = land.map((from, i) => [from, land[(i + 1) % land.length]!] as const);
  const roomAt = (spot: Vec2, others: Shape) =>
    Math.min(
      ...edges.map(edge => distance(spot, edge)),
      ...roads.map(road => distance(spot, road) - ROAD),
      ...places.map(place => Math.hypot(place.x - spot.x, place.y - spot.y) - CASTLE),
      ...others.map(other => Math.hypot(other.x - spot.x, other.y - spot.y) - CASTLE),
    );
  const spots = spotsIn(land);
  const found: Vec2[] = [];
  while (found.length < groups) {
    const rooms = spots.map(spot => roomAt(spot, found));
    const most = Math.max(...rooms);
    if (!(most >= ROOM)) break;
    found.push(spots[rooms.indexOf(most)]!);
  }
  // The second group of a land is a tree less.
  return found.flatMap(({ x, y }, i) =>
    group.slice(i).map(tree => ({ x: x + tree.x, y: y + tree.y, high: tree.high })),
  );
}

function spotsIn(land: Shape): Vec2[] {
  const [xs, ys] = [land.map(({ x }) => x), land.map(({ y }) => y)];
  const spots: Vec2[] = [];
  for (let x = Math.min(...xs); x < Math.max(...xs); x += STEP)
    for (let y = Math.min(...ys); y < Math.max(...ys); y += STEP)
      if (isIn(land, { x, y })) spots.push({ x, y });
  return spots;
}

/** A line from the spot to the right crosses the edges of its land an odd number of times. */
function isIn(land: Shape, spot: Vec2): boolean {
  let isInside = false;
  for (const [i, a] of land.entries()) {
    const b = land[(i + 1) % land.length]!;
    const crosses = a.y > spot.y !== b.y > spot.y;
    if (crosses && spot.x < a.x + ((b.x - a.x) * (spot.y - a.y)) / (b.y - a.y)) isInside = !isInside;
  }
  return isInside;
}

function distance({ x, y }: Vec2, [from, to]: readonly [Readonly<Vec2>, Readonly<Vec2>]): number {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const share = ((x - from.x) * dx + (y - from.y) * dy) / (dx * dx + dy * dy || 1);
  const at = Math.min(1, Math.max(0, share));
  return Math.hypot(from.x + dx * at - x, from.y + dy * at - y);
}
