/*
 * Plays fishing from the park to the pond and back through the real views, with a server whose
 * state the tests can read, change and make fail. The helpers build on each other: `start`
 * prepares a player, `enter` reaches the lobby, `found` makes a team and goes to the pond, `begin`
 * uses a ticket and `landFish` casts and pulls until the bag grows. Many tests end with
 * `expectAgreement`, which compares client and server once the action is over.
 */
import { expect, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { guideMask } from '#features/guide/guide-mask';
import { befriend } from '#server/people/friends';
import { teamOf } from '#server/people/teams';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { getSecond } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';
import { CommonShopItem } from '#ui/common/shop/common-shop-item';
import { viewManage } from '#ui/views/view-manage';
import { FishingPropItem } from '../catch/fishing-prop-item';
import { FishingState, GuideFishingId } from '../names';
import { FishingEventView } from '../room/fishing-event-view';
import { FISH_COIN } from '../rules';

const { CrossFishPlay } = CommonTeamType;
/** As the player sees it: on some lines nothing bites. */
const state = () => {
  const { fishingData } = playerData;
  const now = fishingData.getFishingState();
  // A cast with no fish is also reported as Bait. Without this distinction `landFish` would tap to
  // pull in a fish that is not there.
  return now === FishingState.Bait && !fishingData.getFishingProcess()?.fishId ? FishingState.Await : now;
};
const members = () => playerData.fishingData.teamData?.members ?? [];

async function start(at = 'monday 12:00'): Promise<Play> {
  const play = await startPlay({ at });
  for (const id of [Functions.HOME_PARK, Functions.FISHING]) play.unlock(id);
  // The event that pays for fishing has been announced today.
  play.memory.set('activeFish', String(getSecond()));
  // The client starts afresh here, so it meets the unlocked functions and the remembered
  // announcement from its first moment.
  await play.reload();
  await play.run(1);
  return play;
}

/** To the lobby. */
async function enter(play: Play): Promise<void> {
  await play.tap('家园', 1);
  await play.tap('park_view/钓鱼', 1);
  await play.until(() => play.views().includes('fishing_team_view'), 'the lobby opens');
  await play.run(0.5);
}

/**
 * Needs the player outside the lobby, since it goes through `enter` first. It is done when the
 * lobby has closed, not merely when the button was tapped.
 */
async function found(play: Play): Promise<void> {
  await enter(play);
  await play.tap('fishing_team_view/创建队伍', 0.5);
  await play.tap('fishing_team_view/前往湖畔', 1);
  await play.until(() => !play.views().includes('fishing_team_view'), 'the pond is in sight');
}

/**
 * Needs the pond in view and a ticket left. The first cast follows from using the ticket, so the
 * line is already out when this returns and callers need not tap to cast.
 */
async function begin(play: Play): Promise<void> {
  await play.tap('fishingMainView/使用钓鱼券', 0.5);
  await play.tap('fishingOverTimeView/使用', 1);
  expect(playerData.fishingData.isFishing).toBe(true);
}

/** Until something has been caught; a cast may bring no bite. */
async function landFish(play: Play): Promise<void> {
  // The bag of the server's player is counted, so a fish counts only when the server has really
  // handed it over.
  const caught = () => play.player.fishing.bag.length;
  const before = caught();
  while (caught() === before) {
    if (state() === FishingState.Idle) await play.tap('fishingMainView/抛竿', 0.5);
    // Idle ends the wait as well as Bait: a cast that brought nothing is over by itself, and the
    // next round casts again.
    await play.until(
      () => [FishingState.Bait, FishingState.Idle].some(each => each === state()),
      'it bites',
      60,
    );
    if (state() === FishingState.Bait) {
      await play.run(0.6);
      await play.tap('fishingMainView/拉竿', 1);
    }
    await play.run(1);
  }
}

test('a team, a townsman who comes along, a ticket, a fish, its price, and what can be had for it', async () => {
  const play = await start();
  await enter(play);
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.FISHING);
  bob.ask('cross.crossTeamHandler.createTeam', { serverId: 0, teamType: CrossFishPlay });
  // Nothing is tapped during this time, so the lobby has to pick up the team by itself although it
  // was founded after the lobby opened.
  await play.run(11);
  expect(play.text('fishing_team_view'), 'who founds a team meanwhile is seen').toContain(
    `队长：${bob.player.info.name}`,
  );
  await play.tap('fishing_team_view/创建队伍', 0.5);
  await play.until(() => members().length > 1, 'somebody comes', 60);
  await play.tap('fishing_team_view/前往湖畔', 1);
  await begin(play);
  // `begin` has used one ticket and two are left.
  expect(playerData.fishingData.tickets).toBe(2);
  await landFish(play);
  expectAgreement(play);

  await play.tap('fishingMainView/鱼篓', 0.5);
  await play.tap('fishing_bag_view/出售', 0.3);
  await play.tap('fishing_bag_view/全选', 0.3);
  await play.tap('fishing_bag_view/nodeSell', 0.5);
  // The later sums start from this amount: the bait costs 2 and the cook pays 40, so the test ends
  // its trading at `coins` + 38.
  const coins = playerData.bag.getAmount(FISH_COIN);
  expect(coins).toBeGreaterThan(0);
  expect(play.player.fishing.bag).toEqual([]);
  await play.tap('rewardView/确定', 0.5);
  await play.tap('fishing_bag_view/close', 0.5);

  await play.tap('fishingMainView/兑换', 1);
  const goods = play.find('commonShop')!.getComponentsInChildren(CommonShopItem);
  await play.tap(goods.find(({ titleTxt }) => titleTxt.text === '钓饵')!.node_btn, 0.5);
  await play.tap('common_AddShop/2', 0.5);
  expect(playerData.bag.getAmount(ItemIdStatic.ItemFishPlusTimeItem)).toBe(1);
  expect(playerData.bag.getAmount(FISH_COIN)).toBe(coins - 2);
  expectAgreement(play);

  // The cook wants three shrimps of one kind.
  const { fishing, id: playerId } = play.player;
  const [shrimp, jadeShrimp] = [34_021, 34_022];
  // Event and bag are put straight into the server's player. The client does not hear of that by
  // itself, which is why the test has it ask afterwards.
  fishing.events = [{ id: 99, eventId: 6, playerId, endTime: play.server.now + 600 }];
  // Three shrimps in all, but of two kinds, so the cook cannot be served yet. The event view must
  // show the kind that comes closest, two of `shrimp`, and not add up both kinds to three.
  fishing.bag = [
    { fishId: jadeShrimp, fishWeight: 30, fishCount: 1 },
    { fishId: shrimp, fishWeight: 20, fishCount: 2 },
  ];
  await play.wait(playerData.fishingData.reqFishingEvent());
  await play.tap('rewardView/确定', 0.5);
  await play.tap('commonShop/back', 0.5);
  await play.tap('fishingMainView/事件', 1);
  const { comOwn } = play.find('fishingEventView')!.getComponent(FishingEventView)!;
  expect(comOwn.data).toEqual({ fishId: shrimp, fishCount: 2 });
  // A third one of the same kind makes the exchange possible, once the client has fetched the bag
  // again.
  fishing.bag = [{ fishId: shrimp, fishWeight: 20, fishCount: 3 }];
  await play.wait(playerData.fishingData.reqFishPackage());
  await play.tap('fishingEventView/交换', 0.5);
  const [choice] = play.find('select_prop_view')!.getComponentsInChildren(FishingPropItem);
  await play.tap(choice!.comItem.node, 0.5);
  await play.tap('select_prop_view/确定', 0.5);
  // The three shrimps are gone on both sides, and the test did not ask for the bag in between: the
  // exchange itself has to bring the client up to date.
  expect([fishing.bag, playerData.fishingData.fishPackage]).toEqual([[], []]);
  const isPaid = () => playerData.bag.getAmount(FISH_COIN) === coins - 2 + 40;
  await play.until(isPaid, 'what the cook gives is in the bag');
  await play.tap('rewardView/确定', 0.5);

  // Tickets that may have been bought are not offered once more.
  await play.give(ItemIdStatic.ItemIdGold, 1000);
  viewManage.open('view/fishing/ticket_view');
  await play.run(0.5);
  // The smallest number is 1, and one less would be 0, which the view puts back to 1. The cost
  // therefore stays at the 20 of a single ticket, shown behind the gold the player owns.
  await play.tap('ticket_view/最小', 0.1);
  await play.tap('ticket_view/-1', 0.1);
  expect(play.text('ticket_view'), 'one at least').toMatch(/1\d+\/20/);
  const { tickets } = playerData.fishingData;
  // The answer is lost, not the purchase. The client must still come to know of the new tickets,
  // and the view must close so that the same purchase is not offered again.
  play.server.faults.plan('connector.playerHandler.buyFishingItem', 'cut');
  await play.tap('ticket_view/购买', 5);
  expect(playerData.fishingData.tickets).toBeGreaterThan(tickets);
  expect(play.views()).not.toContain('ticket_view');
  expectAgreement(play);
});

