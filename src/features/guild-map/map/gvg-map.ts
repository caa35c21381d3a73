/*
 * Builds a guild map from its table rows and moves the troops over it. build sets out the places
 * and joins them by roads, and has to run before the first march, since marches take their ways
 * from the same place map. A march comes in as an event with a route, the seconds of its legs and
 * a start time; it is turned into legs and given to the own troop, or to one kept by player id. A
 * timer starts it again from the right spot when the walk falls behind the clock.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { ScrollView } from '#engine/ui/scroll-view';
import type { Rect } from '#engine/vec3';
import type { MapMarch } from '#messages/records/guild-map';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { Island } from '#ui/map/island';
import { PlaceMap } from '#ui/map/place-map';
import type { ZoomMap } from '#ui/map/zoom-map';
import { Graph } from '../graph';
import { GvgObjectType } from '../kinds';
import type { GvgMainView } from '../screen/gvg-main-view';
import { colorOf, GvgObject } from './gvg-object';
import { GvgOtherSprite, GvgSprite } from './gvg-sprite';

/** How far roads swing out. */
const BEND = 0.08;
/** From a place to the troop that stands beside it. */
const BESIDE = 150;
/** Seconds. */
const LAG = 2;

/**
 * A march ends at its start plus the sum of its legs: with startDt 1000, seconds [30, 20] and the
 * clock at 1010, 40 are left. Zero or less means that it is over.
 */
const secondsLeft = ({ seconds = [], startDt = 0 }: MapMarch): number =>
  startDt + seconds.reduce((sum, each) => sum + each, 0) - getSecond();

/** One of the maps on which guilds fight: its places, its roads, and the troops on them. */
export class GvgMap extends Component {
  /** Of its table. */
  mapId = 0;
  island = ref(Island);
  arrowContent = ref(Node);
  arrowPrefab = ref(Prefab);
  objectContent = ref(Node);
  objectPrefab = ref(Prefab);
  spriteNode = ref(Node);
  main = ref(GvgSprite);
  otherPlayerPrefab = ref(Prefab);
  statePrefab = ref(Prefab);
  bossStatePrefab = ref(Prefab);
  gvgMainView: GvgMainView | null = null;
  /** Moves and zooms it. */
  zoomMap: ZoomMap | null = null;
  mainScrollView: ScrollView | null = null;
  readonly gvgObjects = new Map<number, GvgObject>();
  readonly #others = new Map<number, GvgOtherSprite>();
  #places!: PlaceMap;
  #clickCb: ((object: GvgObject) => void) | null = null;

  /** Places, roads and the own troop. */
  build(): void {
    const rows = [...sysData.sysCrossGVG.crossGVGArchConfig.values()].filter(row => row.mapId === this.mapId);
    this.island.show(
      rows,
      rows.filter(({ type }) => type === GvgObjectType.CITY_WALL),
    );
    this.#places = new PlaceMap(
      { node: this.objectContent, prefab: this.objectPrefab },
      { node: this.arrowContent, prefab: this.arrowPrefab },
    );
    for (const row of rows) {
      const object = this.#places.add(row).getComponent(GvgObject)!;
      object.initGvgObject(row.id, this);
      // The field is read at the tap and not here, so setClickCb may be called after build, or
      // again later.
      object.clickCb = tapped => this.#clickCb?.(tapped);
      this.gvgObjects.set(row.id, object);
    }
    this.#places.join(undefined, BEND);
    this.main.showPlayer({ id: playerData.getPlayerId() });
    this.schedule(this.#catchUp, LAG);
  }

  setClickCb(tapped: (object: GvgObject) => void): void {
    this.#clickCb = tapped;
  }

  // The window

  setMapScale(progress: number): void {
    if (this.zoomMap) this.zoomMap.progress = progress;
  }

  getRect(): Rect {
    // Without a zoom map the box of the whole map counts as the window.
    return this.zoomMap?.window ?? this.node.worldBox;
  }

  /** The own troop comes to the middle. */
  myPlace(): void {
    const { width, height } = this.node;
    const { x, y } = this.main.node;
    // Shifts by half the size and turns y over: on a map of 2000 by 1000, a troop at (100, 50)
    // gives the point (1100, 450).
    this.zoomMap?.lookAt({ x: width / 2 + x, y: height / 2 - y });
  }

