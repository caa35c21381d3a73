/*
 * Holds the client's message tables against requests.proto, with protobufjs as the reference. The
 * parsed contract gives the expected names and, through one generated record per type, the bytes
 * that a table has to write and read back.
 */
import { readFileSync } from 'node:fs';
import { isDeepStrictEqual } from 'node:util';
import protobuf from 'protobufjs';
import { describe, expect, it } from 'vitest';
import { clientProtos } from './protos';

const { root } = protobuf.parse(readFileSync(new URL('./requests.proto', import.meta.url), 'utf8'), {
  keepCase: true,
});
const contract = root.nestedArray.filter(type => type instanceof protobuf.Type);
for (const type of contract) {
  if (type.name === 'FishInfo') continue;
  // Fields that the proto text lacks. They have to be in place before resolveAll.
  type.add(new protobuf.Field('_time', 98, 'uint32')).add(new protobuf.Field('_sign', 99, 'string'));
}
root.resolveAll();

const SCALARS: Record<string, unknown[]> = {
  uint32: [0, 300, 4_294_967_295],
  int32: [-1, 0, 2_000_000_000],
  uint64: [5_000_000_000, { low: 4_294_967_295, high: 12_345_678 }, 1],
  string: ['', '中文 é', 'x'.repeat(200)],
};

/** A value for every field; which one depends on the field's place, so that neighbours differ. */
function full(type: protobuf.Type): Record<string, unknown> {
  const values = type.fieldsArray.map(field => {
    const scalars = SCALARS[field.type] ?? [full(field.resolvedType as protobuf.Type)];
    // Picked by field number: a uint32 field numbered 98 gets entry 98 % 3 = 2, the largest value.
    const value = scalars[field.id % scalars.length];
    // Keys of one, two and five varint bytes; the zero checks that an entry with a default value
    // survives.
    if (field.map) return [field.name, { 1: value, 10001: 7, 4000000000: 0 }];
    return [field.name, field.repeated ? [...scalars, value] : value];
  });
  return Object.fromEntries(values);
}

describe('request tables', () => {
  it('know the same messages as the server', () => {
    expect(Object.keys(clientProtos).sort()).toEqual(contract.map(type => type.name).sort());
  });

  it('write and read every field as the contract does', () => {
    const wrong = contract.filter(type => {
      const message = clientProtos[type.name]!;
      const record = full(type);
      const bytes = message.toBytes(record);
      const { value } = message.decode(bytes) as { value?: object };
      const same = Buffer.compare(bytes, type.encode(record).finish()) === 0;
      // Keeps the failures, so that the assertion names the broken messages.
      return !(same && message.verify(record) === null && isDeepStrictEqual(value, record));
    });
    expect(wrong.map(type => type.name)).toEqual([]);
  });
});
