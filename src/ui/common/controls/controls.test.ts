/*
 * Runs the shared controls on a stage that is set up anew for each test, some built from their
 * view paths and others put together from bare nodes. Much of what is checked happens later than
 * the call that causes it, so the tests move time on with frames and seconds before they look.
 * Small closures such as look, chosen and hold turn the state into short values. Where several of
 * them stand in one array they run from left to right, and each starts from what the one before
 * has left.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Component } from '#engine/component';
import { registerComponents } from '#engine/registry';
import { touches } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { putTables } from '#state/testing/stage';
import { builtNode, frames, nodeIn, seconds } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { ListViewItem } from '../../lists/list-view-item';
import { StatsItemCore } from '../../widgets/stats-item';
import type { AttributeRow, CommonAttrView } from './common-attr-view';
import type { CommonCountDown } from './common-count-down';
import { CommonFloor, type FloorButton } from './common-floor';
import { CommonListView } from './common-list-view';
import { CommonLongClick } from './common-long-click';
import { CommonStateSwitch, StateNode } from './common-state-switch';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
});

test('a strip of tabs has one chosen, and leaves out what is closed', async () => {
  const floor = (await builtNode('view/home/common/common_floor')).getComponent(CommonFloor)!;
  const clicked = vi.fn();
  const button = (actId: number, more: Partial<FloorButton> = {}): FloorButton => ({
    actId,
    icon: 'emoji/fox',
    name: `页${actId}`,
    ...more,
  });
  // Ids and indices differ on purpose: id 7 is index 0, the closed 8 is 1, the plain button 9 is 2
  // and 10 is 3.
  const init = (selected?: number) =>
    floor.init(
      [button(7), button(8, { check: () => false }), button(9, { isBtn: true }), button(10)],
      clicked,
      selected,
    );
  const chosen = () =>
    floor.parentNode.children.flatMap(tab => (tab.child('select')!.active ? [tab.name] : []));
  // The argument is an index, not an id. With four tabs there is no index 9, so nothing is chosen
  // or told.
  init(9);
  await frames(2);
  expect([chosen(), clicked.mock.calls]).toEqual([[], []]);
  init();
  // Still silent right after init, because the first choice waits for the scheduler.
  expect(clicked).not.toHaveBeenCalled();
  await frames(2);
  expect(chosen()).toEqual(['0']);
  // The closed tab does nothing at all; the plain button tells the owner but leaves the mark on
  // tab 0.
  for (const id of [8, 9]) floor.onHandleBtnCB(floor.btnMap.get(id)!);
  expect(chosen()).toEqual(['0']);
  floor.onHandleBtnCB(floor.btnMap.get(10)!);
  // The owner gets indices: 0 from the first choice, 2 from the plain button and 3 from id 10.
  // Nothing came from index 1.
  expect([chosen(), clicked.mock.calls]).toEqual([['3'], [[0], [2], [3]]]);
  // A closed tab can still carry a red point, and its row in the table remembers it.
  floor.refreshBtnRedPoint(8, true);
  await frames(2);
  expect([floor.btnMap.get(8)!.child('red_point')?.active, floor.btnInfo[1]!.redPoint]).toEqual([true, true]);
});

test('a tab that code chooses comes into sight, also before the first one would have been chosen', async () => {
  const floor = (await builtNode('view/home/common/common_floor')).getComponent(CommonFloor)!;
  const clicked = vi.fn();
  const buttons = Array.from({ length: 12 }, (_, i) => ({ actId: i, icon: 'emoji/fox', name: `页${i}` }));
  floor.init(buttons, clicked);
  // Both edges of the tab must lie within the strip, so a tab that is cut off does not count.
  const isInSight = (id: number) => {
    const [tab, strip] = [floor.btnMap.get(id)!.worldBox, floor.node.worldBox];
    return tab.x >= strip.x && tab.x + tab.width <= strip.x + strip.width;
  };
  // No frame has passed since init, so the delayed first choice finds a chosen tab and holds back.
  // The only call is therefore 10, with none for 0.
  floor.onHandleBtnCB(floor.btnMap.get(10)!);
  await seconds(1);
  expect([clicked.mock.calls, isInSight(10), isInSight(0)]).toEqual([[[10]], true, false]);
  floor.onHandleBtnCB(floor.btnMap.get(0)!);
  await seconds(1);
  expect(isInSight(0)).toBe(true);
});

test('a drop-down list unfolds, and folds with the choice', async () => {
  const list = (await builtNode('view/home/common/common_list_view')).getComponent(CommonListView)!;
  const look = () => [list.txtName.text, list.arrow.angle, list.scrView.active];
  list.clickCallback = vi.fn();
  list.setData(['甲', '乙']);
  expect(look()).toEqual(['<b>甲</b>', -90, false]);
  // Closing in between resets the fold state, so the second click unfolds the list; without that
  // reset it would fold it.
  list.onClick();
  list.closeView();
  list.onClick();
  expect(look()).toEqual(['<b>甲</b>', 90, true]);
  vi.spyOn(console, 'info').mockReturnValue();
  list.content.content.children[1]!.getComponent(ListViewItem)!.onclickButton();
  expect([look(), list.curIdx]).toEqual([['<b>乙</b>', -90, false], 1]);
  // The callback gets the caption with its tags, not the plain text passed to setData.
  expect(list.clickCallback).toHaveBeenCalledWith(1, '<b>乙</b>');

  const place = nodeIn(stage.manager.node, 'place');
  place.addChild(list.node);
  // Added after the list, the neighbour would be drawn over it at equal priority; the list comes
  // last in the draw order only because unfolding raises it.
  nodeIn(place, 'neighbour');
  // Folding first matters, since the room is looked for only when the list goes from folded to
  // unfolded.
  const unfolded = (y: number) => {
    list.closeView();
    list.node.setPosition(375, y);
    list.onClick();
    return [list.scrView.worldBox.y > list.node.worldBox.y, place.drawOrder.at(-1)?.name];
  };
  // At 600 there is room below the caption; at 60 the screen would cut the list off, so it opens
  // above.
  expect([unfolded(600), unfolded(60)]).toEqual([
    [false, list.node.name],
    [true, list.node.name],
  ]);
  // Without texts the caption falls back to an empty one, and no row from the earlier list may
  // stay active.
  list.setData([]);
  expect([list.txtName.text, list.content.content.children.some(({ active }) => active)]).toEqual([
    ...['<b></b>', false],
  ]);
});

test('a long press is told once, and every end of a touch', () => {
  const log: string[] = [];
  class Heard extends Component {
    long = () => void log.push('long');
    end = () => void log.push('end');
  }
  registerComponents({ Heard });
  const node = nodeIn(stage.manager.node, 'pressed');
  node.setSize(100, 100);
  node.addComponent(Heard);
  const press = node.addComponent(CommonLongClick);
  press.addLongClick(node, 'Heard', 'long');
  // Inherits target and component from the first binding and overrides just the method, so both
  // report to the same log.
  press.releaseHandler = [Object.assign(Object.create(press.longClickHandler[0]!), { method: 'end' })];
  const { x, y } = node.worldPosition;
  const hold = (time: number) => {
    touches.start(0, x, y);
    seconds(time);
    touches.end(0, x, y);
    // Waits on after the release, so that a timer left running would add a late "long" to the log.
    seconds(2);
    return log.splice(0).join(' ');
  };
  // Against the default of one second, 0.5 is short and tells only the end, while 2.5 tells "long"
  // once and not again for each further second.
  expect([hold(0.5), hold(2.5)]).toEqual(['end', 'long end']);
  press.setResponse(0.3);
  // The same 0.5 seconds now count as long, as the limit is down to 0.3.
  expect(hold(0.5)).toBe('long end');
});

test('a switch shows the nodes of its state', () => {
  const root = nodeIn(stage.manager.node, 'switch');
  const nodes = ['0', '1', '1 2', '2'].map(states => {
    const node = nodeIn(root, states).addComponent(StateNode);
    node.states = states;
    return node;
  });
  const switched = root.addComponent(CommonStateSwitch, { nodes });
  const shown = (state: number) => {
    switched.state = state;
    return nodes.flatMap(({ node }) => (node.active ? [node.name] : [])).join(', ');
  };
  // State 7 is beyond the last and shows what 2 shows. State -1 changes no node, so the nodes of
  // the call before stay.
  expect([shown(0), shown(1), shown(7), shown(-1)]).toEqual(['0', '1, 1 2', '1 2, 2', '1 2, 2']);
});

test('a countdown ends in its start', async () => {
  const started = vi.fn();
  const view = await stage.open<CommonCountDown>('view/home/common/common_count_down', view =>
    view.init(3, started),
  );
  const look = () => `${view.countDown.text} ${view.startTips.active}`;
  const looks = [look()];
  for (let i = 0; i < 3; i++) {
    // A little over a second, so that each tick has surely happened when the text is read.
    seconds(1.01);
    looks.push(look());
  }
  // The last tick brings the 0 and the start together, and the callback has run once.
  expect([looks, started.mock.calls.length]).toEqual([['3 false', '2 false', '1 false', '0 true'], 1]);
  // About 4.03 seconds in all, just past the closing, which comes one second after the start.
  seconds(1);
  expect(view.valid).toBe(false);
});

test('a summary of attributes groups what is worth showing, a row each frame', async () => {
  const row = (id: number, type: number, Order: number, more: Partial<AttributeRow> = {}) => ({
    id,
    type,
    Order,
    name: `属性${id}`,
    icon: 'emoji/fox',
    ...more,
  });
  // The rows are out of order on purpose. Row 3 is left out by its show flag, row 30 by its type
  // and row 27 because its value is 0 and it is not a basic attribute.
  putTables({
    sysEquip: {
      foreverAttr: [],
      attr: [
        row(27, 2, 9),
        row(2, 1, 2),
        row(1, 1, 1),
        row(3, 1, 3, { show: 1 }),
        row(29, 2, 8),
        row(39, 4, 10, { EntryText: '吸血' }),
        row(30, 5, 11),
      ],
    },
  });
  const view = await stage.open<CommonAttrView>(DRD.viewObject.commonAttrView, view =>
    view.init({ atk: 50, cri: 0, crd: 150_000, swing: 5000, skill_crd: 9 }),
  );
  const rows = () =>
    view.statsNode.map(group =>
      group.getComponentsInChildren(StatsItemCore).map(({ id, num }) => `${id.text} ${num.text}`),
    );
  await frames(1);
  // Four rows are due, so fewer after one frame proves that they are not all built at once.
  expect(rows().flat().length).toBeLessThan(4);
  await frames(5);
  // Row 2 shows at 0 because it is basic, and 29 stands under type 2 with 150000 written as 150%.
  // Type 3 has no rows, so its group stays hidden.
  expect(rows()).toEqual([['属性1 50', '属性2 0'], ['属性29 150%'], [], ['属性39 5%']]);
  expect(view.statsNode.map(({ parent }) => parent!.active)).toEqual([true, true, false, true]);
  expect(view.statsNode[0]!.parent!.getComponentInChildren(Label)!.text).toBe('基础属性');
  // A condition set from outside replaces the usual one entirely, so row 27 now shows at 0; the
  // second init also clears the rows of the first.
  view.checkCondition = ({ id }) => id === 27;
  view.init({});
  await frames(3);
  expect(rows().flat()).toEqual(['属性27 0%']);
});
