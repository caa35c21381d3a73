/*
 * Keeps batch pools under string keys, hands out their elements and takes them back. An owner
 * calls `newPool` for a key before it takes from that key. A set shared by all instances lets one
 * static call shrink the pools of each owner listed there.
 */
import type { Node } from '#engine/node';
import { BatchPool } from '#engine/pools';
import { CCError } from '#startup/cc-log';

const living = new Set<Pools<unknown>>();

/** Pools by name, for an owner that ends them when it ends. */
export class Pools<T = Node> {
  readonly pools = new Map<string, BatchPool<T>>();

  /** When memory runs short. */
  static tryShrink(): void {
    for (const pools of living) pools.tryShrink();
  }

  pool(key: string): BatchPool<T> | null {
    return this.pools.get(key) ?? null;
  }

  newPool(key: string, create: () => T, batch: number, end: (element: T) => void): BatchPool<T> {
    const pool = new BatchPool(create, batch, end);
    this.pools.set(key, pool);
    // The set holds an owner once, however many pools it makes, and keeps it reachable until
    // `destroyAll`.
    living.add(this as Pools<unknown>);
    return pool;
  }

  allocc(key: string): T | null {
    const pool = this.pools.get(key);
    if (!pool) {
      CCError(`Pools is null pool ${key}`);
      return null;
    }
    // An error thrown while rows are made ends as a logged null, so callers test for null alone.
    try {
      return pool.alloc();
    } catch (error) {
      CCError(`Pools allocc error ${key} ${error}`);
      return null;
    }
  }

  free(key: string, element: T): void {
    // The key must have a pool: unlike `allocc`, an unknown one throws here.
    this.pools.get(key)!.giveBack(element);
  }

  /** What is in use stays with its users. */
  destory(key: string): void {
    this.pools.get(key)!.destroy();
    this.pools.delete(key);
  }

  destroyAll(): void {
    for (const pool of this.pools.values()) pool.destroy();
    this.pools.clear();
    living.delete(this as Pools<unknown>);
  }

  tryShrink(): void {
    for (const pool of this.pools.values()) pool.tryShrink();
  }
}
