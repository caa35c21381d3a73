import { refuse } from './feature';

/** A player can prepare so many line-ups, of skills and of pets. */
export const LINE_UPS = 5;

/** Characters, as the dialog for it says. */
const LONGEST_NAME = 6;

export function nameOfLineUp(name: string): string {
  if (name.trim() === '' || [...name].length > LONGEST_NAME) refuse('no fitting name');
  return name;
}
