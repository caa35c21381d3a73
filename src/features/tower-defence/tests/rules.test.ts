/*
 * Tests the rules of the tower defence on a real run instead of on single classes. Each test gets
 * a new run of the first chapter in main, with its waves held back, and puts pets and monsters on
 * the field through place and monster. Time moves only as the tests ask for it, with frames for
 * loading and seconds for the clock of the run. Where luck matters, application.random is
 * replaced, so that the outcome is fixed.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { application } from '#engine/application';
import { game } from '#engine/game';
import type { PetRow } from '#features/pets/rows';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { frames, seconds } from '#tests/ui-scene';
import { copyTables } from '#tools/tables/read-tables';
import { viewManage } from '#ui/views/view-manage';
import { type TDBuff110, TDBuffAttr } from '../heroes/buffs/attribute-buffs';
import type { TDBuff103, TDBuff106 } from '../heroes/buffs/hero-buffs';
import { TDBuff100, TDBuff102 } from '../heroes/buffs/monster-buffs';
import { addBuffTo, TDBuffAttrKey, TDBuffType } from '../heroes/buffs/td-buff';
import { TDSkill } from '../heroes/skills/td-skill';
import type { TDHeroCtrl } from '../heroes/td-hero-ctrl';
import type { TDSkillRow } from '../rows';
import { prospectOf } from '../run/earned';
import { type TDTaskEvent, TDTaskType } from '../run/task-types';
import { run, TDBagItem, TDEnhType } from '../run/td-game-data';
import { TDGameScheduledTask } from '../run/td-game-scheduled-task';
import type { TDMain } from '../run/td-main';
import { MonsterKind, type TDMonsterCtrl } from '../run/td-monster-ctrl';
import { TDBossResultSelectItem, type TDBossResultView } from '../summon/td-boss-result-view';
import { TDRandSummonItem, type TDRandSummonView } from '../summon/td-rand-summon-view';
import { startRun } from './scene';

const [FOX, OWL, TURTLE, UNICORN] = [11_103, 11_203, 11_303, 11_403];

let main: TDMain;
/**
 * A function, because main changes before each test and a stored controller would belong to the
 * run before.
 */
const field = () => main.tdGameCtrl;
const pet = (id: number): PetRow => sysData.sysPet.findById(id)!;

/** With its model, so that it can attack. */
async function place(id: number): Promise<TDHeroCtrl> {
  field().addHero(main.node, pet(id));
  // The pet needs these frames and the time after them to arrive and get its model; a test that
  // used it earlier would find it unable to attack.
  await frames(5);
  seconds(0.6);
  // Sorted by orderId and taken from the end, so that the newest pet is returned whichever seat it
  // went to.
  return field()
    .heroGrids.flatMap(({ heroes }) => heroes)
    .sort((a, b) => a.orderId - b.orderId)
    .at(-1)!;
}

/** Stands still beside the seats, and lasts. */
async function monster(type: MonsterKind = MonsterKind.usual, wave = 1): Promise<TDMonsterCtrl> {
  let made: TDMonsterCtrl | null = null;
  // The promise is left to itself while the frames run. After them made has to be filled, or the
  // lines below would fail on null.
  void TDGameScheduledTask.loadRes(1).then(each => (made = each));
  await frames(3);
  const one = made! as TDMonsterCtrl;
  const row = field().towerDefendWaveConfig[wave - 1]!;
  // Set before init, so that init already finds the right kind.
  one.type = type;
  one.init(field(), row, 1, 1);
  // Set after init, so that init cannot overwrite it. The amount outlasts ordinary attacks, while
  // tests that want a death deal 1e12.
  Object.assign(one, { hp: 1e9, maxHp: 1e9 });
  field().addMonster(one, row);
  one.node.setPosition(0, 200);
  // Replaces the movement of this one monster, so it remains where the line above has put it.
  one.update = () => {};
  return one;
}

