/*
 * Checks how clips play: when marks call their methods, how parts and hung nodes follow, and how
 * long a model is held. A test builds its nodes, starts a clip, moves time by hand with
 * `game.step` and compares the outcome, often the `log` that `Relay` and the clip events write to.
 * The log and the `hero` model are shared by the tests, so `beforeEach` loads a new scene and
 * empties the log, and reference counts come out right only when earlier figures have let go of
 * the model.
 */
import { beforeEach, expect, test } from 'vitest';
import { JsonAsset, SpriteFrame } from '../asset';
import type { ClipData } from '../clip-data';
import { Component } from '../component';
import { game } from '../game';
import { Node } from '../node';
import { copyNode } from '../prefab';
import { ModelView } from './model';
import { clipsOf, NodeAnimation } from './node-animation';
import { Model } from './rig';

const log: string[] = [];

/**
 * Sits on the animated node, since marks call methods on the components there. The defaults make a
 * mark without `args` show as `hit0`.
 */
class Relay extends Component {
  onHitEvent(value = 0, text = '') {
    log.push(`hit${value}${text}`);
  }
}

/**
 * In `attack`, two marks lie 0.01 apart so that one frame can pass both, and `nobodyKnows` is no
 * method of `Relay`: it must leave no trace and not hold up what follows. The last mark is at the
 * very end of the clip and is due before the end is told.
 */
const clips: Record<string, ClipData> = {
  idle: {
    length: 1,
    loop: true,
    tracks: {
      body: {
        y: [
          [0, 0],
          [0.5, 10],
          [1, 0],
        ],
      },
    },
  },
  attack: {
    length: 0.5,
    tracks: {
      body: {
        x: [
          [0, 0],
          [0.5, 50],
        ],
        angle: [[0, 90]],
      },
    },
    marks: [
      { time: 0, method: 'onHitEvent', args: [1] },
      { time: 0.24, method: 'onHitEvent', args: [2, 'x'] },
      { time: 0.25, method: 'nobodyKnows' },
      { time: 0.5, method: 'onHitEvent' },
    ],
  },
  spin: { length: 0.1, loop: true, tracks: {}, marks: [{ time: 0.05, method: 'onHitEvent' }] },
};

const data = {
  size: [100, 100] as [number, number],
  root: {
    name: 'body',
    image: 'body',
    at: [0, 5] as [number, number],
    children: [{ name: 'hand', at: [10, 0] as [number, number] }],
  },
  clips,
};
const model = new Model('hero', data, new Map());

/**
 * The listeners go on after the model is set, because setting a model makes new `Clips` and
 * listeners on the old ones would hear nothing more.
 */
function figure(): { node: Node; view: ModelView } {
  const node = new Node('model');
  const view = node.addComponent(ModelView, { model });
  node.addComponent(Relay);
  game.scene.addChild(node);
  view.clips.on('finished', clip => log.push(`${clip.name} finished`));
  view.clips.on('last-frame', clip => log.push(`${clip.name} last`));
  return { node, view };
}

/**
 * Empties the log while reading it, so each call shows only what came since the one before.
 */
const took = () => log.splice(0).join(' ');

beforeEach(() => {
  game.loadScene('test');
  log.length = 0;
});

test.each([
  ['one long frame after another', [0.1]],
  ['frames that fall on the marks', [0.08, 0.02]],
  ['uneven frames', [0.013, 0.07, 0.1, 0.001]],
])('every mark calls its method once and in order: %s', (_, frames) => {
  const { view } = figure();
  view.clips.play('attack');
  // The speed belongs to this figure's own `Clip`, so other tests that use the same data still run
  // at 1. With frames of 0.1 the clip stands at 0.2, then 0.4, then its end: the second frame
  // passes the marks at 0.24 and 0.25 together.
  view.clips.get('attack')!.speed = 2;
  // Far more frames than the clip needs, to show that nothing is called again after the end.
  for (let i = 0; i < 100; i++) game.step(frames[i % frames.length]!);
  expect(took()).toBe('hit1 hit2x hit0 attack last attack finished');
  expect(view.clips.playing).toBe(false);
});

test('a clip that loops never finishes; all rounds of a long frame count', () => {
  const { view } = figure();
  view.clips.play('spin');
  view.clips.get('spin')!.speed = 2.5;
  // 0.1 seconds at speed 2.5 are 0.25 seconds of a clip 0.1 long: marks at 0.05, 0.15 and 0.25,
  // with two ends of rounds between them.
  game.step(0.1);
  expect(took()).toBe('hit0 spin last hit0 spin last hit0');
});

test('methods are looked up when the mark comes; a clip that gives way is silent from then on', () => {
  const { node, view } = figure();
  const relay = node.getComponent(Relay)!;
  view.clips.play('attack');
  game.step(0.1);
  // Replaced on the instance while the clip runs, so a method looked up when `play` was called
  // would still log `hit2x`. Its cross-fade changes the playhead, which makes `#reach` return
  // false and silences the rest of `attack`.
  relay.onHitEvent = value => {
    log.push(`mine${value}`);
    view.clips.crossFade('idle');
  };
  // The second of these frames meets the mark at 0.24 and leaves 0.06 over. The next one gives
  // `idle` 0.1 + 0.06, and two more bring it to 0.36.
  for (let i = 0; i < 5; i++) game.step(0.1);
  expect(took()).toBe('hit1 mine2');
  // The new clip had the rest of the frame as well.
  expect(view.clips.time).toBeCloseTo(0.36);
});

