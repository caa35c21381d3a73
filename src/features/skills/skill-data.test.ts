/*
 * Runs the player's skill data against the real tables: levels, stars, marks of new skills, groups
 * and red points. Each test calls `start` first, which builds the player and replaces `emit` with
 * a recorder, so events land in the shared `heard` list instead of reaching listeners. The tests
 * then call the skill data and read back both its state and, through `said`, what it told. Bag
 * contents are written straight into `bagdata`, so only the red points asked for afterwards show
 * their effect.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { setLocalStorage } from '#state/utils/local-storage';
import { startPlayer } from '#tests/player-stage';

/** Of the swordsman, quality 1, 2 and 6, with rising scores. */
const [SPIN, STAB, WAVE, WOLF] = [1101, 1102, 1103, 1112];
/**
 * Key of the stored marks. Tests write under it directly to set up marks that the code itself
 * would not have left.
 */
const MARKS = '_skill_new_state_flag_';

/**
 * One list for the whole module, so it has to be emptied in place. Only the first argument of an
 * event is kept.
 */
const heard: [event: string, payload: unknown][] = [];

/** A player with skills at these levels, all of whose functions are open. */
function start(skillIdLvs: Record<number, number>, slots: number[] = [], skillIdStar = {}) {
  // The slots go to group 0, which is also the active group as long as `skillGroupId` is not
  // given.
  const skillInfo = { skillIdLvs, skillIdStar, allGroup: JSON.stringify({ 0: slots }) };
  const stage = startPlayer({ skillInfo });
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  // Installed after the player is built, so events from building are not recorded.
  vi.spyOn(overallEventTarget, 'emit').mockImplementation((event, ...payload) => {
    heard.push([event, payload[0]]);
  });
  heard.length = 0;
  return { ...stage, skill: playerData.skill };
}

/**
 * Payloads in the order of the calls. An event without one still adds an `undefined`, so the
 * length counts how often it was told.
 */
const said = (event: string) => heard.filter(([name]) => name === event).map(([, payload]) => payload);

beforeEach(() => {
  // Undoes the spies of the test before; `start` sets its own again. The marks need their own
  // reset because storage is no mock.
  vi.restoreAllMocks();
  setLocalStorage(MARKS, '');
});

test('power counts every step up and none down, attributes count both ways', () => {
  const { skill } = start({ [SPIN]: 3 });
  const { sysSkill } = sysData;
  const step = (level: number) => sysSkill.findByIdSkilllV(SPIN, level)!.ComatRef!;
  const total = (level: number) => sysSkill.findByIdSkillAttr(SPIN, level)[0]!.num;
  // From 3 to 5 the steps 4 and 5 are summed, while the attribute is the total at 5 less the total
  // at 3.
  expect(skill.getSkillLvCp([{ id: SPIN, lv: 3, tolv: 5 }])).toMatchObject({
    cpnum: step(4) + step(5),
    attrdata: [{ id: 5, num: total(5) - total(3) }, {}, {}],
  });
  // On the way down the loop over steps never runs, so power stays 0, but the attribute difference
  // turns negative.
  expect(skill.getSkillLvCp([{ id: SPIN, lv: 5, tolv: 3 }])).toMatchObject({
    cpnum: 0,
    attrdata: [{ id: 5, num: total(3) - total(5) }, {}, {}],
  });
});

test('a level of 0 is stored and not told; the first star is nothing new', () => {
  const { skill } = start({ [SPIN]: 3, [STAB]: 2 }, [], { [STAB]: 1 });
  skill.upSkillOrreduce({ [SPIN]: 4, [STAB]: 0 });
  expect([skill.getSkillLV(SPIN), skill.getSkillLV(STAB), said('SkillUp')]).toEqual([4, 0, [[SPIN]]]);
  // SPIN had no star noted, so its 1 is stored and left out of the event; STAB goes from 1 to 2
  // and is told.
  const { attrdata } = skill.upOrReduceSkillStar({ [SPIN]: 1, [STAB]: 2 });
  expect([skill.getSkillStar(SPIN), said('SkillUpStar')]).toEqual([1, [[STAB]]]);
  expect(attrdata[0]!.num).toBeGreaterThan(0);
});

test('news are kept on the device until they are seen, also of skills that came again', () => {
  const { skill } = start({ [SPIN]: 1 });
  vi.spyOn(console, 'error').mockReturnValue();
  setLocalStorage(MARKS, 'nonsense');
  expect(skill.hasNewSkill()).toBe(false);
  // SPIN was owned at level 1 and WAVE was not: both get a mark, but only WAVE opens a new place.
  // STAB comes with level 0 and counts as not received.
  skill.updateSkillInfo({ [WAVE]: 1 }, { [SPIN]: 1, [WAVE]: 1, [STAB]: 0 });
  expect([SPIN, WAVE, STAB].map(id => skill.getNewStateById(id))).toEqual([true, true, false]);
  expect([skill.getNewSkillPlaceList(), said('GetNewSkill').length]).toEqual([[3], 1]);
  skill.forgetNewPlaces();
  expect(skill.getNewSkillPlaceList()).toEqual([]);
  // WOLF has no level here, so `checkSkill` drops its mark and keeps that of WAVE.
  setLocalStorage(MARKS, JSON.stringify({ [WAVE]: 1, [WOLF]: 1 }));
  skill.checkSkill();
  expect([WAVE, WOLF].map(id => skill.getNewStateById(id))).toEqual([true, false]);
  skill.forgetNewSkills();
  expect(skill.hasNewSkill()).toBe(false);
});

