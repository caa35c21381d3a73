import type { Feature } from '../feature';

const files = import.meta.glob<Feature>(['./*.ts', '!./index.ts', '!./*.test.ts'], {
  eager: true,
  import: 'default',
});
for (const [file, feature] of Object.entries(files))
  if (!feature) throw new Error(`server/features: ${file} has no default export`);

/** All of this folder. */
export const features: readonly Feature[] = Object.values(files);
