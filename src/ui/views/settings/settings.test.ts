/*
 * Opens the settings windows and their relatives by path in a built scene, calls their handlers
 * directly and reads the outcome from nodes, storage, events and spies. The game's state is made
 * of small objects assigned into the shared sysData, playerData and gameApi before each test.
 * Tests steer it by changing those objects, such as the set of closed functions or the level of
 * the role. Windows that would ask the player something are replaced by an object that answers at
 * once.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { storage } from '#engine/storage';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import type { FunctionOpenRow } from '#state/tables/sys-func-open';
import { SysSubscribe } from '#state/tables/sys-subscribe';
import { SysWorldLevel } from '#state/tables/sys-world-level';
import { arrived, builtNode, builtScene, frames } from '#tests/ui-scene';
import { OtherFunctionOpenItem } from '../../widgets/other-function-open-item';
import { WorldLevelView } from '../../widgets/world-level-view';
import { NoticeItem, type SystemNoticeView } from '../system-notice-view';
import type { ViewManage } from '../view-manage';
import type { ViewObject } from '../view-object';
import type { SetMainView } from './set-main-view';
import type { SubscribeGuideView } from './subscribe-guide-view';
import { SetSubscribeItem, type SubscribeView } from './subscribe-view';
import { SysSetItem } from './sys-set-item';
import { SysSettingView } from './sys-setting-view';

/**
 * Joins what both tables take, so that one object can serve the two constructors.
 */
type Configuration = ConstructorParameters<typeof SysSubscribe>[0] &
  ConstructorParameters<typeof SysWorldLevel>[0];
/**
 * Each row gives group, refId, name and text. The refIds 1, 3 and 6 return in the subscribe states
 * further down.
 */
const subscribeRef = [
  [1, 1, '首领', '世界首领'],
  [1, 3, '', '公会活动'],
  [2, 6, '家园', '矿场已满'],
].map(([group, refId, name, text]) => ({ group, refId, name, text, wxKey: '' }));
/**
 * The ranges hold the player's level minus the world level of 50, and addition has one entry for
 * each range. Level 30 gives -20, the first range and 12; level 50 gives 0, the second and 0;
 * level 70 gives 20, the third and -5.
 */
const wordLevelRef = [
  {
    day: 0,
    level: 50,
    difference: [
      [-50, -10],
      [-10, 10],
      [10, 90],
    ],
    addition: [12, 0, -5],
    addition2: [0, 0, 0],
  },
];

const role = {
  _roleData: { serverId: 3, level: 30 },
  gameNoticeList: [] as unknown[],
  detailExtend: undefined as object | undefined,
  getfadSkinRed: () => false,
  getProfileRed: () => false,
  getEamilRed: () => true,
};
const friendData = { isRedTille: vi.fn(() => true) };
const bag = { redHasNewBagItem: vi.fn(() => true), curSelectUseId: 9 };
/**
 * Answers within the call, so a switch that waits for the server has its result by the next line.
 */
const playerSetOutOption = vi.fn((_type, _value, answer) => answer({ code: MsgCode.OK }));
/**
 * Functions that count as not yet open. It is looked up at each question, so a test can open or
 * close one while a view is showing.
 */
const closed = new Set<number>();
let manager: ViewManage;

beforeEach(async () => {
  const configuration = { subscribeRef, wordLevelRef } as unknown as Configuration;
  closed.clear();
  Object.assign(sysData, {
    sysFuncOpen: {
      IsOpenFunction: (id: number) => !closed.has(id),
      getFuncOpenCfg: () => ({ openTips: '30级开启' }),
      goHome: vi.fn(),
    },
    sysSubscribe: new SysSubscribe(configuration),
    sysWorldLevel: new SysWorldLevel(configuration),
    sysWindowTips: { getWindTipsCfg: (refId: number) => ({ refId }) },
  });
  // One test fills this and the views write into it, so it must not carry over.
  role.detailExtend = undefined;
  Object.assign(playerData, { role, bag, friendData });
  Object.assign(gameApi, { setApi: { playerSetOutOption } });
  // Storage outlasts a test. Without the stored switches each test begins like a fresh device.
  for (const row of ['music', 'sound', 'perform', 'effect', 'shake_screen', 'shield_friend'])
    storage.remove(`set_${row}`);
  // Forgets the calls but keeps the implementations, so playerSetOutOption goes on answering OK.
  vi.clearAllMocks();
  manager = await builtScene();
});

