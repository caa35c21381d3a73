/*
 * Lists the player's fish in one of two modes, sharing and selling, where a click on a cell means
 * something different in each. Choices are kept as keys rather than as objects, and refresh
 * reconciles them with the current package, redraws the cells and recomputes the price. Selling
 * sends the chosen fish, books the rewards, loads the package again and refreshes. The steps of
 * the guide are told about the clicks along the way, if that component is present.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import type { FishInfo } from '#messages/records/fish';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { storeChanges } from '../fishing-data';
import { GuideFishingBag } from '../guide/guide-fishing-bag';
import { FISH_COIN, priceOf } from '../rules';
import { FishingPropItem } from './fishing-prop-item';

/**
 * The numbers are also what the tabs send as text, so "1" switches to selling.
 */
const BagState = { Share: 0, Sell: 1 } as const;

/**
 * A stack is known by its sort and weight, as in 34011/250. The key stays the same when the
 * package is loaded anew, while the objects may not.
 */
const keyOf = ({ fishId, fishWeight }: FishInfo) => `${fishId}/${fishWeight}`;
const rowOf = ({ fishId = 0 }: FishInfo) => sysData.sysFishing.fish.get(fishId);

/** All fish that the player has: he shows them to others, or sells them. */
export class FishingBagView extends ViewObject {
  /** Tabs, by state. */
  toggleState = refs(Toggle);
  comState = ref(CommonStateSwitch);
  svBag = ref(ScrollView);
  pfItem = ref(Prefab);
  /** Marks by which the fish are ordered. */
  nodeRarity = ref(Node);
  nodeQuality = ref(Node);
  nodeSellTips = ref(Node);
  txtSellNum = ref(Label);
  iconSellItem = ref(Sprite);
  toggleAll = ref(Toggle);
  nodeEmpty = ref(Node);
  #list!: XScrollView;
  #byWeight = false;
  /**
   * Keys from keyOf, not fish; refresh removes those whose fish have left the package.
   */
  readonly #chosen = new Set<string>();

  override onLoad(): void {
    this.#list = new XScrollView(this.svBag);
  }

  override start(): void {
    setItemIcon(this.iconSellItem, FISH_COIN);
    this.comState.state = BagState.Share;
    // Draws what is already known first, so the view need not wait for the reply; the second
    // refresh brings in the loaded package.
    this.refresh();
    void playerData.fishingData.reqFishPackage().then(() => {
      if (!this.valid) return;
      this.refresh();
      this.getComponent(GuideFishingBag)?.checkSellMode();
    });
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  get isSelling(): boolean {
    return this.comState.state === BagState.Sell;
  }

  /** The best first, or the heaviest. */
  get fish(): FishInfo[] {
    // By weight, the quality counts as 0 for each fish, so the first comparison ties and the
    // weight decides. Otherwise a light fish of quality 5 stands before a heavy one of quality 3,
    // and weight just settles ties.
    const qualityOf = (fish: FishInfo) => (this.#byWeight ? 0 : (rowOf(fish)?.quality ?? 0));
    return playerData.fishingData.fishPackage.toSorted(
      (a, b) => qualityOf(b) - qualityOf(a) || (b.fishWeight ?? 0) - (a.fishWeight ?? 0),
    );
  }

  override refresh(): void {
    const { fish } = this;
    const known = new Set(fish.map(keyOf));
    // Without this, fish that were sold would stay chosen and count again if the same sort and
    // weight were caught later.
    for (const key of this.#chosen) if (!known.has(key)) this.#chosen.delete(key);
    this.nodeEmpty.active = fish.length === 0;
    this.nodeQuality.active = !this.#byWeight;
    this.nodeRarity.active = this.#byWeight;
    this.#list.showRows(fish, this.pfItem, FishingPropItem, (cell, each, index) => {
      cell.setClickCallback(this.#click);
      cell.setData(each, index);
      // Must follow setData, which clears the mark of the cell.
      cell.setSelected(this.isSelling && this.#chosen.has(keyOf(each)));
    });
    this.#showSum();
  }

  get #selection(): FishInfo[] {
    return playerData.fishingData.fishPackage.filter(fish => this.#chosen.has(keyOf(fish)));
  }

  #showSum(): void {
    const chosen = this.#selection;
    // The whole stack is sold: three fish at a price of 20 add 60. A fish without a table row adds
    // nothing.
    const sum = chosen.reduce((total, fish) => {
      const row = rowOf(fish);
      return total + (row ? priceOf(row, fish.fishWeight ?? 0) * (fish.fishCount ?? 0) : 0);
    }, 0);
    this.txtSellNum.text = String(sum);
    // An empty package would match 0 against 0, so at least one chosen fish is required before the
    // box is ticked.
    this.toggleAll.checked = chosen.length > 0 && chosen.length === playerData.fishingData.fishPackage.length;
  }

  #click = (cell: FishingPropItem): void => {
    if (!this.isSelling) {
      const { fishId, fishWeight } = cell.data;
      // One fish is shown, however many are in the stack.
      const card = { data: { fishInfo: { fishId, fishWeight, fishCount: 1 } } };
      sysData.sysChat.openShareModeChatView(ChatMsgType.FISHING_SHARE, card);
      return;
    }
    const key = keyOf(cell.data);
    // Set.delete tells whether the key was there, so one line serves both ways: a chosen fish is
    // dropped, another is added.
    if (!this.#chosen.delete(key)) this.#chosen.add(key);
    cell.setSelected(this.#chosen.has(key));
    this.#showSum();
    this.getComponent(GuideFishingBag)?.checkSell();
  };

  toggleStateClick(_event: unknown, state: string): void {
    this.comState.state = Number(state);
    this.#chosen.clear();
    this.refresh();
    if (this.isSelling) this.getComponent(GuideFishingBag)?.checkSelect();
  }

  btnSortClick(): void {
    this.#byWeight = !this.#byWeight;
    this.refresh();
  }

  toggleAllClick(): void {
    this.#chosen.clear();
    // The box is read before refresh, which sets it again from the choice itself.
    if (this.toggleAll.checked)
      for (const fish of playerData.fishingData.fishPackage) this.#chosen.add(keyOf(fish));
    this.refresh();
  }

  async btnSellClick(): Promise<void> {
    // Taken before the request, so clicks made while it runs do not change what is sold.
    const chosen = this.#selection;
    if (chosen.length === 0) {
      this.viewManage.showTips('请选择要出售的鱼');
      return;
    }
    this.getComponent(GuideFishingBag)?.exeSell();
    const reply = replyOf(await gameApi.fishingApi.reqSellFishList(chosen));
    if (reply) {
      storeChanges(reply.rewards);
      showCommonReward(reply.rewards ?? []);
    }
    // Loaded whether or not the sale succeeded, so the list follows the server; the refresh then
    // drops the keys of fish that are gone.
    await playerData.fishingData.reqFishPackage();
    if (this.valid) this.refresh();
  }
}
