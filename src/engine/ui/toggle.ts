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
  /** It shows at once what the tap has done. */
  protected override readonly turnsPale = false;
  /** Shown while the toggle is on. */
  checkmark = optional(Node);
  checks: ClickBinding[] = [];
  private isChecked = false;

  get checked(): boolean {
    return this.isChecked;
  }
  set checked(checked: boolean) {
    this.#switch(checked);
    if (checked) this.#group?.showPage(this);
  }

  #switch(checked: boolean): void {
    this.isChecked = checked;
    if (this.checkmark) this.checkmark.active = checked;
    if (checked) this.#group?.uncheckOthers(this);
  }

  override onLoad(): void {
    if (this.checkmark) this.checkmark.active = this.isChecked;
  }

  protected override clicked(event: ClickEvent): unknown[] {
    if (this.isChecked && this.#group && !this.#group.allowAllOff) return [];
    this.#switch(!this.isChecked);
    const results = this.checks.map(check => check.run(event));
    // A handler may have refused, and switched back to where the player was.
    if (this.isChecked) this.#group?.showPage(this);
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
  /** Of its children one shows: the first while the first toggle is on, and so on. */
  pages = optional(Node);

  uncheckOthers(checked: Toggle): void {
    for (const toggle of this.#toggles) if (toggle !== checked && toggle.checked) toggle.checked = false;
  }

  showPage(checked: Toggle): void {
    const shown = this.#toggles.indexOf(checked);
    for (const [i, page] of this.pages?.children.entries() ?? []) page.active = i === shown;
  }

  get #toggles(): Toggle[] {
    return this.node.children.flatMap(child => child.getComponent(Toggle) ?? []);
  }
}
