/*
 * Runs heads and the name dialog on a fresh UI stage for each test. The head tests read back which
 * picture and frame are drawn and which taps ask for details. The dialog test holds back the
 * replies of the content check, so it can click, close or answer in an order of its own.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { gameApi } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import { DRD } from '#state/drd';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { putTables } from '#state/testing/stage';
import { builtNode, frames } from '#tests/ui-scene';
import { PLAYER, startUiStage, type UiStage } from '#tests/ui-stage';
import type { CommonChangeName } from './common-change-name';
import { CommonHead } from './common-head';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
});

const newHead = async () => (await builtNode('view/home/common/common_head')).getComponent(CommonHead)!;

test('a head shows its picture and frame, the own one always the frame that is worn', async () => {
  Object.assign(stage.role._roleData.equipSkinSet, { [SkinType.broder]: 8002 });
  const head = await newHead();
  const look = async (...given: Parameters<CommonHead['init']>) => {
    head.init(...given);
    await frames(3);
    return [head.icon.frame?.name, head.iconbg.node.active && head.iconbg.frame?.name];
  };
  expect(await look(200, '2')).toEqual(['emoji/fox', false]);
  // The missing head falls back to 1, which is looked up for role type 11.
  expect(await look(200, undefined, 8001, 11)).toEqual(['part/mage', 'kit/head_wood']);
  expect(await look(PLAYER, 3)).toEqual(['emoji/panda', 'kit/head_silver']);
  // Frame 99 has no row, so the frame's node is hidden and the second value is false.
  expect(await look(200, 3, 99)).toEqual(['emoji/panda', false]);
  const row = sysData.sysSet.findByIdSumRef(8001)!;
  // 'fire' is neither '0' nor '1', which sends the frame down the animated path: node active,
  // sprite disabled.
  vi.spyOn(sysData.sysSet, 'findByIdSumRef').mockReturnValue({ ...row, effects: 'fire' });
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  await look(200, 3, 8001);
  expect([head.iconbg.node.active, head.iconbg.enabled]).toEqual([true, false]);
  // Id 0 returns before `uid` is written, so the 200 of the last look remains.
  head.init(0, '1');
  expect([errors.mock.lastCall?.[0], head.uid]).toEqual([expect.stringContaining('头像参数错误-'), 200]);
});

test('a tap leads to other players only', async () => {
  const detail = vi.spyOn(gameApi.setApi, 'getPlayerDetailInfo').mockReturnValue();
  const head = await newHead();
  const tap = (id: number, isClickable = true) => {
    detail.mockClear();
    head.init(id, '1', 0, 1, isClickable, 3);
    head.onclickButton();
    return detail.mock.calls;
  };
  // In turn: the last reserved id, the robot, the player's own id, and a head that is not
  // clickable.
  expect([tap(100), tap(9999), tap(PLAYER), tap(200, false)]).toEqual([[], [], [], []]);
  expect(tap(200)).toEqual([[200, 3, false]]);
  putTables({ sysMonster: { findMonsterById: () => ({ monsterType: 5, icon: 'emoji/fox' }) } });
  detail.mockClear();
  // `uid` is still 200 from the tap before, so only the cleared `clicktype` keeps this tap from
  // asking for details.
  head.initMonster(4);
  head.onclickButton();
  expect(detail).not.toHaveBeenCalled();
});

test('a name is cut to its length, checked, and handed over once', async () => {
  // Collects the pending answers, so that each reply comes only when the test pops and calls it.
  const checks: ((code: number) => void)[] = [];
  const check = vi.spyOn(cvSdk, 'checkContent').mockImplementation((_text, _kind, done) => {
    checks.push(code => done({ code } as never));
  });
  const rename = vi.fn();
  const open = () =>
    stage.open<CommonChangeName>(DRD.viewObject.changeName, view => {
      view.setCallback = rename;
      // Sets only the dialog's own limit, so the eight characters typed below reach the cutting
      // code.
      view.setMaxStringLength(6);
    });
  const view = await open();
  view.onclickButton();
  expect([stage.tips.splice(0), check.mock.calls.length]).toEqual([['请先输入文本'], 0]);
  view.edit_box.typed('一二三四五六七八');
  expect(view.edit_box.text).toBe('一二三四五六');
  // The emoji takes two 16-bit units, 7 in all; a cut at 6 would leave half of it, so that half
  // goes too and 5 remain.
  view.edit_box.typed('12345😀');
  expect(view.edit_box.text).toBe('12345');

  view.onclickButton();
  // The second click falls into the running check and must not start another.
  view.onclickButton();
  expect(check.mock.calls.map(([text, kind]) => [text, kind])).toEqual([['12345', 2]]);
  checks.pop()!(HttpCode.Error);
  expect([stage.tips.splice(0), view.edit_box.text]).toEqual([['该内容含有敏感词汇，请重新输入'], '12345']);
  view.onclickButton();
  checks.pop()!(HttpCode.OK);
  expect([rename.mock.calls, view.node.ending]).toEqual([[['12345']], true]);

  // Here the dialog is closed while its check is pending; the late OK must not rename, so the
  // count stays at the 1 from before.
  const regretted = await open();
  regretted.edit_box.typed('新名字');
  regretted.onclickButton();
  regretted.close();
  checks.pop()!(HttpCode.OK);
  expect(rename).toHaveBeenCalledTimes(1);
});
