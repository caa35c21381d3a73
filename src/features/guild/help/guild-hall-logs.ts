/*
 * Shows two diaries of the guild under two tabs, one for its levels and one for its members. A
 * click leads through `init`, which marks the tab, fetches the lines and draws them if that tab is
 * still the chosen one. The lines stay raw text until `GuildHallLogsItem` decodes its own and
 * looks up the sentence for it.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { gameApi, replyOf } from '#startup/game-api';
import { dateTime, decoded } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';

/** A line of the diary; the server sends it as JSON. */
interface GuildLog {
  event?: number;
  lv?: number;
  name?: string;
  time?: number;
}

/** By the tab and the kind of event. */
const texts: readonly Readonly<Record<number, (log: GuildLog) => string>>[] = [
  { 1: ({ lv = 0 }) => `公会升到第${lv}级` },
  {
    1: ({ name = '' }) => `${name} 加入公会`,
    2: ({ name = '' }) => `${name} 离开公会`,
    3: ({ name = '' }) => `${name} 被踢出公会`,
  },
];

/** What has happened in the guild, and who has come and gone. */
export class GuildHallLogs extends ViewObject {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  btnNode = refs(Node);
  nothingTips = ref(Node);
  #list: XScrollView | null = null;
  /**
   * The tab asked for last; replies for another one are dropped.
   */
  #tab = 0;

  override onLoad(): void {
    closeWithGuild(this);
  }

  async init(tab = 0): Promise<void> {
    // This must happen before the wait: if tab 1 is clicked while tab 0 loads, the late reply for
    // 0 finds 1 here and is ignored.
    this.#tab = tab;
    this.#showTab(tab);
    const logs = await this.initdata(tab);
    // The player may have gone on to the other one.
    if (this.valid && this.#tab === tab) this.initView(tab, logs);
  }

  async initdata(tab = 0): Promise<string[] | undefined> {
    const { guildApi } = gameApi;
    // Any tab other than 0 gets the log of members.
    const reply = replyOf(await (tab === 0 ? guildApi.onEventLog() : guildApi.onMemberLog()));
    return reply && (reply.list ?? []);
  }

  initView(tab: number, logs: readonly string[] | undefined): void {
    // Only an empty reply brings up the tip; without a reply the list is empty too, but nothing
    // claims that the log is.
    this.nothingTips.active = logs?.length === 0;
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(logs ?? [], this.item, GuildHallLogsItem, (row, text) => row.init(text, tab));
  }

  showPagebyIndex(tab: number): void {
    void this.init(tab);
  }

  #showTab(tab: number): void {
    for (const [i, button] of this.btnNode.entries()) {
      button.child('yes')!.active = i === tab;
      button.child('no')!.active = i !== tab;
    }
  }

  onclickButton(_event: unknown, index: string): void {
    this.showPagebyIndex(Number(index));
  }
}

export class GuildHallLogsItem extends Component {
  text = ref(Label);
  time = ref(Label);

  init(text: string, tab: number): void {
    const log = decoded<GuildLog>(text, {});
    // On tab 1, event 2 with the name A gives "A 离开公会". An event that `texts` doesn't know leaves
    // the line empty instead of throwing, so a new kind needs an entry there.
    this.text.text = texts[tab]?.[log.event ?? 0]?.(log) ?? '';
    this.time.text = `——${dateTime((log.time ?? 0) * 1000)}`;
  }
}
