import { expect, test } from 'vitest';
import { careerAt } from '#server/careers';
import { stageOf } from '#server/features/stages/main-line';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { startPlay } from '../play/bench';
import { Purse, percent, sharesOf } from './balance';
import { FAMILIES, family } from './habit';
import { type Entry, HEAD } from './journal';
import { fightUnseen } from './unseen-fights';
import { Weeks } from './weeks';

// How somebody who plays an hour a day gets on, and where he is held up:
//
//     PACE=30 npx vitest run tests/pace
//
// plays 30 days in some minutes, prints a line for each, and fails when nothing moves for too long.

const days = Number(process.env.PACE ?? 0);
/** At which each family has its first career. */
const LEVEL = 24;
/** Minutes of play without a gain that can be seen. After the first days each evening still brings something. */
const mostIdle = (day: number): number => (day <= 10 ? 30 : 60);
/** Days between two looks at what his strength is made of, and at his bag. */
const TEN = 10;

test.runIf(days > 0)(
  'the weeks of a keen player',
  async () => {
    const weeks = new Weeks(await startPlay());
    process.stdout.write(`FAMILY=${family}\n`);
    const purse = new Purse(weeks.hero);
    process.stdout.write(HEAD);
    for (let day = 1; day <= days; day++) {
      await weeks.playDay(day);
      process.stdout.write(weeks.journal.line);
      if (day % TEN !== 0) continue;
      const shares = sharesOf(weeks.hero.player).map(([name, share]) => `${name} ${percent(share)}`);
      const kept = purse.look().map(([name, amount, before]) => `${name}: ${before} → ${amount}`);
      process.stdout.write(`  fight score: ${shares.join(', ')}\n  more in the bag: ${kept.join(', ')}\n`);
    }
    const isHeldUp = ({ idle }: Entry, i: number) => idle > mostIdle(i + 1);
    expect(weeks.journal.entries.filter(isHeldUp).map(({ when }) => when)).toEqual([]);
  },
  days * 60_000,
);

test('the first half hour brings something all the time, and leaves something for the next', async () => {
  const weeks = new Weeks(await startPlay());
  await weeks.playDay(1, 30 * 60);
  const { idle, to, defeats } = weeks.journal.now;
  const isBetween = (least: number, most: number) =>
    expect.toSatisfy((value: number) => value >= least && value <= most);
  expect({ idle, defeats, ...to }).toMatchObject({
    // Minutes.
    idle: isBetween(0, 10),
    defeats: isBetween(0, 5),
    level: isBetween(16, 25),
    stage: isBetween(15, 35),
  });
});

test('all families of careers take about as long for the same stage', async () => {
  const weeks = new Weeks(await startPlay());
  await weeks.playDay(1, 30 * 60);
  const { hero } = weeks;
  const { player } = hero;
  player.info.level = LEVEL;
  player.items[ItemIdStatic.ItemIdGold] = 10_000;
  const { id, baseCamp, boss } = stageOf(player);
  const { MonsterCamp2 } = sysData.sysLevel.getlordLevelChapterRef(sysData.sysLevel.getChapterId(id));
  const wave = [...MonsterCamp2, ...MonsterCamp2].map(monster => ({ id: monster, lv: baseCamp[2], hpb: 2 }));
  const times: number[] = [];
  for (const family of FAMILIES) {
    hero.ask('connector.roleHandler.onCareerReset', {});
    const iCareer = careerAt(family, LEVEL);
    expect(hero.ask('connector.roleHandler.onCareerAdvance', { iCareer })).toMatchObject({ iCareer });
    const fights = [
      await fightUnseen(player, wave),
      await fightUnseen(player, [{ id: boss[0], lv: boss[1], hpb: 2 }]),
    ];
    expect(fights.map(({ isWon }) => isWon)).toEqual([true, true]);
    times.push(fights.reduce((sum, { seconds }) => sum + seconds, 0));
  }
  expect(Math.max(...times) / Math.min(...times), times.join()).toBeLessThan(1.6);
});