// Brings the run past its start. The check on pause guards the tests that measure time: in a
// paused run their clocks would stand still and the failures would mislead.
beforeEach(async () => {
  main = await startRun(1);
  await frames(20);
  seconds(1.1);
  expect(field().pause).toBe(false);
  // No wave disturbs.
  field().isBossTime = true;
});

describe('seats', () => {
  test('a pet goes to its like, then to the left, then to the top', () => {
    // Asked while the field is empty, so this is the seat that the first fox will take. It is kept
    // to show that the second fox joins it although an owl came in between.
    const first = field().findRightGrld(FOX)!;
    expect([first.node.x, first.node.y]).toEqual([-150, 52]);
    field().addHero(main.node, pet(FOX));
    field().addHero(main.node, pet(OWL));
    field().addHero(main.node, pet(FOX));
    expect(first.heroCount).toBe(2);
    expect(field().getHeroStageCount(FOX)).toBe(2);
  });

  test('nothing is paid when there is no seat, also not for those on their way', () => {
    const tips = vi.spyOn(viewManage, 'showTips').mockReturnValue();
    // Nine different pets fill nine of the ten seats, so one more kind fits and two do not.
    const others = [11105, 11205, 11305, 11405, 11505, 11605, 11705, 11805, 11905];
    for (const id of others) field().addHero(main.node, pet(id));
    expect([field().hasRoomFor([FOX]), field().hasRoomFor([FOX, OWL])]).toEqual([true, false]);
    // A pet on its way uses up the last seat without standing on it yet.
    field().expected.push(12005);
    run().resultBagItem(TDBagItem.SUMMON_COINS, 1000);
    expect(main.tdSummonCtrl.onclickSummon() && field().hasRoomFor([FOX])).toBe(false);
    // Pets in the second argument are reckoned as leaving: once 11105 is gone, its seat is free
    // for the fox.
    expect(field().hasRoomFor([FOX], [11105])).toBe(true);
    expect(tips).toHaveBeenCalled();
    // The 1000 added above and the 120 from before are all still there, so the refused summon took
    // nothing.
    expect(run().amountOf(TDBagItem.SUMMON_COINS)).toBe(1120);
  });

  test('a myth pet takes the seats of those who call it', () => {
    // Makes 11_109 the one pet that the player owns.
    vi.spyOn(playerData.bag, 'getAmount').mockImplementation(id => (id === 11_109 ? 1 : 0));
    const { summon = [] } = sysData.sysTowerDefend.tdAttrConfigMap.get(11_109)!;
    // Leaves out the first of the pets needed, so that two of three are there and the call has to
    // be refused.
    for (const id of summon.slice(1)) field().addHero(main.node, pet(id));
    expect(run().getCallMythCondition(11_109)).toEqual({ need: 3, curr: 2 });
    const call = () => main.tdGameUICtrl.callMyth(null, '11109');
    const tips = vi.spyOn(viewManage, 'showTips').mockReturnValue();
    expect([call(), tips.mock.lastCall]).toEqual([false, ['召唤条件不满足']]);
    field().addHero(main.node, pet(summon[0]!));
    // The count falls from three to one: the callers have left and the myth pet stands alone.
    expect([call(), field().heroCount]).toEqual([true, 1]);
  });
});

