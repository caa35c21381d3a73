/*
 * Shows a list of guild members, either those who bargain today or how active they were yesterday.
 * The opener picks the page through initPage, and onEnable activates one of the two page nodes.
 * Both pages share MemberPage, which fetches the entries, drops those who are no longer members
 * and fills the rows; a page adds its request, its mode and, for yesterday, its order. The mode
 * travels on to GuildLogItem, which decides by it what a row shows.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GameRoute } from '#messages/game-route';
import type { RankEntry } from '#messages/records/player-show';
import { askFor } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { decoded, getOfflineTime } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { invite } from './guild-assist-page';

/** Who bargains today, or how active everybody was yesterday. */
const Mode = { today: 0, yesterday: 1 } as const;

/** Who does how much for the guild. */
export class GuildLogView extends HalfFullScreenView {
  node_today = ref(GuildTodayPage);
  node_yesterday = ref(GuildYesterdayPage);
  label_title = ref(Label);
  _secPage = 0;

  override onLoad(): void {
    closeWithGuild(this);
  }

  initPage(page: number): void {
    this._secPage = page;
  }

  /**
   * initPage has to run before this to have an effect. Without it _secPage stays 0 and today's
   * page is shown.
   */
  override onEnable(): void {
    const isToday = this._secPage === Mode.today;
    this.node_today.node.active = isToday;
    this.node_yesterday.node.active = !isToday;
    this.label_title.text = isToday ? '今天砍价' : '昨天活跃';
  }
}

/** Members and what they have done, without those who have left. */
abstract class MemberPage extends Component {
  scr = ref(ScrollView);
  item = ref(Prefab);
  xscr: XScrollView | null = null;
  /**
   * Handed to each row, which shows its marks or its score by it.
   */
  protected abstract readonly mode: number;
  protected abstract fetch: () => Promise<{ list?: RankEntry[] } | undefined>;

  override onEnable(): void {
    void this.#load();
  }

  async #load(): Promise<void> {
    const reply = await this.fetch();
    // Awaited before the filter below, which looks up the members in playerData.guild and would
    // drop people whose data isn't there yet.
    await playerData.guild.initselfdata();
    if (!reply || !this.valid) return;
    // An entry whose id isn't found among the members is left out, and one without an id is looked
    // up as 0.
    const members = this.sort(reply.list ?? []).filter(({ id = 0 }) =>
      playerData.guild.getMemberInfoByID(id),
    );
    this.xscr ??= new XScrollView(this.scr);
    this.xscr.showRows(members, this.item, GuildLogItem, (row, entry) => {
      const { lasttime = 0 } = playerData.guild.getMemberInfoByID(entry.id ?? 0) ?? {};
      // The two flags travel inside valueStr; one that is missing counts as false.
      const { help = false, buy = false } = decoded<{ help?: boolean; buy?: boolean }>(entry.valueStr, {});
      row.setData(this.mode, entry, lasttime, entry.value, help, buy);
    });
  }

  /**
   * Keeps the order of the reply unless a page overrides it.
   */
  protected sort(rows: readonly RankEntry[]): readonly RankEntry[] {
    return rows;
  }
}

export class GuildTodayPage extends MemberPage {
  readonly mode = Mode.today;
  fetch = askFor(GameRoute.area_guildActiveHandler_onActiveHelpList);

  onClickHelp(): void {
    invite();
  }
}

export class GuildYesterdayPage extends MemberPage {
  readonly mode = Mode.yesterday;
  fetch = askFor(GameRoute.area_guildActiveHandler_onActiveLastList);

  override sort(rows: readonly RankEntry[]): readonly RankEntry[] {
    // The rows are readonly, so a copy is sorted, with the most active first. A missing value
    // counts as 0: 30, none and 80 become 80, 30, none.
    return [...rows].sort((a, b) => (b.value ?? 0) - (a.value ?? 0));
  }
}

/**
 * A row for both pages: yesterday's shows the activity score, today's shows who has helped and who
 * has bought.
 */
export class GuildLogItem extends Component {
  head = ref(CommonHead);
  label_name = ref(Label);
  label_time = ref(Label);
  label_assist = ref(Label);
  /** How active he was. */
  node_assist = ref(Node);
  node_help = ref(Node);
  node_buy = ref(Node);
  node_onlion = ref(Node);

  setData(
    mode: number,
    row: RankEntry,
    lastTime: number,
    value = 0,
    hasHelped = false,
    hasBought = false,
  ): void {
    const { id, head, skins, role_type, serverId = 1, name = '' } = row;
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.label_name.text = name;
    // A last time of 0 or less turns this node on and leaves the time empty; above 0 the node is
    // off and the time since then is shown.
    this.node_onlion.active = lastTime <= 0;
    this.label_time.text = lastTime > 0 ? (getOfflineTime(lastTime) ?? '') : '';
    this.node_assist.active = mode === Mode.yesterday;
    this.label_assist.text = String(value);
    // The flags count for today's page alone, so a row of yesterday hides both marks whatever its
    // entry holds.
    this.node_buy.active = mode === Mode.today && hasBought;
    this.node_help.active = mode === Mode.today && hasHelped;
  }
}
