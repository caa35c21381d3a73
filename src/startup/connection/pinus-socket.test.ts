/*
 * Drives a PinusSocket over a pretend network whose far end is the test, from the handshake to
 * replies and broken frames. The helper connected swaps the connect of the browser's host for its
 * own, opens the connection and hands back the packages the client sent, along with functions that
 * deliver frames to it. Clock and timers stand still, so stamps and signatures can be stated
 * exactly and frames arrive only when a test delivers them. The table of handshakes checks
 * readHandshake alone, without a connection.
 */
import { gzipSync } from 'fflate';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { onEngineError } from '#engine/errors';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import type { SocketEvents } from '#host/host';
import { Message, Package, Protocol } from '#messages/pinus';
import { clientProtos, serverProtos } from '#messages/protos';
import { Random } from '#server/random';
import { genSignParams } from '../c-util';
import { useClock } from '../clock';
import { readHandshake } from './handshake';
import { PinusSocket } from './pinus-socket';
import { usePorts } from './ports';
import { useTimers } from './timers';

const ROUTE = 'connector.equipHandler.openBox';
const { TYPE_HANDSHAKE, TYPE_HANDSHAKE_ACK, TYPE_HEARTBEAT, TYPE_DATA, TYPE_KICK } = Package;

/** A connection whose other end is the test. */
function connected() {
  const sent: { type: number; body: Uint8Array | null }[] = [];
  // Filled in when the socket calls connect on the host, so socket.connect has to come before the
  // first use of events.
  let events!: SocketEvents;
  const host = browserHost();
  useHost({
    ...host,
    network: {
      ...host.network,
      connect(_url, given) {
        events = given;
        // Each frame is unpacked as it is sent, so the tests can compare types and bodies instead
        // of raw bytes.
        return { state: 'open', send: data => sent.push(Package.decode(data)!), close() {} };
      },
    },
  });
  const socket = new PinusSocket(
    { valid: true, startShortLoad() {}, endShortLoad() {}, netLoad() {} },
    () => 'token',
  );
  socket.connect('ws://127.0.0.1/game_server/3010');
  events.open();
  const receive = (type: number, body?: Uint8Array) => events.message(Package.encode(type, body));
  const shakeHands = (dict: Record<string, number>) =>
    receive(TYPE_HANDSHAKE, Protocol.strencode(JSON.stringify({ code: 200, sys: { heartbeat: 3, dict } })));
  return { socket, sent, receive, shakeHands, receiveRaw: (data: Uint8Array) => events.message(data) };
}

beforeEach(() => {
  useClock({ wall: () => 1_700_000_123_456, steady: () => 0 });
  // Drops the callback and hands back a cancel function that does nothing, so no heart-beat slips
  // in among the frames that the tests count.
  useTimers({ after: () => () => {} });
  const nothing = () => undefined;
  usePorts({
    getUserData: nothing,
    getWsSocketUrl: () => '',
    showTips: nothing,
    tipsShown: 0,
    showBox: () => null,
    sysError: nothing,
    restart: nothing,
  });
  // Unreadable messages are logged as warnings, and the garbled frames of the last test would
  // flood the output with them.
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  useClock();
  useTimers();
  vi.restoreAllMocks();
});

it('shakes hands, then sends signed requests and notifies by the server’s route codes', () => {
  const { socket, sent, receive, shakeHands } = connected();
  expect(Protocol.strdecode(sent[0]!.body!)).toBe(
    '{"sys":{"type":"js-websocket","version":"0.0.1","dictVersion":0,"protoVersion":10001},"user":{"gateToken":null}}',
  );
  shakeHands({ [ROUTE]: 0x0102 });
  expect(sent.map(({ type }) => type)).toEqual([TYPE_HANDSHAKE, TYPE_HANDSHAKE_ACK]);

  const body = { amount: 2 };
  // A single byte that is no JSON makes readHandshake give nothing. The request after it must
  // still go out under code 0x0102, so the codes learned before have to outlast a broken second
  // handshake.
  receive(TYPE_HANDSHAKE, Uint8Array.of(1));
  expect(socket.request(ROUTE, body, () => {})).toBe(1);
  expect(socket.sendMessage(0, 'connector.playerHandler.getCycleRefresh', {})).toBe(true);
  const [request, notify] = sent.slice(2).map(({ body }) => Message.decode(body!)!);
  expect(request).toMatchObject({ id: 1, type: Message.TYPE_REQUEST, compressRoute: 1, route: 0x0102 });
  // The stamp is 1,700,000,123,456 modulo 1,000,000, and the signature covers amount and _time but
  // not itself.
  expect(clientProtos.connectorequipHandleropenBox!.decode(request!.body)).toEqual({
    value: { amount: 2, _time: 123_456, _sign: genSignParams('token', { amount: 2, _time: 123_456 }) },
  });
  // The handshake told no code for this route, so the route travels as text.
  expect(notify).toMatchObject({ id: 0, type: Message.TYPE_NOTIFY, compressRoute: 0 });
  // The stamp and the signature go into copies; the caller's record must stay as it was.
  expect(body).toEqual({ amount: 2 });
});

