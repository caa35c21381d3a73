/*
 * Checks which skill each AI picks and how often it acts, in a small bout of a hero against a foe.
 * `minded` gives the hero the AI, skills and buffs under test. The choosing tests then call
 * `findRightSkill` directly, while the timing tests let the bout run and watch spies and state.
 */
import { expect, it, vi } from 'vitest';
import { overallEventTarget } from '#state/overall-event-target';
import { BuffType } from '../buffs/buff-type';
import { Bout, buffRow, skillOf } from '../testing/bout';
import { CAI } from './c-ai';
import type { FSkillData } from './casts/f-skill-data';
import { EnemyAI, RoleEnemyAi } from './enemy-ai';
import { RoleAI } from './role-ai';
import { StatusType } from './unit-kinds';

const active = () => skillOf({ Id: 1, type: 1, attackScope: 5 });
const special = () => skillOf({ Id: 10, type: 10, attackScope: 5 });
const weapon = (attackScope = 3) => skillOf({ Id: 5, type: 5, attackScope });

/** The foe stands two steps away. */
function minded(type: new () => CAI, skills: FSkillData[], buffs: number[] = []) {
  const bout = new Bout();
  const ai = bout.hero.node.addComponent(type, { cobject: bout.hero });
  bout.hero.setSkills(skills);
  for (const type of buffs) bout.hero.addBuff(bout.hero, buffRow({ type }));
  return { ...bout, bout, ai };
}

const { cm_debuff, noweapon } = BuffType;

// The result reads `status:Id`, with no Id when nothing was chosen. The foe is 2 away, so a weapon
// with reach 3 gives 2 (cast) and one with reach 1 gives 1 (walk).
it.each<[string, new () => CAI, FSkillData[], string]>([
  ['an active skill first', CAI, [weapon(), active()], '2:1'],
  ['the weapon while skills cool', CAI, [cooling(active()), weapon()], '2:5'],
  ['the walk to a weapon out of reach', CAI, [weapon(1)], '1:5'],
  ['nothing without skills', CAI, [], '0:'],
  ['a special skill first', EnemyAI, [weapon(), active(), special()], '2:10'],
  ['no weapon that cools', EnemyAI, [cooling(weapon())], '0:'],
  ['as heroes do', RoleEnemyAi, [weapon(), special(), active()], '2:1'],
])('chooses %s', (_what, type, skills, choice) => {
  const { ai, foe } = minded(type, skills);
  const { status, skillData } = ai.findRightSkill(foe);
  expect(`${status}:${skillData?.__skill.Id ?? ''}`).toBe(choice);
});

function cooling(skill: FSkillData): FSkillData {
  skill.time = 9;
  return skill;
}

it('keeps its weapon when silenced, and its skills when disarmed', () => {
  const { ai, foe, hero } = minded(CAI, [active(), weapon()], [noweapon]);
  expect(ai.findRightSkill(foe).skillData?.__skill.Id).toBe(1);
  // Both buffs together would leave nothing to choose, so the first has to go before the second is
  // tried.
  hero.clearBuff();
  hero.addBuff(hero, buffRow({ type: cm_debuff }));
  expect(ai.findRightSkill(foe).skillData?.__skill.Id).toBe(5);
});

// Reach 5 times size 0.3 is 1.5, short of the distance of 2; without the size the answer would be
// 2.
it('a creature checks the reach of what it walks up for by its size', () => {
  const { ai, foe, hero } = minded(EnemyAI, [special()]);
  hero.__callNodeScale = 0.3;
  ai.currentSkill = hero.skills![0]!;
  expect(ai.findRightSkill(foe).status).toBe(1);
});

// The wait must be exceeded, and the count restarts at zero rather than keeping the surplus, so 2
// seconds give 9 decisions and not 10.
it('thinks five times a second, heroes ten times, and not while paused', () => {
  const thoughts = (type: new () => CAI, seconds: number, paused = false) => {
    const { ai, bout, field } = minded(type, []);
    const idle = vi.spyOn(ai, 'idle');
    field.pause = paused;
    bout.run(seconds);
    return idle.mock.calls.length;
  };
  expect(thoughts(CAI, 2)).toBe(9);
  expect(thoughts(RoleAI, 2)).toBe(17);
  expect(thoughts(CAI, 2, true)).toBe(0);
});

it('an idle hero casts once for each leave', () => {
  const { ai, bout, hero } = minded(RoleAI, [active()]);
  const cast = vi.spyOn(hero, 'useSkill').mockImplementation(() => {});
  const asked = vi.fn();
  Object.assign(ai, { isAFK: true, useSkillCallBack: asked });
  bout.run(1);
  expect(cast).not.toHaveBeenCalled();
  (ai as RoleAI).canUseSkill = true;
  bout.run(1);
  expect([cast.mock.calls.length, asked.mock.calls.length]).toEqual([1, 1]);
});

it('a hero who finds nobody for long asks for the connection and pauses', () => {
  const { ai, foe, field, bout } = minded(RoleAI, []);
  const asked = vi.fn();
  overallEventTarget.on('ReConnect', asked);
  // `findEnemy` passes over the dead, so the hero is left without a target.
  foe.hp = 0;
  (ai as RoleAI).autoWalkTime = 14.99;
  bout.run(0.3);
  expect([asked.mock.calls.length, field.pause, (ai as RoleAI).autoWalkTime]).toEqual([1, true, 0]);
  overallEventTarget.off('ReConnect', asked);
});

it('a cast that never ends does not hold a hero for ever', () => {
  const { ai, hero, bout } = minded(RoleAI, []);
  // In this state `update` calls `wait` instead of `idle`; the count starts high so that a short
  // run is enough.
  hero.currentState = StatusType.attack;
  ai.atkCount = 4.95;
  bout.run(0.6);
  expect(hero.currentState).toBe(StatusType.idle);
});
