/*
 * Shows four tabs, the scores and the rewards of guilds and of players, with three seats on top, a
 * list below and the player's own row. `init` reads the reward bands and opens the first tab; each
 * opening loads rows through `getRankInfo`, puts the first three on the seats and the others into
 * the list. On the score tabs, reaching the bottom adds a page to the ranking kept by kind, which
 * also supplies the own rank and the seats of the reward tabs. Both ways of loading share one
 * `beginLoad` and one paging flag, so a late answer for a tab already left is dropped.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { Widget } from '#engine/ui/widget';
import type { RankEntry } from '#messages/records/player-show';
import { CCError } from '#startup/cc-log';
import { beginLoad } from '#state/latest-load';
import { PageData } from '#state/page-data';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { XScrollView } from '../../lists/x-scroll-view';
import { HalfFullScreenView } from '../../views/half-full-screen-view';
import { CommonDRankItem, CommonDRankType, type RankRow } from './common-d-rank-item';
import { PlayerRankItem } from './player-rank-item';
import type { RewardBand } from './rank-reward-item';

/** The tabs; the first stands at 1. */
export const CommonDRankViewType = {
  NONE: 0,
  GUILD_SCORE: 1,
  SELF_SCORE: 2,
  GUILD_AWARD: 3,
  SELF_AWARD: 4,
} as const;
export type CommonDRankViewType = (typeof CommonDRankViewType)[keyof typeof CommonDRankViewType];

const { GUILD_SCORE, SELF_SCORE, GUILD_AWARD } = CommonDRankViewType;

const isOfGuilds = (type: CommonDRankViewType): boolean => type === GUILD_SCORE || type === GUILD_AWARD;
const showsScores = (type: CommonDRankViewType): boolean => type === GUILD_SCORE || type === SELF_SCORE;

export interface TopList {
  /**
   * Best first, as the ranks are counted from the position. Later pages are pushed into this very
   * array, so the opener should not hand over one that it uses elsewhere.
   */
  list: RankEntry[];
  totalLen?: number;
  /** Of the player or of the own guild; 0 for none. */
  selfRank?: number;
}

/**
 * Also tells the end of a ranking: a page with fewer entries is the last.
 */
const PAGE = 10;
const SEATS = 3;

/** Of the header with the three seats and of the list below it. */
const tops = { compact: [131, 514], full: [190, 573] } as const;

/** For the kinds that `getTopList` knows. */
const GUILDS = 1;
const PLAYERS = 2;
/** For the kinds of rewards, which are numbered the other way round. */
const PLAYER_REWARDS = 1;
const GUILD_REWARDS = 2;

/**
 * A ranking of guilds and players with the rewards of both. The opener plugs in where the data comes from, shows the
 * view and calls `init` last.
 */
export class CommonDRankView extends HalfFullScreenView {
  rankSV = ref(ScrollView);
  rankScoreItem = ref(Prefab);
  /**
   * In the order of the seats, the first rank at index 0.
   */
  playerRanks = refs(PlayerRankItem);
  selfRank = ref(CommonDRankItem);
  title = ref(Label);
  /**
   * The tab of type n stands at index n - 1, as do its label and name.
   */
  toggle = refs(Toggle);
  toggleLabel = refs(Label);
  serverBtn = ref(Node);
  theme = ref(Node);
  toggleName = ['公会排行', '个人排行', '公会奖励', '个人奖励'];
  /** What it takes to get on the list; "#{1}" stands for the value. */
  conditionTxt = '';
  unit = '积分';
  /**
   * Set before a tab's rows are loaded, so taps and scrolling already go by the new tab.
   */
  _viewType: CommonDRankViewType = CommonDRankViewType.NONE;
  _noGuild = false;

  /** Positions count from 0, both ends belong to the page. */
  getTopList: ((kind: number, first: number, last: number) => Promise<TopList | null | undefined>) | null =
    null;
  getSelfScore: (() => number) | null = null;
  getGuildScore: (() => number) | null = null;
  /**
   * Gets rank -1 for a player or guild without a rank; nothing returned counts as no reward.
   */
  getRankRewardRef: ((kind: number, rank: number) => readonly ItemPair[] | undefined) | null = null;
  getRewardRef: ((kind: number) => readonly RewardBand[]) | null = null;
  showServerList: (() => void) | null = null;

