import type { Reader, Writer } from 'protobufjs/minimal.js';
import { isHalves, toUint64, type Uint64, uint64ToNumber, uint64ToText } from './uint64';
import {
  closeBlock,
  enterBlock,
  nextIs,
  openBlock,
  readInteger,
  readUint32,
  writeKey,
  writeUint32,
} from './wire';

/** How 64-bit values leave `toObject`; the other options fill in what is absent. */
export interface RenderOptions {
  defaults?: boolean;
  arrays?: boolean;
  objects?: boolean;
  longs?: StringConstructor | NumberConstructor;
}

/** What one value is on the wire, in a record and in a check. Message types are kinds too. */
export interface Kind<T> {
  /** Wire type: 0 varint, 1 eight bytes, 2 length-delimited. */
  readonly wire: 0 | 1 | 2;
  /** How a list of such values is written as one run; without it each element has its own key. */
  readonly run?: { write(writer: Writer, values: T[]): void; read(reader: Reader): T[] };
  write(writer: Writer, key: number, value: T): void;
  read(reader: Reader): T;
  /** Null, or what is wrong, as it stands behind the field's name. `shape` marks elements and map values. */
  fault(value: unknown, shape: string): string | null;
  convert(value: unknown, path: string): T;
  render(value: T, options: RenderOptions): unknown;
  blank(): T;
}

export interface Field<T> {
  readonly number: number;
  readonly wire: 0 | 1 | 2;
  readonly shape: 'scalar' | 'record' | 'list' | 'map';
  /** Of the value, or of each element or map value. */
  readonly kind: Kind<unknown>;
  /** Only for the compiler: records take their types from it. */
  readonly type?: T;
  write(writer: Writer, key: number, value: T): void;
  /** `before` is what the record holds already: lists and maps arrive in pieces. */
  read(reader: Reader, before?: T): T;
  fault(value: unknown): string | null;
  convert(value: unknown, path: string): T;
  render(value: T, options: RenderOptions): unknown;
  blank(): T;
  /** Lists of numbers travel as one run or one by one, and a peer may send either form. */
  readonly other?: { readonly wire: number; read(reader: Reader, before?: T): T };
}

export interface Fields {
  readonly [name: string]: Field<unknown>;
}

/** A record as it travels: every field may be absent. */
export type Values<F extends Fields> = { -readonly [K in keyof F]?: F[K]['type'] };

type Scalar<T> = Kind<T> & ((number: number) => Field<T>);

export const uint32 = scalar<number>('integer', {
  wire: 0,
  run: { write: (writer, values) => writer.uint32s(values), read: reader => reader.uint32s() },
  write: writeUint32,
  read: readUint32,
  fits: Number.isInteger,
  convert: value => Number(value) >>> 0,
  blank: () => 0,
});

export const int32 = scalar<number>('integer', {
  wire: 0,
  run: { write: (writer, values) => writer.int32s(values), read: reader => reader.int32s() },
  write: (writer, key, value) => writeKey(writer, key).int32(value),
  read: reader => reader.int32(),
  fits: Number.isInteger,
  convert: value => Number(value) | 0,
  blank: () => 0,
});

export const uint64 = scalar<Uint64>('integer|Long', {
  wire: 0,
  run: {
    write: (writer, values) => writer.uint64s(values as number[]),
    read: reader => reader.uint64s().map(toUint64),
  },
  write: (writer, key, value) => writeKey(writer, key).uint64(value as number),
  read: reader => toUint64(reader.uint64()),
  fits: value => Number.isInteger(value) || isHalves(value),
  convert: toUint64,
  render: (value, { longs }) => {
    if (longs === String) return uint64ToText(value);
    return longs === Number ? uint64ToNumber(value) : value;
  },
  blank: () => 0,
});

/** A whole number of either sign, exact to 2^53: amounts, scores, attribute values. Replies only. */
export const integer = scalar<number>('integer', {
  wire: 0,
  write: (writer, key, value) => {
    if (value >>> 0 === value) writeUint32(writer, key, value);
    else writeKey(writer, key).int64(value);
  },
  read: readInteger,
  fits: Number.isInteger,
  convert: value => Math.trunc(Number(value)) || 0,
  blank: () => 0,
});

/** A number with a fraction, such as a price in yuan. Replies only. */
export const double = scalar<number>('number', {
  wire: 1,
  write: (writer, key, value) => writeKey(writer, key).double(value),
  read: reader => reader.double(),
  fits: value => typeof value === 'number',
  convert: Number,
  blank: () => 0,
});

export const string = scalar<string>('string', {
  wire: 2,
  write: (writer, key, value) => writeKey(writer, key).string(value),
  read: reader => reader.string(),
  fits: value => typeof value === 'string',
  convert: String,
  blank: () => '',
});

/** One nested record. */
export function record<T>(number: number, kind: Kind<T>): Field<T> {
  return {
    number,
    wire: kind.wire,
    shape: 'record',
    kind,
    write: (writer, key, value) => kind.write(writer, key, value),
    read: reader => kind.read(reader),
    fault: value => kind.fault(value, ''),
    convert: (value, path) => kind.convert(value, path),
    render: (value, options) => kind.render(value, options),
    blank: () => kind.blank(),
  };
}

