const latest = new WeakMap<object, object>();

/**
 * Marks the start of a load for a node. What it returns tells whether the load is still wanted when it has come: loads
 * arrive in any order, and only the one asked for last may be shown.
 */
export function beginLoad(target: object): () => boolean {
  const load = {};
  latest.set(target, load);
  return () => latest.get(target) === load;
}
