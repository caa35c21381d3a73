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

  /** Hands the event and then the binding's own data to the method; gives what the method gives, such as a promise. */
  run(event: unknown): unknown {
    if (!this.target?.valid) return undefined;
    const type = componentClass(this.component);
    const component = type && this.target.getComponent(type);
    const method = component && methodOf(component, this.method);
    if (!method) {
      reportError(new Error(`no ${this.component}.${this.method} on ${this.target.name}`), 'click');
      return undefined;
    }
    let result: unknown;
    guarded(`${this.component}.${this.method}`, () => {
      result = method(event, this.data);
      return result;
    });
    return result;
  }
}
