import { sysData } from '#state/sys-data';
import { BirdItem } from './rows';

/** After how many pipes a kind of item comes: at least, and at most. */
const waits: readonly [kind: number, least: number, most: number][] = [
  [BirdItem.shield, 9, 14],
  [BirdItem.star, 6, 10],
  [BirdItem.coin, 2, 4],
];

/** What the next pipe carries. Each kind counts for itself, and begins anew once its item was taken or left behind. */
export function nextItem(): number {
  const { itemBeginInds, itemAimInds } = sysData.sysBird;
  let item: number = BirdItem.none;
  for (const [kind, least, most] of waits) {
    itemAimInds[kind] ||= least + Math.floor(Math.random() * (most - least + 1));
    itemBeginInds[kind]!++;
    // A kind whose turn it is waits while another one goes first.
    if (item === BirdItem.none && itemBeginInds[kind] === itemAimInds[kind]) item = kind;
    else if (itemBeginInds[kind] === itemAimInds[kind]) itemBeginInds[kind]!--;
  }
  return item;
}

export function resetItem(kind: number): void {
  const { itemBeginInds, itemAimInds } = sysData.sysBird;
  itemBeginInds[kind] = itemAimInds[kind] = 0;
}
