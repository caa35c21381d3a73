import { Component } from '#engine/component';
import { TiledMapView } from '#engine/field/tiled-map';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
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
    if (!map) return;
    this.node.setSize(map.pixelWidth, map.pixelHeight);
    wingLevelData.curSceneWidth = map.pixelWidth;
    wingLevelData.curSceneHeight = map.pixelHeight;
    const resId = wingLevelData.chapterDetail?.mapId || wingLevelData.mapResId;
    for (const { x, y, properties } of map.objects('point'))
      this.#addNode(resId, Number(properties?.num), x, y);
  }

  #addNode(resId: number, nodeId: number, x: number, y: number): void {
    const { wingLevelData } = playerData;
    const { sysWingLevel } = sysData;
    const place = instantiate(this.pre_node);
    this.nodeContent.addChild(place);
    const row = sysWingLevel.getNodeInfoByMapAndNodeId(resId, nodeId);
    if (!row) return;
    if (row.type === CAMP) wingLevelData.guideNid = row.numNode[0] ?? 0;
    const node = place.getComponent(WingLevelNode)!;
    node.initData(this._mapId, nodeId, resId, wingLevelData.getNodeInfo(nodeId, resId), row, x, -y);
    place.setPosition(x, -y);
    this._nodePres.push(node);
    sysWingLevel.mapNodePos.set(`${this._mapId}+${nodeId}`, { x, y });
    for (const neighbour of row.numNode) this.#addLine(resId, nodeId, neighbour, x, y);
  }

  /** Neighbours name each other, and share one line. */
  #addLine(resId: number, nodeId: number, neighbour: number, x: number, y: number): void {
    const { lineDrawDic } = playerData.wingLevelData;
    if (lineDrawDic.has(`${nodeId}+${neighbour}`) || lineDrawDic.has(`${neighbour}+${nodeId}`)) return;
    lineDrawDic.add(`${nodeId}+${neighbour}`);
    const node = instantiate(this.pre_line);
    this.lineContent.addChild(node);
    node.setPosition(x, -y);
    const line = node.getComponent(WingLevelLine)!;
    line.initData(this._mapId, nodeId, neighbour, resId);
    this._nodeLines.push(line);
  }

  createNode(): void {
    for (const node of this._nodePres) node.setData();
  }

  /** By now all nodes have their places. */
  createLine(): void {
    for (const line of this._nodeLines) line.setData();
  }

  initGuide(): void {
    for (const node of this._nodePres) node.initGuide();
  }
}