it('takes replies in any order, compressed ones too, and drops what nobody waits for', () => {
  const { socket, receive, shakeHands } = connected();
  shakeHands({});
  const got: unknown[] = [];
  for (const name of ['first', 'second', 'cleared']) {
    socket.request(ROUTE, {}, ({ newAmount }) => got.push([name, newAmount]));
  }
  socket.clearCallback(3);
  const reply = (id: number, newAmount: number, isCompressed = false) => {
    const bytes = serverProtos.connectorequipHandleropenBox!.toBytes({ newAmount });
    const body = isCompressed ? gzipSync(bytes) : bytes;
    // A response carries its id but no route, so the route to decode it by has to come from the
    // request with that id.
    receive(TYPE_DATA, Message.encode(id, Message.TYPE_RESPONSE, false, undefined, body, isCompressed));
  };
  reply(2, 20, true);
  reply(1, 10);
  // A second answer to 1, one to the cleared 3 and one to 99, which was never asked, must reach
  // nobody.
  reply(1, 11);
  reply(3, 30);
  reply(99, 99);
  expect(got).toEqual([
    ['second', 20],
    ['first', 10],
  ]);
});

// 1e99 is held to 3600 seconds and 1e-9 raised to 1, while a negative, textual or absent heartbeat
// gives 0. Of the codes only whole numbers from 0 to 65,535 pass, which leaves just e in the
// second row.
it.each([
  [{ heartbeat: 3, dict: { a: 1 } }, 3000, { a: 1 }],
  [{ heartbeat: 1e99, dict: { a: -1, b: 65_536, c: 1.5, d: '4', e: 5 } }, 3_600_000, { e: 5 }],
  [{ heartbeat: 1e-9, dict: [] }, 1000, {}],
  [{ heartbeat: -3, dict: null }, 0, {}],
  [{ heartbeat: '3' }, 0, {}],
  [undefined, 0, {}],
])('a handshake with %o beats every %i ms and knows the codes %o', (sys, heartbeat, codes) => {
  const handshake = readHandshake(JSON.stringify({ code: 200, sys }));
  expect(handshake).toEqual({ heartbeat, dict: Object.entries(codes) });
});

it('no frame, whatever its bytes, raises an error or loses the connection’s way', () => {
  const errors: unknown[] = [];
  // An error thrown out of receiveRaw fails the test on the spot; one that goes to the engine's
  // handler is collected here and shows in the expectation at the end.
  onEngineError(error => errors.push(error));
  const random = new Random(7);
  const dict = Protocol.strencode('{"code":200,"sys":{"heartbeat":3,"dict":{"onSkinActive":7}}}');
  const skin = serverProtos.onSkinActive!.toBytes({ type: 1, id: 2, endDtSec: 3 });
  const refusal = serverProtos.connectorequipHandleropenBox!.toBytes({ errorCode: 500, errorMsg: '失败' });
  const samples = [
    Package.encode(TYPE_HANDSHAKE, dict),
    Package.encode(TYPE_HEARTBEAT),
    Package.encode(TYPE_KICK, Protocol.strencode('{"reason":"x"}')),
    Package.encode(TYPE_DATA, Message.encode(0, Message.TYPE_PUSH, true, 7, skin)),
    Package.encode(TYPE_DATA, Message.encode(1, Message.TYPE_RESPONSE, false, undefined, refusal)),
    Package.encode(
      TYPE_DATA,
      Message.encode(1, Message.TYPE_RESPONSE, false, undefined, gzipSync(refusal), true),
    ),
  ];
  const garbled = () => {
    const sample = random.below(3) > 0 ? random.pick(samples)! : new Uint8Array(random.below(40));
    // slice copies, so the bytes changed below leave the samples whole for later rounds. Some
    // frames are also cut short, down to no bytes at all.
    const frame = sample.slice(0, random.below(4) > 0 ? sample.length : random.below(sample.length + 1));
    for (let changes = random.below(5); changes > 0 && frame.length > 0; changes--) {
      frame[random.below(frame.length)] = random.below(256);
    }
    return frame;
  };

  let connection = connected();
  for (let i = 0; i < 100_000; i++) {
    // Kicks end a connection, broken handshakes drop it.
    if (i % 20 === 0) connection = connected();
    // Asked before each frame, so that a request can be under way when the bytes arrive. New
    // connections have not shaken hands yet, so frames also come before any handshake.
    connection.socket.request(ROUTE, {}, () => {});
    connection.receiveRaw(garbled());
  }
  expect(errors).toEqual([]);
});
