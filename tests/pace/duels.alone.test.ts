import { expect, test } from 'vitest';
import { BattleResult, type FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { createMonster } from '#features/stages/fight/arrivals';
import type { FighterRecord } from '#messages/records/fight-record';
import { contextOf } from '#server/context';
import { beats, fighterOf, monsterFighter, powerOf, withBuffs } from '#server/fight-records';
import { REGULARS, residentsOf } from '#server/people/residents';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { AttrNames } from '#state/public-def/attributes';
import { type Duel, fightDuel } from '../fights/duel';
import { startPlay } from '../play/bench';
import { ageArea } from '../play/unlock';
import { percent } from './balance';
import { best, FAMILIES } from './habit';

// What a buff is worth where the server decides a fight (`server/fight-worth.ts`), against what it does when the same
// fight is played out:
//
//     DUELS=40 npx vitest run tests/pace/duels
//
// lets so many pairs of equal heroes fight for each buff, both with all that they wear and one with the buff besides. It
// prints how often he wins, and what the buff has to be worth for it. The figures of `fight-worth.ts` are for somebody
// without any bonus: for most kinds 1.7 times as much as day 5 says here, and 4.3 times as much as day 30. Two kinds do
// nothing between heroes, so they are measured against monsters.

const duels = Number(process.env.DUELS ?? 0);

/** All that players bring along or choose, one of each kind; some with values in place of the row's own. */
const buffs = [
  '22001 22002,20000 22004 22009,30000 22010 22103,40000 22104,50000 22106,40000 22107,30000 22108,30000',
  '27110 28013,20000 28022,5000 28023,20000,10000 28027 72025 72045 72055 72235 24108 24210 24310 41004',
  '21001 21004 21012 21017 21018 21020 21022 21023 21024 21025 21064 21067,20000 21068 21069',
]
  .join(' ')
  .split(' ')
  .map(buff => buff.split(',').map(Number));

/**
 * The more somebody wears, the less a buff changes, so heroes of both days have to agree. `level` and `fightScore` are
 * such that the strongest residents are as far as a keen player is then (`weeks` tells how far).
 */
const days = [
  { day: 5, level: 45, fightScore: 1_900_000 },
  { day: 30, level: 84, fightScore: 27_000_000 },
];
type Day = (typeof days)[number];

/** Of each family. */
const HEROES = 2;

/** With fewer, luck would hide what small buffs are worth. */
const DRAWS = 10_000;

interface Odds {
  played: number;
  decided: number;
}

/** How often the server lets somebody win who is worth so much, against somebody else. */
function oddsByWorth(ours: number, theirs: number): number {
  const random = new Random(1);
  let won = 0;
  for (let i = 0; i < DRAWS; i++) if (beats(ours, theirs, random)) won++;
  return won / DRAWS;
}

/** What somebody has to be worth more than his equal to win so often. */
function worthFor(odds: number): number {
  let [low, high] = [-0.2, 0.2];
  for (let i = 0; i < 10; i++) {
    const middle = (low + high) / 2;
    if (oddsByWorth(1 + middle, 1) < odds) low = middle;
    else high = middle;
  }
  return low;
}

/** How often the better one of two heroes wins. Each fight is fought from both sides: equals win one of the two. */
async function oddsOf(better: FighterRecord, other: FighterRecord, times: number): Promise<Odds> {
  let won = 0;
  for (let i = 0; i < times; i++) {
    const [hero, foe] = i % 2 === 0 ? [better, other] : [other, better];
    const divisor = ffManage.getPVPrectify([hero], [foe]);
    const seed = 77 * Math.floor(i / 2);
    const tallies = await fightDuel({ hero, foe, fType: 2, divisor, seed, seconds: 120 });
    const hasHeroWon = tallies.hero.lived > tallies.foe.lived;
    if (hasHeroWon === (hero === better)) won++;
  }
  return { played: won / times, decided: oddsByWorth(powerOf(better), powerOf(other)) };
}

/** The strongest residents of each family, with all that they wear. */
async function heroesOn({ day, level, fightScore }: Day): Promise<FighterRecord[]> {
  const { player, server } = await startPlay();
  ageArea(player, day);
  server.shared['strength of the residents 0'] = { day: Number.POSITIVE_INFINITY, level, fightScore };
  const context = contextOf(player);
  // The regulars have been there before.
  const others = residentsOf(context, player.serverId).slice(REGULARS);
  return FAMILIES.flatMap(family =>
    best(
      others.filter(each => each.family === family),
      each => each.fightScore,
    )
      .slice(0, HEROES)
      .map(({ id }) => fighterOf(id, context)!),
  );
}

type Change = (hero: FighterRecord) => FighterRecord;

async function mean(heroes: readonly FighterRecord[], more: Change, less: Change, times: number) {
  const sum = { played: 0, decided: 0 };
  for (const hero of heroes) {
    const { played, decided } = await oddsOf(more(hero), less(hero), times);
    sum.played += played / heroes.length;
    sum.decided += decided / heroes.length;
  }
  return sum;
}

/** These fight as well, which is no matter of buffs. */
const withoutSprites: Change = hero => ({ ...hero, soulSpirits: [] });
const bare: Change = hero => ({ ...hero, buffs: [], soulSpirits: [] });

const kindOf = (key = 0) => tables.skillbuffRef?.find(row => row.key === key)?.type;

/** Of some kinds only one counts, so he has none of that kind besides. */
const withoutKind =
  ([key]: readonly number[]): Change =>
  hero => ({ ...hero, buffs: hero.buffs?.filter(({ value }) => kindOf(value?.[0]) !== kindOf(key)) });

/** Heroes have it beside all others. */
const oneMore = (heroes: readonly FighterRecord[], buff: readonly number[], times: number) => {
  const less = withoutKind(buff);
  return mean(heroes, hero => withBuffs(less(hero), buff), less, times);
};

const SWORD_HEART = 21_020;

test.each(days)('on day $day fights that the server decides go like those that are played out', async day => {
  const heroes = await heroesOn(day);
  const results = {
    'all his buffs against none': await mean(heroes, withoutSprites, bare, 12),
    'one more': await oneMore(heroes, [SWORD_HEART], 12),
  };
  for (const [name, { played, decided }] of Object.entries(results)) {
    const message = `${name}: ${percent(played)}, not ${percent(decided)}`;
    expect(Math.abs(decided - played), message).toBeLessThan(0.15);
  }
});

test.runIf(duels > 0).each(days)(
  'what each buff is worth on day $day',
  async day => {
    const heroes = await heroesOn(day);
    const wrong: number[] = [];
    for (const value of buffs) {
      const { played, decided } = await oneMore(heroes, value, duels);
      const cells = [
        `day ${day.day}`,
        value.join(' '),
        `played ${percent(played)}`,
        `decided ${percent(decided)}`,
        `worth ${percent(worthFor(played))}`,
      ];
      process.stdout.write(`${cells.map(cell => cell.padEnd(20)).join('')}\n`);
      if (Math.abs(played - decided) > 0.15) wrong.push(value[0]!);
    }
    expect(wrong).toEqual([]);
  },
  duels * 60_000,
);

/** Kinds of buffs that do nothing between two heroes: what they fight where they count, and how many of those. */
const trials = [
  { name: 'a boss', buff: 21_026, monster: 2005, count: 1 },
  { name: 'waves', buff: 21_010, monster: 1001, count: 21 },
];
type Trial = (typeof trials)[number];

/** In a wave one comes after the other: so many steps lie between them. */
const APART = 5;

async function wins(hero: FighterRecord, trial: Trial, strength: number, seed: number): Promise<boolean> {
  const { monster, count } = trial;
  const foe = monsterFighter(monster, hero.level!)!;
  for (const id of [AttrNames.atk, AttrNames.hp, AttrNames.def]) foe.attrs![id]! *= strength;
  let field: FF | undefined;
  const prepare: Duel['prepare'] = async arena => {
    field = arena;
    for (let i = 1; i < count; i++) {
      const unit = (await createMonster(monster, hero.level!, strength))!;
      arena.addEnemy(unit, APART * i, 0);
      unit.reset();
    }
  };
  await fightDuel({ hero, foe, seed, seconds: 120, prepare });
  return field!.battleResult === BattleResult.win;
}

/** The logarithm of how strong the monsters can be that he just beats, against usual ones of his level. */
async function limitOf(hero: FighterRecord, trial: Trial, seed: number): Promise<number> {
  let [low, high] = [-4, 8];
  while (high - low > 0.002) {
    const middle = (low + high) / 2;
    if (await wins(hero, trial, Math.exp(middle), seed)) low = middle;
    else high = middle;
  }
  return low;
}

test.runIf(duels > 0).each(days)(
  'how much stronger monsters a hero beats by what counts against them alone, on day $day',
  async day => {
    const heroes = await heroesOn(day);
    for (const trial of trials) {
      const gains: number[] = [];
      for (const hero of heroes) {
        const less = withoutKind([trial.buff])(withoutSprites(hero));
        for (let seed = 1; seed <= duels / 4; seed++) {
          const with_ = await limitOf(withBuffs(less, [trial.buff]), trial, seed);
          gains.push(with_ - (await limitOf(less, trial, seed)));
        }
      }
      const mean = gains.reduce((sum, gain) => sum + gain, 0) / gains.length;
      const error = Math.sqrt(gains.reduce((sum, gain) => sum + (gain - mean) ** 2, 0)) / gains.length;
      const cells = [
        `day ${day.day}`,
        `${trial.buff} ${trial.name}`,
        `worth ${percent(mean)}`,
        `± ${percent(error)}`,
      ];
      process.stdout.write(`${cells.map(cell => cell.padEnd(20)).join('')}\n`);
    }
  },
  duels * 60_000,
);
