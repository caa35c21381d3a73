/*
 * Lists the guilds of the map and lets an officer ask for, accept, refuse or end an alliance. The
 * guilds come from the server at init and refresh, while friendships and applications are read
 * from the shared guild data at each draw. The buttons therefore only send their request, and the
 * row changes when onGVGGuildUpdate brings on the next draw. The tabs filter the list already
 * fetched and ask for nothing new.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import type { MapRival } from '#messages/records/guild-map';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { GvgMainView } from '../screen/gvg-main-view';
import { isOfficer } from './officer';

/** Whom the list shows. */
const Tab = { all: '1', friends: '2', applies: '3' } as const;

/** The other guilds: with whom the own one is allied, and who would like to be. */
export class GvgRelationshipView extends HalfFullScreenView {
  guilds = ref(ScrollView);
  row = ref(Prefab);
  empty = ref(Node);
  view!: GvgMainView;
  #tab: string = Tab.all;
  /**
   * Null until the first answer, as distinct from an empty list: null draws nothing, an empty list
   * shows the empty note.
   */
  #rivals: MapRival[] | null = null;
  #list: XScrollView | null = null;

  override start(): void {
    overallEventTarget.on('onGVGGuildUpdate', () => this.scheduleOnce(this.#draw), this);
  }

  async init(view: GvgMainView): Promise<void> {
    // Has to be set before the request, since a draw that follows the answer reads the guild data
    // through it.
    this.view = view;
    await this.refresh();
  }

  override async refresh(): Promise<void> {
    const reply = await gameApi.gvgApi.getGuildList();
    // After a failed request the list shown so far stays, and a view closed in the meantime is
    // left alone.
    if (!reply || !this.valid) return;
    this.#rivals = reply.list ?? [];
    this.#draw();
  }

  onClickToggle(_event: unknown, tab: string): void {
    this.#tab = tab;
    this.#draw();
    this.guilds.scrollToTop();
  }

  #draw = (): void => {
    // The event or a tab may come before the first answer. The chosen tab is kept and takes effect
    // when the answer draws the list.
    if (!this.#rivals) return;
    const { friends = [], friendApplys = [] } = this.view.gvgData.guild;
    // With guilds 7 and 9 and only 7 as a friend, tab 2 shows 7, and tab 1 shows both. Tab 3 shows
    // those whose application is waiting.
    const shown = this.#rivals.filter(({ guildId = 0 }) => {
      if (this.#tab === Tab.friends) return friends.includes(guildId);
      return this.#tab !== Tab.applies || friendApplys.includes(guildId);
    });
    this.empty.active = shown.length === 0;
    this.#list ??= new XScrollView(this.guilds);
    this.#list.showRows(shown, this.row, GvgRivalItem, (item, rival) => item.init(rival, this));
  };
}

export class GvgRivalItem extends Component {
  flag = ref(GuildFlagItem);
  guildName = ref(Label);
  server = ref(Label);
  score = ref(Label);
  applyBtn = ref(Node);
  acceptBtn = ref(Node);
  rejectBtn = ref(Node);
  cancelBtn = ref(Node);
  /**
   * Kept from init because the button handlers are not told which guild they belong to. 0 until
   * then.
   */
  #id = 0;

  init(rival: MapRival, { view }: GvgRelationshipView): void {
    const {
      guildId = 0,
      name = '',
      guildFlag1 = 0,
      guildFlag2 = 0,
      serverName = '',
      score = 0,
      cities = 0,
    } = rival;
    this.#id = guildId;
    this.flag.init(guildFlag1, guildFlag2);
    this.guildName.text = name;
    this.server.text = `[${serverName}]`;
    this.score.text = `积分：${score}  城池：${cities}`;
    // Read anew at each init and not taken from the rival, whose record was fetched earlier and
    // may be older than the news.
    const { friends = [], friendApplys = [] } = view.gvgData.guild;
    const [isFriend, hasApplied] = [friends.includes(guildId), friendApplys.includes(guildId)];
    const isLed = isOfficer();
    // Applying is hidden once the guild itself has applied, because accepting takes its place.
    // Without an officer's post none of the four buttons is shown.
    this.applyBtn.active = isLed && !isFriend && !hasApplied;
    this.acceptBtn.active = isLed && hasApplied;
    this.rejectBtn.active = isLed && hasApplied;
    this.cancelBtn.active = isLed && isFriend;
  }

  async onClickApply(): Promise<void> {
    // An application changes nothing visible in the row by itself, so the tip tells the player
    // that it was sent. It is left out if the request fails.
    if (await gameApi.gvgApi.friendApply(this.#id)) viewManage.showTips('已申请，等待对方回复');
  }

  /** Asking a guild that has asked is the answer that it waits for. */
  async onClickAccept(): Promise<void> {
    await gameApi.gvgApi.friendApply(this.#id);
  }

  async onClickReject(): Promise<void> {
    await gameApi.gvgApi.friendReject(this.#id);
  }

  async onClickCancel(): Promise<void> {
    await gameApi.gvgApi.friendCancel(this.#id);
  }
}