test('a clip stands still while paused, and while its node is inactive', () => {
  const { node, view } = figure();
  view.clips.play('attack');
  game.step(0.1);
  view.clips.pause();
  game.step(0.1);
  view.clips.resume();
  node.active = false;
  game.step(0.1);
  // `onLoad` does not run a second time when the node wakes, so `attack` goes on from 0.1 and is
  // not replaced by the first clip.
  node.active = true;
  game.step(0.1);
  expect(view.clips.time).toBeCloseTo(0.2);
  // The next frame would pass the mark at 0.24; a node that is ending must not be called any more.
  node.destroy();
  game.step(0.1);
  expect(took()).toBe('hit1');
});

test('unknown clips change nothing; clips can be added from elsewhere and go into copies', () => {
  const { node, view } = figure();
  view.clips.play('idle');
  expect([view.clips.play('fly'), view.clips.current?.name]).toEqual([false, 'idle']);
  view.clips.add('fly', { length: 1, tracks: {} });
  // The copy takes the clip list as it is now, `fly` included, but has its own playhead: playing
  // there leaves the original on `idle`. It also takes its own reference to the model, hence the
  // count of 2.
  const copy = copyNode(node);
  expect(clipsOf(copy)?.play('fly')).toBe(true);
  expect([view.clips.current?.name, model.refCount]).toEqual(['idle', 2]);
  copy.destroy();
  node.destroy();
  // Destroying only puts the nodes in a queue. The references are given back in `dispose`, at the
  // end of the frame.
  game.step(0.1);
  expect(model.refCount).toBe(0);
});

test('parts take their places when asked, hung nodes at all times', () => {
  const { view } = figure();
  const effect = new Node('effect');
  view.clips.play('attack');
  view.hang(effect, 'hand');
  for (let i = 0; i < 3; i++) game.step(0.1);
  // Moved by 30, raised by 5, and turned by 90 degrees with the body.
  expect([effect.x, effect.y, effect.angle].map(Math.round)).toEqual([30, 15, 90]);
  // The old pose stands still at 90 degrees while it fades. After 0.1 of 0.2 seconds both layers
  // weigh half, and `idle` has no angle, which leaves 45.
  view.clips.crossFade('idle', 0.2);
  game.step(0.1);
  expect(effect.angle).toBeCloseTo(45);
});

test('a worn model stands where the part is, in place of what the figure has there', () => {
  const frame = (name: string) => new SpriteFrame(name, 'page', 10, 10);
  const held = {
    name: 'hand',
    at: [20, 0] as [number, number],
    children: [{ name: 'stick', image: 'stick' }],
  };
  const bearer = new Model(
    'bearer',
    { size: [1, 1], root: { name: 'root', children: [held] }, clips: {} },
    new Map([['stick', frame('stick')]]),
  );
  const sword = new Model(
    'sword',
    { size: [1, 1], root: { name: 'root', image: 'sword', at: [5, 0] }, clips: {} },
    new Map([['sword', frame('sword')]]),
  );
  // This node is in no scene and gets no frames: `parts` works out the pose when asked.
  const view = new Node().addComponent(ModelView, { model: bearer });
  const seen = () => view.parts.map(part => [part.frame?.name, part.tx]);
  expect(seen()).toEqual([['stick', 20]]);
  // Wearing drops the built rig, so the next look at `parts` builds another. The sword's own
  // offset of 5 adds to the hand's 20, and the stick is hidden until the place is free again.
  view.wear('hand', sword);
  expect([seen(), sword.refCount]).toEqual([[['sword', 25]], 1]);
  view.wear('hand', null);
  expect([seen(), sword.refCount]).toEqual([[['stick', 20]], 0]);
});

test('ordinary nodes move by clips, and keep what no clip has keys for', () => {
  const card = new Node('card');
  const face = new Node('face');
  face.setPosition(7, 8);
  card.addChild(face);
  const table = new JsonAsset('flip', {
    flip: {
      length: 0.2,
      tracks: {
        '.': {
          scaleX: [
            [0, 1],
            [0.2, 0.5],
          ],
        },
        face: {
          y: [
            [0, 0],
            [0.2, 20],
          ],
        },
      },
      marks: [{ time: 0.1, method: 'onHitEvent', args: [5] }],
    },
  });
  card.addComponent(Relay);
  const animation = card.addComponent(NodeAnimation, { table });
  animation.clips.once('finished', () => log.push('done'));
  game.scene.addChild(card);
  // The clip is over after two frames; the third must change nothing. `x` has no keys and keeps
  // each value given here, while `y` adds its 20 to the 8 where the face stood.
  for (let i = 0; i < 3; i++) {
    face.x = 70 + i;
    game.step(0.1);
  }
  expect([card.scaleX, card.scaleY, face.x, face.y]).toEqual([0.5, 1, 72, 28]);
  expect(took()).toBe('hit5 done');
  // Placed anew between two rounds, a node moves from there; one that nobody touched comes back to its old rest.
  face.y = 100;
  // The 100 differs from the 28 last set and becomes the new rest, so half the clip gives 110.
  // `scaleX` still has the 0.5 that was set, so its rest stays 1 and half the clip gives 0.75.
  animation.clips.play();
  game.step(0.1);
  expect([card.scaleX, face.y]).toEqual([0.75, 110]);
});
