/*
 * Plays one seeded fight per attribute and prints what happened in it, so the effect of each
 * attribute can be read by comparing lines. The first row, `[0, 0]`, adds nothing and serves as
 * the measure for the rest. A row loads a fresh field, a hero with the attribute raised and a foe
 * without it, wraps four methods of both to count their calls, then steps the game until one falls
 * or thirty seconds of play are over.
 */
import { test } from 'vitest';
import { ffManage } from '#battle/field/ff-manage';
import { loadEffects } from '#battle/field/preload';
import { StatusType } from '#battle/units/unit-kinds';
import { game } from '#engine/game';
import { contextOf } from '#server/context';
import { fighterOf } from '#server/fight-records';
import { tables } from '#server/tables';
import { startPlay } from '../play/bench';

const FRAME = 1 / 30;
/**
 * Loads may need frames to finish, so the game is stepped while waiting. `done` handles failure
 * too, or a rejected load would loop forever; returning the promise then passes the error on.
 */
async function loaded<T>(loading: Promise<T>): Promise<T> {
  let here = false;
  const done = () => {
    here = true;
  };
  loading.then(done, done);
  while (!here) {
    game.step(FRAME);
    await new Promise(setImmediate);
  }
  return loading;
}
test('duel', async () => {
  const play = await startPlay();
  const base = fighterOf(play.player.id, contextOf(play.player))!;
  console.log(JSON.stringify(base));
  for (const [id, value] of [
    [0, 0],
    ...tables.attrRef.map(r => [r.id, r.id <= 4 ? 0 : 20_000]),
  ] as number[][]) {
    const t0 = performance.now();
    game.loadScene('fight');
    const field = await loaded(ffManage.loadFF('fight/jjcFight'));
    Object.assign(field, { isWatched: false, fType: 1 });
    const skills = [1, 3, 5, 7, 12].map(n => ({ id: 1100 + n, value: 1, valueEx: 1, type: 1 }));
    // Attributes up to 4 get an addition of 0, so attribute 2 stays at 30000 in its own row.
    const attrs = { ...base.attrs, 2: 30000 };
    const hero = await loaded(
      ffManage.loadRole(field, {
        ...base,
        skills,
        attrs: { ...attrs, [id!]: ((attrs as Record<number, number>)[id!] ?? 0) + value! },
      }),
    );
    const foe = await loaded(
      ffManage.loadRole(
        field,
        { ...base, skills, id: 77, attrs: { ...attrs, 2: 30000, 14: 20000, 40: 20000 } },
        undefined,
        true,
      ),
    );
    field.setAB(hero, [hero], [foe]);
    foe.node.x = 2;
    await loaded(loadEffects(field, [hero, foe]));
    game.scene.addChild(field.node);
    game.step(FRAME);
    // The same seed in each row, set before the pause ends, keeps luck from differing between
    // rows.
    field.seed(1);
    field.pause = false;
    let held = 0;
    const tally: Record<string, number> = {};
    const count = (n: string, v = 1) => {
      tally[n] = (tally[n] ?? 0) + v;
    };
    for (const [name, unit] of [
      ['hero', hero],
      ['foe', foe],
    ] as const) {
      // The originals are taken before they are replaced; the wrappers call them with `unit` as
      // `this`.
      const { floatNum, floatWord, useSkill, dedHp } = unit;
      unit.floatNum = (d, icon) => {
        count(`${name} icon${icon}`);
        floatNum.call(unit, d, icon);
      };
      unit.floatWord = (icon, a, b) => {
        count(`${name} word${icon}`);
        floatWord.call(unit, icon, a, b);
      };
      unit.useSkill = (target, skill) => {
        count(`${name} casts ${skill.__skill.Id}`);
        useSkill.call(unit, target, skill);
      };
      unit.dedHp = (...a) => {
        const x = dedHp.apply(unit, a);
        count(`${name} lost`, x);
        return x;
      };
    }
    for (let f = 0; f < 30 / FRAME && hero.isAlive && foe.isAlive; f++) {
      game.step(FRAME);
      if (foe.currentState === StatusType.ice) held++;
    }
    console.log(
      id,
      tables.attrRef.find(r => r.id === id)?.name,
      JSON.stringify(tally),
      'held',
      held,
      (performance.now() - t0).toFixed(0),
      'ms',
      field.getRunTime().toFixed(1),
    );
  }
});
