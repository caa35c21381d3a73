import { util } from 'protobufjs/minimal.js';
import type { Decoded, MessageType } from './message-type';
import { clientProtos, normalizeRoute, type Protos, serverProtos } from './protos';

type TextEncoding = 'base64' | 'hex';

type Body = Record<string, unknown>;

/** Finds the message of a route or push and turns records into bytes and back. */
export class ProtobufClient {
  readonly clientProtoRoot = clientProtos;
  readonly serverProtoRoot = serverProtos;
  clientProtos: Protos | undefined;
  serverProtos: Protos | undefined;

  constructor(readonly version: number) {}

  /** Only kept: encoding goes by `clientProtoRoot`. */
  setEncoderProtos(protos: Protos): void {
    this.clientProtos = protos;
  }

  /** Only kept: decoding goes by `serverProtoRoot`. */
  setDecoderProtos(protos: Protos): void {
    this.serverProtos = protos;
  }

  normalizeRoute(route: string): string {
    return normalizeRoute(route);
  }

  /** Throws what is wrong with the route or the body: nothing unfit is ever sent. */
  encode(route: string, body: object): Uint8Array {
    const name = normalizeRoute(route);
    const message = this.check('client', name);
    if (!message) throw new Error(noSuchRoute(name));
    const fault = message.verify(body);
    if (fault) throw new Error(fault);
    return message.toBytes(body);
  }

  /** Takes a reply's route or a push's name. Bad bytes are an answer, not an exception. */
  decode(route: string, bytes: Uint8Array): Decoded<Body> {
    const name = normalizeRoute(route);
    return this.check('server', name)?.decode(bytes) ?? { error: noSuchRoute(name) };
  }

  check(kind: string, name: string): MessageType | undefined {
    const protos = { server: this.serverProtoRoot, client: this.clientProtoRoot }[kind];
    if (!protos) {
      throw new Error(`decodeIO meet with error type of protos, type: ${kind}, route: ${name}`);
    }
    return Object.hasOwn(protos, name) ? protos[name] : undefined;
  }

  encodeStr(route: string, body: object, encoding: TextEncoding = 'base64'): string {
    const bytes = this.encode(route, body);
    if (encoding === 'base64') return util.base64.encode(bytes, 0, bytes.length);
    return Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('');
  }

  decodeStr(route: string, text: string, encoding: TextEncoding = 'base64'): Decoded<Body> {
    if (encoding === 'hex') {
      return this.decode(
        route,
        Uint8Array.from(text.match(/../g) ?? [], pair => Number.parseInt(pair, 16)),
      );
    }
    if (!util.base64.test(text)) return { error: 'not a base64 text' };
    const bytes = new Uint8Array(util.base64.length(text));
    util.base64.decode(text, bytes, 0);
    return this.decode(route, bytes);
  }

  encode2Bytes(route: string, body: object): Uint8Array | undefined {
    const bytes = this.encode(route, body);
    if (bytes.length > 0) return new Uint8Array(bytes);
    console.warn('encode msg failed! key : %j, msg : %j', route, body);
    return undefined;
  }
}

function noSuchRoute(name: string): string {
  return `not such route ${name}`;
}
