/*
 * Checks the displays of a fight by building their nodes, driving them through units or direct
 * calls, and reading back texts, positions and fills. Time moves only as the tests advance it with
 * frames, seconds or a bout's run, so what is expected depends on the exact waits. Tests about
 * units share watchedBout; the others build a single view.
 */
import { beforeEach, expect, it, test } from 'vitest';
import { ScreenLayer } from '#engine/field/camera';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import type { RefTarget } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { put } from '#state/testing/stage';
import { arrived, builtNode, frames, seconds } from '#tests/ui-scene';
import { startUiStage } from '#tests/ui-stage';
import { BuffType } from '../buffs/buff-type';
import { HpTips } from '../effects/hp-tips';
import { hpTipsCache } from '../effects/hp-tips-cache';
import { SkillHit } from '../effects/skill-hit';
import { IconType } from '../effects/tip-kinds';
import type { FF } from '../field/ff';
import { ffManage } from '../field/ff-manage';
import type { MonsterRow } from '../field/monster-rows';
import { Bout, makeField, skillOf } from '../testing/bout';
import { skillWasHit } from '../units/casts/skill-news';
import { ArenaFightView } from './arena-fight-view';
import { BossHpView } from './boss-hp-view';
import { BossTipsView } from './boss-tips-view';
import { MonsterBubble } from './monster-bubble';
import { StatsView } from './stats-view';

beforeEach(async () => {
  // The free places of the pool are compared with exact numbers, so no tips may be left over from
  // the test before.
  hpTipsCache.clear();
  await startUiStage();
});

type Component = { node: Node };

/**
 * The cast hides a missing component from the type check; it would show only where the result is
 * used.
 */
async function built<T extends Component>(name: string, type: RefTarget<T>, parent?: Node): Promise<T> {
  const node = await builtNode(`view/home/battle/${name}`);
  if (parent) parent.addChild(node);
  return node.getComponent(type as never) as unknown as T;
}

/**
 * Hidden labels are left out, so an item whose count is switched off yields an empty list.
 */
const texts = (node: Node) =>
  node
    .getComponentsInChildren(Label)
    .filter(label => label.node.activeInScene)
    .map(({ text }) => text);

/** A bout that is to be seen, with a display over each unit. */
async function watchedBout() {
  const bout = new Bout();
  const { field, hero, foe } = bout;
  field.isWatched = true;
  for (const unit of [hero, foe]) {
    // The displays hang in the same node as the floating tips, which is why tests note its number
    // of children before they look for new ones.
    unit.statsView = await built('stats_view', StatsView, field.effectNode);
    unit.statsView.init(unit);
  }
  const shown = (unit = hero) => unit.statsView as StatsView;
  return { bout, field, hero, foe, shown };
}

test('numbers stack over a unit, rise, fade, and are used again', async () => {
  const { field, hero } = await watchedBout();
  const before = field.effectNode.children.length;
  for (const damage of [1, 2, 3, 543_222]) hero.floatNum(damage, 0);
  await frames(3);
  const tips = field.effectNode.children.slice(before);
  const [first, ...others] = tips.map(({ y }) => y);
  // Three numbers stand 50 apart, while the fourth is back at the height of the first.
  expect(others.map(y => Math.round(y - first!))).toEqual([50, 100, 0]);
  expect(texts(tips[3]!)).toEqual(['暴击', '-54.3万']);
  // Four of the ten tips are in use here; all ten are free again once the numbers have faded.
  expect(hpTipsCache.pool?.free).toBe(6);
  seconds(0.85);
  expect(Math.round(tips[0]!.y - first!)).toBe(220);
  seconds(0.5);
  expect([field.effectNode.children.length, hpTipsCache.pool?.free]).toEqual([before, 10]);
  hero.floatWord(5, -1, 0);
  hero.addHp(99_999);
  hero.hp = 1;
  hero.addHp(300);
  // 99999 is written out, whereas 543222 above became 54.3万.
  expect(field.effectNode.children.slice(before).map(texts)).toEqual([
    ['闪避'],
    ['恢复', '+99999'],
    ['恢复', '+300'],
  ]);
});

test('a blow shows what it was by colour: the loss of the own hero, and the help of pets and creatures', async () => {
  const { field, hero, foe } = await watchedBout();
  const before = field.effectNode.children.length;
  foe.floatNum(5, IconType.ys);
  foe.floatNum(5, IconType.hl);
  foe.floatNum(5);
  hero.floatNum(5);
  await frames(3);
  const tips = field.effectNode.children.slice(before);
  expect(tips.map(texts)).toEqual([['宠物', '-5'], ['召唤', '-5'], ['-5'], ['-5']]);
  const colors = tips.map(tip => tip.getComponent(HpTips)!.num.color);
  // Pet and creature share one colour; with the foe's loss and the hero's own loss that makes
  // three.
  expect([colors[0] === colors[1], new Set(colors).size]).toEqual([true, 3]);
});

