/*
 * Fills two example lists from the pets of one fixed type: how unstarred pets are joined up to the
 * first starred one, and what each star of that pet costs. `init` builds both lists once and opens
 * the joining tab. After that a tab only changes the toggle, the title and the tips, and the row
 * components at the end turn each step into pet cells.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PetItem } from '../cells/pet-item';
import { NEEDED } from '../compound/compound';
import type { PetRow } from '../rows';
import { isStarred } from '../sys-pet';

/**
 * The values also serve as indexes into `tabs` and as keys of `texts`, so all three have to change
 * together.
 */
export const PetUpgradeViewType = { SYN: 0, STAR: 1 } as const;

/** The pets that stand for all others. */
const EXAMPLE = 6;

const texts: Record<number, { title: string; tips: string }> = {
  [PetUpgradeViewType.SYN]: { title: '合成预览示例', tips: '传说以上品质异兽不可合成' },
  [PetUpgradeViewType.STAR]: { title: '升星预览示例', tips: '传说以上品质异兽才能升星' },
};

/** Explains by an example how pets are joined and how they win stars. */
export class PetUpgradePreview extends ViewObject {
  /** In the order of `PetUpgradeViewType`. */
  tabs = refs(Toggle);
  synInfoItem = ref(Prefab);
  starInfoItem = ref(Prefab);
  synInfoContent = ref(Node);
  starInfoContent = ref(Node);
  previewTitle = ref(Label);
  previewTips = ref(Label);
  _viewType: number = PetUpgradeViewType.SYN;

  init(): void {
    this.initSynView();
    this.initStarView();
    this.flushPetUpgradePreview(PetUpgradeViewType.SYN);
  }

  initSynView(): void {
    const { sysPet } = sysData;
    const pets = sysPet.getPetListByType(EXAMPLE);
    // The index from the filtered list is used in the full one. This holds only while the
    // unstarred pets of the type come first in the table, by rising quality, with a starred one
    // after them: qualities 5, 6, 7 give the steps 5 to 6 and 6 to 7.
    const steps = pets.filter(({ quality }) => !isStarred(quality)).map((pet, i) => [pet, pets[i + 1]!]);
    showRows(this.synInfoContent, this.synInfoItem, steps, PetSynRow, (row, [from, to]) =>
      row.init(from!, NEEDED, to!),
    );
  }

  initStarView(): void {
    const { sysPet } = sysData;
    const pet = sysPet.getPetListByType(EXAMPLE).find(({ quality }) => isStarred(quality));
    if (!pet) return;
    const copies: number[] = [];
    let id = pet.id;
    // The length of `copies` is also the star reached so far, so entry 0 is the price from star 0
    // to 1. Each pass pushes one entry, even when the chain of `upId` ends early, so the loop
    // always stops.
    while (copies.length < sysPet.petMaxStarLv) {
      const row = sysPet.getPetUpgradeStarInfo(copies.length, id);
      copies.push(row?.consume?.[0]?.[1] ?? 0);
      id = row?.upId ?? 0;
    }
    showRows(this.starInfoContent, this.starInfoItem, copies, PetStarUpRow, (row, count, star) =>
      row.init(pet, star, count),
    );
  }

  flushPetUpgradePreview(type: number): void {
    this.tabs[type]!.checked = true;
    this.previewTitle.text = texts[type]?.title ?? '';
    this.previewTips.text = texts[type]?.tips ?? '';
  }

  onClickToggle(_event: unknown, data: string): void {
    const type = Number(data);
    if (type === this._viewType) return;
    this.flushPetUpgradePreview(type);
    this._viewType = type;
  }
}

/** Some pets of a quality make one of the next. */
export class PetSynRow extends Component {
  pet_item = ref(PetItem);
  pet_item1 = ref(PetItem);

  init(from: PetRow, count: number, to: PetRow): void {
    this.pet_item.initSynPreivew(from, count, 0);
    this.pet_item1.initSynPreivew(to, 1, 0);
    for (const cell of [this.pet_item, this.pet_item1]) cell.setQuality();
  }
}

/** A pet and one or two others without stars make it one with the next star. */
export class PetStarUpRow extends Component {
  pet_item = ref(PetItem);
  pet_item1 = ref(PetItem);
  /** What it costs. */
  layout = refs(PetItem);

  /**
   * Both sides show the same pet row; only the star number differs.
   */
  init(pet: PetRow, star: number, copies: number): void {
    this.pet_item.initSynPreivew(pet, 1, star);
    this.pet_item1.initSynPreivew(pet, 1, star + 1);
    for (const [i, cell] of this.layout.entries()) {
      // The first cell stays on for any count, and cell `i` needs more than `i` copies: 1 shows
      // one cell, 2 shows two.
      cell.node.active = i === 0 || copies > i;
      cell.initSynPreivew(pet, 1, 0);
    }
  }
}
