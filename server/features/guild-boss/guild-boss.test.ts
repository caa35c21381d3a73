/*
 * Plays the guild's evening fight through the in-process server, with a clock that the tests move
 * by hand, and checks the arithmetic of the fight on its own. Friends send the same requests as a
 * client, so sign-up, fight, mail and boxes are seen in the order in which players meet them. The
 * clock has to pass the start and the end of the fight, and then midnight, because each of these
 * opens some requests and closes others. The last test needs no server and compares two ways of
 * running one simulation.
 */
import { expect, test } from 'vitest';
import { ClashSimulation } from '#features/guild-boss/simulation';
import { admit, guildOf, guildsOf, part } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { cardOf } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { GuildFarewell } from '#state/public-def/guild';
import { unlock } from '#tests/play/unlock';

const HOUR = 3_600_000;
const USUAL = { type: 1 };
const GREAT = { type: 2 };

/** In the guild of the town that takes everybody. */
function newcomer(game: InProcess, name: string): Friend {
  // The guild function has to be open before he asks to join, and the boss is unlocked once he is
  // a member.
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  unlock(friend.player, Functions.GUILD_BOSS);
  return friend;
}

test('a guild fights its boss in the evening; who has signed up is paid by mail, who was there the next day by boxes', () => {
  const game = startServerInProcess();
  const [ann, bob] = [newcomer(game, 'ann'), newcomer(game, 'bob')];
  const apply = (who: Friend) => who.ask('area.guildChallengeHandler.onApply', {});
  const enter = (who: Friend) => who.ask('area.guildChallengeHandler.onEnter', {});
  expect(enter(ann)).toMatchObject({ errorCode: 500 });
  // Signing up twice is refused, so the second answer carries an error and not a second entry.
  expect([apply(ann), apply(ann)]).toMatchObject([{ Info: { apply: 1, playcount: 0 } }, { errorCode: 500 }]);

  // 21:01
  game.clock.advance(11 * HOUR + 60_000);
  // Bob comes too late to sign up, and without that he cannot enter either.
  expect([apply(bob), enter(bob)]).toMatchObject([{ errorCode: 500 }, { errorCode: 500 }]);
  const { list = [], fightStart = 0, fightEnd = 0 } = enter(ann);
  // The times are in seconds, so the fight lasts an hour. Ann alone has signed up by request, yet
  // more than five fighters are listed.
  expect([fightEnd - fightStart, list.some(({ uid }) => uid === ann.player.id), list.length > 5]).toEqual([
    3600,
    true,
    true,
  ]);
  // Cards of one type that Bob has heard in the guild's channel. He has not signed up, so this
  // shows that the messages reach the whole guild.
  const told = (type: ChatMsgType) =>
    bob.heard('onChat').flatMap(({ content, type: channel }) => {
      const card = cardOf(content);
      return card?.type === type && channel === ChannelType.FAMILY ? [card] : [];
    });
  expect(told(ChatMsgType.FAMILY_BOSS)).toHaveLength(1);
  const waiting = () => ann.ask('connector.guildPlayerHandler.onGuildBossInfo', {}).count;
  expect(waiting()).toBe(1);
  // Reporting marks Ann as having seen the fight, which takes the waiting count from 1 to 0.
  ann.ask('area.guildChallengeHandler.onReport', {});
  expect(waiting()).toBe(0);

  game.clock.advance(HOUR);
  const claim = (who: Friend, body = USUAL) => who.ask('connector.guildPlayerHandler.onGetBoxReward', body);
  // The fight is over and there are boxes, but Bob joined today.
  expect(claim(bob)).toMatchObject({ errorCode: 500 });
  ann.ask('area.guildChallengeHandler.onChallengeInfo', {});
  const guild = guildOf(game.server, ann.player)!;
  const { levels, events, ranking } = guild.spoils!;
  expect(levels).toBeGreaterThanOrEqual(5);
  const strlist = [String(levels), ranking[0]!.name];
  expect(told(ChatMsgType.NORMAL_MAIL)).toMatchObject([{ data: { msgId: 1009, strlist } }]);
  expect(events.reduce((sum, { num = 0 }) => sum + num, 0)).toBe(levels);
  const [result] = ann.heard('onGuildChallengeResultNotify');
  expect(result).toMatchObject({
    rank: ranking.findIndex(({ uid }) => uid === ann.player.id) + 1,
    killAward: [{ amount: 10 * levels }],
  });
  const mailsOf = ({ player: { mails = [] } }: Friend) => mails.length;
  // Both are in the same guild, but the one who signed up has one mail more.
  expect(mailsOf(ann) - mailsOf(bob)).toBe(1);

  // The day after he joined, and not beyond what the level of the guild allows.
  expect(claim(ann)).toMatchObject({ errorCode: 500 });
  game.clock.advance(3 * HOUR);
  // A low guild level caps the boxes below what the fight has left, so raising it to 10 further
  // down frees more on the same day.
  guild.level = 1;
  const { boxInfo } = bob.ask('connector.guildPlayerHandler.onGuildBossInfo', {});
  expect(boxInfo).toMatchObject({ nBoxHas: levels, nBoxGot: 0, sBoxGot: 0 });
  expect(claim(bob).rewards).toContainEqual(expect.objectContaining({ itemId: 1003, amount: 60 }));
  expect([claim(bob), claim(bob, { type: 3 })]).toMatchObject([{ errorCode: 500 }, { errorCode: 500 }]);
  guild.level = 10;
  // What he took at level 1 is deducted, so the first claim pays just the difference. The great
  // boxes have a counter of their own.
  expect([claim(bob), claim(bob, GREAT)]).toMatchObject([{ rewards: [{}, {}] }, { rewards: [{}, {}, {}] }]);
});

