/*
 * Plays the guild features through a server in the same process, with friends who send requests
 * and keep what they hear. `member` makes a player who may use guilds, and `guildOfFriends` builds
 * on it for the tests that need a guild at hand. Each test starts its own server, so nothing
 * carries over between them. Time moves by the game clock, which advances in milliseconds, while
 * server times such as `game.server.now` count in seconds.
 */
import { expect, test } from 'vitest';
import { isOpenTo } from '#server/open-functions';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { ChannelType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType, GuildFarewell } from '#state/public-def/guild';
import { unlock } from '#tests/play/unlock';
import { findGuild, guildOf, leaderOf, memberOf } from './guilds';

const { hz, fhz, ghbb, jy, cy } = __GuildPosType;
const DAY = 86_400;

function member(game: InProcess, name: string): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  // Enough to found a guild, which takes 500, and to pay for the later donations.
  friend.player.items[1006] = 5000;
  return friend;
}

/** Ann has founded a guild, and the others are in it. */
function guildOfFriends(game: InProcess, ...names: string[]) {
  const ann = member(game, 'ann');
  const gid = ann.ask('area.guildBaseHandler.onCreateGuild', { name: '晨星' }).info!.gid!;
  const others = names.map(name => {
    const friend = member(game, name);
    // A new guild takes nobody in by itself here, so each friend applies and Ann accepts with
    // `opt: 1`. The order of names is the order of the members after Ann.
    friend.ask('area.guildBaseHandler.onJoinGuild', { gid });
    ann.ask('area.guildBaseHandler.onGuildApply', { uid: friend.player.id, opt: 1 });
    return friend;
  });
  return { ann, others, gid, guild: findGuild(game.server, gid)! };
}

const faultOf = ({ errorCode = 0 }: { errorCode?: number }) => errorCode;

test('who founds a guild pays for it, and those whom he accepts hear of all that changes', () => {
  const game = startServerInProcess();
  const [ann, bob] = [member(game, 'ann'), member(game, 'bob')];
  const create = (name: string) => ann.ask('area.guildBaseHandler.onCreateGuild', { name });
  // A blank name and one of seven characters are both refused, before Ann has a guild at all.
  expect([create(' '), create('一二三四五六七')].map(faultOf)).toEqual([500, 500]);
  const { info, consumeItems } = create('晨星');
  expect([info, consumeItems]).toMatchObject([
    { name: '晨星', level: 1, memberNum: 1, memberList: [{ uid: ann.player.id, pos: hz, lasttime: 0 }] },
    [{ itemId: 1006, newAmount: 4500 }],
  ]);
  // A second founding is refused while Ann is in a guild, and it must not cost anything: the 4500
  // left from 5000 stay.
  expect([faultOf(create('晨风')), ann.player.items[1006]]).toEqual([500, 4500]);

  // Bob is in no guild yet, so the news of a founding reaches outsiders too.
  expect(bob.heard('onChat').at(-1)).toMatchObject({ type: ChannelType.SYSTEM, roll: 1 });

  const gid = info!.gid!;
  const join = () => bob.ask('area.guildBaseHandler.onJoinGuild', { gid });
  // The two calls run from left to right: the first files the application, with status 1, and the
  // second finds it there.
  expect([join().status, faultOf(join())]).toEqual([1, ErrorCodes.guild_applied]);
  expect(ann.ask('area.guildBaseHandler.onGuildApplyList', {}).list).toMatchObject([{ uid: bob.player.id }]);
  ann.ask('area.guildBaseHandler.onGuildApply', { uid: bob.player.id, opt: 1 });
  expect(bob.heard('onUpdateGuildInfo').at(-1)).toMatchObject({ info: { gid, memberNum: 2 }, pos: cy });
  bob.ask('area.areaHandler.chat', { type: ChannelType.FAMILY, content: '大家好' });
  expect(ann.heard('onChat').at(-1)).toMatchObject({ content: '大家好', showInfo: { guildName: '晨星' } });

  ann.ask('area.guildBaseHandler.onKickout', { uid: bob.player.id });
  // `toEqual` matters here: the farewell carries a reason and no `info`, so a client is not sent a
  // guild that is no longer his.
  expect(bob.heard('onUpdateGuildInfo').at(-1)).toEqual({ reason: GuildFarewell.removed });
  expect(faultOf(bob.ask('area.guildBaseHandler.onHelpList', {}))).toBe(ErrorCodes.not_in_guild);
  expect(faultOf(bob.ask('area.areaHandler.chat', { type: ChannelType.FAMILY, content: '?' }))).toBe(626);
});

