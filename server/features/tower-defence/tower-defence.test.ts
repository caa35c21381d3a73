/*
 * Tells the server how far runs have come and checks what is paid, what is refused and how the
 * progress moves on; the last tests look at the count of pet draws and at the toplist. A run
 * counts once the function is unlocked and enough time has passed on the clock, so the tests see
 * to both before they expect a reward.
 */
import { expect, test } from 'vitest';
import { SysTowerDefend } from '#features/tower-defence/sys-tower-defend';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';
import { TaskConditionType } from '#state/public-def/tasks';
import { ageArea, unlock } from '#tests/play/unlock';

const rows = new SysTowerDefend(tables);
const [COPY, MINUTE] = [6, 60_000];

function begin() {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  const tell = (copyLevel: number, scoreLv: number) =>
    ann.ask('connector.copyHandler.copyCompanionEnd', { copyLevel, scoreLv });
  const wait = (minutes: number) => process.clock.advance(minutes * MINUTE);
  return { ann, tell, wait };
}

/**
 * An entry of `levelAward` is a pair of wave and award group; index 1 takes the group.
 */
const awardOf = (chapter: number, turn: number) =>
  rows.awardOf(rows.tdChapterConfig[chapter - 1]!.levelAward[turn]![1]);
/** The chapter, and the waves passed there. */
const progressOf = ({ player: { info } }: Friend) => [info.copyLevel?.[COPY], info.copyScore?.[COPY]];
const paid = ({ rewards = [] }: { rewards?: readonly { itemId?: number }[] }) =>
  rewards.map(({ itemId }) => itemId);

test('each wave of a chapter is paid once, and the last one opens the next chapter', () => {
  const { ann, tell, wait } = begin();
  expect(tell(1, 0).errorCode, 'the function is closed').toBeDefined();
  unlock(ann.player, Functions.TOWER_DEFENCE);
  // The time of a run is measured from `reported`, which is first set when the player begins, so
  // even the first run needs a wait.
  wait(20);
  const first = tell(1, 10);
  expect(progressOf(ann)).toEqual([1, 10]);
  expect(paid(first)).toEqual(awardOf(1, 0).map(([itemId]) => itemId));
  expect([tell(1, 10), tell(1, 0)], 'told again').toEqual([{}, {}]);
  expect(progressOf(ann)).toEqual([1, 10]);
  wait(20);
  // With 10 waves passed, the entries above 10 and up to 30 are due at once, here turns 1 and 2.
  // Wave 30 is the last, so progress jumps to chapter 2 with 0 waves.
  const rest = tell(1, 30);
  const due = [...awardOf(1, 1), ...awardOf(1, 2)].map(([itemId]) => itemId);
  expect(new Set(paid(rest))).toEqual(new Set(due));
  expect(progressOf(ann)).toEqual([2, 0]);
  expect(tell(1, 30).rewards ?? []).toEqual([]);
});

test.each([
  ['a chapter beyond the progress', 2, 10],
  ['a chapter that does not exist', 31, 10],
  ['a wave without a boss', 1, 11],
  ['a wave that does not exist', 1, 999],
])('%s is refused', (_, chapter, wave) => {
  const { ann, tell, wait } = begin();
  unlock(ann.player, Functions.TOWER_DEFENCE);
  // An hour is enough for a run, so the refusals come from the chapter or the wave and not from
  // the time.
  wait(60);
  expect(tell(chapter, wave).errorCode).toBeDefined();
  expect(ann.player.info.copyScore?.[COPY]).toBeUndefined();
});

test('nobody is paid for a run that was too short, or before the day of the chapter', () => {
  const { ann, tell, wait } = begin();
  unlock(ann.player, Functions.TOWER_DEFENCE);
  wait(2);
  expect(tell(1, 10).errorCode, 'a run to the first boss takes longer').toBeDefined();
  // A refusal leaves `reported` as it was, so the two waits add up to 4 minutes. The accepted run
  // sets it anew, and the next one without a wait is refused.
  wait(2);
  expect(tell(1, 10).errorCode).toBeUndefined();
  expect(tell(1, 20).errorCode).toBeDefined();
  ann.player.info.copyLevel = { [COPY]: 30 };
  ann.player.info.copyScore = {};
  wait(20);
  expect(tell(30, 10).errorCode, 'it opens on a later day').toBeDefined();
});

test('the last chapter stays', () => {
  const { ann, tell, wait } = begin();
  unlock(ann.player, Functions.TOWER_DEFENCE);
  ann.player.info.copyLevel = { [COPY]: 30 };
  // Old enough for chapter 30 to have opened; without this the day check refuses, as in the test
  // before.
  ageArea(ann.player, 60);
  wait(20);
  expect(tell(30, 30).rewards).toBeDefined();
  expect(progressOf(ann)).toEqual([30, 30]);
  expect(tell(30, 30).rewards ?? []).toEqual([]);
});

test('draws of pets are counted, also those from before', () => {
  const { ann } = begin();
  const { total_extractCompanionNew: condition } = TaskConditionType;
  expect(ann.player.info.taskConditions?.[condition]).toBe(0);
  const free = { type: 2, times: 15, autoBuy: 0, isAd: 1 };
  const { rewards = [] } = ann.ask('connector.shopHandler.extract', free);
  expect(ann.player.info.taskConditions?.[condition]).toBe(rewards.length);
});

test('the list of the area shows who has come how far', () => {
  const { ann } = begin();
  unlock(ann.player, Functions.TOWER_DEFENCE);
  ann.player.info.copyLevel = { [COPY]: 30 };
  const { list = [], selfRank } = ann.ask('area.areaHandler.getToplist', {
    type: ToplistType.copyCompanion,
    startPos: 0,
    endPos: 9,
  });
  expect([list[0]?.value, selfRank]).toEqual([30, 1]);
});
