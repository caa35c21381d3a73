/*
 * A row that stands for one page of areas and announces them when it is selected. A click only
 * passes the index to selectCallback; the marking and the SelectSubServer event come from
 * setSelect, which the owner has to call.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import type { Area } from '#state/player-data';

declare module '#state/event-payloads' {
  interface EventPayloads {
    SelectSubServer: [servers: readonly Area[]];
  }
}

/** Of a title on the ground of the chosen row, and on that of the others. */
export const titleColor = (isChosen: boolean) => (isChosen ? '#5d3d18' : '#f6eccf');

/** A page of areas. */
export class SubAreaItem extends Component {
  txt_name = ref(Label);
  img_normal = ref(Node);
  img_select = ref(Node);
  sname = '';
  server_list: readonly Area[] = [];
  selectCallback: ((index: number) => void) | null = null;
  idx = 0;

  /**
   * Belongs before setSelect(true), which would otherwise send out the empty list.
   */
  setData(index: number, name: string, servers: readonly Area[]): void {
    this.idx = index;
    this.sname = name;
    this.server_list = servers;
    this.txt_name.text = name;
  }

  setSelect(isSelected: boolean): void {
    this.img_normal.active = !isSelected;
    this.img_select.active = isSelected;
    this.txt_name.color = titleColor(isSelected);
    // Sent on each call with true, even if the row was already selected; deselecting sends
    // nothing.
    if (isSelected) overallEventTarget.emit('SelectSubServer', this.server_list);
  }

  onClickSelect(): void {
    // Does nothing until the owner has set a callback.
    this.selectCallback?.(this.idx);
  }
}
