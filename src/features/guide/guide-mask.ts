import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { screen } from '#engine/screen';
import type { TouchEvent } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { Mask } from '#engine/ui/mask';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import { callOut } from '#ui/home/side/entry-rail';
import { GuideOverlay } from '#ui/views/slots';
import { viewManage } from '#ui/views/view-manage';
import { areOver, isComing, isOnScreen, isOnTop, isWithin, middleOf } from './reach';
import { clickOf, RedirectedClick } from './redirected-click';

/** How dark the screen gets, 0 to 255. */
const Shade = { described: 185, forced: 100, free: 1 } as const;

/** Seconds of one movement of the hand, and of a hasty one. */
const Beat = { usual: 0.4, hasty: 0.12 } as const;

const APPEARING = 0.15;

/** Seconds between two looks at whether the target can still be touched. */
const LOOK = 0.5;

/** Between the hole and the description, and between that and the edges of the screen. */
const GAP = 24;
/** What of the hand hangs out of the hole at its lower edge. */
const HAND = 50;

/** Darkens the screen but for the one place that the player shall touch. There is one for all guides. */
export class GuideMask extends GuideOverlay {
  /** Its hole lies over the target; the shadow in it still covers the whole screen. */
  guideMark = ref(Mask);
  shadow = ref(Node);
  shou = ref(Node);
  /** What moves of the hand. */
  skeleton = ref(Node);
  node_tips = ref(Node);
  lb_tips = ref(Label);
  /** Takes the touches of a place that is no button. */
  node_hit = ref(Node);
  /** Around such a place. */
  frame = ref(Sprite);

  pTargetNode: Node | null = null;
  currentViewObject: object | null = null;
  /** Runs once with the tap; it stays for the next guide when no tap came. */
  clickCB: (() => void) | null = null;
  /** Of the texts; 0 for none. */
  desId = 0;
  /** Of the frames for places that are no buttons; 0 for a button. */
  rectId = 0;
  /** False while something over the guide explains it: neither hand nor text shows, and the target has to wait. */
  canClick = true;
  /** A guide that is not forced goes with the next touch elsewhere. */
  kenClose = false;
  initOk = false;
  #click: RedirectedClick | null = null;
  /** How dark it gets around the hole. */
  #shade = 0;
  /** What the places were last reckoned from; empty before that. */
  #placed = '';

  /** Prepares a guide; `openGuide` shows it. `alpha` is for a shade of its own. */
  setTargetNode(
    target: Node | null,
    view: object | null = null,
    force = true,
    desId = 0,
    rectId = 0,
    alpha = 0,
  ): void {
    if (this.pTargetNode) this.close();
    this.initOk = false;
    this.currentViewObject = null;
    if (isSkipGuide()) return;
    if (!target || (rectId === 0 && !this.#redirect(target))) {
      this.close();
      return;
    }
    this.kenClose = false;
    if (!force) this.scheduleOnce(this.#allowClosing, 1);
    this.force = force;
    this.currentViewObject = view;
    this.pTargetNode = target;
    this.desId = desId;
    this.rectId = rectId;
    const usual = rectId || desId ? Shade.described : force ? Shade.forced : Shade.free;
    this.#shade = alpha || usual;
    void setSprite(this.frame, sysData.sysGuide.getRectInfo(rectId)?.frame ?? '');
    this.initOk = true;
    this.scheduleOnce(this.#place, 0);
  }

  #redirect(target: Node): boolean {
    const click = clickOf(target);
    if (typeof click === 'string') {
      CCError(`引导了无法点击的对象:${click}`);
      return false;
    }
    this.#click = new RedirectedClick(click.binding, click.component, () => this.#tapped());
    return true;
  }

  #tapped(): void {
    const { clickCB } = this;
    this.#click = null;
    this.clickCB = null;
    clickCB?.();
  }

  #allowClosing = (): void => {
    this.kenClose = true;
  };

  openGuide(): void {
    if (!this.initOk) return;
    this.show();
    this.isGuide = true;
  }

