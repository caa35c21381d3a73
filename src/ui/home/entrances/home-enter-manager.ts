/*
 * Keeps the first-level buttons on the rail in step with the entrances now shown: it drops those
 * whose row is gone, then makes missing ones and refreshes the rest. The map lies in playerData,
 * so it can outlast the buttons, and buttonTo reads it too.
 */
import { Component } from '#engine/component';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { EntryRail } from '../side/entry-rail';
import { shownEntrances } from './entrance-rules';
import { HomeEnterItem } from './home-enter-item';

/** Entrances come after the fixed entries of the rail that they share. */
const FIRST_RANK = 100;

/** The entrances of the first level. */
export class HomeEnterManager extends Component {
  rail = ref(EntryRail);
  homeEnterItem = ref(Prefab);

  override onLoad(): void {
    overallEventTarget.on('HomeEnterUpdate', this.#outdated, this);
  }

  updateHomeEnter = (): void => {
    const { homeEnterMap } = playerData.homeEnterData;
    const rows = shownEntrances(sysData.sysFuncOpen.mainOpen1Ref, 1);
    for (const [id, item] of homeEnterMap) {
      // An entry whose button has been destroyed is dropped even if its row is still shown, so
      // that the loop below makes a new one.
      if (item.valid && rows.some(row => row.id === id)) continue;
      if (item.valid) item.node.destroy();
      homeEnterMap.delete(id);
    }
    for (const [index, row] of rows.entries()) {
      let item = homeEnterMap.get(row.id);
      if (!item) {
        const node = instantiate(this.homeEnterItem);
        item = node.getComponent(HomeEnterItem)!;
        item.makeRoom = () => this.rail.unfold(false);
        homeEnterMap.set(row.id, item);
        this.rail.addEntry(node, FIRST_RANK + index);
      }
      // Ranks shift when a row goes: of buttons at 100, 101 and 102, the last two move to 100 and
      // 101 if the first ends.
      item.node.priority = FIRST_RANK + index;
      item.init(row, 1);
    }
  };

  /** Several causes in one frame make one change. */
  #outdated = (): void => this.scheduleOnce(this.updateHomeEnter);
}
