/*
 * Holds the ids of activated pieces and derives counts, attributes and red dots from them with the
 * tables. There are two ways to strength: `getAttr` works out all reached rows anew, while
 * `addComat` adds the score of the one step just reached. `actDress` is also written from outside,
 * by the cell after an activation and by the feature when the player's data comes back. Whoever
 * writes it has to emit `DressBookAct` for open blocks to follow.
 */
import { converMapToAttr } from '#battle/units/damage/fight-attr';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type AttrRecord, getInitAttr } from '#state/utils';
import { type SuitRow, SuitType } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    dressBookData: DressBookData;
  }
}

/**
 * While the function is closed, the book gives no attributes and shows no dot of its own.
 */
const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(Functions.DRESS_BOOK);

/** Which pieces of the dress book the player has activated, and what they bring. */
export class DressBookData {
  /** Ids of pieces. */
  actDress: number[];
  /** Whether the rows of `IllustratedRef` are reached, as of the last look at the attributes. */
  actDressAttr: Record<number, boolean> = {};

  constructor(skinList: readonly number[] = []) {
    // Copied, since activations push into the list and must not reach the caller's array.
    this.actDress = [...skinList];
  }

  // What the suits bring

  getActNumByBid(bookId: number): number {
    // Rows that share a `book_id` are counted as one suit.
    const pieces = sysData.sysDress.dressConf
      .filter(row => row.book_id === bookId)
      .flatMap(({ packageContent }) => packageContent);
    return pieces.filter(id => this.actDress.includes(id)).length;
  }

  /** Complete suits. */
  areadyActTao(): number {
    const isActive = (id: number) => this.actDress.includes(id);
    return sysData.sysDress.dressConf.filter(({ packageContent }) => packageContent.every(isActive)).length;
  }

  getAttr(): AttrRecord {
    const record = getInitAttr();
    if (!isOpen()) return record;
    // The order matters: this fills `actDressAttr`, from which `setAttr` then picks the rows.
    this.initActDressAttr();
    this.setAttr(record);
    return record;
  }

  initActDressAttr(): void {
    this.actDressAttr = {};
    for (const { book_id } of sysData.sysDress.dressConf)
      this.setActDressAttr(book_id, this.getActNumByBid(book_id));
  }

  setActDressAttr(bookId: number, count: number): void {
    for (const { id, addition, activationConditions } of sysData.sysDress.getAttrInfoByBid(bookId) ?? []) {
      // Only the first attribute of a row is looked up. A row that fails here gets no entry at
      // all, so `setAttr` passes it over.
      if (sysData.sysEquip.fingAttrId(addition[0]?.[0] ?? 0))
        this.actDressAttr[id] = count >= activationConditions;
    }
  }

  setAttr(record: AttrRecord): void {
    for (const [id, isReached] of Object.entries(this.actDressAttr)) {
      const row = isReached ? sysData.sysDress.getAttrInfoById(Number(id)) : undefined;
      // The pairs become an object keyed by attribute id; were an id listed twice in a row, its
      // last value would count.
      if (row) converMapToAttr(record, Object.fromEntries(row.addition));
    }
  }

  /** A piece of the suit has become active; only some of them bring something. */
  addComat(bookId: number): void {
    const count = this.getActNumByBid(bookId);
    const rows = sysData.sysDress.getAttrInfoByBid(bookId) ?? [];
    // Equal, not at least: with steps at 2 and 4, a count of 3 finds nothing, whereas "at least"
    // would add the score of step 2 again. The new id must already be in `actDress`, and the
    // method must run once for each activation.
    const reached = rows.find(({ activationConditions }) => activationConditions === count);
    if (reached) playerData.attr.addOrreduce(reached.ComatRef);
  }

  // What can be activated

  /** Whether the player has the piece. */
  bookCanAct(type: SuitType, id: number): boolean {
    // The type decides what `id` means: a `sort` within the hero's `aspectSeries`, a row of
    // fashions, or an item. A look without a row counts as not owned. An item counts if it is in
    // the bag or `getInSkinTool` knows it.
    const { role, bag } = playerData;
    if (type === SuitType.equipment) {
      const row = sysData.sysEquip.findExteriorRefBySort(role.aspectSeries, id);
      return !!row && role.getIsUnlock(row.type, id);
    }
    if (type === SuitType.fashion) {
      const row = sysData.sysSet.getDressSumById(id);
      return !!row && role.getIsUnlock(row.type, id);
    }
    return role.getInSkinTool(id) || bag.getAmount(id) > 0;
  }

  canActivate({ type }: SuitRow, id: number): boolean {
    return !this.actDress.includes(id) && this.bookCanAct(type, id);
  }

  checkConfRed(suits: readonly SuitRow[]): boolean {
    return suits.some(suit => suit.packageContent.some(id => this.canActivate(suit, id)));
  }

  getRed(): boolean {
    return isOpen() && this.checkConfRed(sysData.sysDress.dressConf);
  }

  /** For each page 1 when something waits there. */
  getDefaultIndByToggleInd(toggles: number): number[] {
    return Array.from({ length: toggles }, (_, toggle) =>
      this.checkConfRed(sysData.sysDress.getDressConfsByViewToggleId(toggle)) ? 1 : 0,
    );
  }
}
