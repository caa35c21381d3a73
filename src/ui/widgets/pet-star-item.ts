import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';

const TIER = 5;

/** The stars of a pet: five of one look, five of another. */
export class PetStarItem extends Component {
  starLayout = ref(Node);
  starLayout1 = ref(Node);
  /** For stars that no pet has yet. */
  starLayout2 = ref(Node);

  init(star: number): void {
    this.starLayout.active = star >= 0 && star <= TIER;
    this.starLayout1.active = star > TIER && star <= 2 * TIER;
    this.starLayout2.active = false;
    for (const [i, image] of this.starLayout.children.entries()) image.active = i < star;
    for (const [i, image] of this.starLayout1.children.entries()) image.active = i < star - TIER;
  }
}

/** Marks a row of stars to choose from. */
export class PetStarChooseItem extends Component {}
