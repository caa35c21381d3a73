import { getLocalStorage, setLocalStorage } from '#state/local-storage';

const KEY = '_skill_new_state_flag_';

type Marks = Record<string, number>;

/** Skills that came since the player last looked at them. They are kept on the device. */
export function newSkills(): Marks {
  try {
    const marks: unknown = JSON.parse(getLocalStorage(KEY) || '{}');
    return typeof marks === 'object' && marks !== null && !Array.isArray(marks) ? (marks as Marks) : {};
  } catch {
    return {};
  }
}

export function keepNewSkills(marks: Marks): void {
  setLocalStorage(KEY, JSON.stringify(marks));
}
