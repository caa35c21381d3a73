/*
 * Shows the player's own artifacts in three tabbed pages: upgrade, looks and enchanting. The
 * opener may choose the first page, which `start` then shows through `showPagebyIndex`, the same
 * way that tab clicks take. Enchanting is refused until its function is open, and the toggles are
 * then set back. Red points are drawn at the start and again after changes to the bag or the
 * entrance.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { OwnLooksPage } from '#features/advanced-looks/own-looks-page';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setNodeGray, showRedPoint } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { artifactLooks } from '../artifact-looks';
import { TabPages } from './tab-pages';

/**
 * The place in this list is the page index, shared with `paths` and the toggles. The view for
 * other players' artifacts uses these titles too, so its pages must keep the same order.
 */
export const titles = ['神器升级', '神器化形', '神器附魔'];
const paths = ['view/godUpgradeView', 'view/looks/own_looks', 'view/godEnchantingView'];
const ENCHANTING_PAGE = 2;

/** The player's artifacts: the one that grows with him, those that he has won, and the soul stones. */
export class GodEquipMain extends HalfFullScreenView {
  btnNode = refs(Toggle);
  title = ref(Label);
  floor = ref(Node);
  defaultOpenPage = 0;
  #pages!: TabPages;

  get curPage(): number {
    return this.#pages.curPage;
  }

  /** Before the view starts. */
  setDefaultOpenPage(index: number): void {
    this.defaultOpenPage = index;
  }

  override onLoad(): void {
    this.#pages = new TabPages(this.floor, page => {
      const looks = page.getComponent(OwnLooksPage);
      if (looks) looks.kind = artifactLooks;
    });
    // The bag matters because red points depend on what the player can pay. The redraw is
    // scheduled instead of running inside the event.
    for (const event of ['UpdateFuncEntranceRed', 'BagItemChange'] as const)
      overallEventTarget.on(event, () => this.scheduleOnce(this.updatePageRed), this);
  }

  override start(): void {
    this.showPagebyIndex(this.defaultOpenPage);
    this.updatePageRed();
  }

  onclickButton(_event: unknown, index: string): void {
    this.showPagebyIndex(Number(index));
  }

  /** After a refused choice the tab of the page that shows is on again. */
  onToggleContainer(): void {
    const toggle = this.btnNode[this.curPage];
    if (toggle) toggle.checked = true;
  }

  /**
   * From page 0, choosing page 2 while enchanting is closed loads nothing and leaves the title;
   * the toggle of page 0 is switched on again.
   */
  showPagebyIndex(index: number): void {
    const isOpen =
      index !== ENCHANTING_PAGE || sysData.sysFuncOpen.IsOpenFunction(Functions.SOUL_STONES, true);
    if (isOpen && index !== this.curPage) {
      void this.#pages.showPrefab(paths[index]!, index);
      this.title.text = titles[index]!;
    }
    this.onToggleContainer();
  }

  /**
   * An arrow function, because it is handed to `scheduleOnce` without its object and still needs
   * `this`.
   */
  updatePageRed = (): void => {
    const { godEquip } = playerData;
    // Follows the order of the pages, so moving a toggle would put a red point on the wrong tab.
    const [upgrade, looks, enchanting] = this.btnNode.map(({ node }) => node);
    showRedPoint(upgrade, godEquip.getUpgradeRedPoint());
    showRedPoint(looks, godEquip.getAllGodEquipRed());
    showRedPoint(enchanting, godEquip.hasSoulRedPoint().all);
    if (enchanting) setNodeGray(enchanting, !sysData.sysFuncOpen.IsOpenFunction(Functions.SOUL_STONES));
  };
}
