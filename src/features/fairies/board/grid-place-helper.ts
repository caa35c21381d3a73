import { bundleOf } from '#engine/bundles';
import type { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import type { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { setSprite } from '#state/utils';
import type { Shape } from '../rows';

/** All that the fairies show lies in a bundle of its own. */
export const BUNDLE = 'tactical_fairies';

const [Col, Row] = [5, 7];
const GridSize = { width: 80, height: 76 };
const GridGap = { x: 10, y: 8 };
const STEP = { x: GridSize.width + GridGap.x, y: GridSize.height + GridGap.y };

/** -1 for what is closed when a run begins. */
const initMap = [
  ...[-1, -1, -1, -1, -1],
  ...[-1, -1, -1, -1, -1],
  ...[-1, 0, 0, 0, -1],
  ...[0, 0, 0, 0, 0],
  ...[-1, 0, 0, 0, -1],
  ...[-1, -1, -1, -1, -1],
  ...[-1, -1, -1, -1, -1],
];

const isOnMap = (column: number, row: number) => column >= 0 && column < Col && row >= 0 && row < Row;

const transToIndex = (column: number, row: number): number => row * Col + column;

const transToRowCol = (index: number): [column: number, row: number] => [
  index % Col,
  Math.floor(index / Col),
];

/** The cells of a shape, in its order, as far as they are on the map. */
const cellsOf = (column: number, row: number, shape: Shape): number[] =>
  shape
    .map(([dx, dy]) => [column + dx, row - dy] as const)
    .filter(place => isOnMap(...place))
    .map(place => transToIndex(...place));

/** The four cells beside one, as far as they are on the map: left, right, above, below. */
function besides(index: number): number[] {
  const [column, row] = transToRowCol(index);
  const places = [
    [column - 1, row],
    [column + 1, row],
    [column, row - 1],
    [column, row + 1],
  ] as const;
  return places.filter(place => isOnMap(...place)).map(place => transToIndex(...place));
}

/** The grid on which fairies stand: cells count from the upper left corner, row by row. */
export const GridPlaceHelper = {
  Col,
  Row,
  GridSize,
  GridGap,
  initMap,
  transToIndex,
  transToRowCol,
  besides,
  centerIndex: Math.floor((Col * Row) / 2),
  /** Of fairies. */
  MaxMergeLevel: 5,
  /** Gold that comes with a revival. */
  ReChallengePayback: 30,

  /** The middle of a cell, in the space of the floor. */
  placeOf(index: number): Vec2 {
    const [column, row] = transToRowCol(index);
    return { x: (column - (Col - 1) / 2) * STEP.x, y: ((Row - 1) / 2 - row) * STEP.y };
  },

  /** From the world, or from another node, into the space of a node. */
  transToSpace(point: Vec2, node: Node, fromNode?: Node): Vec2 {
    return node.fromWorld(fromNode ? fromNode.toWorld(point) : point);
  },

  /** The cells that a shape covers when its anchor is dropped at a place of the floor. Without a match some are missing. */
  findFloorByShape({ x, y }: Vec2, shape: Shape): { isMatch: boolean; index: number[] } {
    const column = Math.round(x / STEP.x + (Col - 1) / 2);
    const row = Math.round((Row - 1) / 2 - y / STEP.y);
    const index = cellsOf(column, row, shape);
    return { isMatch: isOnMap(column, row) && index.length === shape.length, index };
  },

  /** Whether a point lies on one of the cells of a shape that is drawn at a place. */
  containsByShape(point: Vec2, shape: Shape, at: Vec2, scale = 1): boolean {
    const [x, y] = [(point.x - at.x) / scale, (point.y - at.y) / scale];
    return shape.some(
      ([dx, dy]) => Math.abs(x - dx * STEP.x) <= STEP.x / 2 && Math.abs(y - dy * STEP.y) <= STEP.y / 2,
    );
  },

  /** Nothing when one of them lies off the map. */
  getShapeIndex(anchor: number, shape: Shape): number[] {
    const cells = cellsOf(...transToRowCol(anchor), shape);
    return cells.length === shape.length ? cells : [];
  },

  /** Whether a way over marked cells, side by side, leads from one to the other. */
  checkConnection(isMarked: readonly boolean[], from: number, to: number): boolean {
    const seen = new Set([from]);
    for (const cell of seen) for (const next of besides(cell)) if (isMarked[next]) seen.add(next);
    return isMarked[from] === true && seen.has(to);
  },

  async loadTFGameRes(path: string): Promise<Node | undefined> {
    const prefab = await bundleOf(BUNDLE).load('prefab', path);
    if (!(prefab instanceof Error)) return instantiate(prefab);
    CCError(prefab.message, path);
    return undefined;
  },

  /** Tables name pictures as "icon/emoji/star"; what they name is drawn for all. */
  setSprite: (sprite: Sprite, path: string): Promise<void> => setSprite(sprite, path),
};
