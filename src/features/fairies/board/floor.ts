import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { ref } from '#engine/refs';
import { GridPlaceHelper } from './grid-place-helper';
import type { GridPlaceMapCom } from './grid-place-map-com';

/** A cell of the floor: closed or open, and lit while a piece is held over it. */
export class FloorCell extends Component {
  open = ref(Node);
  closed = ref(Node);
  fits = ref(Node);
  clashes = ref(Node);

  show(isOpen: boolean): void {
    this.open.active = isOpen;
    this.closed.active = !isOpen;
  }

  light(state: 'fits' | 'clashes' | 'none'): void {
    this.fits.active = state === 'fits';
    this.clashes.active = state === 'clashes';
  }
}

/** The cells as the player sees them: with the island on them, and the bare grid while the island is changed. */
export class Floor {
  nodeFloors: Node[] = [];
  #marks: Node[] = [];

  constructor(readonly board: GridPlaceMapCom) {}

  initFloor(): void {
    for (const node of [...this.nodeFloors, ...this.#marks]) node.destroy();
    this.nodeFloors = this.#fill(this.board.nodeFloorBgContainer);
    this.board.nodeFloorBgContainer.childOrder = 'priority';
    this.#marks = this.#fill(this.board.nodeMarking);
  }

  #fill(container: Node): Node[] {
    return this.board.mapOpenMarking.map((_, index) => {
      const node = instantiate(this.board.pfCell);
      const { x, y } = GridPlaceHelper.placeOf(index);
      node.setPosition(x, y);
      node.getComponent(FloorCell)!.show(false);
      container.addChild(node);
      return node;
    });
  }

  refreshFloor(): void {
    for (const [i, node] of this.nodeFloors.entries()) {
      const isOpen = this.board.mapOpenMarking[i] === 1;
      node.getComponent(FloorCell)!.show(isOpen);
      // The island hangs over free cells.
      node.priority = isOpen ? i + 1 : 0;
    }
  }

  light(cells: readonly number[], isFit: boolean): void {
    for (const nodes of [this.nodeFloors, this.#marks])
      for (const [i, node] of nodes.entries()) {
        const state = isFit ? 'fits' : 'clashes';
        node.getComponent(FloorCell)!.light(cells.includes(i) ? state : 'none');
      }
  }

  cleanFloorHighLight(): void {
    this.light([], false);
  }
}