test('each post allows what its row says, and nobody decides on his equals', () => {
  const { ann, others, guild } = guildOfFriends(startServerInProcess(), 'bob', 'cid', 'dora');
  const [bob, cid, dora] = others as [Friend, Friend, Friend];
  // Gives 0 when the appointment is accepted, else the error code.
  const appoint = (by: Friend, to: Friend, pos: number) =>
    faultOf(by.ask('area.guildBaseHandler.onGuildAppiont', { uid: to.player.id, pos }));
  const posts = () => others.map(({ player }) => memberOf(guild, player.id)?.pos);
  // The calls build on each other. Bob has no power yet, then Ann makes him and Cid `fhz`, and for
  // Dora there is no third place of that rank.
  expect([
    appoint(bob, cid, jy),
    appoint(ann, bob, fhz),
    appoint(ann, cid, fhz),
    appoint(ann, dora, fhz),
  ]).toEqual([500, 0, 0, 500]);
  // Bob, now `fhz` himself, can neither lower Cid, who is his equal, nor raise Dora to his own
  // rank, nor touch Ann. Only a post below his own is his to give, as the third call shows.
  expect([
    appoint(bob, cid, cy),
    appoint(bob, dora, fhz),
    appoint(bob, dora, ghbb),
    appoint(bob, ann, cy),
  ]).toEqual([...[500, 500, 0, 500]]);
  expect(posts()).toEqual([fhz, fhz, ghbb]);

  const rename = (by: Friend, name: string) => by.ask('area.guildBaseHandler.onGuildRename', { name });
  const flag = (flag1: number, flag2: number) =>
    ann.ask('area.guildBaseHandler.onGuildFlag', { flag1, flag2 });
  // Bob's post does not allow a new name, and the two flags fail on one half each: 2 and 103 are
  // accepted together on the next line, while 101 as the first and 9999 as the second are not.
  expect([rename(bob, '暮光'), flag(101, 1), flag(2, 9999)].map(faultOf)).toEqual([500, 500, 500]);
  expect([rename(ann, '暮光'), flag(2, 103)].map(faultOf)).toEqual([0, 0]);
  expect(cid.heard('onUpdateGuildInfo').at(-1)!.info).toMatchObject({ name: '暮光', flag1: 2, flag2: 103 });

  // A leader cannot simply go, or `leaderOf` would find nobody. Handing over the post comes first,
  // and it leaves Ann an ordinary member, who may no longer dissolve the guild.
  expect(faultOf(ann.ask('area.guildBaseHandler.onLeave', {}))).toBe(500);
  ann.ask('area.guildBaseHandler.onGuildTransfer', { uid: cid.player.id });
  expect([memberOf(guild, ann.player.id)!.pos, leaderOf(guild).id]).toEqual([cy, cid.player.id]);
  expect(faultOf(ann.ask('area.guildBaseHandler.onDissolve', {}))).toBe(500);
  cid.ask('area.guildBaseHandler.onDissolve', {});
  expect(dora.heard('onUpdateGuildInfo').at(-1)).toEqual({ reason: GuildFarewell.dissolved });
});

