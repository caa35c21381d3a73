/*
 * Draws one row of the city list and handles its buttons. The list passes in a finished entry, and
 * the fixed values come from the table by the city's id. A changed mark is written to the main
 * view's shared data, then the map and the list are redrawn from there, so the entry itself is
 * never changed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite, timeConvert } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { GvgCwOccupyState } from '../kinds';
import type { GvgCityWallView } from './gvg-city-wall-view';
import { isOfficer } from './officer';

export interface CityEntry {
  id: number;
  /**
   * This and giveUpDt are moments in server seconds, not durations. One that has passed, or 0,
   * shows no countdown.
   */
  protectEndTime: number;
  occGuildName: string;
  currGarrison: number;
  isAssemble: boolean;
  occState: number;
  giveUpDt: number;
}

/** A city in the list. */
export class GvgCityWallItem extends Component {
  cityWallName = ref(Label);
  guildName = ref(Label);
  garrison = ref(Label);
  score = ref(Label);
  personalSupplie = ref(Label);
  protectTime = ref(Label);
  giveUpTime = ref(Label);
  assBtn = ref(Node);
  cancelAssBtn = ref(Node);
  giveUpBtn = ref(Node);
  cwIcon = ref(Sprite);
  #city!: CityEntry;
  #list!: GvgCityWallView;

  init(city: CityEntry, list: GvgCityWallView): void {
    this.#city = city;
    this.#list = list;
    // The row is sure to exist, because the list leaves out ids that the table does not know.
    const row = sysData.sysCrossGVG.getBuilderById(city.id)!;
    this.cityWallName.text = `${row.name}(${row.level}级)`;
    this.guildName.text = `占领公会：${city.occGuildName}`;
    this.garrison.text = `驻军：${city.currGarrison}`;
    this.score.text = `积分+${row.score}`;
    this.personalSupplie.text = `物资+${row.personalSupplies}`;
    void setSprite(this.cwIcon, DRD.icon.gvgArch + row.model);
    this.#count(this.protectTime, '保护：', city.protectEndTime);
    this.#count(this.giveUpTime, '放弃：', city.giveUpDt);
    const isLed = isOfficer();
    this.assBtn.active = isLed && !city.isAssemble;
    this.cancelAssBtn.active = isLed && city.isAssemble;
    // Only for an officer, only for a city of the own guild, and only while no giving up is
    // already running.
    this.giveUpBtn.active = isLed && city.occState === GvgCwOccupyState.OUR_OCC && !city.giveUpDt;
  }

  #count(label: Label, text: string, end: number): void {
    // Comes before the early return, so a clock left by an earlier init also ends when the new
    // time has already passed.
    stopClock(label);
    label.node.active = end > getSecond();
    if (!label.node.active) return;
    const words = (left: number) => text + timeConvert(left);
    // The time left is a function, worked out anew from the fixed end, so the display does not
    // drift from the server's clock. At the end the label hides itself.
    countDown(
      label,
      () => end - getSecond(),
      words,
      () => {
        label.node.active = false;
      },
    );
  }

  async onClickMark(): Promise<void> {
    const { id, isAssemble } = this.#city;
    // 1 removes the mark and 0 sets it, so the present state decides which one is sent.
    if (!(await gameApi.gvgApi.setGuildTarget(id, isAssemble ? 1 : 0))) return;
    const { gvgMainView, type } = this.#list;
    // The entry still holds the old state, so its opposite is stored. This has to happen before
    // the two redraws, which read the shared data.
    gvgMainView.gvgData.setTarget(id, !isAssemble);
    if (gvgMainView.valid) gvgMainView.showState(id);
    if (this.#list.valid) this.#list.flushGvgCityWallView(type);
  }

  /** The news of it redraw the list. */
  async onClickGiveUp(): Promise<void> {
    await gameApi.gvgApi.giveupCity(this.#city.id);
  }
}
