/*
 * Holds `md5` to fixed digests and then to Node's own hash, the reference for text beyond ASCII
 * and for each length from 0 to 129.
 */
import { createHash } from 'node:crypto';
import { describe, expect, it } from 'vitest';
import { md5 } from './md5';

describe('md5', () => {
  it.each([
    ['', 'd41d8cd98f00b204e9800998ecf8427e'],
    ['a', '0cc175b9c0f1b6a831c399e269772661'],
    ['abc', '900150983cd24fb0d6963f7d28e17f72'],
    ['message digest', 'f96b697d7cb7938d525a2f31aaf161d0'],
    ['abcdefghijklmnopqrstuvwxyz', 'c3fcd3d76192e4007dfb496cca67e13b'],
    ['ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789', 'd174ab98d277d9f5a5611c2c9f419d9f'],
    ['1234567890'.repeat(8), '57edf4a22be3c955ac49da2e2107b67a'],
  ])('agrees with RFC 1321 on %j', (text, digest) => {
    expect(md5(text)).toBe(digest);
  });

  const node = (text: string) => createHash('md5').update(text, 'utf8').digest('hex');

  it.each(['é', '公会名字', '🐉 dragon', 'cut emoji \ud83d', '\udc09 tail first'])(
    'digests the UTF-8 bytes of %j',
    text => {
      expect(md5(text)).toBe(node(text));
    },
  );

  // The mark byte and the length field need 9 bytes, so 55 bytes still fit one block and 56 take a
  // second. The same edge returns at 119 and 120, which 130 lengths also cover.
  it('pads every length around the end of a block', () => {
    const wrong = Array.from({ length: 130 }, (_, n) => 'x'.repeat(n)).filter(
      text => md5(text) !== node(text),
    );
    expect(wrong).toEqual([]);
  });
});