test('who leaves a guild waits before he joins another, and his old guild is never mixed up with a new one', () => {
  const game = startServerInProcess();
  const { ann, others, gid } = guildOfFriends(game, 'bob');
  const [bob] = others as [Friend];
  bob.ask('area.guildBaseHandler.onLeave', {});
  const join = () => faultOf(bob.ask('area.guildBaseHandler.onJoinGuild', { gid }));
  // Entering the area reports when he left, which is the server second of the request above
  // because the clock has not moved.
  const { leaveGuildTime } = bob.ask('area.areaHandler.enterArea', { playerId: bob.player.id });
  expect([join(), leaveGuildTime]).toEqual([ErrorCodes.guild_left_lately, game.server.now]);
  // Four hours in milliseconds; after them the same request goes through.
  game.clock.advance(14_400_000);
  expect(join()).toBe(0);
  ann.ask('area.guildBaseHandler.onDissolve', {});
  const next = ann.ask('area.guildBaseHandler.onCreateGuild', { name: '晨星' }).info!.gid;
  // Holds because the count of guilds in an area never falls when one is dissolved. Taking the
  // length of the list instead would give the old id, and with it the old chat room, to the new
  // guild.
  expect(next).toBeGreaterThan(gid);
});

test('donations cost more each time, raise the guild, and open what belongs to its level', () => {
  const game = startServerInProcess();
  const { ann, others, guild } = guildOfFriends(game, 'bob');
  // Just enough for the first donation. The second and third are paid in item 1006, and the fourth
  // has no row left.
  ann.player.items[1002] = 2000;
  const give = () => ann.ask('connector.guildHandler.onDonate', {});
  expect([give(), give(), give(), give()]).toMatchObject([
    { consumeItems: [{ itemId: 1002, newAmount: 0 }] },
    { consumeItems: [{ itemId: 1006, amount: -20 }], reward: [{ itemId: 70_001 }] },
    { consumeItems: [{ itemId: 1006, amount: -50 }] },
    { errorCode: 500 },
  ]);
  expect(guild.exp).toBe(70);
  // Two of them can do it in an evening.
  const [bob] = others as [Friend];
  // Bob's three donations bring another 70, which makes 140. The first level takes 130, so the
  // guild stands at level 2 with 10 left over.
  bob.player.items[1002] = 2000;
  for (let count = 0; count < 3; count++) bob.ask('connector.guildHandler.onDonate', {});
  const opened = (friend: Friend) => isOpenTo(friend.player, Functions.GUILD_BOSS);
  expect([guild.level, opened(ann), opened(others[0]!)]).toEqual([2, true, true]);
  expect(others[0]!.heard('onUpdateGuildInfo').at(-1)).toMatchObject({ info: { level: 2, exp: 10 } });
  // Leaving sets the reached guild level back to 0, so what the guild had opened closes for Bob.
  ann.ask('area.guildBaseHandler.onKickout', { uid: others[0]!.player.id });
  expect(opened(others[0]!)).toBe(false);
});

test('members shorten a timer once each, are paid for it, and the log tells what it saved', () => {
  const game = startServerInProcess();
  const { ann, others } = guildOfFriends(game, 'bob', 'cid');
  const [bob, cid] = others as [Friend, Friend];
  const type = CycleOperType.BoxUpgradeEnd;
  const ask = (who: Friend) => who.ask('connector.guildHandler.onReqHelp', { type });
  // Ann has no running timer yet, so there is nothing to ask help for.
  expect(faultOf(ask(ann))).toBe(500);
  const end = game.server.now + 3600;
  ann.player.cycles[type] = end;
  expect([ask(ann), ask(ann)].map(faultOf)).toEqual([0, ErrorCodes.guild_help_asked]);
  const uid = ann.player.id;
  const help = (who: Friend) => who.ask('area.guildBaseHandler.onHelp', { uid, type });
  // He has been paid as often as one can be in a day.
  bob.player.cycles[CycleOperType.Day0_guild_help] = 20;
  // Ann cannot help herself, and Bob can help a plea once. His help still counts though he is paid
  // nothing for it.
  const helped = [help(ann), help(bob), help(bob)];
  expect(helped.map(faultOf)).toEqual([500, 0, 500]);
  expect(helped[1]!.reward ?? []).toEqual([]);
  expect(cid.ask('area.guildBaseHandler.onHelpAll', {}).reward).toMatchObject([
    { itemId: 70_001, amount: 10 },
  ]);
  // Two helpers, 300 seconds each.
  expect(ann.player.cycles[type]).toBe(end - 600);
  expect(ann.heard('onGuildHelpNotify').at(-1)).toMatchObject({
    type,
    time: end - 600,
    name: cid.player.info.name,
  });
  // Bob still sees a plea that he has helped: `help` marks his own part, and `hc` counts both
  // helpers.
  expect(bob.ask('area.guildBaseHandler.onHelpList', {}).list).toMatchObject([{ uid, help: 1, hc: 2 }]);

  // 3000 seconds, exactly what is left of the 3600 after 600 were saved. A timer that ends now no
  // longer waits, so the plea moves into the log.
  game.clock.advance(3_000_000);
  expect(ann.ask('connector.guildHandler.onReqHelpList', {}).helpList ?? []).toEqual([]);
  expect(bob.ask('area.guildBaseHandler.onHelpLog', {}).list).toMatchObject([
    { type, time: 600, nameList: [bob, cid].map(({ player }) => player.info.name), stime: end - 600 },
  ]);
});

