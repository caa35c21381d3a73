/*
 * Fills a panel with the buttons of one group while it lies out of sight, its own width to the
 * right, then slides it to x 0. init keeps the unfiltered rows, so that a HomeEnterUpdate can fill
 * the list again from them without a new opening. Closing puts the panel out again for the next
 * time.
 */
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { delayOneFrame } from '#state/utils';
import { showRows } from '../../kit/row-list';
import { ViewEvent, ViewObject } from '../../views/view-object';
import { shownEntrances } from './entrance-rules';
import { HomeEnterItem } from './home-enter-item';

/** Slides in from the right with the entrances of one group. */
export class HomeEnterLevel2View extends ViewObject {
  homeEnterLayout = ref(Node);
  homeEnterItem = ref(Prefab);
  moveNode = ref(Node);
  #rows: readonly EntranceRow[] = [];

  override onLoad(): void {
    // An offer may end while the player looks at it.
    const refresh = () => void (this.node.parent && this.scheduleOnce(this.#fill));
    overallEventTarget.on('HomeEnterUpdate', refresh, this);
  }

  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    if (event !== ViewEvent.close) return;
    tellRed(RedPointType.homeEnter);
    this.#putOut();
  }

  override isInstance(): boolean {
    return true;
  }

  async init(rows: readonly EntranceRow[]): Promise<void> {
    this.#rows = rows;
    this.#putOut();
    await playerData.activityData?.activityListView?.requestActivityList();
    // The view may have been destroyed during the request.
    if (!this.valid) return;
    this.#fill();
    await delayOneFrame();
    // A view without a parent is valid but no longer on screen; sliding in now would undo the
    // #putOut done on closing.
    if (!this.valid || !this.node.parent) return;
    this.#putOut();
    tween(this.moveNode).to(0.2, { x: 0 }, 'quadOut').start();
  }

  #fill = (): void => {
    const rows = shownEntrances(this.#rows, 2);
    showRows(this.homeEnterLayout, this.homeEnterItem, rows, HomeEnterItem, (button, row) =>
      button.init(row, 2),
    );
  };

  #putOut(): void {
    // A tween still running would go on pulling x towards 0.
    stopTweens(this.moveNode);
    this.moveNode.x = this.moveNode.width;
  }
}
