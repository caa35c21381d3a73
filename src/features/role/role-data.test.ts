/*
 * Exercises RoleData together with the parts it lends: looks, tasks, titles and the box. Before
 * each test startPlayer sets up the player; the tests then write straight into _roleData, swap
 * tables through spies or putTables, and listen to events with a mock. The stage prepares replies
 * and lists requests. Spies and listeners sit on shared objects, so they are taken off at the end
 * of their test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { BoxUpgradeRed } from '#state/public-def/red-points';
import { TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { NOON, put, putTables } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';

let stage: ReturnType<typeof startPlayer>;
beforeEach(() => {
  stage = startPlayer();
});

test('a role look is never above the stage of the career', () => {
  const { role } = playerData;
  vi.spyOn(sysData.sysHero, 'findByIdList').mockReturnValue({ stage: 3 } as never);
  const choices: Record<number, number>[] = [{ [SkinType.role]: 9 }, { [SkinType.role]: 2 }, {}];
  const shown = choices.map(worn => {
    role._roleData.equipSkinSet = worn;
    return role.getSkillIdByType(SkinType.role);
  });
  // Look 9 is cut to stage 3, look 2 stays, and with nothing worn the stage itself, 3, is shown.
  expect(shown).toEqual([3, 2, 3]);
  vi.restoreAllMocks();
});

test('conditions are kept by kind and key', () => {
  const { role } = playerData;
  role.setTask2Conditions([
    { type: 5, records: [1, 10] },
    { type: 5, records: [2] },
  ]);
  // Kind 5 and key 1 are known already, so 10 becomes 11 in place and the list keeps its two
  // entries.
  role.setTask2Conditions([{ type: 5, records: [1, 11] }]);
  // Key 2 has a record without an amount and key 3 has no record; both read as 0.
  expect([1, 2, 3].map(key => role.getTask2Status(5 as never, key))).toEqual([11, 0, 0]);
  expect(role.task2Conditions.length).toBe(2);
  // The same array and not a copy, so record and part cannot drift apart.
  expect(role._roleData.task2Conditions).toBe(role.task2Conditions);
});

test('after a broken connection the role is what the server says, also where that is nothing', () => {
  const { role } = playerData;
  const heard = vi.fn();
  // The role is passed as the owner, which lets offOwner find this listener at the end.
  overallEventTarget.on('LevelUp', heard, role);
  Object.assign(role._roleData, { stageBoss: 1, taskStatus: { 1: 3 } });
  // This record names neither stageBoss nor taskStatus, so the old values have to go instead of
  // surviving a merge.
  role.replaceAll({ playerId: 1, level: 2, roleType: 1 });
  expect([role._roleData.stageBoss, role.getTaskStatus(1), heard.mock.calls.length]).toEqual([
    undefined,
    0,
    1,
  ]);
  overallEventTarget.offOwner(role);
});

test('the main line goes from task to task, and stays at its end', () => {
  const { role } = playerData;
  const ids = sysData.sysCodex.getTaskArray(TaskType.main)!.map(({ taskid }) => taskid);
  // -1 marks a claimed task: with task 1 claimed, the line stands at 2, too early for pets.
  role.setTaskStatus({ 1: -1, 2: 5 });
  expect([role.getMainTask()?.taskid, sysData.sysFuncOpen.IsOpenFunction(Functions.PETS)]).toEqual([
    2,
    false,
  ]);
  role.setTaskStatus(Object.fromEntries(ids.map(id => [id, -1])));
  // With all claimed, the last task is still returned. The comparison relies on its id being equal
  // to the number of tasks.
  expect(role.getMainTask()?.taskid).toBe(ids.length);
  expect(sysData.sysFuncOpen.IsOpenFunction(Functions.PETS)).toBe(true);
});

/** Tasks 1 and 2 of title 1 need 5 each; 2 is the highest title. */
test.each([
  ['a task can be claimed', 1, { 1: 5, 2: 0 }, true],
  ['one still runs', 1, { 1: -1, 2: 4 }, false],
  ['all are claimed', 1, { 1: -1, 2: -1 }, true],
  ['all are claimed, of the highest title', 2, { 1: -1, 2: -1 }, false],
  ['one of the highest title can be claimed', 2, { 1: 5, 2: -1 }, true],
])('title promotion: %s', (_, titleLevel, taskStatus, canRise) => {
  putTables({
    sysTitles: {
      // The level is ignored, so both titles have the same tasks. With all of them claimed only
      // the highest level, 2, decides: title 1 can rise, title 2 cannot.
      getTitleByLevel: () => [{ task: [1, 2] }],
      getTaskByLevel: (ids: number[]) => ids.map(taskid => ({ taskid, eventConfig: [1, 5] })),
      getTitleMaxLevel: () => 2,
    },
  });
  Object.assign(playerData.role._roleData, { titleLevel, taskStatus });
  expect(playerData.role.titleCanUp()).toBe(canRise);
});