test('an area has guilds of several sizes from the first day on, and they live on by themselves', () => {
  const game = startServerInProcess();
  const ann = member(game, 'ann');
  const listed = () => ann.ask('area.guildBaseHandler.onGuildList', {}).list!;
  expect(listed().map(({ level, memberNum }) => [level, memberNum])).toEqual([
    [1, 16],
    [1, 20],
    [1, 12],
    [1, 10],
    [1, 3],
  ]);
  // The third guild is skipped. The second has no room, and the fourth takes applications, which
  // its townsfolk answer within six seconds.
  const [open, full, , quiet] = listed();
  const join = ({ gid = 0 } = {}) => ann.ask('area.guildBaseHandler.onJoinGuild', { gid });
  expect([faultOf(join(full)), join(quiet).status]).toEqual([500, 1]);
  game.clock.advance(6000);
  expect(guildOf(game.server, ann.player)?.gid).toBe(quiet!.gid);
  ann.ask('area.guildBaseHandler.onLeave', {});
  const before = open!.exp!;
  // Two days also outlast the wait after leaving, so the join below is not refused for that.
  game.clock.advance(2 * DAY * 1000);
  // The list in `open` is an old answer and does not change; a new request is needed to see the
  // growth.
  const later = listed()[0]!;
  expect([later.level, later.exp]).toEqual([2, expect.any(Number)]);
  expect(before).toBe(0);
  // Status 2 means that Ann is a member at once, without an application.
  expect(join(open)).toMatchObject({ status: 2, info: { gid: open!.gid } });
  expect(ann.ask('area.guildBaseHandler.enterSpace', {}).list!.length).toBeGreaterThan(1);
});

test('townsfolk find the guild of a player who would be alone', () => {
  const game = startServerInProcess();
  const { ann, guild } = guildOfFriends(game);
  game.clock.advance(60_000);
  const applicants = ann.ask('area.guildBaseHandler.onGuildApplyList', {}).list!;
  expect(applicants.length).toBeGreaterThan(2);
  ann.ask('area.guildBaseHandler.onGuildApply', { uid: applicants[0]!.uid!, opt: 1 });
  ann.ask('area.guildBaseHandler.onGuildApply', { uid: applicants[1]!.uid!, opt: 0 });
  // One applicant was accepted and one turned down, so Ann has one companion, and his own record
  // leads to the same guild object.
  expect([
    guild.members.length,
    guildOf(game.server, game.server.players.find(applicants[0]!.uid!)!),
  ]).toEqual([2, guild]);
});

test('members of the town talk in their guild, and only members hear them', () => {
  const game = startServerInProcess({ at: 'monday 20:00' });
  const [ann, bob] = [member(game, 'ann'), member(game, 'bob')];
  ann.ask('area.guildBaseHandler.onNewJoinGuild', {});
  // Fifteen minutes: with a first run after 25 seconds and one each 75 seconds after it, up to
  // twelve lines can fall. The test asks for just two, since a run in which no member of the town
  // is about stays silent.
  game.clock.advance(900_000);
  const heard = ({ heard }: Friend) => heard('onChat').filter(({ type }) => type === ChannelType.FAMILY);
  expect([heard(ann).length > 1, heard(bob)]).toEqual([true, []]);
});
