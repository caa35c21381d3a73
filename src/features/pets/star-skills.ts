import { sysData } from '#state/sys-data';
import type { PetSkillItem } from './cells/pet-skill-item';
import type { PetRow, PetStarRow } from './rows';

/** The skills that come with stars. Those that the pet can still win tell what they take. */
export function showStarSkills(
  cells: readonly PetSkillItem[],
  { type }: PetRow,
  effect: PetStarRow['effect'] = [],
): void {
  const { sysPet } = sysData;
  const top = sysPet.getTopForm(type);
  const all = sysPet.getPetUpgradeStarInfo(0, top?.id ?? 0)?.effect ?? [];
  const quality = sysPet.findByIdQuality(top?.quality ?? 0)?.qualityName ?? '';
  for (const [i, cell] of cells.entries()) {
    // The first one is the pet's own.
    const place = i + 1;
    const [skillId, level = 0] = effect[place] ?? all[place] ?? [];
    cell.node.active = skillId !== undefined;
    if (skillId === undefined) continue;
    const isWon = place < effect.length;
    cell.init(skillId, level, true, !isWon);
    if (!isWon) cell.setPetSkillName(`${quality}${place}星解锁`);
  }
}
