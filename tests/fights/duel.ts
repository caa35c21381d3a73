import { IconType } from '#battle/effects/tip-kinds';
import { BattleResult, type FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { loadEffects } from '#battle/field/preload';
import { arrived } from '#battle/testing/sample-fight';
import type { CObject } from '#battle/units/c-object';
import type { FSkillData } from '#battle/units/casts/f-skill-data';
import { StatusType } from '#battle/units/unit-kinds';
import { game } from '#engine/game';
import type { FighterRecord } from '#messages/records/fight-record';

/** Frames. */
const SECOND = 30;
const FRAME = 1 / SECOND;

/** What a unit has gone through in a fight. */
const nothing = {
  // Health: taken by the unit, its creatures and its pet; lost, won back, and saved by shields.
  dealt: 0,
  lost: 0,
  healed: 0,
  shielded: 0,
  /** The most that it had. */
  health: 0,
  /** Good buffs that others have taken off. */
  dispelled: 0,
  // Blows of these kinds.
  crits: 0,
  skillCrits: 0,
  doubles: 0,
  counters: 0,
  dodges: 0,
  // What it has begun.
  strikes: 0,
  casts: 0,
  calls: 0,
  // Seconds: until it fell, those in which it could do nothing, and those that its skills take to cool, all added up.
  lived: 0,
  held: 0,
  cooled: 0,
  // Its walks: how far, and how long.
  way: 0,
  walked: 0,
};
export type Tally = typeof nothing;

/** Who strikes such a blow is not the one over whom its number floats. */
const blows: ReadonlyMap<IconType, keyof Tally> = new Map([
  [IconType.bj, 'crits'],
  [IconType.jnbj, 'skillCrits'],
  [IconType.lj, 'doubles'],
  [IconType.fj, 'counters'],
]);

function watch(unit: CObject, own: Tally, other: Tally): void {
  const { dedHp, addHp, dedShield, floatNum, floatWord, useSkill, callMonster } = unit;
  unit.onHitHp = damage => {
    own.dealt += damage;
  };
  unit.dedHp = (...blow) => {
    const dealt = dedHp.apply(unit, blow);
    own.lost += dealt;
    return dealt;
  };
  unit.addHp = (...healing) => {
    const before = unit.hp;
    addHp.apply(unit, healing);
    own.healed += unit.hp - before;
  };
  unit.dedShield = (attacker, damage) => {
    const left = dedShield.call(unit, attacker, damage);
    own.shielded += damage - left;
    return left;
  };
  unit.floatNum = (damage, icon = IconType.none) => {
    const blow = blows.get(icon);
    if (blow) other[blow]++;
    floatNum.call(unit, damage, icon);
  };
  unit.floatWord = (icon, ...more) => {
    if (icon === IconType.sb) own.dodges++;
    if (icon === IconType.qs) own.dispelled++;
    floatWord.call(unit, icon, ...more);
  };
  unit.useSkill = (target, skill) => {
    own[skill.isWeapon ? 'strikes' : 'casts']++;
    useSkill.call(unit, target, skill);
  };
  unit.callMonster = (...call) => {
    own.calls++;
    callMonster.apply(unit, call);
  };
}

/** How long each skill of a unit takes to cool: the mean of those times that are over, or the one that runs. */
class Cooldowns {
  readonly #skills = new Map<FSkillData, { running: number; whole: number; count: number }>();

  constructor(readonly unit: CObject) {}

  count(): void {
    for (const skill of this.unit.skills!) {
      if (skill.isWeapon) continue;
      const seen = this.#skills.get(skill) ?? { running: 0, whole: 0, count: 0 };
      this.#skills.set(skill, seen);
      if (skill.time > 0) seen.running += FRAME;
      else if (seen.running > 0) {
        seen.whole += seen.running;
        seen.count++;
        seen.running = 0;
      }
    }
  }

  get sum(): number {
    const means = [...this.#skills.values()].map(each =>
      each.count > 0 ? each.whole / each.count : each.running,
    );
    return means.reduce((sum, mean) => sum + mean, 0);
  }
}

export interface Duel {
  hero: FighterRecord;
  foe: FighterRecord;
  /** 1 against monsters, 2 between players. */
  fType?: number;
  /** Of damage, between players. */
  divisor?: number;
  seed?: number;
  seconds?: number;
  /** Before it begins. */
  prepare?: (field: FF, hero: CObject, foe: CObject) => Promise<void> | void;
  /** Each second. */
  meanwhile?: (hero: CObject, foe: CObject, second: number) => void;
}

/**
 * Two heroes as the server describes them, or a hero and a monster, fight unseen by the game's own tables: half a minute
 * takes some milliseconds.
 */
export async function fightDuel(duel: Duel): Promise<{ hero: Tally; foe: Tally }> {
  const { hero: left, foe: right, fType = 1, divisor, seed = 1, seconds = 30, prepare, meanwhile } = duel;
  game.loadScene('fight');
  const field = await arrived(ffManage.loadFF('fight/jjcFight'));
  Object.assign(field, { isWatched: false, fType });
  const load = async (record: FighterRecord, isRight: boolean): Promise<CObject> => {
    if (!record.role_type) return (await arrived(ffManage.loadMonster(field, structuredClone(record))))!;
    const unit = await arrived(ffManage.loadRole(field, structuredClone(record), divisor, isRight));
    unit.pet = await arrived(ffManage.loadPet(record));
    if (unit.pet) unit.pet.cobject = unit;
    return unit;
  };
  const hero = await load(left, false);
  const foe = await load(right, true);
  foe.node.x = 3;
  field.setAB(hero, [hero], [foe]);
  await arrived(Promise.resolve(prepare?.(field, hero, foe)));
  await arrived(loadEffects(field, [hero, foe]));
  game.scene.addChild(field.node);
  game.step(FRAME);
  const tallies = { hero: { ...nothing }, foe: { ...nothing } };
  watch(hero, tallies.hero, tallies.foe);
  watch(foe, tallies.foe, tallies.hero);
  field.seed(seed);
  field.pause = false;
  const frames = Math.round(seconds / FRAME);
  const places = new Map<CObject, number>();
  const cooldowns = { hero: new Cooldowns(hero), foe: new Cooldowns(foe) };
  for (let frame = 0; frame < frames && field.battleResult === BattleResult.darw; frame++) {
    if (frame % SECOND === 0) meanwhile?.(hero, foe, frame / SECOND);
    game.step(FRAME);
    for (const [unit, tally, cooldown] of [
      [hero, tallies.hero, cooldowns.hero],
      [foe, tallies.foe, cooldowns.foe],
    ] as const) {
      const { x } = unit.node;
      const way = Math.abs(x - (places.get(unit) ?? x));
      places.set(unit, x);
      if (!unit.isAlive) continue;
      tally.lived += FRAME;
      cooldown.count();
      tally.health = Math.max(tally.health, unit.attr.fin_hp);
      if (unit.currentState === StatusType.run) {
        tally.way += way;
        tally.walked += FRAME;
      }
      if (unit.currentState === StatusType.ice) tally.held += FRAME;
    }
  }
  field.node.destroy();
  tallies.hero.cooled = cooldowns.hero.sum;
  tallies.foe.cooled = cooldowns.foe.sum;
  return tallies;
}
