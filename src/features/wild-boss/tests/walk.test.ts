/*
 * Plays through the wild bosses as a user would, tapping nodes by name, and compares what the
 * client shows with what the server holds. Most tests start from openList and enter the room with
 * goIn. They then change the server's state directly, or plan faults for coming calls, so that a
 * rare situation arises in a few steps. play.clock skips long waits. The last two tests need no
 * play and only check that the tables agree with each other.
 */
import { expect, test, vi } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { WildBossPvb } from '#features/wild-boss/fights/wild-boss-pvb';
import { type Boss, bossFor, isPlayer } from '#server/features/wild-boss/bosses';
import { goOut } from '#server/features/wild-boss/townsfolk';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea, unlock } from '#tests/play/unlock';
import { contentsOf, stageGifts } from '#tools/tables/gifts';
import { CommonSourceItem } from '#ui/common/items/common-source-item';
import { viewManage } from '#ui/views/view-manage';
import { WildBossMapView } from '../room/wild-boss-map-view';

const { ItemIdGold, ItemIdWildBossFirst, ItemIdWildBossRank } = ItemIdStatic;
const ENTER = 'cross.wildBossHandler.enter';
const REVIVE = 'cross.wildBossHandler.revive';
const BOSS = 101;

const boss = (play: Play): Boss => bossFor(play.server, play.player, BOSS);
/**
 * Undefined when he is not among the fighters, which is how the tests prove that he is out. The
 * list is read anew on each call because sendAway replaces the array.
 */
const fighter = (play: Play, id = play.player.id) => boss(play).fighters.find(each => each.id === id);
const room = 'wildboss_mine';

/** At home, where another event may have invited him. */
async function tapEntry(play: Play): Promise<void> {
  await play.run(1);
  viewManage.closeAllView();
  await play.run(0.5);
  // The button may be tucked away behind another one, which then has to be opened first.
  if (!play.find('wildBossBtn')) await play.tap('rightNode/更多', 0.5);
  await play.tap('wildBossBtn', 1);
}

/** To the list of bosses. */
async function openList(options: Parameters<typeof startPlay>[0] = {}): Promise<Play> {
  const play = await startPlay(options);
  play.unlock(Functions.WILD_BOSSES);
  play.player.guides[17] = 4;
  // Enough for getting up once at 20, but the 10 left over do not cover the 40 of the second time.
  // The test about getting up counts on both.
  play.player.items[ItemIdGold] = 30;
  // The lines above change the player on the server's side; the client takes this up when it loads
  // again.
  await play.reload();
  await tapEntry(play);
  await play.until(() => play.text('hub').includes('裂颚酋长'), 'the bosses show');
  return play;
}

/**
 * Needs the list to be open. The residents are sent away only after he has arrived, so that the
 * steps that follow meet players alone.
 */
async function goIn(play: Play): Promise<void> {
  await play.tap('hub/挑战', 1);
  await play.until(() => !!play.find(room), 'he is there');
  await play.run(1);
  sendAway(play);
}

/** The residents would do what they like. */
function sendAway(play: Play): void {
  const { fighters } = boss(play);
  boss(play).fighters = fighters.filter(isPlayer);
}

/** Somebody else comes, as strong as he is. */
function meetBob(play: Play): Friend {
  // Bob has no client of his own: he asks the server directly and has the answer at once, without
  // waiting for any view.
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.WILD_BOSSES);
  bob.ask(ENTER, { id: BOSS, type: 0 });
  return bob;
}

/** The fight between the two, as soon as it can be skipped. */
async function skip(play: Play): Promise<void> {
  await play.until(() => !!play.find('跳过'), 'it can be skipped', 40);
  await play.tap('跳过', 1);
}

const mapView = (play: Play) => play.find(room)!.getComponent(WildBossMapView)!;

/**
 * Undefined while no fight is shown, so the same call serves to wait for its start and for its
 * end.
 */
const fight = () => game.scene.getComponentsInChildren(WildBossPvb)[0];

