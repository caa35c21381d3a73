/*
 * Drives a built scene through simulated touches and stretches of game time, then compares where
 * figures, picture and speech bubble have come to. The hooks build the scene once and open the
 * ground anew before each test, so `ground` and `hero` are replaced and nothing moved in one test
 * carries over. Expected places count on the start at (0, -400) and on the speed of 200 that
 * `open` sets.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { application } from '#engine/application';
import { bundleOf } from '#engine/bundles';
import { game } from '#engine/game';
import { instantiate } from '#engine/prefab';
import { touches } from '#engine/touch';
import { arrived, builtScene, seconds } from '#tests/ui-scene';
import { footOf } from './depth';
import type { MapFigure } from './map-figure';
import { Obstacle } from './obstacle';
import { WalkGround } from './walk-ground';

let ground: WalkGround;
let hero: MapFigure;

// `void` drops the result, since vitest would call a function returned from this hook as its
// teardown.
beforeAll(async () => void (await builtScene()), 60_000);

async function open(name: string): Promise<void> {
  game.loadScene('test');
  const view = instantiate(await arrived(bundleOf('samples').load('prefab', name)));
  game.scene.addChild(view);
  view.setPosition(375, 667);
  game.step(0);
  ground = view.getComponentInChildren(WalkGround)!;
  hero = ground.placeHero({ x: 0, y: -400 });
  hero.speed = 200;
}

beforeEach(() => open('grounds'));

/**
 * `|| 0` turns the -0 that rounding a small negative x gives into 0; `toEqual` tells the two
 * apart.
 */
const placeOf = ({ node }: MapFigure) => [Math.round(node.x) || 0, Math.round(node.y)];

/** Where a place of the ground is on the screen. */
const onScreen = (x: number, y: number) => ground.standing.toWorld({ x, y });

function tap(x: number, y: number): void {
  const place = onScreen(x, y);
  touches.start(1, place.x, place.y);
  touches.end(1, place.x, place.y);
}

test('the hero goes where the player taps, around houses, and tells of each step', () => {
  const moved = vi.fn();
  hero.moveCallback = moved;
  tap(-200, -400);
  seconds(0.5);
  expect([placeOf(hero), hero.isWalking, moved.mock.calls.length]).toEqual([[-100, -400], true, 30]);
  seconds(0.6);
  expect([placeOf(hero), hero.isWalking]).toEqual([[-200, -400], false]);

  // Onto a house: he comes to its door.
  const house = ground.standing.children.find(node => node.x === -253 && node.getComponent(Obstacle))!;
  // The point lies in the picture of the house, so `doorAt` replaces it by the middle of the
  // house's foot. That is on the obstacle's edge, where one may stand.
  tap(house.x + 20, house.y + 30);
  seconds(8);
  expect(placeOf(hero)).toEqual([house.x, Math.round(footOf(house))]);

  // The great chest stands in between.
  hero.node.setPosition(0, -300);
  let arrivals = 0;
  hero.walkTo({ x: 0, y: -60 }, undefined, () => arrivals++);
  seconds(1);
  expect(Math.abs(hero.node.x)).toBeGreaterThan(130);
  seconds(3);
  expect([placeOf(hero), arrivals]).toEqual([[0, -60], 1]);
});

test('he arrives while something covers the ground, but is not steered there', () => {
  let arrivals = 0;
  hero.walkTo({ x: 200, y: -400 }, 1, () => arrivals++);
  ground.node.active = false;
  seconds(1.1);
  expect([placeOf(hero), arrivals]).toEqual([[200, -400], 1]);
  hero.virtualInput = { x: -1, y: 0 };
  seconds(1);
  // The input set while the ground is hidden moves nobody, yet it is kept: once the ground is
  // back, one second at 200 takes him from 200 to 0.
  expect(placeOf(hero)).toEqual([200, -400]);
  ground.node.active = true;
  seconds(1);
  expect(placeOf(hero)).toEqual([0, -400]);
});

test('a stick steers him to the edge, and a reset stick wants a new touch', async () => {
  await open('boss');
  seconds(0.2);
  const { joystick: stick } = ground;
  touches.start(1, 300, 300);
  touches.move(1, 600, 300);
  expect([stick!.virtualInput, stick!.thumbnail.x]).toEqual([{ x: 1, y: 0 }, 130]);
  seconds(0.5);
  expect([placeOf(hero), hero.isWalking]).toEqual([[100, -400], true]);
  seconds(5);
  // Five seconds would carry him 1000 further; the edge of the walkable part holds him at 560.
  expect(placeOf(hero)).toEqual([560, -400]);
  touches.end(1, 600, 300);
  expect([stick!.virtualInput, hero.isWalking, stick!.joyStickBg.active]).toEqual([
    { x: 0, y: 0 },
    false,
    false,
  ]);

  touches.start(1, 300, 300);
  stick!.onTouchEnd();
  // After the reset the first move doesn't steer, although the finger is far from where it
  // started; the next one, 10 further left, does.
  touches.move(1, 100, 300);
  seconds(0.2);
  expect(placeOf(hero)).toEqual([560, -400]);
  touches.move(1, 90, 300);
  seconds(0.1);
  expect(hero.node.x).toBeLessThan(560);
});

