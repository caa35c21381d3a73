/*
 * Plays the first steps of the game as a new player would, and checks what the guide and the
 * dialogue show on the way. Each test begins with `arrive`, which ends with the dialogue open.
 * From there `readDialogue` reads it to its end and `goOn` makes one step at a time, led by the
 * guide mask if it points at something.
 */
import { expect, test } from 'vitest';
import { guideMask } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { expectAgreement } from './agreement';
import { openPage, type Play } from './bench';

/** Somebody who has never seen the game opens it and starts. */
async function arrive(): Promise<Play> {
  const play = await openPage();
  await play.until(() => play.find('进入游戏') !== undefined, 'the start screen shows');
  await play.tap('我已阅读并同意');
  await play.tap('进入游戏');
  await play.until(() => play.find('new_player_dialog/继续') !== undefined, 'the fox speaks');
  return play;
}

async function readDialogue(play: Play): Promise<Set<string>> {
  const lines = new Set<string>();
  // The button is missing at times while the dialogue is still there, so time runs on and it is
  // looked for again. A line met twice counts once in the set.
  while (play.find('new_player_dialog')) {
    if (play.find('new_player_dialog/继续')) {
      lines.add(play.text('txtDesc'));
      await play.tap('new_player_dialog/继续');
    }
    await play.run(0.5);
  }
  return lines;
}

/** One tap: on what the guide points at or, where there is no guide, on what a player would take for the next thing. */
async function goOn(play: Play): Promise<void> {
  const { isGuide, pTargetNode } = guideMask()!;
  if (isGuide && pTargetNode) {
    // The light falls on it in the next frame.
    await play.run(0.1);
    // What is only explained lies under a plate that takes the tap.
    const plate = play.find('guideMask/node_hit');
    await play.tap(plate?.activeInScene ? plate : pTargetNode, 0.5);
    return;
  }
  // The order matters, as the first path found is tapped. Windows come before the fight: with both
  // `rewardView/确定` and `strikeNode` there, the reward is confirmed first.
  const offered = [
    'confirmwindow/继续',
    'rewardView/确定',
    'equipPop/装备',
    'tittleView/close',
    'level_up_view/close',
    'activitySignin/领取',
    'activitySignin/back',
    'strikeNode',
    '出战',
  ];
  const next = offered.find(path => play.find(path));
  if (next) await play.tap(next);
  // Time passes even if nothing was found to tap, so that the next call may find something.
  await play.run(0.8);
}

test('a new player is led from the first dialogue to his first drop, level and boss', async () => {
  const play = await arrive();
  expect(viewManage.tipsShown, 'nothing that is still closed wants to open').toBe(0);
  expect((await readDialogue(play)).size).toBe(4);
  await play.until(() => guideMask()?.isGuide ?? false, 'the way out is shown');
  await play.run(0.5);
  const { _roleData } = playerData.role;
  const told = new Set<string>();
  // A tap can be what the next guide asks for.
  const listen = () => told.add(sysData.sysGuide.getDesInfo(guideMask()!.desId)?.text ?? '');
  // Goes on while either the stage or the level is still the first. The limit of 300 keeps a
  // player who is stuck from tapping forever; the checks below then judge what was reached.
  for (let taps = 0; taps < 300 && (_roleData.stageId === 10_001 || _roleData.level === 1); taps++) {
    listen();
    await goOn(play);
    listen();
  }
  told.delete('');
  expect([...told].slice(0, 2)).toEqual(['点“出战”，去赶跑怪物！', '点这里出招，打开宝箱！']);
  // Sorted, because these six may come in varying order; one too many or too few still fails.
  expect([...told].slice(2).sort()).toEqual([
    '任务都完成后，点这里突破头衔，提高等级上限！',
    '完成这些任务，就能突破头衔。',
    '每升一级，英雄都会变得更强。',
    '点这里升级。',
    '经验够了，去升级吧！',
    '首领来了！不停出招打倒它！',
  ]);
  expect(playerData.equip.getEquipSlot1().length).toBeGreaterThan(0);
  await play.run(1);
  expectAgreement(play);
});

test('who leaves in the middle of the first steps is led on from there', async () => {
  const play = await arrive();
  // The dialogue is left unread here, and after the reload it must not come back.
  await play.reload();
  await play.until(() => guideMask()?.isGuide ?? false, 'the way out is shown', 15);
  expect(guideMask()?.pTargetNode?.name).toBe('startNode');
  expect(play.find('new_player_dialog')).toBeUndefined();
});

test('the way out waits for the dialogue, however that ends', async () => {
  const play = await arrive();
  // The reason is checked too, so a tap that fails because the button is missing does not pass.
  await expect(play.tap('出战')).rejects.toThrow('covered by');
  viewManage.removeSysNode();
  await play.run(0.5);
  await play.tap('出战');
  expect(play.find('startNode')).toBeUndefined();
});

test('who does not strike in the first fight is shown how, again if need be', async () => {
  const play = await arrive();
  await readDialogue(play);
  await play.run(0.5);
  await play.tap('出战');
  // The number is needed as well, since `isGuide` is also true for other guides.
  const isShown = () => guideMask()!.isGuide && guideMask()!.desId === 140;
  await play.until(isShown, 'the way to strike is shown');
  guideMask()!.close();
  await play.run(2);
  // Once closed, it has to stay away for these two seconds before it may return.
  expect(isShown()).toBe(false);
  await play.until(isShown, 'it is shown again', 10);
});

test('touches hurry the dialogue on for the impatient', async () => {
  const play = await arrive();
  await play.tap('new_player_dialog/继续');
  expect(play.find('new_player_dialog/继续')).toBeUndefined();
  // The button has gone with the tap on it; a touch beside it brings up the whole text of the
  // second line at once.
  await play.tap('new_player_dialog/touchNode');
  expect(play.text('txtDesc')).toBe(sysData.sysGuide.getGuideChatCfg(2)!.text);
  // Only the button goes to the next line.
  await play.tap('new_player_dialog/touchNode');
  expect(play.text('txtDesc')).toBe(sysData.sysGuide.getGuideChatCfg(2)!.text);
});
