/*
 * Shows the ranking of teams page by page. The reply is a flat list of players, which teamsOf
 * pairs up into teams, reading time and damage from the text in valueStr through rankValues. The
 * view adds one row for each team, and scrolling to the bottom asks for the next page until the
 * data ends. Init has to run before any flush, as it makes the list and sets the view that sends
 * the requests.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { RankEntry } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { PageData } from '#state/page-data';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSpriteAni, timeConvert } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { ActivityTeamChallengeView } from './team-challenge-view';

/** Teams of a page. */
const PAGE = 5;

/**
 * Damage and players run in parallel: damage[i] belongs to players[i], and whoever reorders one
 * must reorder the other.
 */
interface RankedTeam {
  rank: number;
  /** Seconds for the whole run. */
  time: number;
  /** In the order of the players. */
  damage: readonly number[];
  players: readonly RankEntry[];
}

/** Seconds of the team, damage of the player, and whether he can be invited. */
export const rankValues = ({ valueStr = '' }: RankEntry): number[] =>
  [0, 1, 2].map(i => Number(valueStr.split(',')[i]) || 0);

/** Two entries are a team; who was alone stands there twice. */
export function teamsOf(entries: readonly RankEntry[]): RankedTeam[] {
  // Rounding down leaves out a last entry without a partner, so both players of a team are there
  // below.
  const teams = Array.from({ length: Math.floor(entries.length / 2) }, (_, i) =>
    entries.slice(2 * i, 2 * i + 2),
  );
  // Rank and time are read from the first of the two, damage from each. The texts '95,1200,1' and
  // '95,800,0' give time 95 and damage [1200, 800]; missing or unreadable parts count as 0.
  return teams.map(players => ({
    players,
    rank: players[0]!.value ?? 0,
    time: rankValues(players[0]!)[0]!,
    damage: players.map(player => rankValues(player)[1]!),
  }));
}

/** A member of a team on the list. */
export class ActivityTCRankPlayer extends Component {
  commonHead = ref(CommonHead);
  rname = ref(Label);
  titImg = ref(Sprite);
  fightScore = ref(Label);

  setData(player: RankEntry, damage: number): void {
    const { id, name = '', head, skins = {}, role_type, serverId } = player;
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.rname.text = plainText(name);
    const title = playerData.getTittle(skins);
    // The image is hidden for players without a title, so a reused row does not keep the one of
    // another player.
    this.titImg.node.active = !!title;
    if (title) setSpriteAni(title, this.titImg);
    this.fightScore.text = `伤害：${changeNumToK(damage, 1)}`;
  }
}

export class ActivityTCRankItem extends Component {
  /** Of the first three places. */
  rankIcon = refs(Node);
  rank = ref(Label);
  players = refs(ActivityTCRankPlayer);
  costTime = ref(Label);

  init({ rank, time, damage, players }: RankedTeam): void {
    // Each damage is tied to its player before sorting, which would otherwise mix them up. The
    // copy also leaves the team itself in its old order.
    const members = players.map((player, i) => ({ player, damage: damage[i] ?? 0 }));
    members.sort((a, b) => a.damage - b.damage);
    // The same id on both places means a single player, who is then shown once, with the second
    // place hidden.
    const isAlone = members[0]?.player.id === members[1]?.player.id;
    const shown = isAlone ? members.slice(0, 1) : members;
    for (const [i, item] of this.players.entries()) {
      const member = shown[i];
      item.node.active = !!member;
      if (member) item.setData(member.player, member.damage);
    }
    for (const [i, icon] of this.rankIcon.entries()) icon.active = i + 1 === rank;
    // The number appears only beyond the places that have an icon. Rank 0, from an entry without a
    // value, shows neither.
    this.rank.node.active = rank > this.rankIcon.length;
    this.rank.text = String(rank);
    this.costTime.text = `总时间${timeConvert(time)}`;
  }
}

/** The teams that have passed a difficulty, the fastest first. */
export class ActivityTCRankView extends HalfFullScreenView {
  diffTips = ref(Label);
  actTCRankSV = ref(ScrollView);
  actTCRankItem = ref(Prefab);
  nothingTips = ref(Node);
  _view!: ActivityTeamChallengeView;
  _tcRankList: RankedTeam[] = [];
  readonly #page = new PageData(1, PAGE);
  #list: XScrollView | null = null;
  #isLoading = false;

  override start(): void {
    this.actTCRankSV.node.on('scroll-to-bottom', this.scrollToBottom, this);
  }

  override onDestroy(): void {
    this.#list?.destroy();
  }

  init(diff: number, view: ActivityTeamChallengeView): void {
    this.#list ??= new XScrollView(this.actTCRankSV);
    this._view = view;
    this.diffTips.text = `排行榜-${sysData.sysActTeamChallenge.getDiffText(diff)}`;
    this.#page.reset(1, PAGE);
    this._tcRankList = [];
    this.nothingTips.active = false;
    void this.flushTCRankList();
  }

  async flushTCRankList(): Promise<void> {
    // One request at a time: the page moves on only after the reply, so a second scroll event
    // during the wait would fetch the same teams again.
    if (this.#isLoading) return;
    this.#isLoading = true;
    const teams = await this.getTeamChallengeRankData();
    this.#isLoading = false;
    // The view may have been closed during the wait, and its nodes must not be touched then.
    if (!this.valid) return;
    this._tcRankList.push(...teams);
    for (const team of teams) {
      const slot = this.#list!.add(this.actTCRankItem);
      slot.initCallback = () => slot.scrollItem!.getComponent(ActivityTCRankItem)!.init(team);
    }
    // Moves on only if teams came, so after a failed request the next scroll asks for the same
    // page again.
    if (teams.length > 0) this.#page.nextPage();
    // Judged by all teams so far, so an empty later page does not bring up the tip below a filled
    // list.
    this.nothingTips.active = this._tcRankList.length === 0;
  }

  /** Of the next page. */
  async getTeamChallengeRankData(): Promise<RankedTeam[]> {
    const { startPos, endPos } = this.#page.getPageIndex();
    const reply = await this._view.requestRankInfo(startPos + 1, endPos + 1, this._view.curDiff);
    // No reply is not the end of the ranking: pageFinish stays as it is.
    if (!reply) return [];
    const { list = [] } = reply;
    if (list.length < PAGE) this.#page.pageFinish = true;
    return teamsOf(list);
  }

  scrollToBottom(): void {
    if (!this.#page.pageFinish) void this.flushTCRankList();
  }
}