test('the picture follows the hero as far as there is ground, and the finger until he walks again', () => {
  const middle = () => Math.round(-ground.stage.x);
  hero.node.x = 300;
  seconds(3);
  expect(middle()).toBe(300);
  hero.node.x = 1000;
  seconds(3);
  // The hero is at 1000, but the picture stops where the stage ends. Dragging by 200 then shows
  // 550, and that holds while he stands; walking clears the offset, and the picture returns to
  // 750.
  expect(middle()).toBe(750);
  touches.start(1, 400, 300);
  touches.move(1, 600, 300);
  touches.end(1, 600, 300);
  seconds(1);
  expect([middle(), hero.isWalking]).toEqual([550, false]);
  hero.walkTo({ x: 990, y: -400 }, 3);
  seconds(3);
  expect(middle()).toBe(750);
});

test('a new line stays its whole time, and talk goes on once however often it is asked for', () => {
  const { speech } = hero;
  speech.say('第一句');
  seconds(3);
  speech.say('第二句');
  seconds(2);
  // Five seconds in, the first line's four are over. The second restarted the timer at three, so
  // the bubble closes at seven.
  expect([speech.isOpen, speech.text.text]).toEqual([true, '第二句']);
  seconds(2.1);
  expect(speech.isOpen).toBe(false);

  const random = vi.spyOn(application, 'random').mockReturnValue(0);
  const nextLine = vi.fn(() => '汪');
  for (let i = 0; i < 3; i++) speech.talk(nextLine, [10, 20]);
  seconds(39);
  // With random at 0 each pause is 10, and a line stays 4: the calls fall at 10, 24 and 38
  // seconds. Were the three requests to keep timers of their own, there would be nine.
  expect(nextLine).toHaveBeenCalledTimes(3);
  random.mockRestore();
});

test('what is said at the edge of the screen can be read; who is out of sight is not heard', () => {
  const { speech } = hero;
  hero.node.x = 1110;
  seconds(3);
  speech.say('欢迎回家，冒险者！', 60);
  seconds(0.1);
  const right = () => speech.bubble.worldBox.x + speech.bubble.worldBox.width;
  expect([speech.node.worldPosition.x > 700, right() < 750]).toEqual([true, true]);
  touches.start(1, 100, 300);
  touches.move(1, 500, 300);
  touches.end(1, 500, 300);
  seconds(0.1);
  // The bubble shifts by at most half its width to stay readable. The drag moves the hero 400 to
  // the right, more than that shift can make up for, so the bubble leaves the screen with him.
  expect(speech.bubble.worldBox.x).toBeGreaterThan(750);
});

test('a pet sets out when its owner is far, stops near him, and goes with him', () => {
  hero.setPet(1);
  const { pet } = hero;
  const away = () => Math.round(hero.node.x - pet!.node.x);
  expect(away()).toBe(130);
  hero.node.x += 40;
  seconds(1);
  // 170 is still within the 180 at which a standing pet sets out. Another 20 make 190, and once
  // walking it goes on until 130 or less is left.
  expect(away()).toBe(170);
  hero.node.x += 20;
  seconds(1);
  expect(away()).toBeLessThanOrEqual(130);
  hero.setPet(2);
  expect(hero.pet).toBe(pet);
  hero.node.active = false;
  expect(pet!.node.active).toBe(false);
  hero.node.destroy();
  game.step(0);
  expect(pet!.valid).toBe(false);
});

test('others come, go and move by the word of the server', () => {
  const { crowd } = ground;
  const place = { x: 100, y: -300 };
  const friend = crowd.enter({ id: 5, name: '小山' }, place);
  expect([crowd.enter({ id: 5 }, { x: 0, y: 0 }), friend.nameTxt.text]).toEqual([friend, '小山']);

  crowd.move(5, { x: 160, y: -300 });
  seconds(0.25);
  expect(placeOf(friend)).toEqual([130, -300]);
  seconds(0.25);
  // News that come every half a second keep him running without a stop.
  for (let i = 1; i <= 4; i++) {
    crowd.move(5, { x: 160 + i * 60, y: -300 });
    seconds(0.5);
    // `100 + i * 60` is the target of the round before: he has passed it and is still on his way
    // to the new one.
    expect([friend.isWalking, friend.node.x > 100 + i * 60]).toEqual([true, true]);
  }
  crowd.move(5, { x: -900, y: -300 });
  expect(placeOf(friend)).toEqual([-900, -300]);

  crowd.leave(friend, { x: -1100, y: -300 }, 1);
  // A leaving figure gives up its id at once, while it still walks off. The same id can enter
  // again, and the end of the old figure must not take the new one along.
  expect(crowd.find(5)).toBeUndefined();
  const again = crowd.enter({ id: 5 }, place);
  seconds(1.1);
  expect([friend.valid, again.valid]).toEqual([false, true]);
  crowd.keep([{ id: 6 }]);
  // `keep` removes whoever isn't listed but brings in nobody for id 6. The hero, placed without an
  // id, isn't among these figures.
  expect(crowd.figures).toEqual([]);
});

test('who stands further down is in front, and larger; who is out of sight is not drawn', () => {
  const { crowd, standing } = ground;
  const far = crowd.enter({ id: 1 }, { x: 0, y: 60 });
  const near = crowd.enter({ id: 2 }, { x: 0, y: -500 });
  // The hero stands at x 0, so the picture's middle is there too, and 900 lies beyond half the
  // window and its margin.
  const outside = crowd.enter({ id: 3 }, { x: 900, y: -300 });
  seconds(0.1);
  const order = standing.drawOrder.filter(node => [far.node, near.node, hero.node].includes(node));
  expect(order).toEqual([far.node, hero.node, near.node]);
  expect(far.stature.scaleX).toBeLessThan(near.stature.scaleX);
  expect([near.stature.active, outside.stature.active]).toEqual([true, false]);
});
