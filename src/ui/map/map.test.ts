/*
 * Runs roads, troops, land and zoom against a built scene and real prefabs. Roads are checked on a
 * small square of places whose lengths are round numbers, so positions and times can be worked out
 * by hand. The troop walks ways taken from that same map, so its test also depends on the
 * direction wayBetween gives them. Land is tested by area and distance alone, and zoom by setting
 * progress in code and then by two simulated fingers.
 */
import { beforeAll, expect, test } from 'vitest';
import { bundleOf, resources } from '#engine/bundles';
import { game } from '#engine/game';
import { instantiate, type Prefab } from '#engine/prefab';
import { touches } from '#engine/touch';
import { ScrollView } from '#engine/ui/scroll-view';
import { arrived, builtNode, builtScene, nodeIn, seconds } from '#tests/ui-scene';
import { coastAround, shareLand } from './land';
import { MapTroop } from './map-troop';
import { type MapPlace, PlaceMap } from './place-map';
import { ZoomMap } from './zoom-map';

let road: Prefab;

// Loaded once for the whole run, because square() is synchronous and needs the prefab at hand. The
// 60 000 at the end is the limit in milliseconds for this set-up.
beforeAll(async () => {
  await builtScene();
  road = await arrived(resources.load('prefab', 'view/map/road'));
}, 60_000);

/** A square with one diagonal. */
const places: MapPlace[] = [
  { id: 1, x: 0, y: 0, near: [2, 3, 4] },
  { id: 2, x: 300, y: 0, near: [1, 3] },
  { id: 3, x: 300, y: 300, near: [1, 2, 4, 9] },
  { id: 4, x: 0, y: 300, near: [1, 3] },
];

/**
 * The road prefab serves as the place prefab too, since only the position of a place matters here.
 * Joining comes last: a neighbour that has not been added yet gets no road.
 */
function square(): PlaceMap {
  const layer = { node: nodeIn(game.scene, 'layer'), prefab: road };
  const map = new PlaceMap(layer, { node: nodeIn(game.scene, 'roads'), prefab: road });
  for (const place of places) map.add(place);
  map.join();
  return map;
}

test('neighbours share one road, and a lit route leads from place to place', () => {
  const map = square();
  // Four sides and the diagonal from 1 to 3. Both ends name each pair, but the key is the same
  // either way round; neighbour 9 of place 3 does not exist and is skipped.
  expect(map.roads.node.children.length).toBe(5);
  expect(map.roadBetween(2, 4)).toBeUndefined();
  map.lightRoute([2, 1, 4]);
  const states = () =>
    [map.roadBetween(1, 2), map.roadBetween(4, 1), map.roadBetween(1, 3)].map(r => r?.state);
  expect(states()).toEqual(['lit', 'lit', 'open']);
  // The road was drawn from 1 to 2; its arrows run the other way.
  const { node, way } = map.roadBetween(1, 2)!;
  // A way counts from its road's node, so the node's position is added to get map coordinates.
  expect([way.from.x + node.x, way.to.x + node.x]).toEqual([300, 0]);
  // The lit road now runs from 2 to 1, yet wayBetween compares its start with place 1 and turns it
  // round again.
  expect(map.wayBetween(1, 2)!.to).toEqual({ x: 300, y: 0 });
  // A new route first puts lit roads back to open, so nothing of the old one stays lit.
  map.lightRoute([1, 3]);
  expect(states()).toEqual(['open', 'open', 'lit']);
});

test('a troop follows its roads in their time, and goes on where it is when the player looks', async () => {
  const map = square();
  const troop = (await builtNode('view/map/troop')).getComponent(MapTroop)!;
  const legs = [
    { way: map.wayBetween(2, 1)!, seconds: 10 },
    { way: map.wayBetween(1, 4)!, seconds: 60 },
  ];
  let arrivals = 0;
  troop.march(legs, 0, () => arrivals++);
  seconds(5);
  // Half of the first leg's 10 seconds leads from x 300 to 150, and 70 - 5 = 65 seconds are left.
  expect([Math.round(troop.node.x), troop.node.y, troop.time.text]).toEqual([150, 0, '01:05']);
  // 40 seconds in, the first leg is over and skipped; 30 of the second leg's 60 have passed, which
  // is halfway, at y 150.
  troop.march(legs, 40, () => arrivals++);
  // The walk sets the position, not march itself, so a frame has to pass before it can be read.
  seconds(1 / 60);
  expect([troop.node.x, Math.round(troop.node.y), troop.isMoving]).toEqual([0, 150, true]);
  seconds(30);
  // One arrival, not two: the second march halted the first, whose callback therefore never ran.
  expect([Math.round(troop.node.y), arrivals, troop.isMoving]).toEqual([300, 1, false]);
});

test('land is shared out whole: each point belongs to the nearest place', () => {
  const coast = coastAround(places, 100);
  // Shoelace formula. The absolute value makes it independent of the direction in which the
  // corners are listed.
  const area = (shape: readonly { x: number; y: number }[]) =>
    Math.abs(
      shape.reduce((sum, { x, y }, i) => {
        const next = shape[(i + 1) % shape.length]!;
        return sum + x * next.y - next.x * y;
      }, 0),
    ) / 2;
  const lands = shareLand(coast, places);
  // Equal sums mean that the pieces leave no gap and do not overlap, as long as they stay within
  // the coast.
  expect(lands.reduce((sum, land) => sum + area(land), 0)).toBeCloseTo(area(coast), 3);
  for (const [i, land] of lands.entries()) {
    const middle = { x: 0, y: 0 };
    for (const { x, y } of land)
      Object.assign(middle, { x: middle.x + x / land.length, y: middle.y + y / land.length });
    // The mean of a land's corners has to be nearest to the place with the same index, so the
    // order of lands must follow that of the places.
    const away = places.map(({ x, y }) => Math.hypot(x - middle.x, y - middle.y));
    expect(away.indexOf(Math.min(...away))).toBe(i);
  }
});

test('fingers and code zoom the same map, and a place comes to the middle', async () => {
  const view = instantiate(await arrived(bundleOf('samples').load('prefab', 'map')));
  game.scene.addChild(view);
  game.step(0);
  const zoom = view.getComponentInChildren(ZoomMap)!;
  const scroll = zoom.getComponent(ScrollView)!;
  zoom.progress = 0.5;
  // With a smallest scale of 0.5, halfway gives 0.5 + 0.5 * 0.5 = 0.75.
  expect([zoom.scale, zoom.progress]).toEqual([0.75, 0.5]);
  zoom.progress = 1;
  zoom.lookAt({ x: 500, y: 700 }, 0);
  // At full zoom the scale is 1, so the offset is the point itself less half the view.
  expect(scroll.offset.x).toBe(500 - scroll.node.width / 2);
  const { x, y } = scroll.node.worldBox;
  // The fingers start 200 apart and end 100 apart, which zooms out from 1.
  touches.start(1, x + 300, y + 300);
  touches.start(2, x + 500, y + 300);
  touches.move(2, x + 400, y + 300);
  touches.end(1, x + 300, y + 300);
  touches.end(2, x + 400, y + 300);
  expect(zoom.progress).toBeLessThan(1);
  expect(zoom.scale).toBeCloseTo(0.5 + zoom.progress / 2);
});
