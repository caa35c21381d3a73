/*
 * Shows the wishes of a pool above the altar and lets the player choose them. WishArea.init
 * decides between one open wish, which is shown large with its skill, and the best prize of the
 * pool, with a row of WishSlot cells if there are several slots. Taps on a cell, on the altar or
 * on the button for changes all end in the opened callback with the index of a slot, so its owner
 * must set it to react.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { SkillTag } from '#features/skills/upgrade/skill-tag';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { type DisplayItem, showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import type { PoolRow } from './rows';
import { SummonFlipItem } from './summon-flip-item';
import { skillItemOf } from './sys-summon';

/** A place for a wish, where a pool has several. */
export class WishSlot extends Component {
  item = ref(PropItem);
  add = ref(Node);
  lock = ref(Node);
  btn_switch = ref(Node);
  #area: WishArea | null = null;
  #slot = 0;

  /**
   * A slot shows its wish, a sign to add one if it is open and empty, or a lock. The red point
   * needs a wish, so an empty slot has none.
   */
  init(area: WishArea, slot: number, wish: DisplayItem | undefined, isOpen: boolean, isRed: boolean): void {
    this.#area = area;
    this.#slot = slot;
    this.item.node.active = !!wish;
    if (wish) this.item.setData(wish, false, false);
    this.btn_switch.active = !!wish;
    this.add.active = !wish && isOpen;
    this.lock.active = !isOpen;
    showRedPoint(this.node, isRed && !!wish);
  }

  onclickSlot(): void {
    // The lock set by init doubles as the state: a locked slot ignores taps.
    if (!this.lock.active) this.#area?.opened(this.#slot);
  }
}

/**
 * What hovers over the altar: the wish of the player or, in pools without wishes, the best that can be drawn. Pools with
 * several wishes have their slots below it.
 */
export class WishArea extends Component {
  skillUpItem = ref(SummonFlipItem);
  /** Asks for a wish. */
  selectBtn = ref(Node);
  /** Changes it. */
  sweepBtn = ref(Node);
  wishDesc = ref(Label);
  /** The skill that is wished for, with words on what it is good for. */
  skillUpInfo = ref(Node);
  greatTips = ref(Label);
  skillTag = refs(SkillTag);
  wishContent = ref(Node);
  wishSlot = ref(Prefab);
  wishSlots = ref(Node);
  /** What the next slot waits for. */
  wishLockTips = ref(Label);
  /** Opens the wish view at a slot. */
  opened: (slot: number) => void = () => {};

  init(pool: PoolRow, wishes: readonly DisplayItem[]): void {
    const { type, wish: slots = [], wishArea = [] } = pool;
    const isRed = playerData.summonData.checkWishListRed(type, wishArea);
    const open = sysData.sysSummon.getOpenWishByType(type);
    // A single slot that is not open yet doesn't count, and the pool then shows its best prize
    // like one without wishes.
    const isSingle = slots.length === 1 && open.length === 1;
    this.wishSlots.active = slots.length > 1;
    this.selectBtn.active = isSingle && wishes.length === 0;
    // With only one candidate there is nothing to change to.
    this.sweepBtn.active = isSingle && wishes.length > 0 && wishArea.length > 1;
    showRedPoint(this.sweepBtn, isRed);
    this.skillUpItem.init(isSingle ? (wishes[0] ?? null) : bestOf(type));
    // Reads selectBtn.active as set above, so it must come after it. An empty altar can be tapped
    // like the button; otherwise the callback is cleared.
    this.skillUpItem.setClickCallback(this.selectBtn.active ? () => this.opened(0) : null);
    this.#describe(pool, isSingle ? wishes[0] : undefined);
    this.skillUpInfo.active = isSingle;
    this.refreshSkillUpInfo(wishes[0]);
    if (slots.length <= 1) return;
    showRows(this.wishContent, this.wishSlot, slots, WishSlot, (cell, id, i) =>
      cell.init(this, i, wishes[i], open.includes(id), isRed),
    );
    // The first locked slot gives the hint: of slots 1, 2 and 3 with 1 and 2 open, the text of 3
    // is shown. With all open, the hint to change appears once there is a wish.
    const locked = slots.find(id => !open.includes(id));
    const hint = wishes.some(Boolean) ? '点击更换心愿' : '';
    this.wishLockTips.text = locked ? (sysData.sysSummon.getWish(locked)?.desc ?? '') : hint;
  }

  /** Where the player says what he wishes for. */
  get chooser(): Node {
    return this.wishSlots.active ? this.wishSlots : this.selectBtn;
  }

  /**
   * Without a wish, or without a reward id for it, the text is empty and its label is hidden.
   */
  #describe({ wishArea = [] }: PoolRow, wish: DisplayItem | undefined): void {
    const { sysSummon, sysHero } = sysData;
    const prize = wish && sysSummon.getRewardIdByRewardItems(wish, wishArea);
    const family = sysHero.getRoleCareerById(playerData.getRoleId());
    const text = prize ? sysSummon.getWishText(prize, family) : '';
    this.wishDesc.text = text;
    this.wishDesc.node.active = text !== '';
  }

  /**
   * A missing wish is looked up as 0. If no skill is found, the general title stands in for the
   * name and the tags get undefined.
   */
  refreshSkillUpInfo(wish?: DisplayItem): void {
    const { sysSkill } = sysData;
    const [id = 0] = sysSkill.getSkillItem(skillItemOf(wish?.itemId ?? 0) ?? 0) ?? [];
    const skill = sysSkill.findById(id);
    this.greatTips.text = skill?.name ?? '心愿技能';
    for (const [i, tag] of this.skillTag.entries()) tag.setData(skill?.label?.[i]);
  }

  /**
   * The slot arrives as text and has to be made a number.
   */
  onclickSweepBtn(_event: unknown, slot: string): void {
    this.opened(Number(slot));
  }
}

/**
 * Takes the odds that apply at the player's total of draws and returns the last prize with an
 * amount of 1, so it relies on the best tier being listed last. Amounts 10, 1, 1, 5 give the
 * third; no odds or no such prize give null.
 */
function bestOf(type: number): DisplayItem | null {
  const { sysSummon } = sysData;
  const odds = sysSummon.getCurrTypeActivePool(type, playerData.summonData.getSummonTotalCount(type));
  const tiers = odds ? sysSummon.getProbDataByPool(type, odds, -1) : [];
  const prizes = tiers.flatMap(({ items }) => items);
  // Pieces come in numbers.
  return prizes.findLast(({ amount }) => amount === 1) ?? null;
}
