import type { Configuration } from './tables/configuration';
import { ConfigurationLoader } from './tables/configuration-loader';
import { tableOrder } from './tables/order';

type Accessor = new (configuration: Configuration) => object;

/** The configuration tables, read through one accessor for each feature. Filled once; a restart keeps it. */
export class SysData extends ConfigurationLoader {
  #plugged = new Map<string, Accessor>();
  #isFilled = false;

  get isFilled(): boolean {
    return this.#isFilled;
  }

  plug(name: string, accessor: Accessor): void {
    this.#plugged.set(name, accessor);
  }

  /** All of them or, when one cannot read its tables, none. */
  init(configuration: Configuration): void {
    const built: Record<string, object> = {};
    for (const name of new Set([...tableOrder, ...this.#plugged.keys()])) {
      const Accessor = this.#plugged.get(name);
      if (Accessor) built[name] = new Accessor(configuration);
    }
    Object.assign(this, built);
    this.#isFilled = true;
  }

  isPlugged(name: string): boolean {
    return this.#plugged.has(name);
  }
}

export const sysData = new SysData();
