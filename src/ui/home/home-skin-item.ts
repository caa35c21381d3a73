import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { BattleStrip, EquipScreen } from './slots';

/** What the buttons ask the equipment screen for. */
const TOGGLE_AUTO = '2';
const OPEN_BOX_LEVEL = '4';

/** The buttons of one skin of the home screen. The fight and the equipment screen draw into them. */
export class HomeSkinItem extends Component {
  autoBtn = ref(Node);
  autoRedNode = ref(Node);
  boxLvBtn = ref(Node);
  boxLv = ref(Label);
  levelSkill = optional(Component);
  autoAni: Node[] = [];
  autoAni1 = optional(Node);
  _levelInHome: BattleStrip | null = null;
  _equipView: EquipScreen | null = null;

  /** The skin that was put on last is the one that is drawn into. */
  init(levelInHome: BattleStrip | null, equipView: EquipScreen): void {
    this._levelInHome = levelInHome;
    this._equipView = equipView;
    if (levelInHome) {
      levelInHome.auto_ani = this.autoAni;
      levelInHome.auto_ani1 = this.autoAni1;
      levelInHome.levelSkill = this.levelSkill ?? levelInHome.levelSkill;
    }
    equipView.auto_btn = this.autoRedNode;
    equipView.boxlv = this.boxLv;
  }

  onclickAuto(): void {
    this.#press(TOGGLE_AUTO);
  }

  onclickBoxLv(): void {
    this.#press(OPEN_BOX_LEVEL);
  }

  #press(code: string): void {
    const { x, y } = this.autoBtn.worldPosition;
    this._equipView?.onclickButton({ target: this.autoBtn, x, y }, code);
  }
}
