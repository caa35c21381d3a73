import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PetItem } from './cells/pet-item';
import type { PetRow } from './rows';
import { isStarred } from './sys-pet';

/** All pets of the game, the best first. */
export class PetAllPreview extends ViewObject {
  content = ref(Node);
  group = ref(Prefab);

  init(): void {
    const groups = [...sysData.sysPet.petQualityMap].sort(([a], [b]) => b - a);
    showRows(this.content, this.group, groups, PetAllPreviewItem, (item, [quality, pets]) =>
      item.init(pets, quality),
    );
  }
}

/** The pets of a quality. */
export class PetAllPreviewItem extends Component {
  qualityTips = ref(Label);
  propItemPrefab = ref(Prefab);
  previewContent = ref(Node);

  init(pets: readonly PetRow[], quality: number): void {
    const { sysEquip, sysPet } = sysData;
    const look = sysEquip.fingColorId(quality);
    this.qualityTips.text = look?.name ?? '';
    if (look) this.qualityTips.color = look.colour;
    // Of starred pets the one with all stars stands for the others.
    const shown = pets.filter(pet => !isStarred(quality) || sysPet.starOf(pet.id) === sysPet.petMaxStarLv);
    showRows(this.previewContent, this.propItemPrefab, shown, PetItem, (cell, pet) => {
      cell.initPreivew(pet);
      cell.setGrayIcon(isStarred(quality) && !hasBase(pet));
    });
  }
}

/** Whether the player has had the pet without stars, which pays for the last star of this one. */
function hasBase({ id }: PetRow): boolean {
  const { sysPet } = sysData;
  const row = sysPet.getPetUpgradeStarInfo(0, id);
  const before = sysPet.getPetUpgradeStarInfoById((row?.id ?? 0) - 1);
  return playerData.pet.getPetLv(before?.consume?.[0]?.[0] ?? 0) >= 0;
}
