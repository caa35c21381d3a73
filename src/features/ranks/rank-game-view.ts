/*
 * Shows one ranking at a time: the best on a podium, the others in a list, and the player's own
 * line. The page comes from `RankView` through `toRequest`, while the kind of ranking is read from
 * the toggles anew for each request. Every change ends in `refresh`, which first shows the page
 * without a ranking and then fills it with the reply. Replies that come too late are dropped.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { crossKind, ToplistType } from '#state/public-def/ranks';
import { setSpriteAni } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { PlayerRankItem } from '#ui/common/ranks/player-rank-item';
import { labelOf, ranked, rankText, valueTextOf } from '#ui/common/ranks/rank-values';
import { showPlaces } from '#ui/common/ranks/top-places';
import { GuildFlag } from '#ui/common/slots';
import { XScrollView } from '#ui/lists/x-scroll-view';
import type { RankView } from './rank-view';

/**
 * Replies of both routes are shown as this type, that of all servers included.
 */
type Ranking = ReplyOf<'area.areaHandler.getToplist'>;

/** Positions count from 0. */
const LAST = 99;

/** The page of all servers. */
const CROSS = 1;

const { fightScore, stage, tower, copyTrial, role_1, role_2, role_3 } = ToplistType;

/** In the order of the toggles. Only the first ones are kept across all servers. */
const general: readonly ToplistType[] = [fightScore, stage, tower, copyTrial];
/**
 * Leaves `fightScore` and `stage`; the toggles from index 2 on are hidden on that page.
 */
const ACROSS = 2;
const careers: readonly ToplistType[] = [role_1, role_2, role_3];

/** One ranking at a time, of the player's own server or of all. */
export class RankGameView extends Component {
  /** Lead to all players, and to those of one career. */
  button_list = refs(Toggle);
  node_all = ref(Node);
  /**
   * Must stand in the order of `general`, as `list_job_toggle` must in that of `careers`: `#type`
   * goes from one to the other by index.
   */
  list_all_toggle = refs(Toggle);
  node_job = ref(Node);
  list_job_toggle = refs(Toggle);
  rankItem = ref(Prefab);
  scr = ref(ScrollView);
  top_players = refs(PlayerRankItem);
  head = ref(CommonHead);
  myRank = ref(Label);
  myName = ref(Label);
  myVal = ref(Label);
  tittle = ref(Sprite);
  guildIcon = optional(GuildFlag);
  #page = 0;
  /**
   * Made when first shown and then reused for every ranking.
   */
  #list: XScrollView | null = null;

  toRequest(page: number, _rankView: RankView): void {
    this.#page = page;
    const toggles = this.list_all_toggle;
    for (const [i, { node }] of toggles.entries()) node.active = page !== CROSS || i < ACROSS;
    // A toggle that was just hidden may still be the checked one, say that of `tower`. Checking
    // the first one makes `#type` find index 0, so no ranking is asked for that isn't kept across
    // servers.
    if (!toggles.some(({ checked, node }) => checked && node.active)) toggles[0]!.checked = true;
    void this.refresh();
  }

  /** The ranking that the toggles say, as one of the own server. */
  get #type(): ToplistType {
    const isJob = this.button_list[1]?.checked ?? false;
    const toggles = isJob ? this.list_job_toggle : this.list_all_toggle;
    const index = toggles.findIndex(({ checked }) => checked);
    // `findIndex` gives -1 when nothing is checked, and the first ranking is taken then.
    return (isJob ? careers : general)[Math.max(index, 0)]!;
  }

  /**
   * `family` only chooses which row of toggles is seen. Which ranking is asked for depends on
   * `button_list`, so the two have to agree.
   */
  onClickFamily(_event: unknown, family: string): void {
    this.node_all.active = family === '0';
    this.node_job.active = family === '1';
    void this.refresh();
  }

  onClickList(): void {
    void this.refresh();
  }

  async refresh(): Promise<void> {
    // The toggles name kinds of the own server; the other route needs the matching kind for all
    // servers.
    const type = this.#page === CROSS ? crossKind(this.#type) : this.#type;
    // Taken before the wait, so that a slow reply to an earlier choice can't replace the ranking
    // chosen since.
    const isWanted = beginLoad(this);
    // Clears the old ranking at once; otherwise it would stand under the new choice until the
    // reply comes.
    this.#show(type);
    // Both ends are included: 0 to 99 asks for 100 places.
    const range = { startPos: 0, endPos: LAST };
    const ranking = await (this.#page === CROSS
      ? gameApi.ask(GameRoute.cross_crossRankHandler_RankGetList, { rankType: type, ...range, rankGroup: 0 })
      : gameApi.ask(GameRoute.area_areaHandler_getToplist, { type, ...range }));
    // A refused request leaves the cleared page as it is. The component may also be gone by the
    // time the reply comes.
    if (ranking && this.valid && isWanted()) this.#show(type, ranking);
  }

  /** Without a ranking until it is known. */
  #show(type: ToplistType, ranking?: Ranking): void {
    const { list = [], selfInfo, selfRank = 0 } = ranking ?? {};
    const label = labelOf(type);
    this.#list ??= new XScrollView(this.scr);
    showPlaces(type, list, this.top_players, this.#list, this.rankItem, this.#page === CROSS);
    // Comes after `showPlaces`, so the podium stays hidden until a ranking is known.
    for (const item of this.top_players) item.node.active = !!ranking;
    // What the server says of the player wins over what the client knows. Without `selfInfo` the
    // client's own data stand alone.
    const own = { ...playerData.getPlayerShow(), ...(selfInfo && ranked(type, selfInfo)) };
    const { id, name = '', head, role_type, skins = {}, guildFlag1 = 0, guildFlag2 = 0 } = own;
    // Undefined while the ranking is not known, but 0 once it is known and he has no place in it.
    this.myRank.text = rankText(ranking && selfRank);
    this.myName.text = name;
    this.myVal.text = selfRank > 0 ? valueTextOf(own, label) : '';
    this.head.init(id, head, playerData.getHeadF(skins), role_type, false);
    const title = playerData.getTittle(skins);
    this.tittle.node.active = !!title;
    if (title) setSpriteAni(title, this.tittle);
    if (this.guildIcon) this.guildIcon.node.active = !!own.guildName;
    this.guildIcon?.init(guildFlag1, guildFlag2);
  }
}
