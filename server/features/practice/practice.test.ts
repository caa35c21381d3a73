/*
 * Plays practices from start to end on a server in the same process, with two players and a clock
 * that the tests move by hand. `start` gives both players the level, area age and halo level they
 * need, so the tests begin right at the rooms. Most steps go through the same routes as a
 * client's; some states, such as a tired halo or a full purse, are written straight into the
 * player.
 */
import { expect, it } from 'vitest';
import { feeOf, PROTECTED, paidMinutes, ROB_PAUSE, SIZE, TIRED } from '#features/practice/rules';
import type { RouteName } from '#messages/routes';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import type { Body } from '#startup/game-api';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { ItemIdStatic } from '#state/public-def/items';
import { ageArea } from '#tests/play/unlock';

const { ItemIdPratice: COIN, ItemIdPraticeQiyu: STONE } = ItemIdStatic;
const [MINE, OTHER] = [101, 102];

function start() {
  const process = startServerInProcess();
  const [ann, bob] = ['ann', 'bob'].map(name => {
    const friend = new Friend(process, name);
    friend.player.info.level = 40;
    ageArea(friend.player, 18);
    friend.player.halo.n_lv = 15;
    const does = (method: string, body: object = {}) =>
      friend.ask(`area.homePractiseHandler.${method}` as RouteName, body as never) as Record<string, never>;
    // Undefined means that the request went through, so a test for success checks for that and not
    // for 0.
    const faultOf = (method: string, body: object = {}) => does(method, body).errorCode;
    const chat = (body: Body<'area.areaHandler.chat'>) => friend.ask('area.areaHandler.chat', body);
    return { chat, player: friend.player, heard: friend.heard.bind(friend), does, faultOf };
  });
  // Tests count in seconds, while the clock takes milliseconds.
  const pass = (seconds: number) => process.clock.advance(seconds * 1000);
  return { ann: ann!, bob: bob!, pass, server: process.server };
}

it('a halo earns for eight hours, and tires when it goes on', () => {
  const { ann, pass } = start();
  const begin = (mid: number, pos: number) => ann.faultOf('onStartMyPractise', { mid, pos });
  // 106 is not his to use, and the points 5 and 0 lie outside a player's room.
  expect([begin(106, 1), begin(MINE, 5), begin(MINE, 0)].every(Boolean)).toBe(true);
  // 101 takes point 1, so 102 finds it taken, which is 621. 101 itself cannot start a second time
  // on a free point.
  expect([begin(MINE, 1), begin(OTHER, 1), begin(MINE, 2)]).toEqual([undefined, 621, expect.anything()]);
  pass(600);
  // 600 seconds are ten minutes, at 6 coins and 1 experience a minute: 60 and 10.
  const { award, minAward } = ann.does('onReqPractiseReward', { uid: ann.player.id, mid: MINE });
  expect([award, minAward]).toMatchObject([
    [{ amount: 60 }, { amount: 10 }],
    [6, 1],
  ]);
  // Ending pays the same 60 coins into the items, while the experience goes to the halo.
  const { lv, exp } = ann.does('onEndPractise', { mid: MINE });
  expect([ann.player.items[COIN], ann.player.halo.enhanced_info]).toMatchObject([
    60,
    [{ id: MINE, iLv: lv ?? 0, iExp: exp }],
  ]);
  expect(ann.faultOf('onEndPractise', { mid: MINE })).toBe(698);
  // Written directly so that the test need not wait for it. The rates then fall from 6 and 1 to 3
  // and 0.
  ann.player.practice.today.seconds[MINE] = TIRED;
  begin(MINE, 1);
  expect(ann.does('onReqPractiseReward', { uid: ann.player.id, mid: MINE }).minAward).toEqual([3, 0]);
  // The second number is what the day has already seen. One practice pays for eight hours at most,
  // so 9 gives 8. After twelve hours in a day the rest counts half: 8 after 8 gives 4 + 4 / 2 = 6,
  // and 8 after 12 gives 4.
  const hours = (now: number, before = 0) => paidMinutes(now * 3600, before * 3600) / 60;
  expect([hours(7), hours(9), hours(8, 8), hours(8, 12)]).toEqual([7, 8, 6, 4]);
  // With two hours as the third argument, two of the eight count half and six count whole: 1 + 6 =
  // 7.
  expect(paidMinutes(8 * 3600, 12 * 3600, 2 * 3600)).toBe(7 * 60);
});