test('outside the hours nobody founds a team', async () => {
  const play = await start('monday 03:00');
  await enter(play);
  // The tip is caught instead of shown, as only its words matter here.
  const tips = vi.spyOn(viewManage, 'showTips').mockReturnValue();
  await play.tap('fishing_team_view/创建队伍', 0.5);
  expect(members()).toEqual([]);
  expect(tips).toHaveBeenCalledWith('活动时间为8点-24点');
});

test('a book of fish that is refused when it opens is not just empty', async () => {
  const play = await start();
  await found(play);
  const tips = vi.spyOn(viewManage, 'showTips');
  // Planned before the tap, because the book asks for its data while it opens.
  play.server.faults.plan('connector.playerHandler.getFishCollection', { refuse: 500 });
  await play.tap('fishingMainView/图鉴', 1);
  // Comparing the whole list of calls also makes sure that the tip comes just once.
  expect(tips.mock.calls).toEqual([['操作失败，请稍后再试']]);
});

test('automatic fishing goes on elsewhere until the time is up, and shows its catches once', async () => {
  const play = await start();
  // Some music has to play before the pond is entered, so that the test can tell whether leaving
  // brings it back.
  void audioManage.play('sound/music_5');
  await found(play);
  await begin(play);
  playerData.fishingData.startAutoFishing(true, true);
  await play.tap('fishingMainView/back', 0.5);
  await play.tap('离开', 0.5);
  expect(audioManage.currentSound, 'as where he came from').toBe('sound/music_5');
  const { fishingData } = playerData;
  expect(fishingData.isAuto).toBe(true);
  // Passing the end time is not enough, since the last cast may still be running then. Both
  // conditions together make sure that its catch is counted too.
  await play.until(
    () => getSecond() > fishingData.getAutoFishingEndTime() && !fishingData.isFishing,
    'it is over',
    700,
  );
  const parked = fishingData.getAutoCollectFish().length;
  expect(parked).toBeGreaterThan(3);
  // The server keeps a count with each catch while the client's list has one entry per fish, so
  // counts of 2 and 3 must match five entries.
  const caught = play.player.fishing.caught.reduce((sum, { fishCount = 0 }) => sum + fishCount, 0);
  expect(parked, 'also the last one, with which the ticket was over').toBe(caught);
  await play.tap('park_view/钓鱼', 1);
  await play.until(() => play.views().includes('fishingReapView'), 'the catches show');
  // Showing the catches empties the list, or they would be shown again at the next visit.
  expect(fishingData.getAutoCollectFish()).toEqual([]);
  expect(play.text('fishingMainView')).not.toContain('取消自动');
  expectAgreement(play);
});