test('who goes from guild to guild is paid for an evening once', () => {
  const game = startServerInProcess();
  const { server, clock } = game;
  const { player, ask } = newcomer(game, 'ann');
  const own = guildOf(server, player)!;
  const other = guildsOf(server, player).find(guild => guild !== own)!;
  const moveTo = (guild: typeof own) => {
    // The guild is looked up at each move, since he has to leave the one he is in at that moment.
    part(server, guildOf(server, player)!, player, GuildFarewell.left);
    admit(server, guild, player);
    unlock(player, Functions.GUILD_BOSS);
  };
  const apply = () => ask('area.guildChallengeHandler.onApply', {});
  apply();
  moveTo(other);
  // Sign-ups are kept for each guild, so the new one accepts him although he is still on the list
  // of the old one.
  expect(apply()).not.toHaveProperty('errorCode');
  clock.advance(12 * HOUR + 60_000);
  const look = () => ask('area.guildChallengeHandler.onChallengeInfo', {}).Info?.playcount;
  expect(look()).toBe(1);
  moveTo(own);
  // Back in the first guild, where he had signed up too, the same evening must not count again.
  expect(look()).toBe(1);
});

// Whoever looks works the fight out for himself, so each point has to be the same everywhere.
test.each([
  ['he waits, strikes and falls', [1000], [50], [500, 40, 2, 30], 13, [0, 790, -60, 210]],
  ['the next level is stronger', [1000, 2000], [50, 90], [5000, 40, 2, 120], 13, [1, 1880, 3400, 1200]],
  ['what is left of a blow does not count', [150, 1000], [0, 0], [9, 0, 0, 200], 2, [1, 1000, 8, 200]],
  ['each tenth second is hard', [1000], [10], [100, 10, 0, 1], 11, [0, 990, 84, 10]],
  ['the last level begins anew', [100], [0], [99, 0, 0, 60], 4, [0, 40, 96, 180]],
])('the fight against the boss: %s', (_what, healths, attacks, member, elapsed, expected) => {
  const rows = healths.map((monsterHp, level) => ({ monsterHp, monsterAtk: attacks[level]! }));
  const [hp, def, sec, sceHurt] = member;
  const inOneGo = new ClashSimulation([{ hp, def, sec, sceHurt }], rows).runTo(elapsed);
  const watched = new ClashSimulation([{ hp, def, sec, sceHurt }], rows);
  // Stepping through every second, with 0 and the last one included, must end in the same state as
  // one jump.
  for (let second = 0; second <= elapsed; second++) watched.runTo(second);
  for (const { bossLevel, bossHp, sims } of [inOneGo, watched.state])
    expect([bossLevel, bossHp, sims[0]?.hp, sims[0]?.rhp]).toEqual(expected);
});
