import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { overallEventTarget } from '#state/overall-event-target';
import { TFSprite } from '../fight/tf-sprite';
import type { TFSpriteData } from '../state/tf-sprite-data';
import { ElfLook } from './elf-look';
import { GridPlaceHelper } from './grid-place-helper';
import { GridPlaceShape } from './grid-place-shape';

/** Between two pieces of an offer, in seconds. */
const ONE_BY_ONE = 0.08;
const JUMP = { height: 50, seconds: 0.5 };
/** Of 255, while the island is changed. */
const MASKED = 130;

/** A fairy as a piece of the board. */
export class GridPlaceSprite extends Component {
  /** Under it. */
  shape: Node | null = null;
  /** Of the figure, to which it comes back from its jumps. */
  posOrigin = 0;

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

  override onLoad(): void {
    this.posOrigin = this.look.figure.node.y;
  }

  override start(): void {
    overallEventTarget.on('TFEditMode', this.setMask, this);
    overallEventTarget.on('TFElfPickUp', this.#showHint, this);
  }

  setOn(anchorIndex: number): void {
    this.info.anchorIndex = anchorIndex;
    this.#sprite.setInfoVisible(anchorIndex !== -1);
  }

  /** In the hand of the player. */
  setHeld(isHeld: boolean): void {
    this.look.figure.isHeld = isHeld;
    this.shape!.getComponent(GridPlaceShape)!.isHeld = isHeld;
  }

  /** As one of several that are offered. */
  come(place = 0): void {
    this.look.figure.come(place * ONE_BY_ONE);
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
    node.y = this.posOrigin;
    if (!isOn) return;
    tween(node)
      .to(JUMP.seconds, { y: this.posOrigin + JUMP.height }, 'sineInOut')
      .to(JUMP.seconds, { y: this.posOrigin }, 'sineInOut')
      .repeatForever()
      .start();
  }
}
