/*
 * Plays team copies from end to end through the requests a client would send, against a server
 * that runs in the test's own process. Two friends, rebuilt with five tickets each before every
 * test, form a team, begin the fight and report its end; the tests then read replies, pushed
 * messages and the players' items. A usual run goes in a fixed order: create, apply, get ready,
 * the leader enters, the members enter, the leader ends, the members end. Connection losses and
 * the work of townsfolk are played by leaving and by moving the game clock.
 */
import { beforeEach, expect, it } from 'vitest';
import { rewardList } from '#features/copies/rewards/reward-list';
import { isTownsman, townsfolkOf } from '#server/people/townsfolk';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { CopyType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { unlock } from '#tests/play/unlock';

const { CopyTypeTeam } = CopyType;
const TICKET = 7003;
const team = { serverId: 0, teamType: CommonTeamType.TeamCopy };
const level = { copyType: CopyTypeTeam, copyLevel: 1 };

let game: InProcess;
let ann: Friend;
let bob: Friend;

beforeEach(() => {
  game = startServerInProcess();
  [ann, bob] = [new Friend(game, 'ann'), new Friend(game, 'bob', 20)];
  for (const { player } of [ann, bob]) {
    player.items[TICKET] = 5;
    unlock(player, Functions.TEAM_COPY);
  }
});

/**
 * The reply carries either the fight or an errorCode, so the tests look at the same call for
 * success and refusal.
 */
const enter = ({ ask }: Friend) => ask('connector.copyHandler.teamEnterCopy', level);
const end = ({ ask }: Friend, isSweep = 0) => ask('connector.copyHandler.copyEnd', { ...level, isSweep });
const own = ({ ask }: Friend) => ask('cross.crossTeamHandler.getSelfTeamList', team).own;
/**
 * Gives an empty list for a friend who is in no team, so that leaving and being thrown out can be
 * compared like any other state.
 */
const membersOf = (friend: Friend) => own(friend)?.team?.members?.map(({ id = 0 }) => id) ?? [];
const changeLevel = ({ ask }: Friend, copyLevel: number, isCheck = 0) =>
  ask('cross.crossTeamHandler.teamCopyChangeCopyLevel', { copyLevel, isCheck });

/**
 * The order matters: the team must exist before its id can be read from ann's own list, and bob
 * must be in it before he can get ready. Creating the team makes ann the leader; without bob's
 * readiness she could not begin.
 */
function join(chosen = level): void {
  ann.ask('cross.crossTeamHandler.teamCopyCreate', chosen);
  bob.ask('cross.crossTeamHandler.applyTeam', { ...team, teamId: own(ann)!.team!.id!, fromInvite: 0 });
  bob.ask('cross.crossTeamHandler.readyTeam', { ...team, readyStatus: 1 });
}

it('pays a member when the leader has won, and who only helps in another way', () => {
  join();
  // A member cannot go in before the leader. The same request succeeds below, once ann has
  // entered.
  expect(enter(bob).errorCode).toBeDefined();
  bob.ask('cross.crossTeamHandler.teamCopyChangeAssist', { status: 1 });
  expect(bob.heard('onTeamCopyMatchingStatus').at(-1)?.assistInfoList).toEqual([
    { memberId: ann.player.id, assistStatus: 0 },
    { memberId: bob.player.id, assistStatus: 1 },
  ]);
  // Somebody has to be helped.
  expect(ann.ask('cross.crossTeamHandler.teamCopyChangeAssist', { status: 1 }).errorCode).toBeDefined();
  expect(enter(ann).fightList).toHaveLength(2);
  expect(enter(bob).fightList).toHaveLength(2);
  // Bob's end is refused until ann has reported hers; her victory then reaches him as
  // onTeamCopyLeaderCheck.
  expect(end(bob).errorCode).toBeDefined();
  expect(end(ann)).toMatchObject({ maxLevel: 1, firstPass: 1 });
  expect(bob.heard('onTeamCopyLeaderCheck')).toHaveLength(1);
  const helped = end(bob);
  // A helper makes no progress of his own: the level stays at 0 and no first pass is counted, but
  // the assist is, and it has its own rewards.
  expect(helped).toMatchObject({ maxLevel: 0, firstPass: 0, assistCount: 1 });
  expect(helped.assistRewards?.length).toBeGreaterThan(0);
  // Both began with 5. Ann paid one for her victory, and bob kept his because he only helped.
  expect([ann, bob].map(({ player }) => player.items[TICKET])).toEqual([4, 5]);
  // One fight pays each of them once, so a second report is refused to both.
  expect([ann, bob].map(friend => end(friend).errorCode !== undefined)).toEqual([true, true]);
});

it('pays a member also for a level that has yet to open on his own server', () => {
  const hard = { copyType: CopyTypeTeam, copyLevel: 20 };
  // That of the leader is older by weeks.
  [ann, bob] = [bob, ann];
  // With 19 as the highest level won, 20 is the next one for both, and only the server can make a
  // difference.
  for (const { player } of [ann, bob]) player.info.copyLevel = { [CopyTypeTeam]: 19 };
  // Alone he cannot open a team for this level, though below he is paid for it as a member.
  expect(bob.ask('cross.crossTeamHandler.teamCopyCreate', hard).errorCode).toBeDefined();
  join(hard);
  // The enter helper always sends level 1, so this level has to be asked for by hand.
  ann.ask('connector.copyHandler.teamEnterCopy', hard);
  for (const { ask } of [ann, bob])
    expect(ask('connector.copyHandler.copyEnd', { ...hard, isSweep: 0 })).toMatchObject({ maxLevel: 20 });
});

it('shows who comes without a ticket that he only helps, until he gets one', () => {
  bob.player.items[TICKET] = 0;
  join();
  // Reads the newest message at each call, in the order of the members, so [0, 1] means that ann
  // pays and bob helps.
  const helps = () =>
    bob
      .heard('onTeamCopyMatchingStatus')
      .at(-1)
      ?.assistInfoList?.map(({ assistStatus }) => assistStatus);
  // Status 0 asks to pay instead of helping, which a player without a ticket is refused.
  const pay = () => bob.ask('cross.crossTeamHandler.teamCopyChangeAssist', { status: 0 }).errorCode;
  expect([helps(), pay()]).toEqual([[0, 1], ErrorCodes.bag_item_not_enough]);
  bob.ask('connector.copyHandler.copyItemGet', { copyType: CopyTypeTeam });
  // Bob sent no new request about his status: getting tickets was enough for the server to tell
  // the team.
  expect(helps()).toEqual([0, 0]);
});

it('tells a leader without a ticket that he only helps, if somebody can be helped', () => {
  ann.player.items[TICKET] = 0;
  join();
  const status = () => ann.heard('onTeamCopyMatchingStatus').at(-1)?.assistInfoList;
  expect(status()?.map(({ assistStatus }) => assistStatus)).toEqual([1, 0]);
  // She can begin without a ticket because bob, who has some, is the one being helped.
  enter(ann);
  expect(end(ann)).toMatchObject({ maxLevel: 0, assistCount: 1 });
  bob.ask('cross.crossTeamHandler.exitTeam', team);
  // Alone she has nobody to help, so her status falls back to 0 although she still has no ticket.
  expect(status()?.map(({ assistStatus }) => assistStatus)).toEqual([0]);
});

it('calls a member once more whose line was broken when the fight began', () => {
  join();
  // Reads bob at the time of the call. After he is replaced, only what his new connection has
  // heard counts.
  const calls = () => bob.heard('onTeamBroadcast').map(({ broadcastData }) => broadcastData);
  const comeBack = () => {
    bob = new Friend(game, 'bob', 20);
    // The call does not have to come with the login itself; a second on the game clock gives it
    // time.
    game.clock.advance(1000);
    return calls();
  };
  bob.leave();
  enter(ann);
  expect(comeBack()).toEqual(['startFight']);
  expect(enter(bob).fightList).toHaveLength(2);
  bob.leave();
  // He has entered this fight already, so a second return brings no call.
  expect(comeBack()).toEqual([]);
});

it('pays for every victory of the team that a member has missed', () => {
  join();
  // Two tickets against three victories, so that the last one cannot be paid for.
  bob.player.items[TICKET] = 2;
  bob.leave();
  for (let win = 1; win <= 3; win++) {
    enter(ann);
    end(ann);
  }
  bob = new Friend(game, 'bob', 20);
  game.clock.advance(1000);
  expect(bob.heard('onTeamCopyLeaderCheck')).toHaveLength(3);
  const replies = [1, 2, 3].map(() => end(bob));
  // He had no ticket for the last one, and has only helped.
  expect(replies.map(({ assistRewards }) => assistRewards !== undefined)).toEqual([false, false, true]);
  // Two of the three replies took a ticket each, 2 - 2 = 0, and a fourth report finds no victory
  // left.
  expect([bob.player.items[TICKET], end(bob).errorCode]).toEqual([0, expect.any(Number)]);
});

it('lets nobody begin without a ticket, or before all are ready', () => {
  join();
  bob.ask('cross.crossTeamHandler.readyTeam', { ...team, readyStatus: 0 });
  expect(enter(ann).errorCode).toBeDefined();
  // With bob gone, nobody is unready and nobody can be helped, so the missing ticket alone stops
  // ann, which the exact code shows.
  bob.ask('cross.crossTeamHandler.exitTeam', team);
  ann.player.items[TICKET] = 0;
  expect(enter(ann).errorCode).toBe(ErrorCodes.bag_item_not_enough);
});

it('adds to the total just what the cards say, and sells one more', () => {
  enter(ann);
  end(ann);
  ann.player.items[ItemIdStatic.ItemIdGold] = 1000;
  // A copy taken after the first victory, so that the difference below holds the sweep and the
  // purchase but not the rewards of that fight.
  const before = { ...ann.player.items };
  const reply = end(ann, 1);
  expect(reply.extendPercs).toHaveLength(1);
  const buy = () => ann.ask('connector.copyHandler.copyBuyReward', {});
  expect(buy().consumeItems).toMatchObject([{ itemId: ItemIdStatic.ItemIdGold }]);
  // Who has not heard of it asks again, and neither pays nor wins a second time.
  expect(buy()).toEqual({});
  const [{ itemId = 0 }] = reply.baseRewards as [{ itemId?: number }];
  // An item may be on several cards, so their amounts are added up: cards of 3 and 2 must mean 5
  // more in the bag.
  const shown = rewardList(reply, true).rewards.filter(each => each.itemId === itemId);
  const sum = shown.reduce((all, { amount = 0 }) => all + amount, 0);
  expect(ann.player.items[itemId]! - (before[itemId] ?? 0)).toBe(sum);
});

it('only the leader changes the level, and who cannot follow has to go', () => {
  join();
  ann.player.info.copyLevel = { [CopyTypeTeam]: 4 };
  // Bob is refused because he does not lead, ann because after level 4 she can go to 5 but not to
  // 6.
  expect([changeLevel(bob, 2).errorCode, changeLevel(ann, 6).errorCode]).toEqual([
    expect.any(Number),
    expect.any(Number),
  ]);
  // With isCheck set, the reply only names who would have to go. Both are still members
  // afterwards.
  expect(changeLevel(ann, 5, 1).quickMemberList).toEqual([bob.player.id]);
  expect(membersOf(ann)).toHaveLength(2);
  changeLevel(ann, 5);
  expect([membersOf(ann), membersOf(bob)]).toEqual([[ann.player.id], []]);
  // Compared as text, so the spacing and the set of keys in this JSON matter too.
  expect(own(ann)!.team!.extraInfo).toBe('{"copyLevel":5}');
});

it('finds members: other teams that look for some first, then townsfolk', () => {
  const match = ({ ask }: Friend) =>
    ask('cross.crossTeamHandler.teamCopyMatch', { ...level, isCancel: 0, isAssist: 0 });
  for (const friend of [ann, bob]) {
    friend.ask('cross.crossTeamHandler.teamCopyCreate', level);
    match(friend);
  }
  // The leader may not touch the level while the search is on, not even to choose the same one
  // again.
  expect(changeLevel(ann, 1).errorCode).toBeDefined();
  game.clock.advance(4000);
  // Either team may have taken in the other, so the order of the members is left open.
  expect(membersOf(ann).sort()).toEqual([ann.player.id, bob.player.id].sort());
  game.clock.advance(4000);
  const third = membersOf(ann).find(id => id !== ann.player.id && id !== bob.player.id);
  expect(isTownsman(game.server.players.find(third!)!)).toBe(true);
  expect(ann.heard('onTeamCopyMatchingStatus').at(-1)?.matchStatus).toBe(0);
});

it('who is invited comes at once, though the leader wants to be asked', () => {
  ann.ask('cross.crossTeamHandler.teamCopyCreate', level);
  ann.ask('cross.crossTeamHandler.approvalSettingTeam', { ...team, approval: 1 });
  const invite = (targetId: number) =>
    ann.ask('cross.crossTeamHandler.teamCopyInvite', { ...level, targetId, targetServerId: 0 }).errorCode;
  const neighbour = townsfolkOf(game.server, ann.player)[0]!;
  // An invitation that goes out has no errorCode. The id 7 is refused.
  expect([invite(bob.player.id), invite(neighbour.id), invite(7)]).toEqual([
    ...[undefined, undefined, expect.any(Number)],
  ]);
  bob.ask('cross.crossTeamHandler.applyTeam', { ...team, teamId: own(ann)!.team!.id!, fromInvite: 1 });
  game.clock.advance(4000);
  // Bob skips the approval because he was invited; the neighbour was invited too and comes by
  // himself as the clock moves on.
  expect(membersOf(ann)).toEqual([ann.player.id, bob.player.id, neighbour.id]);
});
