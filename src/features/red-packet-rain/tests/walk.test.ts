/*
 * Plays the red packet rain through its views against a test server: invitation, page, game,
 * settlement and rewards. Each test begins with startRain, which moves the clock to just after the
 * opening of a round and waits for the popup. From there the tests tap through the views or call
 * the data object, and compare the client with the server's record. The last one sends requests as
 * a second player, to try what the views would not ask for.
 */
import { expect, test, vi } from 'vitest';
import { ActivityRedPakcetRainGameItem } from '#features/red-packet-rain/game/game-item';
import type { Packet, RainRecord } from '#features/red-packet-rain/rows';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { TrackStepItem } from '#ui/kit/track';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';

const RAIN = 4_000_001;
const ROUND = 1200;
const OPTION = 'connector.gActivityHandler.onActivityOption';

const recordOf = (play: Play) => play.player.activities[RAIN]!.record;

/** On his second day the player has passed ten stages, and a round has opened a moment ago. */
async function startRain(): Promise<Play> {
  const play = await startPlay();
  const { info } = play.player;
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
  const now = play.server.now;
  // The remainder is taken away, so the clock lands 5 seconds after a multiple of ROUND, a day on.
  // If 300 seconds of a period have passed by then, the extra beyond the day is 1200 - 300 + 5 =
  // 905 seconds.
  play.clock.advance((DAY + ROUND - ((now + DAY) % ROUND) + 5) * 1000);
  // The client must load again to meet the changed stage condition and the new day.
  await play.reload();
  await play.until(() => !!play.find('activityRedPacketRainTipsView'), 'it is announced');
  return play;
}

const falling = () => viewManage.layer0.getComponentsInChildren(ActivityRedPakcetRainGameItem);

/**
 * A packet whose node is ending is left out, since a tap should meet one that can still be caught.
 */
const inSight = () => falling().find(({ node }) => Math.abs(node.position.y) < 400 && !node.ending);

async function catchOne(play: Play): Promise<void> {
  await play.until(() => !!inSight(), 'a packet falls', 30);
  await play.tap(inSight()!.node, 1);
  await play.tap('activityRedPacketRainRewardView/收下', 0.3);
}

test('two packets are caught, the settlement is cut, and the bag gains both once', async () => {
  const play = await startRain();
  expect(play.text('activityRedPacketRainTipsView')).toMatch(/开始时间：/);
  // It may have come under a finger that was after something else.
  await play.tap('activityRedPacketRainTipsView/close');
  // This works only if the popup is still open, which shows that the tap on close came within its
  // locked seconds and did nothing.
  await play.tap('activityRedPacketRainTipsView/立即参与', 1);
  await play.tap('activityRedPacketRainView/立即参与', 1);
  expect(play.text('activityRedPacketRainGameView')).toMatch(/开始倒计时：/);
  await play.until(() => falling().length > 0, 'it rains', 80);
  await catchOne(play);
  // Who taps on and on meets what was in the packet, too.
  await play.until(() => !!inSight(), 'a packet falls', 30);
  await play.tap(inSight()!.node, 1);
  await play.tap(play.find('activityRedPacketRainRewardView')!.getComponentInChildren(PropItem)!.node, 0.3);
  expect(play.views().at(-1)).toBe('activityRedPacketRainGameView');
  expect(play.text('activityRedPacketRainGameView')).toMatch(/本轮红包：2\/20/);
  // Planned right before leaving the game, so that it strikes the settlement that closing sends.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activityRedPacketRainGameView/back');
  // The page reads this count from roundNum, which settleRest does not write itself. Its change
  // therefore shows that a renewed record has arrived.
  await play.until(
    () => play.text('activityRedPacketRainView').includes('本轮红包：2/20'),
    'it is settled',
    60,
  );
  await play.run(3);
  expect(recordOf(play)).toMatchObject({ total: 2 });
  expectAgreement(play);
  expect(playerData.actRedPacketRainData.getActRedPacketRainData(RAIN)).toMatchObject({ total: 2 });

  const { activityData } = playerData;
  await play.until(() => !!activityData.luckyPlayers[RAIN]?.[1], 'the lucky one of the round is known', 300);
  const { endTime, ...rain } = activityData.activityMap.get(RAIN)!;
  // An end that differs by one second is enough for the activity to count as another run.
  activityData.replace([{ ...rain, endTime: endTime + 1 }]);
  expect(activityData.luckyPlayers[RAIN], 'another run has begun').toBeUndefined();
});

test('whoever finds nothing but empty packets need not wait for the end', async () => {
  const play = await startRain();
  await play.tap('activityRedPacketRainTipsView/立即参与', 1);
  // The server fills packets only once they may fall, so the request for them has to wait.
  await play.run(60);
  await play.wait(gameApi.activityApi.requestActivityOption(RAIN, '{"opt":1}'));
  // Marks each packet on the server as open before the game view asks for them.
  for (const packet of Object.values(play.player.rain!.packList)) packet.st = 1;
  await play.tap('activityRedPacketRainView/立即参与', 1);
  await play.until(() => !!inSight(), 'a packet falls', 30);
  await play.tap(inSight()!.node, 1);
  expect(play.text('confirmwindow')).toMatch(/已经全部打开/);
});

test('a round is announced once, though the connection breaks', async () => {
  const play = await startRain();
  // Outlasts the lock of the popup, so that the tap on close works.
  await play.run(3);
  await play.tap('activityRedPacketRainTipsView/close', 1);
  expect(play.find('activityRedPacketRainTipsView')).toBeUndefined();
  play.server.dropAll();
  // The repeated notice makes the same news text and is dropped. The wait must stay short of the
  // start of the rain, because from then on the text differs and the round is rightly announced
  // again.
  await play.run(10);
  expect(play.find('activityRedPacketRainTipsView')).toBeUndefined();
});

