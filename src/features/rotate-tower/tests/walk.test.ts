/*
 * Plays the tower on a bench where client and server run together: taps go to the views, and the
 * expectations compare what playerData holds with what the server's player has. openTower brings a
 * player of a given level to the page, and watch follows one fight from the tap to its result. The
 * tests cover the climb, the explanation of tags, the portraits, and the limits of a day and a
 * period.
 */
import { expect, onTestFinished, test } from 'vitest';
import { BattleResult, FF } from '#battle/field/ff';
import { MonsterType } from '#battle/field/monster-rows';
import { game } from '#engine/game';
import { BossPortrait } from '#features/copies/bosses/boss-portrait';
import { DungeonRotateTowerView } from '#features/rotate-tower/dungeon-rotate-tower-view';
import { GameRoute } from '#messages/game-route';
import { tables } from '#server/tables';
import { gameApi } from '#startup/game-api';
import { ModelObject } from '#state/model-object';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { Day0_pata } = CycleOperType;

/**
 * A function, so that each use reads the info as the latest answer has left it.
 */
const info = () => playerData.rotateTowerData.rotateTowerInfo!;
/**
 * Gives undefined when no tower fight is on, which both watch and the last test use as a sign.
 */
const field = () =>
  game.scene.getComponentsInChildren(FF).find(({ node }) => node.name.startsWith('jarFight'));

async function openTower(play: Play, level: number): Promise<void> {
  play.unlock(Functions.ROTATE_TOWER);
  // Level and unlocking are set on the server's player, so the reload has to follow before the
  // client knows of them.
  play.player.info.level = level;
  await play.reload();
  sysData.sysFuncOpen.intoFb(Functions.ROTATE_TOWER);
  await play.until(() => play.views().includes('dungeon_view'), 'the hub is open');
  await play.run(0.5);
}

/** How the fight ends that the player sees. */
async function watch(play: Play): Promise<BattleResult> {
  const { bossName, countTxt } = game.scene.getComponentInChildren(DungeonRotateTowerView)!;
  // Remembered before the tap and compared once the field is there: by then the server may have
  // decided, but the page must not give the outcome away.
  const before = [bossName.text, countTxt.text];
  await play.tap('dungeon_view/挑战', 0.2);
  await play.until(() => !!field(), 'the fight begins');
  expect([bossName.text, countTxt.text], 'the page does not tell the end').toEqual(before);
  // Kept, because field() no longer finds the fight when it is over, while its battleResult is
  // still to be read.
  const running = field()!;
  await play.until(() => !running.valid, 'the fight is over', 60);
  await play.until(() => !!play.find('dungeonRTResultView'), 'the result shows');
  await play.run(0.5);
  return running.battleResult;
}

test('fights end as the server has decided, and each victory leads to a stronger boss', async () => {
  const play = await startPlay();
  // Talents that work in fights by themselves count there as well, those of all careers.
  const helpful = tables.roleTalentLevelRef!.filter(({ skill }) => skill);
  play.player.talents = Object.fromEntries(helpful.map(({ id, level }) => [id, level]));
  await openTower(play, 60);
  let victories = 0;
  // The update runs after the body, so a victory adds 1 and the final defeat adds 0 and ends the
  // loop.
  for (let isWon = true; isWon; victories += Number(isWon)) {
    // The day's counter is reset on the server and on the client; otherwise the daily limit would
    // end the climb before a defeat does.
    play.player.cycles[Day0_pata] = 0;
    playerData.cycle.updateData(Day0_pata, 0);
    // A missing diff counts as 1. After a victory at 1 the info must say 2; if it still says 1,
    // the fight was lost.
    const { diff = 1 } = info();
    const result = await watch(play);
    // The server says what comes next, the field who has won.
    isWon = info().diff === diff + 1;
    expect(result).toBe(isWon ? BattleResult.win : BattleResult.fail);
    await play.tap('dungeonRTResultView/确定', 0.3);
  }
  expect(victories).toBeGreaterThan(1);
  expectAgreement(play);
});

test('a tap explains what the boss can do, and the next one closes that, wherever it is', async () => {
  const play = await startPlay();
  await openTower(play, 60);
  const portraits = game.scene.getComponentsInChildren(BossPortrait);
  // There can be several portraits in the scene, so the one that is really visible is taken.
  const { boss_tag_content, tagTipsNode } = portraits.find(({ node }) => node.activeInScene)!;
  const tags = boss_tag_content.parent!;
  const isExplained: boolean[] = [];
  // Taps 1 and 3 open the explanation. Tap 2 closes it on the tags themselves, tap 4 from another
  // part of the page.
  for (const place of [tags, tags, tags, 'dungeon_view/首领']) {
    await play.tap(place);
    isExplained.push(tagTipsNode.active);
  }
  expect(isExplained).toEqual([true, false, true, false]);
});

test('a boss of the kind that looks like a player is shown as one', async () => {
  const play = await startPlay();
  await openTower(play, 60);
  const [portrait] = game.scene.getComponentsInChildren(BossPortrait);
  const [boss, hero] = [2001, 2002].map(id => sysData.sysMonster.findMonsterById(id)!);
  const { monsterType } = hero!;
  // The row belongs to sysData and outlives the portrait, so its old kind is put back when the
  // test finishes, also after a failed expectation.
  onTestFinished(() => void Object.assign(hero!, { monsterType, roleType: undefined }));
  Object.assign(hero!, { monsterType: MonsterType.hero, roleType: 20 });
  const isHero = async (id: number) => {
    portrait!.init(id);
    await play.run(0.5);
    // One entry for each child, so the expected lists of length 1 also prove that the second init
    // has replaced the first figure.
    return portrait!.bossNode.children.map(node => !!node.getComponent(ModelObject));
  };
  expect([await isHero(hero!.id), await isHero(boss!.id)]).toEqual([[true], [false]]);
});

test('a day has three fights, also when an answer is lost; the period ends with rewards for the best', async () => {
  const play = await startPlay();
  await openTower(play, 60);
  // The server handles this fight, but its answer does not arrive. It counts all the same: the
  // boss rises from 1 to 2, and 2 of 3 fights are left.
  play.server.faults.plan('connector.pataHandler.onPataFight', 'cut');
  await play.tap('dungeon_view/挑战', 5);
  expect([info().diff, playerData.rotateTowerData.left]).toEqual([2, 2]);
  for (let i = 0; i < 2; i++) {
    await play.tap('dungeon_view/挑战', 3);
    await play.tap('退出', 1);
    await play.tap('dungeonRTResultView/确定', 0.3);
  }
  // The fourth fight of the day: no field may appear, only the tip that the day's attempts are
  // used up.
  await play.tap('dungeon_view/挑战', 0.5);
  expect([field(), play.text('tipsNode')]).toEqual([
    undefined,
    expect.stringContaining('今日挑战次数已不足'),
  ]);
  expect(info().selfRank).toBeGreaterThan(0);
  await play.tap('dungeon_view/排行', 1);
  expect(play.text('commonDetailRankView')).toContain(playerData.role._roleData.name);
  // Goes to about one second before the end, in milliseconds, to ask for the last rank of the
  // period. The next step of 2 seconds crosses the end, and the mail must then name that same
  // rank.
  play.clock.advance((info().end! - play.server.now - 1) * 1000);
  const last = await play.wait(gameApi.ask(GameRoute.connector_pataHandler_onPataInfo, {}));
  play.clock.advance(2000);
  expect(play.player.mails?.at(-1)?.strlist).toEqual([String(last?.selfRank)]);
});
