/*
 * Shows one page of the shop at a time, in one of two scenes: draws have their own, the other
 * pages share the shelf. `init` settles which page opens, and both it and a tapped tab go through
 * `#show`, which keeps `tab`, toggle, scenes and gold bar in step. Toggles and `tabs` are joined
 * by index alone, so the toggles in the scene must lie in the same order. Red points are drawn on
 * opening and again whenever the watched events come.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { SummonView } from './draws/summon-view';
import type { DrawType } from './sys-shop';

/** The pages of the shop; the numbers are those of `shopDataRef`. */
export const ShopTab = { goods: 1, gifts: 2, time: 6, gold: 7, draws: 8, fashion: 9 } as const;

/** In the order of the tabs. */
const tabs = [ShopTab.gifts, ShopTab.goods, ShopTab.time, ShopTab.draws, ShopTab.fashion, ShopTab.gold];

/** The shop with its pages. */
export class ShopView extends FullScreenView {
  gold = ref(QuantityItem);
  toggles = refs(Toggle);
  drawScene = ref(Node);
  shelfScene = ref(Node);
  draws = ref(SummonView);
  tab: number = 0;

  override onLoad(): void {
    watchDots(this, () => this.#showDots());
    overallEventTarget.on('updateDayAlarmClock', this.#showDots, this);
  }

  /** Without a page it opens where something waits, or at the first one that is open. `drawType` is for that of draws. */
  init(tab = 0, drawType?: DrawType): void {
    if (drawType) this.draws.choose(drawType);
    const { sysFuncOpen, sysShop } = sysData;
    const isOpen = (page: number) => sysFuncOpen.IsOpenFunction(sysShop.shopDataMap.get(page) ?? 0);
    const open = tabs.filter(isOpen);
    this.gold.init(ItemIdStatic.ItemIdGold);
    for (const [i, toggle] of this.toggles.entries()) toggle.node.active = open.includes(tabs[i]!);
    // Only open pages are asked, in the order of the tabs, so gifts win over draws when both wait.
    const waits = open.find(page => this.#isRed(page));
    // A page that is closed, or 0, is passed over: asked for 9 while fashion is closed and gifts
    // wait, this opens 2. With nothing open it falls back to goods.
    this.#show(open.find(page => page === tab) ?? waits ?? open[0] ?? ShopTab.goods);
    this.#showDots();
  }

  onclickTab(_event: unknown, data: string): void {
    this.#show(Number(data));
  }

  /**
   * `tab` must be one of `tabs`; for another number there is no toggle to check and this throws.
   */
  #show(tab: number): void {
    this.tab = tab;
    this.toggles[(tabs as number[]).indexOf(tab)]!.checked = true;
    this.drawScene.active = tab === ShopTab.draws;
    this.shelfScene.active = tab !== ShopTab.draws;
    // The page of draws has bars of its own.
    this.gold.node.active = tab !== ShopTab.draws;
  }

  #isRed(tab: number): boolean {
    const { sysShop } = sysData;
    if (tab === ShopTab.gifts) return playerData.shop.isGiftShopRed();
    if (tab === ShopTab.time) return sysShop.isTimeShopRed();
    if (tab === ShopTab.fashion) return sysShop.isFashionShopRed();
    // Either kind of draw is enough; goods and gold come down to here too and never have a red
    // point.
    return tab === ShopTab.draws && (sysShop.isDrawRed(1) || sysShop.isDrawRed(2));
  }

  #showDots = (): void => {
    for (const [i, toggle] of this.toggles.entries()) showRedPoint(toggle.node, this.#isRed(tabs[i]!));
  };

  override canBeRefilled(): boolean {
    return true;
  }

  override getViewName(): string {
    return 'ShopView';
  }
}
