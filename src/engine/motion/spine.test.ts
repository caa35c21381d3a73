/*
 * Plays short clips on the tracks of a skeleton and checks which listeners are called, and in what
 * order. Listeners write words to a shared log, which is read and compared as one string. The
 * skeleton serves all tests, while view and log start anew for each.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node } from '../node';
import { Spine, SpineView } from './spine';

const spine = new Spine(
  'sprite',
  {
    size: [100, 150],
    root: { name: 'body', image: 'plain' },
    clips: {
      await: { length: 0.2, tracks: {} },
      jump: { length: 0.1, tracks: {}, marks: [{ time: 0.05, method: 'land' }] },
    },
    skins: { skin_2: { body: 'golden' } },
  },
  new Map(),
);

let view: SpineView;
const log: string[] = [];
/**
 * Empties the log as it reads, so each check sees only what came since the last.
 */
const took = () => log.splice(0).join(' ');

beforeEach(() => {
  game.loadScene('test');
  log.length = 0;
  const node = new Node();
  view = node.addComponent(SpineView, { spine });
  game.scene.addChild(node);
});

test('a track that completes tells the general listener, then only its own', () => {
  const a = view.setAnimation(0, 'await')!;
  const b = view.setAnimation(1, 'jump', true)!;
  view.setCompleteListener(() => log.push('replaced'));
  view.setCompleteListener(entry => log.push(`any${entry.track}`));
  view.setTrackCompleteListener(a, () => log.push('a'));
  view.setTrackCompleteListener(b, () => {
    log.push('b');
    view.setTrackCompleteListener(b, null);
  });
  // The loop of 0.1 s completes in every step, the clip of 0.2 s once, in the second.
  for (let i = 0; i < 3; i++) game.step(0.1);
  expect(took()).toBe('any1 b any0 a any1 any1');
});

test('the kinds of events of an entry come in order; own listeners end with it once ends are listened to', () => {
  view.setEventListener((_, event) => log.push(event!.method));
  view.setStartListener(entry => log.push(`start ${entry.animation}`));
  view.setInterruptListener(entry => log.push(`interrupt ${entry.animation}`));
  const jump = view.setAnimation(0, 'jump')!;
  view.setTrackDisposeListener(jump, () => log.push('dispose'));
  game.step(0.06);
  const second = view.setAnimation(0, 'await')!;
  // The new entry starts before the old one is disposed of, as the track is taken over first.
  expect(took()).toBe('start jump land interrupt jump start await dispose');
  view.setTrackEndListener(second, () => log.push('end'));
  view.setTrackDisposeListener(second, () => log.push('dispose'));
  // The end listener set above makes the entry's own listeners go at its end, so its dispose
  // listener stays silent.
  view.clearTracks();
  expect([took(), view.animation]).toEqual(['end', '']);
});

test('unknown names change nothing', () => {
  view.setAnimation(0, 'await', true);
  view.skin = 'skin_2';
  expect(view.setAnimation(0, 'fly')).toBe(null);
  view.skin = 'skin_9';
  expect([view.animation, view.skin, view.height]).toEqual(['await', 'skin_2', 150]);
});
