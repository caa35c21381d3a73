/*
 * Builds a map of eight cities with roads, owners, a marching troop and a zoom slider. Both
 * prefabs are loaded first, then the view is shown, and only then are its components looked up.
 * The city table feeds the island, which colours land by owner, and PlaceMap, which holds the
 * castles and the roads between them. Places are added before they are joined, and roads are
 * looked up after that.
 */
import { bundleOf, resources } from '#engine/bundles';
import type { Prefab } from '#engine/prefab';
import { Slider } from '#engine/ui/slider';
import { playerData } from '#state/player-data';
import { loadUIRole } from '#state/utils';
import { Castle } from '#ui/map/castle';
import { Island } from '#ui/map/island';
import { MapTroop } from '#ui/map/map-troop';
import { type MapPlace, PlaceMap } from '#ui/map/place-map';
import { ZoomMap } from '#ui/map/zoom-map';
import type { Owner } from '#ui/theme';
import type { ViewObject } from '#ui/views/view-object';
import type { Samples } from '../samples';

/**
 * Adds to a map place what its castle displays; the owner also goes to the island under the same
 * id.
 */
interface City extends MapPlace {
  name: string;
  owner: Owner;
  sign: string;
}

/**
 * Neighbours are listed from both ends: 5 names 8 and 8 names 5. The 24 entries thus stand for 12
 * roads. Keep both sides in step when changing a place, and keep the pairs 5–8 and 6–8, which are
 * looked up below without a check for absence.
 */
const cities: City[] = [
  { id: 1, name: '王城', x: 1, y: 88, near: [2, 3, 4, 5, 6], owner: 'gold', sign: 'skill/sun' },
  { id: 2, name: '暮影城', x: -193, y: 236, near: [1, 4], owner: 'violet', sign: 'skill/moon' },
  { id: 3, name: '烈焰堡', x: 199, y: 250, near: [1, 5], owner: 'red', sign: 'skill/dragon-head' },
  { id: 4, name: '翡翠城', x: -249, y: -26, near: [1, 2, 6, 7], owner: 'green', sign: 'skill/oak' },
  { id: 5, name: '赤岩城', x: 251, y: -22, near: [1, 3, 8], owner: 'red', sign: 'skill/dragon-head' },
  { id: 6, name: '风车镇', x: -53, y: -150, near: [1, 4, 7, 8], owner: 'blue', sign: 'skill/lion' },
  { id: 7, name: '晨曦城', x: -229, y: -310, near: [4, 6], owner: 'blue', sign: 'skill/lion' },
  { id: 8, name: '紫藤城', x: 231, y: -304, near: [5, 6], owner: 'none', sign: 'skill/moon' },
];

async function loaded(loading: Promise<Prefab | Error>): Promise<Prefab> {
  // The loader may resolve to an Error instead of rejecting. Throwing it here turns a failed load
  // into a rejection, so the sample stops before the view is shown.
  const prefab = await loading;
  if (prefab instanceof Error) throw prefab;
  return prefab;
}

export default {
  'samples/map': async (view: ViewObject) => {
    const city = await loaded(bundleOf('samples').load('prefab', 'city'));
    const road = await loaded(resources.load('prefab', 'view/map/road'));
    await view.show();
    const { node } = view;
    const island = node.getComponentInChildren(Island)!;
    const ground = island.node.parent!;
    island.show(cities);
    const map = new PlaceMap(
      { node: ground.child('places')!, prefab: city },
      { node: ground.child('roads')!, prefab: road },
    );
    for (const place of cities) {
      // The castle comes from the node that add returns for this place, so the city prefab must
      // carry a Castle component.
      const castle = map.add(place).getComponent(Castle)!;
      castle.owner = place.owner;
      castle.showSign(place.sign);
      castle.label.text = place.name;
      island.setOwner(place.id, place.owner);
    }
    map.nodeOf(1)!.setScale(1.35);
    map.join(undefined, 0.08);
    // Closing one road and lighting another puts different road states side by side.
    map.roadBetween(5, 8)!.state = 'closed';
    map.lightRoute([6, 8]);

    const troop = node.getComponentInChildren(MapTroop)!;
    // The default of 1 applies only when roleType is undefined; a null would pass through.
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    // The model is not awaited, so the march starts whether or not the body has loaded.
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), troop.body);
    // The march has a single leg, along the way from 6 to 8, which is also the route lit above.
    troop.march([{ way: map.wayBetween(6, 8)!, seconds: 300 }], 145);

    const zoom = node.getComponentInChildren(ZoomMap)!;
    const slider = node.getComponentInChildren(Slider)!;
    zoom.slider = slider;
    // Dragging the slider writes the zoom's progress; the starting value of 0.9 is set only after
    // both are linked.
    slider.node.on('slide', progress => (zoom.progress = progress));
    zoom.progress = 0.9;
    zoom.lookAt({ x: 500, y: 600 }, 0);
  },
} satisfies Samples;
