import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { buffText } from '#battle/ui/buff-item';
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { pick, setSprite } from '#state/utils';

/** A buff that is offered, by its key. */
export interface BuffChoice {
  buff: number;
  quality: number;
}

/** A buff as a card. */
export class ZFBuffItem extends Component {
  icon = ref(Sprite);
  myName = ref(Label);
  des = ref(Label);
  __buff: SkillBuffRow | undefined;
  __quality = 0;
  clickCB: ((item: ZFBuffItem) => void) | null = null;

  /** With a quality it shows a gear of that in place of its own picture. */
  init(buff: SkillBuffRow | undefined, quality = 0): void {
    this.__buff = buff;
    this.__quality = quality;
    this.myName.text = buff?.name ?? '';
    this.des.text = buff ? buffText(buff) : '';
    const picture = quality > 0 ? `icon_chilun${quality}` : (buff?.icon ?? '');
    void setSprite(this.icon, DRD.icon.skillicon + picture);
  }

  /** A buff of the halo copy has its own picture. */
  initLhkj(buff: SkillBuffRow): void {
    this.init(buff);
  }

  onclick(): void {
    this.clickCB?.(this);
  }
}

/** Seconds until one is chosen by itself. */
const PATIENCE = 5;

/** Lets the player choose one of some buffs. */
export class ZFCopyBuff extends Component {
  buffItems = refs(ZFBuffItem);
  tipsLabel = ref(Label);
  buffIds: readonly BuffChoice[] = [];
  /** Without a buff when the panel was closed before a choice. */
  selectCb: ((buff?: SkillBuffRow, quality?: number, choice?: BuffChoice) => void) | null = null;
  closeCb: (() => void) | null = null;
  /** The player may choose. */
  isOver = false;
  count = PATIENCE;

  init(choices: readonly BuffChoice[]): void {
    this.buffIds = choices;
    this.isOver = true;
    this.node.active = true;
    for (const [i, item] of this.buffItems.entries()) {
      const choice = choices[i];
      item.node.active = !!choice;
      if (!choice) continue;
      item.init(sysData.sysSkill.findBuffById(choice.buff), choice.quality);
      item.clickCB = () => this.#select(choice);
    }
    this.countDown();
  }

  countDown(): void {
    this.count = PATIENCE;
    this.#showCount();
    this.schedule(this.#tick, 1);
  }

  #tick = (): void => {
    this.count--;
    this.#showCount();
    if (this.count === 0) this.selectRandBuff();
  };

  #showCount(): void {
    this.tipsLabel.text = `${this.count}s后自动选择`;
  }

  selectRandBuff(): void {
    const choice = pick(this.buffIds);
    if (choice) this.#select(choice);
    else this.close();
  }

  #select(choice: BuffChoice): void {
    const isOpen = this.isOver;
    this.__close();
    if (isOpen) this.selectCb?.(sysData.sysSkill.findBuffById(choice.buff), choice.quality, choice);
  }

  /** Without a choice. */
  close(): void {
    const isOpen = this.isOver;
    this.__close();
    if (isOpen) this.selectCb?.(undefined, 0);
  }

  onClose(): void {
    this.__close();
    this.closeCb?.();
  }

  /** Tells nobody. */
  __close(): void {
    this.isOver = false;
    this.node.active = false;
    this.unschedule(this.#tick);
  }
}
