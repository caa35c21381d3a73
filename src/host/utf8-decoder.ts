const REPLACEMENT = 0xfffd;
const BYTE_ORDER_MARK = '\ufeff';
/** Engines take only so many arguments at once. */
const PIECE = 4096;

/** The `TextDecoder` of places that lack one; knows UTF-8 alone. */
export class Utf8Decoder {
  readonly encoding = 'utf-8';

  constructor(
    _label = 'utf-8',
    readonly options: { fatal?: boolean; ignoreBOM?: boolean } = {},
  ) {}

  decode(source: ArrayBuffer | ArrayBufferView = new Uint8Array()): string {
    const bytes = ArrayBuffer.isView(source)
      ? new Uint8Array(source.buffer, source.byteOffset, source.byteLength)
      : new Uint8Array(source);
    let text = '';
    // Text grows by pieces: a character at a time takes many times as long.
    const piece = new Uint16Array(PIECE);
    let length = 0;
    let at = 0;
    while (at < bytes.length) {
      const lead = bytes[at++]!;
      if (length > PIECE - 2) {
        text += textOf(piece.subarray(0, length));
        length = 0;
      }
      let following = followersOf(lead);
      let code = following > 0 ? lead & (0x3f >> following) : lead;
      // Longer forms than needed, halves of pairs and what lies beyond the last character are no text.
      let lowest = lead === 0xe0 ? 0xa0 : lead === 0xf0 ? 0x90 : 0x80;
      let highest = lead === 0xed ? 0x9f : lead === 0xf4 ? 0x8f : 0xbf;
      for (; following > 0; following--) {
        const next = bytes[at] ?? 0;
        if (next < lowest || next > highest) break;
        at++;
        code = (code << 6) | (next & 0x3f);
        lowest = 0x80;
        highest = 0xbf;
      }
      if (following !== 0) {
        if (this.options.fatal) throw new TypeError('no UTF-8 text');
        code = REPLACEMENT;
      }
      if (code > 0xffff) {
        piece[length++] = 0xd7c0 + (code >> 10);
        code = 0xdc00 | (code & 0x3ff);
      }
      piece[length++] = code;
    }
    text += textOf(piece.subarray(0, length));
    return !this.options.ignoreBOM && text.startsWith(BYTE_ORDER_MARK) ? text.slice(1) : text;
  }
}

const textOf = (units: Uint16Array) => String.fromCharCode.apply(null, units as unknown as number[]);

/** How many bytes come after the first of a character; -1 for one that begins none. */
function followersOf(lead: number): number {
  if (lead < 0x80) return 0;
  if (lead >= 0xc2 && lead <= 0xdf) return 1;
  if (lead >= 0xe0 && lead <= 0xef) return 2;
  return lead >= 0xf0 && lead <= 0xf4 ? 3 : -1;
}
