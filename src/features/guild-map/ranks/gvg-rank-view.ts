/*
 * Shows four tabs over two rankings, guilds and players, each with a score tab and a reward tab. A
 * tab change runs `flushGvgRankView`: `getRankInfo` builds the rows, the first three go to the
 * podium seats and the rest to the scroll list, and the player's own row is drawn last. Server
 * replies are kept in the host's `gvgData`, so the reward tabs can use what a score tab has
 * fetched. Score tabs grow page by page when the list is scrolled to its end. The same load token
 * and `#isAsking` flag serve both kinds of request.
 */
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import type { MapRankEntry } from '#messages/records/guild-map';
import { gameApi } from '#startup/game-api';
import { beginLoad } from '#state/latest-load';
import { PageData } from '#state/page-data';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { PlayerRankItem } from '#ui/common/ranks/player-rank-item';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { GvgData } from '../gvg-data';
import { GvgRankViewType, RankedList, RankRewardType } from '../kinds';
import { GvgRankItem, GvgRankType, type RankRow } from './gvg-rank-item';

const { GUILD_SCORE, SELF_SCORE, GUILD_AWARD } = GvgRankViewType;
const PAGE = 10;
/**
 * Number of leading rows that go to the podium. `getRankInfo` must put at least this many before
 * the rewards, or `flushGvgRankView` would cut rewards off.
 */
const PODIUM = 3;

/** What the ranking needs of the map; the season may be over already. */
export interface RankHost {
  gvgData: GvgData;
  showGvgServerList(): void;
}

/** Guilds and players by their score, and what their places bring. */
export class GvgRankView extends HalfFullScreenView {
  rankSV = ref(ScrollView);
  rankScoreItem = ref(Prefab);
  playerRanks = refs(PlayerRankItem);
  selfRank = ref(GvgRankItem);
  #host!: RankHost;
  #tab: number = GvgRankViewType.NONE;
  #list: XScrollView | null = null;
  /**
   * Rows below the podium only; paging appends to them.
   */
  #rows: RankRow[] = [];
  /** A page is on its way. */
  #isAsking = false;
  readonly #page = new PageData(1, PAGE);

  override start(): void {
    // Passes the handler without binding, which works because `scrollToBottom` is an arrow field.
    this.rankSV.node.on('scroll-to-bottom', this.scrollToBottom);
  }

  async init(host: RankHost): Promise<void> {
    this.#host = host;
    this.#tab = GUILD_SCORE;
    await this.flushGvgRankView(GUILD_SCORE);
  }

  async onClickToggle(_event: unknown, number: string): Promise<void> {
    const tab = Number(number);
    if (tab === this.#tab) return;
    // Set before the wait, so that a second tap on the same tab is ignored while the first is
    // still loading.
    this.#tab = tab;
    await this.flushGvgRankView(tab);
  }

  onclickMatchServer(): void {
    this.#host.showGvgServerList();
  }

  get #data(): GvgData {
    return this.#host.gvgData;
  }

  async flushGvgRankView(tab: number): Promise<void> {
    // Takes the load token for this view. A page still on its way from `getGvgRankNextPageData` is
    // dropped by this as well, so its rows can't end up under another tab.
    const isWanted = beginLoad(this);
    this.#isAsking = true;
    const rows = await this.getRankInfo(tab);
    // Another tab may have been chosen meanwhile.
    if (!this.valid || !isWanted()) return;
    // An outdated call has returned above without clearing the flag, because by then the flag
    // belongs to the newer request.
    this.#isAsking = false;
    // The first page is in, so the next scroll has to ask for the second.
    this.#page.nextPage();
    this.#rows = rows.slice(PODIUM);
    const isGuild = isOfGuilds(tab);
    // Read after `getRankInfo`, which may have just stored the reply. With nothing held, the
    // podium and the own row are hidden.
    const isKnown = !!(isGuild ? this.#data.gvgGuildRankData : this.#data.gvgPersonalRankData);
    for (const [i, seat] of this.playerRanks.entries()) {
      seat.setData(i, rows[i]?.playerShow, '积分', isGuild);
      seat.node.active = isKnown;
    }
    this.#draw();
    this.selfRank.node.active = isKnown;
    // Comes after the rows were built, because `#rowOf` may have updated the own guild's score
    // that is read here.
    this.selfRank.init(this.getSelfRankInfo(tab));
    this.rankSV.scrollToTop();
  }

  #draw(): void {
    this.#list ??= new XScrollView(this.rankSV);
    this.#list.showRows(this.#rows, this.rankScoreItem, GvgRankItem, (item, row) => item.init(row));
  }

