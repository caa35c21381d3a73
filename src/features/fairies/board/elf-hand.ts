/*
 * Holds at most one fairy between touch and release and decides what its release means. Picking up
 * moves the node to the touch layer and remembers where it came from; moving lights the cells
 * below; putting down returns it, places it, merges it or sends it to the tray. The nodes and
 * their lists belong to the board, which this class asks to move, create and remove them.
 */
import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { currentFight } from '../fight/current-fight';
import type { TFSpriteData } from '../state/tf-sprite-data';
import { GridPlaceHelper } from './grid-place-helper';
import type { GridPlaceMapCom } from './grid-place-map-com';
import { GridPlaceSprite } from './grid-place-sprite';

interface Held {
  node: Node;
  info: TFSpriteData;
  /** Where it came from: its cell, or its place in the tray. */
  anchorIndex: number;
  /**
   * Matters only when `anchorIndex` is -1, that is, for a fairy from the tray.
   */
  place: number;
}

/** Carries fairies between the tray and the floor, and makes one of two that are equal. */
export class ElfHand {
  held: Held | null = null;

  constructor(readonly board: GridPlaceMapCom) {}

  pickUpSprite(point: Vec2): boolean {
    const { board } = this;
    const node = board.pieceAt(board.nodeSprites, point);
    if (!node) return false;
    const piece = node.getComponent(GridPlaceSprite)!;
    const { info } = piece;
    // Noted before the node gets its new parent, since that changes its sibling index.
    this.held = { node, info, anchorIndex: info.anchorIndex, place: node.siblingIndex };
    // The shape goes first, so that the fairy lies in front of it.
    board.nodeTouch.addChild(piece.shape!);
    board.nodeTouch.addChild(node);
    node.setScale(1);
    piece.setHeld(true);
    this.#follow(point);
    overallEventTarget.emit('TFElfPickUp', info.id, info.type, info.level, true, this.hasMergeElf(info));
    return true;
  }

