import type { Configuration } from '#state/tables/configuration';
import { joinTables } from '#state/tables/join-tables';

const files = import.meta.glob<object>(['../assets/data/*.json', '../src/features/*/data/*.json'], {
  eager: true,
  import: 'default',
});

/** The configuration, the same that the client has. */
export const tables: Configuration = joinTables(Object.entries(files));
