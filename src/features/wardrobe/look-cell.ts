import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { type __ImageBtnType, type Look, pictureOf, stateOf } from './look-slots';

/** What a cell asks of the view that lists it. */
export interface LookList {
  /** Place and look of the chosen cell; no look for the usual one. */
  index: number;
  data: Look | null;
  cliclindex: number;
  initModel(): void;
  upClickActive(): void;
  initBtnNode(state: __ImageBtnType): void;
}

/** A look to choose. Without one the cell stands for the usual look, and keeps its own picture. */
export abstract class LookCell extends Component {
  bg = ref(Sprite);
  item = ref(Sprite);
  lock = ref(Node);
  /** Around the chosen one. */
  click = ref(Node);
  view!: LookList;
  type: SkinType = SkinType.weapon;
  index = 0;
  data: Look | null = null;

  init(type: SkinType, index: number, look: Look | null): void {
    this.type = type;
    this.index = index;
    this.data = look;
    const plate = look && sysData.sysEquip.fingColorId(look.quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    if (look) this.drawPicture(look);
    this.setclickActive();
    this.setUsed();
  }

  protected drawPicture(look: Look): void {
    void setSprite(this.item, pictureOf(this.type, look));
  }

  setclickActive(): void {
    const isChosen = this.view.cliclindex === (this.data?.id ?? 0);
    this.click.active = isChosen;
    if (isChosen) this.view.initBtnNode(stateOf(this.type, this.data));
  }

  /** Shows whether the player has the look. */
  abstract setUsed(): void;

  onclickButton(): void {
    const { view, index, data } = this;
    if (index !== view.index) {
      view.index = index;
      view.data = data;
    }
    view.cliclindex = data?.id ?? 0;
    view.initModel();
    view.upClickActive();
  }
}
