/*
 * Tests the requests about small teams as clients see them, on a server inside the test's process.
 * Ann and bob are made anew for each test; they send requests and then look at their own team, at
 * error codes and at the messages pushed to them. Much of what is tested happens later, such as a
 * lost seat or townsfolk who apply, get ready or lose patience, so the tests move the game clock
 * in milliseconds and look again. The spans are chosen to fall on one side or the other of the
 * server's delays.
 */
import { beforeEach, expect, it } from 'vitest';
import { teamChannel } from '#features/teams/kinds';
import type { ChatRecord } from '#messages/records/chat';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { voiceText } from '#state/chat-voice';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';

const { TeamCopy, TeamChallenge } = CommonTeamType;
const copy = { serverId: 0, teamType: TeamCopy };

let game: InProcess;
let ann: Friend;
let bob: Friend;

beforeEach(() => {
  game = startServerInProcess();
  [ann, bob] = [new Friend(game, 'ann'), new Friend(game, 'bob', 20)];
});

/**
 * Undefined for who is in no team, which the tests use as proof that somebody is still outside.
 */
const own = ({ ask }: Friend) => ask('cross.crossTeamHandler.getSelfTeamList', copy).own;
const membersOf = (friend: Friend) => own(friend)?.team?.members?.map(({ id }) => id) ?? [];
/**
 * A string is sent as it is, so that broken JSON can be tried; anything else is turned into JSON
 * first. A result of 0 means that the line was accepted.
 */
const say = ({ ask }: Friend, line: unknown) =>
  ask('cross.crossTeamHandler.broadcastTeam', {
    ...copy,
    broadcastType: TeamBroadcastType.Chat,
    broadcastData: typeof line === 'string' ? line : JSON.stringify(line),
  }).errorCode ?? 0;

it('a leader lets others in, hands over, and throws out', () => {
  ann.ask('cross.crossTeamHandler.createTeam', copy);
  ann.ask('cross.crossTeamHandler.approvalSettingTeam', { ...copy, approval: 1 });
  const teamId = own(ann)!.team!.id!;
  // He claims an invitation that he does not have. The claim is passed over: the first request
  // becomes an ordinary application and the second is refused as a repeat.
  const apply = () =>
    bob.ask('cross.crossTeamHandler.applyTeam', { ...copy, teamId, fromInvite: 1 }).errorCode ?? 0;
  expect([apply(), apply()]).toEqual([0, ErrorCodes.common_team_exist_apply]);
  expect([own(ann)!.applies?.map(({ id }) => id), own(bob)]).toEqual([[bob.player.id], undefined]);

  const audit = { ...copy, applyId: bob.player.id, auditPass: 1 };
  // Bob is not in the team, so he cannot let himself in. The very same body works when ann sends
  // it.
  expect(bob.ask('cross.crossTeamHandler.auditTeam', audit).errorCode).toBeGreaterThan(0);
  ann.ask('cross.crossTeamHandler.auditTeam', audit);
  expect(bob.heard('onTeamMemberEnter')[0]?.memberInfo?.id).toBe(bob.player.id);
  // Once nobody waits, the field is missing and not an empty list.
  expect(own(ann)!.applies).toBeUndefined();
  bob.ask('cross.crossTeamHandler.readyTeam', { ...copy, readyStatus: 1 });
  expect(own(ann)!.extras?.[bob.player.id]).toEqual({ readyStatus: 1, seatPos: 2 });

  const kick = ({ ask }: Friend, kickId: number) =>
    ask('cross.crossTeamHandler.kickTeam', { ...copy, kickId }).errorCode ?? 0;
  expect(kick(bob, ann.player.id)).toBeGreaterThan(0);
  ann.ask('cross.crossTeamHandler.transferLeader', { ...copy, newLeaderId: bob.player.id });
  // The request that was refused before the handover now succeeds, since the right to throw out
  // goes with the lead.
  expect(kick(bob, ann.player.id)).toBe(0);
  // Who is thrown out hears of it too, with the reason.
  expect(ann.heard('onTeamMemberExit')).toEqual([
    { teamType: TeamCopy, memberId: ann.player.id, exitReason: TeamExitReason.KickTeam },
  ]);
  expect([membersOf(ann), membersOf(bob)]).toEqual([[], [bob.player.id]]);
  bob.ask('cross.crossTeamHandler.dismissTeam', copy);
  expect([membersOf(bob), bob.heard('onTeamOnRelease')]).toEqual([[], [{ teamType: TeamCopy }]]);
});

