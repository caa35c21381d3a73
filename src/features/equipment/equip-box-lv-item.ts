import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { setSprite } from '#state/utils';
import { LabelColor } from '#ui/widgets/quality-texts';
import type { QualityRow } from './rows';

/** Seconds by which each row flashes after the one above it. */
const STAGGER = 0.02;
const FLASH = 0.4;

/** How likely a quality is, now and at the next level. */
export class EquipBoxLvItem extends Component {
  bg = ref(Sprite);
  quality = ref(Label);
  color = ref(LabelColor);
  now = ref(Label);
  next = ref(Label);
  lock = ref(Node);
  /** Light over the row after a level-up. */
  ani = ref(Node);

  override start(): void {
    this.ani.active = false;
  }

  init(now: string, next: string, quality: QualityRow, index: number, isAnimated = false): void {
    this.#show(now, next, quality, quality.probability);
    if (isAnimated && this.node.activeInScene) this.playAni(index);
  }

  /** For lists of chances without a next level. */
  setData(text: string, quality: QualityRow): void {
    this.#show(text, '', quality, `img_pz${quality.refId}`);
  }

  setGround(picture: string): void {
    void setSprite(this.bg, DRD.icon.boxlvbg + picture);
  }

  playAni(index: number): void {
    this.scheduleOnce(() => {
      this.ani.active = true;
      this.scheduleOnce(() => {
        this.ani.active = false;
      }, FLASH);
    }, STAGGER * index);
  }

  #show(now: string, next: string, quality: QualityRow, picture: string): void {
    this.quality.text = quality.name;
    this.color.setColor(playerData.equip.getColor(quality.refId));
    this.setGround(picture);
    this.now.text = now;
    this.next.text = next;
    this.lock.active = false;
  }
}
