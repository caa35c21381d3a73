/*
 * Gathers what is needed to turn one sprite into another: the seat given by its slot, the chosen
 * target, and the sprite to be given up. `initView` clears the last two, `#choose` and
 * `onclickAdd` set them, and `onclickReplace` checks them before it passes everything to the
 * player data. The costs are drawn again when the bag changes or a sprite to give up is picked.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { hideSprite, showSprite } from '../cells/show-sprite';
import { SoulDetailItem } from '../cells/soul-detail-item';
import { SoulSpriteItem } from '../cells/soul-sprite-item';
import { isLocked } from '../locks';
import type { SoulSpriteRow } from '../rows';
import type { Seat } from '../seats';

const sys = () => sysData.sysSoulSprite;

/** Turns a sprite of the bag into another of its quality, for a second one and an item. */
export class SoulSpriteReplaceView extends HalfFullScreenView {
  content = ref(RowList);
  leftModel = ref(Node);
  leftLevel = ref(Label);
  leftTips = ref(Label);
  rightModel = ref(Node);
  rightLevel = ref(Label);
  costSoul = ref(SoulSpriteItem);
  costItem = ref(PropItem);
  btnAdd = ref(Node);
  costAdd = ref(Label);
  empty = ref(Node);
  #slot = 0;
  #target: SoulSpriteRow | undefined;
  #given: Seat | undefined;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.#showCosts), this);
    // Once a sprite has been picked it takes the place of the add button, so a tap on it opens the
    // choice again.
    this.costSoul.selectCallBack = () => this.onclickAdd();
  }

  /**
   * Looked up at each use instead of being kept, so that `refresh` can notice when the slot holds
   * another sprite.
   */
  get #seat(): Seat {
    return playerData.soulSpriteData.seatAt(this.#slot);
  }

  /** A seat of the bag. */
  initView(slot: number): void {
    this.#slot = slot;
    this.#target = undefined;
    this.#given = undefined;
    const { soulId, level } = this.#seat;
    const row = sys().getSoulSpriteCfg(soulId);
    if (!row) return;
    this.leftLevel.text = `Lv.${level}`;
    this.leftTips.text = row.name;
    void showSprite(this.leftModel, row);
    // The targets share the quality of the present sprite, which is itself left out. They are
    // listed at its level, as is the one chosen in `#choose`.
    const others = sys()
      .getSoulListByQualityExceptExpSoul(row.quality)
      .filter(({ id }) => id !== soulId);
    this.empty.active = others.length === 0;
    this.content.showRows(others, SoulDetailItem, (item, other, i) => {
      item.init(other.id, level, i, true);
      item.select.active = false;
      item.selectCallBack = id => this.#choose(id);
    });
    hideSprite(this.rightModel);
    this.rightLevel.text = '选择目标';
    this.#showCosts();
  }

  override refresh(): void {
    // The slot now holds the target, so there is nothing left to do here. Without a target the id
    // is compared with undefined and the view stays open.
    if (this.#seat.soulId === this.#target?.id) this.close();
  }

  #choose(soulId: number): void {
    this.#target = sys().getSoulSpriteCfg(soulId);
    // Only the marks change, so the rows that are there are kept and not shown again.
    for (const child of this.content.content.children) {
      const item = child.getComponent(SoulDetailItem)!;
      item.select.active = item.soulId === soulId;
    }
    if (!this.#target) return;
    this.rightLevel.text = `Lv.${this.#seat.level}`;
    void showSprite(this.rightModel, this.#target);
  }

  /**
   * A function in a field keeps its `this` when it is handed to `scheduleOnce`.
   */
  #showCosts = (): void => {
    // If the tables name no item, the zeros hide its place here, and in `onclickReplace` they ask
    // for an amount of 0.
    const [itemId, amount] = sys().soulSpriteParametersRef.transferItem ?? [0, 0];
    this.costItem.node.parent!.active = itemId > 0;
    this.costItem.setData({ itemId, amount });
    this.costAdd.text = `${playerData.bag.getAmount(itemId)}/${amount}`;
    this.btnAdd.active = !this.#given;
    this.costSoul.node.active = this.#given !== undefined;
    if (this.#given) this.costSoul.setData(this.#given);
  };

  /** Sprites that may be given up: of the same quality, and not locked. */
  #offered(): Seat[] {
    const quality = sys().getSoulSpriteCfg(this.#seat.soulId)?.quality;
    // The sprite being turned cannot pay for itself. A seat whose id has no row drops out at
    // `row?.exp === 0`, even if both qualities are undefined.
    return playerData.soulSpriteData.bagSlotList.filter(({ slot, soulId }) => {
      const row = sys().getSoulSpriteCfg(soulId);
      return slot !== this.#slot && row?.quality === quality && row?.exp === 0 && !isLocked(slot);
    });
  }

  onclickAdd(): void {
    const offered = this.#offered();
    if (offered.length === 0) {
      this.viewManage.showTips('没有同品质的魂灵可以消耗');
      return;
    }
    // Each choice carries its seat, because several seats can hold the same sprite and the item id
    // alone would not tell which one was picked.
    const choices = offered.map(seat => ({ itemId: seat.soulId, amount: 1, seat }));
    this.viewManage.open('view/soul/choose_soul', view => {
      view.init(choices);
      view.selectCallBack = choice => {
        this.#given = choices.find(each => each === choice)?.seat;
        this.#showCosts();
      };
    });
  }

  async onclickReplace(): Promise<void> {
    const [itemId, amount] = sys().soulSpriteParametersRef.transferItem ?? [0, 0];
    // The player is told only of the first thing that is lacking: target, sprite, then item. The
    // view closes if `transferSoul` reports success; otherwise the choices stay as they are.
    if (!this.#target) this.viewManage.showTips('请选择目标魂灵');
    else if (!this.#given) this.viewManage.showTips('请选择要消耗的魂灵');
    else if (playerData.bag.getAmount(itemId) < amount) this.viewManage.showTips('道具不足！');
    else if (await playerData.soulSpriteData.transferSoul(this.#given.slot, this.#slot, this.#target.id))
      this.close();
  }
}
