/*
 * Plays the team copy through the real screens, from the way in to the rewards. Each test begins
 * with `openScreen`; where another player leads, `joinBob` or `beReadyForBob` then puts the player
 * into his team, and `win` brings a fight to its end. Taps drive the player, while bob acts by
 * requests alone. Tests therefore wait for what the screens show, and then compare it with the
 * tickets and levels in `play.player`.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyTeamTicketView } from '#features/copies/copy-team-ticket-view';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { DungeonItem } from '#features/copies/hub/dungeon-item';
import { CopyRewardView } from '#features/copies/rewards/copy-reward-view';
import { guideMask } from '#features/guide/guide-mask';
import { CopyTeamView } from '#features/team-copy/screen/copy-team-view';
import { say, teamOf } from '#server/people/teams';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { faceText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';

const { TeamCopy } = CommonTeamType;
const { CopyTypeTeam } = CopyType;
const TICKET = 7003;
const LEVEL = { copyType: CopyTypeTeam, copyLevel: 1 };

/**
 * Searched anew at each call, since a fight comes and goes with its scene. Undefined means that
 * none is on, which several tests check.
 */
const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];
const screen = () => game.scene.getComponentsInChildren(CopyTeamView)[0]!;
const members = () => playerData.teamData.getTeam(TeamCopy)?.members ?? [];

/**
 * The player himself is passed over, as in `startOf`, where only the others have to be ready.
 */
const areReady = () =>
  members().every(
    ({ id = 0 }) =>
      id === playerData.getPlayerId() || playerData.teamData.getExtraInfo(TeamCopy, id)?.readyStatus === 1,
  );

async function openScreen(tickets = 5, at?: string): Promise<Play> {
  const play = await startPlay({ ...(at && { at }) });
  play.unlock(Functions.COPIES);
  play.unlock(Functions.TEAM_COPY);
  play.player.info.level = 60;
  play.player.items[TICKET] = tickets;
  // Features, level and tickets are set before this, so that the game starts again with them.
  await play.reload();
  await play.tap('dungeon_enter', 0.5);
  const rows = play.find('dungeon_view')!.getComponentsInChildren(DungeonItem);
  await play.tap(rows.find(({ data }) => data?.id === CopyTypeTeam)!.node, 0.5);
  await play.until(() => play.views().includes('copyTeamView'), 'the screen is open');
  await play.run(0.5);
  return play;
}

/** Monsters fall as soon as they come. */
async function win(play: Play): Promise<void> {
  // Held from the start, because `fight()` finds nothing once the fight has gone, while `valid`
  // can still be asked. The loop below runs over a copy of `B`, as units that fall may be taken
  // out of it.
  const field = fight()!.getComponent(FF)!;
  const fall = () => {
    if (!field.valid) return true;
    if (!field.pause) for (const unit of [...field.B]) unit.dedHp(unit.hp);
    return false;
  };
  await play.until(fall, 'the fight is over', 90);
}

