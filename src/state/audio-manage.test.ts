/*
 * Plays sounds through audioManage into a fake output and compares what is still heard. The output
 * writes each sound as a text into sounding, where pausing and stopping rewrite that text. Clips
 * come from a fake bundle, so a test asks for sounds, lets frames pass for loading, and then looks
 * at heard. The manager is one shared object, so its state is set back before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type BundleSource, setBundleSource } from '#engine/bundle-source';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { setSoundOutput } from '#engine/sound';
import { storage } from '#engine/storage';
import { audioManage } from './audio-manage';

/** Names of what sounds now; "*" marks what is paused. */
const sounding: string[] = [];
let started = 0;

setSoundOutput({
  play({ name }, volume, loop) {
    // The index stays with the sound for good, so stopping blanks its entry instead of removing
    // it, which would shift the others.
    const at = sounding.length;
    const text = `${name}${volume === 1 ? '' : ` ${volume}`}${loop ? ' loop' : ''}`;
    const set = (sound: string) => {
      sounding[at] = sound;
    };
    started++;
    set(text);
    return {
      setVolume() {},
      pause: () => set(`${text}*`),
      resume: () => set(text),
      stop: () => set(''),
    };
  },
});

const sounds = ['a', 'b', 'hit'];
const audio = Object.fromEntries(sounds.map(name => [name, { file: `${name}.wav`, length: 1 }]));
const source: BundleSource = {
  json: async () => ({ audio }),
  picture: async () => ({ width: 0, height: 0 }),
};

/**
 * Loading needs both pending promises and game steps to go on, so the two take turns.
 */
async function frames(count = 4): Promise<void> {
  for (let i = 0; i < count; i++) {
    await new Promise(setImmediate);
    game.step(0.02);
  }
  await new Promise(setImmediate);
}
const heard = () => sounding.filter(Boolean);

beforeEach(() => {
  // Goes first, while the old scene still stands. The switches below come after loadScene, because
  // setting them builds the node in the running scene.
  audioManage.onDestroy();
  game.loadScene('test');
  setBundleSource(source);
  resources.releaseAll();
  sounding.length = 0;
  started = 0;
  storage.remove('set_sound');
  storage.remove('set_music');
  audioManage.isEffect = true;
  audioManage.isBackground = true;
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

it('plays the music asked for last, and does not start it anew', async () => {
  void audioManage.play('a');
  void audioManage.play('b', 0.5);
  await frames();
  expect(heard()).toEqual(['b 0.5 loop']);
  void audioManage.play('b', 0.5);
  await frames();
  expect(started).toBe(1);
  // A clip that cannot be loaded leaves the music before it playing, although currentSound has
  // already changed.
  void audioManage.play('none');
  await frames();
  expect(heard()).toEqual(['b 0.5 loop']);
});

it.each([
  ['0', 0],
  ['1', 2],
  ['', 2],
])('obeys the switch of effects: "%s"', async (stored, count) => {
  if (stored) storage.set('set_sound', stored);
  void audioManage.playOneShot('hit');
  void audioManage.playLoopAudio('hit');
  await frames();
  expect(heard()).toHaveLength(count);
});

it('holds the music back while it is switched off', async () => {
  storage.set('set_music', '0');
  void audioManage.play('a');
  await frames();
  // Starting the clip read the stored "0" and turned the music off, so resume does nothing. The
  // setter below does not look at the store, and starts the clip that was kept.
  audioManage.resume();
  expect(heard()).toEqual([]);
  audioManage.isBackground = true;
  expect(heard()).toEqual(['a loop']);
  audioManage.isBackground = false;
  expect(heard()).toEqual(['a loop*']);
});

it('does not start a loop that was stopped before its clip came', async () => {
  void audioManage.playLoopAudio('hit');
  audioManage.stopLoopAudio();
  await frames();
  expect(heard()).toEqual([]);
});

it('ends with the scene and builds itself anew in the next', async () => {
  void audioManage.play('a');
  await frames();
  game.loadScene('next');
  expect([heard(), audioManage.isLoad]).toEqual([[], false]);
  // The node went with its scene, but currentSound outlives it and can be asked for again.
  void audioManage.play(audioManage.currentSound);
  await frames();
  expect(heard()).toEqual(['a loop']);
});
