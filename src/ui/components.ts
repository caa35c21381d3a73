/** The modules of this folder; the entry makes the components among their exports known by their names. */
export const components = import.meta.glob<Record<string, unknown>>(
  ['./**/*.ts', '!./**/*.test.ts', '!./components.ts'],
  { eager: true },
);
