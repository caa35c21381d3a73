import { Component } from '#engine/component';
import { refs } from '#engine/refs';

/** Says in which states of a `CommonStateSwitch` its node shows. */
export class StateNode extends Component {
  /** Numbers with blanks between them. */
  states = '0';

  get numbers(): number[] {
    return this.states.split(' ').map(Number);
  }
}

/** Shows the nodes of one state out of some; `ref="nodes"` gives it a node. */
export class CommonStateSwitch extends Component {
  nodes = refs(StateNode);
  curState = 0;
  /** Otherwise all stays as the markup has it until a state is set. */
  onLoadRefresh = false;

  get state(): number {
    return this.curState;
  }
  set state(state: number) {
    this.curState = state;
    this.refresh();
  }

  override onLoad(): void {
    // A state from the markup comes before its nodes know theirs.
    if (this.onLoadRefresh || this.curState > 0) this.refresh();
  }

  notify(): void {
    this.refresh();
  }

  /** A state beyond the last counts as the last. */
  refresh(): void {
    if (this.curState < 0) return;
    const last = Math.max(...this.nodes.flatMap(({ numbers }) => numbers));
    const shown = Math.min(this.curState, last);
    for (const { node, numbers } of this.nodes) if (node.valid) node.active = numbers.includes(shown);
  }
}