test('a challenge shows what the server has settled; who leaves has to wait', async () => {
  const play = await openList();
  // The server lets him in but the answer is lost. The client may then have found its own way into
  // the room or still be at the list, which is why goIn follows only if the room is missing.
  play.server.faults.plan(ENTER, 'cut');
  await play.tap('hub/挑战', 1);
  await play.until(() => !!fighter(play), 'the server has let him in', 40);
  await play.run(5);
  if (!play.find(room)) await goIn(play);
  expect([playerData.wildBossData.isInBossMap, play.memory.get('wildBossInRoom')]).toEqual([true, '101']);

  // Whatever else he would like to do: he stays.
  showPropSourceView(ItemIdStatic.ItemIdBox);
  await play.run(0.5);
  const sources = game.scene.getComponentsInChildren(CommonSourceItem);
  await play.tap(sources.find(({ btn_go }) => btn_go.active)!.btn_go, 0.5);
  expect([!!play.find(room), play.text(viewManage.tipsNode)]).toEqual([
    true,
    expect.stringContaining('处于boss场景中，无法前往'),
  ]);
  viewManage.getTopView()!.close();
  await play.run(0.5);

  // Noted before the first tap. The second tap comes 1.5 seconds later, and by 2.2 seconds the
  // boss must have lost life; a journey that began again with each tap would not be over by then.
  const { life } = boss(play);
  await play.tap(`${room}/挑战`, 1.5);
  await play.tap(`${room}/挑战`, 0.7);
  expect(boss(play).life, 'he is there in two seconds, however often he taps').toBeLessThan(life);
  await play.until(() => !!fight(), 'he fights', 40);
  const damage = fighter(play)!.totalDamage;
  // At most, not exactly: others may have hit the boss too, so it can have lost more than the
  // player's damage.
  expect([damage > 0, boss(play).life <= life - damage]).toEqual([true, true]);
  await play.run(8);
  // The foe in the fight that is shown has the full life of the table as its maximum, while its
  // current life starts from that of the boss in the room and may not drop below what the player's
  // blow left.
  const [foe] = game.scene.getComponentsInChildren(FF).at(-1)!.B;
  const { life: whole } = sysData.sysWildBoss.getWildBossConfigById(BOSS)!;
  expect(foe!.attr.fin_hp).toBe(whole);
  expect(foe!.hp, 'he stands as in the room').toBeGreaterThanOrEqual(life - damage);
  await play.until(() => !fight(), 'the fight is over', 60);
  await play.run(1.5);
  expect(play.text(room)).toContain('旅人');
  // Who hits the boss meanwhile changes nothing for him.
  meetBob(play).ask('cross.wildBossHandler.fightBoss', {});
  await play.run(0.5);
  // The wait between challenges outlasts the fight, so the tap that follows must not start
  // another.
  expect(mapView(play).wildBossTimer.isCooling).toBe(true);
  await play.tap(`${room}/挑战`, 0.5);
  expect(fight()).toBeUndefined();

  // Cancelling keeps him in the room; confirming has to remove him in three places: the view, the
  // client's state and the server's list of fighters.
  await play.tap(`${room}/back`, 0.5);
  await play.tap('取消', 0.5);
  expect([!!play.find(room), playerData.wildBossData.isInBossMap]).toEqual([true, true]);
  await play.tap(`${room}/back`, 0.5);
  await play.tap('确定', 1);
  expect([!!play.find(room), playerData.wildBossData.isInBossMap, fighter(play)]).toEqual([
    false,
    false,
    undefined,
  ]);
  await play.tap('hub/挑战', 0.5);
  expect(play.find(room)).toBeUndefined();
  // The wait after leaving starts at a minute, and a moment has passed since, so both 01:00 and
  // 00:50 to 00:59 will do.
  expect(play.text('hub')).toMatch(/01:00|00:5\d/);
  expectAgreement(play);
});

test('who cannot see the room does not stay there', async () => {
  const play = await openList({ errors: /wildboss_mine/i });
  play.missing = /wildboss_mine/i;
  await play.tap('hub/挑战', 1);
  await play.until(() => !!play.find('载入失败,请重试!'), 'the room does not come');
  await play.run(1);
  // Entering on the server and loading the room are separate steps. When the second fails, he must
  // be taken out on the server too, or he would stand there unseen.
  expect(fighter(play)).toBeUndefined();
  expect(play.text('hub'), 'he has to wait like all who leave').toMatch(/00:5\d/);
});

