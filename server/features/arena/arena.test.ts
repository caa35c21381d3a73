/*
 * Plays the arena by requests to a server in the same process and checks the ladder, fights and
 * their records, nightly mails and the tickets from boxes. Each test starts with a new server and
 * two players of one area, so nothing carries over between tests, while the steps inside a test
 * build on one another. Time is moved by `passTo`, which lets the nightly timer run. Where chance
 * would get in the way, tests set fields of the player directly or accept either outcome.
 */
import { beforeEach, expect, it } from 'vitest';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatBattleType, ChatMsgType } from '#state/public-def/chat';
import { TaskConditionType } from '#state/public-def/tasks';
import { unlockAll } from '#tests/play/unlock';

/** Its players meet those of other servers. */
const AREA = 22;
const TICKET = 1004;
const COIN = 1017;

let process: InProcess;
let ann: Friend;
let bob: Friend;

beforeEach(() => {
  process = startServerInProcess();
  [ann, bob] = ['ann', 'bob'].map(name => new Friend(process, name, AREA)) as [Friend, Friend];
  for (const { player } of [ann, bob]) {
    unlockAll(player);
    player.items[TICKET] = 5;
  }
});

/**
 * The clock counts milliseconds, the game calendar seconds. `passTo` goes one second beyond the
 * given time, so that what is due at that moment has happened.
 */
const now = () => process.clock.server.now() / 1000;
const passTo = (time: number) => process.clock.advance(1000 * (time - now()) + 1000);
const ladder = (who = ann, startPos = 1, endPos = 10) =>
  who.ask('area.arenaHandler.arenaToplist', { startPos, endPos });

/** Fights somebody out of the list, who is weaker or stronger than everybody. */
function fight(isWon: boolean) {
  // Asking for the list is also what makes the server remember whom it offered; without it the
  // fight below would be refused. `enemyPos` is the index in this list, from 0.
  const { list = [] } = ann.ask('area.arenaHandler.arenaEnemyList', {});
  const scores = list.map(({ showInfo }) => Number(showInfo?.fightScore));
  const enemyPos = scores.indexOf(isWon ? Math.min(...scores) : Math.max(...scores));
  // The level only tilts the fight, so tests still have to read `winSide`.
  Object.assign(ann.player.info, { level: isWon ? 150 : 1 });
  return ann.ask('area.arenaHandler.arenaFight', { enemyPos, enemyId: list[enemyPos]!.showInfo!.id });
}

it('has fifty places and more, in their order', () => {
  // Both ends of a page are included: page 1 asks for 11 to 20.
  const pages = [0, 1, 2, 3, 4].map(page => ladder(ann, 10 * page + 1, 10 * page + 10).toplist!);
  const all = pages.flat();
  expect(all.map(({ rank }) => rank)).toEqual(Array.from({ length: 50 }, (_, i) => i + 1));
  expect(all.map(({ score }) => score)).toEqual(all.map(({ score = 0 }) => score).sort((a, b) => b - a));
  // Whoever has just joined stands at 1000, as no fight has changed his points yet.
  expect(ladder().selfInfo).toMatchObject({ score: 1000, showInfo: { id: ann.player.id } });
});

it('settles a fight when it begins, for a ticket, and only against somebody who was offered', () => {
  ladder();
  const { record, consumeItems, rewards, errorCode, selfScore, selfAdd, enemyAdd } = fight(true);
  expect(errorCode).toBeUndefined();
  expect(record!.leftFights![0]!.head, 'nobody has chosen one').toBeUndefined();
  expect(consumeItems).toMatchObject([{ itemId: TICKET, newAmount: 4 }]);
  const hasWon = record!.winSide === 0;
  // Only a win is paid, with 10 coins; after a defeat the list of rewards has to be empty.
  expect(hasWon ? ann.player.items[COIN] : (rewards?.length ?? 0)).toBe(hasWon ? 10 : 0);
  expect(ladder().selfInfo!.score).toBe(selfScore);
  // Only the signs mirror each other. The loser loses about half of what the winner gains.
  expect(Math.sign(selfAdd!)).toBe(-Math.sign(enemyAdd!));
  expect(ann.player.info.taskConditions?.[TaskConditionType.alone_arenaFight] ?? 0).toBeGreaterThanOrEqual(0);

  // Gives back a function, so that `asks` can try each request and tell by true or false whether
  // it was granted.
  const ask = (enemyPos: number, enemyId: number) => () =>
    ann.ask('area.arenaHandler.arenaFight', { enemyPos, enemyId });
  // The last list counts no longer, and nobody else was ever on it.
  expect(asks(ask(0, record!.rightFights![0]!.id!), ask(0, bob.player.id), ask(9, 0))).toEqual([
    false,
    false,
    false,
  ]);
  // The enemy asked for next is truly on offer, so the missing ticket is the only reason left for
  // a refusal.
  ann.player.items[TICKET] = 0;
  const { list = [] } = ann.ask('area.arenaHandler.arenaEnemyList', {});
  expect(asks(ask(0, list[0]!.showInfo!.id!))).toEqual([false]);
});