  #follow(point: Vec2): void {
    const { x, y } = GridPlaceHelper.transToSpace(point, this.board.nodeTouch);
    this.held!.node.setPosition(x, y);
  }

  #match(point: Vec2, { shapes }: TFSpriteData) {
    const here = GridPlaceHelper.transToSpace(point, this.board.nodeFloorContainer);
    return GridPlaceHelper.findFloorByShape(here, shapes);
  }

  movePickUpSprite(point: Vec2): void {
    const { board, held } = this;
    if (!held) return;
    this.#follow(point);
    const { isMatch, index } = this.#match(point, held.info);
    // Cells off the map are not in `index`; those that remain are lit as a clash.
    board.floor.light(index, isMatch && board.isFloorOpen(index));
  }

  /** What was held; the tap of a piece leaves it where it was. */
  putDownSprite(point: Vec2, isTap: boolean): TFSpriteData | null {
    const { board, held } = this;
    if (!held) return null;
    const { node, info } = held;
    // Let go of before anything else, so that the hand is empty on every way out.
    this.held = null;
    overallEventTarget.emit('TFElfPickUp', info.id, info.type, info.level, false, false);
    board.floor.cleanFloorHighLight();
    // A new offer may have taken it away.
    if (node.ending) return null;
    node.getComponent(GridPlaceSprite)!.setHeld(false);
    const { isMatch, index } = this.#match(point, info);
    // The order decides. A tap, or a fight that has begun meanwhile, changes nothing; open cells
    // come next, even if fairies stand on them; then an equal fairy in the tray under the finger.
    // Anything else ends in the tray, at the former place if it came from there and otherwise at
    // the end.
    if (isTap || currentFight()?.getIsFight()) this.#putBack(held);
    else if (isMatch && board.isFloorOpen(index)) this.#drop(held, index);
    else if (this.#tryToMergeSpriteInContainer(held, point)) overallEventTarget.emit('TFElfMerge', 'ui');
    else board.offSprite(node, held.anchorIndex === -1 ? held.place : undefined);
    board.arranged(!isTap);
    // A tap has moved nothing, so there is nothing new to save.
    if (!isTap) board.save();
    if (board.getOnFieldSprites().length > 0)
      overallEventTarget.emit('TFElfOn', board.getOnFieldSprites().length);
    return info;
  }

  #putBack({ node, anchorIndex, place }: Held): void {
    if (anchorIndex === -1) this.board.offSprite(node, place);
    else this.board.onSprite(node, anchorIndex);
  }

  /** Two that are equal become one; others make room, and go to where the held one came from if they fit there. */
  #drop({ node, info, anchorIndex }: Held, cells: readonly number[]): void {
    const { board } = this;
    // The cells come in the order of the shape, whose first cell serves as the anchor.
    const anchor = cells[0]!;
    const ids = board.getMapSpriteIds();
    // The held fairy's own id is left out, so that it can be shifted onto cells it covered before.
    const there = [...new Set(cells.map(cell => ids[cell]!))].filter(id => id > 0 && id !== info.id);
    const others = there.map(id => board.nodeSprites.find(each => board.infoOf(each).id === id)!);
    const isCovered = cells.every(cell => ids[cell]! > 0 && ids[cell] !== info.id);
    const partner = others.at(-1);
    // Merging needs every cell covered by fairies equal to the held one. With ids 5 and 8 below a
    // piece of two cells, 8 is the partner and 5 goes to the tray. With 5 and 0 nothing merges,
    // and 5 makes room.
    if (isCovered && partner && others.every(other => this.canMerge(info, board.infoOf(other)))) {
      for (const other of others) if (other !== partner) board.offSprite(other);
      const merged = this.#merge(node, partner, anchor);
      board.onSprite(merged, anchor);
      this.#showMergeEffect(merged);
      overallEventTarget.emit('TFElfMerge', 'field');
      return;
    }
    for (const other of others) board.offSprite(other);
    board.onSprite(node, anchor);
    void audioManage.playOneShot('sound/tab');
    const [only] = others;
    // Comes after the held fairy has its new cells, because these may overlap the old ones.
    if (others.length === 1 && only && anchorIndex !== -1) this.#swap(only, anchorIndex);
  }

  /** Onto the cells that have become free, if all of them are. */
  #swap(node: Node, anchorIndex: number): void {
    const { board } = this;
    const { shapes } = board.infoOf(node);
    const cells = GridPlaceHelper.getShapeIndex(anchorIndex, shapes);
    const ids = board.getMapSpriteIds();
    // `getShapeIndex` gives an empty list when the shape would stick out of the map, and `every`
    // would accept that, hence the check of the length. If the cells are not free, the fairy stays
    // in the tray.
    const isFree = cells.length > 0 && board.isFloorOpen(cells) && cells.every(cell => ids[cell] === 0);
    if (isFree) board.onSprite(node, anchorIndex);
  }

  #tryToMergeSpriteInContainer({ node, info }: Held, point: Vec2): boolean {
    const { board } = this;
    const equal = board
      .getElfList()
      .filter(other => other !== node && this.canMerge(board.infoOf(other), info));
    // Only equal fairies are searched, so a different one lying in front does not get in the way.
    const partner = board.pieceAt(equal, point);
    if (!partner) return false;
    this.#showMergeEffect(this.#merge(node, partner, -1));
    return true;
  }

  #merge(a: Node, b: Node, anchorIndex: number): Node {
    const { board } = this;
    // Read before both nodes are removed. The new fairy starts in the tray, and `#drop` then puts
    // it on the floor.
    const { type, level } = board.infoOf(a);
    const info = playerData.tfGameData.pieces.getUpgradeSprite(type, level, anchorIndex);
    board.removeSprite(a);
    board.removeSprite(b);
    return board.createSprite(info);
  }

  #showMergeEffect(node: Node): void {
    const fight = currentFight();
    if (!fight) return;
    void audioManage.playOneShot('sound/sound_12');
    node.getComponent(GridPlaceSprite)!.come();
    const { x, y } = fight.marks.nodeEffectContainer.fromWorld(node.worldPosition);
    fight.marks.showEffect({ x, y: y + 40 }, 'merge');
  }

  canMerge(a: TFSpriteData, b: TFSpriteData): boolean {
    const { MaxMergeLevel } = GridPlaceHelper;
    const next = a.level + 1;
    // Level 3 may become 4 freely. Level 4 becomes 5 only if the `maxLevel` of `a` is at least 5,
    // where a missing `ref` counts as 1. Nothing goes beyond 5.
    const isAllowed = next < MaxMergeLevel || (next === MaxMergeLevel && (a.ref?.maxLevel ?? 1) >= next);
    return a.type === b.type && a.level === b.level && isAllowed;
  }

  hasMergeElf(info: TFSpriteData): boolean {
    // Looks on the floor and in the tray alike; the fairy itself is among them and is told apart
    // by its id.
    const others = this.board.nodeSprites.map(node => this.board.infoOf(node));
    return others.some(other => other.id !== info.id && this.canMerge(info, other));
  }
}
