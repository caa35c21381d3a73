/*
 * Fills a ranking page: three seats on top, a list below, and the player's own line. `changeTab`
 * is the way in; it asks the server for the places, fills gaps in them from the reward bands and
 * keeps them for the seats and the list. The rewards tab needs the bands alone, and asks only
 * while no places are known.
 */
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { CommonDRankItem, CommonDRankType, type RankRow } from '#ui/common/ranks/common-d-rank-item';
import { PlayerRankItem } from '#ui/common/ranks/player-rank-item';
import type { RewardBand } from '#ui/common/ranks/rank-reward-item';
import { rankText } from '#ui/common/ranks/rank-values';
import { GuildFlag } from '#ui/common/slots';
import { XScrollView } from '#ui/lists/x-scroll-view';

export interface RankBand extends RewardBand {
  /** What these places take at least. */
  least?: number;
}

const SEATS = 3;
/** More are never listed. */
const PLACES = 100;
/**
 * The same number as `RankTab.rewards`; the two have to change together.
 */
const REWARDS = 2;

export class MinigameRankItem extends Component {
  content = ref(CommonDRankItem);
}

/** The first three, all others below them, and the player himself. */
export class MinigamePage extends Component {
  top_players = refs(PlayerRankItem);
  myRank = ref(Label);
  myName = ref(Label);
  myVal = ref(Label);
  mySever = ref(Label);
  head = ref(CommonHead);
  guildFlag = optional(GuildFlag);
  scr = ref(ScrollView);
  item = ref(Prefab);
  /**
   * Shown until the server answers, and after that if its reply has no value for the player.
   */
  ownValue = 0;
  #list: XScrollView | null = null;
  #places: RankEntry[] = [];
  /** The one that shows. */
  #tab = 0;

  async changeTab(
    tab: number,
    activityId: number,
    _kind: number,
    bands: readonly RankBand[],
    valueStr: string,
  ): Promise<void> {
    // Each call outdates the one before, even if it asks for nothing. Otherwise a late reply for
    // the places could replace the rewards that the player has turned to.
    const isWanted = beginLoad(this);
    // `#{1}` is no placeholder of this template; it stays in the text as it is for the seats and
    // rows.
    const condition = `上榜条件：\n${valueStr}达到#{1}`;
    // Places are asked for at every visit, since they change. For the rewards tab those at hand
    // will do.
    if (tab !== REWARDS || this.#places.length === 0) {
      // Before the first reply the rank is undefined, whereas 0 below stands for a reply that gave
      // none.
      if (this.#places.length === 0) this.#showOwn(undefined, this.ownValue);
      const reply = await gameApi.activityApi.onRankGet(activityId, 0, PLACES - 1);
      // The page may be gone, or another tab wanted, by the time the reply comes; what shows then
      // stays untouched.
      if (this.node.ending || !isWanted() || !reply) return;
      this.#places = placesOf(reply.list ?? [], bands);
      this.#showOwn(reply.selfRank ?? 0, reply.selfInfo?.value ?? this.ownValue);
      // Seats beyond the known places get undefined, so that they are emptied too.
      for (const [seat, item] of this.top_players.entries()) {
        item.conditionTxt = condition;
        item.setData(seat, this.#places[seat], valueStr === '积分' ? valueStr : `${valueStr}：`);
      }
    }
    // The first three have their seats above, so the list begins with the fourth.
    const rows = tab === REWARDS ? bands.map(rewardRowOf) : this.#places.slice(SEATS).map(rowOf);
    this.#list ??= new XScrollView(this.scr);
    this.#list.showRows(rows, this.item, MinigameRankItem, ({ content }, row) =>
      content.init(row, condition),
    );
    // Asking again for the same tab leaves the list where the player has scrolled it.
    if (tab !== this.#tab) this.scr.scrollToTop();
    this.#tab = tab;
  }

  #showOwn(rank: number | undefined, value: number): void {
    const own = playerData.getPlayerShow();
    this.myRank.text = rankText(rank);
    this.myName.text = own.name ?? '';
    this.myVal.text = changeNumToK(value, 1);
    this.mySever.text = own.serverName ? `[${own.serverName}]` : '';
    this.head.init(own.id, own.head, playerData.getHeadF(own.skins), own.role_type, false);
    const { guildFlag } = this;
    if (!guildFlag) return;
    guildFlag.node.active = !!own.guildName;
    if (own.guildName) guildFlag.init(own.guildFlag1 ?? 0, own.guildFlag2 ?? 0);
  }
}

/** Who has a place, and what the empty ones between them take. The server tells the place in `valueStr`. */
function placesOf(list: readonly RankEntry[], bands: readonly RankBand[]): RankEntry[] {
  // The reply may skip places, so entries are found by their place and not by their position in
  // the list.
  const byRank = new Map(list.map(entry => [Number(entry.valueStr), entry]));
  const asksForMore = bands.some(({ least }) => least);
  // If bands name a least value, places run to the end of the last band, so bands must come in
  // order. With a last band of 4 to 10 and one entry at place 2 there are 10 places; without least
  // values there are 2. The 0 keeps an empty list at no places.
  const last = asksForMore ? (bands.at(-1)?.section[1] ?? 0) : Math.max(0, ...byRank.keys());
  return Array.from({ length: Math.min(PLACES, last) }, (_, i) => {
    const band = bands.find(({ section: [first, end] }) => first <= i + 1 && i + 1 <= end);
    // An empty place has the id -1 and shows what its band asks for, or 0.
    return byRank.get(i + 1) ?? { id: -1, value: band?.least ?? 0 };
  });
}

/**
 * `index` counts from after the seats: 0 becomes rank 4.
 */
const rowOf = (entry: RankEntry, index: number): RankRow => ({
  type: CommonDRankType.SELF,
  rank: [index + SEATS + 1],
  playerShow: entry,
  score: entry.value,
  server: entry.serverName,
});

/**
 * A band of one place shows a single number: 4 to 4 gives [4], 4 to 10 gives [4, 10].
 */
const rewardRowOf = ({ section: [first, last], reward }: RankBand): RankRow => ({
  type: CommonDRankType.AWARD,
  rank: first === last ? [first] : [first, last],
  items: reward,
});
