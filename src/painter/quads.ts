import type { FillDirection } from '#engine/ui/sprite';

/** An upright area: of a node (y up) or of a page of pictures (0 to 1, y down, so that `top` is the smaller). */
export interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** Writes the corners of a quad that is upright in both spaces. */
export function putQuad(corners: Float32Array, quad: number, area: Area, uv: Area): void {
  let at = quad * 16;
  corners[at++] = area.left;
  corners[at++] = area.top;
  corners[at++] = uv.left;
  corners[at++] = uv.top;
  corners[at++] = area.right;
  corners[at++] = area.top;
  corners[at++] = uv.right;
  corners[at++] = uv.top;
  corners[at++] = area.right;
  corners[at++] = area.bottom;
  corners[at++] = uv.right;
  corners[at++] = uv.bottom;
  corners[at++] = area.left;
  corners[at++] = area.bottom;
  corners[at++] = uv.left;
  corners[at] = uv.bottom;
}

/** Places along one axis and what of the picture lies there, from left to right or from top to bottom. */
interface Cuts {
  places: number[];
  uvs: number[];
}

/** left, top, right, bottom */
type Borders = readonly [number, number, number, number];

export const SLICED_QUADS = 9;

/** Nine quads: the corners keep their size, the rest stretches. `width` and `height` are the picture's own size. */
export function putSliced(
  corners: Float32Array,
  area: Area,
  uv: Area,
  width: number,
  height: number,
  borders: Borders,
): void {
  const [left, top, right, bottom] = borders;
  const columns = cuts(area.left, area.right, uv.left, uv.right, width, left, right);
  const rows = cuts(area.top, area.bottom, uv.top, uv.bottom, height, top, bottom);
  for (let row = 0; row < 3; row++) {
    for (let column = 0; column < 3; column++) {
      putQuad(
        corners,
        row * 3 + column,
        {
          left: columns.places[column]!,
          right: columns.places[column + 1]!,
          top: rows.places[row]!,
          bottom: rows.places[row + 1]!,
        },
        {
          left: columns.uvs[column]!,
          right: columns.uvs[column + 1]!,
          top: rows.uvs[row]!,
          bottom: rows.uvs[row + 1]!,
        },
      );
    }
  }
}

function cuts(
  from: number,
  to: number,
  uvFrom: number,
  uvTo: number,
  size: number,
  first: number,
  last: number,
): Cuts {
  const length = Math.abs(to - from);
  // An area smaller than its borders shrinks them.
  const shrink = first + last > length ? length / (first + last) : 1;
  const sign = to < from ? -1 : 1;
  const uvPerUnit = (uvTo - uvFrom) / size;
  return {
    places: [from, from + sign * first * shrink, to - sign * last * shrink, to],
    uvs: [uvFrom, uvFrom + first * uvPerUnit, uvTo - last * uvPerUnit, uvTo],
  };
}

/** More tiles than this are drawn larger; nobody sees the difference. */
const MOST_TILES = 64;

export interface Tiling {
  columns: number;
  rows: number;
  width: number;
  height: number;
}

export function tiling(area: Area, width: number, height: number): Tiling {
  const across = area.right - area.left;
  const down = area.top - area.bottom;
  const tileWidth = Math.max(width, across / MOST_TILES, 1);
  const tileHeight = Math.max(height, down / MOST_TILES, 1);
  return {
    columns: Math.ceil(across / tileWidth - 1e-6),
    rows: Math.ceil(down / tileHeight - 1e-6),
    width: tileWidth,
    height: tileHeight,
  };
}

/** Repeats the picture from the upper left; the last column and row are cut. */
export function putTiled(corners: Float32Array, area: Area, uv: Area, tiles: Tiling): void {
  for (let row = 0; row < tiles.rows; row++) {
    const top = area.top - row * tiles.height;
    const bottom = Math.max(area.bottom, top - tiles.height);
    const uvBottom = uv.top + ((uv.bottom - uv.top) * (top - bottom)) / tiles.height;
    for (let column = 0; column < tiles.columns; column++) {
      const left = area.left + column * tiles.width;
      const right = Math.min(area.right, left + tiles.width);
      const uvRight = uv.left + ((uv.right - uv.left) * (right - left)) / tiles.width;
      putQuad(
        corners,
        row * tiles.columns + column,
        { left, top, right, bottom },
        { left: uv.left, top: uv.top, right: uvRight, bottom: uvBottom },
      );
    }
  }
}

