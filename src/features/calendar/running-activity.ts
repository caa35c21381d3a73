/*
 * Picks the ids of the running activities worth showing and draws one of them as an icon with a
 * caption that leads to its page.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { membersOf } from '#features/activities/activity-list-data';
import { activityKind } from '#state/activities';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** All that run and can be seen, apart from those that only gather others. */
export function runningActivities(): number[] {
  const { activityConfigs } = sysData.sysActivity;
  // An id without a row in the tables becomes an empty array, which `flatMap` drops.
  const running = [...playerData.activityData.activityMap.keys()].flatMap(
    id => activityConfigs.get(id) ?? [],
  );
  // An activity without a kind, or with members of its own, is left out; the rest are sorted by
  // `height`, lowest first.
  return running
    .filter(({ id, modelId }) => activityKind(modelId) && membersOf(id).length === 0)
    .sort((a, b) => a.height - b.height)
    .map(({ id }) => id);
}

/** An activity of these days, and the way to it. */
export class RunningActivity extends Component {
  icon = ref(Sprite);
  caption = ref(Label);
  #id = 0;

  init(id: number): void {
    // The id is kept even without a row in the tables; the caption is then empty.
    this.#id = id;
    const row = sysData.sysActivity.activityConfigs.get(id);
    this.caption.text = row?.name ?? '';
    if (row) void setSprite(this.icon, DRD.icon.activityIcon + row.icon);
  }

  onclickOpen(): void {
    sysData.sysFuncOpen.goHome(Functions.ACTIVITY, this.#id);
  }
}
