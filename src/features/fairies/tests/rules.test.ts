/*
 * Checks the rules of the fairies piece by piece, without playing a fight: the behaviour trees,
 * the grid, the pool of tiles, the terms, the line-up and the boxes. Some tests run code on small
 * made-up data, others check that the real tables keep within limits that the formulas rely on.
 * Many write straight into the shared player data, so a new player is started before each test.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';
import { GridPlaceHelper } from '../board/grid-place-helper';
import { BoxState, boxesOf } from '../state/boxes';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import { BTreeTest } from '../trees/actions';
import { BTree, type Target } from '../trees/b-tree';
import { BTreeNode, BTreeParallelizer, BTreeSelector } from '../trees/b-tree-node';
import { BTreeCheckIsDizziness, BTreeFindInjured, BTreeFindTarget } from '../trees/checks';
import { BTreeHealer } from '../trees/trees';
import { AddKind, rowTexts } from '../views/tf-add-info-view';

let stage: ReturnType<typeof startPlayer>;

beforeEach(() => {
  stage = startPlayer({ playerInfo: { playerId: 1, level: 50, roleType: 1 } });
});

const target = (id: number, x: number, hp = 10, maxHp = 10): Target => ({
  id,
  hp,
  maxHp,
  pos: { x, y: 0 },
  hitPoint: { x: 0, y: 0 },
});

describe('trees', () => {
  class Counting extends BTree {
    decided = 0;
    /**
     * A field of a subclass gets its value only after the base constructor has returned; the
     * fallback to 0 covers a decision made before that.
     */
    override init(): void {
      const count = () => {
        this.decided = (this.decided ?? 0) + 1;
        return false;
      };
      this.root = Object.assign(new BTreeNode(this), { exe: count });
    }
  }

  test('decide once a second, and in the frame after somebody asked for it, in which no cooldown runs', () => {
    const tree = new Counting();
    // Three ticks make 0.9 seconds, just short of a decision; the fourth brings 1.2.
    for (let i = 0; i < 3; i++) tree.tick(0.3);
    expect(tree.decided).toBe(0);
    tree.tick(0.3);
    expect(tree.decided).toBe(1);
    // Cooldowns add up, 1 + 1 = 2. The frame that decides after `delayExe` takes nothing off, so 2
    // is still there after the first half second, and 1.5 after the next.
    tree.getContext().setCD(1);
    tree.getContext().setCD(1);
    tree.delayExe();
    tree.tick(0.5);
    expect([tree.decided, tree.getContext().cd]).toEqual([2, 2]);
    tree.tick(0.5);
    expect(tree.getContext().cd).toBe(1.5);
  });

  test.each([
    ['the nearest', [target(1, 300), target(2, -200)], 2],
    ['the first of two that are as near', [target(1, 200), target(2, -200)], 1],
    ['nobody who has fallen', [target(1, 100, 0), target(2, 500)], 2],
    ['nobody at 800', [target(1, 800)], undefined],
  ])('find %s', (_, targets, found) => {
    const tree = new BTree();
    // Standing at 0, the unit is as far from each target as the target's x says, whatever its
    // sign.
    Object.assign(tree.getInterface(), { node: { x: 0, y: 0 } });
    tree.getInterface().targets.push(...targets);
    new BTreeFindTarget(tree).exe();
    expect(tree.getContext().curTarget?.id).toBe(found);
  });

  test('heal the first who is hurt and lives', () => {
    const tree = new BTree();
    // Target 1 is at full health and target 2 has fallen, so 3 is chosen. Target 4 is worse off
    // with 1 of 10, but the order decides and not the need.
    tree.getInterface().targets.push(target(1, 0), target(2, 0, 0), target(3, 0, 4), target(4, 0, 1));
    expect(new BTreeFindInjured(tree).exe()).toBe(true);
    expect(tree.getContext().curTarget?.id).toBe(3);
    expect(new BTreeSelector(tree).exe(), 'nothing to fail').toBe(true);
  });

  test('a healer stays with the first who is hurt, until that one is well and another one is not', () => {
    const tree = new BTreeHealer();
    const unit = tree.getInterface();
    const healed: number[] = [];
    Object.assign(unit, { node: { getComponent: () => ({ getHp: () => 1 }) } });
    unit.setSkill({ id: 0, range: 0, cd: 0.1 });
    unit.setHealCallback((_, ids) => healed.push(...ids));
    const heal = (...health: number[]) => {
      // Replaces the contents and keeps the array, so that whoever already holds a reference to it
      // sees the new health.
      unit.targets.splice(0, 9, ...health.map((hp, i) => target(i + 1, 0, hp)));
      for (let i = 0; i < 3; i++) tree.tick(0.1);
    };
    // First only 1 is hurt, then both are well, then only 2 is hurt. The order in which ids first
    // appear must be 1, 2; how often each is healed is left open.
    tree.forceExe();
    heal(4, 10);
    tree.forceExe();
    heal(10, 10);
    heal(10, 4);
    expect([...new Set(healed)], String(healed)).toEqual([1, 2]);
    expect(healed.at(-1)).toBe(2);
  });

  test('swing between the edges, and do all that stands side by side', () => {
    const tree = new BTree();
    const unit = tree.getInterface();
    // Setting the position writes back into this same object, so its y can be read after each
    // tick.
    const place = { x: 3, y: 0 };
    Object.assign(unit, {
      node: Object.assign(place, { setPosition: (x: number, y: number) => Object.assign(place, { x, y }) }),
    });
    const both = new BTreeParallelizer(tree);
    both.add(new BTreeCheckIsDizziness(tree));
    const swing = both.add(new BTreeTest(tree));
    expect([both.exe(), tree.getContext().curAction]).toEqual([true, swing]);
    // The swing covers 300 in a tenth of a second: up to 300, on to the edge at 600, and back to
    // 300.
    const ways = [0.1, 0.1, 0.1].map(seconds => {
      swing.tick(seconds);
      return place.y;
    });
    expect(ways).toEqual([300, 600, 300]);
  });
});

