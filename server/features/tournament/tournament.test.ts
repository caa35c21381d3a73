/*
 * Plays whole contest evenings against a server started in process, with a clock that the tests
 * push forward. Before each test a fresh server stands at hour 5 of weekday 1, and `ann` has
 * everything unlocked. A test then passes from one moment of the contest day to the next, asks the
 * services as a client does, and compares answers, pushes and mails. The steps build on each
 * other: what was joined, supported or guessed earlier decides what later answers hold.
 */
import { beforeEach, expect, it } from 'vitest';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { DAY, dayNumber, dayStart, weekDay } from '#startup/game-calendar';
import { cardOf } from '#state/chat-cards';
import { ChannelType } from '#state/public-def/chat';
import { unlockAll } from '#tests/play/unlock';

const AREA = 12;
const HOUR = 3600;
const [SATURDAY, SUNDAY] = [6, 7];

let process: InProcess;
let ann: Friend;

const now = () => process.clock.server.now() / 1000;
/**
 * `time` is in seconds, as `now()` gives it, while the clock is advanced in milliseconds.
 */
const passTo = (time: number) => process.clock.advance(1000 * (time - now()));

/** A second of the next such day, or of this one. */
function timeOn(day: number, hour: number, second = 0): number {
  // The search starts with today, so on a Saturday `timeOn(SATURDAY, 19)` still means this
  // Saturday, also after an earlier call has led to its hour 10. If the hour is over already, the
  // result lies in the past and not a week ahead.
  let found = dayNumber(now());
  while (weekDay(dayStart(found)) !== day) found++;
  return dayStart(found) + hour * HOUR + second;
}

beforeEach(() => {
  process = startServerInProcess();
  passTo(timeOn(1, 5));
  ann = new Friend(process, 'ann', AREA);
  unlockAll(ann.player);
});

const LOCAL = 'area.occupationPvPHandler';
const CROSS = 'cross.crossOccupationHandler';

it.each([
  ['a day without one', 1],
  ['the morning of the next one', SATURDAY],
  ['the morning of the next one across servers', SUNDAY],
])('has champions from the beginning, even on %s', (_, day) => {
  passTo(timeOn(day, 11));
  ann.ask(`${LOCAL}.getAreaOccPvPPreInfo`, {});
  process.clock.advance(100);
  const { grouplist = [] } = ann.ask(`${LOCAL}.getAreaOccPvPFinalsGroupInfo`, { group: 0 });
  // The finals have rounds of 4, 2 and 1 fights, so index 2 is the last round and its first entry
  // the fight for the title.
  const finals = grouplist.map(({ group, roundlist = [] }) => [group, roundlist[2]?.opponentlist?.[0]]);
  const decided = { resultlist: expect.arrayContaining([expect.any(Number), expect.any(Number)]) };
  expect(finals).toMatchObject([1, 2, 3].map(group => [group, decided]));
  ann.ask(`${CROSS}.getCrossOccPvPInfo`, {});
  process.clock.advance(100);
  expect(ann.ask(`${CROSS}.getCrossOccPvPFinalsInfo`, {}).winnerId).toBeGreaterThan(0);
});

it('an evening of the own server: rounds by the score, finals with supporters, and mails', () => {
  const info = () => ann.ask(`${LOCAL}.getAreaOccPvPInfo`, {});
  const join = () => ann.ask(`${LOCAL}.joinAreaOccPvP`, {});
  const pre = () => ann.ask(`${LOCAL}.getAreaOccPvPPreInfo`, {});
  const watch = () => ann.ask(`${LOCAL}.getAreaOccPvPFinalsWatchInfo`, {});
  const support = (option: number) => ann.ask(`${LOCAL}.assistAreaOccPvPFinalsWatchInfo`, { option });
  expect(asks(join)).toEqual([false]);
  const open = timeOn(SATURDAY, 10);
  passTo(open);
  expect(info()).toMatchObject({ openTime: open, closeTime: open + 9 * HOUR });
  expect(asks(join, join)).toEqual([true, false]);

  const race = timeOn(SATURDAY, 19);
  passTo(race + 1);
  expect(asks(join)).toEqual([false]);
  // Now he belongs to his career, until it has its champion.
  const becomeMage = () => ann.ask('connector.roleHandler.onCareerAdvance', { iCareer: 11 });
  expect(becomeMage()).toMatchObject({ errorCode: ErrorCodes.career_in_contest });
  expect(pre()).toMatchObject({ raceStartTime: race, isJoin: 1, round: 1, score: 100 });
  const opponents: number[] = [];
  for (let round = 1; round <= 5; round++) {
    // Rounds last 90 seconds and are looked at one second after their start: round 3 at race +
    // 181. The fifth ends at race + 450, which is when the finals begin.
    passTo(race + 90 * (round - 1) + 1);
    opponents.push(pre().opponents!.length);
  }
  expect(opponents).toEqual([2, 2, 2, 2, 2]);
  const told = ann.heard('onAreaOccPvPEventPush').map(({ event }) => event);
  const round = ['AREA_OCC_PVP_MATCH_OPPONENT', 'AREA_OCC_PVP_FIGHT_RESULT'];
  // One second into round 5, four rounds have both pushes and the fifth has just its opponent: 4 *
  // 2 + 1 = 9.
  expect(told.slice(-9)).toEqual([...round, ...round, ...round, ...round, round[0]]);
  const { list = [], selfInfo } = ann.ask(`${LOCAL}.getAreaOccPvPPreRankList`, { startPos: 1, endPos: 50 });
  expect(list.map(({ rank }) => rank)).toEqual(list.map((_, i) => i + 1));
  expect(selfInfo!.rank).toBeGreaterThan(0);

  const finals = race + 450;
  passTo(finals + 1);
  expect(ann.ask(`${LOCAL}.getAreaOccPvPFinalsInfo`, {}).raceTime).toBe(finals);
  const first = watch();
  expect([first.round, first.playerlist!.length, first.resultlist ?? []]).toEqual([1, 8, []]);
  // Whether she is among the fighters depends on how the rounds went. A fighter may not support
  // anybody, so `support(0)` succeeds just for an onlooker; `support(1)` fails either way, for a
  // fighter or as a second choice.
  const isIn = first.opponents!.includes(ann.player.id);
  expect(
    asks(
      () => support(9),
      () => support(0),
      () => support(1),
    ),
  ).toEqual([false, !isIn, false]);
  // The answer holds the choice plus one, so option 0 comes back as 1 and a missing value means
  // that nothing was chosen.
  expect(watch().option).toBe(isIn ? undefined : 1);
  passTo(finals + 61);
  const { resultlist = [], opponents: [opponent = 0] = [], playerlist = [] } = watch();
  // Who goes on is told when the round is over.
  expect(playerlist.filter(({ process = 0 }) => process > 0)).toEqual([]);
  expect(resultlist.length).toBeGreaterThan(1);
  const { replaylist } = ann.ask(`${LOCAL}.getAreaOccPvPFinalsReplayInfo`, { round: 1, opponent });
  expect(replaylist!.map(({ winSide = 0 }) => winSide)).toEqual(resultlist);
  expect(asks(() => support(1))).toEqual([false]);

  passTo(race + 1801);
  const { grouplist = [] } = ann.ask(`${LOCAL}.getAreaOccPvPFinalsGroupInfo`, { group: 0 });
  expect(grouplist[0]!.roundlist!.map(({ opponentlist }) => opponentlist!.length)).toEqual([4, 2, 1]);
  expect(ann.player.mails!.map(({ cfg_id }) => cfg_id)).toContain(300_001);
  const news = ann.heard('onChat').filter(({ type }) => type === ChannelType.NEWS);
  const [card, running] = news.slice(-2);
  const { data: champions } = cardOf(card!.content) as { data: { career: number; name: string }[] };
  expect(champions.map(({ career }) => career)).toEqual([1, 2, 3]);
  // What runs across the screen is no card.
  expect([card!.roll ?? 0, running!.roll]).toEqual([0, 1]);
  for (const { name } of champions) expect(running!.content).toContain(name);
  expect(asks(becomeMage)).toEqual([true]);
});

