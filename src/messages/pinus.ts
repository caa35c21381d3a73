/**
 * Framing of the game server's protocol: packages in WebSocket frames, messages in data packages. Bytes
 * from outside may be cut or garbled; the decoders then answer null, and never read past the frame.
 */

const NO_BYTES = new Uint8Array();

/** Text as UTF-8 of single 16-bit units: the server does not pair surrogates. */
export const Protocol = {
  // Units below 0x80 take one byte, those below 0x800 two, the rest three: é is 0xe9, so c3 (0xc0
  // | 3) and a9 (0x80 | 0x29).
  strencode(text: string): Uint8Array {
    const bytes: number[] = [];
    for (let i = 0; i < text.length; i++) {
      const unit = text.charCodeAt(i);
      if (unit < 0x80) bytes.push(unit);
      else if (unit < 0x800) bytes.push(0xc0 | (unit >> 6), 0x80 | (unit & 0x3f));
      else bytes.push(0xe0 | (unit >> 12), 0x80 | ((unit >> 6) & 0x3f), 0x80 | (unit & 0x3f));
    }
    return Uint8Array.from(bytes);
  },

  strdecode(bytes: Uint8Array): string {
    let text = '';
    let at = 0;
    // Bytes past the end count as 0, so cut text ends in an odd character instead of an exception.
    // The calls must stay in the order of the bytes, as each moves on by one.
    const next = (mask: number) => (bytes[at++] ?? 0) & mask;
    while (at < bytes.length) {
      const lead = next(0xff);
      if (lead < 0x80) text += String.fromCharCode(lead);
      else if (lead < 0xe0) text += String.fromCharCode(((lead & 0x3f) << 6) | next(0x3f));
      else text += String.fromCharCode(((lead & 0x0f) << 12) | (next(0x3f) << 6) | next(0x3f));
    }
    return text;
  },
};

export interface PinusPackage {
  readonly type: number;
  readonly body: Uint8Array | null;
}

const PACKAGE_HEAD = 4;

export const Package = {
  TYPE_HANDSHAKE: 1,
  TYPE_HANDSHAKE_ACK: 2,
  TYPE_HEARTBEAT: 3,
  TYPE_DATA: 4,
  TYPE_KICK: 5,

  encode(type: number, body: Uint8Array = NO_BYTES): Uint8Array {
    const { length } = body;
    const bytes = new Uint8Array(PACKAGE_HEAD + length);
    // Storing keeps the low eight bits of each number, so no masks are needed: 70,000 >> 8 is 273,
    // stored as 0x11.
    bytes.set([type, length >> 16, length >> 8, length]);
    bytes.set(body, PACKAGE_HEAD);
    return bytes;
  },

  /** A frame holds one package; what follows it is ignored. */
  decode(frame: Uint8Array): PinusPackage | null {
    // Missing head bytes count as 0, and the end is then still at least 4, so the length check
    // refuses a frame with less than a whole head.
    const [type = 0, high = 0, middle = 0, low = 0] = frame;
    const end = PACKAGE_HEAD + ((high << 16) | (middle << 8) | low);
    if (frame.length < end) return null;
    return { type, body: end === PACKAGE_HEAD ? null : copy(frame, PACKAGE_HEAD, end) };
  },
} as const;

export interface PinusMessage {
  /** 0 for types without an id. */
  readonly id: number;
  readonly type: number;
  readonly compressRoute: 0 | 1;
  /** A route code when compressed; responses have none. */
  readonly route: string | number | undefined;
  readonly body: Uint8Array;
  readonly compressGzip: 0 | 1;
}

/**
 * The flag byte: bit 0 for a route code, bits 1 to 3 for the type, bit 4 for gzip.
 */
const COMPRESSED_ROUTE = 1;
const GZIP = 16;
/** 31 bits in groups of seven. */
const MAX_ID_BYTES = 5;

