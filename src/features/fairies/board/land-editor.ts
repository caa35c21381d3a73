/*
 * Handles the changing of the island by touch. pickUpTile, move and putDown carry one gesture,
 * which holds either a new tile or the whole island. Both work on a copy of the open cells and on
 * a map of laid tiles; confirmTile writes them to the board. setMainland has to run before a tile
 * can be laid, since the copy starts empty and a cell without a mark is refused. The board lends
 * its containers, its floor and its fairies.
 */
import type { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import type { Vec2 } from '#engine/vec3';
import { overallEventTarget } from '#state/overall-event-target';
import { viewManage } from '#ui/views/view-manage';
import { currentFight } from '../fight/current-fight';
import type { Shape } from '../rows';
import { GridPlaceHelper } from './grid-place-helper';
import type { GridPlaceMapCom } from './grid-place-map-com';
import { GridPlaceSprite } from './grid-place-sprite';
import { GridPlaceTile } from './grid-place-tile';

/** Of 255: the cells below a held tile show whether it fits. */
const HELD = 170;

const DISCONNECTED = '请将所有格子连接起来';

/** Lays new tiles beside the island, and moves all of it within the grid. Nothing counts before it is confirmed. */
export class LandEditor {
  isEditMode = false;
  /** Tiles that lie on the floor already, with their cells. */
  readonly tempTileOn = new Map<Node, number[]>();
  nodeMainland: Node | null = null;
  /** The cell in the middle of the island. */
  mainlanCenterIndex = GridPlaceHelper.centerIndex;
  /** As `mapOpenMarking` of the board, for the island where it is now. */
  tempMapOpenMarking: number[] = [];
  /**
   * In hand, and no longer in `tempTileOn`; `place` is its index among its siblings before it was
   * taken, for the way back.
   */
  #tile: { node: Node; place: number } | null = null;
  /** While the island is moved: where the finger took it, and where everybody stood. */
  #move: { from: Vec2; elves: { node: Node; x: number; y: number }[] } | null = null;

  constructor(readonly board: GridPlaceMapCom) {}

  reset(): void {
    this.tempTileOn.clear();
    this.nodeMainland?.destroy();
    this.nodeMainland = null;
    this.#tile = null;
    this.#move = null;
  }

  /** The open cells, seen from the middle one. */
  get mainlandShapes(): Shape {
    const [column, row] = GridPlaceHelper.transToRowCol(this.mainlanCenterIndex);
    return this.tempMapOpenMarking.flatMap((isOpen, index) => {
      const [x, y] = GridPlaceHelper.transToRowCol(index);
      // Rows count downwards while the y of a shape goes up, hence `row - y`: with the middle at
      // column 3, row 4, an open cell at column 4, row 3 becomes [1, 1].
      return isOpen ? [[x - column, row - y] as const] : [];
    });
  }

  /**
   * Copies the marking of the board, so that later moves change the copy alone. The shape drawn at
   * the end is worked out from the middle cell and this copy, so both must be set before it.
   */
  setMainland(center = this.mainlanCenterIndex): void {
    const { board } = this;
    this.mainlanCenterIndex = center;
    this.tempMapOpenMarking = [...board.mapOpenMarking];
    if (!this.nodeMainland) {
      this.nodeMainland = instantiate(board.pfTile);
      board.nodeMainlandEditContainer.addChild(this.nodeMainland);
    }
    const { x, y } = GridPlaceHelper.placeOf(center);
    this.nodeMainland.setPosition(x, y);
    this.nodeMainland.getComponent(GridPlaceTile)!.setGrid(this.mainlandShapes);
  }

  setEditMode(isOn: boolean): void {
    const { board } = this;
    this.isEditMode = isOn;
    for (const node of [board.nodeMarking, board.nodeEditConfirm, board.nodeMainlandEditContainer])
      node.active = isOn;
    for (const node of [board.nodeOperate, board.nodeFloorBgContainer]) node.active = !isOn;
    // Fairies on the board listen for this and dim themselves while it is on.
    overallEventTarget.emit('TFEditMode', isOn);
  }

  // Tiles

  /** True when a tile was taken. Elsewhere the island can be taken, while it is changed. */
  pickUpTile(point: Vec2): boolean {
    const { board } = this;
    const node = board.pieceAt(board.nodeTiles, point);
    if (!node) {
      // The answer stays false even when the island is taken, as it concerns tiles alone.
      if (this.isEditMode) this.#takeMainland(point);
      return false;
    }
    // The index is read before the node changes its parent, since among new siblings it would be
    // another one.
    this.#tile = { node, place: node.siblingIndex };
    // Frees its cells, or a tile lifted from the floor would block itself when put back on them.
    this.tempTileOn.delete(node);
    board.nodeTouch.addChild(node);
    node.opacity = HELD;
    node.setScale(1);
    this.#follow(point);
    if (!this.isEditMode) this.setEditMode(true);
    return true;
  }

  #follow(point: Vec2): void {
    const { x, y } = GridPlaceHelper.transToSpace(point, this.board.nodeTouch);
    this.#tile!.node.setPosition(x, y);
  }

  move(point: Vec2): void {
    if (this.#tile) {
      this.#follow(point);
      const { isMatch, index } = this.#match(point, this.#tile.node);
      this.board.floor.light(index, isMatch && this.canTempTileOn(index));
    }
    if (this.#move) this.#shift(point);
  }

  putDown(point: Vec2): void {
    if (this.#tile) this.putDownTile(point);
    if (this.#move) this.putDownMainlandTile(point);
  }

  /**
   * Goes by the finger and not by the node, in the space of the floor. The cells in `index` follow
   * the order of the shape, so the first is the one on which the tile is placed.
   */
  #match(point: Vec2, node: Node) {
    const here = GridPlaceHelper.transToSpace(point, this.board.nodeFloorContainer);
    return GridPlaceHelper.findFloorByShape(here, this.board.infoOf(node).shapes);
  }

  /**
   * Lays the tile on its cells if they are free, else returns it to the row of offers. A tile
   * lifted from the floor may bring a place beyond the end of that row, so it is capped: place 4
   * among 2 children becomes 2, the end.
   */
  putDownTile(point: Vec2): void {
    const { board } = this;
    const { node, place } = this.#tile!;
    this.#tile = null;
    node.opacity = 255;
    board.floor.cleanFloorHighLight();
    const { isMatch, index } = this.#match(point, node);
    if (isMatch && this.canTempTileOn(index)) {
      const { x, y } = GridPlaceHelper.placeOf(index[0]!);
      board.nodeTileContainer.addChild(node);
      node.setPosition(x, y);
      this.tempTileOn.set(node, index);
      overallEventTarget.emit('TFTileOn');
    } else
      board.nodeSpriteContainer.insertChild(node, Math.min(place, board.nodeSpriteContainer.children.length));
    board.refreshSpriteContainer();
  }

  /** Only where neither the island nor another new tile lies. */
  canTempTileOn(cells: readonly number[]): boolean {
    // A cell beyond the marking reads undefined, which isn't 0, so it is refused too.
    return cells.every(cell => this.tempMapOpenMarking[cell] === 0) && !this.hasTempTile(cells);
  }

  hasTempTile(cells: readonly number[]): boolean {
    return [...this.tempTileOn.values()].flat().some(cell => cells.includes(cell));
  }

  /**
   * If a tile hangs loose, all new tiles go back to the offers and the edit mode stays on.
   * Otherwise their cells are opened, the tiles are used up and the mode ends.
   */
  confirmTile(): void {
    const { board } = this;
    board.mapOpenMarking = [...this.tempMapOpenMarking];
    board.floor.refreshFloor();
    if (!this.#canConnect()) {
      viewManage.showTips(DISCONNECTED);
      for (const node of this.tempTileOn.keys()) board.nodeSpriteContainer.addChild(node);
      this.tempTileOn.clear();
      board.refreshSpriteContainer();
      return;
    }
    for (const [node, cells] of this.tempTileOn) {
      for (const cell of cells) board.mapOpenMarking[cell] = 1;
      board.removeTile(node);
    }
    this.tempTileOn.clear();
    // Needed a second time, for the cells of the tiles were opened after the first refresh.
    board.floor.refreshFloor();
    this.setMainland();
    const info = currentFight()?.getInfo();
    if (info) info.mainlandIndex = this.mainlanCenterIndex;
    board.tellMarking();
    this.setEditMode(false);
    board.arranged();
    board.save();
  }

  /**
   * Island and new tiles count together, so a tile may reach the middle by way of another. Without
   * new tiles `every` holds at once, and a mere move of the island passes.
   */
  #canConnect(): boolean {
    const tiles = [...this.tempTileOn.values()];
    const isMarked = this.tempMapOpenMarking.map(
      (isOpen, cell) => isOpen === 1 || tiles.flat().includes(cell),
    );
    return tiles.every(([first]) =>
      GridPlaceHelper.checkConnection(isMarked, first!, this.mainlanCenterIndex),
    );
  }

  // The island

  #takeMainland(point: Vec2): void {
    const { board, nodeMainland } = this;
    const here = GridPlaceHelper.transToSpace(point, board.nodeFloorContainer);
    if (!nodeMainland || !GridPlaceHelper.containsByShape(here, this.mainlandShapes, nodeMainland)) return;
    const elves = board.getOnFieldSprites().map(node => ({ node, x: node.x, y: node.y }));
    this.#move = { from: here, elves };
  }

  /**
   * The offset is taken from where the move began and added to the recorded places, so no error
   * piles up: taken at (100, 40) with the finger now at (130, 20), everything stands 30 to the
   * right of its start and 20 below it.
   */
  #shift(point: Vec2): void {
    const { from, elves } = this.#move!;
    const here = GridPlaceHelper.transToSpace(point, this.board.nodeFloorContainer);
    const [dx, dy] = [here.x - from.x, here.y - from.y];
    const { x, y } = GridPlaceHelper.placeOf(this.mainlanCenterIndex);
    this.nodeMainland!.setPosition(x + dx, y + dy);
    for (const { node, ...place } of elves) node.setPosition(place.x + dx, place.y + dy);
  }

  /** To where all of it fits, or back. */
  putDownMainlandTile(point: Vec2): void {
    const { board, nodeMainland } = this;
    this.#shift(point);
    this.#move = null;
    // The middle goes first so that `index` begins with its new cell, even if that cell isn't open
    // itself.
    const shape: Shape = [[0, 0], ...this.mainlandShapes];
    const { isMatch, index } = GridPlaceHelper.findFloorByShape(nodeMainland!, shape);
    const [center, ...cells] = index;
    const isMoved = isMatch && !this.hasTempTile(cells);
    // Read before the middle changes below, since the fairies are shifted by the difference.
    const [column, row] = GridPlaceHelper.transToRowCol(this.mainlanCenterIndex);
    // Without a move both cells are the same, so the difference is zero and the fairies return to
    // their own cells.
    const [newColumn, newRow] = GridPlaceHelper.transToRowCol(isMoved ? center! : this.mainlanCenterIndex);
    if (isMoved) {
      this.tempMapOpenMarking = this.tempMapOpenMarking.map((_, cell) => (cells.includes(cell) ? 1 : 0));
      this.mainlanCenterIndex = center!;
    }
    const { x, y } = GridPlaceHelper.placeOf(this.mainlanCenterIndex);
    nodeMainland!.setPosition(x, y);
    for (const node of board.getOnFieldSprites()) {
      const [atColumn, atRow] = GridPlaceHelper.transToRowCol(
        node.getComponent(GridPlaceSprite)!.info.anchorIndex,
      );
      // When the middle goes from column 3 to column 5 of the same row, a fairy anchored at column
      // 2 goes to column 4.
      const cell = GridPlaceHelper.transToIndex(atColumn + newColumn - column, atRow + newRow - row);
      board.onSprite(node, cell);
    }
    board.arranged();
  }
}
