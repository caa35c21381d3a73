import type { DisplayItem } from '#state/utils';
import type { PetRow } from '../rows';

/** So many pets of a quality make one of the next. */
export const NEEDED = 5;
/** The first quality that can no longer be joined. */
const TOP = 7;

export interface CompoundPreview {
  /** What goes. */
  syncCostPet: DisplayItem[];
  /** What comes. */
  synNewPet: DisplayItem[];
}

/** What comes of it when all pets of a type are joined as often as they can be. `pets` holds one of each lower quality. */
export function compoundPreview(pets: readonly PetRow[], amountOf: (petId: number) => number) {
  const ladder = pets.toSorted((a, b) => a.quality - b.quality).slice(0, TOP);
  const before = ladder.map(({ id }) => amountOf(id));
  const after = [...before];
  for (let step = 0; step < ladder.length - 1; step++) {
    const made = Math.floor(after[step]! / NEEDED);
    after[step]! -= made * NEEDED;
    after[step + 1]! += made;
  }
  const preview: CompoundPreview = { syncCostPet: [], synNewPet: [] };
  ladder.forEach(({ id }, i) => {
    const gain = after[i]! - before[i]!;
    if (gain < 0) preview.syncCostPet.push({ itemId: id, amount: -gain });
    if (gain > 0) preview.synNewPet.push({ itemId: id, amount: gain });
  });
  return preview;
}
