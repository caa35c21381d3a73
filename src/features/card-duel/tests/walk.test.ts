/*
 * Walks through whole duels with a real client and a test server: practice against the computer,
 * matches between two players, and a contest with a record of its own. The player's level and the
 * age of the area are set on the server side and reach the client by a reload. Faults, reloads and
 * leaving the table are put between the rounds to show that the duel goes on where it stood. The
 * second player is a bare connection that sends requests without any views.
 */
import { expect, test } from 'vitest';
import { CardDiffcultyView, CardDifficultyItem } from '#features/card-duel/card-diffculty-view';
import { CardGameView } from '#features/card-duel/card-game-view';
import type { CardRecord } from '#features/card-duel/rows';
import { expectRecord, recordOf } from '#features/prize-draws/tests/day-page';
import type { DuelRound } from '#messages/records/card-duel';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';

const DUEL = 10_200_001;
const CONTEST = 3_500_001;
const TICKET = 112_040;
const VIEW = 'card_game_view';

/**
 * Returns with the selection page open. The reload must follow the changes to level and area,
 * since they are made on the server's player and the client reads them at login.
 */
async function startDuels(): Promise<Play> {
  const play = await startPlay();
  play.player.info.level = 25;
  ageArea(play.player, 31);
  await play.reload();
  await play.run(0.5);
  sysData.sysFuncOpen.goHome(Functions.CARD_DUEL);
  await play.until(() => !!play.find('card_select'), 'the way in opens');
  await play.run(0.5);
  return play;
}

/**
 * Needs the selection page to be open, otherwise the lookup fails.
 */
const isLooking = (play: Play) =>
  play.find('card_select')!.getComponentInChildren(CardDiffcultyView)!.node_match.active;

const table = (play: Play) => play.find(VIEW)!.getComponent(CardGameView)!;

/**
 * Plays the first card that is still shown. It waits for the state in which a card can be chosen
 * and for the sleep overlay to go, then gives the table 1.5 seconds to settle. The click merely
 * raises the card; the button plays it.
 */
async function playCard(play: Play): Promise<void> {
  await play.until(() => table(play)._state === 0 && !table(play).node_sleep.active, 'a round begins', 30);
  await play.run(1.5);
  table(play)
    .cards_me.find(({ node }) => node.active)!
    .onClick();
  await play.tap(`${VIEW}/出牌`, 0.5);
}

test('a practice duel is played to its end, though an answer is lost', async () => {
  const play = await startDuels();
  // Two taps on two opponents are one duel.
  const opponents = play.find('card_select')!.getComponentsInChildren(CardDifficultyItem);
  // The delay keeps the first answer under way while the second opponent is tapped.
  play.server.faults.plan('cross.crossPokerHandler.onGetPokerDetail', { delay: 500 });
  await play.tap(opponents[0]!.button.node, 0);
  await play.tap(opponents[1]!.button.node, 1);
  // The day begins with five plays, so 4 means that one duel was paid for.
  expect(recordOf<CardRecord>(play, DUEL).plays).toBe(4);
  await playCard(play);
  await play.until(() => table(play)._state === 0, 'the second round begins');
  // Who leaves the table finds the duel as it was; nothing opens for who has gone before the answer came.
  await play.tap(`${VIEW}/back`, 1);
  // The player leaves 0.2 seconds after the start and then waits three seconds, longer than the
  // delayed answer takes.
  play.server.faults.plan('cross.crossPokerHandler.onGetPokerDetail', { delay: 1000 });
  await play.tap('card_select/开始', 0.2);
  await play.tap('aggActivityContainerView/back', 3);
  expect(play.find(VIEW)).toBeUndefined();
  sysData.sysFuncOpen.goHome(Functions.CARD_DUEL);
  await play.run(1);
  await play.tap('card_select/开始', 1);
  await play.tap(`${VIEW}/back`, 1);
  await play.tap('card_select/开始', 1);
  // Coming back to the table twice has neither moved the round on nor cost another play.
  expect(playerData.minigameCardData.curRound).toBe(2);
  expect(recordOf<CardRecord>(play, DUEL).plays).toBe(4);

  // The second card reaches the server but its answer is lost, so round 3 has to be learned from
  // the login that follows.
  play.server.faults.plan('connector.pokerHandler.onPlayCard', 'cut');
  await playCard(play);
  await play.until(() => playerData.minigameCardData.curRound === 3, 'the new login tells of the round', 60);
  // Rounds 3, 4 and 5 remain, as the first two cards have been played above.
  for (let round = 3; round <= 5; round++) await playCard(play);
  await play.until(() => play.views().includes('card_over_view'), 'the duel is over', 30);
  await play.run(1.5);
  await play.tap('card_over_view/确定', 1);
  expect(play.find(VIEW)).toBeFalsy();
  expectRecord(play, DUEL);

  // With no plays left and one ticket in the bag, the next start has to spend the ticket.
  Object.assign(recordOf<CardRecord>(play, DUEL), { plays: 0 });
  play.player.items[TICKET] = 1;
  await play.reload();
  await play.run(0.5);
  sysData.sysFuncOpen.goHome(Functions.CARD_DUEL);
  await play.run(1);
  await play.tap('card_select/开始', 1);
  expect(play.find(VIEW)).toBeTruthy();
  expect(playerData.bag.getAmount(TICKET)).toBe(0);
});

