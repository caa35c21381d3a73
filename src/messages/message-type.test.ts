/*
 * Pins down how messages become bytes, how they are checked and how they convert, on real routes
 * from `clientProtos`. `message` finds the type of a route, and the cases compare its results with
 * literal values, so a changed field number or kind shows up wherever a case covers it. The byte
 * cases pass through `sends`, which has the compiler check their bodies; the cases with wrong
 * bodies cannot use it.
 */
import { describe, expect, it } from 'vitest';
import { clientProtos } from './protos';
import type { RequestOf, RouteName } from './routes';

function message(route: string) {
  // Types are keyed by the route without its dots, such as `connectorequipHandleropenBox`. A
  // mistyped route gives undefined and fails only where the result is used.
  return clientProtos[route.replaceAll('.', '')]!;
}

function hex(bytes: Uint8Array): string {
  return Buffer.from(bytes).toString('hex');
}

/** Route, body and its bytes; the compiler checks each body against its route. */
function sends<R extends RouteName>(route: R, body: RequestOf<R>, bytes: string): [string, object, string] {
  // Brings the readable bytes into the form `hex` returns: '08 FF' becomes '08ff'.
  return [route, body, bytes.toLowerCase().replaceAll(' ', '')];
}

describe('encode', () => {
  // Zero and empty text are written when set, but an empty list such as `attr_2` leaves no bytes.
  // Fields follow their numbers, not the order of the body, so `_time` (98, key 90 06) and `_sign`
  // (99, key 9A 06) close the record. Map keys come out ascending because JavaScript enumerates
  // integer keys that way: 12, 4, 1 are written 1, 4, 12. A -1 takes five bytes as `uint32` but
  // ten as `int32`, which is sign-extended to 64 bits.
  it.each([
    sends('connector.equipHandler.openBox', {}, ''),
    sends('connector.equipHandler.openBox', { amount: 0 }, '08 00'),
    sends('connector.equipHandler.openBox', { amount: -1 }, '08 FF FF FF FF 0F'),
    sends('connector.equipHandler.openBox', { _time: 999_999 }, '90 06 BF 84 3D'),
    sends(
      'connector.equipHandler.autoSetting',
      { qualityMin: 3, attr_1: [5, 6], attr_2: [], extend: '' },
      '08 03 22 02 05 06 32 00',
    ),
    sends('connector.equipHandler.autoSetting', { attr_1: [1, 300] }, '22 03 01 AC 02'),
    sends('connector.equipHandler.equipRefresh', { equipType: 4, lockPos: [1, 3] }, '08 04 12 02 01 03'),
    sends('connector.equipHandler.skinSortSet', { typeToSort: {} }, ''),
    sends(
      'connector.equipHandler.skinSortSet',
      { typeToSort: { 12: 0, 4: 0, 1: 5 } },
      '0A 04 08 01 10 05 0A 04 08 04 10 00 0A 04 08 0C 10 00',
    ),
    sends(
      'connector.copyHandler.copyEnd',
      { fightTime: 9, isAd: 1, memberList: [{ playerId: 300, hurtDamage: 5_000_000_000 }] },
      '28 09 32 09 08 AC 02 10 80 E4 97 D0 12 38 01',
    ),
    sends(
      'connector.holyEquipHandler.onHolyEquipUpgrade',
      { _time: 0, _sign: '', pos: 1, costList: { 3: 10, 1: 2 }, holyEquip: [5, 300] },
      '08 01 12 04 08 01 10 02 12 04 08 03 10 0A 1A 03 05 AC 02 90 06 00 9A 06 00',
    ),
    sends(
      'connector.companionHandler.onCompanionRulerShangZhen',
      { iScheme: 1, infos: [{ id: 7 }, { id: 9 }] },
      '08 01 12 02 08 07 12 02 08 09',
    ),
    sends('connector.companionHandler.onCompanionXiaZhen', { iPos: 2, iScheme: 1 }, '10 02 18 01'),
    sends(
      'connector.tacticalHandler.saveKeyValue',
      { key: ['a', 'b'], value: ['1'] },
      '0A 01 61 0A 01 62 12 01 31',
    ),
    sends(
      'connector.tacticalHandler.saveMapper',
      { mapper: [-1, 2] },
      '0A 0B FF FF FF FF FF FF FF FF FF 01 02',
    ),
    sends(
      'connector.soulSpiritHandler.swapSeat',
      { slot1: -1, slot2: 4 },
      '08 FF FF FF FF FF FF FF FF FF 01 10 04',
    ),
    sends('connector.wingHandler.onWingReset', { primaryKey: 2 ** 32 }, '08 80 80 80 80 10'),
    sends('connector.wingHandler.onWingReset', { primaryKey: { low: 0, high: 1 } }, '08 80 80 80 80 10'),
    sends('area.areaCopyHandler.bossCopyFightEnd', { damage: 2 ** 33 }, '08 80 80 80 80 20'),
    sends('cross.crossFishingHandler.exchangeRoomEvent', { id: 7, fishInfo: {} }, '08 07 12 00'),
    sends(
      'cross.crossFishingHandler.exchangeRoomEvent',
      { id: 7, fishInfo: { fishId: 2, fishCount: 1 } },
      '08 07 12 04 08 02 18 01',
    ),
    sends('cross.crossGVGHandler.toCity', { route: [130, 5] }, '0A 03 82 01 05'),
  ])('%s %o', (route, body, bytes) => {
    expect(hex(message(route).encode(body).finish())).toBe(bytes);
  });

  it('writes only what the record itself holds', () => {
    const openBox = message('connector.equipHandler.openBox');
    expect(hex(openBox.toBytes({ amount: null, count: 3 }))).toBe('');
    // Here `amount` is inherited, not the record's own. Inherited values must stay off the wire,
    // or the defaults of a created record would be sent as if they had been set.
    expect(hex(openBox.toBytes(Object.create({ amount: 1 })))).toBe('');
    expect(hex(openBox.toBytes(openBox.create({ amount: 1 })))).toBe('0801');
  });

  it('is not disturbed by a record that broke off half-way', () => {
    const copyEnd = message('connector.copyHandler.copyEnd');
    const member = {
      playerId: 1,
      // `playerId` has the lower number, so the getter throws when the nested block is already
      // open and partly written.
      get hurtDamage(): number {
        throw new Error('broken');
      },
    };
    expect(() => copyEnd.toBytes({ memberList: [member] })).toThrow('broken');
    // Exactly two bytes, key 08 and value 3: anything left over from the failed call would show
    // here.
    expect(hex(copyEnd.toBytes({ copyType: 3 }))).toBe('0803');
  });
});

