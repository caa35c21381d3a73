import { Message, type PinusMessage } from '#messages/pinus';
import { ProtobufClient } from '#messages/protobuf-client';
import { getProtosVersion } from '#messages/protos';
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
    const stamped = { ...body, _time: Math.floor(localTime()) % STAMP_RANGE };
    const bytes = this.protobuf.encode(route, { ...stamped, _sign: genSignParams(token, stamped) });
    const type = id === 0 ? Message.TYPE_NOTIFY : Message.TYPE_REQUEST;
    const code = this.dict.get(route);
    return Message.encode(id, type, code !== undefined, code ?? route, bytes);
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
