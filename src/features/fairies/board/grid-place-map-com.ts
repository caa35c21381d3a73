/*
 * Owns the nodes of all fairies and tiles, moves them between tray and floor, and works out what
 * follows from where they stand. It is built from the saved run, and again after a reset. Touches
 * go to the land editor first and then to the hand, which call back into the methods here to move
 * pieces. Moving a piece updates neither the layout nor the totals, so a change has to end with
 * `arranged`, and with `save` if it is to last.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { Vec2 } from '#engine/vec3';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { currentFight } from '../fight/current-fight';
import { TFSprite } from '../fight/tf-sprite';
import { GuideTFGameId } from '../guide/steps';
import { jobOf, TFJobType } from '../rows';
import { OfferMode } from '../state/pieces';
import { type AdjoinAdd, TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import type { TFSpriteData } from '../state/tf-sprite-data';
import { openAttributes } from '../views/open';
import { ElfHand } from './elf-hand';
import { Floor } from './floor';
import { GridPlaceHelper } from './grid-place-helper';
import { GridPlaceShape } from './grid-place-shape';
import { GridPlaceSprite } from './grid-place-sprite';
import { GridPlaceTile } from './grid-place-tile';
import { LandEditor } from './land-editor';

/** Pieces of an offer. */
const OFFER = 3;
/** The player touches a piece rather than drags it when he has moved it less. */
const TAP = 10;
/** Between pieces of the tray, before they are made smaller. */
const TRAY_GAP = 30;
/**
 * What a table value of 1 in full amounts to: 5000 gives 0.05.
 */
const WHOLE = 100_000;

/** The board: the island's floor, the fairies on it, and the tray with what can still be placed. */
export class GridPlaceMapCom extends Component {
  /** Takes the touches; a held piece lies on it. */
  nodeTouch = ref(Node);
  nodeMarking = ref(Node);
  nodeFloorBgContainer = ref(Node);
  nodeMainlandEditContainer = ref(Node);
  /**
   * Shapes of the fairies on the floor, apart from the fairies themselves.
   */
  nodeShapeBgContainer = ref(Node);
  nodeFloorContainer = ref(Node);
  nodeTileContainer = ref(Node);
  /**
   * The tray. Tiles count as lying in it as long as this is their parent.
   */
  nodeSpriteContainer = ref(Node);
  /**
   * Shapes of the fairies in the tray; it is shifted together with the tray.
   */
  nodeShapeUIContainer = ref(Node);
  nodeOperate = ref(Node);
  nodeEditConfirm = ref(Node);
  pfCell = ref(Prefab);
  pfTile = ref(Prefab);
  pfShape = ref(Prefab);
  pfSprite = ref(Prefab);
  pfSpriteAssistant = ref(Prefab);
  pfSpriteHealer = ref(Prefab);
  txtMaxHp = ref(Label);
  /** Full between waves, if anybody stands on the island. */
  lifeBar = ref(ProgressBar);
  /** In place of pieces, when all have been placed. */
  nodeTrayEmpty = ref(Node);

  /** 1 for an open cell. */
  mapOpenMarking: number[] = [];
  /**
   * Fairies on the floor, in the tray and in the hand.
   */
  nodeSprites: Node[] = [];
  nodeTiles: Node[] = [];
  scaleSpriteContainer = 1;
  readonly floor = new Floor(this);
  readonly land = new LandEditor(this);
  readonly hand = new ElfHand(this);
  /** Of the piece that is held. */
  isPickMovedValue = 0;
  /**
   * The fairy touched during a fight, when none can be picked up; its attributes open on release.
   */
  #tapped: GridPlaceSprite | null = null;
  /** The one that holds something; others do nothing meanwhile. */
  #finger: number | null = null;