test.each(['cut', 'drop'] as const)(
  'a pull whose answer is lost by "%s" leaves the player free to cast',
  async fault => {
    const play = await start();
    await found(play);
    await begin(play);
    // Either a bite or the end of the cast ends this wait, so the pull below is made only if there
    // is something to pull.
    await play.until(() => state() !== FishingState.Await, 'it bites', 60);
    play.server.faults.plan('cross.crossFishingHandler.pullPlayerFishing', fault);
    await play.run(0.6);
    if (state() === FishingState.Bait) await play.tap('fishingMainView/拉竿', 1);
    await play.until(() => state() === FishingState.Idle, 'the line is out', 60);
    // Leaves both sides time to settle before they are compared.
    await play.run(2);
    expectAgreement(play);
    await landFish(play);
  },
);

test('where nothing bites the line comes out by itself: nobody pulls, and the player can cast again', async () => {
  const play = await start();
  await found(play);
  // Each chance now turns out as a hit, which here makes the cast one without a fish. It has to be
  // set before `begin`, because the first cast happens there.
  vi.spyOn(play.server.random, 'hits').mockReturnValue(true);
  const pull = vi.spyOn(gameApi.fishingApi, 'reqPullPlayerFishing');
  await begin(play);
  expect(playerData.fishingData.getFishingProcess()?.fishId).toBe(0);
  await play.until(() => state() === FishingState.Idle, 'the line is out', 60);
  // Watched only from here on, so that the requests of the pond's opening and of the cast are not
  // taken for the one made on coming back.
  const ask = vi.spyOn(gameApi.fishingApi, 'reqGetTeamFishing');
  play.hide();
  play.show();
  await play.run(0.5);
  expect(ask, 'who comes back asks anew').toHaveBeenCalled();
  // The fresh answer must not bring the finished cast back to life.
  expect(state()).toBe(FishingState.Idle);
  await play.tap('fishingMainView/抛竿', 0.5);
  expect(playerData.fishingData.isFishing).toBe(true);
  expect(pull).not.toHaveBeenCalled();
});

