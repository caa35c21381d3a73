import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { dotOf } from '#state/dots';
import { sysData } from '#state/sys-data';
import { viewManage } from '../../views/view-manage';
import { showEntryDot } from '../side/entry-dot';

/** A lasting way into a feature, hidden in a game without that feature. */
export class NavEntry extends Component {
  lock = ref(Node);
  /** Says more than a red point, and takes its place. */
  news = optional(Node);
  functionId = 0;
  /** Path of the view, where the function alone does not say it. */
  view = '';
  /** Until the function opens, the entrance shows a lock; otherwise it is hidden. */
  showsLock = true;

  refresh(): void {
    const { sysFuncOpen } = sysData;
    const isThere = this.view ? resources.has('prefab', this.view) : sysFuncOpen.hasScreen(this.functionId);
    const isOpen = sysFuncOpen.IsOpenFunction(this.functionId);
    this.node.active = isThere && (isOpen || this.showsLock);
    this.lock.active = !isOpen;
    this.updateDot();
  }

  updateDot(): void {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(this.functionId);
    showEntryDot(this.node, isOpen && !this.news?.active && dotOf(this.functionId));
  }

  onclickEnter(): void {
    const { sysFuncOpen } = sysData;
    if (!this.view) sysFuncOpen.goHome(this.functionId);
    else if (sysFuncOpen.IsOpenFunction(this.functionId, true)) viewManage.open(this.view);
  }
}