// The first victory has `firstPass` 1, so `showTeamRewards` shows only the plain list. The second
// one reaches the branch with the cards, and the podium follows when these are closed.
test('a leader wins with townsfolk, first the plain reward, then cards and a podium', async () => {
  const play = await openScreen();
  await play.tap('copyTeamView/创建队伍', 0.3);
  await play.until(() => members().length === 3, 'townsfolk come', 60);
  await play.until(areReady, 'all are ready', 60);
  await play.tap('copyTeamView/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  expect(fight()!.ff.A).toHaveLength(3);
  await win(play);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  // One ticket of the five is spent, and level 1 counts as cleared.
  expect([play.player.items[TICKET], play.player.info.copyLevel]).toEqual([4, { [CopyTypeTeam]: 1 }]);
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expectAgreement(play);

  await play.tap('copyTeamView/挑战', 1);
  await play.until(() => !!fight(), 'the second fight begins');
  await win(play);
  await play.until(() => !!play.find('jarRewardView'), 'the cards lie there');
  await play.run(0.5);
  const view = game.scene.getComponentsInChildren(CopyRewardView)[0]!;
  await play.tap(view.cards1[1]!.node, 0.6);
  expect(play.text('jarRewardView')).toMatch(/\+\d+%/);

  // The second card is paid for once, and opens also when the answer was lost.
  const { additionalConsumption: [itemId, price] = [0, 0] } = view.__copyRef!;
  // Tops the player up to exactly 100, whatever he held before, so the price can be read off
  // afterwards.
  await play.give(itemId, 100 - playerData.bag.getAmount(itemId));
  play.server.faults.plan('connector.copyHandler.copyBuyReward', 'cut');
  await play.tap(view.cards2[1]!.node, 1);
  await play.until(() => view.isBuy, 'the second card is open', 20);
  // A second charge for the repeated request would leave 100 less twice the price.
  expect(playerData.bag.getAmount(itemId)).toBe(100 - price);
  view.close();
  await play.until(() => !!play.find('copyTeamMvpView'), 'the podium shows');
  await play.run(0.5);
  expect(play.text('copyTeamMvpView')).toContain('MVP');
  expectAgreement(play);
});

/** Another player leads the team that the player joins. */
async function joinBob(play: Play): Promise<Friend> {
  // He has no screen of his own. What he does is a request sent by `ask`, so the test decides when
  // each step of the leader happens.
  const bob = new Friend(play, 'bob', play.player.serverId);
  bob.player.info.level = 60;
  bob.player.items[TICKET] = 1;
  bob.ask('cross.crossTeamHandler.teamCopyCreate', LEVEL);
  // The id of the team is looked up on the server, as bob has only just created it.
  gameApi.teamApi.reqApplyTeam(0, TeamCopy, teamOf(play.server, TeamCopy, bob.player)!.id, 0);
  await play.run(0.5);
  return bob;
}

async function beReadyForBob(play: Play) {
  const bob = await joinBob(play);
  await play.tap('copyTeamView/准备', 0.5);
  // Hides the imported `say` within this function: this one sends a team broadcast, that one a
  // line of chat.
  const say = (broadcastType: TeamBroadcastType, broadcastData: string) =>
    bob.ask('cross.crossTeamHandler.broadcastTeam', {
      serverId: 0,
      teamType: TeamCopy,
      broadcastType,
      broadcastData,
    });
  // Keeps the order of `clickFightCB`: the fight is entered first, then the team hears of it. The
  // returned ids are in the order of the fight list.
  const begin = () => {
    const { fightList = [] } = bob.ask('connector.copyHandler.teamEnterCopy', LEVEL);
    say(TeamBroadcastType.Channel, 'startFight');
    return fightList.map(({ id }) => id);
  };
  return { bob, say, begin };
}

test.each(['cut', 'drop'] as const)(
  'a member is paid once for the victory of another leader, also after a "%s"',
  async fault => {
    const play = await openScreen();
    const { bob, begin } = await beReadyForBob(play);
    const members = begin();
    await play.until(() => !!fight(), 'the fight begins here too');
    // Compares the order too: each client has to place the same fighters alike to see the same
    // fight.
    expect(fight()!.ff.A.map(({ rid }) => rid)).toEqual(members);
    await play.tap('聊天', 0.2);
    await play.type('editBox', '加油');
    await play.tap('发送', 0.2);
    expect(bob.heard('onTeamBroadcast').at(-1)?.broadcastData).toContain('加油');

    const memberList = [{ playerId: bob.player.id, hurtDamage: 12 }];
    const end = { ...LEVEL, scoreLv: 0, isSweep: 0, fightTime: 100, memberList };
    // Bob reports while the player still fights. The second report of the same fight is refused
    // with an error code.
    expect(bob.ask('connector.copyHandler.copyEnd', end).firstPass).toBe(1);
    expect(bob.ask('connector.copyHandler.copyEnd', end).errorCode).toBeDefined();
    play.server.faults.plan('connector.copyHandler.copyEnd', fault);
    await win(play);
    await play.run(10);
    // One ticket of five is gone and level 1 is cleared through bob's report. The player's own
    // victory adds nothing, since `winCallback` only ends the fight for who does not lead.
    expect([play.player.items[TICKET], play.player.info.copyLevel]).toEqual([4, { [CopyTypeTeam]: 1 }]);
    expectAgreement(play);
  },
);

test('who joins without a ticket is offered the free ones, and then does not only help', async () => {
  const play = await openScreen(0);
  const bob = await joinBob(play);
  say(play.server, teamOf(play.server, TeamCopy, bob.player)!, bob.player, faceText(2001));
  await play.run(0.5);
  // The text ends with the colon, because a picture leaves no characters behind it.
  expect(play.text('copyTeamView/comChat'), 'his face is a picture').toMatch(/队伍】.*：$/);
  // Without a ticket he has joined as a helper. The two free tickets below turn this off again.
  expect(screen().comMatch.assists.isOwn).toBe(true);
  await play.tap('copyTeamTicketView/免费领取', 0.5);
  await play.tap('rewardView/确定', 0.5);
  expect([play.player.items[TICKET], screen().comMatch.assists.isOwn]).toEqual([2, false]);
});

test('when the leader leaves, the fight ends for all and costs nothing; one alone can go on', async () => {
  const play = await openScreen();
  const { say, begin } = await beReadyForBob(play);
  // Nobody fights unseen: the last fight that has begun waits for the player.
  play.hide();
  // The fight is fetched even now, but `checkPendingFight` leaves it in `pendingFightList` while
  // the game is hidden. `show` asks again and starts it.
  begin();
  await play.run(1);
  expect(fight()).toBeUndefined();
  play.show();
  await play.until(() => !!fight(), 'the fight begins');
  // Makes `onCommonTeamBroadcast` quit the fight and open the window that is awaited next.
  say(TeamBroadcastType.MemberCancel, 'leader');
  await play.until(() => !!play.find('confirmwindow'), 'the player is told');
  await play.run(0.5);
  expect(fight()).toBeUndefined();
  await play.tap('confirmwindow/知道了', 0.5);

  await play.tap('copyTeamView/退出队伍', 0.5);
  await play.tap('copyTeamView/挑战', 0.5);
  // A team of one is below the full three, so `startOf` wants the start confirmed.
  await play.tap('confirmwindow/继续', 1);
  await play.until(() => !!fight(), 'he begins alone');
  await play.tap('退出', 1);
  // All 5 tickets are still there after two fights that were left early. `isInWar` has to be false
  // again, or the next tap on the button would do nothing.
  expect([fight(), play.player.items[TICKET], screen().isInWar]).toEqual([undefined, 5, false]);
});

test('the level of a team comes into sight, and a search for members counts on while he looks elsewhere', async () => {
  const play = await openScreen();
  play.player.info.copyLevel = { [CopyTypeTeam]: 12 };
  ageArea(play.player, 30);
  await play.reload();
  const open = async () => {
    sysData.sysFuncOpen.goHome(Functions.TEAM_COPY);
    await play.until(() => play.views().includes('copyTeamView'), 'the screen is open');
    await play.run(1);
  };
  await open();
  const place = () => screen().comMatch.levels.svLevel.offset.x;
  const own = place();
  await joinBob(play);
  await play.run(0.5);
  // The list stands further along for a player with 12 levels cleared, and moves to its beginning
  // for bob's team at level 1. Leaving the team brings back the first position.
  expect([place(), own > 0]).toEqual([0, true]);
  await play.tap('copyTeamView/退出队伍', 1);
  expect(place()).toBe(own);

  await play.tap('copyTeamView/创建队伍', 0.5);
  await play.tap('copyTeamView/匹配队友', 2);
  screen().close();
  await open();
  // The 2 seconds before the screen closed are still counted. The upper end of 6 leaves time for
  // opening it again.
  expect(screen().comMatch.txtBtnMatch.text).toMatch(/^00:0[2-6]$/);
});

test('one alone fetches his free tickets, and sweeps what he has cleared', async () => {
  const play = await openScreen();
  const views = play.views();
  sysData.sysFuncOpen.intoFb(Functions.TEAM_COPY);
  await play.run(0.5);
  // The screen is open already, so going there again must not add another view.
  expect(play.views()).toEqual(views);
  play.memory.delete('skip_new_player_guide');
  const { comMatch } = screen();
  await play.tap(comMatch.btnTicketAdd, 0.5);
  await play.tap('copyTeamTicketView/免费领取', 0.5);
  // 5 tickets and 2 free ones make 7, both in the player's data and on the label.
  expect([play.player.items[TICKET], comMatch.txtCostNum.text]).toEqual([7, '7']);
  await play.tap('rewardView/确定', 0.5);
  expect(play.find('copyTeamTicketView/免费获得门票')).toBeDefined();
  play.find('copyTeamTicketView')!.getComponent(CopyTeamTicketView)!.close();

  await play.tap('copyTeamView/挑战', 0.5);
  await play.tap('confirmwindow/继续', 1);
  await play.until(() => !!fight(), 'the fight begins');
  // A sweep needs a cleared level: at 0 `onSaoDang` only shows a tip. This victory provides level
  // 1.
  await win(play);
  await play.run(1);
  await play.tap('rewardView/确定', 0.5);
  playerData.isReview = true;
  await play.tap('copyTeamView/扫荡', 1);
  playerData.isReview = false;
  expect(play.find('月卡特权')).toBeUndefined();
  const view = game.scene.getComponentsInChildren(CopyRewardView)[0]!;
  // The first cards are explained.
  const mask = guideMask()!;
  // The guide points at the first card. Once that is tapped it moves on to `rect_node`, and step 2
  // is stored.
  expect([mask.isGuide, mask.pTargetNode]).toEqual([true, view.cards1[0]!.node]);
  await play.tap(view.cards1[0]!.node, 1);
  expect([mask.pTargetNode, playerData.guideData[GuideType.RewardCards]]).toEqual([view.rect_node, 2]);
  await play.tap(mask.node_hit, 0.5);
  view.close();
  await play.until(() => !!play.find('rewardView'), 'all rewards are listed');
  expect(play.text('rewardView')).toMatch(/奖励总加成/);
  // A sweep hands no fighters to `showTeamRewards`, so there is nobody to put on a podium.
  expect(play.find('copyTeamMvpView')).toBeUndefined();
  expectAgreement(play);
});

// The clock starts at 23:58 and runs for 150 seconds, which ends at half a minute past midnight
// with the screen open throughout.
test('a level that opens with the new day can be chosen at midnight', async () => {
  const play = await openScreen(5, '23:58');
  const { comMatch } = screen();
  const tomorrow = getServerOpenDay() + 1;
  const levels = sysData.sysCopy.getCopyRefById(CopyTypeTeam)!.copyLevelRefs;
  // The index of a level equals the number of levels before it. If the one at index 6 opens
  // tomorrow, 6 are cleared, today's highest is 6, and after midnight it is 7.
  const cleared = levels.findIndex(({ unlockingConditions }) => unlockingConditions === tomorrow);
  playerData.role._roleData.copyLevel = { [CopyTypeTeam]: cleared };
  comMatch.refreshUI();
  // Above 0 also rules out -1, the result when no level opens tomorrow.
  expect([cleared > 0, comMatch.maxLevel]).toEqual([true, cleared]);
  await play.run(150);
  expect([getServerOpenDay(), comMatch.maxLevel]).toEqual([tomorrow, cleared + 1]);
});
