import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { groupBy, setWeight } from '#state/utils';
import type { ItemPriceRow, ShopRow } from '#ui/common/shop/shop-row';
import { isOnShow } from '#ui/common/shop/shop-rules';
import { isFashionShopNew } from './fashion/fashion-shop-view';
import type {
  ExtractConfig,
  GiftRow,
  OrderGiftGroupRow,
  OrderGiftRow,
  PriceRow,
  ProbabilityRow,
  SelectGiftRewardRow,
  SelectGiftRow,
  ShopConstants,
  SkillGiftRow,
  SubscriptRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysShop: SysShop;
  }
}

/** A share as players read it: "0.05%". */
export const shareText = (share: number): string => `${Number((share * 100).toFixed(4))}%`;

/** The free goods of each day in the shop of limited time. */
const DAILY_GOODS = 16_001;

/** Tickets with which the great draw is pointed out. */
const MANY_TICKETS = 30;

/** A draw: 1 for skills, 2 for pets. */
export type DrawType = 1 | 2;
const PETS = 2;

/** What the shops sell, for which price, and what draws can bring. */
export class SysShop {
  readonly shopConRef: ShopConstants;
  readonly extractRef: ExtractConfig;
  readonly probabilityRef: readonly ProbabilityRow[];
  readonly shopRef: readonly ShopRow[];
  readonly shopDic: ReadonlyMap<number, ShopRow>;
  readonly itemPriceRef: readonly ItemPriceRow[];
  readonly idToGiftSubscript: ReadonlyMap<number, SubscriptRow>;
  readonly rechargeAll: readonly PriceRow[];
  readonly idToGiftRef: ReadonlyMap<number, GiftRow>;
  readonly selectGiftRef: readonly SelectGiftRow[];
  readonly selectGiftRewardRef: readonly SelectGiftRewardRow[];
  /** The names of these two say the opposite of their tables. */
  readonly orderGiftGroupRef: readonly OrderGiftRow[];
  readonly orderGiftRef: readonly OrderGiftGroupRow[];
  readonly shopDataRef: Configuration['shopDataRef'];
  readonly shopDataMap: ReadonlyMap<number, number>;
  readonly skillGiftRef: readonly SkillGiftRow[];
  /** By group and skill item. */
  readonly skillGiftModelMap: ReadonlyMap<number, ReadonlyMap<number, SkillGiftRow[]>>;
  /** Clips of light, for the qualities from 4 up. */
  readonly qualityAni = ['01', '02', '03', '04', '05'] as const;

  constructor(configuration: Configuration) {
    this.shopConRef = configuration.shopConRef;
    this.extractRef = configuration.extractRef;
    this.probabilityRef = configuration.extractProbabilityRef;
    this.shopRef = configuration.shopRef;
    this.shopDic = new Map(this.shopRef.map(row => [row.id, row]));
    this.itemPriceRef = configuration.ItemPriceRef;
    this.idToGiftSubscript = new Map(configuration.giftSubscriptRef.map(row => [row.subscriptId, row]));
    this.rechargeAll = configuration.recharge;
    this.idToGiftRef = new Map(configuration.giftRef.map(row => [row.id, row]));
    this.selectGiftRef = configuration.selectGiftRef;
    this.selectGiftRewardRef = configuration.selectGiftRewardRef;
    this.orderGiftGroupRef = configuration.orderGift;
    this.orderGiftRef = configuration.orderGiftGroup;
    this.shopDataRef = configuration.shopDataRef;
    this.shopDataMap = new Map(this.shopDataRef.map(({ id, functionId }) => [id, functionId]));
    this.skillGiftRef = configuration.skillGift ?? [];
    const groups = groupBy(this.skillGiftRef, ({ modelId }) => modelId);
    this.skillGiftModelMap = new Map(
      [...groups].map(([group, rows]) => [group, groupBy(rows, ({ skillId }) => skillId)]),
    );
  }

  // Goods and prices

  findById(rechargeId: number): PriceRow | undefined {
    return this.rechargeAll.find(({ id }) => id === rechargeId);
  }

  findByIdShopRef(shopId: number): ShopRow | undefined {
    return this.shopDic.get(shopId);
  }

  findByTypeShopRef(shopType: number): ShopRow[] {
    return this.shopRef.filter(({ type }) => type === shopType);
  }

  findByIdItemPrice(itemId: number): ItemPriceRow | undefined {
    return this.itemPriceRef.find(row => row.itemId === itemId);
  }

  findByIdGiftSubscript(id: number): SubscriptRow | undefined {
    return this.idToGiftSubscript.get(id);
  }

