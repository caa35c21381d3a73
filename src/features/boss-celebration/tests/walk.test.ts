/*
 * Plays the boss activity from the page down to the server's records. Most tests open the page in
 * a played client and compare its text with what the server holds; one sends requests directly to
 * see which are refused. The boss is shared state on the server, so the tests set him by hand to
 * reach a wanted floor or an almost beaten boss.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import type { BossState, CelebrationRecord } from '#features/boss-celebration/rows';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const BOSS = 3_700_001;
const FEAST = 'activity_list_4100001';
const OPTION = 'connector.gActivityHandler.onActivityOption';
const PAGE = 'activityMergeServersCelebrationClgView';

/**
 * The tests set this condition before they open or use the activity, instead of playing the
 * stages.
 */
function passStages({ info }: Player): void {
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
}

const recordOf = (player: Player) => player.activities[BOSS]!.record as CelebrationRecord;

/** What all players share. */
function bossRun(play: Play): { boss: BossState } {
  // The shared state is keyed by a fixed text, which has to match the server's own key exactly.
  const { runs } = play.server.shared['bosses of the celebration 24'] as {
    runs: Record<number, { boss: BossState }>;
  };
  return runs[BOSS]!;
}

/** All players have almost beaten the first boss. */
function weaken(play: Play): void {
  // Of 5800 health 10 is left, so a single fight is enough to bring the next floor.
  bossRun(play).boss.curTotalHurt = 5790;
}

async function openPage(): Promise<Play> {
  const play = await startPlay();
  passStages(play.player);
  await play.reload();
  // The entry may be tucked away behind the button for more activities.
  if (!play.find(FEAST)) await play.tap('activityList/更多', 0.5);
  await play.tap(FEAST, 1);
  // Has to happen before the tap below, so that the page opens with the weakened boss.
  weaken(play);
  await play.tap('aggActivityView/庆典魔王', 1);
  return play;
}

async function fight(play: Play): Promise<void> {
  await play.tap(`${PAGE}/挑战`, 1);
  // Waits for the server's count, which must still be 0 at the start. The extra second after it
  // gives the reply time to reach the page.
  await play.until(() => recordOf(play.player).count > 0, 'the damage is reported', 90);
  await play.run(1);
}

test('a boss falls, the next one shows, and the floor is claimed once', async () => {
  const play = await openPage();
  expect(play.text(PAGE)).toMatch(/第一层 .*当前剩余血量：10\/5800/);
  const bob = new Friend(play, 'bob');
  passStages(bob.player);
  // A second player hits the same boss, and the open page has to show the loss without being
  // touched.
  bob.ask(OPTION, { actId: BOSS, requestContent: JSON.stringify({ opt: 1, hurt: 2 }) });
  await play.run(0.1);
  expect(play.text(PAGE)).toMatch(/当前剩余血量：[67]\/5800/);
  await play.tap(`${PAGE}/我的`, 0.5);
  // The player himself has not fought yet, so he is not in the ranking; after the fight a place
  // appears.
  expect(play.find(`${PAGE}/未上榜`)).toBeDefined();
  await fight(play);
  await play.tap('rewardView/确定');
  expect(play.text(PAGE)).toMatch(/第二层 .*第\d名/);
  await play.tap(`${PAGE}/层数奖励`, 0.5);
  expect(play.text('activityMergeServersCelebrationRewardView')).toMatch(/^第一层奖励 .*第二层奖励/);
  await play.tap('activityMergeServersCelebrationRewardView/领取', 0.5);
  await play.tap('rewardView/确定');
  // Floor 1 is claimed and floor 2 still stands, so no button to claim may be left.
  expect(play.find('activityMergeServersCelebrationRewardView/领取')).toBeUndefined();
  expect(recordOf(play.player)).toMatchObject({ count: 1, lvRecord: { 1: 1 } });
  expectAgreement(play);
});

test('a fight without damage costs nothing, and a lost report sets the page free', async () => {
  const play = await openPage();
  await play.tap(`${PAGE}/挑战`, 0.5);
  // Leaves before any damage is dealt, so no report goes out and the count stays 0.
  await play.tap('退出', 0.5);
  expect(recordOf(play.player).count).toBe(0);
  // The server still counts the challenge, as fight waits for just that, but the page gets no
  // reply and has to reload to find floor 2.
  play.server.faults.plan(OPTION, 'cut');
  await fight(play);
  await play.until(() => play.text(PAGE).includes('第二层'), 'the next boss shows', 60);
  // The reload must have brought the client's record level with the server's.
  expect(playerData.actAlchemyData[BOSS]).toEqual(recordOf(play.player));
  // A second fight can only begin if the lost reply has cleared _isFighting.
  await play.tap(`${PAGE}/挑战`, 1);
  await play.until(() => recordOf(play.player).count === 2, 'the player can fight again', 90);
  expectAgreement(play);
});

