import type { Feature } from '../feature';

const files = import.meta.glob<Feature>(['./*.ts', '!./index.ts', '!./*.test.ts'], {
  eager: true,
  import: 'default',
});

/** All of this folder. */
export const features: readonly Feature[] = Object.values(files);
