// A duel with cards of four animals. On the screen: 百兽牌局; in messages: poker.

import { Component } from '#engine/component';
import { fetchRecord } from '#features/activities/records';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import type { PushOf } from '#messages/pushes';
import type { DuelRound } from '#messages/records/card-duel';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { MinigameCardData } from './card-data';
import { openCardGame } from './card-diffculty-view';
import type { CardGameView } from './card-game-view';
import { type CardRecord, MATCH } from './rows';
import { SysCard } from './sys-card';

/**
 * Merged into the shared interface, so that records of both activities are typed as CardRecord
 * wherever they are read.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.POKER_NORMAL]: CardRecord;
    [ACTIVITY_MODE_TYPE.POKER_ACTIVITY]: CardRecord;
  }
}

/**
 * MinigamePushPokerCard carries a face, MinigamePushPokerPlayCard a played round; the other three
 * only signal.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    MinigamePushPokerCard: [face: { playerId: number; faceId: number }];
    MinigamePushPokerPlayCard: [round: DuelRound];
    MinigameCardIntoBattle: [];
    MinigameDataUpdate: [];
    MinigameMatched: [];
  }
}

/** There is an opponent; or the player is back at a match that went on without him. */
function matched({ detail }: PushOf<'onPushPokerDetail'>): void {
  // Without detail there is no duel to take over. MinigameMatched goes out even if a match is
  // already on the screen, but then the duel's data stays untouched. Otherwise the old data is
  // reset before the new is taken, and both happen before the table opens and reads it.
  if (!detail) return;
  const { minigameCardData: duel } = playerData;
  const open = viewManage.getViewByName<CardGameView>('CardGameView');
  overallEventTarget.emit('MinigameMatched');
  if (open?._intoType === MATCH) return;
  duel.resetData();
  duel.take(detail);
  openCardGame(MATCH);
}

/** There are plays again. */
export class DuelDay extends Component {
  override onLoad(): void {
    // Runs at each day alarm, so the red dot follows the new day without a new login.
    const begin = () => playerData.minigameCardData.initDailyGameRed();
    overallEventTarget.on('updateDayAlarmClock', begin, this);
  }
}

/**
 * A function, so that each use gets a record of its own and changes to one don't show in another.
 */
const blank = (): CardRecord => ({ day: 0, plays: 0, wins: 0, score: 0 });

export default feature({
  player: { minigameCardData: MinigameCardData },
  tables: { sysCard: SysCard },
  activities: {
    [ACTIVITY_MODE_TYPE.POKER_NORMAL]: {
      page: 'view/card/card_select',
      button: { isFixed: true },
      blank,
      begin: fetchRecord,
      isRed: (_, record) => !!record && record.plays > 0,
    },
    [ACTIVITY_MODE_TYPE.POKER_ACTIVITY]: {
      view: 'view/card/card_contest',
      button: { hasCountdown: true },
      blank,
      begin: fetchRecord,
      isRed: (_, record) => !!record && record.plays > 0,
    },
  },
  pushes: {
    onPushPokerDetail: matched,
    // A push without a playerId counts as 0, which the table shows at the opponent's head unless
    // that is the player's own id.
    onPushPokerOne: ({ playerId = 0, faceId = 0 }) =>
      overallEventTarget.emit('MinigamePushPokerCard', { playerId, faceId }),
    onPushPokerPlayCard(round) {
      // The duel data takes the round before the event goes out, so that listeners already find it
      // there.
      playerData.minigameCardData.roundCame(round);
      overallEventTarget.emit('MinigamePushPokerPlayCard', round);
    },
  },
  opens: { [Functions.CARD_DUEL]: () => openAlone(playerData.minigameCardData.parkId) },
  onHome: [DuelDay],
  dots: {
    // The dot of the entry asks the duel data, while those of the activities look for plays left
    // in their record.
    [Functions.CARD_DUEL]: () => playerData.minigameCardData.redAlways(),
  },
  inPark: { [Functions.CARD_DUEL]: { prefab: 'view/card/park_entry', at: [-215, -400] } },
});