it('a day counts only what belongs to it', () => {
  const { ann, pass, server } = start();
  const today = () => ann.does('onGetMountTime').mountRecord?.[MINE];
  // Moves the clock to one hour before the day ends.
  pass(dayStart(dayNumber(server.now) + 1) - server.now - 3600);
  ann.does('onStartMyPractise', { mid: MINE, pos: 1 });
  pass(1800);
  expect(today()).toBe(1800);
  pass(3600);
  // Of the 5400 seconds so far, 3600 belong to the day before. The 1800 left only happen to equal
  // the number above.
  expect(today()).toBe(1800);
  ann.does('onEndPractise', { mid: MINE });
  expect(today()).toBe(1800);
});

it('a guest pays the master, who guards him; others are robbed', () => {
  const { ann, bob, pass, server } = start();
  ann.does('onManagerSet', { open: 1, limit: 0, rate: 10 });
  const there = { uid: ann.player.id, mid: MINE, pos: 1 };
  const fee = feeOf(6, 10);
  bob.player.items[COIN] = 1000;
  const begin = (mcost: number, mflag: number, pos = 1) =>
    bob.faultOf('onStartOtherPractise', { ...there, pos, mcost, mflag });
  // No fee and a fee one short are both refused.
  expect([begin(0, 1), begin(fee - 1, 1)].every(Boolean)).toBe(true);
  expect(begin(fee, 1)).toBeUndefined();
  expect([bob.player.items[COIN], ann.player.items[COIN]]).toEqual([1000 - fee, fee]);
  expect(ann.heard('onPractiseNotify').length).toBeGreaterThan(0);
  // A new practice is protected for a while. That has to be over, or the next refusal would not
  // show that the guard works.
  pass(PROTECTED + 1);
  const rob = (by: typeof ann, method: string, pos = 1, uid = ann.player.id) =>
    by.faultOf(method, { uid, pos, curHp: 0 });
  // The master guards it.
  expect(rob(ann, 'onPlunderOtherStart')).toBeDefined();
  bob.does('onEndPractise', { mid: MINE });
  expect(begin(0, 0)).toBeDefined();
  // Having left, Bob cannot come back at once, but half an hour later he can.
  pass(1800);

  expect(begin(0, 0)).toBeUndefined();
  expect(rob(ann, 'onPlunderOtherStart')).toBeDefined();
  pass(PROTECTED + 1);
  ann.player.halo.n_lv = 60;
  // Nobody practises on point 3, which gives 620. On point 1 the attack begins, as Bob has not
  // paid for a guard this time.
  expect([rob(ann, 'onPlunderOtherStart', 3), rob(ann, 'onPlunderOtherStart')]).toEqual([620, undefined]);
  expect(bob.faultOf('onEndPractise', { mid: MINE })).toBe(703);
  // Has to be read before the report, which closes the attack. The fight may go either way, so the
  // checks below follow this value.
  const hasWon = ann.player.practiceAttack!.hp === 0;
  // The 100 reported here does not decide anything: the status is expected to follow what the
  // server already knew.
  const { status, debuff, nextplunder } = ann.does('onPlunderOther', { ...there, curHp: 100 });
  expect({ status, debuff, nextplunder }).toEqual({
    status: Number(hasWon),
    debuff: 1,
    nextplunder: server.now + ROB_PAUSE,
  });
  expect(rob(ann, 'onPlunderOtherStart')).toBeDefined();
  // A robbed halo loses its place and its owner gets a mail. If it held out, it stays and no mail
  // comes.
  expect(Object.keys(bob.player.practice.places)).toHaveLength(hasWon ? 0 : 1);
  expect(bob.player.mails?.some(({ cfg_id }) => cfg_id === 200_005) ?? false).toBe(hasWon);
  const [fight] = (bob.does('onFightLog').log ?? []) as { dtMill: number }[];
  expect(
    bob.faultOf('onDetailFightRead', { targetId: bob.player.id, dtMill: fight!.dtMill }),
  ).toBeUndefined();
});