test('what the server has refused to pay is not asked for again', async () => {
  const play = await startRain();
  const data = playerData.actRedPacketRainData;
  play.server.faults.plan(OPTION, { refuse: 1 });
  // A refusal is a known outcome, so the packets are struck from the unpaid ones.
  await play.wait(data.settle(RAIN, data.getRedPacketRainCurrRound(RAIN), [1]));
  // Set up after the settlement, so that only a request from settleRest would be counted.
  const request = vi.spyOn(gameApi, 'request');
  await data.settleRest();
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('an invitation waits while something else is open, and is gone with its round', async () => {
  const play = await startRain();
  await play.run(3);
  await play.tap('activityRedPacketRainTipsView/close', 1);
  const isInvited = () => !!play.find('activityRedPacketRainTipsView');
  const came: boolean[] = [];
  // In the first pass the other view closes while the round still runs. In the second, 600 seconds
  // go by first, the round is over, and the waiting invitation finds its end passed.
  for (const missed of [0, ROUND / 2]) {
    // Covers the home screen before the next round opens, so that the invitation has to wait.
    viewManage.open('view/set/set_main_view');
    await play.run(1);
    play.clock.advance((ROUND - (play.server.now % ROUND) + 5) * 1000);
    await play.run(3);
    came.push(isInvited());
    play.clock.advance(missed * 1000);
    viewManage.getTopView()!.close();
    await play.run(5);
    came.push(isInvited());
    await play.run(3);
    if (isInvited()) await play.tap('activityRedPacketRainTipsView/close', 1);
  }
  // Two answers for each pass: while the other view is open, and after it has closed.
  expect(came).toEqual([false, true, false, false]);
});

test('a game that lasts until the end of its round is settled, and a reward on the way is claimed once', async () => {
  const play = await startRain();
  // One packet short of the first reward, whose condition is 5.
  (recordOf(play) as RainRecord).total = 4;
  // The text that marks a notice as known also holds whether the rain has begun, so the same round
  // can be announced a second time.
  await play.until(
    () =>
      !!play.find('activityRedPacketRainTipsView') &&
      play.text('activityRedPacketRainTipsView').includes('活动进行中'),
    'he is called again as the rain begins',
    65,
  );
  await play.run(4);
  await play.tap('activityRedPacketRainTipsView/close', 0.5);
  await play.tap('activity_list_2000001', 0.5);
  await play.tap('activityEveryday/红包雨', 1);
  await play.tap('activityRedPacketRainView/立即参与', 1);
  await catchOne(play);
  await play.until(() => !!play.find('confirmwindow'), 'the rain ends', 200);
  expect(play.text('confirmwindow')).toMatch(/本轮红包雨已经结束/);
  await play.tap('confirmwindow/确定', 1);
  await play.tap('rewardView/确定', 0.5);
  // The order of the texts on the page is left open, so both are accepted.
  expect(play.text('activityRedPacketRainView')).toMatch(/未开始.*本轮红包：1\/20|本轮红包：1\/20.*未开始/);
  const [reward] = play.find('activityRedPacketRainView')!.getComponentsInChildren(TrackStepItem);
  await play.tap(reward!.item.node, 0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(recordOf(play)).toMatchObject({ total: 5, processReward: { 5: 1 } });
  expectAgreement(play);
});

test('packets are paid once and in time, unknown ones never; a missed special packet is gone', async () => {
  const play = await startRain();
  const bob = new Friend(play, 'bob');
  const { info } = bob.player;
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
  const ask = (request: object) => {
    const { errorCode, responseContent = '{}' } = bob.ask(OPTION, {
      actId: RAIN,
      requestContent: JSON.stringify(request),
    });
    // A refusal becomes undefined, which keeps it apart from an empty but good answer.
    return errorCode ? undefined : JSON.parse(responseContent);
  };
  const round = playerData.actRedPacketRainData.getRedPacketRainCurrRound(RAIN);
  // The round is open but no packet falls yet, so neither the list nor a payment is granted.
  expect([ask({ opt: 1 }), ask({ opt: 2, round, idList: [1] })]).toEqual([undefined, undefined]);
  play.clock.advance(60_000);
  const { packList } = ask({ opt: 1 }) as { packList: Record<number, Packet> };
  const special = Number(Object.keys(packList).find(id => packList[Number(id)]!.kId === 3));
  const [first, second, third] = Object.keys(packList)
    .map(Number)
    .filter(id => id !== special);
  expect(ask({ opt: 3, id: first })).toBeUndefined();
  expect(ask({ opt: 3, id: special })).toEqual({});
  // The doubled number counts once and the special packet, given up above, not at all: the total
  // is 1.
  expect(ask({ opt: 2, round, idList: [first, first, special] })).toMatchObject({ totle: 1 });
  // The first packet is paid already, so only the second adds to the total and brings a reward.
  expect(ask({ opt: 2, round, idList: [first, second] })).toMatchObject({ totle: 2, reward: [{}] });
  expect(ask({ opt: 2, round, idList: [21] })).toBeUndefined();
  expect(ask({ opt: 2, round: round - 1, idList: [third] })).toBeUndefined();
  // The total is 2, and this reward needs 5.
  expect(ask({ opt: 4, id: 5 })).toBeUndefined();
  // About 965 seconds into the period of 1200 the round is over but the next has not opened. The
  // refusal is thus due to time, not to another round number.
  play.clock.advance(900_000);
  expect(ask({ opt: 2, round, idList: [third] })).toBeUndefined();
});
