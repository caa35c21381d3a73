/*
 * Builds the nodes and lines of a chapter from the points in its tiled map. On load it first
 * places and registers everything, then draws the nodes, then the lines, which need the stored
 * places of both ends. It also leaves the map's size, the node for the guide and the places of the
 * nodes in shared data, where the scene, the nodes and the lines read them. The chapter's detail
 * has to be there before it loads.
 */
import { Component } from '#engine/component';
import { TiledMapView } from '#engine/field/tiled-map';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { PlaceMap } from '#ui/map/place-map';
import { CAMP, type WingLevelRow } from '../rows';
import { WingLevelLine } from './wing-level-line';
import { WingLevelNode } from './wing-level-node';

/** The map of a chapter; its nodes stand at the points that the map names. */
export class WingLevelTiledMap extends Component {
  map = ref(TiledMapView);
  lineContent = ref(Node);
  nodeContent = ref(Node);
  pre_node = ref(Prefab);
  pre_line = ref(Prefab);
  _nodePres: WingLevelNode[] = [];
  _nodeLines: WingLevelLine[] = [];
  _conf: WingLevelRow | null = null;
  _mapId = 0;

  /** The scene needs its size in the next frame. */
  override onLoad(): void {
    this._conf = playerData.wingLevelData.curSceneConf;
    this._mapId = this._conf?.id ?? 0;
    this.initConfData();
    this.createNode();
    this.createLine();
  }

  initConfData(): void {
    const { wingLevelData } = playerData;
    const { map } = this.map;
    // Without a map both lists stay empty, and the later steps have nothing to do.
    if (!map) return;
    this.node.setSize(map.pixelWidth, map.pixelHeight);
    wingLevelData.curSceneWidth = map.pixelWidth;
    wingLevelData.curSceneHeight = map.pixelHeight;
    const resId = wingLevelData.chapterDetail?.mapId || wingLevelData.mapResId;
    const places = new PlaceMap(
      { node: this.nodeContent, prefab: this.pre_node },
      { node: this.lineContent, prefab: this.pre_line },
    );
    for (const { x, y, properties } of map.objects('point'))
      this.#addNode(places, resId, Number(properties?.num), x, y);
    // Comes after the loop, because a road can only join places that have been added.
    places.join((road, from, to) => this.#addLine(road, resId, from.id, to.id));
  }

  #addNode(places: PlaceMap, resId: number, nodeId: number, x: number, y: number): void {
    const { wingLevelData } = playerData;
    const { sysWingLevel } = sysData;
    const row = sysWingLevel.getNodeInfoByMapAndNodeId(resId, nodeId);
    // Places on the map count downwards.
    const place = places.add({ id: nodeId, x, y: -y, near: row?.numNode ?? [] });
    // A point without a row is hidden and gets no stored place, so no lights lead to it.
    place.active = row !== undefined;
    if (!row) return;
    // The guide points at the camp's first neighbour, as nothing happens at the camp itself.
    if (row.type === CAMP) wingLevelData.guideNid = row.numNode[0] ?? 0;
    const node = place.getComponent(WingLevelNode)!;
    node.initData(this._mapId, nodeId, resId, wingLevelData.getNodeInfo(nodeId, resId), row, x, -y);
    this._nodePres.push(node);
    // The key has to match the one that WingLevelLine builds. Here y stays as on the map, counting
    // downwards, while the node gets -y; the line turns its angle to make up for that.
    sysWingLevel.mapNodePos.set(`${this._mapId}+${nodeId}`, { x, y });
  }

  #addLine(road: Node, resId: number, first: number, second: number): void {
    const line = road.getComponent(WingLevelLine)!;
    line.initData(this._mapId, first, second, resId);
    this._nodeLines.push(line);
  }

  createNode(): void {
    for (const node of this._nodePres) node.setData();
  }

  /** By now all nodes have their places. */
  createLine(): void {
    for (const line of this._nodeLines) line.setData();
  }

  /**
   * Asks the nodes in turn; only the one whose id is guideNid responds.
   */
  initGuide(): void {
    for (const node of this._nodePres) node.initGuide();
  }
}
