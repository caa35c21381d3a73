/** In a script of its own, `fill-gaps.ts` runs before those that several entries share. */
export const gapsFirst = { groups: [{ name: 'gaps', test: /fill-gaps/ }] };
