/*
 * Runs the screen that switches between the page of pets and that of fusion. `start` opens the
 * page named by `_viewType`, and a click on a toggle opens another; both go through
 * `refreshPetMainView`, which checks the toggle, fills the page and renews the red dots. The dots
 * are also renewed whenever `watchDots` calls.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { hasDot, watchDots } from '#state/dots';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { PetPage } from './companion';

/**
 * The values from `PET` on follow the order of `tabs`: 1 is the first toggle, 2 the second. `NODE`
 * has none and must not be passed as a tab.
 */
export const PetViewType = { NODE: 0, PET: 1, FUSTION: 2 } as const;

/** The screen of pets with its pages. */
export class PetMainView extends FullScreenView {
  tickets = ref(QuantityItem);
  tabs = refs(Toggle);
  petToggle = ref(Toggle);
  codexBtn = ref(Node);
  summonBtn = ref(Node);
  petNode = ref(Node);
  fustionNode = ref(Node);
  _viewType: number = PetViewType.PET;

  override onLoad(): void {
    watchDots(this, this.updateRedPoint);
  }

  override start(): void {
    this.init();
  }

  init(): void {
    const { sysFuncOpen } = sysData;
    this.tickets.init(ItemIdStatic.ItemIdExtractPet);
    this.codexBtn.active = sysFuncOpen.hasScreen(Functions.PET_HANDBOOK);
    this.summonBtn.active = sysFuncOpen.hasScreen(Functions.PET_SUMMON);
    this.refreshPetMainView(this._viewType);
  }

  refreshPetMainView(tab: number): void {
    this.tabs[tab - PetViewType.PET]!.checked = true;
    pageOf(tab === PetViewType.FUSTION ? this.fustionNode : this.petNode)?.init();
    this.updateRedPoint();
  }

  onClickToggle(_event: unknown, data: string): void {
    const tab = Number(data);
    // A click on the open tab ends here, so its page is not filled again.
    if (tab === this._viewType) return;
    this.refreshPetMainView(tab);
    this._viewType = tab;
  }

  onclickPetCodex(): void {
    sysData.sysFuncOpen.goHome(Functions.PET_HANDBOOK);
  }

  onclickPetSummon(): void {
    sysData.sysFuncOpen.goHome(Functions.PET_SUMMON);
  }

  updateRedPoint = (): void => {
    // Three reasons share the dot of the pet tab. The dot for summoning comes from `hasDot`
    // instead.
    const { cratf, up, used, codex } = sysData.sysPet.isRedTitle();
    showRedPoint(this.petToggle.node, cratf || up || used);
    showRedPoint(this.codexBtn, codex);
    showRedPoint(this.summonBtn, hasDot(Functions.PET_SUMMON));
  };

  override getViewName(): string {
    return 'PetMainView';
  }
}

/**
 * Looks for the class that the pages share; a node without one gives null, and the caller then
 * skips `init`.
 */
const pageOf = (node: Node): PetPage | null => node.getComponentInChildren(PetPage);
