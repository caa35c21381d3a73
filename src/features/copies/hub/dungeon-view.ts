/*
 * Runs the copy hub: a row of tabs over either a scrolling list of copies or one of two embedded
 * pages. init rebuilds the whole screen from secInd, so whoever wants another page sets that index
 * first and then lets init run. The index counts from 0 while copiesOn, hasPageDot and CopyPos
 * count from 1, hence the + 1 and - 1 between them. copiesOn feeds the rows, decides whether the
 * tab of a list shows, and underlies the red points, which are worked out again on the events in
 * news.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyPos } from '#state/public-def/copies';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { lead } from '#state/tables/function-screens';
import { showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { CopyRow } from '../rows';
import { DungeonItem } from './dungeon-item';
import { DungeonPage } from './dungeon-page';
import { fetchTickets } from './tickets';

/**
 * Read by secInd, so the order must match that of tabs.
 */
const titles = ['副本', '竞技', '副本', '试炼', '幻境'];

/** What has to be open for the pages that are no lists. */
const functions: Record<number, FunctionOpenId> = {
  [CopyPos.trial]: Functions.TRIAL,
  [CopyPos.rotateTower]: Functions.ROTATE_TOWER,
};

const isOpen = ({ unlockingConditions = 0 }: CopyRow) =>
  sysData.sysFuncOpen.IsOpenFunction(unlockingConditions);

/** What a page lists, the open ones first. Modes without a screen stay out. */
export function copiesOn(pos: number): CopyRow[] {
  // filter has already made a new array, so sorting in place leaves the table's own order alone. A
  // page without an entry gives an empty list.
  const rows = (sysData.sysCopy.copyPosRefs.get(pos) ?? [])
    .filter(({ unlockingConditions = 0 }) => sysData.sysFuncOpen.hasScreen(unlockingConditions))
    .sort((a, b) => (a.index ?? 0) - (b.index ?? 0));
  // Both halves keep the order by index: open rows with 1 and 4 and a locked one with 2 come out
  // as 1, 4, 2.
  return [...rows.filter(isOpen), ...rows.filter(row => !isOpen(row))];
}

/** Something waits on a page of the hub. */
export const hasPageDot = (pos: number): boolean =>
  copiesOn(pos).some(({ id }) => sysData.sysCopy.getCopyRedPoint(id));

/** The way to all copies and contests. */
export class DungeonView extends FullScreenView {
  title = ref(Label);
  tabs = refs(Toggle);
  scrollView = ref(ScrollView);
  item = ref(Prefab);
  sl_node = ref(Node);
  rt_node = ref(Node);
  rankButton = ref(Node);
  /** The page that shows, from 0. */
  secInd = CopyPos.trial - 1;

  override getViewName(): string {
    return 'DungeonView';
  }

  override onLoad(): void {
    for (const event of news) overallEventTarget.on(event, this.setTabRed, this);
    watchDots(this, this.setTabRed);
    if (!playerData.copyItemRefresh) void fetchTickets();
  }

  override onDestroy(): void {
    tellRed(RedPointType.arena);
  }

  override onEnable(): void {
    this.init();
  }

  /** Before the view shows. */
  initSecInd(index: number): void {
    this.secInd = index;
  }

  init(): void {
    for (const [i, tab] of this.tabs.entries()) tab.node.active = this.#hasPage(i);
    // Must come before the lines below, which pick the tab, the title and the page by this index.
    // A page with nothing to show gives way to the first.
    if (!this.#hasPage(this.secInd)) this.secInd = 0;
    this.tabs[this.secInd]!.checked = true;
    this.title.text = titles[this.secInd]!;
    const pages = [this.sl_node, this.rt_node];
    // The index of CopyPos.trial gives 0 and so sl_node, the next one gives 1 and rt_node. Any
    // other falls outside the array, and the undefined that comes back means that the list shows.
    const page = pages[this.secInd + 1 - CopyPos.trial];
    for (const node of pages) node.active = node === page;
    this.scrollView.node.active = !page;
    this.rankButton.active = page === this.sl_node;
    if (page) pageIn(page)?.initView();
    else this.sortItem();
    this.setTabRed();
  }

  #hasPage(index: number): boolean {
    // An embedded page needs a DungeonPage in its node, a list at least one row.
    const node = [this.sl_node, this.rt_node][index + 1 - CopyPos.trial];
    return node ? pageIn(node) !== null : copiesOn(index + 1).length > 0;
  }

  onclickTab(_event: unknown, index: string): void {
    this.changeViewByInd(Number(index));
  }

  changeViewByInd(index: number): void {
    const functionId = functions[index + 1];
    // A locked function leaves secInd as it was; init still runs and checks the tab of the page
    // that stays.
    if (!functionId || sysData.sysFuncOpen.IsOpenFunction(functionId, true)) this.secInd = index;
    this.scrollView.scrollToTop();
    this.init();
  }

  sortItem(): void {
    showRows(this.scrollView.content, this.item, copiesOn(this.secInd + 1), DungeonItem, (row, { id }, i) =>
      row.init(id, i, this),
    );
  }

  setTabRed = (): void => {
    for (const [i, tab] of this.tabs.entries()) {
      // What stands on the third page has its red points where the player comes from.
      showRedPoint(tab.node, i + 1 !== CopyPos.challenge && hasPageDot(i + 1));
    }
  };

  onclickRank(): void {
    this.viewManage.open(DRD.viewObject.commonRank, view => {
      view.type = ToplistType.copyTrial;
    });
  }

  /** All modes at a glance. */
  onclickEntrances(): void {
    this.viewManage.open('view/home/copy/hub/dungeon_entrances');
  }

  override close(): void {
    super.close();
    overallEventTarget.emit('BagItemChangeUpdateRed');
  }
}

const news = ['BagItemChange', 'CopyEndEvent', 'ReceivedShilianReward'] as const;

const pageIn = (node: Node): DungeonPage | null => node.getComponentInChildren(DungeonPage);

/** The hub on one of its pages. */
export function openDungeonView(pos: CopyPos = CopyPos.fb): void {
  // The index has to be set before onEnable, where init builds the page from it.
  lead(() => void viewManage.open(DRD.viewObject.dungeon_view, view => view.initSecInd(pos - 1)));
}
