import type { HeroRow } from '#features/role/sys-hero';
import { refuse } from './feature';
import { tables } from './tables';

export const FIRST_CAREER = 1;

export const careerRow = (id = FIRST_CAREER): HeroRow =>
  tables.roleRef.find(row => row.id === id) ?? refuse('no such career');

/** What careers of one kind have in common; 1 to 3. */
export const familyOf = (career?: number): number => careerRow(career).roleCareerRfid;

/** How far somebody of the family has come with his level, without an awakening. */
export function careerAt(family: number, level: number): number {
  const isReached = ({ showCareer, awakening }: HeroRow) =>
    awakening === 0 && showCareer.slice(0, -1).every(passed => careerRow(passed).lvMAX <= level);
  const careers = tables.roleRef.filter(row => row.stage > 1 && row.roleCareerRfid === family);
  const reached = careers.filter(isReached).sort((a, b) => b.stage - a.stage)[0];
  // Who is too young for any still shows where he will go.
  return (reached ?? careers[0])?.id ?? FIRST_CAREER;
}
