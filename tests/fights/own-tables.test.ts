import { expect, it } from 'vitest';
import { BuffData } from '#battle/buffs/buff-data';
import { BuffType } from '#battle/buffs/buff-type';
import { BuffTarget, type SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { FF } from '#battle/field/ff';
import { MonsterType } from '#battle/field/monster-rows';
import { loadEffects } from '#battle/field/preload';
import type { CObject } from '#battle/units/c-object';
import { FSkillData, type SkillRow } from '#battle/units/casts/f-skill-data';
import { UnitKind } from '#battle/units/unit-kinds';
import { AttrGroupType } from '#features/equipment/rows';
import { createMonster } from '#features/stages/fight/arrivals';
import type { FighterRecord } from '#messages/records/fight-record';
import { contextOf } from '#server/context';
import { fighterOf } from '#server/fight-records';
import { worthOfBuffs } from '#server/fight-worth';
import { tables } from '#server/tables';
import { AttrNames } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import buffsOfSkills from '../../src/features/skills/data/skillbuffRef.json';
import { startPlay } from '../play/bench';
import { type Claim, claimsOf, gains, measured, type Side } from './claims';
import { type Duel, fightDuel, type Tally } from './duel';

// All that the tables promise for fights has to show in one: by the values that heroes really have.

/** One who has won something of everything. */
const level = tables.roleLevelRef[79]!;
const { atk, hp, def, doe, nomal_rat, counter_rat, cri, skill_cri, stun } = AttrNames;
const gained = {
  [atk]: level.atk,
  [def]: level.def,
  [doe]: 5000,
  [nomal_rat]: 15_000,
  [counter_rat]: 15_000,
  [cri]: 20_000,
  [skill_cri]: 20_000,
  [stun]: 5000,
};

/** The first role of each career, from 1: sword, magic, gun. */
const roles = [0, 1, 11, 20];
const { skillRef: skillRows = [], skillStarRef: stars = [], skillbuffRef = [] } = tables;
const buffs = skillbuffRef.map((row): SkillBuffRow => ({ ...row, attr: row.attr ?? [] }));

/** Each calls a creature, hurts for a while, strengthens and heals himself. */
const skills = [
  [],
  [1112, 1107, 1105, 1106, 1111],
  [2112, 2107, 2105, 2106, 2111],
  [3112, 3109, 3105, 3106, 3111],
];

/** One of either kind that relics raise. */
const pets = [1, 6].map(kind => tables.companionStarRef.find(({ type }) => type === kind)!.id);

interface Build {
  career?: number;
  /** In healths of his level. */
  health?: number;
  attrs?: Record<number, number>;
  /** Their keys and values. */
  buffs?: number[][];
  /** The first of his skills, and its star. */
  skill?: number;
  star?: number;
  /** A buff that his skills don't lay, though the table says so. */
  lacks?: number;
}

let inborn: FighterRecord | undefined;

/** What the server gives to a hero who has just begun. */
async function meetHero(): Promise<void> {
  if (inborn) return;
  const { player } = await startPlay();
  inborn = fighterOf(player.id, contextOf(player))!;
}

function hero({ career = 1, health = 60, attrs, buffs = [], skill = 0, star = 1 }: Build): FighterRecord {
  const chosen = [...new Set([skill, ...skills[career]!])].filter(id => id > 0).slice(0, 5);
  return {
    ...inborn!,
    role_type: roles[career],
    attrs: { ...inborn!.attrs, ...gained, [hp]: health * level.hp, ...attrs },
    skills: chosen.map(id => ({ id, value: 1, valueEx: id === skill ? star : 1, type: 1 })),
    companions: pets.map((id, i) => ({ id, type: i + 1, value: 1 })),
    buffs: buffs.map(value => ({ value })),
  };
}

type Outcome = Record<Side, Tally>;

/** Seeds to be tried: what comes by chance shows in one of them. */
const SEEDS = 12;

const known = new Map<string, Outcome>();

/** Fights that are asked for again, as those without the thing in question, have been fought already. */
async function fought(name: string, duel: Duel): Promise<Outcome> {
  const key = `${name} ${duel.seed}`;
  const outcome = known.get(key) ?? (await fightDuel(duel));
  known.set(key, outcome);
  return outcome;
}

interface Contest {
  without: [name: string, duel: Duel];
  with: [name: string, duel: Duel];
}

/** The claims that did not show. */
async function broken(claims: readonly Claim[], contest: Contest): Promise<string[]> {
  let open = claims;
  for (let seed = 1; seed <= SEEDS; seed++) {
    const [name, duel] = contest.without;
    const before = await fought(name, { ...duel, seed });
    const after = await fought(contest.with[0], { ...contest.with[1], seed });
    open = open.filter(([side, measure, way]) => {
      const change = measured(after[side], measure) - measured(before[side], measure);
      return change * way <= Math.abs(measured(before[side], measure)) * 1e-4;
    });
    if (open.length === 0) break;
  }
  return open.map(([side, measure, way]) => `${side} ${measure} ${way > 0 ? 'up' : 'down'}`);
}

// Circumstances

const layers = (row: SkillRow) => [row.buffId1, row.buffId2, row.buffId4].map(ids => ids ?? []);

/** The hero's skills are what they are, but for one buff. */
const without =
  (key: number): Duel['prepare'] =>
  (_field, hero) => {
    hero.setSkills(
      hero.skills!.map(skill => {
        const [buffId1, buffId2, buffId4] = layers(skill.__skill).map(ids => ids.filter(id => id !== key));
        return new FSkillData({ ...skill.__skill, buffId1, buffId2, buffId4 }, skill.level, skill.star);
      }),
    );
  };

/** A skill brings the buff every few seconds. */
const layAgain = ({ key, target }: SkillBuffRow): Duel['meanwhile'] => {
  const isHit = target === BuffTarget.struck;
  const row = { ...skillRows[0]!, Id: 0, type: 1, ...(isHit ? { buffId2: [key] } : { buffId1: [key] }) };
  const skill = new FSkillData(row);
  return (hero, foe, second) => {
    if (second % 3 !== 0) return;
    if (isHit) hero.buffAfter(skill, foe);
    else hero.useSkillBuff(skill);
  };
};

/** The first monsters of the game, who fall one after the other. */
async function bringCrowd(field: FF): Promise<void> {
  for (let i = 0; i < 8; i++) {
    const monster = await createMonster(1001, 30, 1, 1);
    if (!monster) throw new Error('no monster');
    field.addEnemy(monster, i / 2, 0);
    monster.reset();
  }
}

const asBoss = (_field: FF, _hero: CObject, foe: CObject) => {
  foe.otype = UnitKind.boss;
};

/** Poison with each blow of a weapon: which, how likely, how strong, and how long. */
const POISON = [21_029, 100_000, 1000, 6];

/** What has to be the case for a text to come true. */
function circumstances(
  text: string,
): Partial<Duel> & { health: number; foeHealth: number; more: number[][] } {
  const isPressed = /生命低于|致命|不会倒下|每损失|恢复已损失|死亡|免疫一次|护盾破碎/.test(text);
  return {
    health: isPressed ? 3 : 60,
    // Shares of health count for too much where nobody is ever in danger.
    foeHealth: /治疗|目标会获得/.test(text) ? 8 : 60,
    more: text.includes('中毒或流血的目标') ? [POISON] : [],
    fType: text.includes('玩家对战') ? 2 : 1,
    // Creatures are called every twenty seconds.
    seconds: /召唤.*冷却/.test(text) ? 50 : 30,
    prepare: text.includes('首领') ? asBoss : text.includes('击败敌人') ? bringCrowd : undefined,
  };
}

function duelOf(text: string, own: Build, laid?: SkillBuffRow, cursed?: number[]): [string, Duel] {
  const { health, foeHealth, more, ...duel } = circumstances(text);
  if (own.lacks) duel.prepare = without(own.lacks);
  if (laid) duel.meanwhile = layAgain(laid);
  const build = { health, ...own, buffs: [...(own.buffs ?? []), ...more] };
  const enemy = { health: foeHealth, buffs: cursed && [cursed] };
  const name = JSON.stringify([build, enemy, duel.fType, duel.seconds, duel.prepare?.name, laid?.key]);
  return [name, { hero: hero(build), foe: { ...hero(enemy), id: 2 }, ...duel }];
}

it('each attribute changes a fight', async () => {
  await meetHero();
  const faults: Record<string, string[]> = {};
  for (const { id, name, type } of tables.attrRef) {
    // What follows from the others, and what only pets have.
    if (type === AttrGroupType.final || id === AttrNames.pet_coe) continue;
    const claim = gains.find(({ ids }) => ids.includes(id))?.claim;
    if (!claim) throw new Error(`what does ${name} do?`);
    const text = id === AttrNames.boss_inc ? '首领' : '';
    const has = hero({}).attrs![id] ?? 0;
    const attrs = { [id]: id <= AttrNames.spd ? 1.4 * has : has + 40_000 };
    const lacking = await broken([claim], {
      without: duelOf(text, {}),
      with: duelOf(text, { attrs }),
    });
    if (lacking.length > 0) faults[name] = lacking;
  }
  expect(faults).toEqual({});
});

/** Relics say themselves how much they raise pets, in damage and speed. */
const PET_GAINS = [20_000, 20_000];

/** Texts that tell no more than that something is there. */
const silent = ['正在积蓄力量。'];

it('each buff does what its text says', async () => {
  await meetHero();
  const faults: Record<string, string[]> = {};
  const byStars = new Set(stars.flatMap(({ buffEffect = [] }) => buffEffect.map(([key]) => key)));
  // Of those that only differ in their numbers the last is the strongest.
  const rows = new Map(buffs.map(row => [`${row.type} ${row.attr} ${row.text}`, row]));
  for (const row of rows.values()) {
    const { key, text = '', target } = row;
    if (byStars.has(key) || silent.includes(text)) continue;
    const skill = skillRows.find(each => each.Id < 4000 && layers(each).flat().includes(key));
    const build = skill ? { career: Math.floor(skill.Id / 1000), skill: skill.Id } : {};
    const buff = [key, ...(row.type === BuffType.cwsx ? PET_GAINS : [])];
    const isFoes = target === BuffTarget.struck;
    // Some have it from the beginning, others get it again and again.
    const having = isFoes ? duelOf(text, build, undefined, buff) : duelOf(text, { buffs: [buff] });
    const claims = claimsOf(text, isFoes ? 'foe' : 'hero');
    const lacking = await broken(claims, {
      without: duelOf(text, { ...build, lacks: skill && key }),
      with: row.sustainTime === -1 ? having : duelOf(text, build, row),
    });
    if (lacking.length > 0 || claims.length === 0) faults[`${key} ${text}`] = lacking;
  }
  expect(faults).toEqual({});
});

it('what heroes bring along counts where the server decides a fight', () => {
  const ofSkills = new Set(buffsOfSkills.map(({ key }) => key));
  const companions = tables.companionStarRef.map(({ id }) => ({ id }));
  const idle = buffs
    .filter(({ key }) => !ofSkills.has(key))
    .filter(({ key }) => worthOfBuffs({ buffs: [{ value: [key] }], companions }) === 1);
  // One acts on bosses alone, the other is a boss's own.
  expect(idle.map(({ name }) => name).sort()).toEqual(['猎首', '王者威压'].sort());
});

it('a hero cannot have two of the buffs of which the strongest counts alone', () => {
  const alone = buffs.filter(({ type }) => type === BuffType.jdsh);
  expect(new Set(alone.map(({ name }) => name)).size).toBe(1);
});

it('each star of a skill does what its text says', async () => {
  await meetHero();
  const faults: Record<string, string[]> = {};
  for (const { Id, star, txt = '' } of stars) {
    if (star === 1) continue;
    const build = { career: Math.floor(Id / 1000), skill: Id };
    const claims = claimsOf(txt, 'hero');
    const lacking = await broken(claims, {
      without: duelOf(txt, { ...build, star: star - 1 }),
      with: duelOf(txt, { ...build, star }),
    });
    if (lacking.length > 0 || claims.length === 0) faults[`${Id} ${star} ${txt}`] = lacking;
  }
  expect(faults).toEqual({});
});

/** What bosses of the eternal night draw from. */
const nightPool = new Set((tables.copyLevelRef ?? []).flatMap(({ buff }) => buff?.[1] ?? []));

/** In place of the other hero, whom they would all kill. */
const bringBoss =
  (buffs: readonly number[]): Duel['prepare'] =>
  async (field, _hero, foe) => {
    const boss = await createMonster(2005, 80, 1, 100);
    if (!boss) throw new Error('no boss');
    field.addEnemy(boss, -3, 0);
    boss.reset();
    await boss.setBuffs(buffs.map(key => new BuffData(sysData.sysSkill.findBuffById(key))));
    await loadEffects(field, [boss]);
    foe._attr.atk = 0;
  };

const THUNDER = 21_016;

it('bosses have traits that act on bosses', async () => {
  await meetHero();
  const traits = new Set([
    ...Object.values(tables.monsterRef ?? {}).flatMap(({ monsterType, buff_id = [] }) =>
      monsterType === MonsterType.boss ? buff_id : [],
    ),
    ...(tables.guildConquersMonsterRef ?? []).map(({ monsterBuff }) => monsterBuff),
    ...(tables.copyBuffRef ?? []).flatMap(({ id, buff }) => (nightPool.has(id) ? buff : [])),
  ]);
  const idle: number[] = [];
  const fight = async (buffs: readonly number[]) => {
    const { hero: tally } = await fightDuel({
      hero: hero({}),
      // What buffs of the two heroes call down is there when the fight begins: his thunder, for the boss.
      foe: { ...hero({ buffs: [[THUNDER]] }), id: 2 },
      seconds: 60,
      prepare: bringBoss(buffs),
    });
    return [tally.dealt, tally.lost].join();
  };
  const plain = await fight([]);
  for (const key of traits) if ((await fight([key])) === plain) idle.push(key);
  expect(idle).toEqual([]);
});
