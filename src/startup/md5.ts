/**
 * Computes MD5 without a host's crypto or text encoder. The text becomes UTF-8 in a zeroed buffer,
 * is padded to whole blocks, and each block is mixed into four 32-bit words. That state is one
 * array which `mix` changes in place, so the blocks must pass through in order.
 */
const SHIFTS = [7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21];
/**
 * Values from 2 ** 31 up do not fit a signed number; the array wraps them and keeps their 32 bits,
 * which is all that the sums need.
 */
const SINES = Int32Array.from({ length: 64 }, (_, i) => Math.floor(Math.abs(Math.sin(i + 1)) * 2 ** 32));
const BLOCK = 64;
const LENGTH_FIELD = 8;

/** The MD5 digest (RFC 1321) of the text's UTF-8 bytes, in lower-case hexadecimal digits. */
export function md5(text: string): string {
  const state = new Int32Array([0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476]);
  const data = padded(text);
  const words = new Int32Array(BLOCK / 4);
  for (let offset = 0; offset < data.byteLength; offset += BLOCK) {
    for (let i = 0; i < words.length; i++) words[i] = data.getInt32(offset + i * 4, true);
    mix(state, words);
  }
  return Array.from(new Uint8Array(state.buffer), byte => byte.toString(16).padStart(2, '0')).join('');
}

function mix(state: Int32Array, words: Int32Array): void {
  let a = state[0]!;
  let b = state[1]!;
  let c = state[2]!;
  let d = state[3]!;
  for (let i = 0; i < 64; i++) {
    const round = i >> 4;
    let f: number;
    let word: number;
    if (round === 0) {
      f = (b & c) | (~b & d);
      word = i;
    } else if (round === 1) {
      f = (d & b) | (~d & c);
      word = 5 * i + 1;
    } else if (round === 2) {
      f = b ^ c ^ d;
      word = 3 * i + 5;
    } else {
      f = c ^ (b | ~d);
      word = 7 * i;
    }
    // The step i = 18 is in round 1: it takes word 5 * 18 + 1 = 91, & 15 = 11, and shift 14. `| 0`
    // brings the sum back to 32 bits.
    const sum = (a + f + SINES[i]! + words[word & 15]!) | 0;
    const shift = SHIFTS[round * 4 + (i & 3)]!;
    a = d;
    d = c;
    c = b;
    // `>>>` fills with zeros; `>>` would smear the sign bit over the rotated bits.
    b = (b + ((sum << shift) | (sum >>> (32 - shift)))) | 0;
  }
  state[0]! += a;
  state[1]! += b;
  state[2]! += c;
  state[3]! += d;
}

/** The bytes, a one bit, zeros up to the last eight bytes of a block, and there the length in bits. */
function padded(text: string): DataView {
  // A UTF-16 unit takes at most three bytes, as a pair takes four for two units. The extra block
  // leaves room for rounding up.
  const bytes = new Uint8Array(text.length * 3 + 1 + LENGTH_FIELD + BLOCK);
  const length = writeUtf8(text, bytes);
  bytes[length] = 0x80;
  const size = Math.ceil((length + 1 + LENGTH_FIELD) / BLOCK) * BLOCK;
  const view = new DataView(bytes.buffer, 0, size);
  view.setUint32(size - 8, length << 3, true);
  // The bits that `length << 3` pushes out of the low word.
  view.setUint32(size - 4, Math.floor(length / 2 ** 29), true);
  return view;
}

/** Mini-game hosts have no `TextEncoder`. Like it, this writes U+FFFD for half of a surrogate pair. */
function writeUtf8(text: string, bytes: Uint8Array): number {
  let end = 0;
  for (let i = 0; i < text.length; i++) {
    let code = text.codePointAt(i)!;
    if (code < 0x80) {
      bytes[end++] = code;
      continue;
    }
    if (code < 0x800) {
      bytes[end++] = 0xc0 | (code >> 6);
      bytes[end++] = 0x80 | (code & 0x3f);
      continue;
    }
    if (code > 0xffff) {
      bytes[end++] = 0xf0 | (code >> 18);
      bytes[end++] = 0x80 | ((code >> 12) & 0x3f);
      // The code point has used up both halves of the pair.
      i++;
    } else {
      if (code >= 0xd800 && code <= 0xdfff) code = 0xfffd;
      bytes[end++] = 0xe0 | (code >> 12);
    }
    bytes[end++] = 0x80 | ((code >> 6) & 0x3f);
    bytes[end++] = 0x80 | (code & 0x3f);
  }
  return end;
}
