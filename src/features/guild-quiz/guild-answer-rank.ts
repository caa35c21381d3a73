/*
 * Draws two leaderboards in one view: the first three places go to the podium, the rest to list
 * rows, and the player's own standing to a separate row. Guilds are fetched anew whenever their
 * tab is shown. Players are fetched in pages that pile up in memory, and coming back to their tab
 * draws from those without asking. Replies come after a wait, so they are drawn only if their tab
 * is still the open one.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import { GameRoute } from '#messages/game-route';
import type { QuizGuild, QuizPlayer } from '#messages/records/quiz-contest';
import { gameApi } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';
import { PlayerRankItem } from '#ui/common/ranks/player-rank-item';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';

/** Places that stand on the podium, and players on a page. */
const SEATS = 3;
const PAGE = 20;

/**
 * Serves both as the index of the tab and as the state a row's switch is set to.
 */
const GUILD = 0;
const PLAYER = 1;

/** A guild or a player with the right answers. */
export class GuildAnswerRankItem extends Component {
  txt_rank = ref(Label);
  txt_name = ref(Label);
  txt_hurt = ref(Label);
  flag = ref(GuildFlagItem);
  comHead = ref(CommonHead);

  setData(index: number, row: QuizGuild, prefix = ''): void {
    this.setData4GuildInfo(index, row, prefix);
  }

  /**
   * Takes a zero-based index: 0 reads as 1, and a negative one as not on the board.
   */
  setData4GuildInfo(
    index: number,
    { name = '', score = 0, flag1 = 0, flag2 = 0 }: QuizGuild,
    prefix = '',
  ): void {
    this.#show(GUILD, index < 0 ? '未上榜' : String(index + 1), name, score, prefix);
    this.flag.init(flag1, flag2);
  }

  setData4Player(index: number, { showInfo = {}, score = 0 }: QuizPlayer, prefix = ''): void {
    const { id, name = '', head, role_type } = showInfo;
    this.#show(PLAYER, String(index + 1), name, score, prefix);
    this.comHead.init(id, head, undefined, role_type);
  }

  /**
   * Takes a rank counted from 1, where 0 means unranked, unlike the methods above, which take an
   * index.
   */
  setData4PlayerInfo(
    rank: number,
    score: number,
    {
      id,
      name = '',
      head,
      frame,
      role_type,
    }: { id?: number; name?: string; head?: string; frame?: number; role_type?: number },
    prefix = '',
  ): void {
    this.#show(PLAYER, rank === 0 ? '未上榜' : String(rank), name, score, prefix);
    this.comHead.init(id, head, frame, role_type);
  }

  get comState(): CommonStateSwitch {
    return this.getComponent(CommonStateSwitch)!;
  }

  #show(state: number, rank: string, name: string, score: number, prefix: string): void {
    this.comState.state = state;
    this.txt_rank.text = rank;
    this.txt_name.text = name;
    this.txt_hurt.text = `${prefix}${changeNumToK(score, 1)}`;
  }
}

/** Who has answered best: the guilds, and the players. */
export class GuildAnswerRank extends ViewObject {
  scrollView = ref(RowList);
  svPlayer = ref(ScrollView);
  playerRow = ref(Prefab);
  nothing = ref(Node);
  tabs = refs(Toggle);
  comTopPlayer = refs(PlayerRankItem);
  own = ref(GuildAnswerRankItem);
  txt_title = ref(Label);
  /** Players of the pages that have been read, and whether those are all. */
  #players: QuizPlayer[] = [];
  /**
   * Set by a page shorter than PAGE; scrolling on then asks for nothing.
   */
  #isWhole = false;
  /**
   * Comes with each page and is replaced by the latest.
   */
  #self = { rank: 0, score: 0 };
  #list: XScrollView | null = null;
  #tab = GUILD;