test('what is reported was dealt, also to a boss who has more health than his kind', async () => {
  const play = await openPage();
  bossRun(play).boss = { bossLv: 8, curTotalHurt: 0, bossHp: 40_000 };
  const bob = new Friend(play, 'bob');
  passStages(bob.player);
  // This hit makes the server tell the page about the boss just put in place; without it the fight
  // would start from the former one.
  bob.ask(OPTION, { actId: BOSS, requestContent: JSON.stringify({ opt: 1, hurt: 2 }) });
  await play.run(0.1);
  await play.tap(`${PAGE}/挑战`, 1);
  const field = game.scene.getComponentsInChildren(FF).at(-1);
  await play.until(() => field!.B.length > 0, 'he stands there');
  const [boss] = field!.B;
  const take = boss!.dedHp.bind(boss);
  let dealt = 0;
  // Wraps the boss's own method and adds up what each blow really took, as a measure independent
  // of the panel's difference in health.
  boss!.dedHp = (...blow) => {
    const taken = take(...blow);
    dealt += taken;
    return taken;
  };
  // Shows that the case is the intended one: the monster's own figure lies below the 40000 that
  // the shared boss has.
  expect(boss!._attr.hp).toBeLessThan(30_000);
  await play.until(() => recordOf(play.player).count > 0, 'the fight is over', 90);
  // The second entry rules out that the totals agree merely because both are 0.
  expect([recordOf(play.player).totalHurt, dealt > 0]).toEqual([dealt, true]);
});

test('impossible damage, floors that stand and second claims are refused', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  passStages(bob.player);
  const ask = (request: object) => {
    const requestContent = JSON.stringify(request);
    return bob.ask(OPTION, { actId: BOSS, requestContent }).errorCode ? 'refused' : 'done';
  };
  // 5801 is one more than the full health of the first boss, the smallest hit that is too large.
  // Refused hits use up no challenge, as the three accepted ones below show.
  expect([0, 5801, 1e9].map(hurt => ask({ opt: 1, hurt }))).toEqual(['refused', 'refused', 'refused']);
  // Floor 1 cannot be claimed while its boss stands. The hit of 10 is the first of three
  // challenges.
  expect([ask({ opt: 2, id: 1 }), ask({ opt: 1, hurt: 10 })]).toEqual(['refused', 'done']);
  weaken(play);
  // Two more hits are taken, the first of which fells the weakened boss; the last is refused
  // because all 3 challenges are used.
  expect([1, 2, 3].map(() => ask({ opt: 1, hurt: 10 }))).toEqual(['done', 'done', 'refused']);
  // Floor 1 is paid once and refused the second time, floor 2 still stands, and 99 lies beyond the
  // 40 floors.
  expect([1, 1, 2, 99].map(id => ask({ opt: 2, id }))).toEqual(['done', 'refused', 'refused', 'refused']);
  bossRun(play).boss = { bossLv: 14, curTotalHurt: 120_000, bossHp: 120_000 };
  // Only bossLv decides: floor 14 is refused even though the damage equals the health, while 13
  // lies before it and is paid.
  expect([14, 13].map(id => ask({ opt: 2, id }))).toEqual(['refused', 'done']);
  // Others have fought beside him.
  const body = { activityId: BOSS, startPos: 0, endPos: 10 };
  // Three accepted hits of 10 make 30; the refused ones have added nothing.
  expect(bob.ask('area.areaHandler.redisRankGet', body)).toMatchObject({
    selfInfo: { valueStr: '30' },
    list: expect.arrayContaining([expect.objectContaining({ level: expect.toSatisfy(n => n > 10) })]),
  });
});

test('whoever is led to the boss from elsewhere finds his page, not only the celebration', async () => {
  const play = await startPlay();
  passStages(play.player);
  await play.reload();
  // Goes straight to the activity by its id, without tapping through the list as openPage does.
  await play.wait(playerData.activityData.activityListView!.gotoPage(BOSS));
  await play.until(() => !!play.find(PAGE), 'it opens');
});

test('the help names the numbers that count', () => {
  const { HelpTipsRef, activityCelebrationConfigRef } = tables;
  const help = HelpTipsRef.find(({ refId }) => refId === 1002)!;
  // The number is taken from the table, so changing challengeNum without the help text fails here.
  expect(help.text).toContain(`每天可以挑战${activityCelebrationConfigRef?.challengeNum}次`);
});
