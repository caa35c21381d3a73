/*
 * Shows one seat and turns touches on its sprite into actions. `initData` runs on each redraw: it
 * hides the optional parts, stores the seat's entry, shows the sprite and then settles whether the
 * seat is open, covered or for sale. Touches arrive through the callbacks given to `moveItem`:
 * picking up greys the bag seats that do not fit, dropping looks for the seat under the finger,
 * and `dropOn` decides between swapping, merging and refusing. Nothing is moved here; the data
 * object asks the server, and the view redraws on its events.
 */
import { Component } from '#engine/component';
import { SpineView } from '#engine/motion/spine';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getPosHaveNode, showRedPoint } from '#state/utils';
import { CommonTouchMoveItem } from '#ui/common/controls/common-touch-move-item';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { hideSprite, playOnce, showSprite } from '../cells/show-sprite';
import { isLocked } from '../locks';
import type { SoulSpriteRow } from '../rows';
import { canMerge, emptySeat, type Seat } from '../seats';
import { openTipsOf } from '../soul-sprite-data';
import { SoulSpriteSeatType, shadowOf } from '../sys-soul-sprite';
import type { SoulSpriteMainView } from './soul-sprite-main-view';

const GREY = '#696969';
const WHITE = '#ffffff';

const sys = () => sysData.sysSoulSprite;

/** A seat for a sprite, in the fight or in the bag. Sprites are carried from one to another. */
export class SoulSpriteSeatItem extends Component {
  shadowIcon = ref(Sprite);
  seat = ref(Sprite);
  lock = ref(Sprite);
  model = ref(Node);
  /** Covers a closed seat. */
  mask = ref(Node);
  maskTips = ref(Label);
  costNode = ref(Node);
  costIcon = ref(Sprite);
  costNum = ref(Label);
  gradeNode = ref(Node);
  level = ref(Label);
  lockNode = ref(Node);
  moveItem = ref(CommonTouchMoveItem);
  call_effect = ref(SpineView);
  effect = ref(SpineView);
  tabNode = ref(Node);

  curSpine: SpineView | null = null;
  idx = 0;
  seatType: SoulSpriteSeatType = SoulSpriteSeatType.Fight;
  slot = -1;
  soulData: Seat = emptySeat(0);
  isOpen = false;
  soulMainView: SoulSpriteMainView | null = null;
  /** The list in which the seat scrolls, if it does. */
  list: ScrollView | null = null;
  skin = 'skin_1';
  /**
   * Id of the sprite whose model is loaded or on its way, 0 for none. It spares a reload when the
   * same sprite is drawn again and exposes loads that finish too late.
   */
  #shownId = 0;

  get row(): SoulSpriteRow | undefined {
    return sys().getSoulSpriteCfg(this.soulData.soulId);
  }

  initData(idx: number, entry: Seat | undefined, seatType: SoulSpriteSeatType): void {
    this.resetData();
    this.soulData = entry ?? emptySeat(0);
    this.idx = idx;
    this.seatType = seatType;
    // A bag seat without an entry comes with slot 0 and is numbered by its place: index 12 gives
    // slot 13. `soulData.slot` stays 0, which marks it as no target for a drop. Fight seats bring
    // their own slot, -1 to -3.
    this.slot = this.soulData.slot || idx + 1;
    this.#showSprite();
    if (seatType === SoulSpriteSeatType.Fight) this.#initFightSeat();
    else this.#initBagSeat();
  }

  /**
   * Switches off what later steps may switch on, so that nothing remains of the seat's former
   * state. The loaded model is hidden but kept, since the same sprite often returns in the same
   * redraw.
   */
  resetData(): void {
    const { shadowIcon, model, mask, costNode, gradeNode, lockNode, moveItem, tabNode } = this;
    const parts = [shadowIcon.node, model, mask, costNode, gradeNode, lockNode, moveItem.node, tabNode];
    for (const part of [...parts, this.call_effect.node, this.effect.node, this.lock.node])
      part.active = false;
  }

  #showSprite(): void {
    const { row, soulData, slot, moveItem } = this;
    if (row?.id !== this.#shownId) hideSprite(this.model);
    if (!row) {
      this.#shownId = 0;
      this.curSpine = null;
      // `moveItem` stays off, so an empty seat cannot be picked up, though it can still receive a
      // sprite.
      return;
    }
    this.tabNode.active = row.exp > 0;
    this.lockNode.active = isLocked(slot);
    this.gradeNode.active = true;
    this.level.text = String(soulData.level);
    this.model.active = true;
    this.skin = row.skin;
    this.shadowIcon.node.active = true;
    this.#colour(false);
    moveItem.node.active = true;
    moveItem.picture = this.model.parent;
    // Whether the seat is open is passed as a function, because `isOpen` is set only after this
    // method, by `#initFightSeat` or `#initBagSeat`.
    moveItem.init(
      this.list,
      () => this.isOpen,
      () => this.#tapped(),
      place => this.#dropped(place),
      () => this.#pickedUp(),
      () => this.#letGo(),
    );
    if (row.id !== this.#shownId) void this.#load(row);
  }

  async #load(row: SoulSpriteRow): Promise<void> {
    // Set before the wait, so that a redraw in the meantime does not load the same sprite twice.
    // If another sprite takes the seat before the load ends, the ids differ below and the late
    // spine is not kept as `curSpine`.
    this.#shownId = row.id;
    const spine = await showSprite(this.model, row);
    if (spine && this.#shownId === row.id) this.curSpine = spine;
  }

  #initFightSeat(): void {
    this.isOpen = playerData.soulSpriteData.isSeatOpen(this.slot);
    if (!this.isOpen) this.#cover(openTipsOf(this.slot));
    this.updateRedPoint();
  }

