import { decoded, getLocalStorage, setLocalStorage } from '#state/utils';

const KEY = '_skill_new_state_flag_';

type Marks = Record<string, number>;

/** Skills that came since the player last looked at them. They are kept on the device. */
export function newSkills(): Marks {
  return decoded<Marks>(getLocalStorage(KEY), {});
}

export function keepNewSkills(marks: Marks): void {
  setLocalStorage(KEY, JSON.stringify(marks));
}
