/*
 * Draws a button that stands for several activities and opens the view they share. `init` keeps
 * the row and finds its name and icon in `activitySEnterModel` by the row's id, and a click finds
 * the view in the same table. The dot depends on the activities of the row that are in the
 * player's map; it is drawn by `init` and again through `watchDots`.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { hasActivityDot } from '#state/activities';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { setSprite } from '#state/utils';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { viewManage } from '#ui/views/view-manage';
import type { SecondEntranceRow } from '../rows';

interface Look {
  name: string;
  icon: string;
  view: string;
}

/** By the ids of `ActivityOpen`. */
export const activitySEnterModel: Readonly<Record<number, Look>> = {
  1: { name: '冲榜活动', icon: 'emoji/trophy', view: DRD.viewObject.activityChongbanView },
  2: { name: '充值好礼', icon: 'emoji/wrapped-gift', view: DRD.viewObject.activityRechargeView },
};

/** One button for several activities, whose view shows them all. */
export class SecondEnterItem extends Component {
  icon = ref(Sprite);
  activityName = ref(Label);
  #row: SecondEntranceRow | null = null;

  override onLoad(): void {
    watchDots(this, this.flushSEnterRedPoint);
  }

  init(row: SecondEntranceRow): void {
    this.#row = row;
    // The row's id must have an entry in the model, as taking the name from a missing one throws.
    const { name, icon } = activitySEnterModel[row.id]!;
    this.activityName.text = name;
    void setSprite(this.icon, DRD.icon.activityIcon + icon);
    this.flushSEnterRedPoint();
  }

  flushSEnterRedPoint = (): void => {
    const { activityMap } = playerData.activityData;
    // Ids that aren't in the map drop out: of `[1, 2]` with only 2 in the map, one activity is
    // left. Before `init` the list is empty and the dot is off.
    const running = (this.#row?.activities ?? []).flatMap(id => activityMap.get(id) ?? []);
    showEntryDot(this.node, running.some(hasActivityDot));
  };

  onclickButton(): void {
    playerData.activityData.activityListView?.resetCloseExEnterTimer();
    const look = this.#row && activitySEnterModel[this.#row.id];
    if (!look) return;
    viewManage.open(look.view);
  }
}
