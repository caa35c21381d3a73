import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { viewManage } from '../../views/view-manage';
import type { ViewObject } from '../../views/view-object';

/** A lasting way into a feature. It stays hidden until the feature is there. */
export class NavEntry extends Component {
  lock = ref(Node);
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
  }

  onclickEnter(): void {
    const { sysFuncOpen } = sysData;
    if (!this.view) sysFuncOpen.goHome(this.functionId);
    else if (sysFuncOpen.IsOpenFunction(this.functionId, true)) {
      viewManage.shortLoad<ViewObject>(this.view, view => view.show());
    }
  }
}