export const Message = {
  TYPE_REQUEST: 0,
  TYPE_NOTIFY: 1,
  TYPE_RESPONSE: 2,
  TYPE_PUSH: 3,

  encode(
    id: number,
    type: number,
    compressRoute: boolean,
    route: string | number | undefined,
    body: Uint8Array = NO_BYTES,
    compressGzip = false,
  ): Uint8Array {
    // Skipped for a type without a route, so an unknown type gets to its own error below and a
    // response may be given any route.
    const routeBytes = hasRoute(type) ? encodeRoute(route, compressRoute) : [];
    if (!isType(type)) throw new Error(`unkonw message type: ${type}`);
    const flag = (type << 1) | (compressRoute ? COMPRESSED_ROUTE : 0) | (compressGzip ? GZIP : 0);
    const head = [flag, ...(hasId(type) ? encodeId(id) : []), ...routeBytes];
    const bytes = new Uint8Array(head.length + body.length);
    bytes.set(head);
    bytes.set(body, head.length);
    return bytes;
  },

  decode(bytes: Uint8Array): PinusMessage | null {
    const flag = bytes[0] ?? 0;
    const type = (flag >> 1) & 7;
    const compressRoute = flag & COMPRESSED_ROUTE ? 1 : 0;
    let at = 1;
    let id = 0;
    let route: string | number | undefined;
    if (hasId(type)) {
      const start = at;
      while ((bytes[at] ?? 0) >= 128 && at - start < MAX_ID_BYTES) at++;
      // The lowest group comes first, so this folds from the last byte back: ac 02 gives 2 * 128 +
      // 44 = 300. It multiplies because five groups make up to 35 bits, too many for a shift.
      for (let i = at; i >= start; i--) id = id * 128 + ((bytes[i] ?? 0) & 127);
      // Steps over the byte that ended the id; a fifth byte with its high bit still set makes the
      // count 6.
      if (++at - start > MAX_ID_BYTES) return null;
    }
    if (hasRoute(type) && compressRoute) {
      route = ((bytes[at] ?? 0) << 8) | (bytes[at + 1] ?? 0);
      at += 2;
    } else if (hasRoute(type)) {
      const end = at + 1 + (bytes[at] ?? 0);
      route = Protocol.strdecode(bytes.subarray(at + 1, end));
      at = end;
    }
    // Catches cut input: the steps above take missing bytes as 0 but still move the position on.
    // Ending exactly at the length is fine and gives an empty body, not null.
    if (!isType(type) || at > bytes.length) return null;
    return {
      id,
      type,
      compressRoute,
      route,
      body: copy(bytes, at, bytes.length),
      compressGzip: flag & GZIP ? 1 : 0,
    };
  },
} as const;

/** Not slice(): on Node's buffers that is a view, and frames are reused. */
function copy(bytes: Uint8Array, start: number, end: number): Uint8Array {
  return new Uint8Array(bytes.subarray(start, end));
}

function isType(type: number): boolean {
  return hasId(type) || hasRoute(type);
}

function hasId(type: number): boolean {
  return type === Message.TYPE_REQUEST || type === Message.TYPE_RESPONSE;
}

function hasRoute(type: number): boolean {
  return type === Message.TYPE_REQUEST || type === Message.TYPE_NOTIFY || type === Message.TYPE_PUSH;
}

/**
 * Seven bits a byte, lowest first, with 128 added to all but the last: 300 gives ac 02. Dividing,
 * unlike a signed shift, keeps ids from 2 ** 31 up positive.
 */
function encodeId(id: number): number[] {
  return id < 128 ? [id] : [(id & 127) | 128, ...encodeId(Math.floor(id / 128))];
}

function encodeRoute(route: string | number | undefined, compress: boolean): number[] {
  if (compress) {
    if (typeof route !== 'number') throw new Error('error flag for number route!');
    if (route > 0xffff) throw new Error('route number is overflow');
    return [route >> 8, route & 0xff];
  }
  const text = Protocol.strencode(route === undefined ? '' : String(route));
  // Counted in bytes, not characters, to fit the one length byte: 86 characters of three bytes are
  // 258 and too many.
  if (text.length > 255) throw new Error('route maxlength is overflow');
  return [text.length, ...text];
}