test('a new look is marked once; a time-limited one ends even when the server is silent', () => {
  const { role } = playerData;
  const heard = vi.fn();
  overallEventTarget.on('UpdateRedPoint', heard, role);
  overallEventTarget.on('SkinExpired', heard, role);
  role.unlockSkin(SkinType.broder, 8002);
  role.unlockSkin(SkinType.broder, 8002);
  role.unlockSkin(SkinType.hat, 1);
  // One call after three unlocks: neither the repeated frame nor the hat may be heard.
  expect([heard.mock.calls.length, role.isRedByType(SkinType.broder)]).toEqual([1, true]);
  Object.assign(role._roleData, { equipSkinSet: { [SkinType.broder]: 8002 }, skinTime: { 8002: NOON } });
  // No reply is prepared for the request this sends, so the look has to be gone without one.
  role.skinExpired(SkinType.broder, 8002);
  expect(heard).toHaveBeenLastCalledWith({ type: SkinType.broder, id: 8002 });
  expect([role.getIsUnlock(SkinType.broder, 8002), role.getSkinTime(8002)]).toEqual([false, undefined]);
  // The expired look was being worn, so the last request sets its type to 0.
  expect(stage.requests.at(-1)).toEqual([
    'connector.equipHandler.skinSortSet',
    { typeToSort: { [SkinType.broder]: 0 } },
  ]);
  overallEventTarget.offOwner(role);
});

/** Level 1 takes 2 steps of 100 coins, level 2 a role of level 5. */
test.each([
  ['a step can be paid', { level: 5, boxUpStage: 1 }, { 1002: 100 }, BoxUpgradeRed.Gold],
  ['too little money', { level: 5, boxUpStage: 1 }, { 1002: 99 }, BoxUpgradeRed.False],
  ['all is paid', { level: 5, boxUpStage: 2 }, {}, BoxUpgradeRed.Up],
  ['the role is too young', { level: 4, boxUpStage: 2 }, { 1002: 999 }, BoxUpgradeRed.False],
  ['tickets for the rest', { level: 5, boxUpStage: -1 }, { 1005: 2 }, BoxUpgradeRed.Speed],
  ['too few tickets', { level: 5, boxUpStage: -1 }, { 1005: 1 }, BoxUpgradeRed.False],
  ['the highest level', { level: 100, boxLevel: 20, boxUpStage: 0 }, { 1002: 1e9 }, BoxUpgradeRed.False],
])('the level of the box: %s', (_, info, items: Record<number, number>, expected) => {
  Object.assign(playerData.role._roleData, info);
  // The end lies 301 seconds after NOON; the cases expect that one ticket does not cover this and
  // two do.
  playerData.cycle.updateData(CycleOperType.BoxUpgradeEnd, NOON + 301);
  // Items that a case does not name count as 0, so "all is paid" also shows that no coins are
  // asked for any more.
  put({ bag: { getAmount: (id: number) => items[id] ?? 0 } });
  expect(playerData.role.isRedTitle()).toBe(expected);
});

test('for a new career the hero keeps his fashion, or wears the piece of its set that fits', () => {
  const { role } = playerData;
  const [SWORD, STAFF] = [4001, 4002];
  const { weaponEx } = SkinType;
  stage.reply('connector.equipHandler.skinSortSet', {});
  vi.spyOn(sysData.sysSet, 'getDressSumById').mockReturnValue({ id: SWORD, role: 1 } as never);
  vi.spyOn(sysData.sysSet, 'getSameSetDressSum').mockReturnValue({ id: STAFF } as never);
  // The sword is for family 1. A career of family 1 keeps it; one of family 2 gets the staff from
  // the same set.
  const wornBy = (family: number) => {
    vi.spyOn(sysData.sysHero, 'findByIdList').mockReturnValue({ stage: 1, roleCareerRfid: family } as never);
    role._roleData.equipSkinSet = { [weaponEx]: SWORD };
    role.requestEvolve(1, true);
    return role._roleData.equipSkinSet![weaponEx];
  };
  expect([wornBy(1), wornBy(2)]).toEqual([SWORD, STAFF]);
  vi.restoreAllMocks();
});

test('for a new career the hero keeps what suits it too', () => {
  const { role } = playerData;
  // Stage and series equal the career's id, so career 2 brings the stage look 2.
  vi.spyOn(sysData.sysHero, 'findByIdList').mockImplementation(
    id => ({ id, stage: id, aspectSeries: id }) as never,
  );
  // The weapon suits careers 1 and 2, but not 3.
  vi.spyOn(sysData.sysEquip, 'findExteriorRefBySort').mockReturnValue({ roleRefid: [1, 2] } as never);
  stage.reply('connector.equipHandler.skinSortSet', {});
  role._roleData.equipSkinSet = { [SkinType.weapon]: 5, [SkinType.cloth]: 0 };
  const worn = (career: number, keepsLooks: boolean) => {
    // Put on afresh for each call, because requestEvolve changes what is worn.
    role._roleData.equipSkinSet = { [SkinType.weapon]: 5, [SkinType.cloth]: 0 };
    role.requestEvolve(career, keepsLooks);
    const { weapon, cloth, role: stageLook } = SkinType;
    return [weapon, cloth, stageLook].map(type => role._roleData.equipSkinSet![type]);
  };
  // Weapon 5 suits career 2 but has not been unlocked, so it is taken off.
  expect(worn(2, true), 'a weapon that came with his last career').toEqual([0, 0, 2]);
  role.unlockSkin(SkinType.weapon, 5);
  // Once unlocked, the weapon stays for career 2 and goes for career 3, which it does not suit.
  // Without keepsLooks it goes even for career 2.
  expect([worn(2, true), worn(3, true), worn(2, false)]).toEqual([
    [5, 0, 2],
    [0, 0, 3],
    [0, 0, 2],
  ]);
  vi.restoreAllMocks();
});
