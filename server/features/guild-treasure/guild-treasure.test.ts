/*
 * Follows one day's hunt for boxes in a guild's space, from before its start until after its end.
 * The clock moves from round to round, and the count of boxes ann has opened carries through to
 * the daily limit.
 */
import { expect, test } from 'vitest';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

const MINUTE = 60_000;

function newcomer(game: InProcess, name: string): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  // Boxes open only for those inside the space, as bob finds out once he has left.
  friend.ask('area.guildBaseHandler.enterSpace', {});
  return friend;
}

test('members share what is in the boxes: each opens one once a round, and only so many a day', () => {
  // 10:00; the hunt begins at 12:30.
  const game = startServerInProcess();
  const [ann, bob] = [newcomer(game, 'ann'), newcomer(game, 'bob')];
  const info = (who = ann) => who.ask('area.guildBaseHandler.guildBoxInfo', {});
  const open = (pos: number, who = ann) => who.ask('area.guildBaseHandler.guildBoxGet', { pos });
  // Server time is in seconds, while the clock is advanced in milliseconds.
  const start = game.server.now + 150 * 60;
  expect(info()).toEqual({ startDt: start, getTimes: 0 });
  expect(open(1)).toMatchObject({ errorCode: 500 });

  game.clock.advance(150 * MINUTE);
  expect(info()).toMatchObject({ startDt: start, boxGets: [0, 0, 0, 0, 0] });
  // The same box twice in a round is refused, and so is a sixth.
  expect([open(1), open(1), open(6)]).toMatchObject([
    { getTimes: 1, rewards: [{}] },
    { errorCode: 500 },
    { errorCode: 500 },
  ]);
  // One entry, so refused openings aren't told.
  expect(bob.heard('onGuildBoxInfo')).toEqual([{ boxGets: [1, 0, 0, 0, 0] }]);
  bob.ask('area.guildBaseHandler.quitSpace', {});
  expect(open(2, bob)).toMatchObject({ errorCode: 500 });

  // The next round fills them again, and townsfolk are there, too.
  game.clock.advance(11 * MINUTE);
  const { boxGets = [] } = info();
  expect(boxGets.reduce((sum, count) => sum + count)).toBeGreaterThan(5);
  // Bob still hears of the boxes after leaving the space.
  expect(bob.heard('onGuildBoxInfo').at(-1)).toEqual({ boxGets });
  const opened = () => [1, 2, 3, 4, 5].map(pos => open(pos)).filter(({ rewards }) => rewards).length;
  expect(opened()).toBe(5);
  game.clock.advance(6 * MINUTE);
  // One, then five, then two make eight, where the day's limit stops her.
  expect([opened(), info().getTimes]).toEqual([2, 8]);

  game.clock.advance(30 * MINUTE);
  // Once over, the start is tomorrow's, but today's count stays.
  expect(info()).toEqual({ startDt: start + 86_400, getTimes: 8 });
});
