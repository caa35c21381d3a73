/*
 * Shows another player's artifacts in tabbed pages. Whoever opens the view must fill
 * `GodEquipData.otherGodEuipData` first, because the callback given to `TabPages` reads it to set
 * up the looks page. A tab click and the start of the view both end in `showPagebyIndex`, which
 * changes page, title and toggle together.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { OthersLooksPage } from '#features/advanced-looks/others-looks-page';
import { playerData } from '#state/player-data';
import { OcclusionView } from '#ui/views/view-object';
import { artifactLooks, artifactsOf } from '../artifact-looks';
import { GodEquipData } from '../god-equip-data';
import { titles } from './god-equip-main';
import { TabPages } from './tab-pages';

/**
 * Same order as `titles` and the toggles: one index picks from all three.
 */
const paths = ['view/godUpgradeViewTips', 'view/looks/others_looks', 'view/godEnchantingViewTips'];

/** The artifacts of another player, who stands in `GodEquipData.otherGodEuipData`. */
export class GodEquipMainTips extends OcclusionView {
  btnNode = refs(Toggle);
  title = ref(Label);
  floor = ref(Node);
  closeCallBack: (() => void) | null = null;
  #pages!: TabPages;

  override onLoad(): void {
    this.#pages = new TabPages(this.floor, page => {
      // The page begins with the first one, not with the one that is worn.
      const owned = { ...artifactsOf(GodEquipData.otherGodEuipData ?? {}), worn: 0 };
      // Artifacts stand alone: it does not matter who wears them.
      page
        .getComponent(OthersLooksPage)
        ?.init(artifactLooks, owned, playerData.getNewModel(playerData.getRoleId()));
    });
  }

  override start(): void {
    this.showPagebyIndex(0);
  }

  /**
   * The callback runs before the view itself closes.
   */
  override close(): void {
    this.closeCallBack?.();
    super.close();
  }

  onclickButton(_event: unknown, index: string): void {
    this.showPagebyIndex(Number(index));
  }

  /**
   * Choosing the page that already shows does nothing, so it is not loaded again.
   */
  showPagebyIndex(index: number): void {
    if (index === this.#pages.curPage) return;
    void this.#pages.showPrefab(paths[index]!, index);
    this.title.text = titles[index]!;
    this.btnNode[index]!.checked = true;
  }
}
