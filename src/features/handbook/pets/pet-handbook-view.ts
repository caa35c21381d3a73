import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { PetStarItem } from '#features/pets/pet-star-item';
import { Handbook, type HandbookRow, type HandbookSeriesRow } from '#features/tasks/handbook-rows';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { _ActiveType, hadPet } from '../codex-data';
import { attributeText } from '../entry-texts';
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
    this.propItem.setGrayIcon(!hadPet(petId));
    this.propItem.setClickHandler(() => this.onclickButton());
  }

  onclickButton(): void {
    const row = sysData.sysPet.findById(this.#petId);
    if (!row) return;
    viewManage.shortLoad(DRD.viewObject.petDetails, view => {
      view.initOtherView(row, 0);
      view.show();
    });
  }
}

/** An entry of the handbook of pets. */
export class PetScrollItem extends Component {
  namelabel = ref(Label);
  /** What the entry gives. */
  buffnameLabel = ref(RichText);
  layou = ref(RowList);
  btnlock = ref(Node);
  maxlv = ref(Node);
  previewBtn = ref(Node);
  activewBtn = ref(Node);
  upgradeBtn = ref(Node);
  /** What is to be done for the next level. */
  skillTips = ref(RichText);
  #row!: HandbookRow;
  #changed: () => void = () => {};

  init(row: HandbookRow, changed: () => void): void {
    this.#row = row;
    this.#changed = changed;
    const { id, level, name } = row;
    const state = playerData.codex.getCodexActive(id, Handbook.pets);
    const isMax = state === _ActiveType.max;
    this.namelabel.text = level > 0 ? `${name} ${level}级` : name;
    this.buffnameLabel.text = attributeText(row);
    const { sysCodex, sysPet } = sysData;
    const { pets = [] } = (isMax ? sysCodex.getCodexData(id, level - 1) : row) ?? {};
    this.layou.showRows(pets, CodexPettScrollItem, (cell, petId) => cell.init(petId, sysPet.starOf(petId)));
    this.btnlock.active = state === _ActiveType.lock;
    this.previewBtn.active = state === _ActiveType.unlock;
    this.activewBtn.active = state === _ActiveType.complete && level === 0;
    this.upgradeBtn.active = state === _ActiveType.complete && level > 0;
    this.maxlv.active = isMax;
    this.skillTips.text = isMax ? '' : `获得过以上宠物后可${level > 0 ? '升级' : '激活'}`;
  }

  async onclickUp(): Promise<void> {
    if (!(await playerData.codex.raise(this.#row.id))) return;
    audioManage.playOneShot('sound/sound_11');
    if (this.valid) this.#changed();
  }

  /** Where the missing pets come from. */
  onclickPreview(): void {
    viewManage.shortLoad(DRD.viewObject.petAllPreview, view => {
      view.init();
      view.show();
    });
  }
}

/** The entries of a series. */
export class PetHandbookView extends ViewObject {
  title = ref(Label);
  entries = ref(RowList);
  #series: HandbookSeriesRow | null = null;
  #page: CodexPetView | null = null;

  override onLoad(): void {
    overallEventTarget.on('HandbookReturned', this.#show, this);
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  init(series: HandbookSeriesRow, page: CodexPetView | null): void {
    this.#series = series;
    this.#page = page;
    this.title.text = series.name;
    this.#show();
  }

  #show = (): void => {
    if (!this.#series) return;
    const { sysCodex } = sysData;
    const group = Number.parseInt(this.#series.group, 10);
    const rows = sysCodex
      .getHandbookGroupRef(Handbook.pets, group)
      .flatMap(({ id }) => sysCodex.getCodexData(id, playerData.codex.getCodexLv(id)) ?? []);
    this.entries.showRows(rows, PetScrollItem, (item, row) =>
      item.init(row, () => {
        this.#show();
        if (this.#page?.valid) this.#page.init();
      }),
    );
  };
}
