import type { Vec2 } from '#engine/vec3';

type Shape = readonly Readonly<Vec2>[];

/** Corners of a coast line. */
const CORNERS = 72;
/** Squareness of an island: 2 is an ellipse. */
const SQUARE = 4.5;

/** The coast of an island with all places on it, at least `margin` from the sea. The same places give the same coast. */
export function coastAround(places: Shape, margin: number): Vec2[] {
  const [xs, ys] = [places.map(({ x }) => x), places.map(({ y }) => y)];
  const [left, right, bottom, top] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
  const [width, height] = [(right - left) / 2 + margin, (top - bottom) / 2 + margin];
  return Array.from({ length: CORNERS }, (_, i) => {
    const turn = (i / CORNERS) * 2 * Math.PI;
    const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
    const reach = (Math.abs(cos) ** SQUARE + Math.abs(sin) ** SQUARE) ** (-1 / SQUARE);
    const bays = margin * (0.14 * Math.sin(5 * turn + 1) + 0.1 * Math.sin(9 * turn + 2));
    return {
      x: (left + right) / 2 + cos * (width * reach + bays),
      y: (bottom + top) / 2 + sin * (height * reach + bays),
    };
  });
}

/** The coast further out. */
export function wider(coast: Shape, by: number): Vec2[] {
  const middle = middleOf(coast);
  return coast.map(({ x, y }) => {
    const [dx, dy] = [x - middle.x, y - middle.y];
    const length = Math.hypot(dx, dy);
    return { x: x + (dx / length) * by, y: y + (dy / length) * by };
  });
}

const middleOf = (shape: Shape): Vec2 => ({
  x: shape.reduce((sum, { x }) => sum + x, 0) / shape.length,
  y: shape.reduce((sum, { y }) => sum + y, 0) / shape.length,
});

/** What of the land is nearer to each place than to any other. */
export function shareLand(coast: Shape, places: Shape): Vec2[][] {
  return places.map(place =>
    places.reduce<Vec2[]>((land, other) => (other === place ? land : cut(land, place, other)), [...coast]),
  );
}

/** The part of the land on the side of `place`. */
function cut(land: Shape, place: Readonly<Vec2>, other: Readonly<Vec2>): Vec2[] {
  const [dx, dy] = [other.x - place.x, other.y - place.y];
  const middle = (dx * (place.x + other.x) + dy * (place.y + other.y)) / 2;
  const beyond = ({ x, y }: Readonly<Vec2>) => dx * x + dy * y - middle;
  return land.flatMap((point, i) => {
    const next = land[(i + 1) % land.length]!;
    const [from, to] = [beyond(point), beyond(next)];
    const kept = from <= 0 ? [point] : [];
    if (from <= 0 === to <= 0) return kept;
    const share = from / (from - to);
    return [...kept, { x: point.x + (next.x - point.x) * share, y: point.y + (next.y - point.y) * share }];
  });
}
