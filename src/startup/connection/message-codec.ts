import { Message, type PinusMessage } from '#messages/pinus';
import { ProtobufClient } from '#messages/protobuf-client';
import { getProtosVersion, normalizeRoute } from '#messages/protos';
import { genSignParams } from '../c-util';
import { CCWarn } from '../cc-log';
import { localTime } from '../clock';
import { inflate } from './inflate';

const STAMP_RANGE = 1_000_000;

/** Signed requests into bytes, and bytes of the server into records, by the route codes that it has told. */
export class MessageCodec {
  readonly protobuf = new ProtobufClient(getProtosVersion());
  /** Route to code, and back. */
  readonly dict = new Map<string, number>();
  readonly abbrs = new Map<number, string>();

  learn(dict: readonly (readonly [route: string, code: number])[]): void {
    this.dict.clear();
    this.abbrs.clear();
    for (const [route, code] of dict) {
      this.dict.set(route, code);
      this.abbrs.set(code, route);
    }
  }

  /** Id 0 makes a notify. Throws when the route has no message or the body doesn't fit it. */
  encode(id: number, route: string, body: object, token: string): Uint8Array {
    const sent = this.#asSent(route, { ...body, _time: Math.floor(localTime()) % STAMP_RANGE });
    const bytes = this.protobuf.encode(route, { ...sent, _sign: genSignParams(token, sent) });
    const type = id === 0 ? Message.TYPE_NOTIFY : Message.TYPE_REQUEST;
    const code = this.dict.get(route);
    return Message.encode(id, type, code !== undefined, code ?? route, bytes);
  }

  /**
   * The body as the server will read it, which checks the signature of that: the bytes hold neither what is empty nor
   * what the message doesn't know, and no negative numbers where it expects none.
   */
  #asSent(route: string, body: object): object {
    const bytes = this.protobuf.encode(route, body);
    const read = this.protobuf.check('client', normalizeRoute(route))!.decode(bytes);
    if ('error' in read) throw new Error(read.error);
    return read.value;
  }

  /** The name of a push. */
  nameOf({ route }: PinusMessage): string | undefined {
    return typeof route === 'number' ? this.abbrs.get(route) : route;
  }

  /** Nothing for a body that can't be read. */
  decode(route: string, { body, compressGzip }: PinusMessage): Record<string, unknown> | undefined {
    const bytes = compressGzip ? inflate(body) : body;
    const decoded = bytes ? this.protobuf.decode(route, bytes) : { error: 'no gzip data' };
    if ('value' in decoded) return decoded.value;
    CCWarn('unreadable message:', route, decoded.error);
    return undefined;
  }
}
