/*
 * Tests the rules for calls, seats, merging, attributes and strikes on the client's data, without
 * going through the real windows. Each test begins with `start`, which puts a player and a bag in
 * place and replaces the manager's tips and window loading, so that whatever the player would read
 * ends up as text in `seen`. Where calls or seats matter, `fill` has to follow, since it hands the
 * sprite data its free calls and bag seats. The last test leaves this path and runs a `Bout` with
 * a sprite's skill on the hero's node.
 */
import { expect, test, vi } from 'vitest';
import { Bout } from '#battle/testing/bout';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';
import { uiScene } from '#tests/ui-scene';
import { SoulSkill } from './fight/soul-skill';
import { CALL_ITEMS, SOUL_JADE } from './items';
import { attributesOf, canMerge, seatOf } from './seats';

const { ItemIdGold: GOLD } = ItemIdStatic;
/**
 * Quality 4 and place 5 give 1_161_045.
 */
const idOf = (quality: number, place: number) => 1_161_000 + 10 * quality + place;
const TEACHER = idOf(4, 5);

function start(items: Record<number, number> = {}) {
  const stage = startPlayer({ playerInfo: { playerId: 1, level: 60, roleType: 1 } });
  playerData.bag.bagdata = items;
  const manager = uiScene();
  const seen: string[] = [];
  vi.spyOn(manager, 'showTips').mockImplementation(text => void seen.push(text));
  // Instead of a window, `fill` gets an object whose `initWindows` records its texts and drops the
  // confirm callback. A question is therefore noted but never agreed to, and nothing gets paid.
  vi.spyOn(manager, 'shortLoad').mockImplementation(async (_path: string, fill: (view: never) => void) => {
    const initWindows = (_row: object, _confirm: object, ...values: string[]) => void seen.push(...values);
    fill({ initWindows, show() {} } as never);
    return undefined;
  });
  const { soulSpriteData: sprites } = playerData;
  /** So many free calls of each type, and a bag with so many sprites in it. */
  const fill = (free: number, taken = 0, maxSlot = 10) =>
    sprites.initSoulSpriteData({
      callList: [1, 2, 3].map(type => ({ type, count: free })),
      bagSlotList: Array.from({ length: maxSlot }, (_, i) => ({
        slot: i + 1,
        soulId: i < taken ? idOf(1, 1) : 0,
      })),
      maxSlot,
    });
  return { stage, sprites, fill, seen };
}

const [PLAIN, FINE, GREAT] = CALL_ITEMS;

// The columns are the type of call, the bag, the free calls of each type, the seats taken out of
// ten, and the one outcome expected. The rows with 80 and 79 gold mark the border of the price.
test.each<[string, number, Record<number, number>, number, number, string]>([
  ['a free call', 1, {}, 1, 0, 'asks'],
  ['a call for an item', 1, { [PLAIN]: 1 }, 0, 0, 'asks'],
  ['gold pays no plain call', 1, { [GOLD]: 9999 }, 0, 0, '道具不足！'],
  ['gold pays a fine call, after a question', 2, { [GOLD]: 80 }, 0, 0, '80勾玉'],
  ['too little gold', 2, { [GOLD]: 79 }, 0, 0, '道具不足！'],
  ['an item spares the gold', 2, { [FINE]: 1, [GOLD]: 80 }, 0, 0, 'asks'],
  ['free calls do not help for great ones', 3, {}, 5, 0, '道具不足！'],
  ['a great call', 3, { [GREAT]: 1 }, 0, 0, 'asks'],
  ['a full bag comes before any price', 1, {}, 0, 10, '空余位置不足！'],
])('calls: %s', async (_what, type, items, free, taken, gives) => {
  const { stage, sprites, fill, seen } = start(items);
  fill(free, taken);
  // Not awaited: the lines below look at once, so a tip, a question or a request has to come
  // before the call first yields.
  void sprites.onCallSoulSprite(type);
  const isAsked = stage.requests.some(([route]) => route.includes('callNewOne'));
  // Comparing the whole list also proves that a case doesn't both ask the server and show a text.
  expect([...seen, ...(isAsked ? ['asks'] : [])]).toEqual([gives]);
});

test('each further seat has its own price, until all are open', async () => {
  const { sprites, fill, seen } = start({ [GOLD]: 250 });
  // The gold stays at 250 because no question is confirmed. It covers the prices of 100 and 200
  // but not that of the third seat, and with 15 seats there is none left to buy.
  for (const maxSlot of [10, 11, 12, 15]) {
    fill(0, 0, maxSlot);
    await sprites.onUnlockSlot();
  }
  expect(seen).toEqual(['100勾玉', '200勾玉', '勾玉不足', '已达最大解锁数量']);
});

// Two of the best quality have nothing above them to become, yet one that teaches still merges
// with the best, though their qualities differ.
test.each([
  ['of one quality', idOf(3, 1), idOf(3, 2), true],
  ['of different ones', idOf(3, 1), idOf(4, 1), false],
  ['of the best', idOf(9, 1), idOf(9, 2), false],
  ['one that teaches, and the best', TEACHER, idOf(9, 2), true],
])('whether sprites merge: %s', (_what, one, other, merges) => {
  start();
  const [a, b] = [one, other].map(id => sysData.sysSoulSprite.getSoulSpriteCfg(id)!);
  expect(canMerge(a!, b!, sysData.sysSoulSprite)).toBe(merges);
});

test('what sprites give the hero, and when they can learn', () => {
  const { sprites, fill } = start({ [SOUL_JADE]: 10_000 });
  fill(0);
  const { sysSoulSprite: sys } = sysData;
  const best = sys.getSoulSpriteLvMax(4);
  const valueAt = (soulId: number) => attributesOf([seatOf({ slot: -1, soulId, level: 3 })], sys)[0]![1];
  // At the same quality and level, a sprite that teaches gives `baby` times what an ordinary one
  // does.
  expect(valueAt(TEACHER)).toBe(valueAt(idOf(4, 1)) * sys.soulSpriteParametersRef.baby);
  // Level 10 brings a second buff. At the highest level the red point goes out although there is
  // plenty of jade, as no level is left to buy.
  const gifts = [1, 10, best].map(level => {
    sprites.initFightList([{ slot: -1, soulId: idOf(4, 1), level }]);
    return [sprites.getBuff().length, sprites.getFightOnRed(-1)];
  });
  expect(gifts).toEqual([
    [1, true],
    [2, true],
    [2, false],
  ]);
  sprites.updateSoulSpriteData({ slot: 1, soulId: idOf(4, 1), level: 1 });
  expect(sprites.getFightOnRed(1), 'those in the bag can wait').toBe(false);
});

test('a sprite strikes from time to time, the harder the higher its level', async () => {
  start();
  // A new bout for each level keeps the harm of one from counting for the other.
  const harm = [1, 60].map(level => {
    const bout = new Bout({}, { hp: 1_000_000 });
    const caster = bout.hero.node.addComponent(SoulSkill);
    void caster.init(bout.hero, [{ slot: -1, soulId: idOf(5, 1), level }], true);
    const before = bout.foe.hp;
    // Dividing by `timeScale` turns the field's time into what `run` takes. The strike has to fall
    // between 5.5 and 6.5 of the field's time.
    bout.run(5.5 / bout.field.timeScale);
    expect(bout.foe.hp).toBe(before);
    bout.run(1 / bout.field.timeScale);
    return before - bout.foe.hp;
  });
  expect(harm[0]).toBeGreaterThan(0);
  expect(harm[1]).toBeGreaterThan(harm[0]!);
});
