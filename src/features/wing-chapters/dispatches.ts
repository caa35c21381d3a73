import type { ChapterEntry } from '#messages/records/wing-chapter';

/** Pets that search at a node. */
export interface Dispatch {
  node: number;
  /** In server seconds; 0 for none. */
  end: number;
  pets: readonly number[];
}

/** Those whose node has not been passed: they are under way, or back and waiting. */
export function dispatchesOf({ timeEvent = [], passNode = [] }: ChapterEntry): Dispatch[] {
  return timeEvent.flatMap(({ key = '', value = '' }) => {
    const parts = key.split('+');
    const node = Number(parts[0]);
    if (parts.length < 2 || !value || passNode.includes(node)) return [];
    return [{ node, end: Number(parts[2]) || 0, pets: JSON.parse(value) as number[] }];
  });
}
