/*
 * Draws the yard of a room: fixed furniture, the points where halos practise, and the decorations
 * that stand about freely. show() is the entry for each redraw and reads the kind of room from
 * playerData.pratice. Point items are kept and reused, while decorations are built anew each time.
 * A decoration being carried is held in #moved and lives under the hand node until its done() is
 * called, which draws the yard again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { PraticeDecoMove } from '../decorations/pratice-deco-move';
import { pratice_deco_type } from '../rows';
import { areas, freePlace } from '../rules';
import { RoomKind, type ShownRoom } from '../shown-room';
import { showFigure } from './figure';
import { PraticeMapZhenItem } from './pratice-map-zhen-item';

/**
 * Pairs one height with several x values: row(-74, -276, -92) gives [-276, -74] and [-92, -74].
 */
const row = (y: number, ...places: number[]) => places.map(x => [x, y] as const);
/** Where the points lie, from the middle of the yard. */
const inRoom = row(-74, -276, -92, 92, 276);
/**
 * Rows of 3, 4 and 3 make the 10 points of a floor. The order matters, since the index plus 1 is
 * the number of the point.
 */
const onFloor = [...row(96, -210, 0, 210), ...row(-110, -276, -92, 92, 276), ...row(-330, -210, 0, 210)];

type Room = NonNullable<ShownRoom['room']>;

const { stage, point, rack, arch } = pratice_deco_type;
/**
 * The order has to match both the pictures in room.ndeco and the names unpacked in #createNdeco.
 */
const fixedPlaces = [stage, point, rack, arch];

/** Of what everybody has, for floors that belong to nobody. */
const plainPicture = (type: pratice_deco_type): string =>
  sysData.sysHome.getPratiseDecoraConfByType(type).find(({ tacitly }) => tacitly)?.mapIcon ?? '';

/** The yard of a practice room, with its points, its furniture and what its master has put there. */
export class PraticeYard extends Component {
  paifang = ref(Sprite);
  wutai = ref(Sprite);
  weaponJia = refs(Sprite);
  /** Only in rooms of players. */
  furniture = ref(Node);
  showcase = ref(Node);
  points = ref(Node);
  point = ref(Prefab);
  decorations = ref(Node);
  deco_prefab = ref(Prefab);
  /** Over all of them, what the player carries about. */
  hand = ref(Node);
  /** The areas, while a decoration is moved. */
  decoNodeList = refs(Node);
  items: PraticeMapZhenItem[] = [];
  clickPoint: (item: PraticeMapZhenItem) => void = () => {};
  clickStage: () => void = () => {};
  #moved: PraticeDecoMove | null = null;

  show(room: Room): void {
    const { nowInRoomType: kind, otherPraticeData: other } = playerData.pratice;
    // done() clears #moved and calls show() itself, so this call has nothing left to draw and
    // returns.
    if (this.#moved && kind !== RoomKind.own) {
      // Whoever goes elsewhere lets go of it.
      this.#moved.done();
      return;
    }
    const isFloor = kind === RoomKind.common;
    this.furniture.active = !isFloor;
    // Goes before the points, because it sets #pad, which newly made items take as their
    // background.
    this.#createNdeco(room.ndeco);
    this.#setPointData(isFloor ? onFloor : inRoom);
    const { role_type: ownType, skins: ownSkins } = playerData.getPlayerShow();
    const [roleType, skins] = other ? [other.roleType, other.skins] : [ownType, ownSkins];
    // Without a mounted halo the role is 0 as well, so the player's own role isn't passed on for
    // an empty stage.
    showFigure(this.showcase, room.mount, room.mount ? roleType : 0, skins);
    this.#setDeco();
  }

  #createNdeco(pictures: readonly string[]): void {
    // An empty or absent picture falls back on the one of the decoration that everybody has.
    const [wutai, pad, weapons, paifang] = fixedPlaces.map(
      (type, i) => DRD.icon.pratice + (pictures[i] || plainPicture(type)),
    );
    void setSprite(this.wutai, wutai!);
    void setSprite(this.paifang, paifang!);
    for (const sprite of this.weaponJia) void setSprite(sprite, weapons!);
    for (const item of this.items) item.setBgSkin(pad!);
    this.#pad = pad!;
  }

  /**
   * The last picture for points, kept for items that #setPointData makes later; #createNdeco
   * itself reaches just those that exist.
   */
  #pad = '';

  #setPointData(places: readonly (readonly [number, number])[]): void {
    // Items are added but not removed. After a floor with 10 points, a room with 4 keeps all 10
    // items and switches the last 6 off.
    while (this.items.length < places.length) {
      const node = instantiate(this.point);
      this.points.addChild(node);
      const item = node.getComponent(PraticeMapZhenItem)!;
      item.clickCallback = this.clickPoint;
      item.setBgSkin(this.#pad);
      this.items.push(item);
    }
    const { pratice } = playerData;
    for (const [i, item] of this.items.entries()) {
      const place = places[i];
      item.node.active = !!place;
      if (place) item.node.setPosition(...place);
      // Items without a place get undefined, so no halo of the room before stays in them. Points
      // are numbered from 1: index 0 is point 1.
      item.setData(place && pratice.getMapZhenVoByTypeAndPoint(pratice.nowInRoomType, i + 1), i + 1);
    }
  }

  onclickStage(): void {
    this.clickStage();
  }

  // Free decorations

  #setDeco(): void {
    const { pratice } = playerData;
    const isOwn = pratice.nowInRoomType === RoomKind.own;
    const moved = this.#moved?.id;
    const shown = pratice.standingIn(pratice.nowInRoomType);
    this.decorations.destroyAllChildren();
    // The one being carried is drawn in the hand and would otherwise appear twice.
    for (const each of shown.filter(({ id }) => id !== moved)) {
      const item = this.#add(each.id!, this.decorations);
      item.stand(each);
      // Decorations can be picked up in the player's own room; elsewhere they get no handler.
      if (isOwn) item.held = () => this.decoBeginToMove(each.id!, item);
    }
  }

  #add(id: number, parent: Node): PraticeDecoMove {
    const node = instantiate(this.deco_prefab);
    parent.addChild(node);
    const item = node.getComponent(PraticeDecoMove)!;
    item.setData(id);
    return item;
  }

  /** The player carries a decoration about until he has found a place for it. One that he holds follows his finger. */
  decoBeginToMove(id: number, held?: PraticeDecoMove): void {
    this.hand.destroyAllChildren();
    // The hand is emptied before this, so the held node survives that. Being in the hand, it also
    // survives #setDeco below, which destroys the children of decorations.
    if (held) this.hand.addChild(held.node);
    const item = held ?? this.#add(id, this.hand);
    this.#moved = item;
    const known = playerData.pratice.getDecoInfo(id);
    // Starts from its known place, if it has one. Otherwise freePlace picks: in an empty yard that
    // is area 1 at x -75, y 75.
    item.carry(known?.pos ? known : freePlace(id, playerData.pratice.standingIn(RoomKind.own)));
    item.done = () => {
      // Cleared before show() runs again; outside the player's own room show() would otherwise
      // call done() over and over.
      this.#moved = null;
      item.node.destroy();
      this.#initDecoSet(false);
      if (playerData.pratice.room) this.show(playerData.pratice.room);
    };
    this.#initDecoSet(true);
    this.#setDeco();
  }

  #initDecoSet(isShown: boolean): void {
    for (const [i, node] of this.decoNodeList.entries()) {
      node.active = isShown;
      // Each node takes the middle of the area with the same index, so there must be no more nodes
      // than areas.
      node.setPosition(areas[i]!.x, areas[i]!.y);
    }
  }
}