/** A list of scalars or records: `list(4, uint32)`, `list(1, Equip)`. */
export function list<T>(number: number, kind: Kind<T>): Field<T[]> {
  const { run } = kind;
  const wire = run ? 2 : kind.wire;
  const key = (number << 3) | wire;
  return {
    number,
    wire,
    shape: 'list',
    kind,
    other: otherForm(kind),
    write(writer, _key, values) {
      if (run) {
        if (values.length > 0) run.write(writeKey(writer, key), values);
        return;
      }
      for (const value of values) kind.write(writer, key, value);
    },
    read(reader, before = []) {
      if (run) return before.length > 0 ? before.concat(run.read(reader)) : run.read(reader);
      do before.push(kind.read(reader));
      while (nextIs(reader, key));
      return before;
    },
    fault(values) {
      if (!Array.isArray(values)) return ': array expected';
      for (const value of values) {
        const fault = kind.fault(value, '[]');
        if (fault) return fault;
      }
      return null;
    },
    convert(values, path) {
      if (!Array.isArray(values)) throw new TypeError(`${path}: array expected`);
      return values.map(value => kind.convert(value, path));
    },
    render: (values, options) => values.map(value => kind.render(value, options)),
    blank: () => [],
  };
}

function otherForm<T>(kind: Kind<T>): Field<T[]>['other'] {
  if (kind.run) return { wire: kind.wire, read: (reader, before = []) => before.concat(kind.read(reader)) };
  if (kind.wire === 2) return undefined;
  return {
    wire: 2,
    read(reader, before = []) {
      const outer = enterBlock(reader);
      while (reader.pos < reader.len) before.push(kind.read(reader));
      reader.len = outer;
      return before;
    },
  };
}

const WHOLE_NUMBER_KEY = /^(?:-?(?:0|[1-9]\d*))$/;

/** A map keyed by whole numbers, of whole numbers unless another kind is named. */
export function map(number: number): Field<Record<number, number>>;
export function map<T>(number: number, kind: Kind<T>): Field<Record<number, T>>;
export function map<T>(number: number, kind = uint32 as unknown as Kind<T>): Field<Record<number, T>> {
  const key = (number << 3) | 2;
  const valueKey = 16 | kind.wire;
  return {
    number,
    wire: 2,
    shape: 'map',
    kind,
    write(writer, _key, entries) {
      for (const name of Object.keys(entries)) {
        const start = openBlock(writer, key);
        writeUint32(writer, 8, Number(name));
        kind.write(writer, valueKey, entries[name as unknown as number] as T);
        closeBlock(writer, start);
      }
    },
    read(reader, before = {}) {
      do {
        const outer = enterBlock(reader);
        let name = 0;
        let value: T | undefined;
        while (reader.pos < reader.len) {
          const part = readUint32(reader);
          if (part === 8) name = readUint32(reader);
          else if (part === valueKey) value = kind.read(reader);
          else reader.skipType(part & 7, 0, part >>> 3);
        }
        reader.len = outer;
        before[name] = value ?? kind.blank();
      } while (nextIs(reader, key));
      return before;
    },
    fault(entries) {
      if (typeof entries !== 'object' || entries === null) return ': object expected';
      for (const [key, value] of Object.entries(entries)) {
        if (!WHOLE_NUMBER_KEY.test(key)) return ': integer key{k:uint32} expected';
        const fault = kind.fault(value, '{k:uint32}');
        if (fault) return fault;
      }
      return null;
    },
    convert(entries, path) {
      if (typeof entries !== 'object' || entries === null) throw new TypeError(`${path}: object expected`);
      return mapValues(entries as Record<number, unknown>, value => kind.convert(value, path));
    },
    render: (entries, options) => mapValues(entries, value => kind.render(value, options)),
    blank: () => ({}),
  };
}

function mapValues<A, B>(entries: Record<number, A>, change: (value: A) => B): Record<number, B> {
  return Object.fromEntries(Object.entries(entries).map(([key, value]) => [key, change(value)]));
}

function single<T>(number: number, kind: Kind<T>): Field<T> {
  return {
    number,
    wire: kind.wire,
    shape: 'scalar',
    kind,
    write: kind.write,
    read: kind.read,
    fault: value => kind.fault(value, ''),
    convert: kind.convert,
    render: kind.render,
    blank: kind.blank,
  };
}

interface ScalarRules<T> extends Omit<Kind<T>, 'fault' | 'render'> {
  fits(value: unknown): boolean;
  render?: Kind<T>['render'];
}

function scalar<T>(expected: string, { fits, ...rules }: ScalarRules<T>): Scalar<T> {
  const kind: Kind<T> = {
    render: value => value,
    ...rules,
    fault: (value, shape) => (fits(value) ? null : `: ${expected}${shape} expected`),
  };
  return Object.assign((number: number) => single(number, kind), kind);
}
