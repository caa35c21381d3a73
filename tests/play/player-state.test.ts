/*
 * Checks that the client's playerData keeps up with the server when the day changes, the
 * connection breaks or the game restarts, and that won items fly to their counters. playAt sets
 * the server's clock and leaves marks in the day's counters; expectNewDay reads those marks, so it
 * only makes sense after playAt. The restart test compares counts of what exists and uses weak
 * references to see whether old state can be collected.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterEach, expect, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { contextOf } from '#server/context';
import { townsfolkOf } from '#server/people/townsfolk';
import { calendarTime } from '#startup/game-calendar';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { dropGold, getSecond } from '#state/utils';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';
import { whatIsThere } from './what-is-there';

const { Day0_guild_donate, Day0_dailyItem, Day0_onlineSec } = CycleOperType;

// Puts the time zone back, so that it does not reach the tests that follow.
afterEach(() => vi.unstubAllEnvs());

/** The server's clock shows this time, by its own calendar; that of the device keeps to another. */
async function playAt(time: string): Promise<Play> {
  const play = await startPlay();
  // The time is read at UTC+8: 23:58 on 4 October is 15:58 UTC, whatever zone the device is in.
  play.clock.setServerTime(Date.parse(`${time}+08:00`));
  // The first day of the area: the second one has another world level, which strengthens the hero.
  const { player } = play;
  contextOf(player).areas.find(({ serverId }) => serverId === player.serverId)!.openDt = play.server.now;
  await play.reload();
  // The server looks at its date once a minute.
  await play.run(60);
  // The marks are set after the minute above, on a day the server already knows. A new day must
  // turn the 2 back into 0.
  Object.assign(play.player.cycles, { [Day0_guild_donate]: 2, [Day0_dailyItem]: 1 });
  return play;
}

function expectNewDay(play: Play): void {
  expect(playerData.cycle.getCysNum(Day0_guild_donate)).toBe(0);
  // The gift of the day has been claimed.
  expect(play.player.cycles[Day0_dailyItem]).toBe(1);
  expect(playerData.attr.getFightScore()).toBe(contextOf(play.player).totals().fightScore);
  // The time online is counted on both sides.
  const { [Day0_onlineSec]: _, ...counters } = play.player.cycles;
  // The client may hold more counters than the server, but those of the server must match. A
  // donation count still at 2 there would clash with the client's 0.
  expect(playerData.cycle.cycledata).toMatchObject(counters);
  expectAgreement(play);
}

test('a day begins with that of the server, also where summer time begins in the same moment', async () => {
  // In Sydney, summer time begins on 5 October 2025 at 02:00, which is 16:00 UTC and so midnight
  // at UTC+8. The zone is set before the game starts.
  vi.stubEnv('TZ', 'Australia/Sydney');
  const play = await playAt('2025-10-04T23:58:00');
  const begun: object[] = [];
  overallEventTarget.on('DayAlarmClock', () => begun.push(calendarTime(getSecond())));
  // playAt has already used a minute after 23:58, so 70 seconds more pass midnight by about ten.
  // The day must be announced once, at 0:00:00.
  await play.run(70);
  expect(begun).toEqual([expect.objectContaining({ day: 5, hour: 0, minute: 0, second: 0 })]);
  expectNewDay(play);
});

test('whoever sleeps through midnight wakes to a new day', async () => {
  const play = await playAt('2025-06-02T22:00:00');
  play.hide();
  // Nine hours from about 22:00 lead to about 07:00, with midnight passing while the game is
  // hidden.
  play.clock.sleep(9 * 3600 * 1000);
  play.show();
  await play.run(20);
  expectNewDay(play);
});

