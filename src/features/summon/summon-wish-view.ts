/*
 * Lets the player fill the wish slots of a pool from a list of candidates. init copies the present
 * wishes into a local list with one entry for each slot, and taps change only that list: a slot
 * says where the next candidate goes, and a candidate is written there. Saving hands the list,
 * gaps included, to the callback given to init and closes the view; closing without saving drops
 * the changes. Candidates and their prize ids are kept in two lists of the same order, so one
 * index serves both.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { type DisplayItem, openHelpWindow, showRedPoint } from '#state/utils';
import { RowList, showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { ChoiceCell } from '#ui/widgets/choice-cell';
import { PropItem } from '#ui/widgets/prop-item';
import type { PoolRow } from './rows';
import { skillItemOf } from './sys-summon';

/** From here on, any number of wishes comes true. */
const UNLIMITED = 99_999;

/**
 * Pieces of a skill go by the name of the skill itself; anything that is neither keeps its own
 * name. An unknown item gives an empty text.
 */
const nameOf = ({ itemId }: DisplayItem) =>
  sysData.sysItem.getItemCfg(skillItemOf(itemId) ?? itemId)?.name ?? '';

type Choice = DisplayItem | undefined;

/** A wish that is being chosen. */
export class ChosenWish extends Component {
  item = ref(PropItem);
  add = ref(Node);
  label = ref(Label);
  select = ref(Node);
  #chosen: () => void = () => {};

  init(wish: Choice, isCurrent: boolean, chosen: () => void): void {
    this.#chosen = chosen;
    this.item.node.active = !!wish;
    this.add.active = !wish;
    if (wish) {
      this.item.setData(wish, false);
      // The item covers the filled slot with a click handler of its own, so it gets the same
      // callback as onclickSlot.
      this.item.setClickHandler(chosen);
    }
    this.label.text = wish ? nameOf(wish) : '';
    this.select.active = isCurrent;
  }

  onclickSlot(): void {
    this.#chosen();
  }
}

/** Something that can be wished for. */
export class WishCandidate extends Component {
  cell = ref(ChoiceCell);
  label = ref(Label);

  init(item: DisplayItem, isChosen: boolean, isOpen: boolean, isRed: boolean, chosen: () => void): void {
    this.cell.init(item, isChosen, chosen);
    this.cell.item.setLockIcon(!isOpen);
    this.label.text = nameOf(item);
    showRedPoint(this.node, isRed);
  }
}

/** Lets the player choose what he wants to draw. Nothing changes before he saves it. */
export class SummonWishView extends ViewObject {
  selectItemContent = ref(Node);
  chosenWish = ref(Prefab);
  displayItemSV = ref(RowList);
  scroll = ref(ScrollView);
  prob = ref(RichText);
  lessWishCount = ref(Label);
  suggestBtn = ref(Node);
  #pool!: PoolRow;
  #save: (wishes: readonly Choice[]) => void = () => {};
  #candidates: readonly DisplayItem[] = [];
  #ids: readonly number[] = [];
  #chosen: Choice[] = [];
  #slot = 0;
  /** What is new stays marked while the view is open. */
  #fresh: readonly number[] = [];

