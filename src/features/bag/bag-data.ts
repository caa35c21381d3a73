import type { EquipRecord } from '#messages/records/equipment';
import type { BagItem, ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { itemKind, itemKinds } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { viewManage } from '#ui/views/view-manage';
import { activateLook, activateSkills, refreshPets, turnIntoEquip } from './follow-ups';
import { dropNew, hasNewItems, Mark, markNew, needRedBagItem, tellNewItems } from './new-items';

declare module '#state/player-data' {
  interface PlayerData {
    bag: BagData;
  }
}

const { ItemIdExp, ItemIdBox } = ItemIdStatic;

interface HeldGem {
  refId: number;
  lv: number;
  type: number;
}

/** What the player has of everything that is counted, and the one place where changes by the server arrive. */
export class BagData {
  /** Amounts by item id. */
  bagdata: Record<number, number> = {};
  /** A `Mark` by item id. */
  bagNewItem: Record<number, number> = {};
  /** The last piece of equipment that came out of an item. */
  equipVo: EquipRecord | null = null;
  /** Chosen in another view for the wardrobe, which sets it back to 0. */
  curSelectUseId = 0;

  constructor(items: readonly BagItem[] = []) {
    this.bagdata = amountsOf(items);
  }

  /** What the server has. The effects of what came meanwhile are still to begin, and tips tell of it if nothing else has. */
  replaceAll(items: readonly BagItem[] = [], showTips = false): void {
    const amounts = amountsOf(items);
    const ids = new Set([...Object.keys(this.bagdata), ...Object.keys(amounts)].map(Number));
    const gains: ItemChange[] = [];
    for (const itemId of ids) {
      const newAmount = amounts[itemId] ?? 0;
      const amount = newAmount - this.getAmount(itemId);
      if (amount > 0) gains.push({ itemId, amount, newAmount });
      else if (amount < 0) this.setPopNum(itemId, newAmount);
    }
    void this.resultData(gains);
    const told = gains.filter(({ itemId }) => itemId !== ItemIdExp && this.#rowOf(itemId ?? 0));
    if (showTips && told.length > 0) viewManage.showItemTips(told, null);
  }

  getAmount(itemId: number): number {
    return this.bagdata[itemId] ?? 0;
  }

  setPopNum(itemId: number, amount: number): void {
    const before = this.getAmount(itemId);
    this.bagdata[itemId] = amount;
    if (amount > before) markNew(this.bagNewItem, itemId);
    else if (amount <= 0) dropNew(this.bagNewItem, itemId);
    overallEventTarget.emit('BagItemChange', { id: itemId, num: amount });
  }

  /** For what the client counts up itself, such as tools that grow back: no news to who had some at the login. */
  addPopNum(itemId: number, count: number): void {
    const amount = this.getAmount(itemId) + count;
    this.bagdata[itemId] = amount;
    if (this.bagNewItem[itemId] !== Mark.known) markNew(this.bagNewItem, itemId);
    this.isPetOrSkill(itemId);
    this.isSkinActive(itemId);
    overallEventTarget.emit('BagItemChange', { id: itemId, num: amount });
  }

  reducePopNum(itemId: number, count: number): void {
    this.setPopNum(itemId, this.getAmount(itemId) - count);
  }

  /** Stores what a reply gives and takes, and begins what follows from it. */
  async resultData(changes: readonly ItemChange[] | undefined, showTips = false): Promise<void> {
    viewManage?.errands.store(changes ?? []);
    const special: number[] = [];
    const skills: number[] = [];
    let hasFragments = false;
    const tips: ItemChange[] = [];
    for (const change of changes ?? []) {
      const { itemId = 0, amount = 0 } = change;
      // The item of a look goes as soon as the look is there.
      if (amount > 0) this.isSkinActive(itemId);
      const row = this.#rowOf(itemId);
      const { keep } = itemKind(row?.type);
      if (keep) {
        keep(change);
        continue;
      }
      if (itemId === ItemIdExp) this.#setExperience(change);
      else this.setPopNum(itemId, change.newAmount ?? 0);
      if (row && itemId !== ItemIdExp) {
        if (needsConversion(row)) special.push(itemId);
        // The first one becomes the skill, further ones become pieces.
        if (amount > 0 && row.type === ItemType.ItemTypeSkill) skills.push(itemId);
        if (row.type === ItemType.ItemTypeSkillPiece) hasFragments = true;
      }
      if (amount > 0 && change === changes?.at(-1)) overallEventTarget.emit('BagItemChangeUpdateRed');
      const isTold = amount > 0 && itemId > ItemIdBox && row && row.type !== ItemType.ItemTypeRecharge;
      if (showTips && isTold) tips.push(change);
    }
    if (tips.length > 0) viewManage.showItemTips(tips);
    if (special.length > 0) await this.resultSpecialItemData(special);
    if (skills.length > 0) this.resultSkillItemData(skills);
    if (hasFragments) overallEventTarget.emit('GetNewSkill');
    for (const { stored } of itemKinds()) stored?.(changes ?? []);
  }

  /** Stores a reward and shows it. */
  showCommonReward(
    list: readonly ItemChange[] | undefined,
    flag = true,
    layer = 0,
    title = '',
    desc = '',
    flag2 = true,
    store = true,
    show = true,
  ): void {
    if (!list?.length) return;
    if (store) void this.resultData(list);
    if (!show) return;
    viewManage.shortLoad(DRD.viewObject.rewardView, view => {
      view.setData(list, flag, title, flag2);
      if (desc) view.setDesc(desc);
      view.show(null, layer);
    });
  }

  // What follows from items

  /** Pets and equipment, one after the other. */
  async resultSpecialItemData(itemIds: readonly number[]): Promise<void> {
    for (const itemId of itemIds) {
      const row = this.#rowOf(itemId);
      if (row?.type === ItemType.ItemTypeEquip) void turnIntoEquip(itemId);
      else if (row && needsConversion(row) && !(await refreshPets())) return;
    }
  }

  resultSkillItemData(_itemIds: readonly number[]): void {
    void activateSkills();
  }

  isSkinActive(itemId: number): void {
    void activateLook(itemId);
  }

  isPetOrSkill(itemId: number): void {
    const row = itemId ? this.#rowOf(itemId) : undefined;
    if (row?.type === ItemType.ItemTypeEquip) void turnIntoEquip(itemId);
    else if (row && needsConversion(row)) void refreshPets();
  }

  /** After the login: items that stand for equipment become such. */
  initBagType13(): void {
    for (const [key, amount] of Object.entries(this.bagdata)) {
      const itemId = Number(key);
      if (amount <= 0) continue;
      const row = sysData.sysItem.getItemCfg(itemId);
      if (!row) CCError('未找到对应的道具id:', itemId);
      else if (row.type === ItemType.ItemTypeEquip) void turnIntoEquip(itemId);
    }
  }

  // Marks of new items

  /** What the player has at the login is not new. */
  initBagItemState(): void {
    for (const { id } of this.getBagItemList()) this.bagNewItem[id] ??= Mark.known;
  }

  redHasNewBagItem(): boolean {
    return hasNewItems(this.bagNewItem);
  }

  bagCheckRed({ id }: ItemRow): boolean {
    return this.bagNewItem[id] === Mark.fresh;
  }

  needRedBagItem(row: ItemRow): boolean {
    return needRedBagItem(row);
  }

  changeBagNewItemRed(): void {
    tellNewItems(this.bagNewItem);
  }

  // Lists

  /** What the bag view shows. */
  getBagItemList(): ItemRow[] {
    return this.#held().filter(({ show }) => show === 1);
  }

  /** Red points ask again and again: a bag holds far more kinds of items than there are gems. */
  getAllEquipGemList(): HeldGem[] {
    return this.#heldOf(sysData.sysEquip.gemLevelRef);
  }

  getEquipGemListByType(type: number): HeldGem[] | undefined {
    const gems = this.#heldOf(sysData.sysEquip.gemsOfType(type));
    return gems.length > 0 ? gems : undefined;
  }

  #heldOf(gems: readonly HeldGem[]): HeldGem[] {
    return gems.flatMap(({ refId, lv, type }) => (this.getAmount(refId) > 0 ? [{ refId, lv, type }] : []));
  }

  #held(): ItemRow[] {
    return Object.entries(this.bagdata).flatMap(([id, amount]) =>
      amount > 0 ? (sysData.sysItem.getItemCfg(Number(id)) ?? []) : [],
    );
  }

  #rowOf(itemId: number): ItemRow | undefined {
    if (sysData.isFilled) return sysData.sysItem.getItemCfg(itemId);
    CCError('系统还未初始化结束就调用了数据推送.');
    return undefined;
  }

  #setExperience({ newAmount = 0, newAmountEx = 0 }: ItemChange): void {
    this.bagdata[ItemIdExp] = newAmount;
    const { role } = playerData;
    if (newAmountEx > (role._roleData.level ?? 0)) role.setLv(newAmountEx);
    else overallEventTarget.emit('BagItemChange', { id: ItemIdExp, num: newAmount });
  }
}

const amountsOf = (items: readonly BagItem[]): Record<number, number> =>
  Object.fromEntries(items.map(({ itemId = 0, amount = 0 }) => [itemId, amount]));

/** Equipment as an item, and pets that the player does not have yet. */
function needsConversion({ id, type }: ItemRow): boolean {
  if (type === ItemType.ItemTypeEquip) return true;
  return type === ItemType.ItemTypeCompanion && playerData.pet.getPetLv(id) < 0;
}