/**
 * prepare runs before show, in time for values that start reads. Some views return nothing from
 * show and others a promise; Promise.resolve lets both be awaited alike.
 */
const open = <View extends ViewObject>(path: string, prepare: (view: View) => void = () => {}) =>
  arrived(
    new Promise<View>(resolve => {
      manager.shortLoad(path, (view: View) => {
        prepare(view);
        void Promise.resolve(view.show()).then(() => resolve(view));
      });
    }),
  );

/** Without the pages that features fill. */
const openSettings = (index = 0) =>
  open<SetMainView>('view/set/set_main_view', view => {
    // Pages count as filled when they have children, so emptying the first two leaves only the
    // system page. The list is copied because removing a child changes it during the loop.
    for (const page of view.viewNode.slice(0, 2))
      for (const child of [...page.children]) child.removeFromParent();
    view.initOpenInd(index);
  });

/** The confirm window, without being one. */
function answerWindow(confirms: boolean) {
  // Replaces the loader of the whole manager, so the view under test must be open before this is
  // called.
  return vi.spyOn(manager, 'shortLoad').mockImplementation(async (_path, ready) => {
    const view = {
      cancelCallback: null as (() => void) | null,
      initWindows: (_row: unknown, confirm: () => void) => confirms && confirm(),
      // Runs cancelCallback even after a confirmation, provided the caller has set one.
      show: () => view.cancelCallback?.(),
    };
    ready(view as never);
    return view as never;
  });
}

test('a fresh device has all but the simplified mode on, and switches act at once', async () => {
  const view = await openSettings();
  const page = view.node.getComponentInChildren(SysSettingView)!;
  const rows = page.node.getComponentsInChildren(SysSetItem);
  // Three digits for each row: its value, the picture for on, and the knob on the right. 111 and
  // 000 mean that all three agree; a mixture would betray a look that lags behind the value.
  const states = () =>
    rows.map(({ isOpen, img_kai, btn_swap }) =>
      [isOpen, img_kai.active, btn_swap.x > 0].map(Number).join(''),
    );
  // The fourth and the sixth row start off, the others on. Flipping each once must turn this
  // pattern around exactly.
  expect(states()).toEqual(['111', '111', '111', '000', '111', '000']);
  expect([page.txt_version.text, page.model_level_tgl.checked]).toEqual([cvSdk.gameVersion, true]);
  // Catches what is assigned to the property, so the test sees the one write of false and the
  // audio itself stays untouched.
  const music = vi.spyOn(audioManage, 'isBackground', 'set').mockReturnValue();
  const simplified = vi.fn();
  overallEventTarget.on('Check_JinJian_Moshi', simplified);
  for (const row of rows) row.onSwapSet();
  overallEventTarget.off('Check_JinJian_Moshi', simplified);
  expect(states()).toEqual(['000', '000', '000', '111', '000', '111']);
  expect([storage.get('set_music'), music.mock.calls, simplified.mock.calls.length]).toEqual([
    '0',
    [[false]],
    1,
  ]);
  expect([playerData.isCloseEffect, playerData.isShake]).toEqual([true, false]);
  // A stored 2 must not be taken for on.
  storage.set('set_shake_screen', '2');
  page.initView();
  expect(states()[4]).toBe('000');
});

test('the server keeps whether friends may invite the player', async () => {
  // With an empty record the last row starts on; in the test before, without any record, it
  // started off.
  role.detailExtend = {};
  // Closing the function hides the row, yet its handler still works when called directly.
  closed.add(Functions.PRIVATE_CHAT);
  const view = await openSettings();
  const row = view.node.getComponentsInChildren(SysSetItem).at(-1)!;
  expect([row.node.active, row.isOpen]).toEqual([false, true]);
  // Calls made while opening do not count, only those of the switch.
  playerSetOutOption.mockClear();
  row.onSwapSet();
  // The kept value is the reverse of the switch: off is stored as 1 under key 2, and on is sent as
  // 0.
  expect([row.isOpen, role.detailExtend]).toEqual([false, { 2: 1 }]);
  row.onSwapSet();
  expect(playerSetOutOption.mock.calls.map(([type, value]) => [type, value])).toEqual([
    [2, 1],
    [2, 0],
  ]);
});

