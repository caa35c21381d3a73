/*
 * Plays the friend pages through taps and typing, with a game server running inside the test, and
 * compares what rows, tips and dots show with what the server holds. Each test starts a play of
 * its own. The helpers look rows up afresh at every call, because a reload can change which player
 * a row shows.
 */
import { expect, test } from 'vitest';
import { FriendRow } from '#features/friends/cells/friend-row';
import { Relation } from '#features/friends/relation';
import { befriend, relationOf } from '#server/people/friends';
import { goneFrom, townsfolkOf } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { Friend } from '#server/testing/friend';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const COIN = 1011;

/**
 * Opens the view only if it isn't there, so a test can go from tab to tab. Choosing another tab
 * enables its page, which then loads.
 */
async function open(play: Play, tab: string): Promise<void> {
  if (!play.find('friendView')) {
    sysData.sysFuncOpen.goHome(Functions.FRIENDS);
    await play.until(() => !!play.find('friendView'), 'the friends show');
  }
  await play.tap(`friendView/${tab}`, 0.5);
}

/**
 * Rows on pages behind other tabs are left out.
 */
const rows = (play: Play) =>
  play
    .find('friendView')!
    .getComponentsInChildren(FriendRow)
    .filter(({ node }) => node.activeInScene);
const names = (play: Play) => rows(play).map(({ namelabel }) => namelabel.text);
const rowOf = (play: Play, { id }: Player) => rows(play).find(({ data }) => data.showInfo?.id === id)!;
/**
 * Compares the whole text of active children, so 添加 does not find a button that says 已添加.
 */
const buttonOf = (play: Play, player: Player, text: string) =>
  rowOf(play, player).node.children.find(child => child.active && play.text(child) === text)!;

test('townsfolk answer an application each in his own way, and apply themselves', async () => {
  const play = await startPlay();
  const folk = townsfolkOf(play.server, play.player);
  // The places in the town matter: the first leaves an application open, the second agrees and the
  // last has no room for friends.
  const [shy, open1, popular] = [folk[0]!, folk[1]!, folk.at(-1)!];
  await open(play, '添加');
  const search = async (player: Player) => {
    await play.type('friendView/edit_box', String(player.id));
    await play.tap('friendView/搜索', 0.3);
    expect(names(play)).toEqual([player.info.name]);
  };
  await search(popular);
  await play.tap(buttonOf(play, popular, '添加'), 0.3);
  expect(play.find('对方好友数已满，无法添加好')).toBeDefined();
  for (const townsman of [shy, open1]) {
    await search(townsman);
    await play.tap(buttonOf(play, townsman, '添加'), 0.3);
    // This button is there only once the row shows the relation as applied; tapping it brings a
    // tip and no second application.
    await play.tap(buttonOf(play, townsman, '等待中'), 0.3);
    expect(play.find('等待对方同意中')).toBeDefined();
  }
  // Long enough for the second to agree, which the server knows before the page does.
  await play.run(8);
  expect([shy, open1].map(each => relationOf(play.player, each))).toEqual([
    Relation.applied,
    Relation.friend,
  ]);
  // The page looks again every 10 seconds, so 12 are sure to contain a look.
  await play.until(() => !!buttonOf(play, open1, '已添加'), 'the open list tells it', 12);

  await play.until(() => playerData.friendData.redHasApply(), 'somebody of the town applies', 60);
  const suitor = play.server.players.find(play.player.suitors![0]!)!;
  await open(play, '申请');
  await play.tap(buttonOf(play, suitor, '同意'), 0.5);
  // Accepting loads the page again, and as he was the only applicant the list is now empty.
  expect([names(play), relationOf(play.player, suitor)]).toEqual([[], Relation.friend]);
  expect(playerData.friendData.redHasApply()).toBe(false);
  await play.until(() => playerData.friendData.redHasCoin(), 'his new friends send coins', 30);
});

