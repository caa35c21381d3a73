/*
 * Opens the confirm, message and help windows on a UI stage and works them through the methods
 * behind their buttons, or by raw touches. Confirm windows write 'confirmed' and 'closed' into a
 * shared log, so one comparison proves both what ran and in which order. The log and the silenced
 * state of the sample row are reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { touches } from '#engine/touch';
import { DRD } from '#state/drd';
import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { NOON, putTables } from '#state/testing/stage';
import { openHelpWindow, setServerOpenTime } from '#state/utils';
import { frames, seconds } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { confirmByTips } from '../../widgets/confirm';
import type { CommonMessageBox } from './common-message-box';
import type { ConfirmWindow } from './confirm-window';
import type { HelpWindow } from './help-window';
import { getTipsDataById, setTipsDataById } from './reminders';

/**
 * The first place occurs twice, so that a test can tell one replacement from replacing all.
 */
const ROW: WindowTipsRow = {
  refId: 100,
  title: '出售',
  text: '#{1}和#{2}，#{1}',
  btnTxt1: '不了',
  btnTxt2: '好',
  closeBtn: 1,
  todayTip: [1],
};
const DAY = 86_400;
let stage: UiStage;
let log: string[] = [];

beforeEach(async () => {
  stage = await startUiStage();
  setServerOpenTime(NOON);
  setTipsDataById(ROW.refId, false);
  log = [];
});

const openConfirm = (fill: (view: ConfirmWindow) => void) =>
  stage.open<ConfirmWindow>(DRD.window.confirmwindow, view => {
    // Set before `fill`, so it is in place whatever `init` or `initWindows` does.
    view.cancelCallback = () => log.push('closed');
    fill(view);
  });

const ask = (row: Partial<WindowTipsRow> = {}, ...values: (string | number)[]) =>
  openConfirm(view => view.initWindows({ ...ROW, ...row }, () => log.push('confirmed'), ...values));

test('values take the places with their numbers, once each', async () => {
  const textOf = async (row: Partial<WindowTipsRow>, ...values: (string | number)[]) =>
    (await ask(row, ...values)).desc.text;
  expect(await textOf({}, '甲', 2, '丙')).toBe('甲和2，#{1}');
  // As a plain replacement string `$&` would insert the matched place itself; the replacer
  // function keeps it literal. The second place stays because no value came for it.
  expect(await textOf({}, '$&')).toBe('$&和#{2}，#{1}');
  // Only the first value gets the picture; a resource without one, as 99 below, leaves the bare
  // number.
  expect(await textOf({ showRes: 1006 }, 60, '乙')).toBe("<img src='emoji/gem-stone'/> 60和乙，#{1}");
  expect(await textOf({ showRes: 99 }, 60, '乙')).toBe('60和乙，#{1}');
  expect(await textOf({ showRes: 1006 })).toBe(ROW.text);
});

test('a ticked reminder stays away for the day, and the action runs at once', async () => {
  const view = await ask();
  view.onclickToggle();
  view.onclickOk();
  // `splice(0)` returns the entries and empties the log for the next step.
  expect([log.splice(0), getTipsDataById(ROW.refId), view.node.ending]).toEqual([
    ['confirmed', 'closed'],
    true,
    true,
  ]);
  await frames(1);
  await ask();
  await frames(2);
  // A silenced row ends in `close`, not `onclose`, so 'closed' is missing here; asking through
  // `confirmByTips` does report it.
  expect([log.splice(0), stage.manager.getTopView()]).toEqual([['confirmed'], null]);
  putTables({ sysWindowTips: { getWindTipsCfg: () => ROW } });
  confirmByTips(ROW.refId, () => log.push('confirmed'), { closed: () => log.push('closed') });
  expect(log.splice(0)).toEqual(['confirmed', 'closed']);
  // The list is kept with its server day, and a day later it counts as empty.
  stage.wait(DAY);
  const again = await ask();
  expect([log.splice(0), again.node.ending]).toEqual([[], false]);
  // Two clicks lead from 2 over 1 back to 2, so confirming stores no silence.
  again.onclickToggle();
  again.onclickToggle();
  again.onclickOk();
  expect(getTipsDataById(ROW.refId)).toBe(false);
});

test('leaving a window confirms nothing and keeps nothing', async () => {
  const view = await ask({ closeBtn: 0 });
  view.onclickToggle();
  expect([view.nodeCancel.active, view.toggle.active]).toEqual([false, true]);
  view.onclose();
  expect([log.splice(0), getTipsDataById(ROW.refId)]).toEqual([['closed'], false]);
  // The empty title leaves the label as it was, here '提示'.
  const plain = await openConfirm(view => view.init('可以吗？', () => log.push('yes'), '', '当然'));
  expect([plain.title.text, plain.btnTxt2.text, plain.toggle.active]).toEqual(['提示', '当然', false]);
  // Without an action OK returns before `onclose`, hence no 'closed' either.
  plain.calaback = null;
  plain.onclickOk();
  expect([log, plain.node.ending]).toEqual([[], false]);
});

test('a message box runs its action once', async () => {
  const confirm = vi.fn();
  const view = await stage.open<CommonMessageBox>(DRD.viewObject.commonMessageBox, view =>
    view.init('删除？', confirm),
  );
  view.onclickOk();
  expect([confirm.mock.calls.length, view.node.ending]).toEqual([1, true]);
});

test('help opens in the words of its row, and says when there are none', async () => {
  const helpOf = async (id: number) => {
    openHelpWindow(id);
    await frames(5);
    const view = stage.manager.getTopView() as HelpWindow;
    // Only the first line is compared, so the closing tag shows up just for the one-line fallback.
    return [view.node.name, view.title.text, view.rich_desc.text.split('\n')[0]];
  };
  expect(await helpOf(21)).toEqual([
    'help_window',
    '排行榜',
    '<b>本服榜只比较同一区服的冒险者，跨服榜比较所有区服。',
  ]);
  expect(await helpOf(4)).toEqual(['big_help_window', '职业', '<b>角色等级达到要求后可以进阶职业。']);
  expect(await helpOf(999_999)).toEqual(['big_help_window', '暂未配置', '<b>helpTips表配置</b>']);
});

test('a tap beside a window closes it, but not the second of two that have opened it', async () => {
  openHelpWindow(21);
  await frames(5);
  const view = stage.manager.getTopView()!;
  const { x, y } = view.node.worldBox;
  const tapBeside = () => {
    touches.start(1, x + 20, y + 20);
    touches.end(1, x + 20, y + 20);
    return view.node.ending;
  };
  // The first tap comes too soon after opening; half a second later the same tap closes.
  expect(tapBeside()).toBe(false);
  seconds(0.5);
  expect(tapBeside()).toBe(true);
});
