import { Reader, Writer } from 'protobufjs/minimal.js';
import type { Field, Fields, Kind, RenderOptions, Values } from './fields';
import { closeBlock, enterBlock, openBlock, readUint32 } from './wire';

/** Bytes from outside may be cut or garbled: what they hold, or why they can't be read. */
export type Decoded<T> = { readonly value: T } | { readonly error: string };

interface Entry extends Field<unknown> {
  readonly name: string;
  readonly key: number;
  readonly gathers: boolean;
}

interface Plan {
  /** In the order of the table, which is that of the field numbers. */
  readonly entries: Entry[];
  readonly byNumber: (Entry | undefined)[];
  /** Of instances: the class defaults and `toJSON`. */
  readonly prototype: object;
}

/** Shared, so that big messages don't grow a buffer anew each time. */
const scratch = Writer.create();

type Loose = Record<string, unknown>;

/** The record of a message type. */
export type RecordOf<M extends MessageType> = Values<M['fields']>;

/** A record in which nothing is absent. */
export type Complete<F extends Fields> = { -readonly [K in keyof F]-?: NonNullable<F[K]['type']> };

/**
 * One message of the protocol: it checks, writes and reads plain records. A field is present when the
 * record itself holds a value for it that isn't null; a present 0 is written, an absent field is not.
 */
export class MessageType<F extends Fields = Fields> implements Kind<Values<F>> {
  readonly wire = 2;
  private plan: Plan | undefined;

  constructor(
    readonly name: string,
    readonly fields: F,
  ) {}

  /** Null when the record may be encoded, else the text of its first fault. */
  verify(record: unknown): string | null {
    if (!isRecord(record)) return 'object expected';
    const own = ownValues(record);
    for (const entry of this.prepared().entries) {
      const value = own[entry.name];
      const fault = value == null ? null : entry.fault(value);
      if (fault) return entry.name + fault;
    }
    return null;
  }

  /** Appends the record to the writer; the record must have passed `verify`. */
  encode(record: Values<F>, writer: Writer = Writer.create()): Writer {
    const own = ownValues(record as Loose);
    const { entries } = this.prepared();
    const start = writer.pos;
    let next = 0;
    // Walks the record and the table side by side: asking the record for each field it lacks costs more.
    for (const name in own) {
      const value = own[name];
      if (value == null) continue;
      let entry = entries[next++];
      while (entry !== undefined && entry.name !== name) entry = entries[next++];
      if (entry === undefined) {
        writer.pos = start;
        return this.encodeInOrder(own, writer);
      }
      entry.write(writer, entry.key, value);
    }
    return writer;
  }

  toBytes(record: Values<F>): Uint8Array {
    scratch.pos = 0;
    return this.encode(record, scratch).finish();
  }

  /** The record holds what the bytes hold and nothing more: no defaults. */
  decode(bytes: Uint8Array): Decoded<Values<F>> {
    try {
      return { value: this.readFields(Reader.create(bytes)) };
    } catch (error) {
      return { error: `${this.name}: ${error instanceof Error ? error.message : error}` };
    }
  }

  /** A new instance with the record's values as they are; lists and maps it lacks are empty. */
  create(record: object = {}): Values<F> {
    const { entries, prototype } = this.prepared();
    const instance: Loose = Object.create(prototype);
    for (const entry of entries) if (entry.gathers) instance[entry.name] = entry.blank();
    for (const [name, value] of Object.entries(record)) {
      if (value != null && name !== '__proto__') instance[name] = value;
    }
    return instance as Values<F>;
  }

  /** An instance with every value converted to its field's kind. */
  fromObject(record: object): Values<F> {
    if (!isRecord(record)) throw new TypeError(`.${this.name}: object expected`);
    const { entries, prototype } = this.prepared();
    if (Object.getPrototypeOf(record) === prototype) return record as Values<F>;
    const instance = this.create() as Loose;
    for (const { name, gathers, convert } of entries) {
      const value = record[name];
      if (gathers ? value : value != null) instance[name] = convert(value, `.${this.name}.${name}`);
    }
    return instance as Values<F>;
  }