  readonly #pageData = new PageData(1, PAGE);
  /**
   * Also true while a tab's first page loads. This keeps scrolling in the emptied list from asking
   * for a second page too early.
   */
  #isPaging = false;
  #list: XScrollView | null = null;
  /** By kind, as they came last. */
  readonly #rankings = new Map<number, TopList>();
  /**
   * By kind of reward. Filled in `init` only, so bands that change later show after another
   * `init`.
   */
  readonly #bands = new Map<number, readonly RewardBand[]>();

  override start(): void {
    this.rankSV.node.on('scroll-to-bottom', this.scrollToBottom, this);
  }

  init(noGuild = false, isCompact = false): void {
    this._noGuild = noGuild;
    const [header, list] = isCompact ? tops.compact : tops.full;
    this.theme.getComponent(Widget)!.top = header;
    this.rankSV.getComponent(Widget)!.top = list;
    // A repeated `init` goes on with the same list.
    this.#list ??= new XScrollView(this.rankSV);
    if (!noGuild) this.#bands.set(GUILD_REWARDS, this.getRewardRef?.(GUILD_REWARDS) ?? []);
    this.#bands.set(PLAYER_REWARDS, this.getRewardRef?.(PLAYER_REWARDS) ?? []);
    for (const type of [GUILD_SCORE, GUILD_AWARD]) this.toggle[type - 1]!.node.active = !noGuild;
    this.serverBtn.active = !isCompact;
    for (const [i, label] of this.toggleLabel.entries()) label.text = this.toggleName[i] ?? '';
    const first = noGuild ? SELF_SCORE : GUILD_SCORE;
    this.toggle[first - 1]!.checked = true;
    // Comes last because loading a reward tab reads the bands set above. It skips the comparison
    // in `onClickToggle`, so another `init` loads the tab afresh.
    this.#open(first);
  }

  onClickToggle(_event: unknown, data: string): void {
    const type = Number(data) as CommonDRankViewType;
    // A tap on the open tab neither reloads it nor loses the pages already added.
    if (type !== this._viewType) this.#open(type);
  }

  onclickMatchServer(): void {
    this.showServerList?.();
  }

  /** The next page of the tabs that show scores. */
  scrollToBottom(): void {
    const isScore = showsScores(this._viewType);
    if (isScore && !this.#pageData.pageFinish && !this.#isPaging) void this.#addPage(this._viewType);
  }

  #open(type: CommonDRankViewType): void {
    this._viewType = type;
    void this.flushCommonDRankView(type);
  }

  async flushCommonDRankView(type: CommonDRankViewType): Promise<void> {
    const list = this.#list;
    const isWanted = beginLoad(this);
    // Emptied before the wait, so that rows of the previous tab do not stand under the new one.
    list?.clear();
    this.#isPaging = true;
    const rows = await this.getRankInfo(type);
    // The flag is left alone here, since it then belongs to the newer load.
    if (this.node.ending || !isWanted()) return;
    this.#isPaging = false;
    // `getRankInfo` has fetched page 1 by fixed positions, so the next scroll has to ask for page
    // 2.
    this.#pageData.nextPage();
    // Of ten scores the ranks 4 to 10 go into the list. On a reward tab the three places are cut
    // off and all the bands remain.
    this.#addRows(rows.slice(SEATS));
    const isGuild = isOfGuilds(type);
    for (const [seat, item] of this.playerRanks.entries()) {
      item.conditionTxt = this.conditionTxt;
      // With fewer than three rows the seat gets no player.
      item.setData(seat, rows[seat]?.playerShow, '积分', isGuild);
    }
    const own = this.getSelfRankInfo(type);
    this.selfRank.node.active = !!own;
    if (own) this.selfRank.init(own, this.conditionTxt);
    this.rankSV.scrollToTop();
  }

  async getRankInfo(type: CommonDRankViewType): Promise<RankRow[]> {
    if (!this.getTopList) {
      CCError('请添加排行信息接口');
      return [];
    }
    this.#pageData.reset(1, PAGE);
    const isGuild = isOfGuilds(type);
    const kind = isGuild ? GUILDS : PLAYERS;
    if (showsScores(type)) {
      const ranking = await this.getTopList(kind, 0, PAGE - 1);
      // Later pages continue this one only.
      if (ranking) this.#rankings.set(kind, ranking);
      else this.#rankings.delete(kind);
      return (ranking?.list ?? []).map((entry, i) => rowOf(entry, i + 1, isGuild));
    }
    // The seats of a reward tab need only the leaders, so a ranking kept from the score tab will
    // do. The score tab itself asks anew each time and replaces what is kept.
    const ranking = this.#rankings.get(kind) ?? (await this.getTopList(kind, 0, SEATS));
    if (ranking) this.#rankings.set(kind, ranking);
    // Makes three rows even where nobody holds a place; otherwise the cut after the seats would
    // swallow reward bands.
    const places = Array.from({ length: SEATS }, (_, i) => rowOf(ranking?.list[i], i + 1, isGuild));
    const bands = this.#bands.get(isGuild ? GUILD_REWARDS : PLAYER_REWARDS) ?? [];
    return [...places, ...bands.map(rewardRowOf)];
  }

