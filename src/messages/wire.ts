import type { Reader, Writer } from 'protobufjs/minimal.js';

/**
 * Shortcuts past the method calls of the protobuf reader and writer. Nearly every varint of the game is
 * one to three bytes long; whatever is longer, or near the end of a buffer, is left to them.
 */

export function readUint32(reader: Reader): number {
  const short = readShort(reader);
  return short < 0 ? reader.uint32() : short;
}

/** A signed 64-bit varint as a number, exact to 2^53. */
export function readInteger(reader: Reader): number {
  const short = readShort(reader);
  if (short >= 0) return short;
  const long = reader.int64() as number | { low: number; high: number };
  return typeof long === 'number' ? long : long.high * 2 ** 32 + (long.low >>> 0);
}

/** A varint of up to three bytes; -1, with nothing read, when it is longer or near the end. */
function readShort(reader: Reader): number {
  const { buf, pos } = reader;
  const first = buf[pos] as number;
  if (first < 128 && pos < reader.len) {
    reader.pos = pos + 1;
    return first;
  }
  if (pos + 3 > reader.len) return -1;
  const second = buf[pos + 1] as number;
  if (second < 128) {
    reader.pos = pos + 2;
    return (first & 127) | (second << 7);
  }
  const third = buf[pos + 2] as number;
  if (third > 127) return -1;
  reader.pos = pos + 3;
  return (first & 127) | ((second & 127) << 7) | (third << 14);
}

/**
 * Steps into a length-delimited block: until the caller puts back the returned limit, nothing can be read
 * past the end of the block.
 */
export function enterBlock(reader: Reader): number {
  const outer = reader.len;
  const length = readUint32(reader);
  const end = reader.pos + length;
  if (end > outer) throw new RangeError(`block of ${length} bytes passes the end`);
  reader.len = end;
  return outer;
}

/** Steps over the next field key when it is this one-byte key: pieces of a list or map come in a row. */
export function nextIs(reader: Reader, key: number): boolean {
  const same = reader.pos < reader.len && key < 128 && reader.buf[reader.pos] === key;
  if (same) reader.pos++;
  return same;
}

/** Writes a field key and its value, both as unsigned 32-bit varints. */
export function writeUint32(writer: Writer, key: number, value: number): void {
  const { buf, pos } = writer;
  if (pos + 10 > buf.length) {
    writer.uint32(key).uint32(value);
    return;
  }
  writer.pos = putVarint(buf, putVarint(buf, pos, key), value >>> 0);
}

export function writeKey(writer: Writer, key: number): Writer {
  const { buf, pos } = writer;
  if (pos + 5 > buf.length) return writer.uint32(key);
  writer.pos = putVarint(buf, pos, key);
  return writer;
}

/** Writes a key and leaves a byte for the length of what follows; `closeBlock` takes the returned place. */
export function openBlock(writer: Writer, key: number): number {
  writeUint32(writer, key, 0);
  return writer.pos;
}

export function closeBlock(writer: Writer, start: number): void {
  const length = writer.pos - start;
  if (length < 128) {
    writer.buf[start - 1] = length;
    return;
  }
  const content = new Uint8Array(writer.buf.subarray(start, writer.pos));
  writer.pos = start - 1;
  writer.bytes(content);
}

function putVarint(buf: Uint8Array, pos: number, value: number): number {
  let rest = value;
  let end = pos;
  while (rest > 127) {
    buf[end++] = (rest & 127) | 128;
    rest >>>= 7;
  }
  buf[end] = rest;
  return end + 1;
}
