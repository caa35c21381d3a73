/*
 * Plays one study through the screens against a test server, from the start through a request for
 * guild help and a video to its collection. The player is prepared on the server first and reaches
 * the client by the reload, so the screens open on that state. At the end both sides must agree
 * although one answer was lost.
 */
import { expect, test, vi } from 'vitest';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { Branch } from '#ui/kit/branch';
import { ParkStudyView } from '../park-study-view';
import { StudyNodeState } from '../study-data';

const { ItemIdSpeedUp, ItemIdParkStudy } = ItemIdStatic;

test('a talent is studied, hastened and collected, also when an answer is lost', async () => {
  // The video reports success at once, so its reward depends on no real playback.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  const play = await startPlay();
  const { player } = play;
  for (const id of [Functions.HOME_PARK, Functions.MINE, Functions.STUDY, Functions.GUILD]) play.unlock(id);
  player.info.taskConditions = { ...player.info.taskConditions, [TaskConditionType.value_homeResLevel]: 20 };
  player.mine.depth = 20;
  Object.assign(player.items, { [ItemIdParkStudy]: 5000, [ItemIdSpeedUp]: 20 });
  player.study.levels = { 10: 3 };
  await play.reload();
  playerData.study.studynum = 11;
  await play.tap('家园', 1);
  await play.tap('park_view/研究', 1);
  const left = () => playerData.study.getUpgradesTime();
  // A locked talent is selected for a moment to see that the lock and the needed time show
  // together; then the selection returns to 11.
  const locked = sysData.sysHome.homeTalentRef.find(
    ({ id }) => playerData.study.getItemType(id) === StudyNodeState.lock,
  )!;
  const view = play.find('study_view')!.getComponent(ParkStudyView)!;
  playerData.study.studynum = locked.id;
  view.init();
  expect([view.locknode.activeInScene, view.needTime.node.activeInScene]).toEqual([true, true]);
  playerData.study.studynum = 11;
  view.init();

  const lit = () => view.tree.node.getComponentsInChildren(Branch).filter(branch => branch.lit).length;
  const before = lit();
  await play.tap('study_view/开始研究', 1);
  // A branch is lit when both its ends are begun. Talent 10 has levels already, so starting 11
  // lights exactly one more.
  expect(lit(), 'the way there is lit').toBe(before + 1);
  const whole = left();
  expect(whole).toBeGreaterThan(0);
  await play.tap('study_view/公会帮助', 0.3);
  expect(play.text('tipsNode')).toContain('加入公会才可以申请帮助');
  await play.tap(play.find('study_view')!.getComponent(ParkStudyView)!.videolabel, 1);
  await play.tap('confirmwindow/确定', 1);
  // The taps take only a few seconds, so a drop of more than 1700 must come from the video.
  await play.until(() => left() < whole - 1700, 'the video counts');
  // Has to be planned before the clock moves, because the end of the study sets off this request.
  play.server.faults.plan('connector.homeHandler.onTalentUpgradeFinish', 'cut');
  // The time left is in seconds, the clock takes milliseconds. The full time is more than what
  // remains after the video, so the study is surely over.
  play.clock.advance(whole * 1000);
  await play.until(() => playerData.study.studyData.cur_tid === 0, 'it is collected', 60);
  await play.run(2);
  expectAgreement(play);
});