test('a group tells which cards have changed', () => {
  const { skill } = start({ [SPIN]: 1, [STAB]: 1 }, [SPIN, 0, 0, 0, 0]);
  const now = [STAB, SPIN, 0, 0, 0];
  expect(skill.usedSkill(0, now)).toEqual({ list1: now, list2: [SPIN, 0, 0, 0, 0, ...now] });
  // Group 3 had no slots before, so `list2` holds nothing but the new ones.
  expect(skill.usedSkill(3, now)).toEqual({ list1: now, list2: now });
  expect([skill.getSkillGroup(3), skill.getSkillGroup(7)]).toEqual([now, [0, 0, 0, 0, 0]]);
  // WAVE takes slot 1 from SPIN, which leaves the group altogether and is named as the second
  // changed card.
  expect(skill.usedSkillId(0, WAVE, 1)).toEqual([WAVE, SPIN]);
  expect([skill.getSkillGroup(0), skill.isFightOn(SPIN)]).toEqual([[STAB, WAVE, 0, 0, 0], false]);
  // The slot is emptied where it stands; WAVE does not move up.
  skill.reduceSkill(0, STAB);
  expect(skill.getSkillGroup(0)).toEqual([0, WAVE, 0, 0, 0]);
});

test.each([
  ['none', [0, 0], 0],
  ['one', [0, STAB], STAB],
  ['the best score', [SPIN, WAVE, STAB], WAVE],
])('the entrance shows of %s deployed skill the right one', (_, slots, best) => {
  // WAVE wins at level 1 against two skills at level 9, because the score is compared before the
  // level.
  expect(start({ [SPIN]: 9, [STAB]: 9, [WAVE]: 1 }, slots).skill.getHighFightOnSkill()).toBe(best);
});

test('a star waits for its pieces, and for those of others', () => {
  const { skill } = start({ [SPIN]: 1, [STAB]: 1 }, [STAB], { [SPIN]: 1, [STAB]: 3 });
  const { bagdata } = playerData.bag;
  const red = () => [skill.getSkillUpStarRed(SPIN), skill.getFightOnSkillUpStarRed(SPIN)];
  bagdata[31_101] = 9;
  // Nine pieces are one short. With ten the skill itself gets its dot, but the deployed check
  // stays false, as only STAB is in a slot.
  expect(red()).toEqual([false, false]);
  bagdata[31_101] = 10;
  expect(red()).toEqual([true, false]);
  // The third star of the other one takes pieces of quality 4 as well.
  bagdata[31_102] = 4000;
  expect(skill.getFightOnSkillUpStarRed(STAB)).toBe(false);
  bagdata[ItemIdStatic.ItemIdSkillPiece_4] = 4;
  bagdata[31_107] = 6;
  expect([skill.getFightOnSkillUpStarRed(STAB), skill.getSkillUpStarPieceRed(STAB, 1)]).toEqual([true, true]);
  expect(skill.getSkillUpStarPieceRed(STAB, 2)).toBe(false);
  // The ten pieces are still in the bag, so it is the star alone that turns the dot off.
  skill.skilldata.skillIdStar[SPIN] = 5;
  expect(red()).toEqual([false, false]);
});

test('a level waits for its material, up to what the star allows', () => {
  const { skill } = start({ [SPIN]: 20, [STAB]: 19 });
  const { consume } = sysData.sysSkill.findByIdSkilllV(STAB, 19)!;
  // The row of level 19 holds the price of going on to 20; one less must not be enough.
  playerData.bag.bagdata[ItemIdStatic.ItemIdSkillLvExp] = consume! - 1;
  expect(skill.getAllSkillUpLvRed()).toBe(false);
  playerData.bag.bagdata[ItemIdStatic.ItemIdSkillLvExp] = consume!;
  // SPIN already stands at 20, the most its first star allows, and WAVE is not owned, so the
  // material helps neither.
  expect([SPIN, STAB, WAVE].map(id => skill.getSkillUpLvRed(id))).toEqual([false, true, false]);
  expect(sysData.sysSkill.isRedTitle()).toMatchObject({ False: false, up: true, star: false });
  vi.mocked(sysData.sysFuncOpen.IsOpenFunction).mockReturnValue(false);
  expect(Object.entries(sysData.sysSkill.isRedTitle()).filter(([, isSet]) => isSet)).toEqual([
    ['False', true],
  ]);
});
