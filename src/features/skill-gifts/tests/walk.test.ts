/*
 * Plays the skill gift activity from the player's side, with taps and direct requests, on a test
 * server whose clock and faults the tests control. The first test follows a choice and a purchase
 * to the end of the activity, the second holds back the activity's data, and the third changes the
 * career between two purchases. After purchases, `expectAgreement` compares the two sides.
 */
import { expect, test } from 'vitest';
import { becomeCareer } from '#features/role/career/become-career';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { activityRecord, secondsLeftIn } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const ACTIVITY = 1_900_001;
const VIEW = 'activityDirectUpgradeGiftView';
const MAGE = 11;

/**
 * One entry in `buyDays` stands for one bought day; without a record this is false.
 */
const hasBought = () => activityRecord(ACTIVITY_MODE_TYPE.SKILL_GIFT, ACTIVITY)?.buyDays?.length === 1;

async function open(play: Play): Promise<void> {
  await play.run(1);
  void playerData.activityData.activityListView?.gotoActivity(ACTIVITY);
  await play.until(() => play.views().includes(VIEW), 'the gifts show');
  await play.run(0.5);
}

test('a skill is chosen, and each day brings one gift for it, also when an answer is lost', async () => {
  const play = await startPlay({ errors: /rechargeCreate|time out/ });
  play.player.info.level = 20;
  // It comes on the third day.
  play.clock.advance(2 * DAY * 1000);
  // Without this the view would not open by itself again, as the later reload shows.
  play.memory.delete('AutoOpenActivity');
  await play.reload();
  await play.until(() => play.views().includes(VIEW), 'it shows itself', 30);
  // No tap that was meant for the home screen closes it.
  const closeAfter = async (seconds: number) => {
    await play.run(seconds);
    await play.tap(`${VIEW}/back`, 0.5);
    return !play.views().includes(VIEW);
  };
  // The elements are awaited in order: the tap after half a second leaves the view open, the one
  // two seconds later closes it.
  expect([await closeAfter(0.5), await closeAfter(2)]).toEqual([false, true]);
  await play.reload();
  await play.run(3);
  expect(play.views()).not.toContain(VIEW);
  await open(play);
  const choose = (opt: number) =>
    play.wait(gameApi.activityApi.requestActivityOption(ACTIVITY, JSON.stringify({ opt })));
  // A refused option shows as an undefined answer.
  expect(await choose(7)).toBeUndefined();

  await play.tap(`${VIEW}/选择技能`, 0.5);
  await play.tap('activityDirecftUGSelectSkillView/确定', 0.3);
  // Confirming without a pick only brings this prompt; the selection stays open for the next taps.
  expect(play.find('请选择技能')).toBeDefined();
  await play.tap('activityDirecftUGSelectSkillView/cell', 0.3);
  await play.tap('activityDirecftUGSelectSkillView/确定', 1);
  expect(play.find(`${VIEW}/不屈`)).toBeDefined();

  await play.tap(`${VIEW}/第2天`, 0.3);
  await play.tap(`${VIEW}/￥12`, 0.3);
  expect(play.find('第2天解锁')).toBeDefined();
  await play.tap(`${VIEW}/第1天`, 0.3);
  // Planned before the tap that buys, so that the gift is given while its answer gets lost. The
  // reload then has to bring the client up to date.
  play.server.faults.plan('connector.shopHandler.rechargeGet', 'drop');
  await play.tap(`${VIEW}/￥6`, 1);
  await play.until(hasBought, 'the server has given it', 60);
  await play.reload();
  // Pieces have the skill item's id plus 10_000, so 21_111 leads to 31_111.
  await play.until(() => playerData.bag.getAmount(31_111) === 10, 'the gift is there');
  await open(play);
  expect(play.find(`${VIEW}/已售罄`)).toBeDefined();
  expect(play.find(`${VIEW}/更换`)).toBeUndefined();
  // A purchase fixes the choice: the button for changing it is gone, and a request that goes
  // around the view is refused as well.
  expect(await choose(21_109)).toBeUndefined();
  expect(playerData.actAlchemyData[ACTIVITY]).toEqual({ choise: 21_111, buyDays: [211_111] });
  expect(playerData.actAlchemyData[ACTIVITY]).toEqual(play.player.activities[ACTIVITY]!.record);
  expectAgreement(play);

  // Stops two seconds before the end, so that the activity runs out while its view is open.
  play.clock.advance((secondsLeftIn(ACTIVITY) - 2) * 1000);
  await play.until(() => !!play.find('sys_tips'), 'it is over');
  expect(play.views()).toContain(VIEW);
  await play.tap('sys_tips/确定', 0.5);
  expect(play.views()).not.toContain(VIEW);
});

test('the choice of a skill ends with the activity, and waits until it is known whether there is one', async () => {
  const play = await startPlay({
    errors: /技能直升/,
    faults: [['connector.gActivityHandler.onActivityInfo', { refuse: 500 }, 90]],
  });
  play.player.info.level = 20;
  play.clock.advance(2 * DAY * 1000);
  await play.reload();
  await open(play);
  // While the activity's data is refused, nobody knows whether a skill was chosen, so the view
  // must not ask for one.
  expect(play.find('你最想要哪个技能？')).toBeUndefined();
  play.server.faults.clear();
  await play.wait(gameApi.activityApi.requestActivityData(ACTIVITY));
  await play.tap(`${VIEW}/选择技能`, 0.5);
  play.clock.advance((secondsLeftIn(ACTIVITY) - 2) * 1000);
  await play.until(() => !!play.find('sys_tips'), 'it is over');
  await play.tap('sys_tips/确定', 0.5);
  // Both the selection and the gift view beneath it have to be gone.
  expect(play.views()).toEqual(['homeView']);
});

test('who becomes a mage goes on with the like of his skill there, and no day is sold twice', async () => {
  const play = await startPlay();
  play.unlock(Functions.CAREER);
  play.player.info.level = 20;
  play.clock.advance(2 * DAY * 1000);
  await play.reload();
  await play.wait(gameApi.activityApi.requestActivityOption(ACTIVITY, JSON.stringify({ opt: 21_111 })));
  await open(play);
  await play.tap(`${VIEW}/￥6`, 2);
  await play.tap('rewardView/确定', 0.5);
  await play.wait(gameApi.ask(GameRoute.connector_roleHandler_onCareerAdvance, { iCareer: MAGE }));
  becomeCareer(MAGE);
  await play.run(1);
  // Skill and bought day move together: 21_111 becomes 22_111 and 211_111 becomes 221_111, so the
  // first day still counts as bought.
  expect(playerData.actAlchemyData[ACTIVITY]).toEqual({ choise: 22_111, buyDays: [221_111] });
  play.clock.advance(DAY * 1000);
  await play.reload();
  await open(play);
  expect(play.find(`${VIEW}/治愈术`)).toBeDefined();
  // Ten pieces for the second day join the ten carried over, under 22_111 + 10_000 = 32_111.
  await play.tap(`${VIEW}/￥12`, 2);
  // With the pieces of the first day, which have become those of the like.
  expect(play.player.items[32_111]).toBe(20);
  expectAgreement(play);
});
