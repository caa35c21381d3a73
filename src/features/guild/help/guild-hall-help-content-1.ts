/*
 * Lists the members' requests for help, with a button on each row and one for all of them. `init`
 * asks the server and then draws. Both kinds of button send their help and run `init` again, so
 * the rows come from a new reply instead of being patched in place.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { GuildHelpEntry } from '#messages/records/guild';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { helped } from './helped';

/** Who waits for help. */
export class GuildHallHelpContent1 extends Component {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  /** Helps all at once. */
  btn_node = ref(Node);
  nothingTips = ref(Node);
  data: readonly GuildHelpEntry[] | undefined;
  #list: XScrollView | null = null;

  override start(): void {
    void this.init();
  }

  async init(): Promise<void> {
    this.data = await this.initdata();
    // The component may have been destroyed while the reply was on its way.
    if (this.valid) this.initView();
  }

  async initdata(): Promise<GuildHelpEntry[] | undefined> {
    const reply = replyOf(await gameApi.guildApi.onHelpList());
    // An empty array means that nobody asks, undefined that no usable reply came; `initView` hides
    // the button for all only in the second case.
    return reply && (reply.list ?? []);
  }

  initView(): void {
    const waiting = this.data?.filter(({ help }) => !help) ?? [];
    this.btn_node.active = !!this.data;
    this.nothingTips.active = !this.data?.length;
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(waiting, this.item, GuildHallHelpItem, (row, entry) => {
      // `init` doesn't set this, yet `onclickButton` needs it to reload the list.
      row.view = this;
      row.init(entry);
    });
  }

  async onclickButton(): Promise<void> {
    await playerData.guild.helpAll();
    if (this.valid) await this.init();
  }
}

/** A member's timer that the others can shorten. */
export class GuildHallHelpItem extends Component {
  head = ref(CommonHead);
  name_label = ref(Label);
  num_label = ref(Label);
  text_label = ref(Label);
  btn_node = ref(Node);
  /** Marks the player's own. */
  self_node = ref(Node);
  data: GuildHelpEntry = {};
  view!: GuildHallHelpContent1;

  init(entry: GuildHelpEntry): void {
    const { uid, head, headF, showInfo, name = '', hc = 0, type = 0 } = entry;
    const { sysGuild } = sysData;
    const isOwn = uid === playerData.getPlayerId();
    const level = sysGuild.findBylv(playerData.guild.isguild.level);
    // With 5 in the parameters and a `maximumHelp` of 3 the row shows at most 8; a level without a
    // row in the table adds 0.
    const most = sysGuild.guildParameter.GuildHelpTimesEveryHelp + (level?.maximumHelp ?? 0);
    this.data = entry;
    this.btn_node.active = !isOwn;
    this.self_node.active = isOwn;
    this.head.init(uid, head, headF, showInfo?.role_type ?? 1);
    this.name_label.text = name;
    this.num_label.text = `已协助:${hc}/${most}`;
    this.text_label.text = sysGuild.findByIdHelp(type)?.desc ?? '';
  }

  async onclickButton(): Promise<void> {
    const { uid = 0, type = 0 } = this.data;
    helped(await gameApi.guildApi.onHelp(uid, type));
    // The result of `helped` is not looked at, so the list is also loaded again after a refusal.
    if (this.view.valid) await this.view.init();
  }
}
