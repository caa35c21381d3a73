/*
 * Fills a small window about one event with its name, the items that can be won and the time left.
 * init reads the tables and the end of the event once, so the time shown stands still until init
 * is called again. Subclasses change only isOwned, which init asks for each item cell.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { hostOf } from '#features/activities/system-events';
import { groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/** Tells of an event that pays for a system, with what can be won. */
export class ActivityActiveTipsView extends ViewObject {
  title = ref(Label);
  items = ref(Node);
  countDown = ref(Label);
  /** Closes with this one when the player goes to the event. */
  view: ViewObject | null = null;
  #actId = 0;

  init(actId: number): void {
    this.#actId = actId;
    const { sysActivity } = sysData;
    const itemIds = sysActivity.activeActivityMap.get(groupOf(actId))?.fishShow ?? [];
    // The callback finds its item by the index of the cell, so the cells must stand in the order
    // of itemIds.
    PropItem.showItems(
      this.items,
      itemIds.map(itemId => ({ itemId, amount: 1 })),
      false,
      true,
      (cell, _, i) => cell.getComponent(PropItem)!.setGetIcon(this.isOwned(itemIds[i]!)),
    );
    const endTime = playerData.activityData.activityTimeMap.get(actId) ?? 0;
    // An end that is unknown or already past gives 0 instead of a negative time.
    this.countDown.text = getTimeTxt(Math.max(0, endTime - getSecond()));
    this.title.text = sysActivity.activityConfigs.get(actId)?.name ?? '';
  }

  /**
   * No item is marked unless a subclass overrides this.
   */
  protected isOwned(_itemId: number): boolean {
    return false;
  }

  onclickGotoActivityActive(): void {
    void playerData.activityData.activityListView?.gotoActivity(this.#actId);
    this.close();
    this.view?.close();
  }
}

/** Marks the kinds of fish that the player has collected. */
export class ActivityActiveFishTipsView extends ActivityActiveTipsView {
  protected override isOwned(itemId: number): boolean {
    // A host that does not define isOwned leaves all fish unmarked.
    return hostOf(SystemActiveType.fish).isOwned?.(itemId) ?? false;
  }
}
