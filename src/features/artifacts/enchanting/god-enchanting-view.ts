/*
 * Runs the page for soul stones, on which one slot is chosen and either raised or given another
 * stone, and a second page that shows those of another player. `curSlotType` is the state that the
 * rest follows: `#select` changes it and `refresh` redraws the slots, the upgrade panel, the list
 * and the red points from the player's data. Buttons send their requests through
 * `playerData.godEquip` and do not redraw; the page is brought up to date by the events it listens
 * to. The second page draws once, from a record left for it beforehand.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GodAttrItem, showAttributes } from '#features/equipment/stats/god-attr-item';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { pairsOf, setNodeGray, showPropSourceView, showRedPoint } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { drawArtifact } from '../artifact-looks';
import { GodEquipData } from '../god-equip-data';
import { SOUL_TYPES, type SoulSlot, type SoulStone, SoulStones } from '../soul-stones';
import { soulAttributes } from '../values';
import { GodEnchantingBagItem } from './god-enchanting-bag-item';
import { GodEnchantingSlot } from './god-enchanting-slot';
import { nameStone, stoneAttributes } from './stone-look';

const Tab = { Upgrade: 0, Bag: 1 } as const;

/** The six slots for soul stones, and what can be done at the chosen one. */
export class GodEnchantingView extends Component {
  nodeModel = ref(Node);
  /** First for the upgrade, then for the stones. */
  toggles = refs(Toggle);
  comSlot = refs(GodEnchantingSlot);
  txtName = ref(Label);
  scrollView = ref(ScrollView);
  pfBagItem = ref(Prefab);
  comAttr = refs(GodAttrItem);
  curLevel = ref(Label);
  nextLevel = ref(Label);
  levelArrow = ref(Node);
  nodeUpgradeTips = ref(Node);
  nodeBagTips = ref(Node);
  btnUpgrade = ref(Node);
  btnBagOneKey = ref(Node);
  nodeEmpty = ref(Node);
  nodeEmptyUpgrade = ref(Node);
  nodeUpgradeInfo = ref(Node);
  nodeAttrPreview = ref(Node);
  nodeFullPreview = ref(Node);
  btnFishing = ref(Node);
  curSlotType = 1;
  curSlot: SoulSlot | undefined;
  #list!: XScrollView;

  override onLoad(): void {
    this.#list = new XScrollView(this.scrollView);
  }

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('GodEquipSoulReplace', this.#worn);
    on('GodEquipSoulUpgrade', this.#worn);
    on('GodEquipSoulMerge', () => {
      viewManage.showTips('合成成功');
      this.refresh();
    });
    on('GodEquipSoulUpdate', this.refresh);
    on('UpdateFuncEntranceRed', this.updateRed);
    this.btnFishing.active = sysData.sysFuncOpen.hasScreen(Functions.FISHING);
    // The choice comes first, because `refresh` draws whatever type is current.
    this.#choose();
    this.refresh();
  }

  /** The artifact that the hero wears. Another page may have changed it meanwhile. */
  override onEnable(): void {
    void drawArtifact(this.nodeModel, playerData.godEquip.curGodEquipId);
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  /** An empty slot for which there is a stone comes first, then the first worn one. */
  #choose(): void {
    const { godEquip } = playerData;
    const worn = (type: number) => godEquip.getSoulSlot(type) !== undefined;
    const empty = SOUL_TYPES.find(type => !worn(type) && godEquip.hasSoulCanEquip(type));
    this.#select(empty ?? SOUL_TYPES.find(worn) ?? 1);
  }

  /**
   * Changes the choice and the tab but redraws neither slots nor panels, so callers follow it with
   * `refresh`.
   */
  #select(type: number): void {
    this.curSlotType = type;
    this.curSlot = playerData.godEquip.getSoulSlot(type);
    for (const slot of this.comSlot) slot.setSelected(slot.slotType === type);
    const { rpBag, rpSlot } = playerData.godEquip.hasSoulRedPoint();
    // Opens the stones if the slot is empty or there is something to merge or put in; a filled
    // slot with neither opens the upgrade.
    const tab = !this.curSlot || rpBag[type] || rpSlot[type] ? Tab.Bag : Tab.Upgrade;
    this.toggles[tab]!.checked = true;
  }