  /** A plain record; what is absent or empty is left out unless the options ask for it. */
  toObject(instance: Values<F>, options: RenderOptions = {}): Loose {
    const { defaults = false, arrays = defaults, objects = defaults } = options;
    const fill = { scalar: defaults, record: defaults, list: arrays, map: objects };
    const own = ownValues(instance as Loose);
    const plain: Loose = {};
    for (const entry of this.prepared().entries) {
      const value = own[entry.name];
      if (value != null && !(entry.gathers && Object.keys(value).length === 0)) {
        plain[entry.name] = entry.render(value, options);
      } else if (fill[entry.shape]) {
        plain[entry.name] = entry.shape === 'record' ? null : entry.render(entry.blank(), options);
      }
    }
    return plain;
  }

  /** The record with 0, empty text, list, map or record for whatever it lacks, as readers take it. */
  complete(record: Values<F> = {}): Complete<F> {
    const whole: Loose = {};
    for (const { name, blank } of this.prepared().entries) whole[name] = (record as Loose)[name] ?? blank();
    return whole as Complete<F>;
  }

  write(writer: Writer, key: number, value: Values<F>): void {
    const start = openBlock(writer, key);
    this.encode(value, writer);
    closeBlock(writer, start);
  }

  read(reader: Reader): Values<F> {
    const outer = enterBlock(reader);
    const value = this.readFields(reader);
    reader.len = outer;
    return value;
  }

  fault(value: unknown): string | null {
    const fault = this.verify(value);
    return fault && `.${fault}`;
  }

  convert(value: unknown, path: string): Values<F> {
    if (!isRecord(value)) throw new TypeError(`${path}: object expected`);
    return this.fromObject(value);
  }

  render(value: Values<F>, options: RenderOptions): Loose {
    return this.toObject(value, options);
  }

  blank(): Values<F> {
    return {};
  }

  /** For records whose names come in another order, or are not all fields of the message. */
  private encodeInOrder(own: Loose, writer: Writer): Writer {
    for (const { name, key, write } of this.prepared().entries) {
      const value = own[name];
      if (value != null) write(writer, key, value);
    }
    return writer;
  }

  private readFields(reader: Reader): Values<F> {
    const { byNumber } = this.prepared();
    const record: Loose = {};
    while (reader.pos < reader.len) {
      const key = readUint32(reader);
      const entry = byNumber[key >>> 3];
      if (entry === undefined || entry.key !== key) readUnusual(reader, key, entry, record);
      else if (entry.gathers) record[entry.name] = entry.read(reader, record[entry.name]);
      else record[entry.name] = entry.read(reader);
    }
    return record as Values<F>;
  }

  /** Built on first use: the game knows some 1,400 messages and a session needs a fraction of them. */
  private prepared(): Plan {
    this.plan ??= planOf(this);
    return this.plan;
  }
}

/** A list in its other form; whatever else the message doesn't expect is passed over. */
function readUnusual(reader: Reader, key: number, entry: Entry | undefined, record: Loose): void {
  const { other } = entry ?? {};
  if (entry && other?.wire === (key & 7)) record[entry.name] = other.read(reader, record[entry.name]);
  else reader.skipType(key & 7, 0, key >>> 3);
}

function planOf(type: MessageType): Plan {
  const entries = Object.entries(type.fields).map(
    ([name, field]): Entry => ({
      ...field,
      name,
      key: (field.number << 3) | field.wire,
      gathers: field.shape === 'list' || field.shape === 'map',
    }),
  );
  const byNumber: Plan['byNumber'] = [];
  const prototype: Loose = {
    toJSON(this: Loose) {
      return type.toObject(this, { longs: String });
    },
  };
  for (const entry of entries) {
    byNumber[entry.number] = entry;
    prototype[entry.name] = entry.shape === 'record' ? null : Object.freeze(entry.blank());
  }
  return { entries, byNumber, prototype };
}

function isRecord(value: unknown): value is Loose {
  return typeof value === 'object' && value !== null;
}

/** Values that an instance only has through its class don't count; plain records have none of those. */
function ownValues(record: Loose): Loose {
  return Object.getPrototypeOf(record) === Object.prototype ? record : { ...record };
}
