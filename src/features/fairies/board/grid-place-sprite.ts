import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { overallEventTarget } from '#state/overall-event-target';
import { TFSprite } from '../fight/tf-sprite';
import type { TFSpriteData } from '../state/tf-sprite-data';
import { ElfLook } from './elf-look';
import { GridPlaceHelper } from './grid-place-helper';

const JUMP = { height: 50, seconds: 0.5 };
/** Of 255, while the island is changed. */
const MASKED = 130;

/** A fairy as a piece of the board. */
export class GridPlaceSprite extends Component {
  /** Under it. */
  shape: Node | null = null;

  get #sprite(): TFSprite {
    return this.getComponent(TFSprite)!;
  }

  get look(): ElfLook {
    return this.getComponent(ElfLook)!;
  }

  get info(): TFSpriteData {
    return this.#sprite.getInfo()!;
  }

  get isOn(): boolean {
    return this.info.anchorIndex !== -1;
  }

  /** The cells that it covers. */
  get mapIndex(): number[] {
    const { anchorIndex, shapes } = this.info;
    return anchorIndex === -1 ? [] : GridPlaceHelper.getShapeIndex(anchorIndex, shapes);
  }

  override start(): void {
    overallEventTarget.on('TFEditMode', this.setMask, this);
    overallEventTarget.on('TFElfPickUp', this.#showHint, this);
  }

  setOn(anchorIndex: number): void {
    this.info.anchorIndex = anchorIndex;
    this.#sprite.setInfoVisible(anchorIndex !== -1);
  }

  setMask(isOn: boolean): void {
    this.look.node.opacity = isOn ? MASKED : 255;
  }

  /** Those that could become one with the held fairy. */
  #showHint(_id: number, type: number, level: number, isPicked: boolean, canMerge: boolean): void {
    const { info } = this;
    if (info.type !== type || info.level !== level || level >= GridPlaceHelper.MaxMergeLevel) return;
    const isShown = isPicked && canMerge;
    this.look.nodeMergeTips.active = isShown;
    this.setJumping(isShown);
  }

  setJumping(isOn: boolean): void {
    const { node } = this.look.figure;
    stopTweens(node);
    node.y = 0;
    if (!isOn) return;
    const half = (y: number) => ({ y });
    tween(node)
      .to(JUMP.seconds, half(JUMP.height), 'sineInOut')
      .to(JUMP.seconds, half(0), 'sineInOut')
      .repeatForever()
      .start();
  }
}
