/*
 * Checks how nodes fit themselves to screens of different shapes, how windows spring and hold
 * their place, and how touches pass through a layer on top. The tests share one engine scene and
 * one screen, so the scene is loaded anew before each test and the screen size put back after it.
 * Time moves only through `game.step` and `seconds`.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { touches } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { Widget } from '#engine/ui/widget';
import { playerData } from '#state/player-data';
import { nodeIn, seconds, uiScene } from '#tests/ui-scene';
import { KeepsTop } from '../kit/keeps-top';
import { ViewObject } from '../views/view-object';
import { FullScene, NodeFullScene, NodeScale, PCWidget } from './screen-fit';
import { SysInput } from './sys-input';
import { WinPopUp } from './win-pop-up';

beforeEach(() => {
  game.loadScene('test');
});
afterEach(() => screen.resize(750, 1334));

function sized(width: number, height: number): Node {
  const node = nodeIn(game.scene, 'node');
  node.setSize(width, height);
  return node;
}

test.each([
  { pixels: [750, 1334], full: [750, 1334], scale: 1, bottom: -30 },
  { pixels: [750, 1624], full: [750, 1624], scale: 1, bottom: 0 },
  // Low screens show the whole height and more than the design width.
  { pixels: [768, 1024], full: [1000.5, 1334], scale: 0.75, bottom: -30 },
])('on $pixels nodes are fitted', ({ pixels: [width = 0, height = 0], full, scale, bottom }) => {
  // Comes before the components are added, as most of them read the screen just once, in `onLoad`.
  // At 768 by 1024 the width is 1334 * 768 / 1024 = 1000.5, and the scale 750 / 1000.5, about
  // 0.75.
  screen.resize(width, height);
  const screenful = sized(10, 10);
  screenful.addComponent(NodeFullScene);
  expect([screenful.width, screenful.height]).toEqual(full);
  const narrow = sized(750, 100);
  narrow.addComponent(Widget);
  narrow.addComponent(NodeScale);
  expect([narrow.scaleX, narrow.scale.z]).toEqual([expect.closeTo(scale, 3), 1]);
  const footed = sized(750, 100).addComponent(Widget, { bottom: 5 });
  footed.node.addComponent(PCWidget);
  // `PCWidget` sets the edge in `start`, which waits for a frame. 1334 / 750 is about 1.779, just
  // under its limit of 1.78, hence -30.
  game.step(0);
  expect(footed.bottom).toBe(bottom);
  const scenery = sized(500, 500);
  scenery.addComponent(FullScene);
  expect(500 * scenery.scaleX).toBe(Math.max(...full));
});

test('a window springs and comes to rest, also when it is opened again meanwhile', () => {
  const node = sized(10, 10);
  node.setScale(2);
  node.addComponent(WinPopUp);
  game.step(0);
  seconds(0.1);
  expect(node.scaleX).toBeCloseTo(2.1);
  node.active = false;
  node.active = true;
  seconds(0.2);
  // The second spring has run two steps from the kept rest of 2: 2 * 0.95 = 1.9. Had it taken the
  // 2.1 of the broken-off one as its rest, this would be 1.995.
  expect(node.scaleX).toBeCloseTo(1.9);
  seconds(0.2);
  expect(node.scaleX).toBe(2);
});

test('a window that still waits for its content springs when the player sees it', () => {
  const viewManage = uiScene();
  const view = nodeIn(viewManage.layer0, 'view').addComponent(ViewObject, { isComing: true, viewManage });
  const window = nodeIn(view.node, 'window');
  window.addComponent(WinPopUp);
  seconds(0.1);
  expect(window.scaleX).toBe(1);
  view.appear();
  seconds(0.1);
  expect(window.scaleX).toBeCloseTo(1.05);
});

test('once touched, a window keeps its upper edge while its height changes', () => {
  const around = sized(750, 1334);
  const window = nodeIn(around, 'window');
  window.setSize(660, 600);
  window.addComponent(Widget, { centerY: 0 });
  window.addComponent(KeepsTop);
  const topAt = (height: number) => {
    window.height = height;
    game.step(0);
    return window.y + height / 2;
  };
  expect([topAt(500), topAt(600)]).toEqual([250, 300]);
  touches.start(1, 0, 0);
  // At a height of 1100 an upper edge at 300 would put the lower one at -800, beyond the -667 of
  // the surrounding node. The expected 483 leaves it at -617.
  touches.end(1, 0, 0);
  // Too high for the room below, it moves up as far as it must.
  expect([topAt(200), topAt(800), topAt(1100)]).toEqual([300, 300, 483]);
  // The edge from the time of the touch is kept, not the 483 it was pushed to.
  expect(topAt(400)).toBe(300);
  window.active = false;
  window.active = true;
  expect(topAt(400)).toBe(200);
});

test('touches are noted and go on to the button underneath', () => {
  const button = sized(100, 100);
  button.addComponent(Button);
  let clicks = 0;
  button.on('click', () => clicks++);
  // Added after the button and larger, so it gets the touch first.
  sized(2000, 2000).addComponent(SysInput);
  game.step(0);
  playerData.lastClickTime = 0;
  touches.start(1, 0, 0);
  touches.end(1, 0, 0);
  expect([clicks, playerData.lastClickTime > 0]).toEqual([1, true]);
});
