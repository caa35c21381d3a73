import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { MineCell } from '#messages/connector/home-res-handler';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';
import { MineralId } from './items';
import { canClickMine, FIRST_ITEM, MineType } from './rules';

const { Mine_None, Mine_Normal, Mine_Hard, Mine_Hard_Cut, Mine_Speical_1, Mine_Speical_2 } = MineType;

const grounds: Readonly<Record<number, string>> = {
  [Mine_None]: 'img_kong',
  [Mine_Normal]: 'img_dikuai2',
  [Mine_Hard]: 'img_dikuai1',
  [Mine_Hard_Cut]: 'img_dikuai3',
};

/** Pieces of treasures by their width, named by row and column. */
function pieceName(type: number, chunk: number): string {
  const columns = type === Mine_Speical_1 ? 3 : 4;
  const name = type === Mine_Speical_1 ? 'di4' : 'di5';
  return `${name}_${Math.ceil(chunk / columns)}${((chunk - 1) % columns) + 1}`;
}

const BOX = 'item_hyhd_bx';
/** Pictures of the mineral: fragments, or crystals where there is much of it. */
const SHARDS = 'icon_suishi';
const CRYSTALS = 'icon_zishuijin';
const MANY = 100;
const CAN = 'bg_xuanzhong2';
const CANNOT = 'bg_xuanzhong3';

const picture = (name: string): string => DRD.icon.parkMine + name;

/** One cell of the mine. */
export class MineItem extends Component {
  content = ref(Node);
  bg_img = ref(Sprite);
  /** In a hole below another one. */
  ladder = ref(Node);
  icon = ref(Sprite);
  /** Of the fog, under that of the neighbours. */
  edge = ref(Node);
  /** Lies over the neighbours, too. */
  cover = ref(Node);
  /** Fog. */
  gray = ref(Node);
  unknown = ref(Node);
  crumbs = ref(Node);
  select = ref(Sprite);
  gain = ref(Label);
  data: MineCell = {};
  isLight = false;

  show(isShown: boolean): void {
    for (const node of [this.node, this.edge, this.cover]) node.active = isShown;
  }

  /** `isOpenAbove`: one can climb up from here. */
  setData(cell: MineCell, isLight: boolean, isOpenAbove: boolean): void {
    const { type = Mine_None, reward = 0, count = 0, chunk = 1 } = cell;
    this.data = cell;
    this.isLight = isLight;
    this.gray.active = this.edge.active = !isLight;
    // Here and there, and tied to the cell, so that it moves up with it.
    this.unknown.active = !isLight && (3 * (cell.x ?? 0) + type + reward + count) % 5 === 0;
    this.ladder.active = type === Mine_None && isOpenAbove;
    this.select.node.active = false;
    const isPiece = type === Mine_Speical_1 || type === Mine_Speical_2;
    void setSprite(this.bg_img, picture(isPiece ? pieceName(type, chunk) : grounds[type]!));
    this.icon.node.active = type !== Mine_None && reward > 0 && count > 0;
    if (reward === MineralId)
      void setSprite(this.icon, picture(isPiece || count >= MANY ? CRYSTALS : SHARDS));
    else if (reward >= FIRST_ITEM) setItemIcon(this.icon, reward);
    else if (reward > 0) void setSprite(this.icon, picture(BOX));
  }

  canClickMine(): boolean {
    return canClickMine(this.data);
  }

  /** Whether a tool that is aimed at it would do anything. */
  changeSelectState(isUseful: boolean | null): void {
    this.select.node.active = isUseful !== null;
    if (isUseful !== null) void setSprite(this.select, picture(isUseful ? CAN : CANNOT));
  }

  /** So much was found there. */
  showGain(amount: number): void {
    const { node } = this.gain;
    this.gain.text = `+${amount}`;
    node.active = true;
    node.setPosition(0, 10);
    stopTweens(node);
    tween(node)
      .to(0.8, { y: 80 }, 'quadOut')
      .call(() => {
        node.active = false;
      })
      .start();
  }

  /** What was there flies apart. */
  burst(): void {
    const { crumbs } = this;
    crumbs.active = true;
    crumbs.opacity = 255;
    stopTweens(crumbs);
    tween(crumbs)
      .during(0.4, share => {
        crumbs.setScale(0.6 + 0.8 * share);
        crumbs.opacity = 255 * (1 - share * share);
      })
      .call(() => {
        crumbs.active = false;
      })
      .start();
  }

  /** It has been hit. */
  shake(): void {
    const { content } = this;
    stopTweens(content);
    tween(content)
      .during(0.3, share => content.setPosition(6 * (1 - share) * Math.sin(share * 25), 0))
      .start();
  }
}
