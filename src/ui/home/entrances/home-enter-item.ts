import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { getSecond, getShortTimeTxt, setSprite } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { showEntryDot } from '../side/entry-dot';
import { childrenOf, isGroup, runningActivity, shownEntrances } from './entrance-rules';
import type { EntranceEnd } from './home-enter-data';

/** Path of the panel behind a group of the first level. */
const LEVEL2_VIEW = 'view/home/entrances/home_enter_level2';

/** The button of one entrance, on any level. */
export class HomeEnterItem extends Component {
  icon = ref(Sprite);
  label = ref(Label);
  time = ref(Label);
  row: EntranceRow | null = null;
  level = 1;
  /** The menu of a group takes the place of what the button lies in. */
  makeRoom: () => void = () => {};
  #end: EntranceEnd = { endTime: 0, timeEndCallback: null };
  /** Of the offer whose end has been told: it may stay on the list for a while. */
  #toldEnd = 0;

  override onLoad(): void {
    watchDots(this, this.updateRed, playerData.homeEnterData.redPointCheckTypeList);
    this.schedule(this.#tick, 1);
  }

  init(row: EntranceRow, level: number): void {
    this.row = row;
    this.level = level;
    this.label.text = row.name;
    void setSprite(this.icon, DRD.icon.activityIcon + row.icon);
    const { homeEnterData } = playerData;
    // Some have a picture of their own only at times.
    if (homeEnterData.needChangeIconFunction.includes(row.function ?? 0)) {
      homeEnterData.getFunctionIcon(this.icon, row);
      homeEnterData.getFunctionName(this.label, row);
    }
    this.updateRed();
    this.#showTime();
  }

  updateRed = (): void => {
    const { row, level } = this;
    if (!row) return;
    const watched = isGroup(row) ? childrenOf(row, level) : [row];
    showEntryDot(this.node, playerData.homeEnterData.checkSubEnterRed(watched));
  };

  onclickEnter(): void {
    const { row, level } = this;
    if (!row) return;
    const activity = runningActivity(row);
    if (isGroup(row) && level === 1) {
      this.makeRoom();
      viewManage.shortLoad(LEVEL2_VIEW, view => {
        view.show();
        void view.init(childrenOf(row, level));
      });
    } else if (isGroup(row)) {
      const [first] = shownEntrances(childrenOf(row, level), 3);
      if (first) sysData.sysFuncOpen.openLevel3View(childrenOf(row, level), first);
    } else if (activity) void playerData.activityData?.activityListView?.gotoActivity(activity);
    else sysData.sysFuncOpen.goHome(row.function ?? 0);
  }

  /** Counts down, and ends the offer when its time has come. */
  #tick = (): void => {
    this.#showTime();
    const { endTime, timeEndCallback } = this.#end;
    if (endTime <= 0 || endTime > getSecond() || endTime === this.#toldEnd) return;
    this.#toldEnd = endTime;
    timeEndCallback?.();
    overallEventTarget.emit('HomeEnterUpdate');
  };

  #showTime(): void {
    const end = this.row ? playerData.homeEnterData.getHomeEnterEndTime(this.row) : undefined;
    const hasEnd = !!end && end.endTime > 0;
    this.time.node.active = hasEnd;
    if (hasEnd) this.time.text = getShortTimeTxt(Math.max(0, end.endTime - getSecond()));
    // Entrances of some offers are gone at their end.
    if (end) this.#end = end;
  }
}