it('members hear what members say, as those who said it', () => {
  ann.ask('cross.crossTeamHandler.createTeam', copy);
  const { id, info } = ann.player;
  const whole = { content: '一起走', fromId: id, type: 1, showInfo: { id, name: info.name }, dtMill: 9 };
  // Ann's record from bob's connection: membership is looked up before the record is read, hence
  // this code.
  expect(say(bob, whole)).toBe(ErrorCodes.common_team_not_exist);
  // A blank text, one above the limit of 200 characters, and a card, which JSON with a numeric
  // type is taken for.
  const texts = [' ', 'x'.repeat(999), '{"type":3}'].map(content => ({ content }));
  // Voices that are no recordings: a string of the wrong form, and an array, which is not even a
  // string.
  const bad = [...texts, { content: '', voice: '3' }, { content: '', voice: [] }].map(more => ({
    ...whole,
    ...more,
  }));
  // A foreign id, a foreign name and no time at all, since JSON.stringify drops a field that is
  // undefined.
  const forged = [{ fromId: 7 }, { showInfo: { id, name: '系统' } }, { dtMill: undefined }].map(more => ({
    ...whole,
    ...more,
  }));
  // The three bare strings fail in different ways: null and 7 parse but tell no speaker, and the
  // bracket does not parse.
  for (const line of ['null', '[', '7', ...bad, ...forged]) expect(say(ann, line)).toBeGreaterThan(0);
  expect(say(ann, whole)).toBe(0);
  const [heard] = ann.heard('onTeamBroadcast');
  const line: ChatRecord = JSON.parse(heard!.broadcastData!);
  // The type and the server id come from the server: the record was sent with type 1 and without a
  // server id.
  expect(line).toMatchObject({
    content: '一起走',
    type: teamChannel(TeamCopy),
    fromId: ann.player.id,
    showInfo: { name: ann.player.info.name, serverId: ann.player.serverId },
  });
  const voice = voiceText(new Uint8Array(4000));
  expect(say(ann, { ...whole, content: '', voice })).toBe(0);
  // The chat holds just these two in order, so none of the refused lines has been kept.
  expect(ann.ask('cross.crossTeamHandler.getSelfTeamList', copy).chats).toMatchObject([line, { voice }]);
});

it('a lost connection keeps the seat for minutes', () => {
  ann.ask('cross.crossTeamHandler.createTeam', copy);
  ann.leave();
  game.clock.advance(200_000);
  ann = new Friend(game, 'ann');
  // Now 400 seconds have passed since she left, more than the 300 that a seat is kept. As she came
  // back after 200, the timer has to leave her alone, and she still leads.
  game.clock.advance(200_000);
  expect(membersOf(ann)).toContain(ann.player.id);
  expect(own(ann)?.team?.leader).toBe(ann.player.id);
  ann.leave();
  // This time she is away for 400 seconds without a break, and the seat is gone.
  game.clock.advance(400_000);
  ann = new Friend(game, 'ann');
  expect(membersOf(ann)).toEqual([]);
});

it('townsfolk lead teams that can be joined, are full, choose their members, or are too hard', () => {
  const list = () => ann.ask('cross.crossTeamHandler.getTeamList', copy).teamList!;
  const teams = list();
  const enter = (teamId = 0) =>
    ann.ask('cross.crossTeamHandler.applyTeam', { ...copy, teamId, fromInvite: 0 }).errorCode ?? 0;
  // The first request gets her in, so its result is cut off; the other three fail because she is
  // in a team already. This also fixes the number of teams at four.
  expect(teams.map(({ id }) => enter(id)).slice(1)).toEqual([
    ErrorCodes.common_team_in_team,
    ErrorCodes.common_team_in_team,
    ErrorCodes.common_team_in_team,
  ]);
  ann.ask('cross.crossTeamHandler.exitTeam', copy);
  // Relies on the order in which the server lists them: open, full, with approval, too hard.
  const [, full, audited, hard] = teams.map(({ id }) => id);
  expect([full, hard, 999].map(enter)).toEqual([
    ErrorCodes.common_team_member_max,
    ErrorCodes.cross_team_copy_level_not_enough,
    ErrorCodes.common_team_not_exist,
  ]);
  // The application is accepted without an error, but she is not a member until the leader has
  // agreed, which takes him some seconds.
  expect([enter(audited), membersOf(ann)]).toEqual([0, []]);
  game.clock.advance(10_000);
  expect(own(ann)?.team?.id).toBe(audited);
  // He keeps the leader waiting.
  game.clock.advance(40_000);
  expect(ann.heard('onTeamBroadcast').map(({ broadcastData }) => broadcastData)).toContain('ready');
  // She never gets ready, so after the reminder the leader finally throws her out.
  game.clock.advance(100_000);
  expect(ann.heard('onTeamMemberExit').at(-1)?.exitReason).toBe(TeamExitReason.KickTeam);
  // One more where they have invited people in the chat meanwhile.
  expect(list().length).toBeGreaterThanOrEqual(4);
});