  init(
    chosen: readonly DisplayItem[],
    candidates: readonly DisplayItem[],
    pool: PoolRow,
    save: (wishes: readonly Choice[]) => void,
    slot = 0,
  ): void {
    const { type, wish = [], wishArea = [], wishNum = UNLIMITED } = pool;
    const { summonData } = playerData;
    this.#pool = pool;
    this.#save = save;
    this.#candidates = candidates;
    // A candidate without a matching prize gets 0 instead of being left out, which keeps the
    // indexes in step with #candidates.
    this.#ids = candidates.map(item => sysData.sysSummon.getRewardIdByRewardItems(item, wishArea) ?? 0);
    // The number of slots comes from the pool, not from the saved wishes: three slots and one wish
    // give that wish followed by two undefined entries.
    this.#chosen = wish.map((_, i) => chosen[i]);
    this.#slot = slot;
    // Has to be collected before markWishesSeen, which settles what counts as new.
    this.#fresh = this.#ids.filter(id => summonData.checkWishRed(type, id));
    summonData.markWishesSeen(type);
    this.suggestBtn.active = sysData.sysFuncOpen.hasScreen(pool.jump ?? 0);
    // Never falls below zero: with a wishNum of 5 and a count of 7 it shows 0/5. Pools without a
    // limit hide the label.
    this.lessWishCount.text = `今日剩余心愿：${Math.max(0, wishNum - summonData.getSummonWishCount(type))}/${wishNum}`;
    this.lessWishCount.node.active = wishNum < UNLIMITED;
    this.refreshSelectItem();
    this.refreshDisplayItem();
    this.scheduleOnce(() => this.#scrollToNew());
  }

  #showChance(): void {
    const { qualityType, wishPer = 0 } = this.#pool;
    // An empty slot borrows the quality of the first candidate, and without candidates quality 1
    // is used, so there is a text in either case.
    const quality =
      sysData.sysItem.getItemCfg((this.#chosen[this.#slot] ?? this.#candidates[0])?.itemId ?? 0)?.quality ??
      1;
    const look = sysData.sysEquip.fingColorId(quality);
    const name = qualityType === 1 ? look?.skillName : look?.name;
    const coloured = (text: string) => `<color=${look?.colour}>${text}</color>`;
    // wishPer is in thousandths of a percent, so 5250 is shown as 5.25%.
    this.prob.text = `召唤获得${coloured(name ?? '')}技能时，${coloured(`${wishPer / 1000}%`)}概率为心愿技能`;
  }

  refreshSelectItem(): void {
    this.#showChance();
    const open = sysData.sysSummon.getOpenWishByType(this.#pool.type);
    const slots = this.#pool.wish ?? [];
    showRows(this.selectItemContent, this.chosenWish, this.#chosen, ChosenWish, (cell, wish, i) =>
      cell.init(wish, i === this.#slot, () => {
        // Open slots are listed by their id, not by their position, hence the lookup. A tap on a
        // locked slot shows its description and leaves the selection alone.
        const slot = slots[i] ?? 0;
        if (open.includes(slot)) this.onclickSelectItemHandler(i);
        else viewManage.showTips(sysData.sysSummon.getWish(slot)?.desc ?? '');
      }),
    );
  }

  refreshDisplayItem(): void {
    const open = sysData.sysSummon.getOpenWishPoolByType(this.#pool.type);
    // Locked candidates are listed too, with a lock, but a tap on one only shows a tip.
    this.displayItemSV.showRows(this.#candidates, WishCandidate, (cell, item, i) => {
      const id = this.#ids[i] ?? 0;
      const isOpen = open.includes(id);
      cell.init(item, this.#isChosen(item), isOpen, this.#fresh.includes(id), () => {
        if (isOpen) this.onclickDisplayItemHandler(item);
        else viewManage.showTips('尚未解锁');
      });
    });
  }

  #isChosen({ itemId }: DisplayItem): boolean {
    return this.#chosen.some(wish => wish?.itemId === itemId);
  }

  #scrollToNew(): void {
    const first = this.#ids.findIndex(id => this.#fresh.includes(id));
    // Nothing scrolls if nothing is new (-1) or the first new one already leads the list (0).
    // Position 1 is the start and 0 the end: index 5 of 11 candidates gives 1 - 5/10 = 0.5. An
    // index above 0 implies at least two entries, so the divisor is never zero.
    if (first > 0) this.scroll.scrollToPercentVertical(1 - first / (this.#ids.length - 1), 0.5);
  }

  onclickSelectItemHandler(slot: number): void {
    if (slot === this.#slot) return;
    this.#slot = slot;
    this.refreshSelectItem();
  }

  onclickDisplayItemHandler(item: DisplayItem): void {
    // Keeps an item from filling two slots. Otherwise the candidate replaces whatever the current
    // slot held, and the slot stays selected.
    if (this.#isChosen(item)) return;
    this.#chosen[this.#slot] = item;
    this.refreshSelectItem();
    this.refreshDisplayItem();
  }

  onclickSave(): void {
    this.#save(this.#chosen);
    this.close();
  }

  onclickHelp(): void {
    openHelpWindow(this.#pool.wishTip);
  }

  onclickSuggest(): void {
    sysData.sysFuncOpen.goHome(this.#pool.jump ?? 0);
  }
}