test('two players meet at a table, and one of them comes back to it', async () => {
  const play = await startDuels();
  await play.tap('card_select/匹配', 0.5);
  expect(isLooking(play)).toBe(true);
  await play.tap('aggActivityContainerView/back', 0.5);
  // Long enough for a match to turn up if the search had gone on after the page was left.
  await play.run(20);
  expect(play.find(VIEW), 'who leaves does not wait any more').toBeUndefined();

  const bob = new Friend(play, 'bob');
  bob.player.info.level = 25;
  // Bob is in the queue before the player starts to search, so that the two are paired.
  bob.ask('cross.crossPokerHandler.onMatch', { actId: DUEL, status: 1 });
  sysData.sysFuncOpen.goHome(Functions.CARD_DUEL);
  await play.run(1);
  await play.tap('card_select/匹配', 0.5);
  await play.until(() => !!play.find(VIEW), 'they meet');
  expect(isLooking(play), 'nobody is looked for any more').toBe(false);
  expect(play.text(VIEW)).toContain('第1回合');
  await play.tap(`${VIEW}/表情`, 0.5);
  await play.tap('common_chat_view/哈哈', 0.5);
  const { head_me, head_other } = table(play);
  // The face appears over the sender's own head, not over the opponent's.
  expect([head_me.bubble.active, head_other.bubble.active]).toEqual([true, false]);

  const bobPlays = (id: number, round: number) =>
    bob.ask('cross.crossPokerHandler.onPlayCard', { actId: DUEL, id, round });
  // While round 1 runs, card 9 and a card for round 2 are refused, then card 1 is taken. A second
  // card for the same round is refused as well.
  expect(bobPlays(9, 1).errorCode).toBeTruthy();
  expect(bobPlays(1, 2).errorCode).toBeTruthy();
  expect(bobPlays(1, 1).errorCode).toBeFalsy();
  expect(bobPlays(2, 1).errorCode).toBeTruthy();
  await playCard(play);
  await play.until(() => playerData.minigameCardData.curRound === 2, 'both have played');
  const [round] = bob.heard('onPushPokerPlayCard') as DuelRound[];
  // Each side is told of a round from its own point of view, so Bob finds his card under selfCard.
  expect(round).toMatchObject({ round: 1, selfCard: { id: 1 } });

  await play.reload();
  await play.until(() => !!play.find(VIEW), 'the table is still there', 30);
  expect(play.text(VIEW)).toContain('第2回合');
  // The raised card is played as the time runs out.
  const raised = table(play).cards_me.find(({ node }) => node.active)!;
  // The card is raised but the play button is left alone. Its id is read now, because the hand
  // changes once the round is over.
  raised.onClick();
  const { id } = raised.getConf()!;
  await play.until(() => playerData.minigameCardData.curRound === 3, 'the round is over', 60);
  expect(playerData.minigameCardData.lastRound?.selfCard?.id).toBe(id);
  // Nobody plays: the server does it for both.
  await play.until(() => play.views().includes('card_over_view'), 'the time is up five times', 200);
});

