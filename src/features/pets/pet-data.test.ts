/*
 * Checks the rules of line-ups: what assisting pets and relics add, whose skills count, which pets
 * are chosen, and what happens when pets leave or arrive. Tests build a player with `start` and
 * work on the `PetData` it returns; some swap the star rows for round figures with `power`. Player
 * and tables are shared by the tests, so mocks and relics are reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { BuffData } from '#battle/buffs/buff-data';
import { BuffType } from '#battle/buffs/buff-type';
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { put } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { repairLineUp } from './line-up';
import type { PetStarRow } from './rows';

/** Foxes of the lowest quality, and with 3 and 5 stars; an owl and a turtle. */
const [FOX, FOX_3, FOX_5, OWL, TURTLE] = [11_101, 11_110, 11_112, 11_201, 11_301];
const SCHEME = 1;

/** A line-up, of which the player has had all pets; each of them is in his bag. */
function start(...ids: number[]) {
  // The order of the ids gives the positions, so the first one fights. An id of 0 leaves its
  // position empty and puts nothing in the bag.
  startPlayer({
    playerInfo: { playerId: 1, roleType: 1, taskConditions: { 101: 10_030 } },
    bagItems: ids.filter(Boolean).map(itemId => ({ itemId, amount: 1 })),
    companionInfo: {
      iCurScheme: SCHEME,
      infos1: ids.map(id => ({ id, iLv: 0 })),
      schemes: ids.map((id, i) => ({ iPos: i + 1, id, iSId: SCHEME })),
    },
  });
  return playerData.pet;
}

/** Pets that all do the same but for what is given. */
function power(injuries: Record<number, number>): void {
  // An id that is not listed has no row. Equal attack speeds cancel out in the damage formula, so
  // an assisting pet adds exactly its own injury value.
  vi.spyOn(sysData.sysPet, 'getPetUpgradeStarInfo').mockImplementation((_, id) =>
    injuries[id] === undefined
      ? undefined
      : ({
          companion: id,
          injuryCoefficient: [21, injuries[id]],
          attackSpeed: [8, 100_000],
          effect: [],
          attr: [],
        } as Partial<PetStarRow> as PetStarRow),
  );
}

beforeEach(() => {
  // Otherwise the rows of `power` and the relics of one test would leak into the next.
  vi.restoreAllMocks();
  put({ reliqueData: undefined });
});

test('those that assist add to the damage of the one that fights', () => {
  const pet = start(FOX, OWL, TURTLE);
  power({ [FOX]: 100_000, [OWL]: 50_000, [TURTLE]: 50_000 });
  // 100,000 + (50,000 × 100,000 + 50,000 × 100,000) / 100,000 = 200,000. The ids 0 and 7 have no
  // row and give 0.
  expect([pet.getNowAnyAttr(FOX), pet.getNowAnyAttr(0), pet.getNowAnyAttr(7)]).toEqual([200_000, 0, 0]);
  // The entry stays with id 0, which has no row, so only the turtle's 50,000 is still added.
  pet.reducePet({ iPos: 2, id: OWL, iSId: SCHEME });
  expect(pet.getNowAnyAttr(FOX)).toBe(150_000);
  expect(playerData.getHeroPet()).toEqual({ id: FOX, usednum: 150_000, atkSpd: 100_000 });
});

test('of several relics for the same the last one counts, and only where they are asked for', () => {
  const pet = start(FOX);
  power({ [FOX]: 100_000 });
  const relic = (types: number[], attr: number[], values: number[]) =>
    new BuffData({ type: BuffType.cwsx, addAttr: types, attr } as unknown as SkillBuffRow, values);
  // The first relic alone would give 110,000. The second starts again from the base value, so the
  // result is 120,000 and not 132,000, and it also raises speed by half. The third is for type 2
  // and leaves the fox alone.
  const buffs = [
    relic([1], [1], [10_000]),
    relic([1, 2], [1, 2], [20_000, 50_000]),
    relic([2], [1], [90_000]),
  ];
  put({ reliqueData: { getBuff: () => buffs } });
  const raised = { outInjury: 120_000, outAttackSpeed: 150_000 };
  expect(pet.getNewAttrByCwsxBuff(FOX, 100_000, 100_000, true)).toEqual(raised);
  // Without the flag no relics are read at all.
  expect([pet.getNowAnyAttr(FOX), pet.getNowAnyAttr(FOX, true)]).toEqual([100_000, 120_000]);
  const record = [{ id: FOX, type: 1, value: 0 }];
  // Buffs are passed, yet with `false` the values come back unchanged.
  expect(sysData.sysPet.getNewAttrByCwsxBuff(FOX, 1, 1, buffs, false)).toEqual({
    outInjury: 1,
    outAttackSpeed: 1,
  });
  expect(sysData.sysPet.getNowAnyAttr(record, buffs).atkSpeed).toBe(165_000);
  expect(sysData.sysPet.getNowAnyAttr(undefined, [])).toEqual({ injury: 100_000, atkSpeed: 100_000 });
});

