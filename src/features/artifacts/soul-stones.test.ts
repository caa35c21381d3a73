/*
 * Checks what a merge of soul stones takes and makes, and which red points the stones raise. The
 * first table calls mergePlan with plain spare counts; the second starts a player from a record
 * and reads hasSoulRedPoint.
 */
import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { startPlayer } from '#tests/player-stage';
import { mergePlan } from './soul-stones';

// In the first case five stones of level 1 make two and leave one, so four are consumed. Those two
// and the one of level 2 make one of level 3 and leave one, so level 2 is in neither list.
test.each([
  { name: 'carried over a level', top: 3, spare: [5, 1], consume: { 1: 4 }, generate: { 3: 1 } },
  { name: 'the highest are left alone', top: 2, spare: [1, 9], consume: {}, generate: {} },
  { name: 'a gap is filled', top: 5, spare: [6], consume: { 1: 6 }, generate: { 2: 1, 3: 1 } },
  { name: 'one level only', top: 1, spare: [8], consume: {}, generate: {} },
])('merging two by two: $name', ({ top, spare, consume, generate }) => {
  expect(mergePlan(1, top, level => spare[level - 1] ?? 0)).toEqual({ type: 1, consume, generate });
});

const LEVEL = 40;
const worn = (slotUseLv: number) => [{ slotId: 1, slotUseLv }];
/**
 * refNum includes the worn stone: held(4, 1) with worn(4) leaves nothing to spare.
 */
const held = (refLv: number, refNum: number) => ({ refId: 1, refLv, refNum });

// One spare stone is enough to raise the worn one, while a merge needs two. An entry with a count
// of 0 must not ask to be worn.
test.each([
  { name: 'a first stone', stones: [held(1, 1)], slots: [], reds: { wear: true, up: false, merge: false } },
  {
    name: 'only the worn one',
    stones: [held(4, 1)],
    slots: worn(4),
    reds: { wear: false, up: false, merge: false },
  },
  {
    name: 'one to spare',
    stones: [held(4, 2)],
    slots: worn(4),
    reds: { wear: false, up: true, merge: false },
  },
  {
    name: 'two to spare',
    stones: [held(4, 3)],
    slots: worn(4),
    reds: { wear: false, up: true, merge: true },
  },
  {
    name: 'a better one',
    stones: [held(4, 1), held(5, 1)],
    slots: worn(4),
    reds: { wear: true, up: false, merge: false },
  },
  {
    name: 'all merged',
    stones: [held(4, 1), held(5, 0)],
    slots: worn(4),
    reds: { wear: false, up: false, merge: false },
  },
  {
    name: 'the highest',
    stones: [held(10, 5)],
    slots: worn(10),
    reds: { wear: false, up: false, merge: false },
  },
])('what waits among the soul stones: $name', ({ stones, slots, reds }) => {
  startPlayer({
    playerInfo: { playerId: 1, level: LEVEL, roleType: 1 },
    godEquipInfo: { refs_list: stones, refs_slot_list: slots },
  });
  const { rpSlot, rpSlotUp, rpBag, all } = playerData.godEquip.hasSoulRedPoint();
  expect({ wear: !!rpSlot[1], up: !!rpSlotUp[1], merge: !!rpBag[1] }).toEqual(reds);
  expect(all).toBe(reds.wear || reds.up || reds.merge);
});
