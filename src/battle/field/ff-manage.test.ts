/*
 * Checks how `ffManage` builds fights and what it does to the rest of the scene meanwhile. Each
 * test starts with a new scene holding two visible roots, `canvas` and `resident`, and with player
 * data for player 7. Fights are then loaded from a map, a team or a record, and the tests compare
 * the units that result and whether both roots are shown again afterwards.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import type { FighterRecord } from '#messages/records/fight-record';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { BuffType } from '../buffs/buff-type';
import { makeField } from '../testing/bout';
import { arrived, prepare, sampleFighter } from '../testing/sample-fight';
import type { FF } from './ff';
import { ffManage } from './ff-manage';

const root = (name: string) => {
  const node = new Node(name);
  game.scene.addChild(node);
  return node;
};

let canvas: Node;
let resident: Node;

// The scene has to be loaded before the roots are made, because `root` adds them to the scene that
// `game` holds at that moment.
beforeEach(() => {
  prepare();
  game.loadScene('main');
  canvas = root('Canvas');
  resident = root('ff');
  Object.assign(playerData, {
    role: { _roleData: { playerId: 7, roleType: 20 } },
    attr: { getTotals: () => [{ id: 2, num: 5000 }] },
    talant: { getBuff: () => [] },
    getHeroPet: () => ({ id: 11_201, usednum: 50_000, atkSpd: 100_000 }),
  });
});

/**
 * A function, so that each call reads the present state: canvas first, resident field second.
 */
const stage = () => [canvas.active, resident.active];

it('a fight of the own hero hides all else until it ends', async () => {
  const field = await arrived(ffManage.loadPve('fight/jarFight', 3));
  const { main } = field;
  expect([field.fType, field.pause, field.A.length, field.B.length]).toEqual([1, true, 1, 0]);
  // The own hero is built from the player data above: `rid` is the `playerId` 7, and the health is
  // the 5000 listed under id 2.
  expect([main?.rid, main?.otype, main?.hp, main?.pet?.ratio]).toEqual([7, 3, 5000, 0.5]);
  expect(stage()).toEqual([false, false]);
  field.node.destroy();
  // The roots are looked at only after a step of no length, which lets the destruction take effect
  // without moving time on.
  game.step(0);
  expect(stage()).toEqual([true, true]);
});

it('a fight that begins before the last one has gone keeps the stage', async () => {
  // The awaits run in order, so the second load begins when the first field is already there.
  const [first, second] = [
    await arrived(ffManage.loadPve('fight/jarFight')),
    await arrived(ffManage.loadPve('fight/jarFight')),
  ];
  // The end of the older field must not bring the roots back while the newer one still runs.
  first.node.destroy();
  game.step(0);
  expect(stage()).toEqual([false, false]);
  second.node.destroy();
  game.step(0);
  expect(stage()).toEqual([true, true]);
});

it('leaves the resident field hidden if it was, and can still be called off', async () => {
  ffManage.hideFF();
  // The field is hidden already, so a second call reports false.
  expect(ffManage.hideFF()).toBe(false);
  let seen: FF | undefined;
  // The callback is offered the field before the load resolves. By returning true it calls the
  // fight off: the load gives undefined and the offered field is no longer valid.
  const field = await arrived(
    ffManage.loadPve('fight/jarFight', 0, offered => {
      seen = offered;
      return true;
    }),
  );
  game.step(0);
  // The canvas is back, but the resident field stays hidden, as it was before the load.
  expect([field, seen?.valid, ...stage()]).toEqual([undefined, false, true, false]);
});

it('leaves the stage as it was when a load fails', async () => {
  const load = ffManage.loadPve('fight/jarFight', 0, () => {
    throw new Error('no map');
  });
  await expect(arrived(load)).rejects.toThrow('no map');
  game.step(0);
  expect(stage()).toEqual([true, true]);
});

