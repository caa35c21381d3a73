import { tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import { ViewObject } from '../../views/view-object';
import { PropTxtItem } from '../../widgets/prop-txt-item';
import { nameForPlayer } from '../items/item-texts';
import { GreatPrizes } from './great-prizes';

/** `flagType` says what has brought it, as cells show it. */
type Won = ItemChange & { flagType?: number };

/** Seconds for which a finger that was busy with something else cannot close the window. */
const STAYS = 0.3;

/** Seconds in which a cell springs up and comes to rest, and between one and the next. */
const Spring = { rise: 0.14, rest: 0.08, pause: 0.03 } as const;
/** As many come one by one; more would keep the player waiting. */
const ONE_BY_ONE = 10;

const rowOf = ({ itemId = 0 }: Won) => sysData.sysItem.getItemCfg(itemId);

/** What the player has just won. What comes while the window is open joins it. */
export class RewardView extends ViewObject {
  list = ref(RowList);
  title = ref(Label);
  desc = ref(Label);
  great = ref(GreatPrizes);
  #won: Won[] = [];
  #canClose = false;
  /** Cells that have sprung up. */
  #sprung = 0;

  /** Openers that name the event pass a title; the flags beside it change nothing here. */
  setData(entries: readonly Won[], _flag?: boolean, title?: string, _flag2?: boolean): void {
    if (title) this.title.text = title;
    this.#won = [...entries];
    this.#sprung = 0;
    this.#draw();
  }

  setDesc(text: string): void {
    this.desc.text = text;
    this.desc.node.active = text !== '';
  }

  override getViewName(): string {
    return 'RewardView';
  }

  override show(prev: ViewObject | null = null, layer = 0): void {
    const open = this.viewManage.getTopView();
    if (open instanceof RewardView && open !== this && open.#tellsTheSameAs(this)) {
      open.#join(this.#won);
      this.node.destroy();
      return;
    }
    super.show(prev, layer);
    this.scheduleOnce(() => {
      this.#canClose = true;
    }, STAYS);
  }

  onclickClose(): void {
    if (this.#canClose) this.close();
  }

  #tellsTheSameAs(other: RewardView): boolean {
    return (
      other.constructor === this.constructor &&
      other.title.text === this.title.text &&
      other.desc.text === this.desc.text
    );
  }

  #join(entries: readonly Won[]): void {
    for (const entry of entries) {
      // Each wing is a piece of its own.
      const isPiece = rowOf(entry)?.type === ItemType.ItemTypeWing;
      const same = ({ itemId, flagType }: Won) => itemId === entry.itemId && flagType === entry.flagType;
      const at = isPiece ? -1 : this.#won.findIndex(same);
      const known = this.#won[at];
      if (known) this.#won[at] = { ...known, amount: (known.amount ?? 0) + (entry.amount ?? 0) };
      else this.#won.push(entry);
    }
    this.#draw();
  }

  #draw(): void {
    void audioManage.playOneShot('sound/sound_3');
    this.list.showRows(this.great.show(this.#won), PropTxtItem, ({ item, numTxt }, won) => {
      const { itemId = 0, amount = 0, flagType = 0 } = won;
      const row = rowOf(won);
      item.setData({ itemId, amount, flagType });
      numTxt.text = row ? nameForPlayer(row) : '';
    });
    this.#springUp();
  }

  #springUp(): void {
    const cells = this.list.content.children;
    for (const [i, node] of cells.slice(this.#sprung, ONE_BY_ONE).entries()) {
      node.setScale(0);
      tween(node)
        .delay(i * Spring.pause)
        .to(Spring.rise, { scale: 1.15 }, 'quadOut')
        .to(Spring.rest, { scale: 1 }, 'quadInOut')
        .start();
    }
    this.#sprung = cells.length;
  }
}