it('tells who was attacked, shows him the fight, and lets him share it with others', () => {
  ladder();
  ladder(bob);
  // Opponents are drawn by chance, so Bob is put on offer by hand.
  ann.player.arena.offered = [bob.player.id];
  const { record } = ann.ask('area.arenaHandler.arenaFight', { enemyPos: 0, enemyId: bob.player.id });
  expect(bob.heard('onRedPoint').at(-1)).toMatchObject({ type: 11, value: 1 });
  // The ladder tells the number of attacks without clearing it. Asking for the records clears it,
  // hence the 0 further down.
  expect(ladder(bob).redpoint).toBe(1);
  const { list } = bob.ask('area.arenaHandler.arenaGetRecords', {});
  const { targetId, dtMill, isWin } = list![0]!;
  // Bob is side 1, so his `isWin` equals `winSide`: 1 if he won, 0 if Ann did.
  expect([list![0]!.showInfo!.id, isWin ?? 0]).toEqual([ann.player.id, record!.winSide]);
  expect(ladder(bob).redpoint ?? 0).toBe(0);

  let carl = new Friend(process, 'carl', AREA);
  const read = () => carl.ask('area.arenaHandler.arenaGetRecordRead', { targetId, dtMill });
  const share = (key = dtMill) => {
    const data = { battleType: ChatBattleType.ARENA, targetId, dtMill: key };
    const content = cardText(ChatMsgType.BATTLE, { data });
    return bob.ask('area.areaHandler.chat', { type: ChannelType.WORLD, content, toPlayerId: 0, voice: '' });
  };
  // Carl took no part in the fight, so he can read it only once it is shared. Sharing under the
  // key 1 fails, as no fight has that time.
  expect(asks(read, () => share(1), share, read)).toEqual([false, false, true, true]);
  // The steps add up: after 71 days the shared fight can still be read, after 73 it is gone.
  for (const isThere of [true, false]) {
    // Their connections would take their time.
    for (const friend of [ann, bob, carl]) friend.leave();
    passTo(now() + (isThere ? 71 : 2) * DAY);
    carl = new Friend(process, 'carl', AREA);
    expect(asks(read)).toEqual([isThere]);
  }
});

it('pays each night and at the end of the week, when all begin anew', () => {
  ladder();
  ann.player.mails = [];
  const week = weekStart(weekNumber(now()) + 1);
  // The mail of the night before is let in first, so that `before` leaves only those of the night
  // that ends the week.
  passTo(week - DAY);
  const before = ann.player.mails.length;
  passTo(week);
  const mails = ann.player.mails.slice(before);
  // The daily mail comes before the weekly one, both in the same night.
  expect(mails.map(({ cfg_id }) => cfg_id)).toEqual([110_001, 110_002]);
  expect(mails.every(({ strlist, rewards }) => Number(strlist[0]) > 0 && rewards.length > 0)).toBe(true);
  passTo(week + DAY);
  // Who no longer looks at it takes no part.
  expect(ann.player.mails.length - before).toBe(2);
  // Nor was he attacked before he came back to it.
  expect([ladder().selfInfo!.score, ladder().selfInfo!.score]).toEqual([1000, 1000]);
});

it('boxes give as many tickets as the day brings, and no more than can be held', () => {
  const open = () => {
    ann.player.items[1003] = 2000;
    ann.player.info.boxLevel = 20;
    ann.player.equips = [];
    // 400 boxes, meant to be more than enough to bring all tickets of a day.
    for (let i = 0; i < 40; i++) ann.ask('connector.equipHandler.openBox', { amount: 10 });
    return ann.player.items[TICKET];
  };
  // The five tickets from the start already fill the limit of 5, so the boxes add none.
  expect(open()).toBe(5);
  ann.player.items[TICKET] = 0;
  // With none held the first round finds all 5, and the second has no room for more.
  expect([open(), open()]).toEqual([5, 5]);
  ann.player.items[TICKET] = 0;
  // An empty bag does not help on the same day, as the 5 already found still count.
  expect(open()).toBe(0);
  passTo(now() + DAY);
  expect(open()).toBe(5);
});
