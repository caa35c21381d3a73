import type { ClickBinding } from '../click-binding';
import { Component } from '../component';
import { Node } from '../node';
import { optional } from '../refs';
import { type ClickEvent, Pressable } from './pressable';

declare module '../node' {
  interface NodeEvents {
    /** The player has changed the toggle on this node. */
    toggle: [checked: boolean];
  }
}

/** On or off. Only a tap of the player runs handlers; code that sets `checked` knows what it does. */
export class Toggle extends Pressable {
  /** Shown while the toggle is on. */
  checkmark = optional(Node);
  checks: ClickBinding[] = [];
  private isChecked = false;

  get checked(): boolean {
    return this.isChecked;
  }
  set checked(checked: boolean) {
    this.isChecked = checked;
    if (this.checkmark) this.checkmark.active = checked;
    if (checked) this.#group?.uncheckOthers(this);
  }

  override onLoad(): void {
    if (this.checkmark) this.checkmark.active = this.isChecked;
  }

  protected override clicked(event: ClickEvent): unknown[] {
    if (this.isChecked && this.#group && !this.#group.allowAllOff) return [];
    this.checked = !this.isChecked;
    const results = this.checks.map(check => check.run(event));
    this.node.emit('toggle', this.isChecked);
    return results;
  }

  get #group(): ToggleGroup | null {
    return this.node.parent?.getComponent(ToggleGroup) ?? null;
  }
}

/** Of the toggles on the children of its node, one at most is on. */
export class ToggleGroup extends Component {
  /** Whether the player may switch the last one off. */
  allowAllOff = false;

  uncheckOthers(checked: Toggle): void {
    for (const child of this.node.children) {
      const toggle = child.getComponent(Toggle);
      if (toggle && toggle !== checked && toggle.checked) toggle.checked = false;
    }
  }
}
