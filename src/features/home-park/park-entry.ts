import { Component } from '#engine/component';
import { hasDot } from '#state/dots';
import { sysData } from '#state/sys-data';
import { setNodeGray, showRedPoint } from '#state/utils';

/** Stands on the prefabs that features put into the park: what it leads to, whether it is open, and its red point. */
export class ParkEntry extends Component {
  functionId = 0;

  refresh(): void {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(this.functionId);
    setNodeGray(this.node, !isOpen);
    showRedPoint(this.node, isOpen && hasDot(this.functionId));
  }

  /** Or says why it is closed. */
  open(): void {
    sysData.sysFuncOpen.goHome(this.functionId);
  }
}