test('numbers over a unit at the edge of the screen can be read', async () => {
  const { field, hero } = await watchedBout();
  field.effectNode.addComponent(ScreenLayer);
  const before = field.effectNode.children.length;
  hero.node.worldPosition = field.mapCamera.screenToWorld({ x: 20, y: screen.visibleHeight / 2 });
  hero.floatNum(123_456);
  await frames(3);
  const [tip] = field.effectNode.children.slice(before);
  // The unit stands 20 from the left edge, but its number is pushed in to 120.
  expect(Math.round(tip!.x + screen.visibleWidth / 2)).toBe(120);
});

test('a monster shows its health as soon as it is hurt', async () => {
  const { foe, shown } = await watchedBout();
  foe.monster = { name: '史莱姆' } as MonsterRow;
  const view = shown(foe);
  // The first init ran before the unit had a monster row, so the display has to be set up again.
  view.init(foe);
  expect(view.bar.opacity).toBe(0);
  foe.dedHp(100);
  expect(view.bar.opacity).toBe(255);
});

test('the panel adds up what each skill does, the last one in front', async () => {
  const [other, field] = [makeField(), makeField()];
  const panel = await built('skill_hit', SkillHit);
  panel.ff = field;
  await frames(2);
  const [fire, ice, blow] = [
    skillOf({ name: '火' }),
    skillOf({ Id: 2, name: '冰' }),
    skillOf({ Id: 3, type: 5 }),
  ];
  const rows = () => panel.node.children[0]!.children.map(texts);
  for (const skill of [fire, ice, blow, fire]) skillWasHit(field, skill, 60_000);
  // A hit in another field must not reach this panel; otherwise the ice row would read 60001
  // already.
  skillWasHit(other, ice, 1);
  // Fire was hit twice, 2 × 60000 = 120000, and moves behind ice in the list because it was hit
  // last. The skill of type 5 gets no row.
  expect(rows()).toEqual([
    ['冰', '伤害', '60000'],
    ['火', '伤害', '12.0万'],
  ]);
  // Four hits landed in this field, but the one of type 5 does not count.
  expect(panel.combo?.count).toBe(3);
  // Another skill object of the same name starts its own sum: 7, not 120007.
  skillWasHit(field, skillOf({ name: '火' }), 7);
  expect(rows()[1]).toEqual(['火', '伤害', '7']);
  seconds(0.9);
  skillWasHit(field, ice, 1);
  seconds(0.5);
  // Fire's last hit is 1.4 seconds old and its row is gone; ice was hit again after 0.9 seconds,
  // which kept both its row and its sum.
  expect(rows()).toEqual([['冰', '伤害', '60001']]);
  seconds(2);
  expect([rows(), panel.combo?.count]).toEqual([[], 0]);
});

test('the display over a unit follows it, and tells of health, shields and passing buffs', async () => {
  const { bout, hero, shown } = await watchedBout();
  const view = shown();
  const icon = 'skill/flame@red';
  const state = () => [view.hpBar.progress, view.hdhpBar.node.active && view.hdhpBar.progress];
  bout.lay({ type: BuffType.shield, shieldType: 1, addAttr: [20_000, 1, -1] });
  bout.lay({ type: BuffType.jl, icon, addAttr: [0], sustainTime: 1 });
  bout.lay({ type: BuffType.jl, icon, addAttr: [0], sustainTime: 1 });
  // Something that the others have laid: it looks like them.
  bout.lay({ type: BuffType.mk, icon, addAttr: [0], sustainTime: 1 });
  // Laid without a sustain time, this one gets no item in the bar.
  bout.lay({ type: BuffType.jl, icon: 'skill/flame@blue', addAttr: [0] });
  bout.run(0.3);
  const items = () => view.buffBar!.children.filter(item => item.active).map(texts);
  // The two equal buffs share one item with the count 2; the third of that icon is of another type
  // and is not added.
  expect([state(), items()]).toEqual([[1, 0.2], [['2']]]);
  hero.dedHp(4500);
  // The shield of 0.2 goes first and the rest of the 4500 brings health to 0.75, which fits a
  // whole of 10000. The fill for the loss still stands at 1, as it waits before it shrinks.
  expect([state(), view.img_zd_xtmb2.fillAmount]).toEqual([[0.75, false], 1]);
  const { x } = view.node;
  hero.node.x += 1;
  bout.run(1);
  // By now the fill has caught up, the buffs of one second have run out, and the display has moved
  // along with the unit.
  expect([view.img_zd_xtmb2.fillAmount, items(), view.node.x - x]).toEqual([0.75, [], 1]);
  // Under a hail of blows the bar still shows how much is left.
  for (let blow = 0; blow < 20; blow++) {
    // Blows come every 0.1 seconds, so a wait of 0.25 seconds begun anew by each would hold the
    // fill at 0.75.
    hero.dedHp(200);
    bout.run(0.1);
  }
  expect(view.img_zd_xtmb2.fillAmount).toBeLessThan(0.45);
  hero.dedHp(99_999);
  // The run stands first so that the display can react to the death before its opacity is read.
  expect(bout.run(0).hero && view.node.opacity).toBe(0);
});