test.each([
  { name: 'the one with more stars', others: [FOX_3, FOX_5], counting: [FOX_5] },
  { name: 'the better quality', others: [FOX, FOX_3], counting: [FOX_3] },
  { name: 'both of two equal ones', others: [FOX_3, FOX_3], counting: [FOX_3, FOX_3] },
])('of one type $name brings skills into the fight', ({ others, counting }) => {
  const pet = start(OWL, ...others);
  // Reads the same tables but does no filtering, so the expected skills depend only on the ids
  // that the case lists.
  const buffsOf = (ids: number[]) =>
    ids.flatMap(id =>
      sysData.sysPet
        .getPetUpgradeStarInfo(0, id)!
        .effect.flatMap(([skill]) => sysData.sysPet.getPetSkillRefById(skill)!.buffEffect),
    );
  // Brings each buff into the shape of the table's entries: the key first, then its values.
  const brought = pet.getBuff().map(({ __skillbuffRef, values }) => [__skillbuffRef!.key, ...values!]);
  expect(brought).toEqual(buffsOf([OWL, ...counting]));
});

test('the best of each type is chosen, as many as there are open positions', () => {
  start(FOX, OWL, TURTLE, 11_102, 11_401, 11_501);
  const chosen = () => sysData.sysPet.sortPet().map(({ id }) => id);
  // The plain fox is left out because 11_102 takes the place of its type.
  expect(chosen()).toEqual([11_102, 11_501, 11_401, TURTLE, OWL]);
  // `chosen` works the list out anew at each call. Without these conditions fewer positions are
  // open, and the list ends after its first two.
  playerData.role._roleData.taskConditions = {};
  expect(chosen()).toEqual([11_102, 11_501]);
  expect(playerData.pet.getUpIpos()).toEqual([]);
});

test('a position that stays free calls for any pet that stands nowhere', () => {
  const pet = start(11_102, FOX, OWL);
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockImplementation(id => id === Functions.PETS);
  expect(sysData.sysPet.sortPet().map(({ id }) => id)).toEqual([11_102, OWL]);
  expect(sysData.sysPet.isRedTitle().used).toBe(false);
  // The fox now stands nowhere and position 2 is free. That is enough for the mark, though
  // `sortPet` would still pass him over for 11_102.
  pet.reducePet({ iPos: 2, id: FOX, iSId: SCHEME });
  expect(sysData.sysPet.isRedTitle().used).toBe(true);
});

test('a pet that has been used up leaves all line-ups', () => {
  const pet = start(FOX, OWL);
  // The second line-up holds the same pets in swapped positions, so one in use and one not in use
  // are both tested.
  for (const [i, id] of [OWL, FOX].entries()) pet.setSchemeInfo({ iPos: i + 1, id, iSId: 2 });
  playerData.bag.setPopNum(OWL, 0);
  // Nothing waits for the result, so both line-ups have to be changed before the function first
  // pauses.
  void repairLineUp();
  const idsOf = (scheme: number) => pet.getSchemeById(scheme).flatMap(({ id }) => id || []);
  expect([idsOf(SCHEME), idsOf(2)]).toEqual([[FOX], [FOX]]);
});

test('a pet that the player has never had has a level below 0, and is new when it comes', () => {
  const pet = start(FOX_3);
  expect([pet.getPetLv(FOX_3), pet.getPetLv(FOX)]).toEqual([3, -1]);
  // The list is the complete one. The fox with 3 stars was known before, so only the owl is marked
  // as new.
  pet.unlock([FOX_3, OWL]);
  expect([pet.getPetLv(OWL), pet.petdata.rpList]).toEqual([0, [OWL]]);
  // Position 1 holds the fox with 3 stars, of the same type, so its quality and name come back.
  // For the owl no other of its type is found.
  expect(pet.getUsedTypeById({ iPos: 2, id: FOX, iSId: SCHEME })).toBe('传说赤尾灵狐');
  expect(pet.getUsedTypeById({ iPos: 2, id: OWL, iSId: SCHEME })).toBe('');
});
