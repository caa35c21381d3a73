/*
 * Fetches the list of guilds when init is called and lays it out as rows, which come from the
 * second class here. A tapped row opens the window of that guild and passes on the very record it
 * was given. The window is tied to the guild through closeWithGuild as soon as it loads.
 */
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { GuildInfo } from '#messages/records/guild';
import { gameApi, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';
import { GuildFlagItem } from '../flag/guild-flag-item';

/** All guilds of the area, for members of one. */
export class GuildHallTabulation extends ViewObject {
  scrollView = ref(ScrollView);
  item = ref(Prefab);
  data: readonly GuildInfo[] = [];

  override onLoad(): void {
    closeWithGuild(this);
  }

  async init(): Promise<void> {
    // A reply without a list becomes an empty one, so initView still runs and shows no rows.
    this.data = (await this.initdata()) ?? [];
    // The window may have been closed while the list was on its way.
    if (this.valid) this.initView();
  }

  async initdata(): Promise<GuildInfo[] | undefined> {
    return replyOf(await gameApi.guildApi.onGuildList())?.list;
  }

  initView(): void {
    // Entries whose gid is 0 or missing are left out; the window behind a tap needs the gid to
    // fetch its guild.
    const guilds = this.data.filter(({ gid }) => gid);
    new XScrollView(this.scrollView).showRows(guilds, this.item, GuildHallTabulationItem, (row, guild) =>
      row.init(guild),
    );
  }
}

export class GuildHallTabulationItem extends Component {
  flag = ref(GuildFlagItem);
  namelabel = ref(Label);
  lvlabel = ref(Label);
  numlabel = ref(Label);
  data: GuildInfo = {};

  init(guild: GuildInfo): void {
    const { name = '', level = 1, memberNum = 0, flag1 = 0, flag2 = 0 } = guild;
    this.data = guild;
    this.namelabel.text = name;
    this.lvlabel.text = `${level}级`;
    this.numlabel.text = `${memberNum}/${sysData.sysGuild.findBylv(level)?.membernum ?? memberNum}`;
    this.flag.init(flag1, flag2);
  }

  onclickButton(): void {
    // The entry itself is passed, so a mark of an application set there lands in this list's data
    // too.
    viewManage.open(DRD.viewObject.guild_hall_view_other, view => view.init(this.data));
  }
}