  #clickSlot = (_slot: GodEnchantingSlot, type: number): void => {
    this.#select(type);
    this.refresh();
    this.scrollView.scrollToTop();
  };

  /** Another stone is worn. */
  #worn = (): void => {
    const { godEquip, attr } = playerData;
    const slot = godEquip.getSoulSlot(this.curSlotType);
    const row = slot && sysData.sysGodEquip.getSoulRef(slot.slotId, slot.slotUseLv).soulLvRef;
    if (row) attr.addOrreduce(row.comatRef);
    overallEventTarget.emit('AttrChange');
    this.refresh();
  };

  /**
   * Reads the current slot again, as the event that led here may have changed its stone. It is an
   * arrow function so that it keeps `this` when it is passed as a listener.
   */
  refresh = (): void => {
    const { godEquip } = playerData;
    this.curSlot = godEquip.getSoulSlot(this.curSlotType);
    for (const slot of this.comSlot) {
      slot.setData(godEquip.getSoulSlot(slot.slotType));
      slot.setCallback(this.#clickSlot);
    }
    this.#showUpgrade();
    this.#showStones();
    this.nodeAttrPreview.active = SOUL_TYPES.some(type => godEquip.getSoulSlot(type));
    this.updateRed();
  };

  #showUpgrade(): void {
    const { curSlot, curSlotType: type } = this;
    this.nodeUpgradeInfo.active = curSlot !== undefined;
    this.nodeEmptyUpgrade.active = curSlot === undefined;
    if (!curSlot) return;
    const level = curSlot.slotUseLv;
    // Undefined at the top level, which hides the next level, the arrow and the hints below. The
    // text for a level that does not exist is still written, but its label is hidden.
    const next = stoneAttributes(type, level + 1);
    showAttributes(this.comAttr, stoneAttributes(type, level) ?? [], next);
    nameStone(this.txtName, type, level);
    this.curLevel.text = `Lv.${level}`;
    this.nextLevel.text = `Lv.${level + 1}`;
    for (const node of [this.nextLevel.node, this.levelArrow, this.nodeUpgradeTips, this.nodeFullPreview])
      node.active = next !== undefined;
    // `btnOneKeyClick` makes the same check, and where no upgrade is possible it opens the sources
    // of the stone instead.
    setNodeGray(this.btnUpgrade, !playerData.godEquip.canSoulUpgrade(type, level));
  }

  /** The worn level first, then the highest. */
  #showStones(): void {
    const { godEquip } = playerData;
    // As a number, 1 or 0, so that the subtraction below puts the worn level in front. With level
    // 4 worn and 2 and 7 in the list, the order is 4, 7, 2. The filter makes a new array, so
    // sorting leaves the player's own list as it was.
    const isWorn = ({ refId, refLv }: SoulStone) => Number(godEquip.isSoulWear(refId, refLv));
    const stones = godEquip
      .getSoulList(true)
      .list.filter(({ refId }) => refId === this.curSlotType)
      .sort((a, b) => isWorn(b) - isWorn(a) || b.refLv - a.refLv);
    this.#list.showRows(stones, this.pfBagItem, GodEnchantingBagItem, (row, stone) => row.setData(stone));
    this.nodeBagTips.active = stones.length > 0;
    this.nodeEmpty.active = stones.length === 0;
  }

  /**
   * An upgrade marks its tab and button, a merge marks the other tab and its button. A stone that
   * could be put in marks just the tab, since it is worn from its row and not by a button of the
   * page.
   */
  updateRed = (): void => {
    const { rpSlot, rpSlotUp, rpBag } = playerData.godEquip.hasSoulRedPoint();
    const type = this.curSlotType;
    const [upgrade, bag] = this.toggles;
    showRedPoint(upgrade?.node, !!rpSlotUp[type]);
    showRedPoint(bag?.node, !!(rpBag[type] || rpSlot[type]));
    showRedPoint(this.btnUpgrade, !!rpSlotUp[type]);
    showRedPoint(this.btnBagOneKey, !!rpBag[type]);
  };

  // Buttons

  async btnOneKeyClick(): Promise<void> {
    // An empty slot has nothing to raise, and the click ends there.
    const { curSlot, curSlotType: type } = this;
    const { godEquip } = playerData;
    if (!curSlot) return;
    if (godEquip.canSoulUpgrade(type, curSlot.slotUseLv))
      await godEquip.getUpgradeSoul(type, curSlot.slotUseLv);
    else showPropSourceView(godEquip.soulItemMap.get(type)!);
  }

  btnBagOneKeyClick(): void {
    const { godEquip } = playerData;
    const type = this.curSlotType;
    // The plan is worked out before anything is asked for. If it would make nothing, a tip appears
    // instead of the popup. The popup gets the plan for display, while the request takes just the
    // type.
    const plan = godEquip.getMergeList(type);
    if (Object.keys(plan.generate).length === 0) {
      viewManage.showTips('无可升级魂石');
      return;
    }
    viewManage.open(DRD.viewObject.godEnchantingCompound, view =>
      view.setData(plan, () => void playerData.godEquip.getMergeSoul(type)),
    );
  }

  onClickAttributes(): void {
    viewManage.open(DRD.viewObject.godEnchantingAttrPreview);
  }

  onClickHighest(): void {
    const type = this.curSlotType;
    // Shows the stone of the highest level for comparison. The third argument is left out, so the
    // popup offers neither the worn mark nor the button to wear it.
    viewManage.open(DRD.viewObject.godEnchantingAttrTips, view =>
      view.setData(type, playerData.godEquip.getSoulMaxLv(type)),
    );
  }

  onClickFishing(): void {
    sysData.sysFuncOpen.goHome(Functions.FISHING);
  }
}

/** The soul stones of another player, and what they give him. */
export class GodEnchantingViewTips extends Component {
  nodeModel = ref(Node);
  comSlot = refs(GodEnchantingSlot);
  comAttr = refs(GodAttrItem);
  nodeEmpty = ref(Node);

  override start(): void {
    // The record must be in place before this page starts, since it is read once. Without one all
    // slots are empty, the empty hint shows, and artifact 0 clears the model.
    const record = GodEquipData.otherGodEuipData ?? {};
    // A separate set of stones is built from the other player's record, so the slots and sums here
    // do not come from the player's own data.
    const stones = new SoulStones(record);
    for (const slot of this.comSlot) slot.setData(stones.soulSlotMap.get(slot.slotType), true);
    const stats = soulAttributes(stones, sysData.sysGodEquip);
    showAttributes(this.comAttr, pairsOf(stats));
    this.nodeEmpty.active = stats.length === 0;
    void drawArtifact(this.nodeModel, record.c_id ?? 0);
  }
}