test('a fish stays on the hook when a pull was refused', async () => {
  const play = await start();
  await found(play);
  await begin(play);
  // `landFish` would pull the fish in, so the test casts and waits by itself and stops as soon as
  // there is a bite.
  while (state() !== FishingState.Bait) {
    if (state() === FishingState.Idle) await play.tap('fishingMainView/抛竿', 0.5);
    await play.run(0.5);
  }
  await play.run(0.6);
  // Planned without a number, the refusal meets one pull only. The second tap reaches the same
  // fish, and the bag goes from 0 to 1.
  play.server.faults.plan('cross.crossFishingHandler.pullPlayerFishing', { refuse: 500 });
  await play.tap('fishingMainView/拉竿', 1);
  expect(play.player.fishing.bag).toEqual([]);
  await play.tap('fishingMainView/拉竿', 1);
  expect(play.player.fishing.bag).toHaveLength(1);
});

test('a pull that is refused again and again is tried ever more rarely, until the line is out', async () => {
  const play = await start();
  await found(play);
  await begin(play);
  const pull = vi.spyOn(gameApi.fishingApi, 'reqPullPlayerFishing');
  // A thousand refusals are more than can be used up in this time, so no pull gets through merely
  // because the plan has run out.
  play.server.faults.plan('cross.crossFishingHandler.pullPlayerFishing', { refuse: 500 }, 1000);
  playerData.fishingData.startAutoFishing(true, true);
  await play.run(120);
  // A pull every 10 seconds would make 12 in these 120, so fewer than 9 means that the pauses
  // grow.
  expect(pull.mock.calls.length).toBeLessThan(9);
  play.server.faults.clear();
  await play.until(() => state() === FishingState.Idle, 'the line is out', 120);
  expectAgreement(play);
});

test('a friend invites the player, who joins him at the pond; both logs know of the catches', async () => {
  const play = await start();
  const bob = new Friend(play, 'bob', play.player.serverId);
  bob.player.info.level = 60;
  bob.ask('cross.crossTeamHandler.createTeam', { serverId: 0, teamType: CrossFishPlay });
  const teamId = teamOf(play.server, CrossFishPlay, bob.player)!.id;
  // With this setting the team decides on who joins, so the second half can show that an
  // invitation gets past it.
  bob.ask('cross.crossTeamHandler.approvalSettingTeam', {
    serverId: 0,
    teamType: CrossFishPlay,
    approval: 1,
  });
  bob.ask('cross.crossFishingHandler.startTeamFishing', {});
  const card = { type: 13, fishingData: { teamId, num: 1, expireTime: play.server.now + 300 } };
  // The park must be open before the card is sent, because the invitation is expected to appear
  // over it.
  await play.tap('家园', 1);
  bob.ask('area.areaHandler.chat', {
    type: ChannelType.SINGLE,
    content: JSON.stringify(card),
    toPlayerId: play.player.id,
  });
  await play.until(() => play.views().includes('fishingInviteView'), 'the invitation shows over the park', 1);
  await play.run(0.5);
  await play.tap('fishingInviteView/同意', 1);
  await play.until(() => play.views().includes('fishingMainView'), 'the pond opens');
  expect(members()).toHaveLength(2);
  await begin(play);
  await landFish(play);
  // A pull may be announced without a fish, so it is enough that one of the messages carries one.
  expect(bob.heard('onFishingTeamPlayerPullFishing').some(({ fishInfo }) => fishInfo)).toBe(true);
  expect(playerData.fishingData.getLog().length).toBeGreaterThan(0);
  // His leaving keeps the team alive with the player as its one member, who can then invite him in
  // turn.
  bob.ask('cross.crossTeamHandler.exitTeam', { serverId: 0, teamType: CrossFishPlay });
  await play.run(1);
  expect(members()).toHaveLength(1);

  // Now he calls his friend: the card alone lets him in, though the team still chooses its members.
  befriend(play.player, bob.player);
  befriend(bob.player, play.player);
  viewManage.shortLoad(DRD.viewObject.fishingFriendInviteView, view => {
    void view.initView();
    view.show();
  });
  await play.run(1);
  await play.tap('fishingFriendInviteView/邀请', 0.5);
  expect(play.find('fishingFriendInviteView/已邀请')).toBeDefined();
  bob.ask('cross.crossTeamHandler.applyTeam', {
    serverId: 0,
    teamType: CrossFishPlay,
    teamId,
    fromInvite: 1,
  });
  await play.run(0.5);
  expect(members()).toHaveLength(2);
  expectAgreement(play);
});

