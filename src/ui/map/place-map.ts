import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { Vec2 } from '#engine/vec3';
import { BentWay } from '../kit/bent-way';
import { MapRoad } from './map-road';

/** A place of a map, as its table has it. */
export interface MapPlace extends Vec2 {
  id: number;
  /** Where roads lead; neighbours name each other. */
  near: readonly number[];
}

/** Where something is put on the map, and what. */
interface Layer {
  node: Node;
  prefab: Prefab;
}

const keyOf = (a: number, b: number) => (a < b ? `${a}-${b}` : `${b}-${a}`);

/** Places of a map, and one road between any two neighbours. Roads belong below the places. */
export class PlaceMap {
  readonly #places = new Map<number, { place: MapPlace; node: Node }>();
  readonly #roads = new Map<string, Node>();

  constructor(
    readonly places: Layer,
    readonly roads: Layer,
  ) {}

  add(place: MapPlace): Node {
    const node = put(this.places, place);
    this.#places.set(place.id, { place, node });
    return node;
  }

  /**
   * Once all places are there: a road to each neighbour, which begins at the place that came first. `bend` is how far its
   * middle swings out, as a share of its length.
   */
  join(made: (road: Node, from: MapPlace, to: MapPlace) => void = () => {}, bend = 0): void {
    for (const { place } of this.#places.values()) {
      for (const id of place.near) {
        const to = this.#places.get(id)?.place;
        const key = keyOf(place.id, id);
        if (!to || this.#roads.has(key)) continue;
        const road = put(this.roads, place);
        this.#roads.set(key, road);
        const way = { x: to.x - place.x, y: to.y - place.y };
        const out = Math.hypot(way.x, way.y) * bend * (this.#roads.size % 2 ? 1 : -1);
        const drawn = road.getComponent(MapRoad);
        if (drawn) drawn.way = new BentWay({ x: 0, y: 0 }, way, out);
        made(road, place, to);
      }
    }
  }

  nodeOf(id: number): Node | undefined {
    return this.#places.get(id)?.node;
  }

  placeOf(id: number): MapPlace | undefined {
    return this.#places.get(id)?.place;
  }

  roadBetween(a: number, b: number): MapRoad | undefined {
    return this.#roads.get(keyOf(a, b))?.getComponent(MapRoad) ?? undefined;
  }

  /** From one neighbour to the other, in the space of the map. */
  wayBetween(from: number, to: number): BentWay | undefined {
    const [start, end] = [this.placeOf(from), this.placeOf(to)];
    const road = this.roadBetween(from, to);
    if (!start || !end || !road) return undefined;
    const { x, y } = road.node;
    const { from: a, to: b, bend } = road.way;
    const way = new BentWay({ x: a.x + x, y: a.y + y }, { x: b.x + x, y: b.y + y }, bend);
    return way.from.x === start.x && way.from.y === start.y ? way : way.reversed;
  }

  /** Lights the roads along a route of places that follow each other, and no others. */
  lightRoute(route: readonly number[]): void {
    for (const road of this.#roads.values()) {
      const drawn = road.getComponent(MapRoad);
      if (drawn?.state === 'lit') drawn.state = 'open';
    }
    for (const [i, to] of route.entries()) {
      const from = route[i - 1];
      const road = from === undefined ? undefined : this.roadBetween(from, to);
      const end = this.placeOf(to);
      if (!road || !end) continue;
      const { x, y } = road.node;
      const endsThere = road.way.to.x + x === end.x && road.way.to.y + y === end.y;
      road.lightTowards(endsThere ? 'to' : 'from');
    }
  }
}

function put({ node: layer, prefab }: Layer, { x, y }: Readonly<Vec2>): Node {
  const node = instantiate(prefab);
  layer.addChild(node);
  node.setPosition(x, y);
  return node;
}