/** The part of the area that a bar covers which is filled to `amount`. */
export function filledPart(area: Area, amount: number, direction: FillDirection): Area {
  const { left, top, right, bottom } = area;
  const across = (right - left) * amount;
  const up = (top - bottom) * amount;
  if (direction === 'left') return { left: right - across, top, right, bottom };
  if (direction === 'up') return { left, top: bottom + up, right, bottom };
  if (direction === 'down') return { left, top, right, bottom: top - up };
  return { left, top, right: left + across, bottom };
}

/** Cuts quads that are upright down to `part`; those outside become empty. */
export function cutQuads(corners: Float32Array, quads: number, part: Area): void {
  for (let quad = 0; quad < quads; quad++) {
    const at = quad * 16;
    const area = {
      left: corners[at]!,
      top: corners[at + 1]!,
      right: corners[at + 8]!,
      bottom: corners[at + 9]!,
    };
    const uv = {
      left: corners[at + 2]!,
      top: corners[at + 3]!,
      right: corners[at + 10]!,
      bottom: corners[at + 11]!,
    };
    const cut = {
      left: clamp(area.left, part.left, part.right),
      right: clamp(area.right, part.left, part.right),
      top: clamp(area.top, part.bottom, part.top),
      bottom: clamp(area.bottom, part.bottom, part.top),
    };
    const perX = area.right === area.left ? 0 : (uv.right - uv.left) / (area.right - area.left);
    const perY = area.top === area.bottom ? 0 : (uv.bottom - uv.top) / (area.top - area.bottom);
    putQuad(corners, quad, cut, {
      left: uv.left + (cut.left - area.left) * perX,
      right: uv.right + (cut.right - area.right) * perX,
      top: uv.top + (area.top - cut.top) * perY,
      bottom: uv.bottom + (area.bottom - cut.bottom) * perY,
    });
  }
}

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value));

export const RADIAL_QUADS = 4;

/** Corners of the area and the middles of its edges, clockwise from the top, as shares of half its size. */
const RIM = [
  [0, 1],
  [1, 1],
  [1, 0],
  [1, -1],
  [0, -1],
  [-1, -1],
  [-1, 0],
  [-1, 1],
  [0, 1],
] as const;

/** A slice of cake, clockwise from the top: one quad for each quarter, empty where nothing is filled. */
export function putRadial(corners: Float32Array, area: Area, uv: Area, amount: number): void {
  for (let quarter = 0; quarter < 4; quarter++) {
    const turned = clamp(amount * 4 - quarter, 0, 1);
    const start = RIM[quarter * 2]!;
    const corner = RIM[quarter * 2 + 1]!;
    const end = RIM[quarter * 2 + 2]!;
    const angle = (turned * Math.PI) / 2;
    // Along the rim: up to the corner first, then down the next edge.
    const toCorner = turned >= 0.5 ? 1 : Math.tan(angle);
    const pastCorner = turned <= 0.5 ? 0 : 1 - Math.tan(Math.PI / 2 - angle);
    const middle = between(start, corner, toCorner);
    const last = pastCorner > 0 ? between(corner, end, pastCorner) : middle;
    putCorner(corners, quarter, 0, area, uv, [0, 0]);
    putCorner(corners, quarter, 1, area, uv, start);
    putCorner(corners, quarter, 2, area, uv, middle);
    putCorner(corners, quarter, 3, area, uv, last);
  }
}

type Place = readonly [x: number, y: number];

const between = (a: Place, b: Place, share: number): Place => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
];

function putCorner(corners: Float32Array, quad: number, corner: number, area: Area, uv: Area, place: Place) {
  const at = quad * 16 + corner * 4;
  const x = (place[0] + 1) / 2;
  const y = (1 - place[1]) / 2;
  corners[at] = area.left + (area.right - area.left) * x;
  corners[at + 1] = area.top + (area.bottom - area.top) * y;
  corners[at + 2] = uv.left + (uv.right - uv.left) * x;
  corners[at + 3] = uv.top + (uv.bottom - uv.top) * y;
}