test('a quality level holds from the next start, which comes at once for who confirms', async () => {
  const view = await openSettings();
  const page = view.node.getComponentInChildren(SysSettingView)!;
  // The restart is only counted, not carried out.
  const restart = vi.spyOn(playerData, 'restart').mockResolvedValue(undefined as never);
  vi.spyOn(cvSdk, 'upploadRoleData').mockReturnValue();
  const asked = answerWindow(false);
  // The handler is called without a tap, so the toggle has to be set by hand.
  page.model_level_jj_tgl.checked = true;
  page.onModelLevelToggleHandler(null, '_MN');
  // Declining keeps the new level in storage for the next start but restarts nothing, and
  // model_level_tgl reads as checked.
  expect([storage.get('modelLevel'), page.model_level_tgl.checked, restart.mock.calls.length]).toEqual([
    '_MN',
    true,
    0,
  ]);
  // Gives back the real loader before it is replaced by one that confirms.
  asked.mockRestore();
  answerWindow(true);
  page.onModelLevelToggleHandler(null, '');
  expect([storage.get('modelLevel'), restart.mock.calls.length]).toEqual(['_JZ', 1]);
});

test('the settings open at a page that has something; a closed one says when it opens', async () => {
  closed.add(Functions.LOOKS);
  const tips = vi.spyOn(manager, 'showTips');
  const view = await openSettings(1);
  const shown = () => view.viewNode.findIndex(({ active }) => active);
  // Page 1 was asked for but its function is closed, so the view stays at the first filled page,
  // 2. Being the only one, it needs no tabs.
  expect([shown(), view.title.text, view.tabs.active]).toEqual([2, '系统设置', false]);
  expect(tips.mock.calls).toEqual([['30级开启']]);
  closed.clear();
  // Now that the function is open, the same request goes through; the index arrives as text, as
  // from a button.
  view.onclickButton(null, '1');
  expect([shown(), view.title.text]).toEqual([1, '时装设置']);
  const ended = vi.fn();
  overallEventTarget.once('SetMainViewCloseEvent', ended);
  view.close();
  // Closing goes through hide, which sends the event once and clears the selected 9 in the bag.
  expect([ended.mock.calls.length, bag.curSelectUseId]).toEqual([1, 0]);
});

test('a reminder is asked for where the host still asks; else the player is led to its settings', async () => {
  const { sysSubscribe } = sysData;
  vi.spyOn(sysSubscribe, 'requestSetting').mockResolvedValue(true);
  Object.assign(sysSubscribe, { mainSwitch: true, keepSubscribe: true });
  // Of the states 1, 2 and 3 only the first makes its row start open.
  Object.assign(sysSubscribe.subscribeStateKeep, { subscribe_1: 1, subscribe_3: 2, subscribe_6: 3 });
  const view = await open<SubscribeView>('view/setSubscribeView');
  await frames(2);
  const rows = view.node.getComponentsInChildren(SetSubscribeItem);
  expect(rows.map(({ txt_name, _isOpen }) => [txt_name.text, _isOpen])).toEqual([
    ['世界首领', true],
    ['公会活动', false],
    ['矿场已满', false],
  ]);
  const ask = vi.spyOn(cvSdk, 'subscribeSystemMessage').mockReturnValue();
  const led = answerWindow(false);
  for (const row of rows) row.onSwapSet();
  // Only row 6, in state 3, is put to the host. Rows 1 and 3 each load a window instead, hence two
  // calls.
  expect([ask.mock.calls, led.mock.calls.length]).toEqual([[[sysSubscribe.getWxKey(6), 6]], 2]);
  // The spy gives no answer, so the row shows itself open as soon as the question is put.
  expect(rows[2]!.spr_open.active).toBe(true);
});

