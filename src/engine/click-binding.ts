import { guarded, reportError } from './errors';
import { methodOf } from './named-methods';
import type { Node } from './node';
import { componentClass } from './registry';

/** A click handler as data, looked up by name when it runs: the guide rewrites bindings and methods at run time. */
export class ClickBinding {
  constructor(
    public target: Node | null,
    public component: string,
    public method: string,
    public data = '',
  ) {}

  /** Hands the event and then the binding's own data to the method. */
  run(event: unknown): void {
    if (!this.target?.valid) return;
    const type = componentClass(this.component);
    const component = type && this.target.getComponent(type);
    const method = component && methodOf(component, this.method);
    if (!method) {
      reportError(new Error(`no ${this.component}.${this.method} on ${this.target.name}`), 'click');
      return;
    }
    guarded(`${this.component}.${this.method}`, method, event, this.data);
  }
}
