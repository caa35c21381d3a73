/*
 * Plays a one-second clip on the silent output, whose timers run on game steps, to check playing,
 * pausing, looping and the end of a scene.
 */
import { beforeEach, expect, test } from 'vitest';
import { AudioClip } from './asset';
import { game } from './game';
import { Node } from './node';
import { AudioSource } from './sound';

const run = (seconds: number) => {
  for (let i = 0; i < Math.round(seconds * 10); i++) game.step(0.1);
};

let source: AudioSource;
const clip = new AudioClip('bell', 'bell.mp3', 1);

beforeEach(() => {
  game.loadScene('test');
  const node = new Node();
  source = node.addComponent(AudioSource, { clip });
  game.scene.addChild(node);
});

test('a clip plays for its length, without its pauses, and a loop until it is stopped', () => {
  source.play();
  // Of the clip's second, 0.6 goes by before the pause and 0.3 after it, so it still sounds with
  // 0.1 left; the 2 seconds of pause take nothing away.
  run(0.6);
  source.pause();
  run(2);
  expect(source.playing).toBe(false);
  source.play();
  run(0.3);
  expect(source.playing).toBe(true);
  run(0.3);
  expect(source.playing).toBe(false);
  source.loop = true;
  source.play();
  run(5);
  expect(source.playing).toBe(true);
  source.stop();
  expect(source.playing).toBe(false);
});

test('the sound ends with the scene', () => {
  source.loop = true;
  source.play();
  game.loadScene('next');
  // Disposal sets the clip to null, which gives back the source's one reference.
  expect([source.playing, clip.refCount]).toEqual([false, 0]);
  source.play();
  expect(source.playing).toBe(false);
});
