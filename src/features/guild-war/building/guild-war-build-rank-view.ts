/*
 * Asks the server who has given how much to the war building and shows the entries as a ranking,
 * the highest amount first. The reply goes from the request to the sorting and then into a
 * scrolling list, where a row's place is simply its position in the sorted order. The row takes
 * the word before the amount as a parameter, so other rankings can use it too.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { showPlace } from '../medals';

/** Who has given how much for the war building. */
export class GuildWarBuildRankView extends HalfFullScreenView {
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  empty = ref(Node);
  #list: XScrollView | null = null;

  async initView(): Promise<void> {
    this.empty.active = false;
    await this.requestBuilRank();
  }

  async requestBuilRank(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onBuildRank, {});
    // The view may have closed while the reply was on its way, so it must still be valid to be
    // drawn. A reply without a list counts as an empty ranking; no reply leaves the view as it
    // was.
    if (reply && this.valid) this.updateRankView(reply.list ?? []);
  }

  updateRankView(entries: readonly RankEntry[]): void {
    // Sorts a copy, because sort would reorder the caller's array. Number makes values compare by
    // size even if they come as text, so 1000 stands above 900.
    const list = [...entries].sort((a, b) => Number(b.value ?? 0) - Number(a.value ?? 0));
    this.empty.active = list.length === 0;
    // Made on first use and kept, so a later call fills the same list again.
    this.#list ??= new XScrollView(this.scrView);
    this.#list.showRows(list, this.prefItem, GuildBuildRankItem, (row, entry, i) =>
      row.setData(i + 1, entry),
    );
  }

  onClose(): void {
    this.close();
  }
}

/** A member with what he has done: building material, or damage to the boss. */
export class GuildBuildRankItem extends Component {
  txt_rank = ref(Label);
  img_rank = refs(Node);
  player_name = ref(Label);
  cost_num = ref(Label);
  txt_career = ref(Label);
  head = ref(CommonHead);

  setData(place: number, entry?: RankEntry, word = '建材：'): void {
    if (!entry) return;
    const { id, name = '', head, skins, role_type, serverId, guildPos, value = 0 } = entry;
    const post = guildPos ? sysData.sysGuild.findPosById(guildPos) : undefined;
    this.txt_career.text = post?.title ?? '';
    // The label's parent is hidden as well when the member has no post or the table does not know
    // it.
    this.txt_career.node.parent!.active = !!post;
    showPlace(place, this.img_rank, this.txt_rank);
    this.player_name.text = name;
    this.cost_num.text = word + changeNumToK(Math.floor(Number(value)), 1);
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
  }
}
