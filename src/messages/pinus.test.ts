/*
 * Pins the wire format to hand-written hex: text, then packages with a head of type and length,
 * then messages with flag, id and route. Most rows run in both directions against the same bytes,
 * so two matching mistakes can't hide each other. Cut or unknown input must give null from the
 * decoders, while the encoder throws.
 */
import { describe, expect, it } from 'vitest';
import { Message, Package, Protocol } from './pinus';

/**
 * Spaces go first, because Buffer.from stops at the first character that is no hex digit.
 */
const bytes = (text: string) => Uint8Array.from(Buffer.from(text.replaceAll(' ', ''), 'hex'));
const hex = (data: Uint8Array) => Buffer.from(data).toString('hex');

describe('text', () => {
  // The last row is a surrogate pair: each half becomes three bytes of its own, six in all.
  it.each([
    ['a', '61'],
    ['é', 'c3a9'],
    ['中', 'e4b8ad'],
    ['\ud83d\ude00', 'eda0bdedb880'],
  ])('%s is %s', (text, code) => {
    expect(hex(Protocol.strencode(text))).toBe(code);
    expect(Protocol.strdecode(bytes(code))).toBe(text);
  });
});

describe('packages', () => {
  it('carry a type, a length and a body', () => {
    expect(hex(Package.encode(Package.TYPE_HEARTBEAT))).toBe('03000000');
    expect(Package.decode(bytes('03 00 00 00'))).toEqual({ type: 3, body: null });
    // Both need more than the lowest length byte: 70,000 is 0x011170, hence 01 11 70 after the
    // type.
    for (const [length, head] of [
      [256, '04000100'],
      [70_000, '04011170'],
    ] as const) {
      const frame = Package.encode(Package.TYPE_DATA, new Uint8Array(length).fill(7));
      expect(hex(frame.subarray(0, 4))).toBe(head);
      expect(Package.decode(frame)?.body).toHaveLength(length);
    }
  });

  it('end where they say: a second one is ignored, a cut one is none', () => {
    expect(Package.decode(bytes('05 00 00 01 41 03 00 00 00'))).toEqual({ type: 5, body: bytes('41') });
    const frame = Buffer.from('0400000141', 'hex');
    const body = Package.decode(frame)?.body;
    // Were the body a view of the frame, it would read 00 from here on.
    frame.fill(0);
    expect(body).toEqual(bytes('41'));
    for (const cut of ['', '04', '04 00 00', '04 00 00 02 41']) expect(Package.decode(bytes(cut))).toBeNull();
  });
});

describe('messages', () => {
  const body = bytes('08 01');

  // Ids go lowest seven bits first: ac 02 is 44 + 2 * 128 = 300, and 16,384 needs a third byte.
  it.each([
    ['00 05 05 61 2e 62 2e 63 08 01', 5, Message.TYPE_REQUEST, 'a.b.c'],
    ['01 05 01 02 08 01', 5, Message.TYPE_REQUEST, 0x0102],
    ['00 80 80 01 00 08 01', 16_384, Message.TYPE_REQUEST, ''],
    ['02 01 61 08 01', 0, Message.TYPE_NOTIFY, 'a'],
    ['04 ac 02 08 01', 300, Message.TYPE_RESPONSE, undefined],
    ['04 ff ff ff ff 07 08 01', 2 ** 31 - 1, Message.TYPE_RESPONSE, undefined],
    ['07 ff ff 08 01', 0, Message.TYPE_PUSH, 65_535],
  ])('%s', (code, id, type, route) => {
    const compressed = typeof route === 'number';
    expect(hex(Message.encode(id, type, compressed, route, body))).toBe(code.replaceAll(' ', ''));
    expect(Message.decode(bytes(code))).toEqual({
      id,
      type,
      route,
      body,
      compressRoute: compressed ? 1 : 0,
      compressGzip: 0,
    });
  });

  it('mark a compressed body and leave out what a type does not carry', () => {
    // 0x17 is 3 << 1 for the push, 1 for the route code and 16 for gzip; the id 9 is dropped.
    expect(hex(Message.encode(9, Message.TYPE_PUSH, true, 1, undefined, true))).toBe('170001');
    expect(Message.decode(bytes('17 00 01'))).toMatchObject({ compressGzip: 1, route: 1 });
    expect(hex(Message.encode(9, Message.TYPE_RESPONSE, false, 'a.b.c'))).toBe('0409');
  });

  it.each([
    [0, true, 'a.b.c', 'error flag for number route!'],
    [0, false, 'x'.repeat(256), 'route maxlength is overflow'],
    [7, false, 'a', 'unkonw message type: 7'],
    [3, true, 65_536, 'route number is overflow'],
  ])('refuse type %i, compressed %s, route %s', (type, compress, route, text) => {
    expect(() => Message.encode(1, type, compress, route)).toThrow(new Error(text));
    // The longest route that fits: flag, id and length byte add three to its 255.
    expect(Message.encode(1, 0, false, 'x'.repeat(255))).toHaveLength(258);
  });

  it('that are cut or of no known type are none', () => {
    for (const cut of ['', '00', '00 85', '00 05', '00 05 05 61', '01 05 01', '0a', '04 ff ff ff ff ff 01']) {
      expect(Message.decode(bytes(cut))).toBeNull();
    }
  });
});
