/*
 * Shows one entrance of a group at a time as a page, with tabs to change between them. Both init
 * and a tap lead to #select, which marks the row, redraws the tabs and loads the page: that of the
 * running activity if there is one, else the one at the function's view path. Loads can overlap,
 * so #selected holds the row asked for last, and a page that arrives for another row is destroyed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { entranceOf } from '#state/slots/entrances';
import { sysData } from '#state/sys-data';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { showRedPoint } from '#state/utils';
import { loadActivityPage } from '../../activities/activity-page';
import { RowList } from '../../kit/row-list';
import { FullScreenView } from '../../views/full-screen-view';
import { HomeEnterViewObject } from '../../views/home-enter-view-object';
import type { ViewObject } from '../../views/view-object';
import { runningActivity, shownEntrances } from './entrance-rules';

const titleOf = (row: EntranceRow): string => entranceOf(row.function ?? 0).title?.() ?? row.name;

/** Chooses a page. */
export class HomeEnterTab extends Component {
  text = ref(Label);
  chosen = ref(Node);
  choose: () => void = () => {};

  onclickTab(): void {
    this.choose();
  }
}

/** The entrances of one group as pages, of which one shows. */
export class HomeEnterLevel3View extends FullScreenView {
  tabs = ref(RowList);
  content = ref(Node);
  title = ref(Label);
  #rows: EntranceRow[] = [];
  #selected: EntranceRow | null = null;

  override getViewName(): string {
    return 'HomeEnterLevel3View';
  }

  override canBeRefilled(): boolean {
    return true;
  }

  override onLoad(): void {
    watchDots(this, this.#showTabs, playerData.homeEnterData.redPointCheckTypeList);
  }

  init(rows: readonly EntranceRow[], selected: EntranceRow): void {
    this.#rows = shownEntrances(rows, 3);
    // The row is taken from #rows by id because tabs and loads compare rows by identity; another
    // object with the same id would leave no tab marked.
    void this.#select(this.#rows.find(({ id }) => id === selected.id) ?? selected);
  }

  async #select(row: EntranceRow): Promise<void> {
    this.#selected = row;
    this.title.text = titleOf(row);
    this.#showTabs();
    const activity = runningActivity(row);
    const path = sysData.sysFuncOpen.getViewPath(row.function ?? 0);
    const isThere = activity
      ? await loadActivityPage(activity, 0, page => {
          if (this.#isStillWanted(row, page.view)) page.place(this.content, this);
        })
      : path &&
        (await this.viewManage.shortLoad(path, page => {
          if (this.#isStillWanted(row, page)) this.#place(page);
        }));
    // Only a failure of the latest choice clears the content; a late failure of an earlier one
    // must not wipe the page that followed it. Having no path counts as a failure too.
    if (isThere || !this.valid || row !== this.#selected) return;
    // The next tap asks for it again.
    this.#selected = null;
    this.content.destroyAllChildren();
    this.#showTabs();
  }

  #isStillWanted(row: EntranceRow, page: ViewObject): boolean {
    const isWanted = this.valid && row === this.#selected;
    if (isWanted) {
      // Copied before the new page is attached, so that the old pages stay until it is seen and
      // are then the only ones to go.
      const others = [...this.content.children];
      page.whenSeen(() => {
        for (const node of others) node.destroy();
      });
    } else page.node.destroy();
    return isWanted;
  }

  #showTabs = (): void => {
    this.tabs.node.active = this.#rows.length > 1;
    this.tabs.showRows(this.#rows, HomeEnterTab, (tab, entry) => {
      tab.text.text = titleOf(entry);
      tab.chosen.active = entry === this.#selected;
      // Tapping the chosen tab does nothing, unless its load has failed and #selected is null.
      tab.choose = () => entry !== this.#selected && void this.#select(entry);
      showRedPoint(tab.node, playerData.homeEnterData.checkSubEnterRed([entry]));
    });
  };

  #place(page: ViewObject): void {
    if (!(page instanceof HomeEnterViewObject)) {
      this.content.addChild(page.node);
      return;
    }
    page.setSubViewMode(this.content);
    page.setHomeEnterViewMode(this);
    page.show();
    page.init();
  }
}