  /** Nothing when the opener has not plugged in all that it takes. */
  getSelfRankInfo(type: CommonDRankViewType): RankRow | undefined {
    // Taken out of the view and called without `this`, so functions plugged in here must not rely
    // on it.
    const { getSelfScore, getGuildScore, getRankRewardRef } = this;
    if (!getSelfScore) CCError('请添加获取自己积分接口');
    if (!getGuildScore && !this._noGuild) CCError('请添加获取公会积分接口');
    if (!getRankRewardRef) CCError('请添加获取奖励配置接口');
    if (!getSelfScore || !getRankRewardRef || (!getGuildScore && !this._noGuild)) return undefined;
    const isGuild = isOfGuilds(type);
    // Turns both 0 and a missing rank into -1, which is how a row says that there is none.
    const rank = this.#rankings.get(isGuild ? GUILDS : PLAYERS)?.selfRank || -1;
    if (showsScores(type)) {
      const playerShow = playerData.getPlayerShow();
      const score = isGuild ? getGuildScore?.() || 0 : getSelfScore();
      // The score comes after the spread so that it wins over the value in the player's own entry.
      return { ...rowOf(playerShow, rank, isGuild), score };
    }
    const reward = getRankRewardRef(isGuild ? GUILD_REWARDS : PLAYER_REWARDS, rank) ?? [];
    return { type: CommonDRankType.AWARD, rank: [rank], items: reward };
  }

  async #addPage(type: CommonDRankViewType): Promise<void> {
    if (!this.getTopList) {
      CCError('请添加排行信息接口');
      return;
    }
    const isGuild = isOfGuilds(type);
    const kind = isGuild ? GUILDS : PLAYERS;
    const { startPos, endPos } = this.#pageData.getPageIndex();
    const isWanted = beginLoad(this);
    this.#isPaging = true;
    const page = await this.getTopList(kind, startPos, endPos);
    if (this.node.ending || !isWanted()) return;
    this.#isPaging = false;
    const ranking = this.#rankings.get(kind);
    // Without an answer the page is not advanced, so the next scroll asks for the same positions
    // again.
    if (!page || !ranking) return;
    // A ranking of exactly 20 takes a third request, whose empty page ends it.
    if (page.list.length < PAGE) this.#pageData.pageFinish = true;
    // Read before the push, as the new ranks count on from it: after 10 entries the next page
    // starts at rank 11.
    const before = ranking.list.length;
    ranking.list.push(...page.list);
    this.#addRows(page.list.map((entry, i) => rowOf(entry, before + i + 1, isGuild)));
    this.#pageData.nextPage();
  }

  #addRows(rows: readonly RankRow[]): void {
    for (const row of rows) {
      const slot = this.#list?.add<RankRow>(this.rankScoreItem);
      if (!slot) return;
      slot.data = row;
      // Runs when the list has a node for the row, so the condition text is the one set by then.
      slot.initCallback = ({ scrollItem, data }) =>
        scrollItem?.getComponentInChildren(CommonDRankItem)?.init(data, this.conditionTxt);
    }
  }
}

/**
 * Without an entry the row stands for a vacant place that still has its rank.
 */
function rowOf(entry: RankEntry | undefined, rank: number, isGuild: boolean): RankRow {
  const type = isGuild ? CommonDRankType.GUILD : CommonDRankType.SELF;
  return { type, rank: [rank], playerShow: entry, score: entry?.value, server: entry?.serverName };
}

function rewardRowOf({ section: [first, last], reward }: RewardBand): RankRow {
  // A band from 4 to 10 keeps both ends and shows as "4-10"; one from 2 to 2 becomes the single
  // rank 2.
  const rank = first === last ? [first] : [first, last];
  return { type: CommonDRankType.AWARD, rank, items: reward };
}