  /**
   * Open seats need nothing more, the next one shows its price, and those after it are just
   * covered. With 10 seats at first and `maxSlot` 12, slots 1 to 12 are open, 13 shows
   * `packUnlock[2]`, and 14 onwards get the mask.
   */
  #initBagSeat(): void {
    const { maxSlot } = playerData.soulSpriteData;
    const { packNumbers, packUnlock } = sys().soulSpriteParametersRef;
    this.isOpen = this.slot <= maxSlot;
    if (this.isOpen) return;
    this.moveItem.node.active = false;
    if (this.slot > maxSlot + 1) {
      this.#cover('');
      return;
    }
    this.costNode.active = true;
    this.costNum.text = String(packUnlock[maxSlot - packNumbers] ?? '');
    setItemIcon(this.costIcon, ItemIdStatic.ItemIdGold);
  }

  #cover(tips: string): void {
    this.mask.active = true;
    this.lock.node.active = true;
    // Where the level would stand.
    this.gradeNode.active = false;
    this.maskTips.text = tips;
  }

  updateRedPoint(): void {
    if (this.seatType !== SoulSpriteSeatType.Fight) return;
    showRedPoint(this.gradeNode, playerData.soulSpriteData.getFightOnRed(this.slot));
  }

  // Effects

  playEffect(): void {
    playOnce(this.effect);
  }

  playCallEffect(): void {
    playOnce(this.call_effect);
  }

  scaleModel(): void {
    tween(this.model)
      .to(0.1, { scale: 1.2 }, 'quadOut')
      .to(0.1, { scale: 0.8 }, 'quadIn')
      .to(0.1, { scale: 1 }, 'quadOut')
      .start();
  }

  #colour(isGrey: boolean): void {
    // An empty seat keeps its colours. The spine is tinted only once it has loaded, as `curSpine`
    // is null until then.
    const { row } = this;
    if (!row) return;
    this.shadowIcon.color = isGrey ? GREY : shadowOf(row.quality);
    const others = [this.seat, this.lock, this.level, ...(this.curSpine ? [this.curSpine] : [])];
    for (const part of others) part.color = isGrey ? GREY : WHITE;
  }

  /** Grey while a sprite is carried that cannot be merged with the one here. */
  showIfFits(carried: SoulSpriteSeatItem): void {
    const [own, other] = [this.row, carried.row];
    // Empty seats are left as they are: a sprite can move there without merging.
    if (!own || !other) return;
    this.#colour(isLocked(this.slot) || isLocked(carried.slot) || !canMerge(own, other, sys()));
  }

  showUsual(): void {
    if (this.isOpen) this.#colour(false);
  }

  // Carrying

  #pickedUp(): void {
    // The model leaves its seat while it is carried. Sprites from the fight grey nothing, because
    // between fight and bag there is only swapping.
    this.model.active = false;
    if (this.seatType !== SoulSpriteSeatType.Bag) return;
    for (const seat of this.soulMainView?.bagItems ?? []) if (seat !== this) seat.showIfFits(this);
  }

  #letGo(): void {
    for (const seat of this.soulMainView?.bagItems ?? []) seat.showUsual();
    // `row` is read anew here, so the model stays hidden if the seat has been emptied in the
    // meantime.
    this.model.active = this.row !== undefined;
  }

  #tapped(): void {
    if (!this.isOpen || !this.row) return;
    const { slot } = this.soulData;
    viewManage.shortLoad(DRD.viewObject.soulSpriteUpgradeView, view => {
      void view.show();
      view.initView(slot);
    });
  }

  #dropped(place: Vec2): void {
    const view = this.soulMainView;
    if (!view) return;
    // The slot of its own seat is left out, so letting go where the sprite came from does nothing.
    // Closed seats can be found here; `dropOn` turns them down.
    const target = [...view.fightItems, ...view.bagItems].find(
      seat => getPosHaveNode(seat.node, place) && seat.slot !== this.soulData.slot,
    );
    if (!target) return;
    // This order matters to the guide: its `hcFinishCallback` may set a new `szFinishCallback`.
    // The other way round, the same drop would end the second hint as soon as it appeared.
    view.szFinishCallback?.();
    view.hcFinishCallback?.(target.slot);
    void this.dropOn(target);
  }

  async dropOn(target: SoulSpriteSeatItem): Promise<void> {
    const { soulSpriteData } = playerData;
    const [from, to] = [this.soulData, target.soulData];
    if (!target.isOpen || !to.slot) return;
    const [own, other] = [this.row, target.row];
    // Positive slots are bag seats. Dropping -1 on 4 swaps, even if both sprites are of one
    // quality. Dropping 3 on 4 merges two unlocked sprites of the same quality below the highest:
    // 4 keeps the result and 3 becomes empty. If one of the two seats is empty, the sprite simply
    // moves, locked or not.
    const areInBag = from.slot > 0 && to.slot > 0;
    if (!areInBag || !own || !other) await soulSpriteData.onSwapSoulSpriteSeat(from.slot, to.slot);
    else if (isLocked(from.slot) || isLocked(to.slot)) viewManage.showTips('魂灵已锁定!');
    else if (canMerge(own, other, sys()))
      await soulSpriteData.onMergeSoulSprite(to.slot, to, from.slot, from);
    else await soulSpriteData.onSwapSoulSpriteSeat(from.slot, to.slot);
  }

  /** Whichever closed seat is tapped, the next one is offered. */
  onclickBtn(): Promise<void> | undefined {
    // Open seats and fight seats do nothing on a tap here, the latter being opened by game
    // functions and not by gold.
    const isClosed = this.seatType === SoulSpriteSeatType.Bag && !this.isOpen;
    return isClosed ? playerData.soulSpriteData.onUnlockSlot() : undefined;
  }
}
