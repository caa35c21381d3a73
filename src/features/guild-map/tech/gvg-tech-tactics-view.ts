/*
 * Lists the tactics of the present map with uses left, price and running time, and lets the player
 * use one. The view joins the table rows with the guild's data into entries, and each item draws
 * one entry and sends the request on a tap. The items reach the guild's supplies through the view.
 * An item does not change its own numbers after a use; they are renewed when the view is filled
 * again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite, timeConvert } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import type { GvgTechView } from './gvg-tech-view';

interface TacticEntry {
  id: number;
  /** Server seconds; 0 when it was never used. */
  endTime: number;
  /** Uses that are left. */
  useTime: number;
  totalTime: number;
  cityId: number;
}

/** The tactics of the present map, for a city or for the whole guild. */
export class GvgTechTacticsView extends Component {
  content = ref(Node);
  gvgTechTacticsItem = ref(Prefab);
  cityId = 0;
  view!: GvgTechView;

  init(cityId: number, view: GvgTechView): void {
    // City and view are stored before the entries are built, because `getGvgTechTacticsInfo` reads
    // `this.view`. They also serve `flashGvgTechTacticsView`, which therefore needs one `init`
    // before it.
    this.cityId = cityId;
    this.view = view;
    const { mapId } = view.gvgMainView.gvgData;
    const rows = sysData.sysCrossGVG.crossGVGTacticalConfig.filter(row => row.mapId === mapId);
    const entries = rows.map(({ id }) => this.getGvgTechTacticsInfo(id, cityId));
    showRows(this.content, this.gvgTechTacticsItem, entries, GvgTechTacticsItem, (item, entry) =>
      item.init(entry, this),
    );
    view.updateGuildSource();
  }

  flashGvgTechTacticsView(): void {
    this.init(this.cityId, this.view);
  }

  getGvgTechTacticsInfo(id: number, cityId: number): TacticEntry {
    const { guild, mapId } = this.view.gvgMainView.gvgData;
    const totalTime = sysData.sysCrossGVG.getTacticalConfig(id, mapId)?.useTime ?? 0;
    const uses = (guild.tactics ?? []).filter(use => use.id === id);
    // The latest end among the uses counts, whatever city they were for: ends of 100 and 300 give
    // 300. The leading 0 stands for no use at all.
    const endTime = Math.max(0, ...uses.map(({ dt = 0 }) => dt));
    // What is left is the table's total less the guild's count: 3 allowed and 1 used leaves 2.
    return { id, endTime, useTime: totalTime - (guild.tacticsUse?.[id] ?? 0), totalTime, cityId };
  }

  getGuildSource(): number {
    return this.view.gvgMainView.gvgData.guild.source ?? 0;
  }
}

export class GvgTechTacticsItem extends Component {
  icon = ref(Sprite);
  tacticName = ref(Label);
  des = ref(Label);
  uses = ref(Label);
  cost = ref(Label);
  time = ref(Label);
  #entry!: TacticEntry;
  #view!: GvgTechTacticsView;

  get #row() {
    const { mapId } = this.#view.view.gvgMainView.gvgData;
    // Entries are made from rows of this same table and map, which is why a row is expected here.
    return sysData.sysCrossGVG.getTacticalConfig(this.#entry.id, mapId)!;
  }

  init(entry: TacticEntry, view: GvgTechTacticsView): void {
    this.#entry = entry;
    this.#view = view;
    const { name, icon, des, consume } = this.#row;
    const { useTime, totalTime, endTime } = entry;
    this.tacticName.text = name;
    this.des.text = des;
    this.uses.text = `剩余次数：${useTime}/${totalTime}`;
    this.cost.text = consume?.toString();
    void setSprite(this.icon, DRD.icon.qilingicon + icon);
    // An item that is filled again may still have a countdown running. It is stopped before the
    // early return, or it could go on writing into the label.
    stopClock(this.time);
    // An end of 0, or one that is reached this very second, leaves the label hidden.
    this.time.node.active = endTime > getSecond();
    if (!this.time.node.active) return;
    const words = (left: number) => `生效中 ${timeConvert(left, false)}`;
    // The time left is passed as a function of the server end and the present second, so it can be
    // worked out afresh instead of being counted from a fixed start.
    countDown(
      this.time,
      () => endTime - getSecond(),
      words,
      () => {
        this.time.node.active = false;
      },
    );
  }

  async onclickUse(): Promise<void> {
    const { id, useTime, cityId } = this.#entry;
    const { consume = 0, needsCity } = this.#row;
    // The first check that fails gives the tip, and no request is sent. `useTime` is the value
    // from the last `init`.
    if (useTime <= 0) viewManage.showTips('战术使用次数已用完');
    else if (this.#view.getGuildSource() < consume) viewManage.showTips('公会物资不足');
    else if (needsCity && !cityId) viewManage.showTips('请先在地图上选择一座城池');
    else if (await gameApi.gvgApi.tacticsUse(id, cityId)) viewManage.showTips('战术已生效');
  }
}
