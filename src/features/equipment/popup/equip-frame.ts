import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { qualities } from '#ui/theme';

/** The size that the frames are made for. */
const WIDTH = 184;
const HEIGHT = 386;
/** Before the card that it surrounds. */
const DEPTH = 600;

/** Light around a card that holds something precious. */
export class CardGlow extends Component {
  glow = ref(Sprite);
  quality = 1;

  override onLoad(): void {
    this.glow.color = qualities[this.quality - 1]?.light ?? this.glow.color;
    tween(this.glow.node)
      .to(0.9, { opacity: 90 }, 'sineInOut')
      .to(0.9, { opacity: 255 }, 'sineInOut')
      .repeatForever()
      .start();
  }
}

/** The frame of a quality around a card of any size. */
export class EquipFrame extends Component {
  /** The card; what the frame lies in where none is named. */
  adjustNode = optional(Node);
  /** Named "ka_beiguang_" and the `frame` of the quality. */
  effectPList = refs(Prefab);
  #frames = new Map<string, Node>();

  setQuality(quality: number): void {
    const name = sysData.sysEquip.fingColorId(quality)?.frame ?? '';
    for (const child of this.node.children) child.active = false;
    const frame = name ? (this.#frames.get(name) ?? this.#make(name)) : null;
    const card = this.adjustNode ?? this.node.parent;
    if (!frame || !card) return;
    frame.active = true;
    frame.setSize(WIDTH, HEIGHT);
    this.node.setScale(card.width / WIDTH, card.height / HEIGHT);
  }

  loadFrameEffect(name: string): Node | null {
    const prefab = this.effectPList.find(prefab => prefab.name === `ka_beiguang_${name}`);
    return prefab ? instantiate(prefab) : null;
  }

  #make(name: string): Node | null {
    const frame = this.loadFrameEffect(name);
    if (!frame) return null;
    frame.setPosition(0, 0, DEPTH);
    this.node.addChild(frame);
    this.#frames.set(name, frame);
    return frame;
  }
}
