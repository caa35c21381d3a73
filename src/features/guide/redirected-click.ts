/*
 * Puts a one-time handler in front of a control's own by changing the method name in its click
 * binding. The constructor stores the handler on the component under a prefixed name, and restore
 * deletes it and puts the old name back. clickOf finds the binding and component that the
 * constructor needs, or returns a string in their place.
 */
import type { ClickBinding } from '#engine/click-binding';
import type { Component } from '#engine/component';
import { guarded } from '#engine/errors';
import type { Node } from '#engine/node';
import { componentClass } from '#engine/registry';
import { Button } from '#engine/ui/button';
import { Toggle } from '#engine/ui/toggle';

type Methods = Record<string, (event: unknown, data: string) => unknown>;

const PREFIX = '__temp_guideMask_';

/** Gets the next tap of a control before the control's own handler, which then works as ever. */
export class RedirectedClick {
  readonly #own: string;
  readonly #methods: Methods;

  constructor(
    readonly binding: ClickBinding,
    component: Component,
    tapped: () => void,
  ) {
    this.#own = binding.method;
    this.#methods = component as unknown as Methods;
    binding.method = PREFIX + this.#own;
    this.#methods[binding.method] = (event, data) => {
      if (!this.isOn) return undefined;
      // Restoring comes first, so the binding is back to its own name while tapped runs, and
      // tapped may redirect the same binding again. The own handler is then called by its kept
      // name, whatever the binding says by now.
      this.restore();
      guarded('guide', tapped);
      return this.#methods[this.#own]?.(event, data);
    };
  }

  get isOn(): boolean {
    return this.binding.method !== this.#own;
  }

  restore(): void {
    if (!this.isOn) return;
    delete this.#methods[this.binding.method];
    this.binding.method = this.#own;
  }
}

/** What a tap on the node runs; otherwise why it runs nothing. */
export function clickOf(target: Node): { binding: ClickBinding; component: Component } | string {
  // A Button wins over a Toggle, and just the first entry of its list counts.
  const binding = target.getComponent(Button)?.clicks[0] ?? target.getComponent(Toggle)?.checks[0];
  if (!binding) return target.name;
  const type = componentClass(binding.component);
  if (!type) return 'compType == null';
  const component = binding.target?.getComponent(type);
  return component ? { binding, component } : 'comp == null';
}
