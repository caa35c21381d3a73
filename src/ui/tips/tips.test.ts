/*
 * Drives the tips, the waiting overlay and the message box through a scene built afresh for each
 * test, and reads positions, opacity and active flags from the nodes. Time moves only as the tests
 * step it, so the expected values follow from the tween and timer lengths in the components. Where
 * a prefab or picture loads first, awaited frames let the promises settle before the clock goes
 * on. The box is held in module state that outlives a scene, so it is removed after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { application } from '#engine/application';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { builtScene, frames, seconds, uiScene } from '#tests/ui-scene';
import type { ViewManage } from '../views/view-manage';
import { SysTips } from './sys-tips';
import { TipsLabel } from './tips-label';
import { ZdlTips } from './zdl-tips';

let manager: ViewManage;
beforeEach(() => {
  manager = uiScene();
});

test('a text rises over the views, its ground as high as it needs, and is gone after 1.4 seconds', () => {
  manager.showTips('背包已满\n请先清理');
  const tip = manager.tipsNode.children[0]!;
  const { label, icon } = tip.getComponent(TipsLabel)!;
  expect(icon.node.height).toBe(label.node.height - 6);
  seconds(0.25);
  expect(tip.y).toBeCloseTo(40);
  manager.showTips('再来');
  expect(manager.tipsNode.children[1]!.y).toBeLessThan(0);
  // At 1.35 seconds the fade, begun at 0.7 and 1.2 long, is 0.65 / 1.2 done, which leaves an
  // opacity of about 117.
  seconds(1.1);
  expect(tip.opacity).toBeLessThan(200);
  expect(tip.opacity).toBeGreaterThan(80);
  seconds(0.1);
  expect([tip.valid, manager.tipsNode.children.length]).toEqual([false, 1]);
  manager.showTips('又来');
  const [still, latest] = manager.tipsNode.children;
  expect(latest!.y).toBeGreaterThan(still!.y - 40);
  seconds(1.5);
  expect(manager.tipsNode.children).toEqual([]);

  // What it is about stays in sight, also after a second tap.
  const about = new Node('button');
  about.setSize(100, 72);
  game.scene.addChild(about);
  for (const text of ['请选择', '请选择']) manager.showTips(text, about);
  const bottoms = manager.tipsNode.children.map(({ worldBox }) => worldBox.y);
  expect(Math.min(...bottoms)).toBeGreaterThanOrEqual(about.worldBox.y + about.worldBox.height);
});

test('the wait shows in the next frame for a view, and after three seconds for a request', () => {
  const { node, node1, node2 } = manager.shortLoadView;
  const shown = () => [node.active, node1.active, node2.active];
  manager.startShortLoad();
  expect(shown()).toEqual([true, false, true]);
  // A step without time is enough, as the swap is scheduled with a delay of 0.
  game.step(0);
  expect(shown()).toEqual([true, true, false]);
  manager.endShortLoad();
  manager.netLoad();
  seconds(2.9);
  expect(shown()).toEqual([true, false, true]);
  manager.endShortLoad();
  manager.endShortLoad();
  // Together with the 2.9 seconds this passes the limit of 3, yet the next request starts its wait
  // unseen.
  seconds(0.2);
  manager.netLoad();
  expect(shown()).toEqual([true, false, true]);
});

const box = () => game.scene.child('sys_tips');
const texts = (node: Node) =>
  node.children.flatMap(child => (child.active ? child.getComponentsInChildren(Label).map(l => l.text) : []));

afterEach(() => {
  box()?.getComponent(SysTips)?.remove();
  vi.restoreAllMocks();
});

test('one box shows at a time, with as many buttons as texts', async () => {
  const first = SysTips.show('网络链接异常', '重连', '退出')!;
  expect([texts(first.node), SysTips.show('活动已结束', '确定'), SysTips.isShow]).toEqual([
    ['重连', '退出'],
    null,
    true,
  ]);
  const again = vi.fn();
  first.cbOk = () => {
    // The box must go first: show returns null while another is up.
    first.remove();
    again(SysTips.show('活动已结束', '确定'));
  };
  first.onclickOk();
  await frames(1);
  expect([first.valid, texts(box()!), SysTips.isShow]).toEqual([false, ['确定'], true]);
  expect(again).toHaveBeenCalledOnce();
});

test('a button without an action ends the game; a new scene may have its own box', () => {
  const exit = vi.spyOn(application, 'exit').mockReturnValue();
  const first = SysTips.show('登陆失败', '退出')!;
  first.onclickOk();
  // No action is set for either button, so both clicks reach application.exit, which is mocked
  // here.
  first.onclickCancel();
  expect(exit).toHaveBeenCalledTimes(2);
  manager = uiScene();
  expect(SysTips.show('登陆失败', '退出')).not.toBe(null);
});

test('an item rises when its picture has come or failed', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  Object.assign(sysData, { sysItem: { getItemCfg: () => ({ name: '功勋', icon: 'none' }) } });
  manager.showItemTweenTips([1, 30]);
  const tip = manager.tipsNode.children[0]!;
  expect([tip.getComponentInChildren(Label)!.text, tip.opacity, tip.y]).toEqual(['功勋+30', 0, -40]);
  await frames(3);
  expect([errors.mock.calls.length, tip.opacity > 200]).toEqual([1, true]);
  // The rise of 40 in 0.2 seconds starts at -40 and so ends at 0.
  seconds(0.3);
  expect(tip.y).toBeCloseTo(0);
  seconds(1);
  expect(tip.valid).toBe(false);
});

test('the fight score counts to its new value; the next change takes its place', async () => {
  manager = await builtScene();
  manager.showTips1(100_000, 200_000, '+10.00万', true, [{ attrId: 1, oldVal: 1, newVal: 2 }]);
  manager.showTips1(200_000, 150_000, '-5.00万', false, []);
  await frames(6);
  // Longer than the 0.5 seconds of counting, so the score has reached 150,000.
  seconds(0.6);
  const [tip, ...others] = manager.tipsNode.children.flatMap(node => node.getComponent(ZdlTips) ?? []);
  expect([tip!.score.text, tip!.change.text, tip!.attrs.node.active, others]).toEqual([
    '15.00万',
    '-5.00万',
    false,
    [],
  ]);
  seconds(2);
  expect(manager.tipsNode.children).toEqual([]);
});
