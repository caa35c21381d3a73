/*
 * Steps a scene through time and compares how many particles live with numbers reckoned by hand.
 * The helpers build clouds in a fresh scene and move it on in steps of 0.01 s. Time adds up within
 * a test, so the order of the checks matters.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node } from '../node';
import { type ParticleSettings, ParticleView } from './particles';

beforeEach(() => {
  game.loadScene('test');
});

function cloud(settings: ParticleSettings, simulationSpeed = 1): ParticleView {
  const node = new Node();
  const view = node.addComponent(ParticleView, { settings, simulationSpeed });
  game.scene.addChild(node);
  return view;
}

const count = (view: ParticleView, seconds: number) => {
  for (let i = 0; i < Math.round(seconds * 100); i++) game.step(0.01);
  return view.particles.length;
};

test('as many particles fly as rate, life, bursts and capacity allow', () => {
  const stream = cloud({ rateOverTime: 20, startLifetime: 0.5, duration: 2 });
  const bursts = cloud({
    rateOverTime: 0,
    startLifetime: 0.5,
    bursts: [{ time: 0.25, count: 30, repeatCount: 2, repeatInterval: 1 }],
    capacity: 25,
  });
  // The stream has births 0 to 6, below 0.33 * 20 = 6.6; capacity cuts the burst's 30.
  expect([count(stream, 0.33), bursts.particles.length]).toEqual([7, 25]);
  expect([count(stream, 0.7), bursts.particles.length]).toEqual([10, 0]);
  expect([count(stream, 0.3), bursts.particles.length]).toEqual([10, 25]);
  expect([count(stream, 1.3), stream.playing]).toEqual([0, false]);
});

test('speed counts, and a stop lets what flies end its way', () => {
  const slow = cloud({ rateOverTime: 10, startLifetime: 1, startSpeed: 100, shape: { arc: 0 }, loop: true });
  const fast = cloud(slow.settings, 2);
  count(slow, 0.42);
  // With no arc all fly straight up: 84 against 42 after 0.42 s.
  expect(fast.particles[0]!.y).toBeCloseTo(2 * slow.particles[0]!.y);
  slow.stop();
  // At 1.32 s only the birth at 0.4 is younger than 1 s.
  expect([count(slow, 0.9), slow.playing]).toEqual([1, true]);
  expect([count(slow, 0.3), slow.playing]).toEqual([0, false]);
  slow.play();
  expect(count(slow, 0.45)).toBe(5);
});
