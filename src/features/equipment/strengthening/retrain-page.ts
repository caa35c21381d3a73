/*
 * Lets the player redraw a part's rare entries, paying by how many are locked, and then keep or
 * replace what was drawn. updateRetrain rebuilds the rows from the player's upgrade data, and
 * clicks on them come back through updateLockState. Both requests run inside `attempt`, store the
 * reply in the player data first and then redraw from there. The owner has to set `part` and
 * `attempt` before the page is used.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import type { EquipUpgrade } from '#messages/records/equipment';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import type { AttrPair } from '../rows';
import type { Attempt } from './attempt';
import { CostItem } from './cost-item';
import { RetrainAttrItem } from './retrain-attr-item';

/**
 * The button passes its choice as text, and the resulting number goes to the server as isReplace.
 */
const Choice = { keep: 0, replace: 1 } as const;

/** Draws the rare entries of a part anew, but for those that the player keeps. */
export class RetrainPage extends Component {
  /** A row for each entry. */
  entries = ref(Node);
  entry = ref(Prefab);
  cost = ref(CostItem);
  retrainButton = ref(Node);
  /** Entries of parts without a level have no effect yet. */
  sleepNote = ref(Node);
  part = 0;
  attempt!: Attempt;
  /** By part, the locked rows; as long as the view lives. */
  readonly #locks = new Map<number, Set<number>>();

  /** Positions from 1 up, as the server counts them. */
  get locked_list(): number[] {
    // Sorted as numbers, on a copy, so the set itself stays untouched. Locked rows 2 and 0 become
    // [1, 3].
    return [...this.#locked].sort((a, b) => a - b).map(row => row + 1);
  }

  /**
   * Creates and stores an empty set the first time a part is asked for, so callers can change the
   * returned set directly.
   */
  get #locked(): Set<number> {
    const locked = this.#locks.get(this.part) ?? new Set();
    this.#locks.set(this.part, locked);
    return locked;
  }

  get #info(): EquipUpgrade | undefined {
    return playerData.equipUpgrades.getUpgradeInfoByType(this.part);
  }

  /**
   * `offered` is matched to the own entries by position, so a missing position simply shows no
   * offer.
   */
  updateRetrain(offered: readonly AttrPair[] = []): void {
    const own = playerData.equipUpgrades.getRareAttrsByPos(this.part);
    showRows(this.entries, this.entry, own, RetrainAttrItem, (item, entry, row) => {
      item.initData(row, this.part, entry, offered[row]);
      item.selectCallBack = this.updateLockState;
      // Rows are refilled on each update, so the lock marks have to be restored from the set kept
      // here.
      item.setSelect(this.#locked.has(row));
    });
    // A part without an upgrade record and one at level 0 both show the note.
    this.sleepNote.active = !this.#info?.lv;
    this.retrainCost();
  }

  /**
   * Relies on the children standing in the order of the entries.
   */
  #rowAt(row: number): RetrainAttrItem | null | undefined {
    return this.entries.children[row]?.getComponent(RetrainAttrItem);
  }

  /** With a result that still waits for the player. */
  showWaiting(): void {
    this.updateRetrain(playerData.equipUpgrades.getStrengthRareAttrsByRareIdxs(this.#info?.rareRefresh));
  }

  retrainCost(): void {
    // The price list is indexed by the number of locked rows: none locked reads wash[0], two
    // locked read wash[2]. Where the list has no such price, the cost shown before stays.
    const price = sysData.sysEquip.equipboxdata.wash[this.#locked.size];
    if (price) this.cost.show(...price);
  }

  /**
   * An arrow function, because it is handed to the rows as a bare callback and still needs this
   * page as `this`.
   */
  updateLockState = (row: number, isLocked: boolean): void => {
    const locked = this.#locked;
    const free = playerData.equipUpgrades.getRareAttrsByPos(this.part).length - locked.size;
    // At least one row must stay open to be redrawn. With 3 entries and 2 locked, free is 1, so
    // locking the third is refused; unlocking passes at any count.
    if (isLocked && free <= 1) {
      viewManage.showTips('至少解锁一条稀有词条');
      // The row has already flipped its own flag, so it has to be set back.
      this.#rowAt(row)?.setSelect(false);
      return;
    }
    if (isLocked) locked.add(row);
    else locked.delete(row);
    this.#rowAt(row)?.setSelect(isLocked);
    this.retrainCost();
  };

  async onRequestRetrain(): Promise<void> {
    if (!this.cost.isCovered) {
      showPropSourceView(this.cost.itemId);
      return;
    }
    await this.attempt(async () => {
      // Held from before the request, so the reply is stored under the part it was asked for even
      // if the page has moved on to another.
      const { part } = this;
      const body = { equipType: part, lockPos: this.locked_list };
      const reply = await gameApi.askOnce(GameRoute.connector_equipHandler_equipRefresh, body);
      if (!reply?.info) return;
      playerData.equipUpgrades.updateEquipUpgradeInfo(part, reply.info);
      void playerData.bag.resultData(reply.consumeItems);
      // The page may have been closed while the request ran. The player data above is updated
      // either way; only the redraw needs a living page.
      if (this.valid) this.showWaiting();
    });
  }

  async onRequestReplaceOrRetain(_event: unknown, choice: string): Promise<void> {
    const isReplace = Number(choice);
    const info = this.#info;
    if (!info) return;
    // Without a waiting result there is nothing to decide, and the tip is worded for the button
    // that was pressed.
    if (!info.rareRefresh?.length) {
      viewManage.showTips(isReplace === Choice.replace ? '没有词条可以替换' : '没有词条可以保留');
      return;
    }
    await this.attempt(async () => {
      const { part } = this;
      const { attr, equipUpgrades } = playerData;
      const body = { equipType: part, isReplace };
      const reply = await gameApi.ask(GameRoute.connector_equipHandler_equipRefreshReplace, body);
      if (!reply?.info) return;
      // Read before the new record is stored, because only the difference is added to the player's
      // total. A part that goes from 500 to 530 adds 30.
      const before = equipUpgrades.getEquipUpgradeFight(part);
      equipUpgrades.updateEquipUpgradeInfo(part, reply.info);
      attr.addOrreduce(equipUpgrades.getEquipUpgradeFight(part) - before);
      overallEventTarget.emit('AttrChange');
      if (this.valid) this.showWaiting();
    });
  }
}