describe('verify', () => {
  // The answer is null or the first fault in field order: `qualityMin` is reported before
  // `extend`, though the body names `extend` first. Range is not checked, so 2^40 passes for a
  // `uint32`, and unknown names are ignored. Map keys must be in plain decimal form, which is why
  // '01' is refused.
  it.each([
    ['connector.equipHandler.openBox', null, 'object expected'],
    ['connector.equipHandler.openBox', { amount: '5' }, 'amount: integer expected'],
    ['connector.equipHandler.openBox', { amount: 1.5 }, 'amount: integer expected'],
    ['connector.equipHandler.openBox', { amount: 1, _time: '1' }, '_time: integer expected'],
    ['connector.equipHandler.openBox', { amount: 2 ** 40, other: 'x' }, null],
    ['connector.equipHandler.autoSetting', { extend: 1, qualityMin: 'x' }, 'qualityMin: integer expected'],
    ['connector.equipHandler.autoSetting', { attr_1: 5 }, 'attr_1: array expected'],
    ['connector.equipHandler.autoSetting', { attr_1: [1, '2'] }, 'attr_1: integer[] expected'],
    ['connector.equipHandler.equipSell', { idList: [12] }, 'idList: string expected'],
    ['connector.equipHandler.skinSortSet', { typeToSort: 1 }, 'typeToSort: object expected'],
    [
      'connector.equipHandler.skinSortSet',
      { typeToSort: { '01': 1 } },
      'typeToSort: integer key{k:uint32} expected',
    ],
    [
      'connector.equipHandler.skinSortSet',
      { typeToSort: { 1: '1' } },
      'typeToSort: integer{k:uint32} expected',
    ],
    ['connector.tacticalHandler.loadKeyValue', { key: [1] }, 'key: string[] expected'],
    ['connector.wingHandler.onWingReset', { primaryKey: '12' }, 'primaryKey: integer|Long expected'],
    [
      'connector.holyEquipHandler.onHolyEquipRefine',
      { holyEquip: ['1'] },
      'holyEquip: integer|Long[] expected',
    ],
    [
      'connector.copyHandler.copyEnd',
      { memberList: [{ hurtDamage: 0.5 }] },
      'memberList.hurtDamage: integer|Long expected',
    ],
    ['connector.copyHandler.copyEnd', { memberList: [3] }, 'memberList.object expected'],
    [
      'cross.crossFishingHandler.exchangeRoomEvent',
      { fishInfo: { fishId: 'a' } },
      'fishInfo.fishId: integer expected',
    ],
  ])('%s %o: %s', (route, body, fault) => {
    expect(message(route).verify(body)).toBe(fault);
  });
});

