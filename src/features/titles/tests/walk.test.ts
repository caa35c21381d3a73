/*
 * Plays the titles page on the bench: its two-step guide, the row for the next career, and a
 * promotion whose answer gets lost. Levels and tasks are written to the server's player and reach
 * the client by a reload, while the guide test sets its starting point on the client. openTitles
 * waits for the page and returns its component; it is called again after each reload.
 */
import { expect, test } from 'vitest';
import { guideMask } from '#features/guide/guide-mask';
import { ActivityTitlesView } from '#features/titles/activity-titles-view';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

async function openTitles(play: Play): Promise<ActivityTitlesView> {
  sysData.sysFuncOpen.goHome(Functions.TITLES);
  await play.until(() => play.views().includes('tittleView'), 'the titles open');
  await play.run(0.5);
  return play.find('tittleView')!.getComponent(ActivityTitlesView)!;
}

test('the titles are explained once, in two steps', async () => {
  const play = await startPlay();
  await play.run(2);
  // Without this flag the way to the titles begins on the home screen instead of opening the page
  // at once.
  play.memory.delete('skip_new_player_guide');
  playerData.guideData[GuideType.First] = 4;
  // Whoever is sent there is shown the way on the home screen.
  sysData.sysFuncOpen.goHome(Functions.TITLES);
  await play.run(0.5);
  const mask = guideMask()!;
  expect([mask.isGuide, mask.pTargetNode?.name]).toEqual([true, 'touxian_node']);
  await play.tap('touxian_node', 1);
  await play.tap('头衔晋升', 1);
  const view = play.find('tittleView')!.getComponent(ActivityTitlesView)!;
  // Step 1 points at the tasks. The tap on the mask stores 2 and moves it to the button for the
  // promotion.
  expect([mask.isGuide, mask.pTargetNode]).toEqual([true, view.titleItemList.node]);
  await play.tap(mask.node_hit, 0.5);
  expect([mask.isGuide, mask.pTargetNode, play.player.guides[GuideType.Title]]).toEqual([
    true,
    view.upTitleNode,
    2,
  ]);
  // The second tap stores 3, with which the guide does not start again.
  await play.tap(mask.node_hit, 0.5);
  expect(play.player.guides[GuideType.Title]).toBe(3);
});

test('the way to the next career shows, and leads there once it is open', async () => {
  const play = await startPlay();
  play.unlock(Functions.CAREER);
  play.player.info.level = 12;
  await play.reload();
  let view = await openTitles(play);
  // The first career step takes level 20, so at 12 there is progress to see but no way there yet.
  expect([view.downNode.active, view.barTxt.text, view.goAwakeNode.active]).toEqual([true, '12/20', false]);
  view.close();
  play.player.info.level = 20;
  await play.reload();
  view = await openTitles(play);
  await play.tap(view.goAwakeNode, 0.5);
  expect(play.views()).toEqual(['homeView', 'hero_view']);
});

test('a promotion counts although its answer is lost', async () => {
  // The lost answer ends in a time-out and in the warning of the promotion, so these errors are
  // expected.
  const play = await startPlay({ errors: /time out|onTitleUpgrade/ });
  const { info } = play.player;
  info.level = 5;
  // All three tasks of the first title are done; 4011 asks for level 5, which is the title's cap.
  info.taskStatus = { ...info.taskStatus, 4011: 5, 4012: 20, 4013: 10_003 };
  await play.reload();
  const view = await openTitles(play);
  // The server promotes the player but the client gets no answer, so the new title has to come
  // with later data.
  play.server.faults.plan('connector.playerHandler.titleUpgrade', 'cut');
  await play.tap(view.upTitleNode, 0.3);
  await play.until(() => view.titIcon_left.txtName.text === '冒险者', 'the new title shows', 60);
  expect(playerData.role._roleData.titleLevel).toBe(2);
  expectAgreement(play);
});