  async getRankInfo(tab: number): Promise<RankRow[]> {
    // Back to the first page before the wait, whichever tab is chosen.
    this.#page.reset(1, PAGE);
    const isGuild = isOfGuilds(tab);
    if (tab === GUILD_SCORE || tab === SELF_SCORE) {
      // Score tabs ask anew each time they are opened, even if a list is held.
      const list = await this.#ask(isGuild, 0, PAGE - 1);
      return list.map((entry, i) => this.#rowOf(isGuild, entry, i + 1));
    }
    const held = isGuild ? this.#data.gvgGuildRankData : this.#data.gvgPersonalRankData;
    // Reward tabs make do with a held list, since they need no more than the top three of it.
    const list = held?.list ?? (await this.#ask(isGuild, 0, PODIUM));
    // Makes exactly three rows even from a shorter list. With one guild ranked, places 2 and 3
    // become rows without `playerShow`, and the first reward row still lands at index 3, just
    // behind the podium.
    const podium = Array.from({ length: PODIUM }, (_, i) => this.#rowOf(isGuild, list[i], i + 1));
    const type = isGuild ? RankRewardType.guild : RankRewardType.player;
    const rewards = sysData.sysCrossGVG.crossGVGRankingRewardMap.get(type) ?? [];
    return [
      ...podium,
      ...rewards
        .filter(({ mapId }) => mapId === this.#data.mapId)
        .map(({ section: [first, last], reward }) => ({
          type: GvgRankType.AWARD,
          rank: first === last ? first : ([first, last] as const),
          items: reward,
        })),
    ];
  }

  /** The first page; what is known of it stays known while the map is open. */
  async #ask(isGuild: boolean, startPos: number, endPos: number): Promise<MapRankEntry[]> {
    const reply = await gameApi.gvgApi.getToplist(
      isGuild ? RankedList.guilds : RankedList.players,
      startPos,
      endPos,
    );
    // Replaces what was held, also when there is no reply. `flushGvgRankView` then finds nothing
    // and hides the podium and the own row.
    this.#data[isGuild ? 'gvgGuildRankData' : 'gvgPersonalRankData'] = reply;
    return reply?.list ?? [];
  }

  #rowOf(isGuild: boolean, entry: MapRankEntry | undefined, rank: number): RankRow {
    const { value: score = 0, serverName: server = '', guildId } = entry ?? {};
    const { gvgViewData } = this.#data;
    // Side effect: when the player's guild turns up in the list, its fresher score is copied into
    // the shared view data, from where `getSelfRankInfo` takes it.
    if (isGuild && guildId && guildId === playerData.guild.guilddata?.gid && gvgViewData?.guild)
      gvgViewData.guild.score = score;
    const type = isGuild ? GvgRankType.GUILD : GvgRankType.SELF;
    return { type, rank, score, server, ...(entry && { playerShow: entry }) };
  }

  getSelfRankInfo(tab: number): RankRow {
    const isGuild = isOfGuilds(tab);
    const held = isGuild ? this.#data.gvgGuildRankData : this.#data.gvgPersonalRankData;
    // A missing place and 0 both become -1, which the item shows as not ranked and which brings no
    // rewards.
    const rank = held?.selfRank || -1;
    if (tab !== GUILD_SCORE && tab !== SELF_SCORE) {
      const type = isGuild ? RankRewardType.guild : RankRewardType.player;
      const items = sysData.sysCrossGVG.getRankAward(type, rank, this.#data.mapId);
      return { type: GvgRankType.AWARD, rank, items };
    }
    const { gvgViewData } = this.#data;
    const { name, flag1, flag2 } = playerData.guild.guilddata ?? {};
    return {
      type: isGuild ? GvgRankType.GUILD : GvgRankType.SELF,
      rank,
      playerShow: { ...playerData.getPlayerShow(), guildName: name, guildFlag1: flag1, guildFlag2: flag2 },
      score: (isGuild ? gvgViewData?.guild?.score : gvgViewData?.score) ?? 0,
      server: playerData.role.areaName,
    };
  }

  scrollToBottom = (): void => void this.getGvgRankNextPageData(this.#tab);

  async getGvgRankNextPageData(tab: number): Promise<void> {
    const isGuild = isOfGuilds(tab);
    const held = isGuild ? this.#data.gvgGuildRankData : this.#data.gvgPersonalRankData;
    // Reward tabs have no further pages. A request in progress also blocks, because reaching the
    // bottom can be reported again before the reply has come.
    if ((tab !== GUILD_SCORE && tab !== SELF_SCORE) || this.#page.pageFinish || this.#isAsking || !held)
      return;
    const { startPos, endPos } = this.#page.getPageIndex();
    const isWanted = beginLoad(this);
    this.#isAsking = true;
    const type = isGuild ? RankedList.guilds : RankedList.players;
    const reply = await gameApi.gvgApi.getToplist(type, startPos, endPos);
    if (!this.valid || !isWanted()) return;
    this.#isAsking = false;
    // The flag is down but the page has not moved on, so the next scroll to the bottom asks for
    // the same page again.
    if (!reply) return;
    const { list = [] } = reply;
    // A short page is the last one. If the ranking ends on a full page of ten, one more request
    // brings an empty list and ends it.
    this.#page.pageFinish = list.length < PAGE;
    held.list = [...(held.list ?? []), ...list];
    // Positions count from 0 and places from 1: with `startPos` 10 the first new entry is place
    // 11.
    this.#rows.push(...list.map((entry, i) => this.#rowOf(isGuild, entry, startPos + i + 1)));
    this.#draw();
    this.#page.nextPage();
  }
}

const isOfGuilds = (tab: number): boolean => tab === GUILD_SCORE || tab === GUILD_AWARD;