describe('conversions', () => {
  const decoChange = message('area.homePractiseHandler.onDecoChange');
  const rankDamage = message('area.areaCopyHandler.bossCopyRankDamage');
  const copyEnd = message('connector.copyHandler.copyEnd');

  it('turn values into their kinds', () => {
    // Numbers wrap to 32 bits by kind: -1 becomes 4294967295 in `pos`, and 4294967295 becomes -1
    // in `x`. The fraction of `y` is cut off and the unknown `other` is dropped.
    const instance = decoChange.fromObject({ pos: -1, x: 4_294_967_295, y: 2.7, other: 1 });
    expect(decoChange.toObject(instance)).toEqual({ pos: 4_294_967_295, x: -1, y: 2 });
    // An instance comes back as the same object, not a copy, so later changes to it are shared.
    expect(decoChange.fromObject(instance)).toBe(instance);
    // Three spellings of one value: `high` counts units of 2^32, so 2 × 2^32 = 8589934592 = 2^33.
    for (const damage of [2 ** 33, '8589934592', { low: 0, high: 2 }]) {
      expect(rankDamage.toObject(rankDamage.fromObject({ damage }))).toEqual({ damage: 2 ** 33 });
    }
  });

  it.each([
    ['connector.equipHandler.autoSetting', { attr_1: 5 }, 'attr_1: array'],
    ['connector.equipHandler.skinSortSet', { typeToSort: 5 }, 'typeToSort: object'],
    ['connector.copyHandler.copyEnd', { memberList: [5] }, 'memberList: object'],
    ['cross.crossFishingHandler.exchangeRoomEvent', { fishInfo: 5 }, 'fishInfo: object'],
  ])('refuse %s %o', (route, body, text) => {
    // The path begins with a dot and the type name, as in
    // `.connectorequipHandlerautoSetting.attr_1: array expected`.
    const error = new TypeError(`.${route.replaceAll('.', '')}.${text} expected`);
    expect(() => message(route).fromObject(body)).toThrow(error);
  });

  it('fill in what the options ask for', () => {
    // This is 2^63 + 1. As text it stays exact, but a number cannot hold the final 1 and rounds to
    // 2^63.
    const big = { low: 1, high: 2 ** 31 };
    const instance = copyEnd.create({ copyType: 3, memberList: [{ hurtDamage: big }] });
    expect(copyEnd.toObject(instance, { longs: String }).memberList).toEqual([
      { hurtDamage: '9223372036854775809' },
    ]);
    expect(copyEnd.toObject(instance, { longs: Number }).memberList).toEqual([{ hurtDamage: 2 ** 63 }]);
    // JSON gives 64-bit values as text even when they are small, so 12 becomes '12' while the
    // 32-bit `nextRank` stays a number.
    expect(JSON.parse(JSON.stringify(rankDamage.create({ damage: 12, nextRank: 1 })))).toEqual({
      damage: '12',
      nextRank: 1,
    });

    expect(copyEnd.toObject(copyEnd.create())).toEqual({});
    expect(copyEnd.toObject(copyEnd.create(), { arrays: true })).toEqual({ memberList: [] });
    const skins = message('connector.equipHandler.skinSortSet');
    expect(skins.toObject(skins.create(), { objects: true })).toEqual({ typeToSort: {} });
    const exchange = message('cross.crossFishingHandler.exchangeRoomEvent');
    // An absent nested record is rendered as null here, whereas `complete` supplies an empty
    // record.
    expect(exchange.toObject({}, { defaults: true })).toEqual({ id: 0, fishInfo: null, _time: 0, _sign: '' });
    // Defaults follow `longs` too: the absent 64-bit value becomes '0', not 0.
    expect(rankDamage.toObject({}, { defaults: true, longs: String })).toMatchObject({ damage: '0' });
  });

  it('complete a record with what readers take for absent fields', () => {
    const memberList = [{ playerId: 1 }];
    expect(copyEnd.complete({ memberList })).toMatchObject({ copyType: 0, memberList, _sign: '' });
    expect(message('cross.crossFishingHandler.exchangeRoomEvent').complete()).toMatchObject({
      id: 0,
      fishInfo: {},
    });
    expect(message('connector.equipHandler.skinSortSet').complete()).toMatchObject({ typeToSort: {} });
  });

  it('give each instance lists and maps of its own, and the class defaults for the rest', () => {
    const one = copyEnd.create() as { memberList: unknown[]; copyType: number };
    expect(one.copyType).toBe(0);
    // If the list were shared between instances, this element would turn up in the next
    // `create()`.
    one.memberList.push({});
    expect((copyEnd.create() as typeof one).memberList).toEqual([]);
  });
});