test('coins go both ways once a day, also when the answers are lost', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  befriend(play.player, bob.player);
  bob.ask('area.friendHandler.addFriend', { idList: `[${play.player.id}]` });
  bob.ask('area.friendHandler.sendCoin', { idList: `[${play.player.id}]` });
  await play.run(0.2);
  expect(playerData.friendData.redHasCoin()).toBe(true);
  await open(play, '好友');
  // Collecting fails while sending is merely slow, which shows that the two halves do not depend
  // on each other.
  play.server.faults.plan('area.friendHandler.getCoin', { refuse: 500 });
  play.server.faults.plan('area.friendHandler.sendCoin', { delay: 500 });
  await play.tap('friendView/一键收赠', 0.1);
  // Falls into the delay of the first tap, while clickType is still false.
  await play.tap('friendView/一键收赠', 0.1);
  expect(play.find('赠送太频繁')).toBeDefined();
  await play.run(1);
  // The refused coins are still waiting, so the dot must stay and no success may be shown.
  expect([play.find('领取成功'), playerData.friendData.redHasCoin()]).toEqual([undefined, true]);
  expect(bob.player.coins?.waiting).toEqual([play.player.id]);

  // The answer gets lost although the server has done the work. The bag must end at 10: neither 0,
  // as if nothing had happened, nor 20 from collecting twice.
  play.server.faults.plan('area.friendHandler.getCoin', 'cut');
  await play.tap('friendView/一键收赠', 0.1);
  await play.until(() => !playerData.friendData.redHasCoin(), 'the truth is back');
  expect(playerData.bag.getAmount(COIN)).toBe(10);
  await play.run(1);
  // Nothing waits any more and every friend has had his coins, so the tap sends no request for
  // coins.
  await play.tap('friendView/一键收赠', 0.3);
  expect(play.find('没有可赠送对象')).toBeDefined();
  bob.ask('area.friendHandler.getCoin', { idList: `[${play.player.id}]` });
  expect(bob.player.items[COIN]).toBe(10);
  // The same gift cannot be collected a second time.
  expect(bob.ask('area.friendHandler.getCoin', { idList: `[${play.player.id}]` }).errorCode).toBeGreaterThan(
    0,
  );

  // The list is still open when the next day comes.
  const { now } = play.server;
  // Jumps to three seconds before the next day; the ten seconds that follow carry the open list
  // across the change, where the view reloads it.
  play.clock.advance((dayStart(dayNumber(now) + 1) - 3 - now) * 1000);
  await play.run(10);
  await play.tap('friendView/一键收赠', 0.3);
  // Bob emptied his waiting coins above, so this entry can only come from a new gift.
  expect(bob.player.coins?.waiting).toEqual([play.player.id]);
  expectAgreement(play);
});

test('news of friends change the dots alone, and one tap collects what has come meanwhile', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  befriend(play.player, bob.player);
  await open(play, '好友');
  bob.ask('area.friendHandler.addFriend', { idList: `[${play.player.id}]` });
  await play.run(0.3);
  // The friendship is known to the server, but the open list is left alone.
  expect(names(play)).not.toContain(bob.player.info.name);
  await open(play, '申请');
  // Coming back enables the page again, and that loads the new friend.
  await open(play, '好友');
  expect(names(play)).toContain(bob.player.info.name);
  bob.ask('area.friendHandler.sendCoin', { idList: `[${play.player.id}]` });
  await play.run(0.3);
  // The loaded list knows of no waiting coins while the dot does, so the tap fetches first, then
  // collects and sends.
  await play.tap('friendView/一键收赠', 0.5);
  expect(bob.player.coins?.waiting).toEqual([play.player.id]);
  // The answer tells of no amount: the next login does, which nobody sees.
  await play.until(() => playerData.bag.getAmount(COIN) === 10, 'the coins are in the bag', 10);
});

test('who has been away for days goes when the player tidies up, and who is blocked comes up nowhere', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  await open(play, '好友');
  const gone = goneFrom(play.server, play.player).map(({ info }) => info.name);
  expect(names(play)).toEqual(gone);
  await play.tap('friendView/清理', 0.3);
  await play.tap('confirmwindow/删除', 1);
  // The first has not been away for the three days that removal takes, so he stays.
  expect(names(play)).toEqual(gone.slice(0, 1));

  // Set on the server behind the client's back; the pages learn of it as they load on opening.
  play.player.blocked = [bob.player.id];
  await open(play, '添加');
  expect(names(play)).not.toContain(bob.player.info.name);
  await open(play, '黑名单');
  expect(names(play)).toEqual([bob.player.info.name]);
  await play.tap(buttonOf(play, bob.player, '移出'), 0.5);
  // Lifting the only block leaves the list empty, which brings up the notice.
  expect(play.find('friendView/黑名单是空的')).toBeDefined();
});

test('a friend who is removed or blocked in his details is gone from the list under them', async () => {
  const play = await startPlay();
  await open(play, '好友');
  // Turned into server players at once, because the rows change as soon as the first friend is
  // gone.
  const [first, second] = rows(play).map(({ data }) => play.server.players.find(data.showInfo!.id!)!);
  await play.tap(rowOf(play, first!).head, 1);
  await play.tap('playerDetailInfo/btn_delete', 1);
  // The view reloads its open page on the event for a lost friend, though the details lie over it.
  expect(names(play)).toEqual([second!.info.name]);
  await play.tap(rowOf(play, second!).head, 1);
  await play.tap('playerDetailInfo/btn_black', 0.5);
  await play.tap('commonMessageBox/确定', 1);
  // The row and the friend data behind it have to agree that he is gone.
  expect([names(play), playerData.friendData.isMyFriend(second!.id)]).toEqual([[], false]);
});