test('the guide goes around its steps', async () => {
  const guide = await open<SubscribeGuideView>('view/setSubscribeGuideView');
  await frames(1);
  const step = () => guide.sprs.findIndex(({ active }) => active);
  const steps = [step()];
  for (const direction of ['0', '1', '1']) {
    guide.onChangeSpr(null, direction);
    steps.push(step());
  }
  guide.onClick(null, '2');
  // With four pictures, back from 0 is (0 + 3) % 4 = 3, on from 3 is (3 + 1) % 4 = 0, then 1.
  // onClick jumps straight to 2.
  expect([steps, step(), guide.label_des.text]).toEqual([[0, 3, 0, 1], 2, '3、点击“通知管理”']);
});

test('notices show the newest first, or a welcome; closing notes how many were seen', async () => {
  const notice = (title: string) => ({ title, content: '', notice_id: 1 });
  const answer = vi.spyOn(cvSdk, 'getGameNoticeList');
  for (const [data, titles] of [
    [
      [notice('A'), notice('B'), notice('C')],
      ['C', 'B', 'A'],
    ],
    [undefined, ['系统公告']],
  ] as const) {
    // Answers within the call, so the rows can be read right after initView.
    answer.mockImplementation((_server, callback) => callback({ code: 200, msg: '', data }));
    const view = await open<SystemNoticeView>('view/systemNoticeView');
    view.initView();
    // Inactive rows are left out, as the player does not see them.
    const rows = view.node.getComponentsInChildren(NoticeItem).filter(({ node }) => node.active);
    expect(rows.map(({ title }) => title.text)).toEqual(titles);
    view.close();
    // Counts the notices received, not the rows shown: 3 for the first round, and 0 for the
    // welcome although it fills a row.
    expect(storage.get('GameNotice')).toBe(String(data?.length ?? 0));
  }
});

test('the world level tells whether it helps the player', async () => {
  const panel = (await builtNode('view/home/common/world_level')).getComponent(WorldLevelView)!;
  const effects = [30, 50, 70].map(level => {
    // init reads the level afresh, so one panel can serve all three cases.
    role._roleData.level = level;
    panel.init();
    return panel.worldEffect.text;
  });
  expect([panel.worldLevel.text, effects]).toEqual([
    '当前世界等级：50',
    ['当前效果：加成', '当前效果：无', '当前效果：平衡'],
  ]);
});

test('a further function checks its dot only on its own news', async () => {
  Object.assign(playerData, { pavilionData: { getRed: () => true } });
  const cell = (await builtNode('view/home/common/other_function_item')).getComponent(OtherFunctionOpenItem)!;
  const row = (refId: number) => ({ refId, name: '功能' }) as FunctionOpenRow;
  // The order here is the order of the digits in the lists expected below.
  const news: (() => void)[] = [
    () => overallEventTarget.emit('BagItemChange', { id: 1, num: 1 }),
    () => overallEventTarget.emit('UpdateRedPoint', { type: 6 }),
    () => overallEventTarget.emit('UpdateRedPoint', { type: 1 }),
    () => overallEventTarget.emit('updateDayAlarmClock'),
    () => overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: 600001, red: false }),
  ];
  const heard = (refId: number) => {
    // The same cell is given one function after another. A listener left from the last one would
    // show up as an extra 1.
    cell.setData(row(refId), false);
    return news.map(tell => {
      // Switched off before each piece of news, so that a 1 can come only from that piece.
      cell.red.active = false;
      tell();
      return Number(cell.red.active);
    });
  };
  // Each function answers to one piece of news and refId 1 to none. The last piece carries red
  // false and still lights the dot of 600001, so it prompts a check and does not bring the result.
  expect([heard(230001), heard(60001), heard(240001), heard(600001), heard(1)]).toEqual([
    [1, 0, 0, 0, 0],
    [0, 1, 0, 0, 0],
    [0, 0, 0, 1, 0],
    [0, 0, 0, 0, 1],
    [0, 0, 0, 0, 0],
  ]);
  // A cell without a row looks locked, has no icon, and a tap on it leads nowhere.
  cell.setData(null, false);
  cell.onClickBtn();
  expect([
    cell.lock.active,
    cell.icon.node.active,
    vi.mocked(sysData.sysFuncOpen.goHome).mock.calls.length,
  ]).toEqual([true, false, 0]);
  cell.node.destroy();
  await frames(1);
  // The event target outlives the cell, so a listener left there would go on calling a destroyed
  // one.
  expect(overallEventTarget.has('updateDayAlarmClock')).toBe(false);
});
