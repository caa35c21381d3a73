/*
 * Shows the fights of one road at a time, asking the server only for a road whose report the guild
 * war state does not hold yet. Both the opening and a tap on a tab go through
 * `requestRecordByPage`, which checks that the fighting on the road has begun and ended, stores
 * the answer and then lets `showPage` draw it. A refusal ends in a tip and leaves `road` and the
 * list as they were.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { GuildWarRoadName } from '../kinds';
import { ROUND_SECONDS } from '../timetable';
import { GuildWarReportItem, type RoadSummary } from './guild-war-report-item';

/** All duels of a day, road by road. */
export class GuildWarReport extends ViewObject {
  title = ref(Label);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  toggles = refs(Toggle);
  empty = ref(Node);
  /** The one that is shown. */
  road = 0;
  #list: XScrollView | null = null;

  initView(road: number): void {
    void this.requestRecordByPage(road);
  }

  async onclickButton(_event: unknown, road: string): Promise<void> {
    await this.requestRecordByPage(Number(road));
    // A tab whose reports cannot be had is not the one that shows.
    if (!this.valid) return;
    // After a refusal `road` is still the former one, so its tab is checked again. Before any page
    // has been shown it is 0, the index is -1 and there is no toggle to set.
    const toggle = this.toggles[this.road - 1];
    if (toggle) toggle.checked = true;
  }

  async requestRecordByPage(road: number): Promise<void> {
    const { guildWar } = playerData;
    // A report already at hand skips the time checks as well as the request.
    if (!guildWar.getGuildWarReport(road)) {
      const start = guildWar.getStartFightTime();
      const rounds = guildWar.getAllRoadRounds()[road - 1] ?? 0;
      if (start === 0) return viewManage.showTips('该路战斗还未开始');
      // The last round is over at the start plus all rounds of this road: with 4 rounds, nothing
      // is asked before 4 times `ROUND_SECONDS` have passed.
      if (getSecond() < start + ROUND_SECONDS * rounds)
        return viewManage.showTips('该路战斗还未结束，请稍后');
      const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGetFightRecord, { road });
      if (!reply) return viewManage.showTips('战报还未生成');
      // This comes before the check of `valid`, so an answer that arrives after the view has
      // closed is still handed to the shared state.
      guildWar.updateGuildWarReport(road, reply.record ?? []);
    }
    if (this.valid) this.showPage(road);
  }

  showPage(road: number): void {
    // The road on display is not drawn again.
    if (road === this.road) return;
    this.road = road;
    const toggle = this.toggles[road - 1];
    if (toggle) toggle.checked = true;
    const { guildWar } = playerData;
    const records = guildWar.getGuildWarReport(road) ?? [];
    const result = guildWar.getGuildWarResult(road);
    // A result of 0 gives no summary row. `setData` of the row gets the same `result`, because it
    // must know whether the indexes are shifted by one.
    const summary: RoadSummary[] = result > 0 ? [{ isWin: result, dtMill: records[0]?.dtMill ?? 0 }] : [];
    const rows = [...summary, ...records];
    this.title.text = `${GuildWarRoadName[road - 1]}战报`;
    this.empty.active = rows.length === 0;
    this.#list ??= new XScrollView(this.scrView);
    this.#list.showRows(rows, this.prefItem, GuildWarReportItem, (item, row, i) =>
      item.setData(i, row, road, result),
    );
  }
}