test('a contest comes from time to time, with plays and points of its own', async () => {
  const play = await startPlay();
  play.player.info.level = 25;
  ageArea(play.player, 33);
  await play.reload();
  await play.run(0.5);
  await play.tap('activityList/更多', 0.5);
  await play.tap('百兽大赛', 1);
  await play.tap('card_contest/开始', 1);
  // Starting in the contest takes a play from the contest record and leaves the five of the
  // ordinary duel.
  expect([recordOf<CardRecord>(play, CONTEST).plays, recordOf<CardRecord>(play, DUEL).plays]).toEqual([4, 5]);

  // A match of the contest goes on when the game is opened anew.
  await play.tap(`${VIEW}/back`, 1);
  // The practice duel just left is still open when the match is asked for. Bob queues under the
  // contest's id, which keeps him apart from those who search in the ordinary duel.
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 25;
  bob.ask('cross.crossPokerHandler.onMatch', { actId: CONTEST, status: 1 });
  await play.wait(playerData.minigameCardData.requestMatch(true));
  await play.until(() => !!play.find(VIEW), 'they meet');
  await play.reload();
  await play.until(() => !!play.find(VIEW), 'the table is still there', 30);
  await playCard(play);
  await play.until(() => playerData.minigameCardData.curRound === 2, 'both have played', 40);

  // Without him the server plays on, while he looks at the duels of the park.
  await play.tap(`${VIEW}/back`, 1);
  // Leaving a match between players opens a question first, and the table stays until it is
  // confirmed.
  expect(play.find(VIEW), 'he is asked').toBeTruthy();
  await play.tap('commonMessageBox/确定', 1);
  await play.run(40);
  sysData.sysFuncOpen.goHome(Functions.CARD_DUEL);
  await play.run(1);
  // The match played in the contest has not touched the day's count of the ordinary duel.
  expect(play.text('card_select')).toContain('今日次数：5');
});

test('a duel that outlasts its contest is played to its end, and the next one can begin', async () => {
  // Starting a minute before midnight and waiting 40 seconds leaves the contest just enough time
  // for a match to begin before it ends.
  const play = await startPlay({ at: 'monday 23:59' });
  play.player.info.level = 25;
  ageArea(play.player, 35);
  await play.reload();
  await play.run(40);
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 25;
  bob.ask('cross.crossPokerHandler.onMatch', { actId: CONTEST, status: 1 });
  // The match request takes no activity id, so the contest has to be set on the duel data
  // beforehand.
  playerData.minigameCardData.actId = CONTEST;
  await play.wait(playerData.minigameCardData.requestMatch(true));
  await play.until(() => !playerData.activityData.activityMap.has(CONTEST), 'the contest is over', 60);
  const round = playerData.minigameCardData.curRound;
  // At least one round must be left, or there would be no step to round + 1 to look for.
  expect(round).toBeLessThan(5);
  await playCard(play);
  // Bob's remaining cards are not known here, as the server may have played some for him. Offering
  // all five ids for one round is harmless, because one is accepted and the others are refused.
  for (const id of [1, 2, 3, 4, 5])
    bob.ask('cross.crossPokerHandler.onPlayCard', { actId: CONTEST, id, round });
  await play.run(1);
  expect(playerData.minigameCardData.curRound, 'both have played').toBe(round + 1);

  await play.until(() => play.views().includes('card_over_view'), 'the duel is over', 200);
  await play.run(1.5);
  await play.tap('card_over_view/确定', 1);
  // Bob can queue again without an error, so the finished duel no longer holds him although its
  // contest has gone.
  expect(bob.ask('cross.crossPokerHandler.onMatch', { actId: DUEL, status: 1 }).errorCode).toBeFalsy();
});