it('an evening across servers: guesses, groups, finals, and who was right', () => {
  const day = timeOn(SUNDAY, 10);
  ann.ask(`${CROSS}.getCrossOccPvPInfo`, {});
  passTo(day + 1);
  expect(ann.ask(`${LOCAL}.getAreaOccPvPInfo`, {}).crossMode).toBe(1);
  const { serverList = [] } = ann.ask(`${CROSS}.getCrossOccPvPPlayerInfo`, {});
  expect(serverList.map(({ playerList }) => playerList!.length)).toEqual(serverList.map(() => 8));
  const guess = (assistType: number, option: number) =>
    ann.ask(`${CROSS}.assistCrossOccPvPFinalsInfo`, { assistType, option });
  const [server] = serverList;
  const player = server!.playerList![0]!.playerId!;
  // Type 1 takes the id of a player from the list and can be used once; an id of 7 and a type of 4
  // are refused.
  expect(
    asks(
      () => guess(1, 7),
      () => guess(1, player),
      () => guess(1, player),
      () => guess(4, 1),
    ),
  ).toEqual([...[false, true, false, false]]);
  // One of all servers is right.
  for (const [i, { serverId }] of serverList.entries()) {
    // One guest for each server bets on it with type 2, so whichever server wins, somebody is
    // right and the mail 300_004 below must turn up.
    const friend = new Friend(process, `guest ${i}`, AREA);
    unlockAll(friend.player);
    friend.ask(`${CROSS}.assistCrossOccPvPFinalsInfo`, { assistType: 2, option: serverId! });
  }
  const info = () => ann.ask(`${CROSS}.getCrossOccPvPFinalsInfo`, {});
  const wins = () => info().playerList!.map(({ winCount, winScore }) => [winCount, winScore]);
  // Taken before hour 19, while the answer still shows the last finals. It must be unchanged 200
  // seconds into the evening; at 301 seconds the new eight stand there without a winner.
  const before = wins();
  passTo(day + 9 * HOUR + 200);
  expect(wins(), 'fights of the new groups are nothing to the last finals').toEqual(before);
  passTo(day + 9 * HOUR + 301);
  expect([info().playerList!.length, info().winnerId ?? 0]).toEqual([8, 0]);
  const support = (option: number) => ann.ask(`${CROSS}.assistCrossOccPvPFinalsWatchInfo`, { option });
  expect(
    asks(
      () => support(1),
      () => support(0),
    ),
  ).toEqual([true, false]);
  expect(info().roundAssistInfo!.option).toBe(2);
  passTo(day + 9 * HOUR + 2401);
  expect(info().winnerId).toBeGreaterThan(0);
  const { grouplist = [] } = ann.ask(`${CROSS}.getCrossOccPvPFinalsGroupInfo`, { group: 0 });
  expect(grouplist).toHaveLength(8);
  const right = process.server.players.list.filter(({ mails }) =>
    mails?.some(({ cfg_id }) => cfg_id === 300_004),
  );
  expect(right.length).toBeGreaterThan(0);
  // The mode belongs to the day: 24 hours later, at hour 10 of the next day, it is gone.
  passTo(day + DAY);
  expect(ann.ask(`${LOCAL}.getAreaOccPvPInfo`, {}).crossMode ?? 0).toBe(0);
});