test('each day brings its gift, also to whoever logs in only later', async () => {
  const play = await startPlay();
  const boxes = playerData.bag.getAmount(ItemIdStatic.ItemIdBox);
  // Both rounds log in at the same noon: the first brings the 50 boxes of that day, and the second
  // must not add to them.
  for (const expected of [boxes + 50, boxes + 50]) {
    play.clock.setServerTime(Date.parse('2031-06-05T12:00:00+08:00'));
    await play.reload();
    expect(playerData.bag.getAmount(ItemIdStatic.ItemIdBox)).toBe(expected);
  }
  expectAgreement(play);
});

test('with a new connection client and server tell each other what the old one lost', async () => {
  const play = await startPlay();
  const score = playerData.attr.getFightScore();
  // The server refuses the guide step, so at first only the client knows it. It has to be sent
  // again with the new connection.
  play.server.faults.plan('connector.playerHandler.guideSetData', { refuse: 500 });
  playerData.setGuideData(3, 5);
  await play.run(0.5);
  // Changed on the server alone, so the client's score can rise only once it hears of the new
  // level.
  play.player.info.level = 4;
  play.server.faults.plan('connector.playerHandler.taskData', 'cut');
  // The answer does not matter; the request is there to run into the planned break of the
  // connection.
  void playerData.role.getTask();
  await play.until(() => playerData.attr.getFightScore() > score, 'the higher level counts');
  expect(playerData).toMatchObject({ guideData: { 3: 5 } });
  expect(play.player.guides[3]).toBe(5);
});

test('fifty restarts leave nothing behind', async () => {
  const play = await startPlay();
  // The home screen would show what they say in the chat, now and then a picture.
  play.player.blocked = townsfolkOf(play.server, play.player).map(({ id }) => id);
  const before: WeakRef<object>[] = [];
  const counts = () => ({
    ...whatIsThere(),
    assets: resources.size,
    uses: resources.uses,
    waiting: play.clock.waiting,
  });
  /** The least of each in the seconds after a start: requests and walks in the town end, what is left behind stays. */
  const state = async () => {
    await play.reload();
    await play.run(1);
    const least: Record<string, number> = counts();
    // Twenty steps of 0.25 seconds watch five seconds, keeping the lowest count for each name.
    for (let i = 0; i < 20; i++) {
      await play.run(0.25);
      for (const [name, count] of Object.entries(counts())) least[name] = Math.min(least[name]!, count);
    }
    return least;
  };
  // Measured after a restart too, so that the first and the last state are compared at the same
  // point of a start.
  const first = await state();
  for (let i = 0; i < 50; i++) {
    // Notes the three objects that the coming reload replaces, 150 in all. Weak references do not
    // keep them alive beyond the current job.
    before.push(new WeakRef(playerData), new WeakRef(playerData.bag), new WeakRef(game.scene));
    await play.reload();
  }
  expect(await state()).toEqual(first);
  // The running context has no gc function. With the flag set, a newly made context does, so it is
  // fetched from there.
  setFlagsFromString('--expose-gc');
  runInNewContext('gc')();
  expect(before.filter(each => each.deref())).toEqual([]);
});

test('money and experience that are won fly to their counters', async () => {
  const play = await startPlay();
  const { ItemIdCoin, ItemIdGold, ItemIdExp } = ItemIdStatic;
  for (const [itemId, counter] of [
    [ItemIdCoin, 'quantity_item-money/icon'],
    [ItemIdGold, 'quantity_item_gy/icon'],
    [ItemIdExp, 'toxiang/head_icon'],
  ] as const) {
    dropGold(itemId, play.find('homeView')!);
    // The icon and its goal are looked up before time runs, because the icon is gone once it has
    // landed.
    const icon = play.find('goldFly')!;
    // The counter has another parent, so its world position is converted to the space in which the
    // icon's x and y are measured.
    const goal = icon.parent!.fromWorld(play.find(counter)!.worldPosition);
    await play.run(1.5);
    // It keeps its last place.
    expect([icon.valid, Math.hypot(icon.x - goal.x, icon.y - goal.y)]).toEqual([false, expect.closeTo(0)]);
  }
});