  show(): void {
    this.node.active = true;
    // Not to be seen where the last hole was.
    this.node.opacity = 0;
    if (this.force) this.shadow.on('touch-first', this.#guard);
    // Hears all touches before the views do.
    viewManage.node.on('touch-first', this.force ? this.#guard : this.#leave);
    this.schedule(this.#giveWay, LOOK);
  }

  /** Also a closed one. `clickCB` stays. */
  close(): void {
    for (const node of [this.node, this.skeleton]) stopTweens(node);
    this.currentViewObject = null;
    this.#click?.restore();
    this.#click = null;
    this.pTargetNode = null;
    this.#placed = '';
    this.isGuide = false;
    for (const node of [this.node, this.shou, this.node_hit, this.node_tips]) node.active = false;
    this.shadow.off('touch-first', this.#guard);
    viewManage.node.off('touch-first', this.#guard);
    viewManage.node.off('touch-first', this.#leave);
    this.unschedule(this.#giveWay);
  }

  override get isWaiting(): boolean {
    return isComing(this.pTargetNode);
  }

  override speaksAt(node: Node): boolean {
    return this.isGuide && this.node_tips.activeInScene && areOver(this.node_tips, node);
  }

  // Touches

  /** Of what lies over all views the guide knows nothing. */
  get #layers(): Node[] {
    return [viewManage.layer0, viewManage.layer1, this.shadow];
  }

  #isElsewhere(node: Node): boolean {
    const isTarget = this.canClick && isWithin(node, this.pTargetNode);
    return !isTarget && this.#layers.some(layer => isWithin(node, layer));
  }

  /** A target that something covers, or that is off the screen, would leave the player nothing to touch. */
  #giveWay = (): void => {
    const { pTargetNode: target } = this;
    if (!target || this.isWaiting) return;
    const isReachable = isOnScreen(middleOf(target)) && (this.rectId !== 0 || isOnTop(target, this.#layers));
    if (!isReachable) this.close();
  };

  /** The hole may lie over more than the target. */
  #guard = (event: TouchEvent): void => {
    if (!this.#isElsewhere(event.target)) return;
    event.stopBubbling();
    if (event.phase !== 'start') return;
    // Where something is only explained, any touch leads on.
    if (this.node_hit.active && this.node.opacity === 255) this.onClickHitNode();
    else this.setSpeed();
  };

  #leave = (event: TouchEvent): void => {
    if (event.target === viewManage.node) event.swallow = false;
    if (event.phase === 'start' && this.kenClose && this.#isElsewhere(event.target)) this.close();
  };

  /** The player has touched the wrong place: the hand becomes hasty for a moment. */
  setSpeed(): void {
    this.playAni(Beat.hasty);
    this.scheduleOnce(this.#calm, 6 * Beat.hasty);
  }

  #calm = (): void => {
    if (this.pTargetNode) this.playAni();
  };

  onClickHitNode(): void {
    const { clickCB } = this;
    this.node_hit.active = false;
    this.node_tips.active = false;
    clickCB?.();
  }

  // Places

  #place = (): void => {
    if (!this.pTargetNode) return;
    if (this.isWaiting) {
      this.scheduleOnce(this.#place, 0);
      return;
    }
    this.setTargetNodePos();
    this.playAni();
    tween(this.node).to(APPEARING, { opacity: 255 }).start();
  };

  /** The hole follows a target that moves. One that has gone would leave the player nothing to touch. */
  override update(): void {
    if (!this.pTargetNode || !this.isGuide) return;
    if (!this.pTargetNode.activeInScene) this.close();
    else if (this.#placed && this.#placed !== this.#measure()) this.setTargetNodePos();
  }

  #measure(): string {
    const { x, y } = this.#offset();
    return `${x} ${y} ${this.node_tips.height} ${this.canClick}`;
  }

  setTargetNodePos(): void {
    const { x, y } = this.#offset();
    this.#placed = this.#measure();
    // A hole over what can't be tapped yet would mislead.
    this.shadow.opacity = this.canClick ? this.#shade : 0;
    this.setMaskType(x, y);
    this.setDes(x, y);
    this.shou.active = this.rectId === 0 && this.canClick;
    this.shou.setPosition(x, y);
    this.shou.setScale(x > screen.visibleWidth / 4 ? -1 : 1, 1);
  }

  /** Of the target's middle from that of the screen. */
  #offset(): Vec2 {
    const { x, y } = middleOf(this.pTargetNode!);
    return { x: x - screen.visibleWidth / 2, y: y - screen.visibleHeight / 2 };
  }

  setMaskType(x: number, y: number): void {
    const { guideMark, node_hit, frame } = this;
    const { width, height } = this.pTargetNode!.worldBox;
    const isPlace = this.rectId !== 0;
    const across = (width + height) / 2;
    guideMark.shape = isPlace ? 'rect' : 'ellipse';
    guideMark.node.setSize(isPlace ? width : across, isPlace ? height : across);
    guideMark.node.setPosition(x, y);
    this.shadow.setPosition(-x, -y);
    node_hit.active = isPlace;
    if (!isPlace) return;
    node_hit.setSize(width, height);
    node_hit.setPosition(x, y);
    frame.node.setSize(width + GAP, height + GAP);
  }

  /** On the side of the hole that has more room. */
  setDes(x: number, y: number): void {
    const { node_tips, lb_tips } = this;
    const text = sysData.sysGuide.getDesInfo(this.desId)?.text;
    node_tips.active = text !== undefined && this.canClick;
    if (!text) return;
    lb_tips.text = text;
    const isAbove = y <= 0;
    const distance = (this.guideMark.node.height + node_tips.height) / 2 + GAP + (isAbove ? 0 : HAND);
    const reach = Math.max(0, (screen.visibleWidth - node_tips.width) / 2 - GAP);
    node_tips.setPosition(Math.max(-reach, Math.min(reach, x)), isAbove ? y + distance : y - distance);
  }

  playAni(beat: number = Beat.usual): void {
    const { skeleton } = this;
    stopTweens(skeleton);
    skeleton.setPosition(0, 0);
    tween(skeleton)
      .to(beat, { x: 14, y: -18 }, 'sineInOut')
      .to(beat, { x: 0, y: 0 }, 'sineInOut')
      .repeatForever()
      .start();
  }
}

/** The overlay that belongs to the running scene. */
export const guideMask = (): GuideMask | null =>
  viewManage.guideMask instanceof GuideMask ? viewManage.guideMask : null;

interface Pointer {
  /** The view that the target belongs to. */
  view?: object | null;
  force?: boolean;
  desId?: number;
  rectId?: number;
  /** How dark the rest gets, 0 to 255, in place of the usual shade. */
  alpha?: number;
  /** Comes before the target's own handler; the guide has been closed by then. */
  tapped?: () => void;
}

/** Shows a guide at the node in place of any other. False when it cannot be shown. */
export function pointAt(
  target: Node | null,
  { view, force, desId, rectId, alpha, tapped }: Pointer = {},
): boolean {
  const mask = guideMask();
  callOut(target);
  if (!mask || !target?.activeInScene) return false;
  mask.close();
  mask.clickCB = () => {
    mask.close();
    tapped?.();
  };
  mask.setTargetNode(target, view, force, desId, rectId, alpha);
  mask.openGuide();
  return mask.isGuide;
}
