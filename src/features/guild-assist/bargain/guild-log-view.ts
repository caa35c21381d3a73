import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GameRoute } from '#messages/game-route';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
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

  override onEnable(): void {
    const isToday = this._secPage === Mode.today;
    this.node_today.node.active = isToday;
    this.node_yesterday.node.active = !isToday;
    this.label_title.text = isToday ? '今天砍价' : '昨天活跃';
  }
}

/** Rows of members, without those who have left. */
class MemberList {
  readonly #list: XScrollView;

  constructor(
    scroll: ScrollView,
    readonly item: Prefab,
  ) {
    this.#list = new XScrollView(scroll);
  }

  async show(rows: readonly RankEntry[], mode: number): Promise<void> {
    await playerData.guild.initselfdata();
    const members = rows.filter(({ id = 0 }) => playerData.guild.getMemberInfoByID(id));
    this.#list.showRows(members, this.item, GuildLogItem, (row, entry) => {
      const { lasttime = 0 } = playerData.guild.getMemberInfoByID(entry.id ?? 0) ?? {};
      const { help = false, buy = false } = decoded<{ help?: boolean; buy?: boolean }>(entry.valueStr, {});
      row.setData(mode, entry, lasttime, entry.value, help, buy);
    });
  }
}

export class GuildTodayPage extends Component {
  scr = ref(ScrollView);
  item = ref(Prefab);
  xscr: MemberList | null = null;

  override onEnable(): void {
    void this.#load();
  }

  async #load(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_guildActiveHandler_onActiveHelpList, {});
    if (!reply || !this.valid) return;
    this.xscr ??= new MemberList(this.scr, this.item);
    await this.xscr.show(reply.list ?? [], Mode.today);
  }

  onClickHelp(): void {
    invite();
  }
}

export class GuildYesterdayPage extends Component {
  scr = ref(ScrollView);
  item = ref(Prefab);
  xscr: MemberList | null = null;

  override onEnable(): void {
    void this.#load();
  }

  async #load(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_guildActiveHandler_onActiveLastList, {});
    if (!reply || !this.valid) return;
    this.xscr ??= new MemberList(this.scr, this.item);
    const rows = [...(reply.list ?? [])].sort((a, b) => (b.value ?? 0) - (a.value ?? 0));
    await this.xscr.show(rows, Mode.yesterday);
  }
}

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
    this.node_onlion.active = lastTime <= 0;
    this.label_time.text = lastTime > 0 ? (getOfflineTime(lastTime) ?? '') : '';
    this.node_assist.active = mode === Mode.yesterday;
    this.label_assist.text = String(value);
    this.node_buy.active = mode === Mode.today && hasBought;
    this.node_help.active = mode === Mode.today && hasHelped;
  }
}