describe('skills', () => {
  // Builds a skill from a bare row, with the numbers it works by in addAttr1. Fields beyond these
  // four are undefined, so only skills that can do without them may be made this way.
  const skill = (hero: TDHeroCtrl, key: number, ...addAttr1: number[]) =>
    TDSkill.addSkill(hero, { id: key, key, type: 3, addAttr1 } as unknown as TDSkillRow)!;

  test('counted ones act after so many attacks, which count anew from then on', async () => {
    const counted = skill(await place(FOX), 111, 3);
    // Readiness is asked before the hit is counted. Three hits make the fourth attack ready; that
    // attack already counts towards the next round, so the following ones are 7 and 10 and not 8
    // and 12.
    const used = Array.from({ length: 10 }, (_, i) => {
      const isReady = counted.skillOK();
      counted.countHit();
      return isReady ? [i + 1] : [];
    });
    expect(used.flat()).toEqual([4, 7, 10]);
  });

  test('timed ones go by the time of the run', async () => {
    const timed = skill(await place(FOX), 121, 3);
    // The skill needs 3 seconds. After 2.9 it is not ready, and the 2 seconds under the hold add
    // nothing. Then 0.2 seconds at speed 1.5 count as 0.3, which makes 3.2.
    seconds(2.9);
    expect(timed.skillOK()).toBe(false);
    field().holds.hold('menu');
    seconds(2);
    expect(timed.skillOK(), 'it stands still').toBe(false);
    field().holds.release('menu');
    field().timeScale = 1.5;
    seconds(0.2);
    // Asking uses up the readiness, so the second answer is false at once.
    expect([timed.skillOK(), timed.skillOK()]).toEqual([true, false]);
  });

  test('a fan has its shots at both sides', async () => {
    // The monster comes first, as the fan needs somebody to aim at.
    await monster();
    const hero = await place(UNICORN);
    const fan = skill(hero, 104, 0, 4, 10);
    const aims: number[] = [];
    // Catches the target of each shot in place of letting it fly, and turns it into an angle seen
    // from where the shots start.
    fan.effectFly2 = ({ x, y }) => {
      const { x: ownX, y: ownY } = hero.shotPlace;
      aims.push((Math.atan2(y - ownY, x - ownX) * 180) / Math.PI);
    };
    fan.useSkill();
    // Angles in degrees, measured from the first shot. The other four change sides each time and
    // lie 5 degrees further out than the one before.
    expect(aims.map(aim => Math.round(aim - aims[0]!))).toEqual([0, 5, -10, 15, -20]);
  });

  test('every row of the table has a class, and what it needs of its model', async () => {
    // Goes through the real table, so a new row without a class or without its model part fails
    // here, with the id of the pet or the name of the skill in the message.
    for (const { companion, effect } of sysData.sysTowerDefend.tdAttrConfig.filter(
      ({ lv }) => lv % 10 === 0,
    )) {
      const hero = await place(companion);
      const rows = effect.map(id => sysData.sysTowerDefend.tdSkillConfigMap.get(id)!);
      // Rows of type 4 do not become skills of the hero, so they are left out of the count.
      const active = rows.filter(({ type }) => type !== 4);
      expect(hero.skills.length, `${companion}`).toBe(active.length);
      for (const row of active)
        if (row.bullet || row.show) expect(hero.heroRes?.getSkillResById(row.id), row.name).toBeDefined();
      // Frees the seat again; otherwise the table would soon have more pets than there are seats.
      field().removeHeroById(companion);
      await frames(1);
    }
  });
});

