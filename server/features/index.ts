import type { Feature } from '../feature';

const files = import.meta.glob<Feature | undefined>(['./*/*.ts', '!./*/*.test.ts'], {
  eager: true,
  import: 'default',
});

/** The default exports of all folders; a file without one only helps its neighbours. */
export const features: readonly Feature[] = Object.values(files).filter(each => each !== undefined);
