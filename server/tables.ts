import type { Configuration } from '#state/tables/configuration';

const files = import.meta.glob<object>('../assets/data/*.json', { eager: true, import: 'default' });

/** The configuration, the same that the client has. */
export const tables = Object.fromEntries(
  Object.entries(files).map(([path, table]) => [path.replace(/^.*\/|\.json$/g, ''), table]),
) as unknown as Configuration;
