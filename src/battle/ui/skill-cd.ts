/*
 * Opens a list of delays under the pressed skill button and marks that button as open until the
 * list closes. The number in a button's data decides what a press does, so the buttons and the
 * table of numbers must agree.
 */
import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ViewObject } from '#ui/views/view-object';
import { delayText } from './skill-select-item';

/** What the buttons of the view say, as texts. */
export const _SkillCDClick = {
  close: 1,
  used: 2,
  skill0: 3,
  skill1: 4,
  skill2: 5,
  skill3: 6,
  skill4: 7,
  skill5: 8,
} as const;

/** Marks the prefab of the view. */
export class SkillCDItem extends Component {}

/** Offers a delay for each of the six skills. It keeps no choice. */
export class SkillCD extends ViewObject {
  toggleLabel = refs(Label);

  override start(): void {
    this.initUi();
  }

  initUi(): void {
    for (const label of this.toggleLabel) label.text = delayText(0);
  }

  onclickButton(event: { target: Node }, data: string): void {
    const click = Number(data);
    if (click === _SkillCDClick.close) this.close();
    else if (click >= _SkillCDClick.skill0 && click <= _SkillCDClick.skill5) {
      this.shortLoadSelect(event.target, click - _SkillCDClick.skill0);
    }
  }

  shortLoadSelect(button: Node, slot: number): void {
    this.setOfforOn(button, true);
    this.viewManage.shortLoad(DRD.viewObject.skillSelect_item, list => {
      list.initData(playerData.skill?.skillselet ?? [], slot);
      list.show();
      // The list is placed only after show, as initNode needs it on the screen. Its callback runs
      // on closing and switches the button back.
      list.initNode(button.width, button, () => this.setOfforOn(button, false));
    });
  }

  setOfforOn(button: Node, isOpen: boolean): void {
    const [on, off] = [button.child('on'), button.child('off')];
    if (on) on.active = isOpen;
    if (off) off.active = !isOpen;
  }
}
