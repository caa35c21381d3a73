/*
 * Leads through the lessons on the board, driven by the recorded step. A `check...` method shows a
 * lesson; a tap or an event of the board then records the step and mostly calls the next check
 * directly. `#check` finds the lesson again from the step alone, for when the view opens or a
 * lesson was touched away. The mask is shared by the lessons, so `#point` closes it before it
 * opens the next.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { GuideMask4TFGame } from '#features/guide/guide-mask-4-tf-game';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { ElfLook } from '../board/elf-look';
import { GridPlaceMapCom } from '../board/grid-place-map-com';
import { currentFight } from '../fight/current-fight';
import { GuideTFGameId } from './steps';

const { DragOn, ElfIntro, Refresh, Merge, AllElfOn, TermSelect, DragTileOn } = GuideTFGameId;

/** Cells to which the finger leads: the middle of the island, and one beside it. */
const Cell = { middle: 17, beside: 27 };
/** The fairy that everybody begins with. */
const INTRODUCED = 303;
const PLACE = 7;
/** Seconds until a lesson goes on that the player has touched away. */
const AGAIN = 6;
/**
 * Ids of the texts beside the mask. `#point` takes 0 for no text.
 */
const Text = { drag: 42, elf: 44, tile: 47, merge: 49 };

/** Shows who is new to the fairies how to place them, to merge two, and to lay a tile. */
export class GuideTFGame extends Component {
  guideMask = ref(GuideMask4TFGame);
  /** The board with its tray. */
  nodeMain = ref(Node);
  nodeAd = ref(Node);
  refreshBtn = ref(Node);
  startBtn = ref(Node);
  /**
   * Where the first fairy of the tray lay in the first lesson; the finger of the merge lesson
   * starts from there.
   */
  lastDrag: { place: Vec2; parent: Node } | null = null;