test('somebody takes the boss from the player, who gets up for a price as long as he can pay it', async () => {
  const play = await openList();
  await goIn(play);
  const bob = meetBob(play);
  // Clears the residents out first, then lets Bob attack the player, and hands back Bob's answer
  // with the record of the fight.
  const snatch = () => {
    sendAway(play);
    return bob.ask('cross.wildBossHandler.fightPlayer', { targetId: play.player.id });
  };
  await play.tap(`${room}/挑战`, 1);
  await play.until(() => !!fight(), 'he fights', 40);
  // Bob is as strong as he is, so a life of 1 makes sure that the player loses. A winSide of 0
  // means that the attacker, here Bob, has won.
  fighter(play)!.life = 1;
  const { record } = snatch();
  expect(record?.winSide).toBe(0);
  await skip(play);
  await play.until(() => !!play.find('WildBossRebornView'), 'he lies on the ground');
  expect([fight(), play.text('WildBossRebornView')]).toEqual([undefined, expect.stringContaining('x20')]);
  play.server.faults.plan(REVIVE, 'cut');
  await play.tap('WildBossRebornView/立即复活', 0.5);
  await play.until(() => !play.find('WildBossRebornView'), 'he is up although the answer is lost', 40);
  // From 30 to 10: the price of 20 was taken once, even though the client never got the answer to
  // its request.
  await play.until(() => playerData.bag.getAmount(ItemIdGold) === 10, 'it was paid once', 40);
  expect(fighter(play)!.reviveTimes).toBe(1);
  expectAgreement(play);

  // The boss is somebody else's now: the player takes it back, and loses it again.
  await play.run(10);
  // With a life of 1 Bob falls to the player's attack; clearing the two times removes what could
  // keep him from being attacked just now.
  Object.assign(fighter(play, bob.player.id)!, { life: 1, fightEnd: 0, busyUntil: 0 });
  sendAway(play);
  // An attack on him is heard of before the answer to his own.
  play.server.faults.plan('cross.wildBossHandler.fightPlayer', { delay: 500 });
  await play.tap(`${room}/抢夺`, 0.2);
  // Bob's earlier victory is sent again with the winner reversed, 0 becoming 1, so the client
  // hears of an attack that the player has withstood while his own is still unanswered.
  const { winSide = 0 } = record!;
  play.server
    .sessionOf(play.player)!
    .push('onWildBossBeFight', { record: { ...record, winSide: 1 - winSide } });
  await play.run(1);
  expect(fighter(play)!.totalDamage).toBeGreaterThan(0);
  await skip(play);
  // Two fights were heard of almost together; once they are over, the controller must not be left
  // waiting for either.
  expect(mapView(play).mapController.isBusy).toBe(false);
  // Bob has just been beaten and has to be up again before he can attack.
  Object.assign(fighter(play, bob.player.id)!, { reviveEnd: 0 });
  Object.assign(fighter(play)!, { life: 1, fightEnd: 0, busyUntil: 0 });
  expect(snatch()).toMatchObject({ record: { winSide: 0 } });
  await skip(play);
  await play.until(() => !!play.find('WildBossRebornView'), 'he lies there again');
  await play.tap('WildBossRebornView/立即复活', 1);
  // The 10 that are left do not cover 40, so reviveTimes stays at 1 and the window remains, now
  // beneath another that names sources of the item.
  expect([fighter(play)!.reviveTimes, play.text('WildBossRebornView')]).toEqual([
    1,
    expect.stringContaining('x40'),
  ]);
  expect(play.views().at(-1)).not.toBe('WildBossRebornView');
  game.scene.getComponentInChildren(CommonSourceItem)!.onClickJump();
  await play.run(0.1);
  expect(play.text('tipsNode')).toContain('处于boss场景中，无法前往');

  // Whatever the server's reason, its refusal closes the window, and he gets up when his time is over.
  playerData.bag.setPopNum(ItemIdGold, 100);
  viewManage.getTopView()!.close();
  await play.run(0.5);
  // The client was just given 100 of the item, so it does send the request, and this refusal comes
  // from the server and not from the client's own check of the price.
  play.server.faults.plan(REVIVE, { refuse: 500 });
  await play.tap('WildBossRebornView/立即复活', 1);
  const { main } = mapView(play).mapController;
  expect([play.find('WildBossRebornView'), main!.node.active]).toEqual([undefined, false]);
  await play.until(() => main!.node.active, 'he is up', 40);
});

