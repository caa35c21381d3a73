import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { ItemChange } from '#messages/records/item-change';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { qualities } from '#ui/theme';
import { FullScreenView } from '#ui/views/full-screen-view';
import type { DrawType } from '../sys-shop';
import { DrawButtons } from './draw-buttons';
import { ShopPetItem, ShopSkillitem } from './prize-cells';

/** Seconds from one card to the next. */
const PACE = 0.08;
/** More cards than these do not fit on the screen at once. */
const ON_SCREEN = 25;

/** Reveals what a draw has brought, card after card, and offers the next draw. */
export class ShopReward extends FullScreenView {
  scroll = ref(ScrollView);
  content = ref(Node);
  skillitem = ref(Prefab);
  petitem = ref(Prefab);
  /** Flashes at a special card, in the colour of its quality. */
  ani = ref(Sprite);
  buttons = ref(DrawButtons);
  type: DrawType = 1;
  rewards: readonly ItemChange[] = [];
  /** Seconds for which a special card holds up those that follow. */
  readonly pausetime = 0.5;

  override onLoad(): void {
    overallEventTarget.on('ShopLookAdsRef', this.updateData, this);
    this.buttons.drawn = rewards => this.init(this.type, rewards);
  }

  /** Also for what is drawn from here; a view that has been closed meanwhile shows nothing more. */
  init(type: DrawType, rewards: readonly ItemChange[]): void {
    if (!this.valid) return;
    this.type = type;
    this.rewards = rewards;
    let time = 0;
    const reveal = (cell: ShopSkillitem | ShopPetItem, { itemId = 0, amount = 1 }: ItemChange, i: number) => {
      cell.init(itemId, amount);
      const isSpecial = sysData.sysShop.isPause(type, cell.quality);
      cell.popIn(time + i * PACE, () => {
        if (isSpecial) this.#flash(cell);
      });
      if (isSpecial) time += this.pausetime;
    };
    if (type === 1) showRows(this.content, this.skillitem, rewards, ShopSkillitem, reveal);
    else showRows(this.content, this.petitem, rewards, ShopPetItem, reveal);
    this.unschedule(this.#follow);
    this.scroll.scrollToTop();
    if (rewards.length > ON_SCREEN) this.scheduleOnce(this.#follow, time + ON_SCREEN * PACE);
    Object.assign(this.buttons, { type, isRewardView: true, pause: 0.5 });
    this.buttons.initLayout();
  }

  updateData({ rewards, isRewardView }: { rewards: readonly ItemChange[]; isRewardView: boolean }): void {
    if (isRewardView) this.init(this.type, rewards);
  }

  /** Lists of pets and skills show what is new. */
  onclickClose(): void {
    overallEventTarget.emit('SkillOrPetUpdate', this.type);
    this.close();
  }

  #follow = (): void => this.scroll.scrollToBottom(0.5);

  #flash({ node: card, quality }: ShopSkillitem | ShopPetItem): void {
    const { node: ani } = this.ani;
    const { x, y } = ani.parent!.fromWorld(card.worldPosition);
    this.ani.color = (qualities[quality - 1] ?? qualities[0]).light;
    stopTweens(ani);
    ani.active = true;
    ani.setPosition(x, y);
    ani.setScale(0.4);
    ani.opacity = 255;
    tween(ani)
      .to(0.3, { scale: 1.6, opacity: 0 }, 'quadOut')
      .call(() => {
        ani.active = false;
      })
      .start();
  }
}
