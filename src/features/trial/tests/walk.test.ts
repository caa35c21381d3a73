/*
 * Plays the trial through its interface against a test server and compares both sides afterwards.
 * Each test starts a play of its own, sets the progress on the server's player with `openTrial`
 * and then taps its way on. `win` ends a fight by felling units, so the rules for waves, reports
 * and rewards run as in a real one. Texts on the screen serve as the paths of taps and as
 * evidence.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { Button } from '#engine/ui/button';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { DungeonAttrItem } from '#features/trial/bonuses/dungeon-attr-item';
import { DungeonAttrType } from '#features/trial/bonuses/dungeon-attr-type';
import { DungeonSelectAttrItem } from '#features/trial/bonuses/dungeon-select-attr-item';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { CopyTypeTrial } = CopyType;
/**
 * Written out here and not imported, so a changed id in the tables makes the test fail.
 */
const GEM_BAG = 3010;

/**
 * Undefined while no fight is on the scene, which the tests use to tell whether one has begun.
 */
const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];

/**
 * Progress is written to the server's player and reaches the client with the reload, so it has to
 * be set before that. The bonuses are unlocked only along with some progress; a fresh player sees
 * the trial without them.
 */
async function openTrial(play: Play, cleared = 0): Promise<void> {
  play.unlock(Functions.TRIAL);
  if (cleared > 0) play.unlock(Functions.TRIAL_BONUSES);
  play.player.info.copyLevel = { [CopyTypeTrial]: cleared };
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.TRIAL);
  await play.until(() => play.views().includes('dungeon_view'), 'the trial is open');
  await play.run(0.5);
}

/** Where there is a boss, nobody else is touched. */
async function win(play: Play): Promise<void> {
  // Held on to from the start, since `fight()` finds nothing any more once the fight has left the
  // scene.
  const { ff } = fight()!;
  await play.until(
    () => {
      // The field loses its validity when the fight is taken down, and that is the end waited for.
      if (!ff.valid) return true;
      const bosses = ff.B.filter(({ hpView }) => hpView);
      // Runs again at each check until then, so bosses of later waves fall too. Nobody is hit
      // during a pause, and the copy of the list keeps the loop steady if the fallen leave it.
      if (!ff.pause) for (const unit of bosses.length > 0 ? bosses : [...ff.B]) unit.dedHp(unit.hp);
      return false;
    },
    'the fight is over',
    60,
  );
}

