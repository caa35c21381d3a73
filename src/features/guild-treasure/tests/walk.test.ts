/*
 * Walks a player through the hunt for boxes, from the guild view to the reward. The first test
 * comes before the hunt, opens a box, is refused a second time and goes round by the calendar; the
 * second joins while the hunt is on and loses the reply to an opened box. Both move the clock to a
 * time near the start and let the hero walk by tapping boxes.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { GuildBoxItem } from '#features/guild-treasure/guild-box-item';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { HomeInfo } from '#ui/home/info/home-info';
import { viewManage } from '#ui/views/view-manage';

test('who stands still at a box finds something in it, once a round', async () => {
  const play = await startPlay();
  // The calendar is needed only for the way there and back at the end.
  for (const id of [Functions.GUILD, Functions.CALENDAR]) play.unlock(id);
  // Two minutes before the hunt.
  play.clock.advance(148 * 60_000);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 2);
  // `GuildBox` makes its boxes at load and hides them outside the hunt, so only active ones count.
  // Called anew each time, as the view is opened twice.
  const boxes = () =>
    play
      .find('guild_view')!
      .getComponentsInChildren(GuildBoxItem)
      .filter(({ node }) => node.active);
  expect([boxes().length, play.find('guild_view/boxTitle')]).toEqual([0, undefined]);
  // The game is hidden until shortly before the hunt: there are no frames.
  play.clock.advance(100_000);
  // 100 seconds by the clock and 22 played pass the two minutes that were left.
  await play.run(22);
  expect(game.scene.getComponentInChildren(HomeInfo)!.guildBoxNode!.active).toBe(true);
  expect([boxes().length, play.text('guild_view/boxTitle')]).toEqual([
    5,
    expect.stringMatching(/>0<.color>.8/),
  ]);

  const [box] = boxes();
  await play.tap(box!, 3);
  expect(play.find('guild_view/开启中')).toBeDefined();
  // With the 3 seconds after the tap this makes 7: one of standing, five of opening, and the rest
  // for the walk.
  await play.run(4);
  expect(play.views()).toContain('rewardView');
  expect(play.text('guild_view/boxTitle')).toMatch(/>1<.color>.8/);
  await play.tap('rewardView/确定', 0.5);
  expectAgreement(play);

  // Also once he has been elsewhere.
  viewManage.getTopView()!.close();
  await play.run(1);
  await play.tap('公会', 1);
  // The opened boxes are kept with the player's data under the start of the round, so the new view
  // still knows this one. That holds only while the same round lasts.
  await play.tap(boxes()[0]!, 0.1);
  await play.until(() => play.find('宝箱已经领取过') !== undefined, 'he is told so', 4);

  // The calendar leads here and back again, without a second one of either.
  for (let i = 0; i < 2; i++) {
    await play.tap('guild_view/日程', 1);
    await play.tap('activityCalendarView/gotoBtn', 1);
  }
  // So does the sign of the hunt, which stands here, too.
  await play.tap('guild_view/家族夺宝', 1);
  expect(play.views()).toEqual(['homeView', 'activityCalendarView', 'guild_view']);
});

test('who joins a guild during the hunt is called there, and whose answer is lost hears nothing wrong', async () => {
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  // One minute into the hunt, which begins at 150.
  play.clock.advance(151 * 60_000);
  await play.reload();
  expect(play.find('homeView/公会宝箱')).toBeUndefined();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  expect(game.scene.getComponentInChildren(HomeInfo)!.guildBoxNode!.active).toBe(true);

  const [box] = play.find('guild_view')!.getComponentsInChildren(GuildBoxItem);
  // The server hands out the box but its answer is lost. `GuildBox` must then ask for the state
  // again, and not say that the box is empty as it does on a refusal.
  play.server.faults.plan('area.guildBaseHandler.guildBoxGet', 'drop');
  await play.tap(box!, 15);
  // The count comes from the server's player, which shows that the box was really given.
  expect([play.player.treasures?.count, play.find('宝箱已经领完')]).toEqual([1, undefined]);
  expectAgreement(play);

  await play.wait(gameApi.ask(GameRoute.area_guildBaseHandler_onLeave, {}));
  await play.run(12);
  expect(game.scene.getComponentInChildren(HomeInfo)!.guildBoxNode!.active, 'it is theirs alone').toBe(false);
});
