/*
 * Lists fashions, previews the chosen one and lets the player unlock or wear it. RoleSkinView
 * keeps the choice in data and the family filter beside it, and refresh redraws list and preview
 * from both. Each RoleSkinViewItem only draws its look and reports taps through the callback given
 * to init. Changes in the bag update just the count, while a change of skin redraws the whole
 * view.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import {
  bonusOf,
  familyOf,
  isForPlayer,
  roleName,
  showFashion,
  shownFashions,
} from '#features/role/fashion-model';
import { unlockFashion } from '#features/role/unlock-fashion';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import type { DressRow } from '#state/tables/sys-set';
import { setNodeGray, setSprite, showPropSourceView, showRedPoint } from '#state/utils';
import { ItemCell } from '#ui/kit/item-cell';
import { RowList } from '#ui/kit/row-list';
import { wearLook } from '../role/wear-look';

/**
 * Ownership and family are separate questions: a look for another family can be owned and still
 * not be worn.
 */
const isOwned = ({ type, id }: DressRow): boolean => playerData.role.getIsUnlock(type, id);
const isWorn = ({ type, id }: DressRow): boolean => playerData.role.getSkillIdByType(type) === id;

const canUnlock = (look: DressRow): boolean => playerData.role.canUnlock(look);

/** A fashion in the list. */
export class RoleSkinViewItem extends Component {
  cell = ref(ItemCell);
  /** Over what the player does not own. */
  lock = ref(Node);
  icon_suo = ref(Node);
  chosenMark = ref(Node);
  /** Over what is for another family, with its name. */
  lockRole = ref(Node);
  txt_role = ref(Label);
  data!: DressRow;
  /**
   * Does nothing until init supplies the real callback, so an early tap is harmless.
   */
  #chosen: (look: DressRow) => void = () => {};

  override start(): void {
    // Reads data at the time of each call, so the red point follows the look that init set last.
    watchDots(this, () => showRedPoint(this.node, canUnlock(this.data)));
  }

  init(look: DressRow, isChosen: boolean, chosen: (look: DressRow) => void): void {
    const isOwn = isForPlayer(look);
    this.data = look;
    this.#chosen = chosen;
    this.cell.quality = look.quality;
    void setSprite(this.cell.icon, DRD.icon.itemPath + look.icon);
    this.chosenMark.active = isChosen;
    this.lock.active = !isOwned(look);
    // One of the two marks shows: this one for looks the player's family can wear, lockRole with
    // the family name for the rest.
    this.icon_suo.active = isOwn;
    this.lockRole.active = !isOwn;
    // Families count from 1 and the names from 0: family 2 reads roleName[1]. A family without a
    // name gives an empty text.
    this.txt_role.text = roleName[familyOf(look) - 1] ?? '';
    showRedPoint(this.node, canUnlock(look));
  }

  onclickButton(): void {
    this.#chosen(this.data);
  }
}

/** All fashions: how they look, what they add, and one's own to be worn. */
export class RoleSkinView extends Component {
  use_btn = ref(Button);
  used_btn = ref(Node);
  lock_btn = ref(Node);
  attr_label = ref(Label);
  model_node = ref(Node);
  /** What unlocks the fashion. */
  iconItem = ref(Node);
  cell = ref(ItemCell);
  skinTips = ref(Label);
  content = ref(RowList);
  data: DressRow | null = null;
  /** The family whose fashions are listed; 0 for all. */
  #filter = 0;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#showHeld, this);
    overallEventTarget.on('SkinSetChange', this.refresh, this);
  }

  override start(): void {
    const all = shownFashions();
    const { bag } = playerData;
    // curSelectUseId names an item, and the look that this item unlocks is opened. Looks without a
    // price never match.
    const wanted = all.find(({ default: cost }) => cost?.[0] === bag.curSelectUseId);
    // Used up here, so that the next opening does not jump to the same look again.
    if (wanted) bag.curSelectUseId = 0;
    // In order of preference: the look asked for, the first owned one that the player can wear,
    // the first in the list, or null when there is none.
    this.data = wanted ?? all.find(look => isOwned(look) && isForPlayer(look)) ?? all[0] ?? null;
    this.refresh();
  }

  /**
   * The filter narrows the list only. A chosen look outside it keeps its preview, though no row is
   * marked.
   */
  refresh(): void {
    const listed = shownFashions().filter(look => this.#filter === 0 || familyOf(look) === this.#filter);
    this.content.showRows(listed, RoleSkinViewItem, (item, look) =>
      item.init(look, look.id === this.data?.id, this.#choose),
    );
    if (this.data) this.initModel(this.data);
  }

  #choose = (look: DressRow): void => {
    // A tap on the chosen look would redraw everything for the same result.
    if (look.id === this.data?.id) return;
    this.data = look;
    this.refresh();
  };

  /** How many the player has of what unlocks the fashion. */
  #showHeld = (): void => {
    const [itemId, amount] = this.data?.default ?? [0, 1];
    // Held against needed: with 3 of 10 the text is 3/10. A look without a price reads the amount
    // of item 0 against 1.
    this.cell.count.text = `${playerData.bag.getAmount(itemId)}/${amount}`;
  };

  initModel(look: DressRow): void {
    const isOwn = isForPlayer(look);
    this.attr_label.text = bonusOf(look);
    this.cell.quality = look.quality;
    this.#showHeld();
    void setSprite(this.cell.icon, DRD.icon.itemPath + look.icon);
    this.iconItem.active = !isOwned(look);
    this.skinTips.node.active = !isOwn;
    this.skinTips.text = `${roleName[familyOf(look) - 1] ?? ''}职业才可穿戴`;
    // Exactly one of the three buttons shows: lock_btn if not owned, used_btn if owned and worn,
    // use_btn if owned but not worn.
    this.lock_btn.active = !isOwned(look);
    this.used_btn.active = isOwned(look) && isWorn(look);
    this.use_btn.node.active = isOwned(look) && !isWorn(look);
    // For another family the button stays visible but is grey and cannot be pressed, with skinTips
    // naming who may wear the look.
    this.use_btn.interactable = isOwn;
    setNodeGray(this.use_btn.node, !isOwn);
    showFashion(look, this.model_node);
  }

  /**
   * The family comes as text, and '0' lists all. The list goes back to the top because the old
   * position belonged to other rows.
   */
  onclickToggle(_event: unknown, family: string): void {
    this.#filter = Number(family);
    this.refresh();
    this.content.scrollToTop();
  }

  async onClickUse(): Promise<void> {
    const { data: look } = this;
    if (look) await wearLook(look.type, look.id);
  }

  async onClickUnlock(): Promise<void> {
    const { data: look } = this;
    if (!look) return;
    // When it cannot be unlocked, the player is shown where its item comes from instead.
    if (!canUnlock(look)) {
      showPropSourceView(look.default?.[0] ?? 0);
      return;
    }
    if (!(await unlockFashion(look))) return;
    // He has seen it here, and the wardrobe does not list what is for other families.
    playerData.role.removeSkinRed(look.type, look.id);
    // A look without Fvalue adds nothing.
    playerData.attr.addOrreduce(look.Fvalue ?? 0);
    tellRed(RedPointType.fadSkin);
    overallEventTarget.emit('CommonChooseItemChange');
    // The changes above hold even if the view went away during the wait; only the redrawing needs
    // it.
    if (this.valid) this.refresh();
  }
}