test('shapes lie on the grid or nowhere, and tiles have to touch', () => {
  // These are called without their object, so they must not depend on `this`.
  const { findFloorByShape, placeOf, checkConnection, initMap } = GridPlaceHelper;
  // Rows are five cells long. From 17, one step to the right is 18, and one step along the second
  // axis is 12, five less.
  expect(
    findFloorByShape(placeOf(17), [
      [0, 0],
      [1, 0],
      [0, 1],
    ]),
  ).toEqual({ isMatch: true, index: [17, 18, 12] });
  // Cell 4 ends its row. Its right half would be number 5, which belongs to another row, so the
  // shape must not match.
  expect(
    findFloorByShape(placeOf(4), [
      [0, 0],
      [1, 0],
    ]).isMatch,
  ).toBe(false);
  expect(findFloorByShape({ x: 900, y: 0 }, [[0, 0]]).isMatch).toBe(false);
  // The map as it is at the start, with 27 and 34 added. From 27 there is a way to 17, while 34
  // lies in the corner and the cells beside it, 29 and 33, are not added.
  const marked = initMap.map((cell, i) => cell !== -1 || [27, 34].includes(i));
  expect(checkConnection(marked, 27, 17)).toBe(true);
  expect(checkConnection(marked, 34, 17)).toBe(false);
});

test('the last free cells get small tiles only', () => {
  const { tfGameData } = playerData;
  const tilesAt = (closed: number) => {
    // The first cells are closed and the rest of the 35 open. With six closed all nine tiles are
    // still in the pool, with five only 1, 2 and 4, and with three only the smallest.
    tfGameData.setMapOpenMark(Array.from({ length: 35 }, (_, i) => (i < closed ? 0 : 1)));
    tfGameData.setRandomElfPool();
    return tfGameData.elfRandomPoolRefs.filter(({ Mark }) => Mark === 0).map(({ id2 }) => id2);
  };
  expect([tilesAt(6).length, tilesAt(5), tilesAt(3)]).toEqual([9, [1, 2, 4], [1]]);
});

test('terms of a kind count for it alone, and what nobody can use is not offered', () => {
  const terms = TFFightTermMgr.instance;
  terms.reset();
  const { tfGameData } = playerData;
  tfGameData.haloList = [{ id: 303, pos: 0 }];
  tfGameData.beginRun();
  // The number is high on purpose: the checks look at the whole offer, and `take` needs both
  // effects to be in it.
  const all = terms.refreshTerm(100);
  expect(new Set(all.map(({ ref }) => ref.elfType))).toEqual(new Set([0, 303]));
  expect(
    all.every(({ ref }) => ref.entry === 1),
    'the halo has opened one entry',
  ).toBe(true);
  const take = (effect: number) => terms.selectTerm(all.find(({ effectId }) => effectId === effect)!);
  take(TFTermEffectId.time_to_crit);
  take(TFTermEffectId.atk_percent);
  const { time_to_crit, atk_percent } = TFTermEffectId;
  // Taken for 303, the effect gives 3 to that kind and nothing to 101 or to the common kind 0.
  expect([303, 101, 0].map(kind => terms.getTermEffect(time_to_crit, kind))).toEqual([3, 0, 0]);
  // With the last argument set, a term for everybody counts for a single kind too, so 303 also
  // gets the 0.15 of kind 0. TFSpriteData asks in this way.
  expect([303, 0].map(kind => terms.getTermEffect(atk_percent, kind, true))).toEqual([0.15, 0.15]);
  expect(
    terms.refreshTerm(100).some(({ effectId }) => effectId === time_to_crit),
    'only once',
  ).toBe(false);
});

