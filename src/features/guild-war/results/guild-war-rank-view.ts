/*
 * Asks the server for the ranking of guilds and splits the answer between the podium cells and the
 * scrolling list. `start` does no more than call `refresh`, which can run again at any time and
 * draws into the same list.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { GuildFlagRankItem, GuildWarRankItem } from './guild-rows';

/** The guilds of all areas that meet, by their score of this week. */
export class GuildWarRankView extends FullScreenView {
  top_list = refs(GuildFlagRankItem);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  empty = ref(Node);
  txtRank = ref(Label);
  #list: XScrollView | null = null;

  override async start(): Promise<void> {
    await this.refresh();
  }

  override async refresh(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onRankList, {});
    // A failed request keeps what is on display, and a view closed during the wait is not touched.
    if (!reply || !this.valid) return;
    const { list = [], myRank = 0, score = 0 } = reply;
    // With fewer guilds than cells, `list[place]` is undefined and the cell shows its vacant look.
    for (const [place, cell] of this.top_list.entries()) cell.setData(place, list[place]);
    // The number of cells decides the split: with 3 of them, the list begins with the fourth
    // guild.
    const others = list.slice(this.top_list.length);
    // The whole answer counts here, not `others`: two guilds leave the list without rows, yet the
    // ranking is not empty.
    this.empty.active = list.length === 0;
    this.#list ??= new XScrollView(this.scrView);
    this.#list.showRows(others, this.prefItem, GuildWarRankItem, (row, guild, i) => row.setData(i, guild));
    // Rank 0, or none in the answer, means that the guild is not placed.
    this.txtRank.text = myRank ? `我的公会：第${myRank}名，积分${score}` : '我的公会：未上榜';
  }

  onClickSeason(): void {
    viewManage.open('view/guildWarMainView');
  }
}
