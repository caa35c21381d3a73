import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { PracticeRoom } from '#messages/records/practice';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { PraticeDecoMove } from '../decorations/pratice-deco-move';
import { areas, freePlace } from '../rules';
import { RoomKind } from '../shown-room';
import { showFigure } from './figure';
import { PraticeMapZhenItem } from './pratice-map-zhen-item';

const row = (y: number, ...places: number[]) => places.map(x => [x, y] as const);
/** Where the points lie, from the middle of the yard. */
const inRoom = row(-74, -276, -92, 92, 276);
const onFloor = [...row(96, -210, 0, 210), ...row(-110, -276, -92, 92, 276), ...row(-330, -210, 0, 210)];

/** What everybody has, for floors that belong to nobody. */
const plain = [10, 20, 30, 40];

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

  show(room: PracticeRoom): void {
    if (this.#moved && playerData.pratice.visited) {
      // Whoever goes elsewhere lets go of it.
      this.#moved.done();
      return;
    }
    const isFloor = playerData.pratice.nowInRoomType === RoomKind.common;
    this.furniture.active = !isFloor;
    this.#createNdeco(isFloor ? plain : (room.ndeco ?? plain));
    this.#setPointData(isFloor ? onFloor : inRoom);
    showFigure(this.showcase, room.mount ?? 0, room.mount ? room.roleType : 0, room.skins);
    this.#setDeco(room);
  }

  #createNdeco(fixed: readonly number[]): void {
    const [stage, pad, rack, arch] = fixed.map(id => sysData.sysHome.getPratiseDecoraConf(id)?.mapIcon ?? '');
    void setSprite(this.wutai, stage!);
    void setSprite(this.paifang, arch!);
    for (const sprite of this.weaponJia) void setSprite(sprite, rack!);
    for (const item of this.items) item.setBgSkin(pad!);
    this.#pad = pad!;
  }

  #pad = '';

  #setPointData(places: readonly (readonly [number, number])[]): void {
    while (this.items.length < places.length) {
      const node = instantiate(this.point);
      this.points.addChild(node);
      const item = node.getComponent(PraticeMapZhenItem)!;
      item.clickCallback = this.clickPoint;
      item.setBgSkin(this.#pad);
      this.items.push(item);
    }
    for (const [i, item] of this.items.entries()) {
      const place = places[i];
      item.node.active = !!place;
      if (place) item.node.setPosition(...place);
      item.setData(place && playerData.pratice.getMapZhenVoByTypeAndPoint(i + 1), i + 1);
    }
  }

  onclickStage(): void {
    this.clickStage();
  }

  // Free decorations

  #setDeco({ deco = [] }: PracticeRoom): void {
    const isOwn = playerData.pratice.nowInRoomType === RoomKind.own;
    const moved = this.#moved?.id;
    const shown = deco.filter(({ id, pos }) => pos && id !== moved);
    this.decorations.destroyAllChildren();
    for (const each of shown) {
      const item = this.#add(each.id!, this.decorations);
      item.stand(each);
      if (isOwn) item.held = () => this.decoBeginToMove(each.id!);
    }
  }

  #add(id: number, parent: Node): PraticeDecoMove {
    const node = instantiate(this.deco_prefab);
    parent.addChild(node);
    const item = node.getComponent(PraticeDecoMove)!;
    item.setData(id);
    return item;
  }

  /** The player carries a decoration about until he has found a place for it. */
  decoBeginToMove(id: number): void {
    this.hand.destroyAllChildren();
    const item = this.#add(id, this.hand);
    this.#moved = item;
    const known = playerData.pratice.getDecoInfo(id);
    item.carry(known?.pos ? known : freePlace(id, playerData.pratice.home?.deco ?? []));
    item.done = () => {
      this.#moved = null;
      item.node.destroy();
      this.#initDecoSet(false);
      if (playerData.pratice.room) this.show(playerData.pratice.room);
    };
    this.#initDecoSet(true);
    if (playerData.pratice.room) this.#setDeco(playerData.pratice.room);
  }

  #initDecoSet(isShown: boolean): void {
    for (const [i, node] of this.decoNodeList.entries()) {
      node.active = isShown;
      node.setPosition(areas[i]!.x, areas[i]!.y);
    }
  }
}
