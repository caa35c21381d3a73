import { expect, test } from 'vitest';
import { ffManage } from '#battle/field/ff-manage';
import type { FighterRecord } from '#messages/records/fight-record';
import { contextOf } from '#server/context';
import { beats, fighterOf, powerOf } from '#server/fight-records';
import { residentId } from '#server/people/residents';
import { Random } from '#server/random';
import { fightDuel } from '../fights/duel';
import { startPlay } from '../play/bench';
import { percent } from './balance';

// What a buff is worth where the server decides a fight (`server/fight-worth.ts`), against what it does when the same
// fight is played out:
//
//     DUELS=40 npx vitest run tests/pace/duels
//
// lets so many pairs of equal heroes fight for each buff, one with it and one without, and prints how often he wins.

const duels = Number(process.env.DUELS ?? 0);

/** All that players bring along or choose, one of each kind; some with values in place of the row's own. */
const buffs = [
  '28013 28013,12000 28022 28020 28023,20000,10000 28024 28025 28027',
  '22001 22002 22004 22005 22007 22008 22009 22010 22102 22103 22106 22107',
  '24108 24210 24310 24410 72015 72025 72035 72045 72055',
  '21001 21004 21012 21018 21020 21022 21023 21024 21025 21064 21068 21069',
]
  .join(' ')
  .split(' ')
  .map(buff => buff.split(',').map(Number));

/** Residents of all families, weak and strong. */
const places = [6, 7, 8, 30, 10, 32];

/** With fewer, luck would hide what small buffs are worth. */
const DRAWS = 10_000;

interface Odds {
  played: number;
  decided: number;
}

/** How often the better one of two heroes wins, on either side. */
async function oddsOf(better: FighterRecord, other: FighterRecord, times: number): Promise<Odds> {
  const odds = { played: 0, decided: 0 };
  const random = new Random(1);
  for (let i = 0; i < times; i++) {
    const [hero, foe] = i % 2 === 0 ? [better, other] : [other, better];
    const divisor = ffManage.getPVPrectify([hero], [foe]);
    const tallies = await fightDuel({ hero, foe, fType: 2, divisor, seed: 77 * i, seconds: 120 });
    const hasHeroWon = tallies.hero.lived > tallies.foe.lived;
    if (hasHeroWon === (hero === better)) odds.played += 1 / times;
  }
  const [ours, theirs] = [better, other].map(powerOf);
  for (let i = 0; i < DRAWS; i++) if (beats(ours!, theirs!, random)) odds.decided += 1 / DRAWS;
  return odds;
}

async function heroes(): Promise<FighterRecord[]> {
  const { player } = await startPlay();
  const context = contextOf(player);
  return places.map(place => fighterOf(residentId(player.serverId, place), context)!);
}

const without = (hero: FighterRecord): FighterRecord => ({ ...hero, buffs: [], soulSpirits: [] });

async function mean(
  all: readonly FighterRecord[],
  change: (hero: FighterRecord) => FighterRecord,
  times: number,
) {
  const sum = { played: 0, decided: 0 };
  for (const hero of all) {
    const { played, decided } = await oddsOf(change(hero), without(hero), times);
    sum.played += played / all.length;
    sum.decided += decided / all.length;
  }
  return sum;
}

test('fights that the server decides go like those that are played out', async () => {
  const all = await heroes();
  const cases: [string, (hero: FighterRecord) => FighterRecord][] = [
    ['his own buffs', hero => ({ ...hero, soulSpirits: [] })],
    ['a strong one', hero => ({ ...without(hero), buffs: [{ value: [28_022] }] })],
  ];
  for (const [name, change] of cases) {
    const { played, decided } = await mean(all, change, 12);
    expect(Math.abs(decided - played), `${name}: ${percent(played)}, not ${percent(decided)}`).toBeLessThan(
      0.15,
    );
  }
});

test.runIf(duels > 0)(
  'what each buff is worth',
  async () => {
    const all = await heroes();
    const wrong: number[] = [];
    for (const value of buffs) {
      const change = (hero: FighterRecord) => ({ ...without(hero), buffs: [{ value }] });
      const { played, decided } = await mean(all, change, duels);
      process.stdout.write(
        `${value.join(' ').padEnd(20)} played ${percent(played)}, decided ${percent(decided)}\n`,
      );
      if (Math.abs(played - decided) > 0.15) wrong.push(value[0]!);
    }
    expect(wrong).toEqual([]);
  },
  duels * 60_000,
);
