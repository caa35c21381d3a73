/*
 * Shows the kinds of looks of a tab as buttons and switches between them. The bar picks the group
 * of buttons that fits the number of rows and hands each button its row. Which kind is chosen
 * lives only in `sysData.sysSet.clickType`, which bar and buttons share. A tap writes it, draws
 * the bar again and then has the view load that kind, so `view` must be set before the first tap.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import type { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { DressTypeRow } from '#state/tables/sys-set';
import { setSprite, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { pictureOf, slots } from './look-slots';

/** A view with kinds of looks to choose from. */
interface TypeView {
  initView(type: SkinType): Promise<void>;
}

/** A kind of looks, with the one that the hero wears. */
export class ImageDressBtnItem extends Component {
  yes = ref(Node);
  no = ref(Node);
  yeslabel = ref(Label);
  nolabel = ref(Label);
  seat = ref(Medallion);
  /** For kinds of which nothing is worn, in the order of `SkinType`. */
  signs = refs(SpriteFrame);
  /**
   * Null until `init`; the other methods then do nothing or show no red point.
   */
  data: DressTypeRow | null = null;
  bar!: ImageBtnNode;

  init(row: DressTypeRow): void {
    this.data = row;
    const isChosen = row.id === sysData.sysSet.clickType;
    this.yes.active = isChosen;
    this.no.active = !isChosen;
    for (const label of [this.yeslabel, this.nolabel]) label.text = row.name;
    this.seat.chosen = isChosen;
    this.showWorn();
    this.setRedActive();
  }

  showWorn(): void {
    const type = this.data?.id;
    // A kind without a slot leaves the seat as it was.
    const slot = type && slots[type];
    if (!slot) return;
    const worn = slot.worn();
    // A worn id that is not among the looks is treated like nothing worn: quality 0, a dimmed icon
    // and the sign of the kind.
    const look = worn ? slot.looks().find(({ id }) => id === worn) : undefined;
    this.seat.quality = look?.quality ?? 0;
    this.seat.icon.node.opacity = look ? 255 : 110;
    if (look) void setSprite(this.seat.icon, pictureOf(type, look));
    else this.seat.icon.frame = this.signs[type - 1] ?? null;
  }

  setRedActive(): void {
    showRedPoint(this.node, !!this.data && playerData.role.isRedByType(this.data.id));
  }

  onclickButton(): void {
    const { data } = this;
    if (!data || data.id === sysData.sysSet.clickType) return;
    sysData.sysSet.clickType = data.id;
    // The choice must be written by now, as each button compares its row with it. `false` keeps
    // it; otherwise the first row of the tab would win again.
    this.bar.init(data.tab, false);
    void this.bar.view.initView(data.id);
  }
}

/** The kinds of looks of a tab. */
export class ImageBtnNode extends Component {
  /** For one kind, for two and for three. */
  btn_node = refs(Node);
  rednode: Node | null = null;
  view!: TypeView;

  init(tab: number, selectsFirst = true): void {
    const rows = sysData.sysSet.findByType(tab);
    if (selectsFirst && rows[0]) sysData.sysSet.clickType = rows[0].id;
    // Two rows take the group at index 1. No rows give index -1, so null: all groups are hidden
    // and there are no buttons.
    this.rednode = this.btn_node[rows.length - 1] ?? null;
    for (const group of this.btn_node) group.active = group === this.rednode;
    for (const [i, button] of this.#buttons.entries()) {
      button.bar = this;
      if (rows[i]) button.init(rows[i]);
    }
  }

  setRedActive(): void {
    for (const button of this.#buttons) button.setRedActive();
  }

  showWorn(): void {
    for (const button of this.#buttons) button.showWorn();
  }

  /**
   * Searched at each use, because the group changes with the tab; empty before `init`.
   */
  get #buttons(): ImageDressBtnItem[] {
    return this.rednode?.getComponentsInChildren(ImageDressBtnItem) ?? [];
  }
}
