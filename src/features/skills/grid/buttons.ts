/** Buttons of a skill in the grid. */
export const _skillitem = { add: 1, this: 2, lock: 3, transfer: 4 } as const;

/** Buttons of the grid's page. `up` and `used` belong to single skills. */
export const SkillClick = {
  up: 1,
  upAny: 2,
  used: 3,
  usedAny: 4,
  change: 5,
  option: 6,
  craftAll: 7,
  codex: 8,
} as const;