  /** The currencies in which a shop takes its prices. */
  getShopRefCostItem(shopType: number): number[] {
    const priced = this.findByTypeShopRef(shopType).filter(
      ({ canMoney, amount }) => canMoney !== 1 && amount > 0,
    );
    return [...new Set(priced.map(({ itemId }) => itemId))];
  }

  /** Whether the player has come as far as the goods ask; true lists them. */
  islock(row: ShopRow): boolean {
    return isOnShow(row);
  }

  /** The guild's shop by the level of the guild that it takes. */
  geGuildList(): { lv: number; list: ShopRow[] }[] {
    const levelOf = ({ limitation = [] }: ShopRow) =>
      limitation.find(([kind]) => kind === TaskConditionType.value_guildLevel)?.[1] ?? 1;
    const groups = groupBy(this.findByTypeShopRef(_ShopType.GH), levelOf);
    return [...groups].map(([lv, list]) => ({ lv, list }));
  }

  // Gifts

  getOrderGiftListByGroup(group: number): OrderGiftRow[] {
    return this.orderGiftGroupRef.filter(row => row.group === group);
  }

  getOrderGiftGroup(id: number): OrderGiftGroupRow | undefined {
    return this.orderGiftRef.find(row => row.id === id);
  }

  findSelectGiftRefById(shopId: number): SelectGiftRow | undefined {
    return this.selectGiftRef.find(({ id }) => id === shopId);
  }

  findSelectGiftRewardRefById(groupId: number): SelectGiftRewardRow | undefined {
    return this.selectGiftRewardRef.find(({ id }) => id === groupId);
  }

  // Draws

  getProbabilityRef(type: number, level: number): ProbabilityRow | undefined {
    return this.probabilityRef.find(row => row.type === type && row.level === level);
  }

  /** How likely each quality is against the others. */
  creatrList({ weight }: ProbabilityRow): number[] {
    return weight;
  }

  /** How likely each quality is at a level: 1 for certain. Pets of the last one are grown, never drawn. */
  getShares(type: number, level: number): number[] {
    const row = this.getProbabilityRef(type, level);
    const shares = setWeight(row ? this.creatrList(row) : [], 4);
    return type === PETS ? shares.slice(0, -1) : shares;
  }

  getMaxLv(type: number): number {
    return Math.max(...this.probabilityRef.filter(row => row.type === type).map(({ level }) => level));
  }

  /** Qualities that are celebrated after a draw. */
  geExtractShow(type: number): number[] {
    const { extractSkillShow, extractCompanionShow } = this.extractRef;
    return type === 1 ? extractSkillShow : extractCompanionShow;
  }

  isPause(type: number, quality: number): boolean {
    const { extractSkillPause, extractCompanionPause } = this.extractRef;
    return (type === 1 ? extractSkillPause : extractCompanionPause).includes(quality);
  }

  // Red points

  isTimeShopRed(): boolean {
    const { shop } = playerData;
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.LIMITED_SHOP)) return false;
    const daily = this.findByIdShopRef(DAILY_GOODS);
    if (daily && this.islock(daily) && shop.getBuyLimit(DAILY_GOODS) < 1) return true;
    return this.findByTypeShopRef(_ShopType.TIME).some(
      ({ id, amount, quota, quotaNumber }) => amount === 0 && quota > 0 && shop.getBuyLimit(id) < quotaNumber,
    );
  }

  /** They suffice for the great draw. */
  hasManyTickets(type: DrawType): boolean {
    const { extractSkillItem, extractCompanionItem } = this.extractRef;
    return playerData.bag.getAmount(type === 1 ? extractSkillItem : extractCompanionItem) >= MANY_TICKETS;
  }

  /** Enough tickets for the great draw, in days when draws count. */
  isDrawRed(type: DrawType): boolean {
    const [functionId, ticket] =
      type === 1
        ? [Functions.SKILL_DRAWS, ItemIdStatic.ItemIdExtractSkill]
        : [Functions.PET_DRAWS, ItemIdStatic.ItemIdExtractPet];
    return (
      sysData.sysFuncOpen.IsOpenFunction(functionId) &&
      this.hasManyTickets(type) &&
      playerData.shop.checkShopItemRaddleRed(ticket)
    );
  }

  /** Until the player has looked at it once. */
  isFashionShopRed(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.LOOKS) && isFashionShopNew();
  }

  /** Whether anything waits in the shop. */
  isRedTille(): boolean {
    if (this.isFashionShopRed()) return true;
    return playerData.shop.isGiftShopRed() || this.isTimeShopRed() || this.isDrawRed(1) || this.isDrawRed(2);
  }
}
