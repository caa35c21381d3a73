const slots: Map<number, unknown>[] = [];

/** What features add to, by numbers of the tables. */
export function slot<Value>(): Map<number, Value> {
  const added = new Map<number, Value>();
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
