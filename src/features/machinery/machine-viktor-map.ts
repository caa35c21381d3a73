/*
 * Draws the map of a round and lets the player choose a node. MachineViktorMap pairs its placed
 * nodes with the table rows by position and gives them the handler through which a choice reaches
 * the page. The chosen row is shared as mapSid in machineViktorData: a choice writes it, calls the
 * handler and emits MachineViktorClickMap, on which the nodes renew their marks. After an attempt
 * MachineViktorNodeChange makes nodes and lines read the round again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { Medallion } from '#ui/kit/medallion';
import type { MachineEventRow, MachineMapRow } from './rows';

type Choose = (event: MachineEventRow | null, row: MachineMapRow) => void;

/**
 * Without a round, or without an entry for the node, it counts as not researched.
 */
const isResearched = (node: number): boolean =>
  playerData.machineViktorData.machineInfo?.eventNode[node]?.nst === 1;

/** The nodes of a round, and the ways between them. */
export class MachineViktorMap extends Component {
  maps = refs(MachineMaptem);
  lines = refs(MachineMapLine);

  setData(group: number, mapGroup: number, handler: Choose): void {
    for (const line of this.lines) line.updateData();
    const rows = sysData.sysMachineViktor.getMapByGroup(group, mapGroup);
    for (const [i, row] of rows.entries()) {
      const item = this.maps[i];
      // Has to be set before setData, which may choose this node at once and call the handler.
      item?.setClickHandler(handler);
      item?.setData(row, i);
    }
  }
}

/** Light runs along it once both ends are researched. Research may begin anywhere. */
export class MachineMapLine extends Component {
  beginId = 0;
  endId = 0;

  override onLoad(): void {
    overallEventTarget.on('MachineViktorNodeChange', this.updateData, this);
  }

  updateData = (): void => {
    this.getComponent(Branch)!.lit = isResearched(this.beginId) && isResearched(this.endId);
  };
}

/** Something to be researched. */
export class MachineMaptem extends Component {
  seat = ref(Medallion);
  /** Shines for a moment when it has been researched. */
  spine_cx = ref(Node);
  clickHandler: Choose | null = null;
  _confMap: MachineMapRow | null = null;
  _confEvent: MachineEventRow | null = null;
  _ind = 0;
  /**
   * Whether it was researched when last drawn.
   */
  _areadyAct = false;

  override onLoad(): void {
    overallEventTarget.on('MachineViktorNodeChange', this.nodeChange, this);
    overallEventTarget.on('MachineViktorClickMap', this.selectMapItem, this);
  }

  setClickHandler(handler: Choose): void {
    this.clickHandler = handler;
  }

  /**
   * isFirst is false only for a redraw after an attempt. This keeps nodes that were done earlier
   * from shining when the map opens.
   */
  setData(row: MachineMapRow | undefined, index: number, isFirst = true): void {
    if (!row) {
      CCError(`${index} 没有地图数据`);
      return;
    }
    const { machineViktorData: machine } = playerData;
    const eventId = machine.machineInfo?.eventNode[row.num]?.eId ?? 0;
    const isDone = isResearched(row.num);
    this._confMap = row;
    this._ind = index;
    this._confEvent = sysData.sysMachineViktor.getEventByGroup(row.group, eventId) ?? null;
    if (this._confEvent) void setSprite(this.seat.icon, DRD.icon.machine + this._confEvent.icon);
    else CCError(`${eventId} 没有数据了`);
    this.seat.quality = isDone ? 5 : 0;
    this.seat.icon.grey = !isDone;
    // Shines only on the step from open to researched; later redraws find _areadyAct set.
    if (!isFirst && isDone && !this._areadyAct) {
      this.spine_cx.active = true;
      this.scheduleOnce(() => {
        this.spine_cx.active = false;
      }, 1);
    }
    // Stored after the check above, which needs the former state.
    this._areadyAct = isDone;
    // The first one that is left is chosen by itself.
    if (machine.mapSid === 0 && !isDone) this.onClickFunc();
    else if (machine.mapSid === row.id && !isDone) this.clickHandler?.(this._confEvent, row);
    // Renews the mark of a node that did not choose itself just now, such as one that has been
    // researched.
    this.selectMapItem();
  }

  onClickFunc(): void {
    const row = this._confMap;
    // A node that is done or has no row can't be chosen.
    if (!row || isResearched(row.num)) return;
    // Written before the event, because each node compares its row with mapSid to show or drop its
    // mark.
    playerData.machineViktorData.mapSid = row.id;
    this.clickHandler?.(this._confEvent, row);
    overallEventTarget.emit('MachineViktorClickMap');
  }

  selectMapItem = (): void => {
    const row = this._confMap;
    this.seat.chosen = !!row && playerData.machineViktorData.mapSid === row.id && !isResearched(row.num);
  };

  nodeChange = (): void => {
    if (this._confMap) this.setData(this._confMap, this._ind, false);
  };
}
