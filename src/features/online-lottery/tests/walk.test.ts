/*
 * Plays the wheel against the test server. The first test uses up a day's spins, three free and
 * two for videos, moving the clock past the rest after each, and then lets a new day begin. The
 * second changes the number of prizes and the place the server names, to see that the light stops
 * there.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ActivityOnlineLottery } from '#features/online-lottery/activity-online-lottery';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { hasDot } from '#state/dots';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { closeReward, nextDay, startWith } from '#tests/play/paying';

test('the wheel spins for nothing, then for videos, and rests in between', async () => {
  const play = await startWith(Functions.ONLINE_LOTTERY);
  // Every video ends at once and well, so the tap on freeButton leads straight to the request.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  sysData.sysFuncOpen.goHome(Functions.ONLINE_LOTTERY);
  await play.until(() => play.views().includes('activityOnlineLottery'), 'the wheel shows');
  await play.run(0.5);
  const lottery = play.find('activityOnlineLottery')!.getComponent(ActivityOnlineLottery)!;
  for (const button of ['prompt', 'prompt', 'prompt', 'freeButton', 'freeButton']) {
    await play.tap(`activityOnlineLottery/${button}`, 0.3);
    // What is won is the player's before the light has come to rest.
    expectAgreement(play);
    await closeReward(play);
    expect(lottery.iconNode.filter(({ light }) => light.active)).toHaveLength(1);
    expect(hasDot(Functions.ONLINE_LOTTERY)).toBe(false);
    // The rest must be over by the next tap, or that tap would bring a tip instead of a spin. The
    // two seconds after it let the view's timer notice.
    play.clock.advance(601_000);
    await play.run(2);
  }
  expect(play.player.lottery?.rewardNum).toBe(5);
  expect(play.text('activityOnlineLottery')).toContain('免费0/2');
  await nextDay(play);
  expect(play.text('activityOnlineLottery')).toContain('今日剩余次数：3次');
});

test.each([6, 10])(
  'the wheel has a place for each of %i prizes, and the light finds the last one',
  async count => {
    const play = await startWith(Functions.ONLINE_LOTTERY);
    const { sysOnlineRewards } = sysData;
    const { onlineRewardsRef: prizes } = sysOnlineRewards;
    // Registered before the prizes are replaced, so they are put back even when an expectation
    // fails.
    onTestFinished(() => void Object.assign(sysOnlineRewards, { onlineRewardsRef: prizes }));
    // Rows repeat when there are too few: of 8 prizes, places 9 and 10 would get the first two
    // again.
    const changed = Array.from({ length: count }, (_, i) => prizes[i % prizes.length]);
    Object.assign(sysOnlineRewards, { onlineRewardsRef: changed });
    const answer = play.server.answer.bind(play.server);
    play.server.answer = (session, route, body) => {
      // The server still books the spin as usual; only the place is changed. For 6 prizes the
      // light makes 6 + 6 - 1 = 11 steps, and 11 % 6 = 5 is the last index.
      const reply = answer(session, route, body);
      return route.endsWith('requestOnlineReward') ? { ...reply, id: count } : reply;
    };
    sysData.sysFuncOpen.goHome(Functions.ONLINE_LOTTERY);
    await play.until(() => play.views().includes('activityOnlineLottery'), 'the wheel shows');
    await play.run(0.5);
    const lottery = play.find('activityOnlineLottery')!.getComponent(ActivityOnlineLottery)!;
    await play.tap('activityOnlineLottery/prompt', 0.3);
    await closeReward(play);
    expect(lottery.iconNode.map(({ light }) => light.active)).toEqual([
      ...Array(count - 1).fill(false),
      true,
    ]);
  },
);
