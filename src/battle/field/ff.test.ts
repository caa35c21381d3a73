/*
 * Checks the rules of FF on small fights that are stepped by hand, so no real time passes. Nearly
 * all tests build a field with units through Bout or makeField, set its state directly, let a
 * chosen span go by with `run` or `game.step`, and then compare the field's state or what its
 * callbacks collected. Console and ports are replaced where a test needs it.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { game } from '#engine/game';
import { Label } from '#engine/ui/label';
import { type Ports, usePorts } from '#state/ports';
import { sysData } from '#state/sys-data';
import { Bout, makeField, makeUnit } from '../testing/bout';
import { runDuel } from './duel';
import { BattleResult } from './ff';
import { FieldCamera } from './field-camera';

afterEach(() => vi.restoreAllMocks());

// Camp A still has `second` when the hero falls, so `main` passes on and killCallback runs;
// `third` empties camp B, so finishCallback runs instead. Reporting `third` again finds no index,
// logs the error and returns before either callback, which keeps the count at 4.
it('tells of the fallen, and of the end when a camp is empty', () => {
  const { field, hero, foe } = new Bout();
  const [second, third] = [makeUnit(), makeUnit()];
  field.setAB(hero, [hero, second], [foe, third]);
  const news: unknown[] = [];
  field.killCallback = unit => news.push(unit);
  field.finishCallback = (result, unit) => news.push(result, unit);
  hero.dedHp(99_999);
  expect(field.main).toBe(second);
  foe.dedHp(99_999);
  third.dedHp(99_999);
  expect(news).toEqual([hero, foe, BattleResult.win, third]);
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  field.cobjectDie(third);
  expect(error.mock.calls[0]?.[0]).toContain('移除的对象不存在!!!');
  expect(news).toHaveLength(4);
});

// cobjectDie overwrites battleResult whenever a camp becomes empty, so the hero's later fall could
// turn a win into a defeat.
it('a duel that is won stays won while its end is shown', () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const { field, hero, foe, run } = new Bout();
  const ended = vi.fn();
  // Calls back at once, so that no view holds up the end.
  usePorts({ viewManage: { whenAllSeen: (then: () => void) => then() } } as Ports);
  runDuel(field, '', ended, 0);
  run(0.1);
  foe.dedHp(99_999);
  hero.dedHp(99_999);
  run(4);
  expect(ended).toHaveBeenCalledExactlyOnceWith(0, field);
});

// A death would have gone through cobjectDie and set `win`; here the camp empties and the result
// keeps its initial value.
it('counts no unit that went without dying', () => {
  const { field, hero, foe, run } = new Bout();
  field.finishCallback = vi.fn();
  foe.node.destroy();
  run(0);
  expect([field.B, field.battleResult]).toEqual([[], BattleResult.darw]);
  expect(field.finishCallback).not.toHaveBeenCalled();
  expect(hero.findEnemy()).toBeNull();
});

// Equal shares of health count for the left, hence 0 at first. A winSide of 0 or more then
// overrules the health, although the hero is still behind.
it('predicts the healthier side, or that of the record', () => {
  const { field, hero } = new Bout();
  expect(field.getPrediction()).toBe(0);
  hero.hp = 10;
  expect(field.getPrediction()).toBe(1);
  field.winSide = 0;
  expect(field.getPrediction()).toBe(0);
});

it('calls reinforcements three times, in running time alone', () => {
  const { field, run } = new Bout();
  Object.assign(sysData, { sysMonster: { findCampById: () => ({ Monstercamp: [[1, 1, 1]] }) } });
  const times: number[] = [];
  field.__addEnemy = async () => Boolean(times.push(Math.round(field.getRunTime())));
  // Only interval 10 and camp 3001 are read from the row by the countdown; the first delay has to
  // be put into flushMonsterTime. Three running seconds before the pause and two after it give 5,
  // then 15 and 25.
  field.curFlushData = [2, 5, 10, 3001];
  field.flushMonsterTime = 5;
  run(3);
  field.pause = true;
  run(60);
  field.pause = false;
  run(60);
  expect(times).toEqual([5, 15, 25]);
  expect(field.curFlushData).toBeNull();
});

it('keeps a clock that neither pause nor speed changes', () => {
  const { field, run } = new Bout();
  const begin = field.getSecond();
  // Index 2 means threefold speed: the run time gains 9 in these three seconds, the clock only 3,
  // plus 4 while paused.
  field.setTimeScleX(2);
  run(3);
  field.pause = true;
  run(4);
  expect(field.getSecond() - begin).toBe(7);
});

describe('the camera', () => {
  const followed = (x: number) => {
    const { field, hero, run } = new Bout();
    // The camera follows `main` only while this is false; without openOffsetx its goal is exactly
    // the hero's x.
    field.autoCamera = false;
    field.openOffsetx = false;
    hero.node.x = x;
    run(0);
    return field.mapCamera.node.x;
  };
  it('closes in on the main unit, and jumps the last bit', () => {
    expect(followed(1)).toBeCloseTo(0.05);
    expect(followed(0.04)).toBe(0.04);
  });
});

it('counts down in seconds', async () => {
  const field = makeField();
  field.countDown = field.node.addComponent(Label);
  const texts: string[] = [];
  let isDone = false;
  field.startFFCountDown(3).then(() => {
    isDone = true;
  });
  // 35 steps of 0.1 leave half a second to spare, and end the loop even if the countdown never
  // resolves.
  for (let i = 0; i < 35 && !isDone; i++) {
    if (texts.at(-1) !== field.countDown.text) texts.push(field.countDown.text);
    game.step(0.1);
    // Lets the countdown go on after its wait and write the next number before the text is read
    // again.
    await Promise.resolve();
  }
  expect([texts, isDone]).toEqual([['3', '2', '1'], true]);
});

it('draws monsters of one place as a crowd, and fights as if it did not', () => {
  const { field, hero, foe, run } = new Bout();
  const crowd = [foe, makeUnit(), makeUnit(), makeUnit()];
  field.setAB(hero, [hero], crowd);
  for (const [i, unit] of crowd.entries()) unit.node.setPosition(i < 3 ? 2 : 5, 0, 0);
  // lateUpdate spreads the crowd only on a watched field.
  field.isWatched = true;
  run(3);
  const places = crowd.map(({ shownPosition: { x, y } }) => [x, y].map(at => Number(at.toFixed(2))));
  expect(new Set(places.map(String)).size).toBe(4);
  expect(places.map(([, y]) => y)).toEqual([0.3, 0, -0.3, 0]);
  // The spread shows in shownPosition alone; the nodes stay in line.
  expect(crowd.map(({ node }) => [node.y, node.z])).toEqual(crowd.map(() => [0, 0]));
});

it('shakes that overlap leave the camera where it was', () => {
  const { field } = new Bout();
  const eye = new FieldCamera(field.mapCamera);
  const before = { ...eye.camera.node.position };
  for (let frame = 0; frame < 300; frame++) {
    if (frame < 200 && frame % 7 === 0) eye.shake(0.1, 0.3, 2);
    if (frame === 50) eye.move(2, 0.5);
    game.step(1 / 60);
    // This eye is not the field's own, so lateUpdate does not show it.
    eye.show();
  }
  const { x, y } = eye.camera.node;
  expect([x, y]).toEqual([before.x, before.y].map(at => expect.closeTo(at, 9)));
});

it('monsters come to the same place whoever is the own hero in a team', () => {
  const places = [0, 1].map(own => {
    const field = makeField();
    const team = [makeUnit(), makeUnit()];
    // Puts the two heroes apart: measured from the second one, the monster would land at -5 + 5 =
    // 0. `front` is the first of the team in both fields.
    team[1]!.node.x = -5;
    field.setAB(team[own]!, team, []);
    const monster = makeUnit();
    field.addEnemy(monster, 0, 0);
    return [monster.node.x, monster.eulerAngles.y];
  });
  expect(places[1]).toEqual(places[0]);
});
