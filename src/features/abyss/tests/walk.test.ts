/*
 * Plays the abyss from its screen down to the server's records. Two helpers bring a play to a boss
 * that can be hit; the tests then hurt it directly, leave by the button, and compare the screen
 * with the player's record. The second test also sends requests for another player, who has no
 * screen.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyAbyssFight } from '#features/abyss/abyss-fight';
import { triesLeft } from '#features/abyss/abyss-info';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { Friend } from '#server/testing/friend';
import { DAY } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type Play, startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';

const ABYSS = Functions.ABYSS;
const FIGHT_END = 'area.areaCopyHandler.bossCopyFightEnd';

const race = () => game.scene.getComponentsInChildren(CopyAbyssFight)[0]!;
const field = () => game.scene.getComponentsInChildren(CopyHelper)[0]!.getComponent(FF)!;

async function openAbyss(): Promise<Play> {
  const play = await startPlay({ errors: /世界boss结算失败/ });
  play.unlock(ABYSS);
  await play.reload();
  sysData.sysFuncOpen.intoFb(ABYSS);
  await play.until(() => !!play.find('copyAbyssView'), 'the abyss is open');
  await play.run(0.5);
  return play;
}

/** Until the boss can be hit. */
async function meetBoss(play: Play) {
  await play.tap('copyAbyssView/挑战', 1);
  await play.until(() => !!game.scene.getComponentsInChildren(CopyHelper)[0], 'the fight is loaded');
  // A loaded fight isn't enough: the field may still be empty or paused, and the callers need the
  // boss itself.
  await play.until(() => field().B.length > 0 && !field().pause, 'the boss fights');
  return field().B[0]!;
}

test('the boss rises stronger each time it falls, and all damage counts once though the answer is lost', async () => {
  const play = await openAbyss();
  expect(play.text('copyAbyssView')).toContain('5/5');
  const boss = await meetBoss(play);
  const [first, second] = sysData.sysCopy.abyssBossRef;
  expect(boss.attr.fin_hp).toBe(first!.monsterHp);
  const before = race().hp;
  boss.dedHp(boss.hp);
  // The same object stays in the field with the health of the second row, so a fall doesn't end
  // the fight.
  expect([race().level, boss.hp, field().B.includes(boss)]).toEqual([1, second!.monsterHp, true]);
  expect(race().hp - before).toBeGreaterThan(0);
  // Planned before leaving, because leaving is what sends the result.
  play.server.faults.plan(FIGHT_END, 'cut');
  const { hp } = race();
  await play.tap('退出', 1);
  await play.until(() => play.text('copyAbyssView').includes('4/5'), 'the fight is counted', 40);
  // One try and a total equal to the best show that the fight was counted once, despite the lost
  // answer.
  expect(play.player.abyss).toMatchObject({ tries: 1, best: hp, total: hp });
});

test('a sweep repeats the best fight, boxes open once, and places win by mail at midnight', async () => {
  const play = await openAbyss();
  await meetBoss(play);
  race().hurt(20_000);
  await play.tap('退出', 1);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  await play.tap('rewardView/确定', 0.5);
  const { best } = play.player.abyss;
  await play.tap('copyAbyssView/扫荡', 1);
  await play.tap('rewardView/确定', 0.5);
  // The sweep uses up a second try and adds the best again, while the best itself stays.
  expect(play.player.abyss).toMatchObject({ tries: 2, best, total: 2 * best });
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.ABYSS);
  // Neither no damage nor an impossible amount may use up a try: all five fights below must still
  // pass.
  for (const damage of [0, 1e12]) expect(bob.ask(FIGHT_END, { damage }).errorCode).toBeGreaterThan(0);
  for (let i = 0; i < 5; i++) expect(bob.ask(FIGHT_END, { damage: 10 }).errorCode).toBeFalsy();
  expect(bob.ask(FIGHT_END, { damage: 10 }).errorCode).toBeGreaterThan(0);

  const open = () => bob.ask('area.areaCopyHandler.bossCopyGetBox', { pos: 1 }).errorCode;
  expect(open()).toBeGreaterThan(0);
  // Five fights of 10 make only 50, too little for the first box, so the total is set by hand.
  bob.player.abyss.total = 1e9;
  expect([open(), open()! > 0]).toEqual([undefined, true]);
  play.clock.advance(DAY * 1000);
  await play.run(1);
  expect(bob.player.mails?.map(({ cfg_id }) => cfg_id)).toContain(5001);
  expect(bob.ask('area.areaCopyHandler.bossCopyShowInfo', {})).toMatchObject({ enterTimes: 0 });
  // The screen was open all along and has to show the new day's tries without being opened again.
  expect([triesLeft(), play.text('copyAbyssView')]).toEqual([5, expect.stringContaining('5/5')]);
});