test('a new angler is led from his first team to his first bait', async () => {
  const play = await start();
  // The other tests leave this entry in place and play without the guide. Here it has to go before
  // the first view opens.
  play.memory.delete('skip_new_player_guide');
  const step = () => playerData.guideData[GuideType.Fishing];
  viewManage.open(DRD.viewObject.fishingPreviewView);
  await play.run(0.5);
  // The original is kept, bound to its object, because the replacement below calls it. Calling
  // `resources.load` there would lead back into the replacement without end.
  const load = resources.load.bind(resources);
  let arrive = () => {};
  // Settled only when the test calls `arrive`, which holds back the pond's entry in the park for
  // as long as the test wants.
  const slow = new Promise<void>(resolve => {
    arrive = resolve;
  });
  const loads = vi.spyOn(resources, 'load').mockImplementation(async (...what) => {
    if (what[1] === 'view/fishing/park_entry') await slow;
    return load(...what);
  });
  await play.tap('fishingPreviewView/前往家园', 1.5);
  // The park is open but the entry is still loading, so the guide must not point at something that
  // is not there yet.
  expect([play.views().includes('park_view'), guideMask()?.isGuide]).toEqual([true, false]);
  arrive();
  await play.until(() => !!guideMask()?.isGuide, 'the hand points at the pond', 2);
  await play.run(0.5);
  loads.mockRestore();
  await play.tap('park_view/钓鱼', 1);
  await play.until(() => !!guideMask()?.isGuide, 'the way to a team is shown');
  await play.tap('fishing_team_view/创建队伍', 1);
  await play.until(() => playerData.fishingData.isInPond, 'the team is at the pond');
  await play.run(1);
  expect(step()).toBe(GuideFishingId.Team);
  await begin(play);
  await landFish(play);
  // Straight after the catch the hand stays away, and within the next 4 seconds it must come back
  // to show the way to the bag.
  expect(guideMask()?.isGuide, 'he looks at his catch').toBe(false);
  await play.until(() => !!guideMask()?.isGuide, 'the way to it is shown', 4);
  await play.run(0.5);
  await play.tap('fishingMainView/鱼篓', 1);
  await play.tap('fishing_bag_view/出售', 1);
  const cell = play.find('fishing_bag_view')!.getComponentsInChildren(FishingPropItem)[0]!;
  await play.tap(cell.comItem.node, 0.6);
  await play.tap('fishing_bag_view/nodeSell', 1);
  await play.tap('rewardView/确定', 0.5);
  await play.tap('fishing_bag_view/close', 1);
  await play.tap('fishingMainView/兑换', 1);
  expect(step()).toBe(GuideFishingId.Store);
  const goods = play.find('commonShop')!.getComponentsInChildren(CommonShopItem);
  await play.tap(goods.find(({ titleTxt }) => titleTxt.text === '钓饵')!.node_btn, 0.5);
  // The step moves on when the buy button is tapped, before any purchase is confirmed, and the
  // guide ends there.
  expect(step()).toBe(GuideFishingId.Buy);
  expect(guideMask()?.isGuide).toBe(false);
});
