/*
 * Plays sprints from end to end, with a client and a test server that can be made to lose answers.
 * Each test gets its own play from `startSprints`, which prepares the player on the server and
 * reloads the client. The tests then draw, claim, buy or spend, and compare what the client shows
 * with what the server holds. Steps on the screen are followed by a wait, because answers and
 * windows take time.
 */
import { expect, test } from 'vitest';
import { SecondEnterItem } from '#features/activities/screen/second-enter-item';
import { contextOf } from '#server/context';
import { tellSpent } from '#server/items';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const { ItemChongbanId, ItemIdExtractSkill } = ItemIdStatic;
const SPRINT = 400_001;
const REWARD = 'connector.gActivityHandler.onGetReward';

const held = ({ player }: Play, itemId: number) => player.items[itemId] ?? 0;

/** Sprints are open to whoever has passed the tenth stage. */
async function startSprints(): Promise<Play> {
  const play = await startPlay({ errors: /rechargeCreate/ });
  // Stage and tickets are set on the server's side, so they must come before the reload through
  // which the client learns of them.
  contextOf(play.player).reach(TaskConditionType.value_stagePass, 10_010);
  play.player.items[ItemIdExtractSkill] = 100;
  await play.reload();
  // The tests read this activity from the map at once, so its arrival is part of the start.
  await play.until(() => playerData.activityData.activityMap.has(SPRINT), 'the sprint runs');
  await play.run(0.5);
  return play;
}

test('tickets that are used up count in the sprint, whose tasks are claimed once though the answer is lost', async () => {
  const play = await startSprints();
  const draws = { type: 1, times: 15, autoBuy: 0, isAd: 0 };
  const reply = await play.wait(gameApi.ask('connector.shopHandler.extract', draws));
  // No window made this request, so the test itself hands the used-up tickets to the bag.
  void playerData.bag.resultData(reply!.consumeItems);
  // By the time he is back from wherever he has used them, the client knows what they have earned him.
  const counted = () => playerData.actRankPromote.getActMsgVo(SPRINT)!.condition;
  // Still 0: `SprintDots` has at most noted the group, and asks for the new count only when a
  // window closes.
  expect(counted()).toBe(0);
  // Any window would do; what matters is that it closes again.
  openHelpWindow(1014);
  await play.run(0.5);
  viewManage.getTopView()!.close();
  await play.run(0.5);
  expect(counted()).toBe(15);
  const { activityListView } = playerData.activityData;
  const button = activityListView!.entries.find(({ name }) => name === 'activity_list_-1')!;
  expect(play.text(button)).toContain('冲榜活动');
  // Among so many it may be folded away.
  button.getComponent(SecondEnterItem)!.onclickButton();
  await play.until(() => !!play.find('技能冲榜'), 'the sprint is on the list');
  await play.tap('技能冲榜');
  await play.until(() => !!play.find('activityRankPromoteView'), 'its page shows');
  await play.run(0.5);
  // The 15 draws just reach the first task.
  expect(play.text('activityRankPromoteView')).toContain('15/15');
  await play.tap('领取');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  // The server's answer to the next claim gets lost. The client must still find out that the task
  // is claimed, or its button would stay.
  play.server.faults.plan(REWARD, 'cut');
  await play.tap('领取');
  await play.until(() => !play.find('领取'), 'all is claimed');
  // A claim that was paid again after the lost answer would show here as more than 20.
  expect(held(play, ItemChongbanId)).toBe(20);
  // The client's record must equal the server's, not just look right on the page.
  expect(playerData.actAlchemyData[SPRINT]).toEqual(play.player.activities[SPRINT]!.record);
  expectAgreement(play);
  // Neither twice, nor what is not reached.
  for (const task of [100_511, 100_512, 100_510, 100_521, 7])
    expect(await play.wait(gameApi.activityApi.requestActivityGetReward(SPRINT, 1, task))).toBeUndefined();
});

test('gifts of a sprint are sold as often as they may, and its first places win by mail', async () => {
  const play = await startSprints();
  const gift = sysData.sysActRankPromote.getRankPromoteGift(1005)![0]!;
  const buy = () => playerData.shop.shopBuyByValue(gift.id, rechargeType.activityRank, gift.price);
  const bought = () => playerData.actRankPromote.getActMsgVo(SPRINT)?.giftTimes[gift.id];
  buy();
  await play.until(() => bought() === 1, 'it is bought');
  // The second try must change nothing: after five seconds the gift still counts once, and its
  // goods have come once.
  buy();
  await play.run(5);
  expect([bought(), held(play, ItemChongbanId)]).toEqual([1, 48]);

  // Spent directly on the server, which gives him a place in the ranking without 200 draws.
  tellSpent(play.player, ItemIdExtractSkill, 200);
  const { endTime } = playerData.activityData.activityMap.get(SPRINT)!;
  // Both times are in seconds and the clock takes milliseconds. The extra second puts it past the
  // end, not on it.
  play.clock.advance((endTime - play.server.now + 1) * 1000);
  await play.run(1);
  expect(play.player.mails?.map(({ cfg_id }) => cfg_id)).toContain(44_001);
});

test('who has done less than even the last place asks for has no place', async () => {
  const play = await startSprints();
  tellSpent(play.player, ItemIdExtractSkill, 1);
  const asked = { activityId: SPRINT, startPos: 0, endPos: 9 };
  const reply = await play.wait(gameApi.ask('area.areaHandler.activityRankGet', asked));
  // The reply is checked by itself, since a request that failed would leave `selfRank` undefined
  // too.
  expect([reply !== undefined, reply?.selfRank]).toEqual([true, undefined]);
});