it('reinforcements come ahead of the hero, as strong as their entry says', async () => {
  const field = await arrived(ffManage.loadPve('fight/jarFight'));
  // Moved away from 0 to show that reinforcements are placed relative to the hero: 17 and 18 are 7
  // and 8 ahead of 10.
  field.main!.node.x = 10;
  // The entry holds monster id, strength level and count. The further 3 is only the level that the
  // units show, so their health is still that of level 8.
  expect(await arrived(field.__addEnemy([1003, 8, 2], 3))).toBe(false);
  const { sysMonster } = sysData;
  const { fin_hp } = sysMonster.getMonsterAttr(sysMonster.findMonsterById(1003)!, 8);
  expect(field.B.map(({ hp, attr }) => [hp, attr.level])).toEqual([
    [fin_hp, 3],
    [fin_hp, 3],
  ]);
  for (const { node } of field.B) expect([17, 18]).toContain(node.x);
  await arrived(field.__addEnemy([1003, 8, 1]));
  expect(field.B.at(-1)!.attr.level, 'without another level they show how strong they are').toBe(8);
});

it('a team stands around the player', async () => {
  // The player is the second record, and `main` must still be the unit with `rid` 7.
  const team = [sampleFighter(1, 1), sampleFighter(7, 2), sampleFighter(3, 3)];
  const field = await arrived(ffManage.loadTeamPve('fight/jarFight', team));
  expect([field.fType, field.main?.rid, field.main?.showSkillHit]).toEqual([2, 7, true]);
  // The same places as the goals of `team` in entrance.ts.
  expect(field.A.map(({ node }) => [node.x, node.z])).toEqual([
    [0, 0],
    [-1, 3],
    [-1, -3],
  ]);
});

it('a monster makes a replay a fight without balance between players', async () => {
  // The 800 under key 2 is the health that the unit is expected to have.
  const monster: FighterRecord = { id: 1003, role_type: 0, level: 3, attrs: { 2: 800, 1: 50 }, lifePerc: 1 };
  const record = { leftFights: [sampleFighter(1, 1)], rightFights: [monster], dtMill: 5, winSide: -1 };
  const field = await arrived(ffManage.load(record, 0));
  const [unit] = field.B;
  expect([field.fType, field.A[0]!.attr.PVPrectify, unit!.hp, unit!.attr.fin_atk]).toEqual([
    1,
    undefined,
    800,
    175,
  ]);
  // The record came without a `fightScore`; loading writes one into this very object, and anything
  // from 9000 to 11000 passes.
  expect(Math.abs(Number(monster.fightScore) - 10_000)).toBeLessThanOrEqual(1000);
});

// Each row gives a name, the changes to the sample fighter, and the expected health and number of
// buffs. A share of 50_000 halves the 60_000 that the other rows show, so 100_000 stands for full
// health.
it.each<[string, Partial<FighterRecord>, unknown]>([
  ['starts with a share of health', { lifePercBef: 50_000 }, [30_000, 0]],
  ['brings buffs', { buffs: [{ value: [20001] }], sBuffs: '[[20002],[20003]]' }, [60_000, 1]],
  ['brings buffs as a text', { buffs: undefined, sBuffs: '[[20010,7],[1]]' }, [60_000, 1]],
])('a fighter of a record %s', async (_what, more, gives) => {
  const field = makeField();
  const unit = await arrived(ffManage.loadRole(field, sampleFighter(1, 1, more)));
  game.step(0);
  expect([unit.hp, unit.getAllBuff().length]).toEqual(gives);
  // The fallback 7 lets rows without this buff pass; where it exists, its first value has to be 7.
  expect(unit.getBuffByType(BuffType.mk)?.value(0) ?? 7).toBe(7);
  expect(unit.skills!.map(({ __skill }) => __skill.Id)).toEqual([
    1001, 1002, 1101, 1103, 1105, 1107, 1112, 1099,
  ]);
});

it('a fight whose field is missing says so, and takes its overlay away', async () => {
  // Keeps the expected report out of the test output and records it for the check below.
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect(arrived(ffManage.loadPve('fight/none'))).rejects.toThrow('fight/none');
  expect(error.mock.calls[0]?.[0]).toContain('载入战斗失败');
  expect(stage()).toEqual([true, true]);
});
