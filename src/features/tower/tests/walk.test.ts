/*
 * Plays the tower from its opening to the end of a fight, against a server whose faults can be
 * planned. openTower sets the progress and enters the view, and win or a local helper brings down
 * the monsters. The tests then compare what the screen shows with the player's stored copyLevel,
 * which counts cleared floors: it must rise by one for a win or a pass, and stay as it was after a
 * defeat.
 */
import { expect, onTestFinished, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { CopyFightPataView } from '#features/tower/copy-fight-pata-view';
import { levelsOf } from '#server/copies';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { CopyTypeTower } = CopyType;

const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];

/** Before the floor that comes next. */
async function openTower(play: Play, cleared = 0): Promise<void> {
  play.unlock(Functions.TOWER);
  // Set before the reload, so that the game starts again with this progress.
  play.player.info.copyLevel = { [CopyTypeTower]: cleared };
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.TOWER);
  await play.until(() => play.views().includes('copy_pata_view'), 'the tower is open');
  await play.run(0.5);
}

/** All monsters fall in one frame. */
async function win(play: Play): Promise<void> {
  const field = fight()!.getComponent(FF)!;
  await play.until(
    () => {
      // Runs again at each check, so a boss that comes after the guards falls too. The loop goes
      // over a copy because deaths may change B on the way.
      if (field.valid && !field.pause) for (const unit of [...field.B]) unit.dedHp(unit.hp);
      return !field.valid;
    },
    'the fight is over',
    60,
  );
}

test('a floor with a boss is won wave by wave, counts once, and the next one follows by itself', async () => {
  const play = await startPlay();
  play.unlock(Functions.COPIES);
  await openTower(play, 9);
  // With 9 cleared, the view starts one floor below the next one, so floors 9, 10 and 11 show.
  expect(play.text('copy_pata_view')).toMatch(/第9层.*第10层.*第11层/s);
  await play.tap('copy_pata_view/自动挑战');
  await play.tap('copy_pata_view/挑战');
  await play.until(() => !!fight(), 'the fight begins');
  const bars = game.scene.getComponentsInChildren(CopyFightPataView)[0]!;
  const names = () => bars.hpBar.map(({ node, pName }) => node.active && pName.text);
  const before = names();
  await play.run(4);
  // The names stood on the bars before the wave came, and its arrival must not change them.
  expect([fight()!.ff.B.length > 0, before]).toEqual([true, names()]);
  // Planned before the win, so that the fault meets the call that reports it. Progress must still
  // go from 9 to 10, not to 11.
  play.server.faults.plan('connector.copyHandler.copyFight', 'cut');
  await win(play);
  await play.until(() => !!play.find('commonPassSuccess'), 'the rewards show');
  expect(play.player.info.copyLevel).toEqual({ [CopyTypeTower]: 10 });
  expectAgreement(play);
  await play.until(() => !!fight(), 'the next floor begins', 10);
  // Leaving the fight that began by itself must not count floor 11 as cleared.
  await play.tap('退出', 1);
  expect(play.player.info.copyLevel).toEqual({ [CopyTypeTower]: 10 });
  await play.tap('copy_pata_view/back', 0.5);
  await play.tap('副本', 1);
  expect(play.text('dungeon_view'), 'the way in tells of the next floor').toContain('第11层');
});

test('a kill that the server refuses brings nobody else; the clock or the player ends the fight', async () => {
  const play = await startPlay();
  await openTower(play);
  await play.tap('copy_pata_view/挑战');
  await play.until(() => !!fight(), 'the fight begins');
  const { ff, copyFightView: view } = fight()!;
  // Planned for many calls, so that repeated reports of the kill are refused as well.
  play.server.faults.plan('connector.copyHandler.copyFight', { refuse: 1 }, 100);
  const clear = async () => {
    await play.until(() => ff.B.length > 0, 'monsters come', 10);
    for (const unit of [...ff.B]) unit.dedHp(unit.hp);
    await play.run(3);
  };
  await clear();
  // Taken after the kill, to show below that the clock runs on while the field stays valid and
  // empty, with the camp index still at 1.
  const left = view.getTime();
  await play.run(2);
  expect([ff.valid, ff.B.length, fight()!.baseCampIndex, view.getTime() < left]).toEqual([true, 0, 1, true]);
  // Shortens the fight, so that the test need not wait for the full time.
  view.setMaxTime(1);
  await play.until(() => !!play.find('battleFail'), 'the time is up', 10);
  expect(play.player.info.copyLevel).toEqual({ [CopyTypeTower]: 0 });
});

test('the strong pass without a fight, and above the last floor there is nothing', async () => {
  const play = await startPlay();
  const floors = () => sysData.sysCopy.getCopyRefById(CopyTypeTower)!.copyLevelRefs;
  await openTower(play);
  const last = floors().length - 1;
  // Takes the first and the last floor, each from the client's table and from the server's,
  // because both sides need the same lowered score.
  const rows = [0, last].flatMap(i => [floors()[i]!, levelsOf(CopyTypeTower)[i]!]);
  const scores = rows.map(({ crushScore }) => crushScore);
  // The rows are changed in place, so their scores are put back even when the test fails.
  onTestFinished(() => {
    for (const [i, row] of rows.entries()) row.crushScore = scores[i];
  });
  for (const row of rows) row.crushScore = 1;
  await openTower(play);
  await play.tap('copy_pata_view/碾压', 1);
  expect(play.player.info.copyLevel).toEqual({ [CopyTypeTower]: 1 });
  // Leaves just the top floor to climb. Passing it with the automatic climb switched on must offer
  // no further floor.
  await openTower(play, last);
  await play.tap('copy_pata_view/自动挑战');
  await play.tap('copy_pata_view/碾压', 1);
  expect(play.find('下一层')).toBeUndefined();
  await play.until(() => !play.find('commonPassSuccess'), 'the climb comes to its end', 10);
  expect(play.text('tipsNode')).toContain('敬请期待');
  // Now every floor is cleared, and a tap on the challenge must give a tip instead of a fight.
  await openTower(play, floors().length);
  expect(play.text('copy_pata_view')).toContain('敬请期待');
  await play.tap('copy_pata_view/挑战', 1);
  expect([fight(), play.text('tipsNode')]).toEqual([undefined, expect.stringContaining('敬请期待')]);
});