test('a boss that falls during a challenge rewards him afterwards, also when the answer is lost, and nobody comes back to it', async () => {
  const play = await openList();
  await goIn(play);
  // Little enough for the next challenge to bring it down.
  boss(play).life = 1000;
  const before = [ItemIdWildBossFirst, ItemIdWildBossRank].map(id => playerData.bag.getAmount(id));
  expect(before).toEqual([3, 5]);
  const CLAIM = 'connector.copyHandler.wildBossGetReward';
  // Faults for the same call are used up in this order: the first claim is refused, the next one
  // gets through but its answer is lost.
  play.server.faults.plan(CLAIM, { refuse: 500 });
  play.server.faults.plan(CLAIM, 'cut');
  await play.tap(`${room}/挑战`, 1);
  await play.until(() => !!fight(), 'he fights', 40);
  // On the server the boss has fallen as soon as the fight begins to show; the rewards must not
  // give the end away.
  expect([boss(play).backAt > 0, play.find('wildBossAwardView')]).toEqual([true, undefined]);
  await play.until(() => !fight(), 'the fight is over', 60);
  await play.run(1);
  expect(play.find('wildBossAwardView'), 'the claim was refused').toBeUndefined();
  // The boss is gone, so this tap starts no fight; it leads to the claim being made again.
  await play.tap(`${room}/挑战`, 1);
  await play.until(() => !!play.find('wildBossAwardView'), 'the rewards show', 60);
  expect(fight()).toBeUndefined();
  expect(play.text('wildBossAwardView')).toContain('您对BOSS造成最后一击');
  // One less of each, 3 to 2 and 5 to 4, although the claim had to be made more than once.
  expect([ItemIdWildBossFirst, ItemIdWildBossRank].map(id => playerData.bag.getAmount(id))).toEqual([2, 4]);
  // The cells have their places.
  await play.run(1);
  await play.tap('wildBossAwardView/收下', 1);
  expect([play.find(room), playerData.wildBossData.isInBossMap]).toEqual([undefined, false]);
  await play.tap('hub/挑战', 0.5);
  expect([play.find(room), play.text(viewManage.tipsNode)]).toEqual([
    undefined,
    expect.stringContaining('BOSS复活中'),
  ]);
  expectAgreement(play);
});

test('he comes back to a boss after the game was closed there, and hears of those that he follows', async () => {
  const play = await openList();
  await play.tap('hub/复活提醒', 0.5);
  // The 0 stays as long as the boss that he follows has not fallen; the loop further down waits
  // for it to change.
  expect(play.player.wildBoss?.follows).toEqual({ [BOSS]: 0 });
  await goIn(play);
  await play.reload();
  await play.until(() => !!play.find('confirmwindow'), 'it asks whether he wants to go back');
  await play.tap('confirmwindow/返回战场', 1);
  await play.until(() => !!play.find(room), 'he is there again');
  await play.tap(`${room}/back`, 0.5);
  await play.tap('确定', 1);

  play.clock.advance(3600 * 1000);
  await play.until(() => boss(play).backAt > 0, 'it has fallen without him', 3600);
  while (play.player.wildBoss!.follows[BOSS] === 0) await play.run(5);
  // backAt and the server's now are in seconds, the clock takes milliseconds. The 15 seconds on
  // top put the time safely past the boss's return.
  play.clock.advance((boss(play).backAt - play.server.now + 15) * 1000);
  await play.until(() => play.text('reminders').includes('裂颚酋长'), 'he is reminded', 60);
  await play.run(1);
  await play.tap('reminders/前往击败', 1);
  await play.until(() => !!play.find('hub'), 'the bosses show');
  expect(play.text('reminders')).toBe('');
});