it('an attack that nobody reports ends by itself', () => {
  const { ann, bob, pass } = start();
  bob.does('onStartCommonPractise', { room: 5, mid: MINE, pos: 10 });
  pass(PROTECTED + 1);
  expect(ann.faultOf('onPlunderCommStart', { room: 5, pos: 10 })).toBeUndefined();
  expect(bob.faultOf('onEndCommonPractise', { mid: MINE })).toBe(703);
  // Long enough for the attack to run out, so a late report finds none and gets 620.
  pass(200);
  expect([ann.player.practiceAttack, ann.faultOf('onPlunderComm', { room: 5, pos: 10, curHp: 0 })]).toEqual([
    undefined,
    620,
  ]);
  // Only the block by the attack is ruled out, since the request may still be refused for another
  // reason.
  expect(bob.faultOf('onEndCommonPractise', { mid: MINE })).not.toBe(703);
});

it('decorations are bought, and stand where there is room', () => {
  const { ann } = start();
  ann.player.items[STONE] = 1000;
  const place = (id: number, pos: number, x: number, y: number) =>
    ann.faultOf('onDecoChange', { id, pos, x, y }) === undefined;
  // Without a star neither a free decoration nor a fixed one can be used.
  expect([place(51, 1, 0, 0), ann.faultOf('onDefaultDecoChange', { id: 11 })]).toEqual([
    false,
    expect.anything(),
  ]);
  for (const id of [51, 52, 11]) ann.does('onDecoUpgrade', { id });
  expect(ann.faultOf('onDecoUpgrade', { id: 10 })).toBeDefined();
  // There is no room at position 3 or at x 200, while -80 fits and is where 51 stands from now on.
  expect([place(51, 3, 0, 0), place(51, 1, 200, 0), place(51, 1, -80, 0)]).toEqual([false, false, true]);
  // Two decorations need SIZE between them: one less is refused, exactly SIZE is enough. 11 is a
  // fixed one and cannot be placed at all.
  expect([place(52, 1, -80 + SIZE - 1, 0), place(52, 1, -80 + SIZE, 0), place(11, 1, 0, 0)]).toEqual([
    false,
    true,
    false,
  ]);
  expect(ann.does('onDefaultDecoChange', { id: 11 }).lastid).toBe(10);
  expect(ann.does('onPractiseInfo').buff).toEqual([7, 2, 4]);
});

it('a townsman who is called for help attacks the halo', () => {
  const { ann, bob, pass } = start();
  bob.does('onStartOtherPractise', { uid: ann.player.id, mid: MINE, pos: 1, mcost: 0, mflag: 0 });
  pass(PROTECTED);
  // Sent to the world and not to a friend, so the helper is picked from the people about.
  const data = { helpType: 1, mountUid: bob.player.id, mountId: MINE };
  const content = cardText(ChatMsgType.ASK_HELP, { data });
  const sent = ann.chat({ type: ChannelType.WORLD, content, toPlayerId: 0, voice: '' });
  expect(sent.errorCode).toBeUndefined();
  // Gives the helper time to attack. Bob's log then shows that one fight, though Ann never
  // attacked.
  pass(30);
  expect(bob.does('onFightLog').log).toHaveLength(1);
});
