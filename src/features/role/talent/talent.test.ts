/*
 * Tests the talent rules through sysData.sysHero and playerData.talant, without any view. Each
 * test first calls start, which sets the career and the learnt levels, and then asks for open
 * seats, texts, places, red points or buffs. The amount of talent drops in the bag comes from the
 * variable drops, so a test changes what the player can pay by assigning to it.
 */
import { beforeEach, expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { put } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { TALENT_DROP } from '../items';
import { rememberSeat } from './talent-rules';

/** A tree for all, that of the knight's family, and that of his branch with eight seats. */
const [COMMON, , KNIGHTS] = [1, 2, 6];
const [KNIGHT, AWAKENED] = [8, 10];

let drops = 0;

/** Levels by seat of a tree. */
function start(levels: Record<number, number>, points: number, { type = KNIGHTS, career = KNIGHT } = {}) {
  // Spent points are passed apart from the levels and need not add up to them, so a case can vary
  // one condition alone.
  const infos = Object.entries(levels).map(([seat, iLv]) => ({ iType: type, iPos: Number(seat), iLv }));
  playerData.role._roleData.roleType = career;
  playerData.initTalant({ infos, iCostCount: points });
}

// The stubbed bag reads drops at the time of the call, so a later assignment works without another
// put.
beforeEach(() => {
  startPlayer();
  drops = 0;
  put({ bag: { getAmount: (id: number) => (id === TALENT_DROP ? drops : 0) } });
});

// Seat 1 opens at 25 points. Seat 2 wants seat 1 at level 3, so level 2 fails even with 60 points.
test.each([
  ['the root needs points alone', {}, 24, 1, false],
  ['and opens with them', {}, 25, 1, true],
  ['a parent below its level', { 1: 2 }, 60, 2, false],
  ['a parent that has reached it', { 1: 3 }, 60, 2, true],
  ['one of two parents is enough', { 6: 5 }, 60, 7, true],
  ['the highest level takes no points', { 1: 10, 2: 5 }, 0, 2, true],
])('a seat opens: %s', (_, levels, points, seat, isOpen) => {
  start(levels, points);
  expect(sysData.sysHero.getTalantType(KNIGHTS, seat)).toBe(isOpen);
});

// Career 8 is not awakened, and 40 points are fewer than 95, hence the prefix and the colour for
// too little.
test('the eighth seat takes an awakened career, and says so', () => {
  start({ 1: 10 }, 40);
  const { sysHero } = sysData;
  expect([sysHero.getTalantType(KNIGHTS, 8), sysHero.getTalantUnlockStr(KNIGHTS, 8)]).toEqual([
    false,
    '职业觉醒、圣盾术达到10级且累计消耗天赋点<color=#D55844>(40/95)</color>点时解锁。',
  ]);
  start({ 1: 10 }, 95, { career: AWAKENED });
  expect(sysHero.getTalantType(KNIGHTS, 8)).toBe(true);
  // The anchor at the start proves that no awakening is asked for here; two parents are joined by
  // "or".
  expect(sysHero.getTalantUnlockStr(KNIGHTS, 7)).toMatch(/^抗魔达到5级或圣光恢复达到5级且累计消耗天赋点/);
});

test('the page opens where something can be learnt, or where the player learnt last', () => {
  const { sysHero } = sysData;
  // Without drops nothing can be paid, so the last open seat wins, which is 4.
  start({ 1: 3, 2: 3 }, 60);
  expect(sysHero.getInitTalenPos()).toEqual({ type: KNIGHTS, pos: 4 });
  drops = 10_000;
  rememberSeat(KNIGHTS, 1);
  expect(sysHero.getInitTalenPos()).toEqual({ type: KNIGHTS, pos: 1 });
  // The remembered seat 1 is now at its highest level and no longer counts, so the search goes
  // back to the last open seat.
  start({ 1: 10, 2: 3 }, 60);
  expect(sysHero.getInitTalenPos()).toEqual({ type: KNIGHTS, pos: 4 });
  // With no points the knights' root stays closed, and the search through the trees ends at the
  // common one.
  start({}, 0);
  expect(sysHero.getInitTalenPos()).toEqual({ type: COMMON, pos: 1 });
});

test('a red point stands where a talent can be paid, until the player has looked at it', () => {
  const { sysHero } = sysData;
  start({}, 0, { type: COMMON });
  const id = sysHero.findTalantId(COMMON, 1)!.id;
  expect(sysHero.getTalenRedByPos(id)).toBe(false);
  // Nor does it count that he has looked before.
  sysHero.setRedPosType(id);
  drops = 2;
  expect(sysHero.getTalenRedByPos(id)).toBe(true);
  sysHero.setRedPosType(id);
  expect(sysHero.getTalenRedByPos(id)).toBe(false);
  // The new level wipes the seen mark. The point still stays away because 2 drops don't pay for
  // the next level; with 100 it returns.
  playerData.talant.setTalantdata({ iTalentType: COMMON, iTalentPos: 1, iLv: 1, iCostCount: 1 });
  expect([sysHero.getTalenRedByPos(id), playerData.talant.findTypeToLv(COMMON, 1)]).toEqual([false, 1]);
  drops = 100;
  expect(sysHero.getTalenRedByPos(id)).toBe(true);
});

test('learnt talents add attributes, and some of them a buff', () => {
  start({ 1: 10, 7: 2 }, 60);
  expect(playerData.talant.getTalantAttr()).toEqual([{ id: 7, num: 6000 }]);
  const [skill] = playerData.talant.getTalantSkillAll();
  expect(sysData.sysSkill.getSkillCfg(skill!)?.name).toBe('神圣庇护');
  // While talents are closed, there are no fights with them.
  expect(playerData.talant.getBuff()).toEqual([]);
  // This is the one change between the two calls of getBuff, so the buff depends on the function
  // being open.
  sysData.sysFuncOpen.IsOpenFunction = () => true;
  const [buff] = playerData.talant.getBuff();
  expect([buff?.__skillbuffRef?.type, buff?.values?.[0]]).toEqual([401, 35_000]);
});
