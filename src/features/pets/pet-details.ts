import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { RedPointNotice } from '#state/event-payloads';
import { OcclusionView } from '#ui/views/view-object';
import type { Companion } from './companion';
import { PetAttrDetail } from './pet-attr-detail';
import type { PetRow } from './rows';

/** One pet, the player's own or another. */
export class PetDetails extends OcclusionView {
  details = ref(PetAttrDetail);
  /** Leads to the page about stars, which is a feature of its own. */
  starTab = ref(Node);
  starPage = ref(Node);
  /** The page that lists the player's pets, when it has opened this. */
  petView: Companion | null = null;
  petData: PetRow | null = null;
  petIndex = -1;

  init(pet: PetRow, index: number, page: Companion): void {
    Object.assign(this, { petView: page, petData: pet, petIndex: index });
    this.details.init(pet, index, this);
  }

  initOtherView(pet: PetRow, star: number): void {
    this.petData = pet;
    this.contorlUpgradeTag(false);
    this.details.initOtherView(pet, star, this);
  }

  contorlUpgradeTag(isShown: boolean): void {
    this.starTab.active = isShown && this.starPage.children.length > 0;
  }

  updateRedPoint(notice: RedPointNotice): void {
    this.details.updateRedPoint(notice);
  }

  onclickTab(): void {
    const isOpen = !this.starPage.active;
    this.starPage.active = isOpen;
    this.details.node.active = !isOpen;
  }

  override getViewName(): string {
    return 'PetDetails';
  }
}