test('friends who come at the same moment see each other; who is away for too long is out, and no boss has fallen', async () => {
  const play = await openList();
  // Loading the room takes longer now, so Bob comes in after the player has asked to enter but
  // before there is a view to show him in. His arrival must not get lost in between.
  play.slow = /wildboss_mine/;
  await play.tap('hub/挑战', 1);
  const bob = meetBob(play);
  play.slow = undefined;
  await play.until(() => !!play.find(room), 'he is there');
  await play.run(1);
  expect(mapView(play).mapController.findPlayerById(bob.player.id)).not.toBeNull();

  // Back before anybody has missed him.
  const { faults } = play.server;
  faults.plan(ENTER, { refuse: 717 });
  gameApi.gameSocket?.disconnect();
  gameApi.gameSocket?.tryReconnect();
  await play.run(2);
  // Nothing is left to take, so the refusal was used: the client did ask to enter again after
  // reconnecting, and being refused did not throw him out.
  expect([faults.take(ENTER), play.find(room) !== undefined]).toEqual([undefined, true]);

  const tips = vi.spyOn(viewManage, 'showTips');
  // The server drops him without a word to the client, and the request for the log loses its
  // answer. The client has to notice by itself, and must not explain it with a fallen boss, as
  // this one is alive.
  goOut(play.server, boss(play), play.player.id);
  faults.plan('cross.wildBossHandler.getLog', 'cut');
  await play.tap(`${room}/战报`, 1);
  await play.until(() => !play.find(room), 'he is out', 40);
  expect([boss(play).life > 0, tips.mock.calls.flat()]).toEqual([
    true,
    expect.not.arrayContaining(['该BOSS已被击杀']),
  ]);

  // Skips the minute that somebody who is out has to wait before he can enter again.
  play.clock.advance(60_000);
  await play.run(1);
  await goIn(play);
  goOut(play.server, boss(play), play.player.id);
  // This time the server does tell him, so he leaves at once and reads the matching message.
  play.server.sessionOf(play.player)!.push('onWildBossKick', {});
  await play.run(1);
  expect([play.find(room), tips.mock.calls.flat().at(-1)]).toEqual([undefined, '已退出首领战场']);

  play.clock.advance(60_000);
  await play.run(1);
  await goIn(play);
  goOut(play.server, boss(play), play.player.id);
  await play.reload();
  await play.run(5);
  // He was dropped before the game loaded again, so it must not offer a way back, and the
  // remembered boss is reset to '0'.
  expect([play.find('confirmwindow'), play.memory.get('wildBossInRoom')]).toEqual([undefined, '0']);
});

test('before their day has come, the bosses show behind a countdown', async () => {
  const play = await startPlay();
  // A new player has no entry at all. Level and age of the area bring it up, while the bosses
  // themselves stay closed, as nothing here unlocks them.
  expect(play.find('wildBossBtn')).toBeUndefined();
  play.player.info.level = 31;
  ageArea(play.player, 6);
  await play.reload();
  await tapEntry(play);
  await play.until(() => play.text('hub').includes('BOSS来袭倒计时:'), 'he learns when');
  expect(play.find('hub/个人首领')).toBeUndefined();
  play.clock.advance(DAY * 1000);
  await play.until(() => !play.text('hub').includes('倒计时'), 'their day has come', 30);
});

test('the help names the numbers that count', () => {
  const { HelpTipsRef, wildbossConfigRef: boss } = tables;
  // The texts carry the numbers as plain digits, so a change to the configuration without one to
  // the help fails here.
  const help = new Map(HelpTipsRef.map(({ refId, text }) => [refId, text]));
  expect(help.get(2022)).toContain(`归属奖励每天${boss.wildBossOwnership}次`);
  expect(help.get(2022)).toContain(`伤害奖励每天${boss.wildBossDamage}次`);
  expect(help.get(2024)).toContain(`需要等待${boss.wildBossChallengeTime}秒`);
  expect(help.get(2024)).toContain(`${boss.wildBossReviveTime}秒后自动复活`);
});

test('stages and bosses give every piece of holy equipment, up to the best', () => {
  // Only the rewards for owners count here, not those for the last blow.
  const gifts = tables.wildBoss.flatMap(({ ownerReward }) => ownerReward);
  const won = contentsOf([...stageGifts(tables), ...gifts], tables);
  const lost = tables.holyEquipRef.filter(({ id }) => !won.has(id));
  // Comparing names and not just a count makes a failure list the pieces that cannot be won.
  expect(lost.map(({ name, quality }) => `${name} ${quality}`)).toEqual([]);
});
