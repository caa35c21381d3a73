const slots: Map<unknown, unknown>[] = [];

/** What features add to, mostly by numbers of the tables. */
export function slot<Value, Key = number>(): Map<Key, Value> {
  const added = new Map<Key, Value>();
  slots.push(added);
  return added;
}

/** For tests: brings all slots back to what stands in them now. */
export function keepSlots(): () => void {
  const kept = slots.map(added => [...added]);
  return () => {
    for (const [i, added] of slots.entries()) {
      added.clear();
      for (const [id, value] of kept[i]!) added.set(id, value);
    }
  };
}
