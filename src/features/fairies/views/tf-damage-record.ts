/*
 * Ranks the kinds of fairies by the damage they have dealt in the current run. The panel and its
 * rows both listen to TFUpdateInfo and both compute their figures with dealtBy. The panel watches
 * the ranking and rebuilds the list when the order or the set of kinds changes, while a row
 * updates its own percentage and bar.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { GridPlaceHelper } from '../board/grid-place-helper';
import { currentFight } from '../fight/current-fight';
import { TFInfoType } from '../fight/events';

interface Dealt {
  elfType: number;
  damage: number;
  perecnt: number;
}

/**
 * Gives a share between 0 and 1: 50 of a total of 200 is 0.25. Without a fight, or before any
 * damage, it is 0 instead of a division by zero.
 */
function dealtBy(elfType: number): Dealt {
  const { damage: total = 0, damgeRecord = {} } = currentFight()?.getInfo() ?? {};
  const damage = damgeRecord[elfType] ?? 0;
  return { elfType, damage, perecnt: total > 0 ? damage / total : 0 };
}

/** Which kinds of fairies have dealt how much in the run. */
export class TFDamageRecordCom extends Component {
  svRecord = ref(ScrollView);
  pfItem = ref(Prefab);
  nodeEmpty = ref(Node);
  xSVDamage: XScrollView | null = null;
  /**
   * The ranking last handed to the list. Its damage figures grow old while the order holds; only
   * the kinds are compared.
   */
  rankDamage: Dealt[] = [];

  override onLoad(): void {
    this.xSVDamage = new XScrollView(this.svRecord);
  }

  override start(): void {
    overallEventTarget.on(
      'TFUpdateInfo',
      type => type === TFInfoType.Damage && this.node.activeInScene && this.refresh(),
      this,
    );
    this.refresh();
  }

  override onDestroy(): void {
    this.xSVDamage?.destroy();
  }

  /** Rows follow their numbers by themselves; they are only made anew in another order. */
  refresh(): void {
    // The list is made in onLoad, so a call that comes before it does nothing.
    if (!this.xSVDamage) return;
    const kinds = Object.keys(currentFight()?.getInfo().damgeRecord ?? {}).map(Number);
    // Sorting by kind first settles ties: the second sort is stable, so of two kinds with equal
    // damage the lower number stays ahead and the rows don't swap back and forth.
    const ranked = kinds.sort((a, b) => a - b).map(dealtBy);
    ranked.sort((a, b) => b.damage - a.damage);
    this.nodeEmpty.active = ranked.length === 0;
    const isSame =
      ranked.length === this.rankDamage.length &&
      ranked.every(({ elfType }, i) => elfType === this.rankDamage[i]!.elfType);
    if (isSame) return;
    this.rankDamage = ranked;
    this.xSVDamage.showRows(ranked, this.pfItem, TFDamageRecordItem, (row, entry) => row.setData(entry));
  }
}

export class TFDamageRecordItem extends Component {
  iconHead = ref(Sprite);
  txtName = ref(Label);
  txtDamage = ref(Label);
  pbDamage = ref(ProgressBar);
  elfType = 0;

  override start(): void {
    overallEventTarget.on('TFUpdateInfo', this.#follow, this);
  }

  #follow(type: TFInfoType): void {
    // A row without data has kind 0 and ignores the event.
    if (!this.elfType || type !== TFInfoType.Damage) return;
    const entry = dealtBy(this.elfType);
    // When the kind has no damage on record, the row keeps its last figures.
    if (entry.damage !== 0) this.setData(entry);
  }

  setData({ elfType, perecnt }: Dealt): void {
    const [row] = sysData.sysTFGame.haloElfRef.get(elfType) ?? [];
    // Name and icon are set only when the kind changes, so the frequent damage updates don't load
    // the icon again.
    if (row && elfType !== this.elfType) {
      this.txtName.text = row.name;
      void GridPlaceHelper.setSprite(this.iconHead, `icon/${row.model}`);
    }
    this.elfType = elfType;
    this.txtDamage.text = `${(perecnt * 100).toFixed(2)}%`;
    this.pbDamage.progress = perecnt;
  }
}