it('townsfolk come to the team of a player, get ready, chat, and follow whoever is ready', () => {
  // A kind of team played through the area's handler, to cover the other set of names for the same
  // requests.
  const local = { serverId: ann.player.serverId, teamType: TeamChallenge };
  ann.ask('area.teamHandler.createTeam', local);
  ann.ask('area.teamHandler.approvalSettingTeam', { ...local, approval: 1 });
  const team = () => ann.ask('area.teamHandler.getSelfTeamList', local);
  // Long enough for a townsman to apply by himself; because of the approval he waits in the list
  // until ann lets him in.
  game.clock.advance(15_000);
  const [guest] = team().own!.applies!;
  ann.ask('area.teamHandler.auditTeam', { ...local, applyId: guest!.id!, auditPass: 1 });
  game.clock.advance(5000);
  expect(team().own!.extras![guest!.id!]).toEqual({ readyStatus: 1, seatPos: 2 });
  expect(team().chats).toMatchObject([{ fromId: guest!.id }]);
  // A townsman who is made leader gives the lead back once ann is ready, without any further
  // request.
  ann.ask('area.teamHandler.transferLeader', { ...local, newLeaderId: guest!.id! });
  ann.ask('area.teamHandler.readyTeam', { ...local, readyStatus: 1 });
  game.clock.advance(5000);
  expect(team().own!.team!.leader).toBe(ann.player.id);
  // After more than ten minutes the guest goes of his own accord, so the reason is Exit and not
  // KickTeam.
  game.clock.advance(620_000);
  expect(ann.heard('onTeamMemberExit')).toMatchObject([
    { memberId: guest!.id, exitReason: TeamExitReason.Exit },
  ]);
});

it('townsfolk make room for players', () => {
  ann.ask('cross.crossTeamHandler.createTeam', copy);
  game.clock.advance(60_000);
  // Without approval townsfolk take the free seats directly, and three is a full team.
  expect(membersOf(ann)).toHaveLength(3);
  // Whose seat is free for a friend stays free for a moment.
  ann.ask('cross.crossTeamHandler.kickTeam', { ...copy, kickId: membersOf(ann)[2]! });
  // After 10 seconds the seat is still empty, and after 20 it is taken again.
  game.clock.advance(10_000);
  expect(membersOf(ann)).toHaveLength(2);
  game.clock.advance(10_000);
  expect(membersOf(ann)).toHaveLength(3);
  bob.ask('cross.crossTeamHandler.applyTeam', { ...copy, teamId: own(ann)!.team!.id!, fromInvite: 0 });
  // The team was full and still has three members, so a townsman has given up his seat to let bob
  // in.
  expect([membersOf(ann).length, membersOf(ann)]).toEqual([3, expect.arrayContaining([bob.player.id])]);
});

it('who is accepted after he has left does not keep a seat for ever', () => {
  ann.ask('cross.crossTeamHandler.createTeam', copy);
  ann.ask('cross.crossTeamHandler.approvalSettingTeam', { ...copy, approval: 1 });
  bob.ask('cross.crossTeamHandler.applyTeam', { ...copy, teamId: own(ann)!.team!.id!, fromInvite: 0 });
  bob.leave();
  // Bob's connection is gone before ann accepts him, so no later logout of his could start a timer
  // for this seat.
  ann.ask('cross.crossTeamHandler.auditTeam', { ...copy, applyId: bob.player.id, auditPass: 1 });
  expect(membersOf(ann)).toContain(bob.player.id);
  // The 300 seconds run from his logout, when he was only an applicant; 310 are enough to free the
  // seat.
  game.clock.advance(310_000);
  expect(membersOf(ann)).not.toContain(bob.player.id);
});

it('copies fill the free seats and stay at home themselves', () => {
  ann.ask('cross.crossTeamHandler.createTeam', copy);
  ann.ask('cross.crossTeamHandler.robotTeam', copy);
  const { mirrorIds = [], extras = {} } = own(ann)!;
  // Ann holds one of three seats, so two copies come in, and they are ready at once.
  expect([mirrorIds.length, extras[mirrorIds[0]!]?.readyStatus]).toEqual([2, 1]);
  ann.ask('cross.crossTeamHandler.exitTeam', copy);
  expect(membersOf(ann)).toEqual([]);
});
