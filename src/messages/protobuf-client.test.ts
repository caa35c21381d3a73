/*
 * Runs the client against the real message tables: requests, replies and pushes by route or name,
 * refusals, and the routes that have no message. A check of the reply and push tables follows. The
 * last part passes mangled frames through Package, Message and the client in turn, where any
 * exception fails the test, and then tries single malformed records.
 */
import { describe, expect, it } from 'vitest';
import { GameRoute } from './game-route';
import { Message, Package } from './pinus';
import { ProtobufClient } from './protobuf-client';
import { getProtosVersion, serverProtos } from './protos';
import { pushes } from './pushes';

const client = new ProtobufClient(getProtosVersion());

describe('ProtobufClient', () => {
  it('writes requests and reads replies and pushes by route or name', () => {
    expect(client.version).toBe(10_001);
    expect(client.encodeStr('connector.equipHandler.openBox', { amount: 1 }, 'hex')).toBe('0801');
    const equips = [{ id: 0 }, { id: 7, attr: { 1: 20_000_000_000, 3: -5 } }];
    const reply = serverProtos.connectorequipHandleropenBox!.toBytes({ equips, errorCode: 0 });
    expect(client.decode('connector.equipHandler.openBox', reply)).toEqual({
      value: { equips, errorCode: 0 },
    });
    expect(client.decodeStr('onSkinActive', 'CAEQAg==')).toEqual({ value: { type: 1, id: 2 } });
  });

  it('carries records of any length within others', () => {
    // A length prefix takes one byte up to 127, two from 128 and three from 16,384, so these texts
    // and the records around them need prefixes of different sizes.
    const records = [127, 128, 16_384, 100_000].map(length => ({
      content: 'x'.repeat(length),
      dtMill: length,
    }));
    const value = { records };
    const bytes = serverProtos.areaareaHandlergetChatRecord!.toBytes(value);
    expect(client.decode('area.areaHandler.getChatRecord', bytes)).toEqual({ value });
  });

  // In the first row 08 carries single numbers and 0a 02 a run of two, and the order of arrival is
  // kept. In the second, 0d is field 1 with wire type 5, neither form of this list, so its four
  // bytes are skipped.
  it.each([
    ['onGuildBoxInfo', '0805 08ac02 0a020607 0808', { boxGets: [5, 300, 6, 7, 8] }],
    ['onGuildBoxInfo', '0a0105 0d01000000', { boxGets: [5] }],
    ['connector.loginHandler.login', '', {}],
  ])('takes lists of numbers as one run and one by one: %s %s', (name, bytes, value) => {
    expect(client.decodeStr(name, bytes.replaceAll(' ', ''), 'hex')).toEqual({ value });
  });

  it('refuses unfit bodies and unknown routes before anything is sent', () => {
    const unknown = 'not such route connectorloginHandlerquickLogin';
    expect(() => client.encode(GameRoute.connector_loginHandler_quickLogin, {})).toThrow(new Error(unknown));
    expect(() => client.encode('area.friendHandler.addBlack', { targetId: '5' })).toThrow(
      new Error('targetId: integer expected'),
    );
    expect(client.decode('onNothing', new Uint8Array())).toEqual({ error: 'not such route onNothing' });
    // Plain objects inherit toString; the lookup takes own keys only, so it isn't mistaken for a
    // message.
    expect(client.decode('toString', new Uint8Array())).toEqual({ error: 'not such route toString' });
  });

  it('has a message for every member but those known to lack one', () => {
    const missing = Object.entries(GameRoute).filter(
      ([, route]) => !client.check('client', client.normalizeRoute(route)),
    );
    // A route that gains a message must leave this list, and a new member without one fails here.
    expect(missing.map(([member]) => member).sort()).toEqual([
      'area_areaHandler_getData',
      'area_areaHandler_setData',
      'area_areaHandler_shareSend',
      'area_occupationPvPHandler_interfaceTest',
      'area_teamHandler_clearApply',
      'connector_equipHandler_setBoxParam',
      'connector_handbookHandler_onHandBookRecord',
      'connector_loginHandler_quickLogin',
      'connector_testHandler_setCoin',
      'gate_gateHandler_check',
    ]);
  });
});