test('all that makes fairies faster together leaves some time between two attacks', () => {
  const { haloElfTermRef, haloElfRef } = sysData.sysTFGame;
  for (const [id, [row]] of haloElfRef) {
    const terms = haloElfTermRef.filter(
      ({ effectId, elfType }) => effectId === TFTermEffectId.atk_spd_percent && [0, id].includes(elfType),
    );
    // The worst case: eight neighbours, all of the kind that speeds others up the most.
    const neighbours = 8 * Math.max(...[...haloElfRef.values()].map(([other]) => other!.adjoin[1]));
    expect(
      terms.reduce((sum, { value, most }) => sum + value * most, neighbours),
      row!.name,
    ).toBeLessThan(80_000);
  }
});

test('each level of a fairy is worth more than the two that it is made of; only gold grows slower', () => {
  const GOLD = 105;
  // The list is cut by its first row, so i points at the level below: at i = 0, level 2 is
  // compared with `rows[0]`, level 1.
  for (const [type, rows] of sysData.sysTFGame.haloElfRef)
    for (const [i, { attr }] of rows.slice(1).entries())
      expect(attr[0]![1]).toBeGreaterThan((type === GOLD ? 1.4 : 2) * rows[i]!.attr[0]![1]);
});

test('a line-up that has not come from the server yet is not filled by a look at the red point', () => {
  const { tfGameData } = playerData;
  // Asking for the red point must only read. An empty list means that nothing has been heard from
  // the server; only the explicit call fills in the first three fairies.
  tfGameData.getBookRed();
  expect(tfGameData.haloList).toEqual([]);
  tfGameData.checkNeedInitHaloList();
  expect(tfGameData.haloList.map(({ id }) => id)).toEqual([303, 101, 102]);
});

test('places that the table leaves out are open from the start', () => {
  const { sysHalo } = sysData;
  // Places 1 and 2 are missing, 3 opens with chapter 2 and 4 with chapter 5. So chapter 1 gives
  // two places, chapter 2 three, and chapter 5 four.
  const positionUnlock = [
    [3, 2],
    [4, 5],
  ] as const;
  // The spread still reads the real parameters, as the spy passes calls on until its return value
  // is set. SysTFGame copies the places once, so the spy has to stand before anybody asks for
  // them.
  vi.spyOn(sysHalo, 'haloParameter', 'get').mockReturnValue({ ...sysHalo.haloParameter, positionUnlock });
  const { tfGameData } = playerData;
  const open = [1, 2, 5].map(copyLevel => Object.assign(tfGameData, { copyLevel }).unlockedPositions());
  expect(open).toEqual([2, 3, 4]);
});

test('boxes count over all chapters', () => {
  const { claimed, claimable, closed } = BoxState;
  const rows = sysData.sysTFGame.haloElfChapterRef;
  const [, second] = rows[1]!.RewardsWave;
  // The first chapter has three boxes, so the second box of chapter 2 is the fifth in all. Four
  // are claimed, the fifth has just been reached, and the sixth is still closed.
  const states = boxesOf(rows, { copyLevel: 2, copyWave: second, waveIndex: 4 }).map(({ state }) => state);
  expect(states.slice(0, 7)).toEqual([claimed, claimed, claimed, claimed, claimable, closed, closed]);
});

test('a claim opens all boxes that have been reached, also when its answer does not say so', async () => {
  const { tfGameData } = playerData;
  const [, second] = sysData.sysTFGame.haloElfChapterRef[1]!.RewardsWave;
  Object.assign(tfGameData, { copyLevel: 2, copyWave: second, waveIndex: 1 });
  const catchUp = vi.spyOn(gameApi, 'catchUp').mockReturnValue();
  // The answer is empty, so the new count of 5 has to come from the progress that the client
  // knows.
  stage.reply('connector.tacticalHandler.waveReward', {});
  expect(await tfGameData.requestWaveReward()).toBe(true);
  expect([tfGameData.waveIndex, tfGameData.getChapterRed()]).toEqual([5, false]);
  expect(catchUp, 'what was in them comes with a login').toHaveBeenCalledOnce();
});

test('what halos add says Max at the end', () => {
  // An empty `next` stands for the end of the line. In the other case 3 leads to 5, and one open
  // entry leads to the second.
  const refine = { title: '', kind: AddKind.refine, value: 90, current: [[6, 1000]] as const, next: [] };
  expect([rowTexts(refine, 0), rowTexts(refine, 1)]).toEqual([
    ['90级', 'Max级'],
    ['', 'Max'],
  ]);
  const enhance = { title: '', kind: AddKind.enhance, value: 3, next: [[5]], entries: 1 };
  expect([rowTexts(enhance, 0), rowTexts(enhance, 1)]).toEqual([
    ['3级', '5级'],
    ['解锁词条1', '解锁词条2'],
  ]);
});