test('a floor is won when its boss falls, and leads to the next one', async () => {
  const play = await startPlay();
  await openTrial(play);
  expect(play.text('dungeon_view')).toContain('试炼1-1');
  // Switches on the automatic fights, on which the last part of this test depends.
  await play.tap('dungeon_view/自动挑战');
  await play.tap('dungeon_view/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  await win(play);
  await play.until(() => play.views().includes('commonPassSuccess'), 'the victory shows');
  const { info } = play.player;
  // Both are the server's values: the floor cleared and the count that tasks ask for.
  expect([info.copyLevel, info.taskConditions?.[TaskConditionType.value_copyTrialPass]]).toEqual([
    { [CopyTypeTrial]: 1 },
    1,
  ]);
  expect(play.text('commonPassSuccess')).toContain('通关试炼1-1');
  expectAgreement(play);
  // The countdown takes 5 seconds, so 8 leave room for the fight to load.
  await play.until(() => !!fight(), 'the next fight begins by itself', 8);
  expect(fight()!.copyFightView.titleLabel.text).toBe('试炼1-2');
  await play.tap('退出', 1);
  // Leaving a fight must free `visits` again, or this tap would be ignored.
  await play.tap('dungeon_view/挑战', 2);
  expect(fight(), 'and again, once it was left').toBeDefined();
});

test('the last floor of a chapter has a boss before the last one, who leads through the door', async () => {
  const play = await startPlay();
  // Nine floors cleared put the player before floor 10, the first with three waves.
  await openTrial(play, 9);
  await play.tap('dungeon_view/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  const running = fight()!;
  await win(play);
  // The index counts from 1, so 3 means that the fight went through the wave with the extra boss
  // to the last one.
  expect([running.baseCampIndex, play.player.info.copyLevel]).toEqual([3, { [CopyTypeTrial]: 10 }]);
  await play.until(() => play.views().includes('commonPassSuccess'), 'the victory shows');
  // Floor 11 opens chapter 2 and has a stage as its condition, which this player has not reached.
  expect(play.find('下一层'), 'the next chapter asks for a stage').toBeUndefined();
});

test('who is much stronger than a floor passes it without a fight', async () => {
  const play = await startPlay();
  // Raises the player's strength far enough above the first floors for the crush button to replace
  // the challenge.
  play.player.info.titleLevel = 11;
  await openTrial(play);
  await play.tap('dungeon_view/碾压', 1);
  await play.tap('commonPassSuccess/碾压下一层', 1);
  // Two floors are passed, one from the page and one from the victory view, and no fight was made
  // for either.
  expect([fight(), play.player.info.copyLevel]).toEqual([undefined, { [CopyTypeTrial]: 2 }]);
  expect(play.text('dungeon_view')).toContain('试炼1-3');
  expectAgreement(play);
});

test('the rewards of chapters are paid once, also when the answer is lost', async () => {
  const play = await startPlay();
  // Twenty floors complete chapters 1 and 2, so two rewards are open.
  await openTrial(play, 20);
  await play.tap('dungeon_view/章节奖励', 1);
  // The claim reaches the server, but its answer does not come back.
  play.server.faults.plan('connector.copyHandler.copyChapterReward', 'cut');
  await play.tap('chapter_rewards/领取', 5);
  // Chapters 1 and 2 bring one gem bag each, 1 + floor(1 / 3) and 1 + floor(2 / 3). A total of 2
  // shows that one tap claimed both and that nothing was paid twice.
  expect([play.player.items[GEM_BAG], play.player.info.copyChapter]).toEqual([2, { [CopyTypeTrial]: 2 }]);
  // The client has caught up without the answer, so there is nothing left to claim.
  expect(playerData.role._roleData.copyChapter).toEqual({ [CopyTypeTrial]: 2 });
  expect(play.find('chapter_rewards/领取')).toBeUndefined();
  expectAgreement(play);
});

test('a video puts the chosen bonus in force, and the hero has it in the trial', async () => {
  const play = await startPlay();
  // Reports each video as watched to the end at once, as no real one can play here.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  await openTrial(play, 3);
  const { dungenAttrData } = playerData;
  await play.tap('dungeon_view/属性加成', 1);
  const [basic] = game.scene.getComponentsInChildren(DungeonSelectAttrItem);
  await play.tap(basic!.node.getComponentInChildren(Button)!, 1);
  // The second entry is bonus 2, which raises health; the ratio at the end relies on this choice.
  await play.tap(game.scene.getComponentsInChildren(DungeonAttrItem)[1]!, 0.2);
  await play.tap('bonus_choice/确定', 1);
  // A choice alone is stored but not yet in force, so the dot still asks for a video.
  expect([play.player.trial.bonuses[DungeonAttrType.Basic], dungenAttrData.getRed()]).toEqual([2, true]);
  await play.tap(basic!.adCount, 1);
  expect([play.player.trial.videos, dungenAttrData.getRed()]).toEqual([1, false]);
  expectAgreement(play);
  await play.tap('bonuses/close', 0.5);
  await play.tap('dungeon_view/挑战', 2);
  const usual = playerData.getAttr().fin_hp;
  // Bonus 2 adds 20% to health. Asking for more than a tenth proves that it is in force without
  // fixing the exact formula.
  expect(fight()!.ff.main!.attr.fin_hp / usual).toBeGreaterThan(1.1);
});