test('a boss has several bars, one after the other', async () => {
  const boss = await built('boss_hp', BossHpView);
  // Each of the five bars holds 200 life, so 801 leaves a sliver of the fifth and 800 exactly four
  // full ones.
  boss.initx(null, 1000, 1000, 30, 5);
  const after = [1000, 801, 800, 100, 0].map(life => {
    boss.flushx(life);
    return [boss.count.text, Math.round(boss.hpBar.progress * 1000) / 1000];
  });
  expect(after).toEqual([
    ['x5', 1],
    ['x5', 0.005],
    ['x4', 1],
    ['x1', 0.5],
    ['x1', 0],
  ]);
});

test('a speech bubble is as broad as its text, and closes', async () => {
  const bubble = await built('monster_bubble', MonsterBubble);
  const target = game.scene;
  let closed = 0;
  bubble.closeHandler = () => closed++;
  const breadth = (text: string) => {
    // Without a field the bubble is not moved, so only its size and its closing are tested.
    bubble.init(target, null, text);
    seconds(0.1);
    return [bubble.bg.width, bubble.text.lines.length];
  };
  const [short] = breadth('你好');
  expect(short).toBe(bubble.text.node.width + 10);
  // The long text is wrapped at 225, and the margin of 10 makes 235.
  expect(breadth('主人今天也很厉害，再来一箱吧！')).toEqual([235, 2]);
  seconds(3);
  // Two texts were shown, yet it closes once: both calls schedule the same function, unlike the
  // warnings of a boss below.
  expect(closed).toBe(1);
});

test('each warning of a boss has its own end', async () => {
  const tips = await built('boss_tips', BossTipsView);
  let ended = 0;
  tips.closeCallback = () => ended++;
  tips.showBossTips();
  seconds(1);
  tips.showBossTips();
  seconds(2.1);
  // The ends fall at 2 and 3 seconds, and 3.1 have passed.
  expect([ended, tips.node.active]).toEqual([2, false]);
});

it.each([
  ['a beginner', 49, 0, 14, true],
  ['a beginner with a month card', 49, 1, 3, false],
  ['the experienced', 50, 0, 3, false],
])(
  '%s may skip a fight after a while, and its time runs out once',
  async (_who, level, effect, wait, isTold) => {
    put({
      role: { _roleData: { level, equipSkinSet: {} } },
      activityRechargeData: { cardBonus: () => effect },
    });
    const field: FF = await arrived(ffManage.loadFF('fight/jjcFight'));
    field.isWatched = false;
    game.loadScene('fight').addChild(field.node);
    const view = field.node.getComponentInChildren(ArenaFightView)!;
    const calls: string[] = [];
    view.jumpCb = () => calls.push('jump');
    view.timeOverCb = () => calls.push('over');
    seconds(20);
    // Twenty seconds went by before the pause was lifted, and the clock has not moved.
    expect([view.timeLabel.text, view.jumpTips.active]).toEqual(['120s', isTold]);
    field.pause = false;
    seconds(wait - 0.1);
    expect([texts(view.jumpBt.node), view.jumpBt.interactable]).toEqual([['2s'], false]);
    seconds(0.2);
    expect([texts(view.jumpBt.node), view.jumpBt.interactable]).toEqual([['跳过'], true]);
    view.onJump();
    view.onJump();
    // A hero who has found nobody to fight for long stops the fight, but not its clock.
    field.pause = true;
    overallEventTarget.emit('ReConnect');
    seconds(125);
    // Each press of the button calls back, but the end of the time is told once, although more
    // than the 120 seconds have passed.
    expect([calls, view.timeLabel.text]).toEqual([['jump', 'jump', 'over'], '']);
  },
);