  override onLoad(): void {
    this.svPlayer.node.on('scroll-to-bottom', this.#readOn, this);
  }

  init(): void {
    this.tabs[GUILD]!.checked = true;
    void this.#showGuilds();
  }

  override refresh(): void {
    this.#show();
  }

  /**
   * The page is blanked at once, since what belongs on it may still have to be fetched.
   */
  onClickToggle(_event: unknown, data: string): void {
    this.#tab = Number(data);
    this.#open();
    this.#show();
  }

  #show(): void {
    if (this.#tab === GUILD) void this.#showGuilds();
    else if (this.#players.length > 0) this.#showPlayers();
    else void this.#readOn();
  }

  /** An empty page, until it is known who is on it. */
  #open(count?: number): void {
    for (const { node } of [...this.comTopPlayer, this.own]) node.active = false;
    this.tabs[this.#tab]!.checked = true;
    // Called without a count, this hides the notice, as undefined is not 0.
    this.nothing.active = count === 0;
    this.txt_title.text = this.#tab === GUILD ? '公会排行' : '个人排行';
  }

  async #showGuilds(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossQuizContestHandler_getGuildTopList, {});
    // The tab may have changed during the wait; going on would draw guilds over the players' page.
    if (!reply || !this.valid || this.#tab !== GUILD) return;
    const { list = [], selfInfo, selfRank = 0 } = reply;
    this.#open(list.length);
    // Their leaders stand for them.
    const entries = list
      .slice(0, SEATS)
      .map(({ name: guildName, flag1: guildFlag1, flag2: guildFlag2, score: value, leader }) => {
        return { ...leader, guildName, guildFlag1, guildFlag2, value };
      });
    // With fewer than three guilds, the seats left over are given undefined.
    for (const [seat, item] of this.comTopPlayer.entries()) item.setData(seat, entries[seat], '答对:', true);
    // The slice starts at index 3, so SEATS is added back: list row 0 reads as place 4.
    this.scrollView.showRows(list.slice(SEATS), GuildAnswerRankItem, (row, guild, i) =>
      row.setData(i + SEATS, guild),
    );
    this.own.node.active = !!selfInfo;
    // selfRank counts from 1 while the row wants an index; a missing rank gives 0 - 1 = -1, shown
    // as unranked.
    if (selfInfo) this.own.setData4GuildInfo(selfRank - 1, selfInfo);
  }

  /** The first page of the players, or the next one once the player has come to the end of the list. */
  readonly #readOn = oneAtATime(async () => {
    if (this.#isWhole) return;
    const startPos = this.#players.length;
    // Both ends are included: with nothing read the range is 0 to 19, after one full page 20 to
    // 39.
    const page = { startPos, endPos: startPos + PAGE - 1 };
    const reply = await gameApi.ask(GameRoute.cross_crossQuizContestHandler_getPlayerTopList, page);
    if (!reply || !this.valid) return;
    const { list = [], selfScore: score = 0, selfRank: rank = 0 } = reply;
    // A total of exactly 20 looks unfinished after the first page; the next request then brings an
    // empty list and settles it.
    this.#isWhole = list.length < PAGE;
    this.#players.push(...list);
    this.#self = { rank, score };
    // The page is kept even if the guilds' tab is open by now; only the drawing waits.
    if (this.#tab === PLAYER) this.#showPlayers();
  });

  #showPlayers(): void {
    const players = this.#players;
    this.#open(players.length);
    for (const [seat, item] of this.comTopPlayer.entries()) {
      const place = players[seat];
      item.setData(seat, place && { ...place.showInfo, value: place.score }, '答对:');
    }
    this.#list ??= new XScrollView(this.svPlayer);
    this.#list.showRows(players.slice(SEATS), this.playerRow, GuildAnswerRankItem, (row, player, i) =>
      row.setData4Player(i + SEATS, player),
    );
    const { id, name, head, role_type, skins } = playerData.getPlayerShow();
    this.own.node.active = true;
    this.own.setData4PlayerInfo(this.#self.rank, this.#self.score, {
      id,
      name,
      head,
      role_type,
      frame: playerData.getHeadF(skins),
    });
  }
}
