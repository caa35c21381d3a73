import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import type { Companion } from '../companion';
import type { PetRow } from '../rows';
import { PetUpgradeStarDetail } from '../stars/pet-upgrade-star-detail';
import { PetAttrDetail } from './pet-attr-detail';

const Tab = { values: 1, stars: 2 } as const;

/** One pet, the player's own or another. */
export class PetDetails extends FullScreenView {
  /** Hidden where there are no stars to win. */
  tabs = ref(Node);
  starTab = ref(Node);
  details = ref(PetAttrDetail);
  starPage = ref(PetUpgradeStarDetail);
  /** The page that lists the player's pets, when it has opened this. */
  petView: Companion | null = null;
  petData: PetRow | null = null;
  petIndex = -1;
  /** The star of a pet that is only looked at; null for the player's own pets. */
  #shownStar: number | null = null;

  init(pet: PetRow, index: number, page: Companion): void {
    this.petView = page;
    this.petData = pet;
    this.petIndex = index;
    this.#shownStar = null;
    this.details.init(pet, index, this);
  }

  initOtherView(pet: PetRow, star: number): void {
    this.petData = pet;
    this.#shownStar = star;
    this.contorlUpgradeTag(false);
    this.details.initOtherView(pet, star, this);
  }

  contorlUpgradeTag(isShown: boolean): void {
    this.tabs.active = isShown;
    showRedPoint(this.starTab, isShown && sysData.sysPet.checkPetCanStarUp(this.petData?.id ?? 0));
  }

  override refresh(): void {
    if (this.petData && this.#shownStar !== null) {
      this.initOtherView(this.petData, this.#shownStar);
      return;
    }
    this.starPage.follow();
    this.onclickTab(null, String(this.starPage.node.active ? Tab.stars : Tab.values));
  }

  updateRedPoint(): void {
    this.details.updateRedPoint();
    this.starPage.updateRedPoint();
  }

  /** Each page shows the pet to which the other has turned. */
  onclickTab(_event: unknown, data: string): void {
    const showsStars = Number(data) === Tab.stars;
    const { petData: pet, petIndex: index } = this;
    this.starPage.node.active = showsStars;
    this.details.node.active = !showsStars;
    if (!pet) return;
    if (showsStars) this.starPage.init(pet, index, this);
    else this.details.init(pet, index, this);
  }

  override getViewName(): string {
    return 'PetDetails';
  }
}
