/*
 * Plays the guild's shared pack, its daily activity and its team helpers through requests to a
 * server run in the process. Each test starts its own server and brings in fresh members, then
 * compares answers, pushes and error codes. Where play would take too long, a test writes to the
 * player or guild directly or moves the clock.
 */
import { expect, test } from 'vitest';
import { guildOf, memberOf } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

/**
 * An answer without an error code counts as 0, so that successes and refusals can stand in one
 * list.
 */
const faultOf = ({ errorCode = 0 }: { errorCode?: number }) => errorCode;

/** In the guild of the town that takes everybody. */
function newcomer(game: InProcess, name: string): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  unlock(friend.player, Functions.TEAM_COPY);
  friend.player.items[1006] = 5000;
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  return friend;
}

test('the guild bargains for a pack, and each member buys it once at the price of that moment', () => {
  const game = startServerInProcess();
  const [ann, bob] = [newcomer(game, 'ann'), newcomer(game, 'bob')];
  const info = () => ann.ask('area.guildActiveHandler.onActiveHelpInfo', {});
  const { totalPrice = 0, curPrice = 0, select = [] } = info();
  // Goods 1 and 2 are in the pack whatever the members wish, and four places follow them. The
  // price may already be below the full one, as townsfolk help too.
  expect([select.slice(0, 2), select.length, curPrice <= totalPrice]).toEqual([[1, 2], 6, true]);
  const help = () => bob.ask('connector.guildPlayerHandler.onActiveHelp', {});
  const { cut = 0 } = help();
  // The entries are evaluated in order: the price is read after Bob's first help, and only then is
  // his second one refused.
  expect([cut > 0, info().curPrice, faultOf(help())]).toEqual([true, curPrice - cut, 500]);
  expect(ann.heard('onPushActiveHelp').at(-1)).toMatchObject({ curPrice: curPrice - cut, help: { cut } });

  const buy = (who: Friend) => who.ask('connector.guildPlayerHandler.onActiveBuy', {});
  // What is consumed has a negative amount: from a price of 100 and a cut of 7 comes 7 - 100 =
  // -93, the price after the help.
  expect([buy(ann), buy(ann)]).toMatchObject([
    { ret: 1, consumes: [{ amount: cut - curPrice }] },
    { errorCode: 500 },
  ]);
  const today = ann.ask('area.guildActiveHandler.onActiveHelpList', {}).list!;
  const valuesOf = ({ player }: Friend) => JSON.parse(today.find(({ id }) => id === player.id)!.valueStr!);
  expect([valuesOf(ann), valuesOf(bob)]).toEqual([
    { help: false, buy: true },
    { help: true, buy: false },
  ]);

  // Who has bargained here can't take the price of another guild.
  bob.ask('area.guildBaseHandler.onLeave', {});
  bob.player.leftGuildAt = 0;
  bob.ask('area.guildBaseHandler.onCreateGuild', { name: '晨星' });
  // Bob has not bought yet, so the refusal comes from the mark of his help, which still names the
  // guild he left.
  expect(faultOf(buy(bob))).toBe(ErrorCodes.guild_bargained_elsewhere);
});

test('members choose four different goods that their guild has come to', () => {
  const { ask } = newcomer(startServerInProcess(), 'ann');
  const choose = (...list: number[]) => faultOf(ask('connector.guildPlayerHandler.onSelectItem', { list }));
  // Refused in turn are three goods, a duplicate, goods 1, which are in the pack anyway, and 24,
  // which this guild can't choose. The last list is accepted, and it alone is kept.
  expect([
    choose(3, 4, 5),
    choose(3, 4, 5, 5),
    choose(1, 3, 4, 5),
    choose(3, 4, 5, 24),
    choose(3, 4, 5, 6),
  ]).toEqual([...[500, 500, 500, 500, 0]]);
  expect(ask('connector.guildPlayerHandler.onSelfSelect', {}).list).toEqual([3, 4, 5, 6]);
});

test('tasks make the guild active, each member is rewarded once for it, and the next day begins anew', () => {
  const game = startServerInProcess();
  const { ask, player } = newcomer(game, 'ann');
  const score = () => ask('connector.guildPlayerHandler.onScoreDetail', {});
  const { totalScore = 0 } = score();
  ask('connector.playerHandler.taskFinish', { taskId: 8001 });
  expect(score().totalScore).toBe(totalScore + 10);
  const claim = (id: number) => ask('connector.guildPlayerHandler.onGetScoreReward', { id });
  const guild = guildOf(game.server, player)!;
  expect(faultOf(claim(5))).toBe(500);
  // Today's record exists by now, since asking for the score has made it. These points lift the
  // guild past what reward 5 needs, so the first claim succeeds and the second is refused as a
  // repeat.
  guild.activity!.points[player.id] = 3000;
  expect([claim(5), claim(5)]).toMatchObject([{ rewards: [{ itemId: 1006 }] }, { errorCode: 500 }]);

  game.clock.advance(86_400_000);
  expect(score().list ?? {}).toEqual({});
  const info = ask('area.guildActiveHandler.onActiveHelpInfo', {});
  // The 3000 points now count as yesterday's, which is enough to fill all places of the new pack.
  // The task has begun again.
  expect([
    info.totalScore! >= 3000,
    info.select!.every(id => id > 0),
    player.info.taskStatus?.[8001],
  ]).toEqual([...[true, true, 1]]);
});

test('a member takes the copy of another along, who need not be there', () => {
  const game = startServerInProcess();
  const [ann, bob] = [newcomer(game, 'ann'), newcomer(game, 'bob')];
  const body = { copyType: 3 };
  const targets = () => ann.ask('area.guildHelperHandler.getAvaliableTargetList', body).targetList ?? [];
  const isBob = ({ showInfo }: { showInfo?: { id?: number } }) => showInfo?.id === bob.player.id;
  expect([targets().length > 0, targets().some(isBob)]).toEqual([true, false]);
  bob.ask('area.guildHelperHandler.setAutoPlayerHelper', { ...body, autoAssist: 1 });
  bob.leave();
  const invite = (targetId: number) =>
    faultOf(ann.ask('area.guildHelperHandler.inviteTarget', { ...body, targetId }));
  const join = () => faultOf(ann.ask('area.guildHelperHandler.inviteTargetJoinTeam', body));
  // The order matters: Ann can't invite herself, nor bring anybody along before she has invited
  // one. After Bob is invited a second invitation is refused, and once he has joined so is a
  // second joining.
  expect([
    invite(ann.player.id),
    join(),
    invite(bob.player.id),
    invite(bob.player.id),
    join(),
    join(),
  ]).toEqual([...[500, 500, 0, 500, 0, 500]]);
  bob.player.autoAssist = 0;
  // Bob no longer offers himself, yet he stays in Ann's list because she has invited him today.
  expect(targets().find(isBob)).toMatchObject({ inviteCount: 1 });
  const team = { serverId: 0, teamType: CommonTeamType.TeamCopy };
  expect(ann.ask('cross.crossTeamHandler.getSelfTeamList', team).own?.mirrorIds).toEqual([bob.player.id]);
  expect(memberOf(guildOf(game.server, ann.player)!, bob.player.id)).toBeDefined();
});
