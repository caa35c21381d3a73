import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';

/** The first three places have a medal, the others a number. */
export function showPlace(rank: number, medals: readonly Node[], number: Label): void {
  for (const [i, medal] of medals.entries()) medal.active = i + 1 === rank;
  number.node.active = rank > medals.length;
  number.text = String(rank);
}
