/*
 * Fills the card duel views with made-up state so that they can be shown without a server. Records
 * and duel data are put in place before a view is opened or initialised, because the views are
 * drawn from them.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import type { CardContestView } from '#features/card-duel/card-contest-view';
import type { CardGameView } from '#features/card-duel/card-game-view';
import type { CardSelect } from '#features/card-duel/card-select';
import type { DuelCard } from '#messages/records/card-duel';
import { playerData } from '#state/player-data';

const DUEL = 10_200_001;
const CONTEST = 3_500_001;

const hand = (first: number): DuelCard[] =>
  [0, 1, 2, 3, 4].map(i => {
    // Types run through 1 to 4 and qualities through 6 to 8. With first 2, the fourth card has i =
    // 3, hence type 2, quality 8 and cid 28.
    const [type, quality] = [1 + ((first + i) % 4), 6 + ((first + i) % 3)];
    // Odd places get an edot that differs from dot, so both raised and plain cards are seen.
    return { id: i + 1, cid: 10 * type + quality, type, quality, dot: 5, edot: i % 2 ? 12 : 5 };
  });

export default {
  'view/card/card_select': (page: CardSelect) => {
    // The page handed in is given up, and the activity is opened in its container instead.
    page.node.destroy();
    runActivity(DUEL);
    playerData.actAlchemyData[DUEL] = { day: 1, plays: 3, wins: 2, score: 1280 };
    openAlone(DUEL);
  },
  'view/card/card_contest': (view: CardContestView) => {
    runActivity(CONTEST);
    playerData.actAlchemyData[CONTEST] = { day: 1, plays: 3, wins: 2, score: 1280 };
    view.init(CONTEST);
  },
  'view/card/card_game_view': (view: CardGameView) => {
    const { minigameCardData: duel } = playerData;
    // The opponent borrows the look of the own player but has another id and a long name.
    const other = { ...playerData.getPlayerShow(), id: 2, name: '雷霆老王雷霆老王' };
    duel.take({
      curRound: 3,
      curBuff: 1,
      nextBuff: 7,
      buffRounds: 2,
      selfWon: 1,
      otherWon: 1,
      other,
      selfCard: hand(0),
      otherCard: hand(2),
    });
    view.init(3);
  },
  'view/home/common/common_chat_view': () => {},
} satisfies Samples;
