import type { FieldOrder } from '#settings';
import { md5 } from '#startup/md5';
import { type Fields, fields } from './records';

export function signed(body: Fields, order: FieldOrder, key: string): Fields & { sign: string } {
  return { ...body, sign: md5(serialise(body, order) + key) };
}

/** JSON text with the fields of every record in this order, so that both ends write the same. */
function serialise(body: Fields, order: FieldOrder): string {
  const direction = order === 'descending' ? -1 : 1;
  return JSON.stringify(body, (_key, value) => {
    if (Array.isArray(value) || value !== fields(value)) return value;
    const names = Object.keys(value).sort();
    if (direction < 0) names.reverse();
    return Object.fromEntries(names.map(name => [name, value[name]]));
  });
}
