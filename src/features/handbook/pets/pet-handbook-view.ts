/*
 * Shows the entries of one series of pets, each with the pets that it asks for and with buttons
 * that fit its state. The view looks up the row of each entry at the player's present level;
 * HandbookEntry fills in what all entries share and then calls showNeeds for the pets. After a
 * level has been gained, the callback redraws this view and then the page behind it, because both
 * depend on the levels.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Handbook, type HandbookRow, type HandbookSeriesRow } from '#features/tasks/handbook-rows';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import { PropItem } from '#ui/widgets/prop-item';
import { _ActiveType, hadPet } from '../codex-data';
import { HandbookEntry } from '../handbook-entry';
import type { CodexPetView } from './codex-pet-view';

/** A pet that an entry asks for. */
export class CodexPettScrollItem extends Component {
  propItem = ref(PropItem);
  starInfo = ref(PetStarItem);
  #petId = 0;

  init(petId: number, star: number): void {
    this.#petId = petId;
    this.starInfo.init(star);
    this.propItem.setData({ itemId: petId, amount: 0 }, false, false);
    // A pet is grey as long as hadPet denies it, so the player sees which ones are still to be
    // had.
    this.propItem.setGrayIcon(!hadPet(petId));
    this.propItem.setClickHandler(() => this.onclickButton());
  }

  onclickButton(): void {
    const row = sysData.sysPet.findById(this.#petId);
    if (!row) return;
    viewManage.open(DRD.viewObject.petDetails, view => view.initOtherView(row, 0));
  }
}

/** An entry of the handbook of pets. */
export class PetScrollItem extends HandbookEntry {
  layou = ref(RowList);
  btnlock = ref(Node);
  /** To the pets that are missing. */
  previewBtn = ref(Node);
  /** What is to be done for the next level. */
  skillTips = ref(RichText);

  /**
   * In the state max the base class passes the row of the level before, if there is one, so the
   * pets asked for last stay in sight.
   */
  protected override showNeeds({ pets = [], level }: HandbookRow, state: _ActiveType): void {
    const { sysPet } = sysData;
    this.layou.showRows(pets, CodexPettScrollItem, (cell, petId) => cell.init(petId, sysPet.starOf(petId)));
    const { lock, unlock, max } = _ActiveType;
    this.btnlock.active = state === lock;
    // The way to the pets is offered in both of these states, whereas the lock above belongs to
    // the first alone.
    this.previewBtn.active = state === lock || state === unlock;
    this.skillTips.node.active = state !== max;
    this.skillTips.text = `获得过以上宠物后可${level > 0 ? '升级' : '激活'}`;
  }

  onclickPreview(): void {
    viewManage.open(DRD.viewObject.petAllPreview, view => view.init());
  }
}

/** The entries of a series. */
export class PetHandbookView extends ViewObject {
  title = ref(Label);
  entries = ref(RowList);
  #series: HandbookSeriesRow | null = null;
  #page: CodexPetView | null = null;

  init(series: HandbookSeriesRow, page: CodexPetView | null): void {
    this.#series = series;
    this.#page = page;
    this.title.text = series.name;
    this.refresh();
  }

  override refresh(): void {
    // Without a series there is nothing to look up; init sets it before it calls this method.
    if (!this.#series) return;
    const { sysCodex } = sysData;
    const group = Number.parseInt(this.#series.group, 10);
    // Levels are read anew on each call, so a raised entry comes back with the row of its new
    // level. An id that has no row at its level yields an empty array and drops out of the list.
    const rows = sysCodex
      .getHandbookGroupRef(Handbook.pets, group)
      .flatMap(({ id }) => sysCodex.getCodexData(id, playerData.codex.getCodexLv(id)) ?? []);
    this.entries.showRows(rows, PetScrollItem, (item, row) =>
      item.init(row, () => {
        this.refresh();
        // The page can be null, or gone by the time the answer arrives, so it is redrawn only
        // while it is valid.
        if (this.#page?.valid) this.#page.init();
      }),
    );
  }
}
