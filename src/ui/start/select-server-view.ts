/*
 * Fills one list with two groups, the recent logins and the full area list, and a second with the
 * areas to choose from. Choosing the recent group shows its areas directly; the other group
 * selects its first page, and pages reach #showPage through the SelectSubServer event. Without
 * playerData.currentAreaList the view stays empty.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { overallEventTarget } from '#state/overall-event-target';
import { type Area, playerData } from '#state/player-data';
import { RowList } from '../kit/row-list';
import { ViewObject } from '../views/view-object';
import { findRoleAreas, type RoleArea } from './areas';
import { FirstAreaItem, RECENT_GROUP, title_conf } from './first-area-item';
import { RECENT, ServerItem } from './server-item';

/** Where the player chooses an area: groups on the left, the areas of a group or page beside them. */
export class SelectServerView extends ViewObject {
  groups = ref(RowList);
  servers = ref(RowList);
  serverScroll = ref(ScrollView);
  /** In place of the recent logins of somebody new. */
  noRole = ref(Node);
  /**
   * Set by whoever opens the view; the rows read it through item.view to decide between filling in
   * the start screen and restarting the game.
   */
  isLogin = false;
  #roles: RoleArea[] = [];
  #groups: FirstAreaItem[] = [];
  /**
   * Matches no group, so the first choice is not taken for a second tap.
   */
  #chosen = -1;

  override onLoad(): void {
    // Registered before start selects a group, or the event for the first page would find no
    // listener.
    overallEventTarget.on('SelectSubServer', this.#showPage, this);
  }

  override start(): void {
    const list = playerData.currentAreaList;
    if (!list) return;
    this.#roles = findRoleAreas(list);
    const groups = [this.#roles, list.areas].map((list, i) => ({ name: title_conf[i]!, list }));
    this.groups.showRows(groups, FirstAreaItem, (item, group, index) => {
      item.setData(index, group);
      item.setSelect(false);
      item.selectCallback = index => this.#chooseGroup(index);
      this.#groups[index] = item;
    });
    // A player without any role begins with the full list, at index 1.
    this.#groups[this.#roles.length > 0 ? RECENT_GROUP : 1]?.onClickSelect();
  }

  #chooseGroup(index: number): void {
    // Tapped again, a group only folds its pages.
    if (index === this.#chosen) return;
    this.#chosen = index;
    for (const group of this.#groups) group.setSelect(group.idx === index);
    if (index === RECENT_GROUP) this.#show(RECENT, this.#roles);
    else this.#groups[index]?.setSubSelect(0);
  }

  #showPage(servers: readonly Area[]): void {
    this.#show(0, servers);
  }

  #show(type: number, areas: readonly Area[]): void {
    // With RECENT a row takes the area itself as the role; with 0 it looks for one in #roles.
    this.servers.showRows(areas, ServerItem, (item, area, index) => {
      item.view = this;
      item.setData(index, type, area, this.#roles);
    });
    this.serverScroll.scrollToTop();
    this.noRole.active = areas.length === 0;
  }
}
