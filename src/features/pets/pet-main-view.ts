import type { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ItemCell } from '#ui/kit/item-cell';
import { RowList } from '#ui/kit/row-list';
import { Stars } from '#ui/kit/stars';

export interface PetEntry {
  name: string;
  icon: SpriteFrame | null;
  quality: number;
  level: number;
  stars: number;
  text: string;
  /** Where it stands in the line-up; "" for nowhere. */
  place: string;
  canUpgrade: boolean;
}

export class PetRow extends Component {
  cell = ref(ItemCell);
  petname = ref(Label);
  place = ref(Node);
  placeName = ref(Label);
  stars = ref(Stars);
  text = ref(Label);
  upgrade = ref(Node);
  upgradeNow = ref(Node);

  show(pet: PetEntry): void {
    this.cell.icon.frame = pet.icon;
    this.cell.quality = pet.quality;
    this.cell.count.text = `Lv.${pet.level}`;
    this.petname.text = pet.name;
    this.place.active = pet.place !== '';
    this.placeName.text = pet.place;
    this.stars.lit = pet.stars;
    this.text.text = pet.text;
    this.upgrade.active = !pet.canUpgrade;
    this.upgradeNow.active = pet.canUpgrade;
  }
}

export class PetMainView extends Component {
  list = ref(RowList);

  show(pets: readonly PetEntry[]): void {
    this.list.show(pets, (row, pet) => row.getComponent(PetRow)?.show(pet));
  }

  close(): void {
    this.node.destroy();
  }
}
