import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional } from '#engine/refs';
import { dotOf } from '#state/dots';
import { placesInPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { setNodeGray, showDot } from '#state/utils';

/** Stands on the prefabs that features put into the park: what it leads to, whether it is open, and its red point. */
export class ParkEntry extends Component {
  /** Where thieves can come. */
  robbed = optional(Node);
  functionId = 0;

  refresh(): void {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(this.functionId);
    const isRobbed = isOpen && !!placesInPark().get(this.functionId)?.isRobbed?.();
    setNodeGray(this.node, !isOpen);
    if (this.robbed) this.robbed.active = isRobbed;
    showDot(this.node, isOpen && !isRobbed && dotOf(this.functionId));
  }

  /** Or says why it is closed. */
  open(): void {
    sysData.sysFuncOpen.goHome(this.functionId);
  }
}