  get #board(): GridPlaceMapCom {
    return this.getComponent(GridPlaceMapCom)!;
  }

  get #step(): number {
    return playerData.tfGameData.guideStep;
  }

  /**
   * Recording and closing go together, so that the lesson just passed does not stay open over the
   * board.
   */
  #record(step: (typeof GuideTFGameId)[keyof typeof GuideTFGameId]): void {
    playerData.tfGameData.reqRecordGuide(step);
    this.guideMask.close();
  }

  override start(): void {
    // Leaves before any listener or timer is set, so the guide stays silent for good in this view.
    if (isSkipGuide()) return;
    // Touches of the overlay itself must not count as touches of the view.
    viewManage.guideMask?.node.parent?.addChild(this.guideMask.node);
    overallEventTarget.on('TFElfOn', this.onTFElfOn, this);
    overallEventTarget.on('TFElfMerge', this.#merged, this);
    // A tile laid at another step is no answer to the tile lesson and records nothing.
    overallEventTarget.on('TFTileOn', () => this.#step === TermSelect && this.#record(DragTileOn), this);
    overallEventTarget.on('TFStartFight', this.#fought, this);
    // The board is there from the next frame on.
    this.scheduleOnce(() => this.#check());
    this.schedule(() => this.#goOn(), AGAIN);
  }

  #goOn(): void {
    // From `DragOn` to `Merge`, so the first drag and the lessons from `AllElfOn` on are not
    // brought back by the timer.
    const isLearning = this.#step >= DragOn && this.#step <= Merge;
    const isBusy = this.guideMask.isGuide || currentFight()?.getIsFight() || this.#board.hand.held;
    // The last active child lies on top; while another view covers the board, no lesson may open
    // beneath it.
    const isOnTop = viewManage.layer0.children.findLast(({ active }) => active) === this.node;
    if (isLearning && !isBusy && isOnTop) this.#check();
  }

  override onDestroy(): void {
    // `start` may have moved the overlay under another parent, where it would outlive this view.
    this.guideMask.node.destroy();
  }

  #check(): void {
    // The key is the step already passed, the value the lesson that follows it. After `DragTileOn`
    // there is no entry, so nothing happens.
    const checks: Record<number, () => void> = {
      [DragOn]: () => this.checkElfIntroGuide(),
      [ElfIntro]: () => this.checkRefreshGuide(),
      [Refresh]: () => this.checkMergeGuide(),
      [Merge]: () => this.checkAllElfOnGuide(),
      [AllElfOn]: () => this.checkFightGuide(),
      [TermSelect]: () => this.checkDragTileOnGuide(),
    };
    if (this.#step < DragOn) this.checkDragOnGuide();
    else checks[this.#step]?.();
  }

  /** Darkens all but a node. With a text it is a place, else a button. */
  #point(node: Node, { isForced = true, text = 0, tapped = () => {} } = {}): void {
    const { guideMask } = this;
    guideMask.close();
    guideMask.clickCB = () => {
      // Closes first because `tapped` may open the next lesson, which a later close would shut
      // again.
      guideMask.close();
      tapped();
    };
    guideMask.setTargetNode(node, null, isForced, text, text ? PLACE : 0);
    guideMask.openGuide();
  }

  #slide(from: Vec2, parent: Node, cell: number, delay: number): void {
    const space = this.guideMask.shou.parent!;
    const [start, end] = [parent.toWorld(from), this.#board.getNodeFloor(cell).worldPosition];
    this.scheduleOnce(() => {
      // The mask may have been closed during the delay; then the finger has nothing to show.
      if (this.guideMask.isGuide) this.guideMask.showFinger(space.fromWorld(start), space.fromWorld(end));
    }, delay);
  }

  #hideFinger(): void {
    this.guideMask.nodeFinger.active = false;
  }

  checkDragOnGuide(): void {
    this.#point(this.nodeMain, { text: Text.drag });
    const [first] = this.#board.getElfList();
    // With an empty tray the text appears without a finger.
    if (first) {
      this.lastDrag = { place: { x: first.x, y: first.y }, parent: first.parent! };
      this.#slide(first, first.parent!, Cell.middle, 0.5);
    }
    this.nodeAd.active = false;
  }

  onTFElfOn(count: number): void {
    if (this.#step < DragOn) {
      this.#hideFinger();
      // Two that have become one leave too few.
      if (count < 3 && !this.#isTrayEmpty) return;
      this.#record(DragOn);
      this.checkElfIntroGuide();
    } else if (this.#step === Merge) {
      this.#hideFinger();
      if (count < 5 && !this.#isTrayEmpty) return;
      this.#record(AllElfOn);
      this.checkFightGuide();
    }
  }

  get #isTrayEmpty(): boolean {
    return this.#board.getElfList().length === 0;
  }

  checkElfIntroGuide(): void {
    const introduced = () => {
      this.#record(ElfIntro);
      this.checkRefreshGuide();
    };
    const board = this.#board;
    const elf = board.getOnFieldSprites().find(node => board.infoOf(node).type === INTRODUCED);
    if (!elf) {
      // Without that fairy on the field the lesson counts as given, else the guide would be stuck
      // at this step.
      introduced();
      return;
    }
    this.#point(elf.getComponent(ElfLook)!.figure.node, {
      isForced: false,
      text: Text.elf,
      tapped: introduced,
    });
    this.scheduleOnce(() => this.guideMask.setHitNodeEnable(true));
  }

  /** The new offer has what can be merged. */
  checkRefreshGuide(): void {
    const { refreshMana } = sysData.sysHalo.haloParameter;
    // Too little gold for an offer: the step stays at `ElfIntro`, and `#goOn` tries again later.
    if ((currentFight()?.getInfo().gold ?? 0) < refreshMana) return;
    const tapped = () => {
      this.#record(Refresh);
      this.scheduleOnce(() => this.checkMergeGuide());
    };
    this.#point(this.refreshBtn, { tapped });
  }

  checkMergeGuide(): void {
    this.#point(this.nodeMain, { isForced: false, text: Text.merge });
    const { place, parent } = this.lastDrag ?? {};
    // The tray that held the fairy may have been destroyed since; then the text must do without
    // the finger.
    if (place && parent?.valid) this.#slide(place, parent, Cell.middle, 0.5);
  }

  #merged(): void {
    // A merge before the refresh lesson is passed does not count here.
    if (this.#step !== Refresh) return;
    this.#record(Merge);
    this.checkAllElfOnGuide();
  }

  checkAllElfOnGuide(): void {
    // Whoever already has five on the field skips the lesson and is sent to the fight.
    if (this.#board.getOnFieldSprites().length >= 5) {
      this.#hideFinger();
      this.#record(AllElfOn);
      this.checkFightGuide();
    } else this.#point(this.nodeMain, { isForced: false, text: Text.drag });
  }

  checkFightGuide(): void {
    this.#point(this.startBtn, { isForced: false });
  }

  /** Who fights before he has placed five needs no more words about it. */
  #fought(isOn: boolean): void {
    // A fight has ended. The step is read when the callback runs, not when it is scheduled, and a
    // tile is asked for only after the first term was chosen.
    if (!isOn) this.scheduleOnce(() => this.#step === TermSelect && this.checkDragTileOnGuide());
    else if (this.#step === Merge) this.#record(AllElfOn);
    else this.guideMask.close();
  }

  checkDragTileOnGuide(): void {
    const [tile] = this.#board.getTileList();
    // No tile in the tray: nothing is shown and the step stays, so the next fight that ends asks
    // again.
    if (!tile) return;
    this.#point(this.nodeMain, { text: Text.tile });
    this.#slide(tile, tile.parent!, Cell.beside, 1);
  }
}
