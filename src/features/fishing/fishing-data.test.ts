/*
 * Drives the fishing state through casts, pulls, team changes and server replies, and checks what
 * the getters then say. Server answers are laid down with stage.reply before the call that needs
 * them, while team messages are played by calling the on… handlers directly. Times are set
 * relative to NOON, which the state code reads as the current second. The sorting of teams, the
 * cards on offer and the help text are checked on their own, without requests.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { tables } from '#server/tables';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { NOON, UNMET } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { shownCards } from './auto/fishing-card-view';
import { hasBookReward } from './fishing-helper';
import { FishingState } from './names';
import { BookType } from './rows';
import { byRoom } from './team/fishing-team-view';

const { Idle, Bait, PullTimeOut, FishingTimeOut, Await } = FishingState;

let stage: ReturnType<typeof startPlayer>;
// The tests write to the one global playerData and count on this to begin with no team, no line
// and no bait.
beforeEach(() => {
  stage = startPlayer();
});

const own = { playerId: 1, fishId: 34_011, waitTime: 20 };

// With waitTime 20 a bite runs from second 20 after the cast up to, but not including, second 30:
// a cast at NOON - 29 still bites, one at NOON - 30 is too late. A bite outranks the end of the
// fishing time, which counts only while the angler waits. In the last row fishId is 0, so
// setFishingProcess clears fishTime and the line is idle instead of timed out.
it.each([
  ['no line', { fishTime: 0 }, Idle],
  ['before the bite', { fishTime: NOON - 19, fisingEndTime: NOON + 99 }, Await],
  ['at the bite', { fishTime: NOON - 20, fisingEndTime: NOON + 99 }, Bait],
  ['at its last second', { fishTime: NOON - 29, fisingEndTime: NOON - 9 }, Bait],
  ['after it', { fishTime: NOON - 30, fisingEndTime: NOON + 99 }, PullTimeOut],
  ['the time ends first', { fishTime: NOON - 15, fisingEndTime: NOON - 5 }, FishingTimeOut],
  ['the time of a bite', { fishId: 0, fishTime: NOON - 25, fisingEndTime: NOON + 99 }, Bait],
  ['nothing has bitten', { fishId: 0, fishTime: NOON - 30, fisingEndTime: NOON + 99 }, Idle],
])('what an angler does: %s', (_, process, state) => {
  playerData.fishingData.setFishingProcess({ ...own, ...process });
  expect(playerData.fishingData.getFishingState()).toBe(state);
});

// The reasons are tested in the order in which they are checked, so each step has to remove the
// fault before it to reach the next one.
it('bait is only used where it helps, and says why not', async () => {
  const { fishingData, bag } = playerData;
  const tips = async () => {
    // Emptied first, so that the tip read below belongs to this call.
    stage.seen.tips.length = 0;
    const isUsed = await fishingData.useFishingBait(true);
    return isUsed || stage.seen.tips[0];
  };
  expect(await tips()).toBe('钓饵不足');
  void bag.resultData([{ itemId: ItemIdStatic.ItemFishPlusTimeItem, amount: 2, newAmount: 2 }]);
  fishingData.serverData.preUseFishPlusCount = 1;
  expect(await tips()).toBe('已使用钓饵');
  fishingData.serverData.preUseFishPlusCount = 0;
  expect(await tips()).toBe('请先开始钓鱼');
  fishingData.setFishingProcess({ ...own, fishTime: NOON });
  stage.reply('connector.playerHandler.addFishPlusTime', { preUseFishPlusCount: 1 });
  expect(await tips()).toBe(true);
});

// The grant ends at NOON + 600 and counts one video. The empty reply has neither
// dayAutoFishingTime nor adSave, so both local values must survive it.
it('what a video has granted stays where the server says nothing of it', async () => {
  const { fishingData } = playerData;
  stage.reply('connector.playerHandler.saveFishingCustomData', {});
  stage.reply('connector.playerHandler.getFishingData', {});
  fishingData.startAutoFishing(true, true);
  await fishingData.reqFishingData();
  expect([fishingData.mayAuto, fishingData.dayFishingAdCount]).toEqual([true, 1]);
});

it('open teams: those with room first, the fullest of them before the others', () => {
  const teams = [3, 1, 2, 2, 3].map((size, i) => ({
    id: 5 + i,
    members: Array.from({ length: size }, () => ({})),
  }));
  // The sizes 3, 1, 2, 2, 3 belong to ids 5 to 9, and three members make a team full. Teams of
  // equal size go by the higher id: 8 before 7, and 9 before 5.
  expect(teams.sort(byRoom).map(({ id }) => id)).toEqual([8, 7, 6, 9, 5]);
});

// A trial that was bought and has run out is no longer offered. While only one of the two is in
// effect, the other is hidden; with both in effect, both show.
it.each([
  [{}, {}, [true, true]],
  [{ buyCount: 1 }, {}, [false, true]],
  [{ effect: 1, buyCount: 1 }, {}, [true, false]],
  [{}, { effect: 1 }, [false, true]],
  [{ effect: 1 }, { effect: 1 }, [true, true]],
])('cards on offer after %j and %j: %j', (trial, card, shown) => {
  expect(shownCards(trial, card)).toEqual(shown);
});

it('the log names the fish and who has caught it; without a team there is none', () => {
  const { fishingData, teamData } = playerData;
  const record = { process: { playerId: 7 }, info: { fishId: 34_013 } };
  fishingData.addLog(record);
  // A record that comes without a team is dropped, not kept for later: after the team is set, the
  // log starts with the second one.
  expect(fishingData.getLog()).toEqual([]);
  const members = [{ id: 7, name: '<b>青柠' }];
  teamData.take(CommonTeamType.CrossFishPlay, { team: { id: 3, leader: 7, members } });
  fishingData.addLog(record);
  fishingData.addLog({ event: { playerId: 8, eventId: 5 } });
  // Strips real tags only. The tag in the member's name survives because the log has escaped it;
  // unescaped, it would vanish here and the comparison would fail.
  const [fish, event] = fishingData.getLog().map(({ content }) => content.replace(/<[^>]*>/g, ''));
  expect([fish, event]).toEqual(['&lt;b&gt;青柠钓到了黄金锦鲤', '一位伙伴触发了事件馋嘴的小猫']);
});

// A pull whose fishTime is later than the known one tells of a new cast, so the line stays in. The
// second pull at NOON + 30 equals the known time and ends it.
it('a pull ends the line that is known, not the next one', () => {
  const { fishingData } = playerData;
  const line = { ...own, fishTime: NOON, fisingEndTime: NOON + 99 };
  const pull = (fishTime: number) => {
    fishingData.onFishingTeamPlayerPullFishing({ ...line, fishTime });
    return fishingData.isFishing;
  };
  expect(pull(NOON), 'the cast was never heard of').toBe(false);
  fishingData.setFishingProcess(line);
  expect([pull(NOON + 30), pull(NOON + 30), pull(0)]).toEqual([true, false, false]);
});

it('a member knows by the first line that his team is at the pond, and another team is not', () => {
  const { fishingData, teamData } = playerData;
  // The first line of a new team makes fishingData ask for the lines of all members, which needs
  // an answer.
  stage.reply('cross.crossFishingHandler.getTeamFishing', {});
  const join = (id: number) =>
    teamData.take(CommonTeamType.CrossFishPlay, { team: { id, leader: 7, members: [] } });
  join(3);
  expect(fishingData.isInFishPond).toBe(false);
  fishingData.onFishingTeamPlayerFishing({ ...own, playerId: 7, fishTime: NOON });
  expect(fishingData.isInFishPond).toBe(true);
  // Nothing resets the pond on a change of team: team 3 stays noted as the last one there, and 4
  // doesn't match it.
  join(4);
  expect(fishingData.isInFishPond).toBe(false);
});

// Status 1 without a list counts every sort as caught; with a list, only those named. Status 2
// still counts as caught, but the reward is gone, so nothing is left to complete.
it.each([
  ['nothing caught', { collectStatus: 0 }, [false, false]],
  ['a server that tells only of the kind', { collectStatus: 1 }, [true, true]],
  ['one sort of three', { collectStatus: 1, caught: [{ fishId: 34_011 }] }, [true, false]],
  ['complete', { collectStatus: 2 }, [true, false]],
])('the book of fish: %s', (_, entry, [isCaught, canComplete]) => {
  const { fishingData } = playerData;
  fishingData.fishCollection = [{ fishType: 1, ...entry }];
  const fish = sysData.sysFishing.fish.get(34_011)!;
  expect([fishingData.isCaught(fish), fishingData.canComplete(1)]).toEqual([isCaught, canComplete]);
});

it('a kind that the book no longer lists has no dot', () => {
  const { fishingData } = playerData;
  const { sysFishing } = sysData;
  fishingData.fishCollection = sysFishing.fishBook.map(({ id }) => ({ fishType: id, collectStatus: 1 }));
  const dots = () => Object.values(BookType).map(hasBookReward);
  expect(dots()).toEqual([true, true]);
  // The collection stays as it is, so only the hidden books can make the second dot go out.
  for (const book of sysFishing.getActivityFishBooks())
    vi.spyOn(book, 'hiddenIcon', 'get').mockReturnValue([UNMET]);
  expect(dots()).toEqual([true, false]);
});

it('where an answer does not say what has changed in the bag, the next login does', async () => {
  const { fishingData } = playerData;
  const catchUp = vi.spyOn(gameApi, 'catchUp').mockReturnValue();
  const times = async (ask: Promise<unknown>) => {
    // The request is already under way here, but catchUp is called only once its reply has been
    // awaited, so clearing now loses no call.
    catchUp.mockClear();
    await ask;
    return catchUp.mock.calls.length;
  };
  stage.reply('connector.playerHandler.buyFishingItem', {});
  stage.reply('connector.playerHandler.addFishPlusTime', {});
  expect([
    await times(fishingData.reqBuyFishingItem(1)),
    await times(fishingData.reqAddFishPlusTime()),
  ]).toEqual([1, 1]);
  // The same reply serves both calls. The first raises the stored dayFreeFishing to 3, which marks
  // a free ticket and leaves the bag alone. The second finds 3 unchanged, so a ticket of the bag
  // was used, and without consumeItems the bag has to catch up.
  stage.reply('connector.playerHandler.addFishingTime', { dayFreeFishing: 3 });
  expect(
    [await times(fishingData.reqAddFishingTime(0)), await times(fishingData.reqAddFishingTime(0))],
    'a free ticket, then one of the bag',
  ).toEqual([0, 1]);
});

// The help text holds its numbers as plain words, so a change in fishParameterRef needs the same
// change there.
it('the help names the numbers that count', () => {
  const { HelpTipsRef, fishParameterRef } = tables;
  const help = HelpTipsRef.find(({ refId }) => refId === 2041)!;
  expect(help.text).toContain(`每天有${fishParameterRef.freeTickets}张免费`);
  expect(help.text).toContain(`有${fishParameterRef.strengthTime}秒时间拉竿`);
});