describe('buffs', () => {
  test('slows add up to their limit, and end', async () => {
    const hero = await place(FOX);
    const one = await monster();
    // Five slows of 10 are given but three is the limit, so the sum is 30 and not 50. They last
    // one second and are gone after 1.1.
    for (let i = 0; i < 5; i++) one.addBuff(hero, TDBuffType.ATTACK_SLOW, [0, 10, 3, 1]);
    expect(one.getComponent(TDBuff100)!.getSpeed()).toBe(30);
    seconds(1.1);
    expect(one.getComponent(TDBuff100)).toBeNull();
  });

  test('an aura holds whoever stays near it without a break', async () => {
    const hero = await place(FOX);
    const one = await monster();
    // The monster counts as near the whole time, wherever it stands, so any gap would come from
    // the aura itself.
    vi.spyOn(hero, 'findRoundEnemys').mockReturnValue([one]);
    addBuffTo(hero.node, hero, 107, [4, TDBuffAttrKey.MOVE_SPEED, 10, 0, 0]);
    seconds(0.6);
    const slows = Array.from({ length: 20 }, () => {
      seconds(0.1);
      return one.getComponent(TDBuff100)?.getSpeed();
    });
    // A set with the single value 10 proves two things over two seconds: a break would have added
    // undefined, and slows piling up would have added 20.
    expect(new Set(slows)).toEqual(new Set([10]));
  });

  test('a longer stun takes the place of a shorter one', async () => {
    const hero = await place(FOX);
    const one = await monster();
    // After 1.5 seconds the first stun would be over, so the one still there is that of 2 seconds.
    // It ends before 2.1, which shows that the times are not added up to 3.5.
    for (const time of [1, 0.5, 2]) one.addBuff(hero, TDBuffType.ATTACK_STUN, [0, time]);
    seconds(1.5);
    expect(one.getComponent(TDBuff102)).not.toBeNull();
    seconds(0.6);
    expect(one.getComponent(TDBuff102)).toBeNull();
  });

  test('every third hit is critical', async () => {
    // The count starts anew after a critical hit, so the sixth is critical again.
    const buff = addBuffTo(main.node, await place(FOX), 103, [3]) as TDBuff103;
    expect(Array.from({ length: 6 }, () => buff.countHit())).toEqual([
      false,
      false,
      true,
      false,
      false,
      true,
    ]);
  });

  test('further shots come with their chance', async () => {
    // The 1 is the number of further shots, and 60_000 comes out as a damage of 0.6. A roll of 0.1
    // is within the chance, one of 0.3 is not.
    const buff = addBuffTo(main.node, await place(FOX), 106, [2000, 1, 60_000]) as TDBuff106;
    const random = vi.spyOn(application, 'random').mockReturnValue(0.1);
    expect(buff.getResult()).toEqual({ count: 1, damage: 0.6 });
    random.mockReturnValue(0.3);
    expect(buff.getResult()).toBeUndefined();
  });

  test('attacks make a pet better up to a limit', async () => {
    const hero = await place(FOX);
    // Each attack adds 1000 to the attack and 500 to the speed, three times at most. Six attacks
    // therefore give 3000 and 1500.
    const buff = addBuffTo(hero.node, hero, 110, [1, 1000, 3, 500, 3]) as TDBuff110;
    for (let i = 0; i < 6; i++) buff.execute();
    seconds(0.1);
    // The attacks raise one shared component; they do not add a new one each time.
    expect(hero.node.getComponents(TDBuffAttr).length).toBe(1);
    expect([hero.raised(TDBuffAttrKey.ATTACK), hero.raised(TDBuffAttrKey.SPEED)]).toEqual([3000, 1500]);
  });

  test('auras come and go with their pets', async () => {
    await place(11_205);
    await place(12_005);
    seconds(0.5);
    // Kept before the pets leave, since afterwards no seat could be found by this id.
    const own = field().heroGrids.find(({ heroId }) => heroId === 12_005)!;
    expect([field().myBuffs.get(1), own.myBuffs.get(1)]).toEqual([4000, 15_000]);
    field().removeHero([11_205, 12_005]);
    seconds(0.5);
    // The entries have to be gone altogether, not merely be 0.
    expect([field().myBuffs.get(1), own.myBuffs.get(1)]).toEqual([undefined, undefined]);
  });
});