  override start(): void {
    overallEventTarget.on('TFWaveOver', () => this.refreshNewSprite(), this);
    overallEventTarget.on('TFReset', this.#reset, this);
    this.nodeTouch.on('touch-start', this.#touched, this);
    this.nodeTouch.on('touch-move', this.#moved, this);
    this.nodeTouch.on('touch-end', this.#released, this);
    this.nodeTouch.on('touch-cancel', this.#released, this);
    this.#build();
  }

  // Building

  #build(): void {
    const { tfGameData } = playerData;
    const record = tfGameData.getMapRecord();
    // The record has -1 for a closed cell, and 0 or the id of a fairy for an open one; a cell
    // without a record falls back to the usual map. So -1 becomes 0, while 0 and 7 both become 1.
    this.mapOpenMarking = GridPlaceHelper.initMap.map((usual, i) => ((record[i] ?? usual) === -1 ? 0 : 1));
    this.floor.initFloor();
    this.land.setMainland(currentFight()?.getInfo().mainlandIndex);
    this.land.setEditMode(false);
    // Has to come before `initSprite`, which may draw a new offer from the pool that is set up
    // here.
    this.tellMarking();
    this.initSprite();
    // `initFloor` has made every cell closed; this opens those that are marked.
    this.floor.refreshFloor();
    this.refreshAdjAdd();
  }

  /** The cells decide which tiles are still offered. */
  tellMarking(): void {
    // The marks go first, because the pool is chosen by them.
    playerData.tfGameData.setMapOpenMark(this.mapOpenMarking);
    playerData.tfGameData.setRandomElfPool();
  }

  /** In the next frame everything is built again, from what the run now holds. */
  #reset(): void {
    for (const node of this.nodeSprites) this.#destroyElf(node);
    for (const node of this.nodeTiles) node.destroy();
    // Emptied at once, so that nothing reaches the destroyed nodes before the next frame.
    [this.nodeSprites, this.nodeTiles] = [[], []];
    this.land.reset();
    this.scheduleOnce(() => this.#build());
  }

  initSprite(): void {
    const { tfGameData } = playerData;
    const { pieces } = tfGameData;
    const saved = tfGameData.getKVRecord('Sprite');
    // A run without saved pieces starts with a fresh offer.
    if (!saved) {
      this.refreshNewSprite();
      return;
    }
    for (const { id, type, level, anchorIndex, isTile, shapeType } of saved) {
      // Only a few fields are saved; the rest is made anew from type and level. The saved id and
      // anchor then replace the new ones, so that a fairy keeps its id across loads.
      const made = isTile ? pieces.getTileByShapeType(shapeType) : pieces.getSpriteByType(type, level);
      const info = Object.assign(made, { id, anchorIndex });
      if (isTile) this.createTile(info);
      else if (anchorIndex === -1) this.createSprite(info);
      else this.onSprite(this.createSprite(info), anchorIndex);
    }
    this.arranged();
  }

  /**
   * Puts the new fairy into the tray, whatever its `anchorIndex`; for the floor the caller follows
   * with `onSprite`. Layout and totals are left to `arranged`.
   */
  createSprite(info: TFSpriteData): Node {
    const prefabs = {
      [TFJobType.Attacker]: this.pfSprite,
      [TFJobType.Assistant]: this.pfSpriteAssistant,
      [TFJobType.Healer]: this.pfSpriteHealer,
    };
    const node = instantiate(prefabs[jobOf(info.cfg)]);
    this.nodeSprites.push(node);
    const sprite = node.getComponent(TFSprite)!;
    const piece = node.getComponent(GridPlaceSprite)!;
    sprite.setInfo(info);
    this.nodeSpriteContainer.addChild(node);
    piece.look.showLevel(info.level);
    sprite.initSprite();
    // The shape is no child of the fairy, so it must be moved and destroyed along with it.
    piece.shape = instantiate(this.pfShape);
    this.nodeShapeUIContainer.addChild(piece.shape);
    piece.shape.getComponent(GridPlaceShape)!.setElf(node, info);
    return node;
  }

  createTile(info: TFSpriteData): Node {
    const node = instantiate(this.pfTile);
    this.nodeTiles.push(node);
    this.nodeSpriteContainer.addChild(node);
    node.getComponent(GridPlaceTile)!.setData(info);
    return node;
  }

  #destroyElf(node: Node): void {
    node.getComponent(GridPlaceSprite)!.shape?.destroy();
    node.destroy();
  }

  removeSprite(node: Node): void {
    // Makes a new list instead of changing the old one, so a loop over the old list is not
    // disturbed.
    this.nodeSprites = this.nodeSprites.filter(each => each !== node);
    this.#destroyElf(node);
  }

  removeTile(node: Node): void {
    this.nodeTiles = this.nodeTiles.filter(each => each !== node);
    node.destroy();
  }

  // Offers

  /** In place of all that is left in the tray. The guide offers what it needs. */
  refreshNewSprite(mode: OfferMode = OfferMode.usual): void {
    const { tfGameData } = playerData;
    const { Novice1, Novice2, Novice3 } = sysData.sysHalo.haloParameter;
    const { DragOn, Merge, DragTileOn } = GuideTFGameId;
    // This takes away a fairy of the tray even while it is held, which is why the hand checks for
    // an ending node on release.
    for (const node of this.getElfList()) this.removeSprite(node);
    for (const node of this.getTileList()) this.removeTile(node);
    const guided = [
      [DragOn, Novice1],
      [Merge, Novice2],
      [DragTileOn, Novice3],
    ] as const;
    // The first guide step that is under way decides. Without one the offer has three pieces, plus
    // those that effects add.
    const assigned = guided.find(([step]) => tfGameData.checkIsGuide(step, 'GridPlaceMapCom'))?.[1];
    const more = TFFightTermMgr.instance.getTermEffect(TFTermEffectId.refresh_num_add);
    const offer = assigned
      ? tfGameData.pieces.getNewAssignElf(assigned)
      : tfGameData.pieces.getNewSprite(OFFER + more, mode);
    for (const [i, info] of offer.entries()) {
      if (info.isTile) this.createTile(info);
      else this.createSprite(info).getComponent(GridPlaceSprite)!.come(i);
    }
    this.arranged();
    this.save();
  }

  /** Where everything stands has changed; what the player has won by that he is told. */
  arranged(isTold = false): void {
    // The order matters: the gifts of neighbours include a share of health, so they are settled
    // before the health is added up.
    this.refreshSpriteContainer();
    this.refreshAdjAdd(isTold);
    this.refreshMaxHp();
    currentFight()?.sortFieldSiblingIndex();
  }

  /** Puts the pieces of the tray side by side; the more there are, the smaller they get. */
  refreshSpriteContainer(): void {
    // A destroyed node can still be among the children for a while, and must not take up room.
    const pieces = this.nodeSpriteContainer.children.filter(node => !node.ending);
    this.nodeTrayEmpty.active = pieces.length === 0;
    // Three pieces would give 1 and are held at 0.8, five give 0.6, and six or more stay at 0.5.
    // An empty tray divides by zero, which gives infinity and thus 0.8.
    const scale = Math.max(0.5, Math.min(0.8, 3 / pieces.length));
    const step = GridPlaceHelper.GridSize.width + GridPlaceHelper.GridGap.x;
    const { width } = GridPlaceHelper.GridSize;
    let x = 0;
    for (const node of pieces) {
      const shapes = this.infoOf(node).shapes.map(([dx]) => dx * step);
      // A shape may reach to the left of its anchor, so the anchor moves right by that much. At
      // scale 0.8 a single cell then takes (80 + 30) * 0.8 = 88, and the next piece starts there.
      x -= Math.min(...shapes) * scale;
      node.setPosition(x, 0);
      node.setScale(scale);
      x += (Math.max(...shapes) + width + TRAY_GAP) * scale;
    }
    this.scaleSpriteContainer = scale;
    // Centres the row without the gap after the last piece. Two single cells end at 176; less 88
    // and halved this gives -44, so they stand at -44 and 44.
    this.nodeSpriteContainer.x = -(x - (width + TRAY_GAP) * scale) / 2;
    this.nodeShapeUIContainer.x = this.nodeSpriteContainer.x;
  }

  get isTrayEmpty(): boolean {
    // As of the last `refreshSpriteContainer`, since it reads what that has shown.
    return this.nodeTrayEmpty.active;
  }

  infoOf(node: Node): TFSpriteData {
    // Fairies carry a `TFSprite`; a node without one is taken for a tile.
    return node.getComponent(TFSprite)?.getInfo() ?? node.getComponent(GridPlaceTile)!.info;
  }

  // On the floor and off it

  onSprite(node: Node, anchorIndex: number): void {
    const piece = node.getComponent(GridPlaceSprite)!;
    const { x, y } = GridPlaceHelper.placeOf(anchorIndex);
    // Shape and fairy go to different layers, so that shapes lie apart from the fairies.
    this.nodeShapeBgContainer.addChild(piece.shape!);
    this.nodeFloorContainer.addChild(node);
    // Undoes the smaller scale of the tray.
    node.setScale(1);
    node.setPosition(x, y);
    piece.setOn(anchorIndex);
  }

  /** Back into the tray, at the end or at its former place there. */
  offSprite(node: Node, place = this.nodeSpriteContainer.children.length): void {
    const piece = node.getComponent(GridPlaceSprite)!;
    this.nodeShapeUIContainer.addChild(piece.shape!);
    // The tray may have become shorter since the place was noted, so the place is limited to its
    // end. Position and scale are only right again after `refreshSpriteContainer`.
    this.nodeSpriteContainer.insertChild(node, Math.min(place, this.nodeSpriteContainer.children.length));
    piece.setOn(-1);
  }

  refreshMaxHp(): void {
    const all = this.getOnFieldSprites().map(node => node.getComponent(TFSprite)!.maxHp);
    this.txtMaxHp.text = changeNumToK(Math.round(all.reduce((sum, hp) => sum + hp, 0)), 1);
    // Shows whether anybody stands on the island, not how much health there is.
    this.lifeBar.progress = all.length > 0 ? 1 : 0;
  }

  /** What fairies that stand side by side give each other. */
  refreshAdjAdd(isTold = false): void {
    const ids = this.getMapSpriteIds();
    const pieces = this.getOnFieldSprites().map(node => node.getComponent(GridPlaceSprite)!);
    const all = new Map<number, AdjoinAdd>();
    for (const { info, mapIndex } of pieces) {
      // The cells beside a fairy include its own and empty ones, which the filter by id leaves
      // out. A neighbour that touches it along several cells still counts once.
      const near = new Set(mapIndex.flatMap(GridPlaceHelper.besides).map(cell => ids[cell]));
      const gifts = pieces.filter(other => other.info.id !== info.id && near.has(other.info.id));
      // Two neighbours with 5000 and 10000 at the same place of `adjoin` give 0.15.
      const sum = (i: 0 | 1 | 2) =>
        gifts.reduce((total, other) => total + other.info.cfg.adjoin[i], 0) / WHOLE;
      all.set(info.id, { hpPercent: sum(0), atkSpdPercent: sum(1), atkPercent: sum(2) });
    }
    // Taken before the new gifts are set, to have something to compare with afterwards.
    const before = new Map(pieces.map(({ info }) => [info.id, info.adjAdd]));
    TFFightTermMgr.instance.setAdjoinAdd(all);
    for (const node of this.nodeSprites) {
      const { look, info } = node.getComponent(GridPlaceSprite)!;
      look.showGifts(info.adjAdd);
      const old = before.get(info.id);
      // Fairies in the tray are not in `before`, so changes are shown only for those on the floor.
      if (isTold && old) currentFight()?.marks.showGift(node, old, info.adjAdd);
    }
    overallEventTarget.emit('TFUpdateAdjoinAdd');
  }

  // What others ask

  /** By cell the id of the fairy on it; 0 for none. */
  getMapSpriteIds(): number[] {
    const ids = this.mapOpenMarking.map(() => 0);
    for (const node of this.getOnFieldSprites()) {
      const { info, mapIndex } = node.getComponent(GridPlaceSprite)!;
      // One fairy fills all the cells of its shape with the same id.
      for (const cell of mapIndex) ids[cell] = info.id;
    }
    return ids;
  }

  getOnFieldSprites(): Node[] {
    return this.nodeSprites.filter(node => node.getComponent(GridPlaceSprite)!.isOn);
  }

  /** Fairies in the tray. */
  getElfList(): Node[] {
    return this.nodeSprites.filter(node => !node.getComponent(GridPlaceSprite)!.isOn);
  }

  getTileList(): Node[] {
    // Goes by the parent, so a tile that has been moved to another container is not listed.
    return this.nodeTiles.filter(node => node.parent === this.nodeSpriteContainer);
  }

  getNodeFloor(index: number): Node {
    return this.floor.nodeFloors[index]!;
  }

  getPieces(): TFSpriteData[] {
    return [...this.nodeSprites, ...this.nodeTiles].map(node => this.infoOf(node));
  }

  isFloorOpen(cells: readonly number[]): boolean {
    // Asks only whether cells are open, not whether they are free. An empty list counts as open,
    // so callers check for a full match themselves.
    return cells.every(cell => this.mapOpenMarking[cell] === 1);
  }

  // Saving

  saveMap(): void {
    const ids = this.getMapSpriteIds();
    // With ids 0 and 7 on two open cells and a closed third this saves 0, 7, -1, the form that
    // `#build` reads back.
    const map = this.mapOpenMarking.map((isOpen, i) => (isOpen ? ids[i]! : -1));
    playerData.tfGameData.saveMap(map);
  }

  save(): void {
    // Without a current fight nothing is saved.
    currentFight()?.saves.saveAll();
  }

  // Touches

  /** The piece of a list whose shape lies under a point of the world; what lies in front comes first. */
  pieceAt(nodes: readonly Node[], point: Vec2): Node | undefined {
    // Later children lie in front, hence the search from the end, on a copy so that the list keeps
    // its order.
    return [...nodes].reverse().find(node => {
      if (!node.parent) return false;
      const here = GridPlaceHelper.transToSpace(point, node.parent);
      // The scale is passed because pieces in the tray are drawn smaller than on the floor.
      return GridPlaceHelper.containsByShape(here, this.infoOf(node).shapes, node, node.scaleX);
    });
  }

  #touched(event: TouchEvent): void {
    if (this.#finger !== null) return;
    this.#finger = event.id;
    this.isPickMovedValue = 0;
    if (currentFight()?.getIsFight()) {
      this.#tapped = this.pieceAt(this.nodeSprites, event)?.getComponent(GridPlaceSprite) ?? null;
      return;
    }
    // A tile under the finger has precedence, and while the land is edited fairies stay where they
    // are.
    if (!this.land.pickUpTile(event) && !this.land.isEditMode) this.hand.pickUpSprite(event);
  }

  #moved(event: TouchEvent): void {
    if (event.id !== this.#finger) return;
    // Adds up the whole way, not the distance from the start: 6 out and 6 back make 12, which is
    // no longer a tap.
    this.isPickMovedValue += Math.abs(event.dx) + Math.abs(event.dy);
    if (currentFight()?.getIsFight()) return;
    this.land.move(event);
    this.hand.movePickUpSprite(event);
  }

  #released(event: TouchEvent): void {
    if (event.id !== this.#finger) return;
    // Freed first, so that the next touch is accepted whatever follows.
    this.#finger = null;
    const isTap = this.isPickMovedValue < TAP;
    if (this.#tapped) openAttributes(this.#tapped.info);
    this.#tapped = null;
    this.land.putDown(event);
    // Gives null when no fairy was held, as after moving a tile, and then no attributes open.
    const held = this.hand.putDownSprite(event, isTap);
    if (held && isTap) openAttributes(held);
  }
}
