/*
 * Runs doors, pauses and turns together on a small driver attached to the field of a test bout.
 * Each test collects what happens in `news`, so that the order of events counts as well as their
 * number. Time passes only through `bout.run`, while promises need a real wait.
 */
import { expect, test } from 'vitest';
import type { FF } from '#battle/field/ff';
import { Bout } from '#battle/testing/bout';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { Curtain } from './curtain';
import { Doors } from './doors';
import type { FightDriver } from './fight-driver';
import { FightPause } from './fight-pause';
import { HeroWalk } from './hero-walk';
import { Turns } from './turns';

/** The least that a mode needs. */
class TestDriver extends Component implements FightDriver {
  ff!: FF;
  swapMask = new Node('mask');
  readonly turns = new Turns(this);
  readonly pause = new FightPause(this);
  readonly curtain = new Curtain(this);
  readonly walk = new HeroWalk(this);
  readonly doors = new Doors(this);
}

function startMode() {
  const bout = new Bout();
  const driver = bout.field.node.addComponent(TestDriver, { ff: bout.field });
  return { bout, driver, news: [] as string[] };
}

test('a door leads any hero into an empty field, and only one door at a time', async () => {
  const { bout, driver, news } = startMode();
  const door = new Prefab({ name: 'door', root: { name: 'door' } }, () => null);
  const open = (name: string) =>
    driver.doors.open(
      door,
      () => news.push(`${name} appears`),
      () => news.push(`${name} passed`),
    );
  // The first call marks a door as open at once, before any time has passed, so the second is
  // refused and its callbacks never run.
  expect([open('first'), open('second')]).toEqual([true, false]);
  // Long enough for 1.2 seconds until the door, 0.5 until he sets out, the walk of 3 units and 0.3
  // of darkening.
  bout.run(4);
  // What changes in the dark may have to be loaded.
  await new Promise(setImmediate);
  expect(news).toEqual(['first appears', 'first passed']);
  // Passing a door leaves the field paused; going on is up to the `passed` callback, which here
  // only takes notes.
  expect([bout.field.B.length, bout.field.pause, driver.doors.__openDoor]).toEqual([0, true, false]);
});

test('a fight stands still until the last reason is gone, and then takes its next steps', () => {
  const { bout, driver, news } = startMode();
  const { pause } = driver;
  driver.walk.walkTo(5, () => news.push('there'));
  pause.hold('menu');
  pause.hold('connection');
  pause.whenFree(() => news.push('next wave'));
  pause.release('menu');
  // One of two reasons is left, so neither the walk nor the waiting step may move.
  bout.run(3);
  expect([news, bout.field.pause]).toEqual([[], true]);
  pause.release('connection');
  bout.run(3);
  expect([news, bout.field.pause]).toEqual([['next wave', 'there'], false]);
});

test('what belongs to an older turn of the fight does not happen any more', () => {
  const { driver, news } = startMode();
  // The step is bound to the turn in which it is wrapped, not to that in which it is called:
  // `next` comes between, and `late` does nothing.
  const late = driver.turns.inTurn(() => news.push('late'));
  driver.turns.next();
  const now = driver.turns.inTurn(() => news.push('now'));
  for (const step of [late, now]) step();
  expect(news).toEqual(['now']);
});