describe('monsters', () => {
  test('a boss is attacked first, then the last elite, then whoever was attacked before', async () => {
    const hero = await place(TURTLE);
    // Keeps the pet from choosing and attacking by itself, so that only the calls in this test
    // pick a target.
    hero.update = () => {};
    const first = await monster();
    expect(hero.findRightEnemy()).toBe(first);
    const elite = await monster(MonsterKind.elite);
    const other = await monster(MonsterKind.elite);
    expect(hero.findRightEnemy()).toBe(other);
    const boss = await monster(MonsterKind.boss, 10);
    expect(hero.findRightEnemy()).toBe(boss);
    // With the boss and the elites gone, a new usual monster is added, so that two equal ones
    // remain. The pet has to return to the one it had chosen before.
    for (const each of [boss, other, elite]) each.node.destroy();
    await monster();
    // One step carries out the destruction before the target is sought again.
    game.step(1 / 60);
    expect(hero.findRightEnemy()).toBe(first);
  });

  test('an elite from the wave of a boss does not stand for him', async () => {
    const hero = await place(FOX);
    // The elite comes from wave 10, the same as the boss, so only its kind tells the two apart.
    const elite = await monster(MonsterKind.elite, 10);
    elite.subHP(1e12, hero);
    expect([field().isBossTime, run().passWaveNum, main.tdGameUICtrl._showTDGameResult]).toEqual([
      true,
      0,
      false,
    ]);
    // The same blow on the boss ends his time and marks wave 10 as passed, which shows that the
    // first half did not fail for some other reason.
    const boss = await monster(MonsterKind.boss, 10);
    boss.subHP(1e12, hero);
    expect([field().isBossTime, run().passWaveNum]).toEqual([false, 10]);
  });
});

test('a boss who took long leaves a card to choose, also when there is only one', async () => {
  const [row] = field().towerDefendWaveConfig;
  // The row is copied with a single extra award, which leaves the table itself unchanged for other
  // tests.
  main.tdGameUICtrl.showTDBossResult(false, { ...row!, extraAward: [[4, 100]] });
  await frames(10);
  const view = viewManage.getTopView() as TDBossResultView;
  expect(view.cards.getComponentsInChildren(TDBossResultSelectItem)).toHaveLength(1);
  view.onclickTake();
  await frames(2);
  // Taking the card has to do both: let the run go on and leave a pet on the field.
  expect([field().holds.isHeld, field().heroCount]).toEqual([false, 1]);
});

test('free myth pets without other stars are offered beside those that the player has', () => {
  const { sysTowerDefend } = sysData;
  const [first, second, third] = sysTowerDefend.tdAttrConfig.filter(({ summon }) => summon);
  // Copies without a Mark, so that none of them belongs to a group of pets with the same Mark.
  const plain = [first!, second!, third!].map(row => ({ ...row, Mark: 0 }));
  const ids = plain.map(({ companion }) => companion);
  vi.spyOn(playerData.bag, 'getAmount').mockImplementation(id => (id === ids[0] ? 1 : 0));
  vi.spyOn(sysData, 'sysTowerDefend', 'get').mockReturnValue(
    Object.assign(Object.create(sysTowerDefend), {
      tdAttrConfig: plain,
      tdAttrConfigMap: new Map(plain.map(row => [row.companion, row])),
      tdMainConfig: { ...sysTowerDefend.tdMainConfig, Freecompanion: ids },
    }),
  );
  expect(
    run()
      .getAllCanCallPet()
      .map(({ id }) => id),
  ).toEqual(ids);
});

test('a lucky pet without a seat brings its coins back', async () => {
  // Ten different pets occupy all the seats, so there is no room for another kind.
  const others = [11105, 11205, 11305, 11405, 11505, 11605, 11705, 11805, 11905, 12005];
  for (const id of others) field().addHero(main.node, pet(id));
  run().resultBagItem(TDBagItem.LUCK_COINS, 3);
  // A roll of 0 is the lowest possible, so the offer wins and the refund comes from the missing
  // seat, not from bad luck.
  vi.spyOn(application, 'random').mockReturnValue(0);
  const tips = vi.spyOn(viewManage, 'showTips').mockReturnValue();
  main.tdGameUICtrl.onclickButton(null, '2');
  await frames(10);
  const view = viewManage.getTopView() as TDRandSummonView;
  const [offer] = view.randSummonContent.getComponentsInChildren(TDRandSummonItem);
  offer!.onclickRandSummon();
  // The coin is taken at the click, before the result is known.
  expect(run().amountOf(TDBagItem.LUCK_COINS)).toBe(2);
  // Longer than the turning and the showing of the result together, so the coin is back by the
  // next line.
  seconds(4);
  expect([run().amountOf(TDBagItem.LUCK_COINS), field().heroCount]).toEqual([3, others.length]);
  expect(tips).toHaveBeenCalledOnce();
});