  // Marches

  /** The own troop, which then goes nowhere. */
  standAt(id: number): void {
    const place = this.gvgObjects.get(id);
    if (!place) return;
    // Drops the event as well as the walk; if it stayed, #catchUp could set the troop marching
    // again.
    this.main.clearMove();
    this.main.node.setPosition(place.node.x - BESIDE, place.node.y);
    this.removeAllRoute();
  }

  /** By time; null when no road leads there. */
  searchPath(from: number, to: number, without: readonly number[] = []): number[] | null {
    return new Graph(sysData.sysCrossGVG.getPracticable(without)).findShortestPath([from, to]);
  }

  playerIsMoveing(): boolean {
    return this.main.isMoving;
  }

  removeAllRoute(): void {
    this.#places.lightRoute([]);
  }

  mapPlayerMoving(event: MapMarch): void {
    const { player = {}, guildId = 0, route = [] } = event;
    const left = secondsLeft(event);
    // A march that is over by the clock ends here, before a troop is made or a mark is shown for
    // it.
    if (left <= 0) return;
    const data = this.gvgMainView?.gvgData;
    const target = route.at(-1) ?? 0;
    const holder = data?.gvgCityWallData.get(target)?.guildData?.guildId;
    // The mark is for places that the marching guild does not hold, which includes those without a
    // known holder. A target that has no state marker yet shows nothing.
    if (holder !== guildId) this.gvgObjects.get(target)?.gvgStateItem?.showAttack(left);
    if (player.id === playerData.getPlayerId()) {
      this.#places.lightRoute(route);
      this.#march(this.main, event);
      return;
    }
    const troop = this.#troopOf(player.id ?? 0);
    troop.showPlayer(player);
    troop.troop.owner = colorOf(data?.occupationOf(guildId) ?? 0, guildId);
    this.#march(troop, event);
  }

  #march(troop: GvgSprite, event: MapMarch): void {
    const { route = [], seconds = [], startDt = 0 } = event;
    const legs = route.slice(1).flatMap((to, i) => {
      // After slice(1), i points at the place where the leg starts: route [3, 7, 9] with seconds
      // [30, 20] gives 3 to 7 in 30 and 7 to 9 in 20. A pair without a road between them gives no
      // leg.
      const way = this.#places.wayBetween(route[i]!, to);
      return way ? [{ way, seconds: seconds[i] ?? 1 }] : [];
    });
    const target = route.at(-1) ?? 0;
    // The time already passed goes along, so a march that is told late starts midway. On arrival
    // the own troop stays beside its target, while another player's leaves the map.
    troop.march(target, legs, getSecond() - startDt, () => {
      if (troop === this.main) this.standAt(target);
      else this.#remove(troop as GvgOtherSprite);
    });
    troop.event = event;
  }

  /** Troops walk by frames and arrive by the clock; on a slow device they must not fall behind it. */
  #catchUp = (): void => {
    for (const troop of [this.main, ...this.#others.values()]) {
      const { event } = troop;
      // With 50 seconds still to walk and 45 left by the clock, the gap of 5 is above LAG, and the
      // same event is marched again with a fresh passed time.
      if (event && troop.troop.left - secondsLeft(event) > LAG) this.#march(troop, event);
    }
  };

  #remove(troop: GvgOtherSprite): void {
    this.#others.delete(troop.gvgId);
    troop.node.destroy();
  }

  #troopOf(id: number): GvgOtherSprite {
    // One troop for each player id: a new march of the same player takes over the troop that is
    // already on the map.
    const known = this.#others.get(id);
    if (known) return known;
    const node = instantiate(this.otherPlayerPrefab);
    this.spriteNode.addChild(node);
    const troop = node.getComponent(GvgOtherSprite)!;
    troop.gvgId = id;
    this.#others.set(id, troop);
    return troop;
  }

  /** Before all marches are told anew. */
  removeOthers(): void {
    // #remove deletes from the map that is being walked; a JavaScript Map allows this for the
    // current entry without skipping others.
    for (const troop of this.#others.values()) this.#remove(troop);
  }
}
