/*
 * Follows shields and recoveries through time, comparing what gets through to the hero, what
 * bursts do to the foe and which buffs remain. The runs add up within a case, so each reading
 * belongs to the sum of the seconds before it. A shield worth 10_000 holds 1000, a tenth of the
 * health.
 */
import { expect, it } from 'vitest';
import { type BuffCase, boutWith, buffRow, suffer } from '../../testing/bout';
import { BuffType } from '../buff-type';

const { ice, xy, noweapon, jl } = BuffType;

it.each<BuffCase>([
  [
    '219 shields, and resists controls for its own time',
    { type: 219, addAttr: [10_000, 2, 100_000, 4] },
    bout => {
      const { hero, foe } = bout;
      const isStunned = () => hero.addBuff(foe, buffRow({ type: xy, sustainTime: 1 })) !== null;
      // At 0 seconds both protections hold. At 3 the shield's 2 seconds are over but the
      // resistance still refuses the stun, and at 4.1 that has ended too.
      const first = [suffer(bout, 400), isStunned()];
      bout.run(3);
      const second = [suffer(bout, 400), isStunned()];
      bout.run(1.1);
      return [...first, ...second, isStunned()];
    },
    [0, false, 400, false, true],
  ],
  [
    '307 bursts once, when its shield breaks',
    { type: 307, addAttr: [10_000, 0, 2, 3, 150_000], sustainTime: 10 },
    bout => {
      const { foe } = bout;
      bout.run(3);
      // The shield has 600 left after the first blow, so 100 of the 700 get through and the burst
      // takes 1500. Running past the row's 10 seconds shows that no second burst follows.
      const burst = [suffer(bout, 400), foe.hp, suffer(bout, 700), foe.hp, foe.getBuffByType(ice)?.time];
      return [...burst, bout.run(8).foe.hp];
    },
    [0, 10_000, 100, 8500, 3, 8500],
  ],
  [
    '307 bursts when its time is over',
    { type: 307, addAttr: [10_000, 0, 4, 3, 150_000], sustainTime: 2 },
    bout => [bout.foe.hp, bout.run(2.1).foe.hp, !!bout.foe.getBuffByType(noweapon)],
    [10_000, 8500, true],
  ],
  [
    '308 bursts twice when its shield breaks, once when that runs out',
    { type: 308, addAttr: [10, 10_000, 4, 50_000, 150_000] },
    bout => {
      const { foe } = bout;
      suffer(bout.run(1), 1000);
      // The bout is truthy, so && merely puts the run before the readings. Two bursts of 500 leave
      // 9000.
      const broken = bout.run(0) && [foe.hp, Math.round(foe.getBuffByType(ice)!.time * 10)];
      // The next one comes ten seconds after the first.
      return [broken, suffer(bout.run(5), 10), bout.run(5) && suffer(bout, 10), bout.run(4).foe.hp];
    },
    [[9000, 15], 10, 0, 8500],
  ],
  [
    '401 shields in need, again after a rest',
    { type: 401, addAttr: [50_000, 10_000, 10] },
    bout => [
      suffer(bout, 4000),
      suffer(bout, 1000),
      suffer(bout, 1000),
      suffer(bout, 100),
      suffer(bout.run(10), 100),
      suffer(bout, 100),
    ],
    [4000, 1000, 0, 100, 100, 0],
  ],
  [
    '226 cleanses after a while, looking at two buffs each time',
    { type: 226, addAttr: [3, 2, 2] },
    bout => {
      const { hero, foe } = bout;
      // The hero lays one of the three himself. After 2.9, 5, 7 and 9 seconds 3, 2, 1 and 1
      // remain, so as many go as the foe laid.
      for (const by of [hero, foe, foe]) bout.lay({ type: jl, addAttr: [0], sustainTime: 60 }, hero, by);
      return [2.9, 2.1, 2, 2].map(seconds => bout.run(seconds).hero.getAllBuffByType(jl).length);
    },
    [3, 2, 1, 1],
  ],
])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

// Two heals fit into 4.5 seconds, each a fifth of the missing health: 1000 of 5000, then 800 of
// 4000, hence 6800.
it.each([
  [0, 5000],
  [1, 6800],
  [2, 5000],
])('49 wins health back against bosses alone (fight %i)', (fType, left) => {
  const bout = boutWith({ type: 49, addAttr: [2, 20_000] });
  bout.field.fType = fType;
  bout.hero.hp = 5000;
  expect(bout.run(4.5).hero.hp).toBe(left);
});
