import { Component } from '#engine/component';
import type { ViewObject } from '#ui/views/view-object';

/** A page of the hero view. */
export abstract class RoleModuleView extends Component {
  /** The view that shows the page. */
  petView: ViewObject | null = null;

  onClose(): void {
    this.petView?.close();
  }
}
