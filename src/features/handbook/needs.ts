import type { AttrPair } from '#features/equipment/rows';
import type { HandbookRow } from '#features/tasks/handbook-rows';
import type { SysCodex } from '#features/tasks/sys-codex';

/** What a player has to show for his handbooks. */
export interface Merits {
  /** He has had this form of the pet, or a better one. */
  hadPet(petId: number): boolean;
  /** Of the skill that his career has at a place; 0 while he lacks it. */
  levelAt(place: number): number;
  starAt(place: number): number;
}

/** Whether all is there that the next level of an entry asks for. */
export function isReached({ pets = [], skills = [], isStar }: HandbookRow, merits: Merits): boolean {
  const valueAt = (place: number) => (isStar ? merits.starAt(place) : merits.levelAt(place));
  return pets.every(id => merits.hadPet(id)) && skills.every(([place, value]) => valueAt(place) >= value);
}

/** The forms of a pet share all but the last two digits of their ids, in which better ones are higher. */
export function isFormOf(petId: number, least: number): boolean {
  return Math.floor(petId / 100) === Math.floor(least / 100) && petId >= least;
}

/** What entries give at their levels. */
export function entryAttributes(levels: Iterable<readonly [id: number, level: number]>, sys: SysCodex) {
  return [...levels].flatMap(
    ([id, level]): AttrPair[] => sys.getRewardById(sys.getCodexData(id, level)?.reward ?? 0)?.attr ?? [],
  );
}
