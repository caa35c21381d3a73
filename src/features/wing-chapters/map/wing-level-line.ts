/*
 * Draws the way between two nodes as a branch with a row of lights. initData stores the ends, then
 * setData reads their places from sysWingLevel.mapNodePos, so those have to be filled first. Later
 * changes to a node only switch the lights and build nothing anew.
 */
import { Component } from '#engine/component';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { Branch } from '#ui/kit/branch';
import type { ChapterChange } from '../wing-level-data';
import { WingLevelPoint } from './wing-level-point';

/** Of a light. */
const DOT = 12;

/** The way between two nodes: a branch with lights, which shine once the player can get to one of its ends. */
export class WingLevelLine extends Component {
  point_prefab = ref(Prefab);
  branch = ref(Branch);
  _mapId = 0;
  _startNid = 0;
  _endNid = 0;
  _resId = 0;
  /** Between two lights. */
  dis = 20;
  _points: WingLevelPoint[] = [];

  override onLoad(): void {
    overallEventTarget.on('WingLevelEventChange', this.setLine, this);
  }

  initData(chapterId: number, first: number, second: number, mapResId: number): void {
    this._mapId = chapterId;
    this._startNid = first;
    this._endNid = second;
    this._resId = mapResId;
  }

  /** Both ends have their places by now. */
  setData(): void {
    // A second call starts over, so the old lights go first and are not doubled.
    for (const { node } of this._points) node.destroy();
    this._points = [];
    const [from, to] = [this._startNid, this._endNid].map(nid =>
      sysData.sysWingLevel.mapNodePos.get(`${this._mapId}+${nid}`),
    );
    // An end without a stored place leaves the line without lights.
    if (!from || !to) return;
    const length = Math.hypot(to.x - from.x, to.y - from.y);
    this.node.width = length;
    // Places on the map count downwards.
    this.node.angle = (-Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
    this.branch.join([0, 0], [length, 0]);
    const step = this.dis + DOT;
    // Lights start at the first end and only whole steps count: with a length of 100 and a step of
    // 20 + 12 = 32 there are 3, at 0, 32 and 64.
    for (let i = 0; i < Math.floor(length / step); i++) {
      const node = instantiate(this.point_prefab);
      this.node.addChild(node);
      node.setPosition(i * step, 0);
      const point = node.getComponent(WingLevelPoint)!;
      point.initData();
      this._points.push(point);
    }
    this.checkLineState();
  }

  checkLineState(): void {
    const { wingLevelData } = playerData;
    const isLit = [this._startNid, this._endNid].some(
      nid => wingLevelData.getNodeState(nid, this._resId) > 0,
    );
    for (const point of this._points) point.showState(isLit);
  }

  /**
   * Without a change the line checks itself anyway; with one, only if the chapter is its own and
   * the node is one of its ends.
   */
  setLine(change?: ChapterChange): void {
    const isMine =
      change?.mid === this._mapId && (change.nid === this._startNid || change.nid === this._endNid);
    if (!change || isMine) this.checkLineState();
  }
}