test('who never faces a crowd still gets all tasks but the last', () => {
  const { taskCtrl } = main.tdGameUICtrl;
  // Reports events without playing them, so the tasks see only what is sent here.
  const happened = (event: TDTaskEvent) => overallEventTarget.emit('TowerDefendTaskUpdate', event);
  for (let i = 0; i < 80; i++) happened({ type: TDTaskType.COLLECT_PET, petId: FOX });
  // The turns reported are 10, 15, 20 and 25.
  for (let i = 0; i < 4; i++) happened({ type: TDTaskType.HUNTING_TURN, turn: 5 * (i + 2) });
  for (let i = 0; i < 3; i++) happened({ type: TDTaskType.RANDOM_SUMMON_PET, petId: FOX });
  for (let i = 0; i < 2; i++) happened({ type: TDTaskType.RANDOM_SUMMON_FAIL, quality: 4 });
  run().resultBagItem(TDBagItem.SUMMON_COINS, 500);
  run().resultBagItem(TDBagItem.LUCK_COINS, 10);
  // Leaves time for the tasks to follow one another, as the item shows one at a time.
  seconds(15);
  expect(taskCtrl.taskItem.taskName.text).toContain('同时面对');
});

test('only what is still to be won is promised', () => {
  const [first, second] = sysData.sysTowerDefend.tdChapterConfig;
  // Writes the waves already passed into the current run and asks for the text. The value remains
  // in the run, so the calls must not depend on an earlier one.
  const after = (alreadPassWave: number) => prospectOf(first!, Object.assign(run(), { alreadPassWave }));
  expect([after(0), after(10), after(30)]).toEqual([
    '击败第10、20、30波的首领可以获得奖励',
    '击败第20、30波的首领可以获得奖励',
    '这一关的奖励已经全部获得',
  ]);
  expect(prospectOf(second!, run()), 'he has not come so far').toContain('练习');
});

test('summons follow the odds, also at their bounds', () => {
  const data = run();
  const random = vi.spyOn(application, 'random');
  // The number is good for one call, so the quality has to follow from the first random number
  // that is drawn.
  const drawn = (share: number) => {
    random.mockReturnValueOnce(share);
    return data.getCurrLevelSummonQuality();
  };
  // The shares lie just below and just above 0.7, 0.95 and 0.995, where the quality changes from 3
  // to 4, to 5 and to 6.
  expect([0, 0.69, 0.71, 0.949, 0.951, 0.994, 0.996].map(drawn)).toEqual([3, 3, 4, 4, 5, 5, 6]);
  data.enhLvData.set(TDEnhType.SUMMON_PROB, 6);
  // At level 6 a share of 0.31 already gives quality 4, where level 1 still gave 3 for 0.69.
  expect(drawn(0.31)).toBe(4);
});

test('only who has the card is fast in the first chapters', () => {
  const card = vi.spyOn(playerData.activityRechargeData, 'checkCardEffect').mockReturnValue(false);
  main.tdGameUICtrl.onclickSpeedUpBtn();
  // Without the card the speed stays at 1, and the run is paused after the click.
  expect([field().timeScale, field().pause]).toEqual([1, true]);
  card.mockReturnValue(true);
  main.tdGameUICtrl.onclickSpeedUpBtn();
  expect(field().timeScale).toBe(1.5);
});

test('a pet whom nobody need call is a myth pet all the same', () => {
  const tables = copyTables();
  // Changed in a copy of the tables, which then goes through the same init as the real ones.
  tables.companionlevelAttrRef[0]!.summon = [];
  sysData.init(tables);
  // The list has to stay an empty list: myth pets are told by having one at all, and an empty
  // array still passes such a check while undefined would not.
  expect(sysData.sysTowerDefend.tdAttrConfig[0]!.summon).toEqual([]);
});
