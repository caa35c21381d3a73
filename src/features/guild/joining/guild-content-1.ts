/*
 * Lets a player without a guild search for one, join one quickly or found his own. Lists from
 * `init` and from a search end in `#show`, which reuses one scrolling list. A guild gained by
 * founding or by a quick join is handed to `playerData.guild`; the requests themselves need no
 * open window, so only what touches the window is guarded by `valid`.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import type { GuildInfo } from '#messages/records/guild';
import type { ReplyOf } from '#messages/routes';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, type Result } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { Price } from '#ui/kit/price';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import type { GuildView } from '../guild-view';
import { GuildItem } from './guild-item';
import { refusals } from './join-guild';

const { CREATE_ITEM, CREATE_NUM, NAME_LENGTH, APPLY_AUTO } = GUILD_DEF_CONST;

/** For players without a guild: they find one, or found it. */
export class GuildContent1 extends Component {
  scrollView = ref(ScrollView);
  item = ref(Prefab);
  no_have = ref(Node);
  edit_box = ref(EditBox);
  price = ref(Price);
  view!: GuildView;
  #list: XScrollView | null = null;

  /** Without an answer nobody knows what guilds there are. */
  init(guilds?: readonly GuildInfo[]): void {
    this.edit_box.text = '';
    this.price.show(CREATE_ITEM, CREATE_NUM);
    // Without an answer the rows and the `no_have` mark stay as they were.
    if (guilds) this.#show(guilds);
  }

  #show(guilds: readonly GuildInfo[]): void {
    this.no_have.active = guilds.length === 0;
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(guilds, this.item, GuildItem, (row, guild) => row.init(guild));
  }

  onclickClose(): void {
    this.view.close();
  }

  async onclickSearch(): Promise<void> {
    const name = this.edit_box.text.trim();
    // Blank input, also if it is only spaces, asks the view for its list instead of searching for
    // a name.
    const guilds = name ? await findGuilds(name) : await this.view.initdata();
    // An empty result is still an array and gets shown as such; only a missing answer leaves the
    // old rows.
    if (guilds && this.valid) this.#show(guilds);
  }

  onclickCreate(): void {
    if (playerData.guild.getLevealTime()) return;
    // The server takes the price, but a player who has too little is shown where to get the item
    // before he types a name.
    if (playerData.bag.getAmount(CREATE_ITEM) < CREATE_NUM) {
      showPropSourceView(CREATE_ITEM);
      return;
    }
    viewManage.shortLoad(DRD.viewObject.changeNameEx, view => {
      view.show();
      view.setMaxStringLength(NAME_LENGTH);
      const icon = DRD.icon.itemPath + (sysData.sysItem.getItemCfg(CREATE_ITEM)?.icon ?? '');
      view.init('创建公会', '请输入公会名称', icon, CREATE_NUM);
      view.setCallback = name => void create(name);
    });
  }

  /** Where he can join at once, or else where he can apply. */
  async onclickQuick(): Promise<void> {
    if (playerData.guild.getLevealTime()) return;
    const result = await gameApi.request(GameRoute.area_guildBaseHandler_onNewJoinGuild, {});
    // This has to come before the test for OK below, because an immediate entry is OK as well and
    // would otherwise be announced as an application that waits.
    if (takeIn(result)) return;
    if (result.code === MsgCode.OK) {
      viewManage.showTips('已申请，等待对方同意');
      // The tip appears in any case, but the view is only started again if this component still
      // exists.
      if (this.valid) this.view.init();
    } else if (result.data) showErrorTips(result.data.errorCode, '暂时没有合适的公会', refusals);
  }
}

async function findGuilds(name: string): Promise<GuildInfo[] | undefined> {
  const reply = await gameApi.ask(GameRoute.area_guildBaseHandler_onSelectGuild, { name });
  return reply && (reply.list ?? []);
}

async function create(name: string): Promise<void> {
  const { code, data } = await gameApi.requestOnce(GameRoute.area_guildBaseHandler_onCreateGuild, { name });
  if (code === MsgCode.OK) {
    // What was consumed is booked first, whether or not the reply also describes the new guild.
    void playerData.bag.resultData(data.consumeItems);
    if (data.info) playerData.guild.addOrCreateGuild(data.info);
    // Only a login tells which guild it is.
    else gameApi.catchUp();
  } else if (data)
    showErrorTips(data.errorCode, undefined, { [ErrorCodes.guild_name_taken]: '这个名字已被使用' });
}

/** Whether the player is a member now. */
function takeIn({ code, data }: Result<ReplyOf<'area.guildBaseHandler.onNewJoinGuild'>>): boolean {
  // OK alone is not enough: an application that waits is OK too, but has another status. Without
  // `info` there is nothing to store, so that counts as not taken in.
  if (code !== MsgCode.OK || data.status !== APPLY_AUTO || !data.info) return false;
  playerData.guild.addOrCreateGuild(data.info);
  return true;
}
