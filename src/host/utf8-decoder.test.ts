/*
 * Holds the decoder against the platform's own `TextDecoder`, with sound and broken bytes under
 * several options, and then with one long text.
 */
import { expect, test } from 'vitest';
import { Utf8Decoder } from './utf8-decoder';

const texts = [
  ...['', 'a', '冒险者😀é\u0000', '\ufeff冒险'].map(text => [...new TextEncoder().encode(text)]),
  // Cut off, out of order, too long, halves of pairs, beyond the last character.
  [0xe5, 0x86],
  [0xe5, 0x61],
  [0x80, 0xbf, 0x61],
  [0xc0, 0xaf],
  [0xe0, 0x80, 0xaf],
  [0xed, 0xa0, 0x80],
  [0xf0, 0x9f, 0x98, 0x61],
  [0xf4, 0x90, 0x80, 0x80],
  [0xff, 0xfe],
];

test.each(texts)('reads as browsers do: %j', (...bytes) => {
  // The view starts one byte into its buffer, so a decoder that overlooked `byteOffset` would read
  // the 1 as well.
  const source = Uint8Array.from([1, ...bytes]).subarray(1);
  for (const options of [{}, { ignoreBOM: true }, { fatal: true }]) {
    const read = (decoder: { decode(source: Uint8Array): string }) => {
      try {
        return decoder.decode(source);
      } catch {
        // Whether both throw is compared, not what they throw.
        return 'refused';
      }
    };
    expect(read(new Utf8Decoder('utf-8', options))).toBe(read(new TextDecoder('utf-8', options)));
  }
});

test('reads long texts whole, whatever lies where their pieces meet', () => {
  // One unit, then pairs: the count reaches 4095, where another pair no longer fits into a piece
  // of 4096.
  const text = `a${'😀'.repeat(5000)}险`;
  expect(new Utf8Decoder().decode(new TextEncoder().encode(text)) === text).toBe(true);
});