describe('reply and push tables', () => {
  it('number their fields once each, in rising order, under names of their own', () => {
    for (const { name, fields } of Object.values(serverProtos)) {
      const numbers = Object.values(fields).map(field => field.number);
      expect(numbers, name).toEqual([...new Set(numbers)].sort((a, b) => a - b));
      // A plain record would seem to hold such a field, since `complete` and `fromObject` read it
      // by name without asking whether it is inherited.
      expect(
        Object.keys(fields).filter(field => field in Object.prototype),
        name,
      ).toEqual([]);
    }
  });
});

describe('bytes from outside', () => {
  /** Small seeded generator, so that a failure can be run again. */
  function random(seed: number): (below: number) => number {
    let state = seed;
    return below => {
      // imul keeps the product to 32 bits and >>> 0 makes the state unsigned, so the quotient
      // stays below 1 and the result below the limit.
      state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
      return Math.floor((state / 2 ** 32) * below);
    };
  }

  const sample = serverProtos.connectorloginHandlerlogin!.toBytes({
    playerInfo: {
      playerId: 7,
      name: '名字',
      equipSkinSet: { 1: 2 },
      taskStatus: { 5: -1 },
      shouchong: [1, 2, 3],
    },
    equips: [{ id: 1, attr: { 1: 10, 2: 2 ** 40 } }],
    bagItems: [{ itemId: 1001, amount: 12 }],
    holyEquip: { equipDetail: { 1: { low: 1, high: 2 ** 30 } } },
    wingData: { schemeList: [{ id: 1, detail: [{ id: 2 ** 35, sub_attr: { 3: 4 } }] }] },
  });

  it('never throw, whatever they are', () => {
    const next = random(20_240_501);
    // The first two are the replies decoded below; the push names only serve as routes in the
    // frames.
    const names = [
      'connector.loginHandler.login',
      'area.areaHandler.getPlayerDetailShow',
      ...Object.keys(pushes),
    ];
    const outcomes = { frames: 0, messages: 0, records: 0, errors: 0 };
    for (let run = 0; run < 100_000; run++) {
      const push = names[next(names.length)]!;
      let frame = Package.encode(Package.TYPE_DATA, Message.encode(run, next(4), false, push, sample));
      // Every fourth frame is noise of 0 to 79 bytes instead. Up to five bytes are then
      // overwritten, which does nothing to an empty frame, and every third run is cut at a random
      // point.
      if (run % 4 === 0) frame = Uint8Array.from({ length: next(80) }, () => next(256));
      for (let change = next(6); change > 0; change--) frame[next(frame.length)] = next(256);
      if (run % 3 === 0) frame = frame.subarray(0, next(frame.length + 1));

      outcomes.frames++;
      const body = Package.decode(frame)?.body;
      const message = body && Message.decode(body);
      if (!message) continue;
      outcomes.messages++;
      const decoded = client.decode(names[run % 2]!, message.body);
      outcomes['value' in decoded ? 'records' : 'errors']++;
    }
    // Without these floors the test would pass even if hardly any frame got as far as the record
    // reader.
    expect(outcomes.records).toBeGreaterThan(5_000);
    expect(outcomes.errors).toBeGreaterThan(5_000);
  });

  // In the first row the inner record is one byte long, so its key 08 has no value within it. The
  // endless number runs to eleven bytes where a varint has ten at most; a2 01 is field 20, with a
  // length of 127 and nothing after it; 0f holds wire type 7.
  it.each([
    ['0a0108101005', 'a value outside its record'],
    ['0a050801', 'a record longer than the message'],
    ['0a', 'a key alone'],
    ['10ffffffffffffffffffff01', 'an endless number'],
    ['a2017f', 'an unknown field that passes the end'],
    ['0001', 'field number 0'],
    ['0f01', 'an unknown wire type'],
  ])('%s is refused: %s', bytes => {
    expect(client.decodeStr('connector.equipHandler.openBox', bytes, 'hex')).toHaveProperty('error');
  });
});
